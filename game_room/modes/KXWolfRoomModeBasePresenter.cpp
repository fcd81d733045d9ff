/*
 * Gives every mode its common answers and effects. Questions about users go to the seat pool,
 * while effects go to the heads of the present stage that show the user. Both are found by his id,
 * and either may be missing: a user without a seat or a mode without a stage is passed over.
 * Badges touch both sides, since the head draws them and the seat remembers them.
 */
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"

#include <algorithm>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"

namespace kx::room {

void KXWolfRoomModeBasePresenter::destroy() {
  // Ends timers, replies and listeners first, so that none of them reaches the stage and views
  // taken away below.
  life.restart();
  media = {};
  m_board.reset();
  m_area.reset();
  services.menuContainerView->removeAll();
  if (room().running.sound) room().running.sound->updateLocalBlackList({});
}

// ---- Its seats

std::vector<KXModeCommonBaseHead*> KXWolfRoomModeBasePresenter::heads() const {
  return m_board ? m_board->heads() : std::vector<KXModeCommonBaseHead*>();
}

HostView& KXWolfRoomModeBasePresenter::addSurface(Size drawn, double scale) {
  m_area = makeRef<HostView>();
  // The outer view has the size as seen and the inner one keeps its design size and is scaled. A
  // drawing of 300 by 400 at scale 1.5 takes up 450 by 600, while the mode goes on placing things
  // within 300 by 400.
  m_area->size(drawn.width * scale, drawn.height * scale).centerX();
  return m_area->add<HostView>().size(drawn.width, drawn.height).center().scale(scale);
}

HostView& KXWolfRoomModeBasePresenter::addSurface(Size drawn) {
  const ScreenMetrics& screen = room().screen();
  // The smaller ratio wins, so that both sides fit. On a screen of 360 by 800, a drawing of 400 by
  // 800 gets min(0.9, 1) = 0.9.
  return addSurface(drawn, std::min(screen.column / drawn.width, screen.height / drawn.height));
}

SeatStatus KXWolfRoomModeBasePresenter::getInSeatStatus(const UserId& kanuid) const {
  const KXWolfRoomUserModel* user = m_pool->getItemByKanuId(kanuid);
  return user ? SeatStatus{1, user->mic_status, user->video_status, user->user_status == Away} : SeatStatus{};
}

std::vector<SeatedUser> KXWolfRoomModeBasePresenter::getGameInMicUserData() const {
  std::vector<SeatedUser> users;
  for (const KXWolfRoomUserModel* user : m_pool->users()) {
    if (user->isHaveSeatUser()) users.push_back(*user);
  }
  return users;
}

bool KXWolfRoomModeBasePresenter::checkSeatIsFull(int seatType) { return m_pool->checkSeatIsFull(seatType); }

void KXWolfRoomModeBasePresenter::setupSpecailGiftData(const Value& gifts) { m_pool->stickGiftData = gifts; }

// ---- Effects

void KXWolfRoomModeBasePresenter::onHeads(const UserId& kanuid, SeatStage::Effect effect,
                                          const std::function<void(KXModeCommonBaseHead&)>& play) {
  // An empty id would match any head whose own id is empty. The stage's effects are a set of bits,
  // and a kind whose bit is missing is not played.
  if (kanuid.empty() || !m_board || !(m_board->effects & effect)) return;
  // The search does not stop at the first match: a stage may show the same user on several heads.
  for (KXModeCommonBaseHead* head : m_board->heads()) {
    if (head->kanuid() == kanuid) play(*head);
  }
}

void KXWolfRoomModeBasePresenter::receiveNormalMsg(const UserId& kanuid, const Value& text, int type) {
  onHeads(kanuid, SeatStage::Text, [&](KXModeCommonBaseHead& head) { head.showEmoji(text, type); });
}

void KXWolfRoomModeBasePresenter::playSeatCoinEffect(const UserId& kanuid, int effectType) {
  onHeads(kanuid, SeatStage::Coin, [&](KXModeCommonBaseHead& head) { head.playItemGoldEffect(effectType); });
}

void KXWolfRoomModeBasePresenter::playSeatRelationshipTips(const UserId& kanuid, const std::string& tip) {
  onHeads(kanuid, SeatStage::Relation, [&](KXModeCommonBaseHead& head) { head.playSeatRelationshipTips(tip); });
}

void KXWolfRoomModeBasePresenter::playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips,
                                                          bool hideArrow) {
  onHeads(kanuid, SeatStage::Follow,
          [&](KXModeCommonBaseHead& head) { head.playFollowRoomAlertTips(tips, hideArrow); });
}

void KXWolfRoomModeBasePresenter::showFollowRoomCompanyGiftAnimation(const Value& gift) {
  onHeads(gift["kanuid"].text(), SeatStage::Company,
          [&](KXModeCommonBaseHead& head) { head.showFollowRoomCompanyGiftAnimation(gift); });
}

// The seat remembers its badge, so that a change of seat can take it along.
void KXWolfRoomModeBasePresenter::showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) {
  onHeads(kanuid, SeatStage::Badge,
          [&](KXModeCommonBaseHead& head) { head.showSeatAllMicGiftView(gift, badgeGone(kanuid)); });
  // Stands outside onHeads(), so the seat keeps the badge even if the stage does not play badges.
  if (KXWolfRoomUserModel* user = m_pool->getItemByKanuId(kanuid)) {
    user->mic_gift_message = gift;
  }
}

void KXWolfRoomModeBasePresenter::updateMicGiftNumber(const UserId& kanuid, const MicGift& gift) {
  onHeads(kanuid, SeatStage::Badge,
          [&](KXModeCommonBaseHead& head) { head.updateMicGiftNumber(gift.num, badgeGone(kanuid)); });
  if (KXWolfRoomUserModel* user = m_pool->getItemByKanuId(kanuid)) {
    // Only the number changes; the rest of the remembered badge stays.
    user->mic_gift_message.num = gift.num;
  }
}

std::function<void()> KXWolfRoomModeBasePresenter::badgeGone(const UserId& kanuid) {
  // Keeps the id by value and looks up the seat only when the badge has gone. If the user has
  // moved by then, his new seat is cleared, and if he has left, nothing happens.
  return [this, kanuid] {
    if (KXWolfRoomUserModel* user = m_pool->getItemByKanuId(kanuid)) user->mic_gift_message = {};
  };
}

}  // namespace kx::room
