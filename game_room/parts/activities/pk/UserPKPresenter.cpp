/*
 * Brings the stage of the contest from the server to the panel. News comes as room messages, as
 * replies to requests and from the user's own taps, and all of it goes through dealStage, which
 * keeps the followed id and then sets the view and its record. Newer news restarts m_asked, so
 * that a late reply to an older request cannot set the stage back.
 */
#include "game_room/parts/activities/pk/UserPKPresenter.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/UnionRows.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

constexpr double ResultTime = 10;

}  // namespace

UserPKPresenter::UserPKPresenter(RoomContext& room)
    : m_room(room),
      m_panel(room,
              {.StartMatchPK = [this] { pkMatch(); },
               .CancelMatchPK = [this] { cancelPkMatch(); },
               .OtherPK = [this] { openWebPage("list.html", "&roomid=" + m_room.store().getRoomId()); },
               .returnInit =
                   [this] {
                     if (m_panel.isAt(PKIng)) dealStage(PKInit);  // the result may have come with the last second
                   }},
              [this] { openWebPage("index.html"); }) {
  // Only a plain 0 switches it off.
  room.events().on<UserPkSwitch>(m_life, [this](const UserPkSwitch& pk) {
    if (pk.state.num(1) == 0) return;
    showMainPanle();
    requestPkMainInfo(m_pkId);
  });
  room.running.im->named.on("room_pk_data", m_life, [this](const Value& record) {
    const int stage = asInt(record["stage"]);
    // A running contest is shown only if it is the followed one. This comes before the restart, so
    // a record of another contest does not cost us a reply still on its way.
    if (stage == PKIng && record["pkId"].text() != m_pkId) return;
    m_asked.restart();
    dealStage(stage, record);
  });
  room.host().events.on("UserLevelPk", m_life,
                        [this](const Value& message) { requestPkMainInfo(payloadOf(message)["pkId"].text()); });
}

void UserPKPresenter::showMainPanle() {
  m_panel.open();
  dealStage(PKInit);
}

void UserPKPresenter::dealStage(int stage, const Value& record, bool isClear) {
  // Only these two stages have a contest to follow; any other forgets the id, even one that
  // requestPkMainInfo has just set.
  if (stage != PKMatchSuccessCountDown && stage != PKIng) m_pkId.clear();
  if (stage == PKNone) {
    if (!m_panel.isOpen()) return showMainPanle();
    stage = PKInit;
    // Without it the panel would keep the view it has when PKInit follows PKEndCountDown.
    isClear = true;
  }
  if (stage == PKMatchSuccessCountDown && record["pkId"]) m_pkId = record["pkId"].text();
  if (stage == PKClosed) m_panel.close();
  if (stage == PKEnd) {
    // The result stands for ten seconds, then the start button returns. The record is copied
    // because its stage is overwritten then; the pending view starts its countdown only on reading
    // PKEndCountDown there.
    m_room.page().after(ResultTime, m_life, [this, next = record.copy()]() mutable {
      m_panel.exchangeStage(PKEndCountDown, true);
      m_panel.bindModel(next.set("stage", int(PKEndCountDown)));
    });
  }
  m_panel.exchangeStage(stage, isClear);
  m_panel.bindModel(record);
}

// ---- Requests

void UserPKPresenter::pkMatch() {
  const auto told = [&page = m_room.page()](const ApiReply& reply) {
    if (!reply.ok) page.toast(reply.error["errmsg"].text("无法发起PK"), 3);
  };
  // Two lifetimes: the error is told as long as the presenter lives, but the stage moves on only
  // if nothing newer has come.
  m_room.api().call(op::startUserPk, {}, m_life, told, m_asked, [this](const ApiReply& reply) {
    if (reply.ok) movedOn(PKMatching);
  });
}

void UserPKPresenter::cancelPkMatch() {
  m_room.api().call(op::cancelUserPk, {}, m_asked, [this](const ApiReply& reply) {
    if (reply.ok) movedOn(PKInit);
  });
}

// Whatever was asked before knows nothing of it.
void UserPKPresenter::movedOn(int stage) {
  m_asked.restart();
  dealStage(stage);
}

void UserPKPresenter::requestPkMainInfo(const std::string& pkId) {
  m_asked.restart();
  m_room.api().call(op::userPkState, {{"pkId", pkId}}, m_asked, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    m_pkId = reply.data["pkId"].text();
    // Clearing forces a new view, even from PKIng to PKIng.
    dealStage(asInt(reply.data["stage"]), reply.data, true);
  });
}

void UserPKPresenter::openWebPage(std::string_view page, const std::string& extra) const {
  const std::string& address = serviceAddress(m_room, m_room.settings().userPk);
  // The address has its query already, so `extra` must begin with "&".
  m_room.host().navigator.open(gotos::web(address + std::string(page) + "?_bid=1003388&_ui=256&_wk=1" + extra, false));
}

}  // namespace kx::room
