#pragma once
#include <array>
#include <functional>
#include <optional>

#include "foundation/ranks/PodiumPlace.h"
#include "game_hall/pages/boards/weekStars.h"

namespace kx::hall {

class HallContext;

inline constexpr Color StarBrown{140, 74, 28}, StarAmber{207, 131, 63};  // letters of the page

// Above the rows of the week stars: the two boards, who won last week, this week's gifts, and the first three.
class WeekStarHeader {
 public:
  struct Actions {
    std::function<void(int board, int gift)> choose;
    std::function<void(const Value& user)> meet;
    std::function<void()> showRules;
  };
  static double heightOn(double width) { return 2.05 * width - 17; }

  WeekStarHeader(HostView& cell, const HallContext& hall, Actions actions);
  // The gifts chosen on both boards; last week's winners; the gifts; the ranking.
  void show(int board, const std::array<int, 2>& chosen, const Value& last, const Value& gifts, const Value& ranking);

 private:
  struct Winner {
    Ref<HostView> cell;
    Ref<HostImageView> gift, face;
    Ref<HostLabel> giftName, name;
    Ref<OnlineMark> online;
  };
  struct Gift {
    Ref<HostView> cell;
    Ref<HostImageView> icon;
    Ref<HostLabel> name;
  };
  void addBoards(HostView& upper, double top);
  void addWinners(HostView& upper, double top);
  void addGifts(HostView& middle);
  void showWinners(const Value& last);
  void showGifts(const Value& gifts, int chosen);
  void showBest(const Value& ranking);

  const HallContext& m_hall;
  const Actions m_actions;
  int m_board = 0;
  std::array<int, 2> m_chosen{};
  Ref<HostView> m_ground, m_panel;
  Ref<HostLabel> m_panelTitle;
  std::array<Ref<HostLabel>, 2> m_boards;
  std::array<Winner, WeekGifts> m_winners;
  std::array<Gift, WeekGifts> m_gifts;
  std::array<std::optional<PodiumPlace>, 3> m_best;
};

}  // namespace kx::hall
