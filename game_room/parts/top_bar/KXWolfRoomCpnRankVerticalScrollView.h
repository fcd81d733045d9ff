#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game_room/parts/top_bar/KXWolfUnlimitedVerticalScrollView.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

inline constexpr double LowerRowHeight = 20;  // of the top bar: this pill's, and that of all beside it

// What the server says of the room's place among all rooms of this hour.
std::vector<std::string> hourRankTexts(const Value& record);

// The pink pill that tells the room's place of this hour and, when there is one, the day's headline. A text that is too
// long for it passes by sideways before the next one comes.
class KXWolfRoomCpnRankVerticalScrollView final : public KXWolfUnlimitedVerticalScrollView {
 public:
  KXWolfRoomCpnRankVerticalScrollView(RoomContext& room, std::function<void()> rankTapped);

  void refreshRankData(const Value& record);  // of another room: nothing
  void refreshHeadlinesData(const Value& entrance);

 protected:
  Turn turnTo(std::size_t row) override;

 private:
  struct Item {
    Ref<HostView> view, content, label;  // the content is what passes by
  };
  void reloadData();
  Item makeItem(const std::string& text, const Value& headline) const;

  RoomContext& m_room;
  const std::function<void()> m_rankTapped;
  std::vector<std::string> m_texts;
  Value m_headline;
  std::vector<Item> m_items;
  std::size_t m_at = 0;  // the item that came last
};

}  // namespace kx::room
