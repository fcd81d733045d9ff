/*
 * Follows who holds the room's seat and celebrates a new clan, shows calls from clan members, and
 * leads from the clan's card to its people. The seat is watched in the store, and its effect waits
 * in the room's queue of effects. The card stays open beside the screen while the people are
 * shown, so that both sheets can change places and go together.
 */
#include "game_room/parts/family/KXWolfComponentFamily.h"

#include <cmath>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/parts/family/KXWolfFamilyInfoCardView.h"
#include "game_room/parts/family/KXWolfFamilyPeopleView.h"

namespace kx::room {
namespace {

constexpr double EffectPause = 0.1;
const KXWolfFamilyCallToastView::Look CallLook{{290, 324}, 72, 28, 36, Rose};
constexpr int LeastContribution = 1000;

// The design is 460 high on a width of 375, plus the bottom margin, and grows with the column. A
// column of 414 without margin gives 507.84, rounded up to 508.
double sheetHeight(const RoomContext& room) {
  return std::ceil(room.screen().column * (460 + room.bridge().windowBottomMargin()) / 375);
}

}  // namespace

KXWolfComponentFamily::KXWolfComponentFamily(RoomContext& room)
    : m_room(room),
      m_call(room.page(), room.layers().getLayerView(LAYER::MIDDLE_LEVEL), CallLook,
             {"langzu0037", "langzu0038", "langzu0039"},
             {.pressed = [&room](std::string_view button) { room.api().DDStatistic(button); },
              .agreed =
                  [&room](const Value& call) {
                    jumptoOtherRoom(room, {.gotoText = call["gotoUrl"].text(), .roomId = call["gotoRoomId"].text()});
                  }}) {
  // The binder and the lifetime are the last members and so the first to be destroyed. Their
  // callbacks end before the views that they use.
  room.events().on<FamilyCall>(m_life,
                               [this](const FamilyCall& family) { m_call.showFamilyCallToastView(family.call); });
  m_binder.watch([this] { return seat(); },
                 [this](const Value& now, const Value& before) { refreshFamilyInfo(now, before); });
}

// ---- Who holds the seat

// Whoever holds it when the user comes in is not celebrated, and nobody twice.
void KXWolfComponentFamily::refreshFamilyInfo(const Value& now, const Value& before) {
  const double clan = now["wolfFamilyId"].num();
  // Both the clan and a later push time are required. After clan 3 at time 100, a record of clan 5
  // at time 90 is out of date and starts nothing, and neither does a seat that falls empty.
  const bool isNew =
      clan != 0 && clan != before["wolfFamilyId"].num() && now["pushTime"].num() > before["pushTime"].num();
  if (before && isNew && !now["wolfEffectInfo"].text().empty()) playOccupiedEffect(now);
}

Value KXWolfComponentFamily::seat() const { return m_room.store().getWolfFamilyInfo(); }

void KXWolfComponentFamily::playOccupiedEffect(const Value& seat) {
  // The effect may have to wait for its turn, so it works on a copy of the seat as it was when the
  // clan came.
  const auto start = [this, seat](std::function<void()> finish) {
    m_effect.emplace(m_room);
    m_effect->play(seat["wolfEffectInfo"].text(), seat["cover"].text(), [this, finish = std::move(finish)] {
      // The view is removed in a later step, since resetting it here would destroy it while it is
      // still running its own callback. `finish` follows the removal, so the next effect does not
      // overlap this one.
      m_room.page().after(EffectPause, m_life, [this, finish] {
        m_effect.reset();
        finish();
      });
    });
  };
  m_room.events().post(AddRoomEffect{.owner = m_life, .start = start, .ofMode = false});
}

// ---- The card and the people of a clan

void KXWolfComponentFamily::showFamilyCardView() {
  const double height = sheetHeight(m_room);
  const FamilyCardActions actions{
      .members = [this](const Value& clan) { showMembers(clan); },
      .call = [this](const Value& clan) { callPlayers(clan); },
      .join = [this] { jumptoOtherRoom(m_room, {.gotoText = m_room.store().gotos.getFamilyGotoUrl()}); },
      .help = [this, height] { gotoRulePage(m_room, "family_seat", height); },
  };
  m_card = openBoard<KXWolfFamilyInfoCardView>(m_room, height, actions);
}

void KXWolfComponentFamily::showMembers(const Value& clan) {
  showPeople({.clan = clan["id"].text(), .chosen = [this](const Value& user) {
                openUserCard(m_room, user["kanuid"].text());
                m_room.page().post(m_life, [this] {  // not from within their own tap
                  m_people->dismiss(false);
                  m_card->dismiss(false);
                });
              }});
}

void KXWolfComponentFamily::callPlayers(const Value& clan) {
  // A contribution of exactly 1000 is enough. The check comes first, so nobody is listed who could
  // not be called.
  if (clan["contribution"].num() < LeastContribution) return m_room.toast("您的贡献值不足1000无法召唤狼族成员", 2);
  const std::string id = clan["id"].text();
  // Runs once for each player called, long after the clan's record has gone, hence the copied id.
  const auto call = [this, id](const Value& user) {
    m_room.api().DDStatistic("langzu0032");
    m_room.api().call(op::callPlayer, {{"family_id", id}, {"kanuid", user["kanuid"].text()}}, m_life,
                      [this](const ApiReply& reply) {
                        if (reply.ok) m_room.toast("召唤成功", 2);
                      });
  };
  showPeople({.clan = id,
              .chosen = [this](const Value& user) { openUserCard(m_room, user["kanuid"].text(), TYPE_HALL); },
              .called = call});
}

// They take the place of the card, which comes back when they go.
void KXWolfComponentFamily::showPeople(const FamilyPeople& people) {
  using Slide = PanelMoves::Slide;
  // Reached only through the actions of the card, so m_card is set by now. The clear ground leaves
  // the sliding card visible behind the new sheet.
  m_people = openBoardSheet(m_room, sheetHeight(m_room), AnimationDirection::RightToLeft).ground(clear());
  const auto back = [this] {
    m_moves.emplace(m_room.page());  // the card may still be on its way out
    m_moves->playSlideOutAnimation_RightToLeft(m_card->panel(), Slide::InFromLeft);
    m_people->dismiss();
  };
  // A tap outside must take the same way as the back button. A plain dismissal would leave the
  // card beside the screen with nothing to bring it in.
  m_people->hookDismissOnTouchOutside(back);
  boardBody(*m_people).make<KXWolfFamilyPeopleView>(m_room, people, back);
  m_moves.emplace(m_room.page());
  // The card is only moved away, not dismissed, because `back` slides the same panel in again.
  m_moves->playSlideOutAnimation_RightToLeft(m_card->panel(), Slide::OutToLeft);
}

}  // namespace kx::room
