/*
 * Draws a small seat that shows the clan holding the room, or a free place. The constructor adds
 * the seat picture after the smaller cover, with a tag at the bottom, then fills them through the
 * same refresh that later updates use. A tap is counted, then passed to the callback given at
 * construction.
 */
#include "game_room/parts/top_bar/KXWolfFamilyOccupiedSeatView.h"

#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"

namespace kx::room {
namespace {

constexpr double SeatSide = 36, CoverSide = 29;
constexpr Color FreeText{255, 122, 92}, FreeGround{58, 40, 74}, HeldGround{122, 70, 230};

}  // namespace

KXWolfFamilyOccupiedSeatView::KXWolfFamilyOccupiedSeatView(RoomContext& room, std::function<void()> tapped)
    : m_room(room) {
  size(SeatSide, SeatSide).onTap([this, &room, tapped = std::move(tapped)] {
    room.api().DDStatistic("langzu0029");
    safeClick(room.page(), *this);
    tapped();
  });
  m_cover = add<HostImageView>().size(CoverSide, CoverSide).corner(CoverSide / 2).center();
  m_seat = add<HostImageView>().fill();
  m_tag = add<HostLabel>()
              .font(8, Weight::Bold)
              .align(Align::Center)
              .height(12)
              .minWidth(30)
              .padding({2, 0, 2, 0})
              .corner(6)
              .centerX()
              .bottom(0);
  // An empty value has no clan id, so the view starts as a free place.
  refreshFamilySeatInfo({});
}

// Cover, seat picture and tag are set in both cases, so nothing of a former clan stays when the
// place becomes free.
void KXWolfFamilyOccupiedSeatView::refreshFamilySeatInfo(const Value& family) {
  const bool isHeld = family["wolfFamilyId"].num() > 0;
  const std::string badge = family["badge"].text();
  m_cover->image(isHeld ? m_room.bridge().pictureUrl(family["cover"].text()) : "family_seat");
  m_seat->image(isHeld ? family["wolfShowIcon"].text() : "").hidden(!isHeld);
  m_tag->text(!isHeld         ? "未占领"
              : badge.empty() ? "狼族"
                              : badge)
      .color(isHeld ? white() : FreeText)
      .background(isHeld ? HeldGround : FreeGround);
}

}  // namespace kx::room
