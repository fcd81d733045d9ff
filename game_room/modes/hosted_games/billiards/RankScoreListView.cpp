/*
 * Swaps the two kinds of rows that the base list makes for variants that suit more room, and lets
 * the list be pulled down. All of it happens once, in the constructor; everything else is left to
 * the base class.
 */
#include "game_room/modes/hosted_games/billiards/RankScoreListView.h"

#include <utility>

#include "game_room/modes/hosted_games/billiards/gameRows.h"

namespace kx::room {
namespace {

struct RankScoreItemView : GameRankItemView {
  RankScoreItemView(HostView& cell, RoomContext& room, Followed followed)
      : GameRankItemView(cell, room, std::move(followed)) {
    m_name->maxWidth(HostView::Unlimited);
    // The words keep a fixed width at the row's end, so the unlimited name can take what lies
    // between.
    m_words->width(120).align(Align::End);
  }
};

struct BareScoreItemView : GameScoreItemView {
  BareScoreItemView(HostView& cell, RoomContext& room) : GameScoreItemView(cell, room) { m_score->gone(); }
};

}  // namespace

RankScoreListView::RankScoreListView(HostView& place, RoomContext& room, Type type, std::function<void()> play)
    : GameRankListView(place, room, type, std::move(play)) {
  makeRows<BareScoreItemView, RankScoreItemView>();
  offerRefresh();
}

}  // namespace kx::room
