/*
 * Shows the seats of one room mode with sample guests, and pills that change the viewer or set off
 * effects. The mode object does the work: addBoard() creates it, and the viewer pills, the effects
 * and speak() all call it, so addBoard() has to run first. Room info is built from the guest list,
 * stored in the room's store and then handed to the mode. A repeating timer keeps two voices
 * sounding.
 */
#include "app/gallery/SeatWall.h"

#include "app/gallery/look.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::gallery {
namespace {

using namespace room;

// Parsed anew each time the viewer changes. The effects further down use the ids 3, 4, 6 and 8, so
// a guest removed here leaves an effect without its target. Positions 4 and 5 have no guest.
constexpr std::string_view Guests = R"([
  {"kanuid": "3", "uid": 3, "name": "星河入梦", "avatar": "portrait_1", "sex": "F", "position": 1, "like_value": 520, "crown": 1},
  {"kanuid": "4", "uid": 4, "name": "云野", "avatar": "portrait_2", "sex": "M", "position": 2, "like_value": 5200, "mic_status": 2},
  {"kanuid": "5", "uid": 5, "name": "一个名字很长很长的人", "avatar": "portrait_5", "sex": "M", "position": 3, "like_value": 131400,
   "stick_gift": [{"stick": 1, "gift_info": {"img": "ring"}}, {"stick": 2, "companyInfo": {"kanuid": "3", "avatar": "portrait_1"}}]},
  {"kanuid": "6", "uid": 6, "name": "面具先生", "avatar": "masked_avatar", "sex": "M", "position": 6, "maskState": 1},
  {"kanuid": "8", "uid": 8, "name": "青禾", "avatar": "portrait_3", "sex": "F", "position": 7, "like_value": 99}])";

}  // namespace

SeatWall::SeatWall(HostView& in, PageHost& page) : m_room(page, m_settings), m_services{.room = m_room} {
  // Comes before addBoard(), which fetches two of the layer views.
  m_room.layers().initContainer();
  HostView& column = addWall(in);
  addBoard(column);
  addViewers(column);
  addEffects(column);
  speak();
}

// m_mode is set during construction, so it is not null here. destroy() runs while the room, the
// services and the views they hold still exist; the members go only after this body, m_life first
// and m_mode next.
SeatWall::~SeatWall() { m_mode->destroy(); }

void SeatWall::addBoard(HostView& column) {
  // The services are filled in completely before make() receives them, so the mode finds the
  // containers and callbacks in place from its start.
  m_services.menuContainerView = Ref<HostView>(m_room.layers().getLayerView(LAYER::LOW_LEVEL));
  m_services.beforeGameContainerView = Ref<HostView>(m_room.layers().getLayerView(LAYER::BEFORE));
  m_services.avatarViewAction = [this](const AvatarAction& action) { m_room.toast(action.user.name); };
  m_services.openRoomFunction = [](KXRoomFunction, int) {};
  // The store learns the mode before the mode is made. Both lines must name the same type.
  m_room.store().setGameMode(GameType::XL);
  m_mode = gameMode(GameType::XL).make(m_services);
  m_mode->init();
  HostView& plate = column.add<HostView>().width(Dim::match()).height(265).background(black(0.15)).corner(10);
  // The board is laid out for a full width of 375. Moving it left by Side undoes the margin of the
  // wall, so it starts at the edge of the screen while the plate behind it keeps the margin.
  HostView& board = plate.add<HostView>().size(375, 265).left(-Side);
  board.insert(Ref<HostView>(m_mode->getContentView()));
}

void SeatWall::addViewers(HostView& column) {
  HostLinearLayout& row = addCard(column, "谁在看").add<HostLinearLayout>().across().gap(8);
  // Switches the viewer by rebuilding the room info. For "self" the host has the viewer's own id,
  // otherwise it has "2", which no guest in the list uses. The store is updated before the mode is
  // set up with the same info, and the apply status follows last: 1 for somebody who waits, 2
  // otherwise.
  const auto show = [this](std::string_view host, bool waits) {
    const std::string self = m_room.store().self.getKanuId();
    const Value info = Value::map({{"owner", self},
                                   {"host_info", Value::map({{"kanuid", host == "self" ? self : "2"}})},
                                   {"chatting_info", parseJson(Guests)}});
    m_room.store().setRoomInfo(info);
    m_mode->setupGameUserData({.roomInfo = info});
    m_mode->refreshSeatApplyStatus(waits ? 1 : 2, 0);
  };
  // The handlers copy show, and with it the pointer to the wall. A reference would dangle, since
  // show is gone when this method returns.
  addPill(row, "观众").onTap([=] { show("", false); });
  addPill(row, "申请者").onTap([=] { show("", true); });
  addPill(row, "主持").onTap([=] { show("self", false); });
  // Seats the guests during construction, so the board is filled before speak() first runs.
  show("", false);
}

void SeatWall::addEffects(HostView& column) {
  HostView& card = addCard(column, "座位上的事");
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(8);
  addPill(row, "热闹", Sky).onTap([this] {
    m_mode->showSeatAllMicGiftView("8", {.giftNumType = 1, .num = 9, .gift_icon_url = "rose"});
    // The third argument goes with the form of the message: 2 with the parsed dice object, 1 with
    // plain text.
    m_mode->receiveNormalMsg("3", parseJson(R"({"dice_num": 5})"), 2);
    m_mode->receiveNormalMsg("4", "😄", 1);
    m_mode->playSeatRelationshipTips("6", "知己");
    m_mode->showFollowRoomCompanyGiftAnimation(
        parseJson(R"({"switch": 1, "kanuid": "8", "icon": "rose", "price": 10})"));
  });
  addPill(row, "关注", Mint).onTap([this] { m_mode->playFollowRoomAlertTips("6", "你关注的人在这里", false); });
  HostLinearLayout& rings = card.add<HostLinearLayout>().across().gap(12);
  for (const double left : {1., 0.75, 0.4, 0.1}) rings.add<KXWolfRoomCircleProgressView>(36).setProgress(left);
}

// Sends the same two voices every half second. The first call needs m_mode, so the constructor
// makes it last.
void SeatWall::speak() {
  m_mode->displayVoiceEffect({{3, 0.5}, {6, 0.3}});
  m_room.page().after(0.5, m_life, [this] { speak(); });
}

}  // namespace kx::gallery
