#pragma once
#include <array>
#include <string_view>

#include "game_room/core/widgets/boardParts.h"
#include "game_room/parts/ranks/PairBoards.h"

namespace kx {
struct Operation;
}

// How boards of pairs show one of them: {"left", "right"} with what the two have reached.
namespace kx::room {

// In what the two boards differ.
struct PairBoard {
  PairBoards::Kind kind;
  const Operation& request;
  std::string_view title;  // empty: the tabs stand in its place
  std::string_view rules;  // the page that explains it
  std::string_view unit;
  double rowHeight, rewardHeight;
  double listTop;
  Gradient ground;      // behind the best of all time
  double groundHeight;  // 0: all of the sheet
};
const PairBoard& pairBoard(PairBoards::Kind kind);

// What the two are to each other: the auctioned relation, or how far their love has come.
class PairTag : public Chained<PairTag, HostLabel> {
 public:
  PairTag();
  void show(const PairBoard& board, const Value& pair);
};

// The two pictures. A tap opens a card; where `joins` is set it leads into the room in which somebody is.
class PairFaces {
 public:
  explicit PairFaces(RoomContext& room) : m_room(room) {}
  std::array<Ref<HostImageView>, 2> pictures;
  void show(const Value& pair, bool tappable, bool joins = false) const;

 private:
  RoomContext& m_room;
};

// Side by side in one line of a list.
class PairRow {
 public:
  PairRow(HostView& row, RoomContext& room, const PairBoard& board);
  void show(const Value& pair, bool tappable = true);

 private:
  const PairBoard& m_board;
  Ref<HostLabel> m_left, m_right, m_value, m_text;
  Ref<PairTag> m_tag;
  PairFaces m_faces;
};

// Face to face on a card, with what they have reached between them.
class PairCard {
 public:
  PairCard(HostView& cell, RoomContext& room, const PairBoard& board);
  void show(const Value& pair, int place);

 private:
  const PairBoard& m_board;
  const Ref<HostView> m_card;
  PlaceMark m_place;
  std::array<Ref<HostLabel>, 2> m_names;
  std::array<Ref<OnlineMark>, 2> m_online;
  Ref<HostLabel> m_value, m_text;
  Ref<PairTag> m_tag;
  PairFaces m_faces;
};

}  // namespace kx::room
