#pragma once
#include "game_hall/rooms/RowCell.h"

// Rows of entrances above the rooms of a list: each leads into a room of one kind.
namespace kx::hall {

// Games in two columns.
class GameEntersCell final : public RowCell {
 public:
  GameEntersCell(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  const ListPlace& m_place;
  Ref<HostView> m_box;
};

// The games that had no place there, in one line.
class MoreGamesCell final : public RowCell {
 public:
  MoreGamesCell(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  const ListPlace& m_place;
  Ref<HostView> m_line;
};

// Company, weddings, games and auctions, in two columns.
class HomeEntersCell final : public RowCell {
 public:
  HomeEntersCell(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  const ListPlace& m_place;
  Ref<HostView> m_box;
};

}  // namespace kx::hall
