/*
 * Shares an activity over the app's own panel when the host has one, and otherwise over an older
 * panel built here. The older way first asks the server for the texts to share, then shows the
 * panel, and sends a message when the user picks a receiver there. Only this way uses m_asking,
 * which blocks a second start while the first request runs.
 */
#include "game_hall/core/widgets/KXWolfComponentShare.h"

#include "foundation/api/sayLate.h"
#include "foundation/share/OlderSharePanel.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/RankRows.h"
#include "platform/Host.h"
#include "platform/services/HostShare.h"
#include "platform/values/Json.h"

namespace kx::hall {
namespace {

constexpr std::string_view Shared = "分享成功", Failed = "分享失败";

}  // namespace

bool KXWolfComponentShare::showBuninessShareView(std::string_view activityId) {
  if (m_asking) return false;
  const auto& open = m_hall.host().share.open;
  if (!open) {
    // Copied into a string, because the callbacks run after the caller's view may have ended.
    showOlderPanel(std::string(activityId));
    return true;
  }
  open(Value::map({{"from_type", "biz_wolf"},
                   {"scene_id", "activity_share"},
                   {"funcs", Value::list()},
                   {"extra", toJson(Value::map({{"activity_id", activityId}}))},
                   {"apps", Value::list({"kanu_feed", "kanu_contacts"})}}),
       m_life, [](const std::string&) {});
  return true;
}

void KXWolfComponentShare::showOlderPanel(const std::string& activityId) {
  m_asking = true;
  m_hall.api().call(
      op::shareFeedInfo, {{"activity_id", activityId}}, m_life, [this, activityId](const ApiReply& reply) {
        // Cleared before the result is looked at, so a failure also allows another try.
        m_asking = false;
        if (!reply.ok) return;
        const OlderSharePanel panel{
            .info = reply.data,
            .shared = [this] { m_hall.appLogClick("fenxiang"); },
            .sendTo = [this, activityId](const std::string& id, int kind) { sendTo(activityId, id, kind); },
            .toast = {.seconds = 1, .isSmall = true}};
        panel.show(m_hall.page(), m_life);
      });
}

void KXWolfComponentShare::sendTo(const std::string& activityId, const std::string& id, int kind) {
  const Host& host = m_hall.host();
  // The request hangs on the host's life, so it can outlast this object. The last callback uses
  // "this" and therefore hangs on m_life; sayLate gets m_life and both texts for an outcome that
  // comes later than that.
  m_hall.api().call(op::shareSendMsg, {{"roomid", activityId}, {"id", id}, {"type", std::to_string(kind)}}, host.life(),
                    sayLate(host, m_life, Shared, Failed), m_life, [this](const ApiReply& reply) {
                      m_hall.toast(reply.ok ? Shared : Failed, 1);
                      // Only a message that was sent counts as a share in the log.
                      if (reply.ok) m_hall.appLogClick("fenxiang");
                    });
}

}  // namespace kx::hall
