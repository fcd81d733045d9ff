/*
 * Leads from the request to open the camera to the preview, through the identity check, the camera
 * permission and the preview's countdown. The first two answer later, so the owner is checked
 * after each of them, and the right to be seen before the preview opens and again when the
 * countdown ends. Callbacks are tied to m_life or to the owner and so end with them.
 */
#include "game_room/core/media/KXWolfRoomVideoLivePreviewUtils.h"

#include "foundation/page/leadOn.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/realNameAuth.h"
#include "game_room/core/media/withPermission.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostAlert.h"

namespace kx::room {

KXWolfRoomVideoLivePreviewUtils::KXWolfRoomVideoLivePreviewUtils(RoomContext& room, KXWolfRoomSoundManager& sound,
                                                                 std::function<bool()> mayBeSeen)
    // Who has gone to another page meanwhile doesn't see what the others would.
    : m_room(room),
      m_sound(sound),
      m_mayBeSeen([&room, mayBeSeen = std::move(mayBeSeen)] { return isOnTop(room.page()) && mayBeSeen(); }) {}
KXWolfRoomVideoLivePreviewUtils::~KXWolfRoomVideoLivePreviewUtils() = default;

void KXWolfRoomVideoLivePreviewUtils::openVideoLivePreviewProcess(const LifeSign& owner, Preview preview) {
  checkIsHaveRealNameAuthFromServer(
      m_room, m_life, [this, owner, preview = std::move(preview)](std::optional<bool> verified) {
        if (!owner.on()) return;
        // No value means that the check gave no answer, which is not the same as an unverified
        // user.
        if (!verified) return m_room.page().toast("网络连接失败，请稍后重试");
        if (!*verified) return askForIdentity();
        withPermission(m_room.host(), Permission::Camera, m_life, [this, owner, preview](bool granted) {
          if (granted && owner.on() && m_mayBeSeen()) showPreviewView(owner, preview);
        });
      });
}

void KXWolfRoomVideoLivePreviewUtils::askForIdentity() {
  m_question = std::make_unique<HostAlert>(m_room.page());
  m_question->title("实名认证").message("需要实名认证后，才能开启视频哦").button("等一下");
  // Tied to m_life, like the other steps, because the handler uses this object.
  m_question->button("去实名", m_life, [this] { m_room.host().navigator.open(realNameAuthGoto(m_room)); });
  m_question->show();
}

void KXWolfRoomVideoLivePreviewUtils::showPreviewView(const LifeSign& owner, const Preview& preview) {
  // Both slots keep only their latest listener, so a second opening takes over the events from the
  // first. They are set before the preview opens, so that none of its events is missed.
  m_sound.onPreviewViewCountEnd(owner, [this, preview] {
    // Whoever may no longer be seen when the countdown ends gets `cancel` in place of `countEnd`.
    // An empty handler is skipped.
    if (const auto& next = m_mayBeSeen() ? preview.countEnd : preview.cancel) next();
  });
  m_sound.onPreviewViewCancel(owner, preview.cancel);
  if (preview.open) preview.open();
  m_sound.showPreviewView();
  // This maker's engine sends the picture from the start.
  if (m_room.host().system.isIos() || m_room.store().media.getMediaServerType() != 3) return;
  // Reached only on Android with media server type 3, 0.3 seconds after the preview was asked to
  // open.
  m_room.page().after(0.3, m_life, [this] { m_sound.own.cameraStarted(); });
}

}  // namespace kx::room
