#pragma once
#include <array>
#include <string>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/KXWolfComponentShare.h"
#include "game_hall/pages/boards/weekStars.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// The week stars: for each of four gifts who received most of it this week, and who sent most. What has come once is
// not asked for again.
class KXWolfGameWeekStarListView final : public Page, private HostListAdapter {
 public:
  KXWolfGameWeekStarListView(PageHost& page, const HallSettings& settings);

 private:
  struct Row;
  int rows(int) override;
  std::string reuseId(RowAt at) override { return at.row == 0 ? "top" : "user"; }
  Dim height(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;
  Value userAt(int row) const;

  void addBar();
  void addOwn();
  void chooseBoardGift(int board, int gift);
  void refresh();
  void came(std::size_t asked, const ApiReply& reply);
  void showOwn(const Value& own);
  void clearOwn() const;
  void meet(const Value& user) const;
  void share();

  std::size_t choice() const { return std::size_t(m_board * WeekGifts + m_gifts[std::size_t(m_board)]); }
  const Value& shown() const { return m_replies[choice()]; }

  HallContext m_hall;
  KXWolfComponentShare m_share{m_hall};
  int m_board = 0;
  std::array<int, 2> m_gifts{};                    // chosen on each board
  std::array<std::string, WeekGifts> m_giftIds;    // empty until the server has named them
  std::array<Value, 2 * WeekGifts> m_replies;      // by `choice`; an empty one is on its way
  std::array<Value, 2> m_lastWinners, m_giftRows;  // as each board brought them first
  std::string m_activity;
  std::string m_self;  // known once the user has come back to a ranking
  Ref<HostView> m_area;
  Ref<HostTableView> m_table;
  Ref<HostImageView> m_face;
  Ref<HostLabel> m_rank, m_name, m_amount, m_hint;
  Lifetime m_life;
};

}  // namespace kx::hall
