/*
 * Fills one guest's seat for the stages with numbered seats: tags, heart value, supporter
 * pictures, crown frame and prop box on top of the base seat. The constructor builds the views
 * once, and updateUI refills them from the guest's record. Prop effects wait for Engagement and
 * for their switches. A change of place is animated, and the video is asked for again when the
 * move has ended.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoStepOneItem.h"

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {
namespace {

using namespace Game_Process_SSXL;
// Indexed by Guest::Team, so the order has to stay NoTeam, Red, Blue.
constexpr Color frames[] = {{255, 205, 92}, {255, 24, 133}, {0, 119, 255}};  // of the crowned guest, by team
constexpr KXRoomSSXLVideoSeat::Places Spots{.coins = {35, 35}, .relation = Point{31, 96}, .name = 24};

}  // namespace

KXRoomSSXLVideoStepOneItem::KXRoomSSXLVideoStepOneItem(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& seat,
                                                       int number, Rect frame)
    : KXRoomSSXLVideoSeat(mode, seat, number, frame, Spots),
      m_box(room().page(), marks(), [this] { this->mode().showSendOpenBoxView(guest()); }) {
  buildTags();
  buildRank();
  m_crown = std::make_unique<CrownFrame>(room().page(), marks());
}

void KXRoomSSXLVideoStepOneItem::buildTags() {
  HostView& hearts = lowerRow().add<HostView>().height(12);
  m_tagRow = lowerRow().add<HostLinearLayout>().across().height(12);
  m_hearts = std::make_unique<KXRoomSSXLVideoHeartValue>(room().page(), hearts, *m_tagRow);
  m_tags = std::make_unique<TagPills>(*m_tagRow, white(0.4), white(0.4), 12);
  m_setTags = m_tagRow->add<HostLabel>().text("设置标签 ›").font(9, Weight::Bold).color(white(0.8)).centerY();
  m_setTags->height(18).corner(9).padding({8, 0, 8, 0}).background(white(0.1)).onTap([this] {
    mode().chooseTags(guest());
    room().api().DDStatistic("click_settag");
  });
  m_isSetting = m_tagRow->add<HostLabel>().text("正在设置标签...").font(9).color(white()).centerY();
  m_isSetting->height(12).corner(6).padding({5, 0, 5, 0}).background(white(0.4));
}

void KXRoomSSXLVideoStepOneItem::buildRank() {
  constexpr double bottoms[] = {51, 29.5, 7.5};
  // The pictures are 25 high but stand 21.5 and 22 apart, so they overlap by about 3; index 0 is
  // added last and lies on top.
  for (std::size_t i = m_rank.size(); i-- > 0;) {  // the warmest above the others
    m_rank[i] = marks().add<HostImageView>().size(25, 25).right(7.5).bottom(bottoms[i]).corner(12.5);
    m_rank[i]->onTap([this] { mode().openLikeList(guest()); });
  }
}

void KXRoomSSXLVideoStepOneItem::updateUI(const Guest& user) {
  // Compared before the base class takes over the new guest; afterwards both ids would be equal
  // and the former guest's effects would stay.
  if (user.kanuid != kanuid()) m_hearts->clearup(), m_box.clearup();
  KXRoomSSXLVideoSeat::updateUI(user);
  // The own guest is recognised by address, so user has to be the pool's object and not a copy of
  // it.
  const bool isOwn = user.isHaveSeatUser() && &user == mode().ownGuest(), isTagged = !user.tags.empty();
  m_tags->show(guest());
  m_setTags->gone(!isOwn || isTagged);
  m_isSetting->gone(isOwn || isTagged || !guest().isSettingTags);
  m_hearts->show(guest(), mode().stage() == Engagement);
  m_crown->show(user.crown == 1 && mode().stage() == Engagement, frames[guest().team]);
  for (std::size_t i = 0; i < m_rank.size(); ++i) {
    const bool known = i < guest().contribute_list.size();
    m_rank[i]->image(known ? room().bridge().pictureUrl(guest().contribute_list[i].avatar) : "avatar_placeholder");
    m_rank[i]->border(1, white(known ? 0.4 : 0.1)).touchable(known);
  }
  if (user.isHaveSeatUser() && mode().stage() == Engagement) showProps();
}

void KXRoomSSXLVideoStepOneItem::showProps() {
  if (mode().pool().boxSwitch) m_box.showStaticBoxAnimation(guest().openBox);
  if (room().store().switches.getSSXLVideoPropsSwitch() == 1) countAddition();
}

void KXRoomSSXLVideoStepOneItem::countAddition() {
  if (guest().countDown <= 0 || guest().addition <= 0) return;
  // The seconds left go back to the pool because updateUI comes here again on later redraws: with
  // 12 of 30 seconds gone, the next call passes 18 instead of starting over.
  m_hearts->openBloodPropAdditionTimer(guest().countDown, guest().addition,
                                       [this](int left) { mode().pool().seat(guest().position)->countDown = left; });
}

void KXRoomSSXLVideoStepOneItem::seatFrameAnimation(Rect frame) {
  if (frame == place()) return;
  resize(frame);
  room()
      .page()
      .animate(seat())
      .frame({frame.x, frame.y, frame.width, frame.height})
      .onEnd(m_life,
             [this](bool finished) {
               // An interrupted move shows no video, and the guest may have left the seat while it
               // ran.
               if (finished && guest().isHaveSeatUser()) mode().showVideo(guest());
             })
      .start();
}

}  // namespace kx::room
