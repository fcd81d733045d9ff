#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "game_room/modes/auction/KXRoomLRMMV2HeadView.h"

namespace kx::room {

// The second stage: who was sold and who has bought warm up together, and their heat earns them a relation of their own
// for 7 or for 30 days.
class KXRoomLRMMV2StepTwoView {
 public:
  KXRoomLRMMV2StepTwoView(KXRoomLRMMV2GamePresenter& game, HostView& board);

  void updateUI();
  std::vector<KXRoomLRMMV2HeadView*> heads() { return {&m_partners[0].head, &m_partners[1].head}; }

 private:
  struct Partner {
    Partner(KXRoomLRMMV2GamePresenter& game, HostView& area, KXRoomLRMMV2HeadView::Seat seat);
    void show(const AuctionPlayer& player, bool hasMenu);
    KXRoomLRMMV2HeadView head;
    Ref<HostLabel> name, value;
  };
  struct Goal {
    Ref<HostView> column;
    Ref<HostLabel> heat;
  };
  void buildMiddle(HostView& panel);
  void buildProgress(HostView& panel);
  static Goal addGoal(HostView& panel, std::string_view name, std::vector<Color> colors);
  void showProgress(std::int64_t total);

  KXRoomLRMMV2GamePresenter& m_game;
  const Ref<HostView> m_panel;
  std::array<Partner, 2> m_partners;
  Ref<HostLabel> m_total, m_deal;
  Ref<HostView> m_fill, m_glow, m_marker;
  Goal m_week, m_month;
  std::optional<std::int64_t> m_shown;  // the heat as drawn last
  bool m_isMonthReached = false;
};

}  // namespace kx::room
