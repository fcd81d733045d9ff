/*
 * Offers a room for sharing and reports to the server when that succeeds. If the host has a share
 * panel, it gets one request and answers with a text that `shared` sorts into a call to the fans
 * or a finished share. Otherwise the server's share data fills an older panel, whose buttons lead
 * to the same calls. Answers that touch this component are bound to `m_life`.
 */
#include "game_room/parts/share/KXWolfComponentShare.h"

#include "foundation/api/sayLate.h"
#include "foundation/page/PageParams.h"
#include "foundation/share/OlderSharePanel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"
#include "platform/services/HostShare.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// `Fans` is both the name given to the extra button and the word by which the panel's answer is
// recognized, so the two must stay equal.
constexpr std::string_view Fans = "finspush", Shared = "分享成功", Failed = "分享失败";

// Takes `errmsg` and falls back to `em` where that is missing.
std::string messageOf(const Value& error) { return error["errmsg"].text(error["em"].text()); }

}  // namespace

bool KXWolfComponentShare::runsRoom() const { return m_room.store().roles.runsRoom(); }

void KXWolfComponentShare::showBuninessShareView(const RoomId& roomId, std::string_view scene,
                                                 std::string_view activityType, std::string_view activityId) {
  const HostShare& share = m_room.host().share;
  if (!share.open) return showOlderPanel();
  Record functions = Value::list(),
         extra = Value::map({{"roomid", roomId}, {"source", m_room.params().text("source")}});
  // Calling the fans is offered only to those who run the room, and only when the room itself is
  // shared.
  if (runsRoom() && scene == "room_share") {
    functions.add(Value::map(
        {{"platformString", Fans}, {"title", "粉丝召唤"}, {"icon", m_room.resource("custom/room/share_fans.png")}}));
  }
  if (!activityType.empty()) extra.set("activity_type", activityType);
  if (!activityId.empty()) extra.set("activity_id", activityId);
  // `extra` travels as JSON text, so the activity's fields have to be in it before this call.
  share.open(Value::map({{"from_type", m_room.params().isTestEnvironment() ? "biz_wolf-test" : "biz_wolf"},
                         {"scene_id", scene.empty() ? "room_share" : scene},
                         {"funcs", functions},
                         {"extra", toJson(extra)},
                         {"apps", Value::list({"kanu_feed", "kanu_contacts"})}}),
             m_life, [this](const std::string& result) { shared(result); });
}

// The answer may be the bare word or an object with `platformString`; both forms mean the button
// for fans. Otherwise only status 1 counts as shared, so any other status reports nothing.
void KXWolfComponentShare::shared(const std::string& result) {
  const Value answer = parseJson(result);
  if (result == Fans || answer["platformString"].text() == Fans) return shareWithFans();
  if (answer["status"].num() == 1) m_room.api().call(op::shareSuccess);
}

void KXWolfComponentShare::shareWithFans() {
  m_room.api().DDStatistic("click_sharepush");
  m_room.api().call(op::shareWithnoticeFans, {}, m_life, [this](const ApiReply& reply) {
    m_room.toast(reply.ok ? reply.reply["em"].text() : messageOf(reply.error), 2);
  });
}

// ---- Phones without the united panel

void KXWolfComponentShare::showOlderPanel() {
  // Without the share data there is nothing to fill the panel with, and a failure stays silent.
  // `fans` is null for those who do not run the room.
  m_room.api().call(op::shareFeedInfo, {}, m_life, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    const OlderSharePanel panel{.info = reply.data,
                                .shared = [this] { m_room.api().call(op::shareSuccess); },
                                .sendTo = [this](const std::string& id, int kind) { sendTo(id, kind); },
                                .fans = runsRoom() ? std::function<void()>([this] { shareWithFans(); }) : nullptr};
    panel.show(m_room.page(), m_life);
  });
}

void KXWolfComponentShare::sendTo(const std::string& id, int kind) {
  const Host& host = m_room.host();
  // The request is bound to the host's life as well, so its outcome can be handled after this
  // component has gone. The handler under `m_life` shows the toast here and then reports the
  // share.
  m_room.api().call(op::shareSendMsg, {{"id", id}, {"type", std::to_string(kind)}}, host.life(),
                    sayLate(host, m_life, Shared, Failed), m_life, [this](const ApiReply& reply) {
                      m_room.toast(reply.ok ? Shared : Failed, 1);
                      if (reply.ok) m_room.api().call(op::shareSuccess);
                    });
}

}  // namespace kx::room
