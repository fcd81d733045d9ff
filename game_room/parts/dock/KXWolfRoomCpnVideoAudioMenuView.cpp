#include "game_room/parts/dock/KXWolfRoomCpnVideoAudioMenuView.h"

#include "foundation/events/EventBus.h"
#include "foundation/widgets/TipArrow.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double MenuWidth = 85, MenuHeight = 115;
constexpr Color Ground{26, 34, 62, 0.96};

}  // namespace

KXWolfRoomCpnVideoAudioMenuView::KXWolfRoomCpnVideoAudioMenuView(RoomContext& room, PreviewProcess preview)
    : m_room(room), m_preview(std::move(preview)) {
  room.events().on<RefreshMicStatus>(m_life, [this](const RefreshMicStatus&) { refreshMicStatus(); });
  room.events().on<ShowAudioAndVideoMenu>(m_life, [this](const ShowAudioAndVideoMenu& asked) {
    m_parentRoomId = asked.parentRoomId;
    onAudioButtonClick(asked.anchor);
  });
}

// ---- Where the user sits

bool KXWolfRoomCpnVideoAudioMenuView::hasVideo() const {
  const RunningMode* mode = m_room.running.mode;
  return mode && mode->getGameMediaType() == 1 && ownSeat(m_room).isInGame;
}

std::optional<bool> KXWolfRoomCpnVideoAudioMenuView::audioState() const {
  const OwnSeat seat = ownSeat(m_room);
  if (seat.kind == OwnSeat::None || seat.microphone == MuteSound) return std::nullopt;
  return seat.microphone == OpenSound && !m_room.store().media.isMicSilenced();
}

std::optional<bool> KXWolfRoomCpnVideoAudioMenuView::videoState() const {
  const OwnSeat seat = ownSeat(m_room);
  if (seat.kind == OwnSeat::None || seat.camera == ForbidVideo) return std::nullopt;
  return seat.camera == OpenVideo && m_room.store().media.getCurrentVideoStatus();
}

// ---- The panel

void KXWolfRoomCpnVideoAudioMenuView::onAudioButtonClick(Point at) {
  if (hasVideo()) return showMenu(at);
  audioClickHandle();
}

void KXWolfRoomCpnVideoAudioMenuView::showMenu(Point at) {
  if (m_menu) return removeMenu();
  m_menu = m_room.layers().getLayerView(LAYER::LOW_LEVEL).add<HostView>().fill().onLeave([this] { removeMenu(); });
  m_room.page().window().onSizeChanged(*m_menu, [this](Size) { removeMenu(); });  // the button has moved
  HostView& panel = m_menu->add<HostView>()
                        .size(MenuWidth, MenuHeight)
                        .left(at.x - 26.5)
                        .top(at.y - 125)
                        .corner(12)
                        .background(Ground)
                        .swallow();
  const auto addButton = [&panel](double top, std::function<void()> pressed) -> HostImageView& {
    HostView& button = panel.add<HostView>().size(MenuWidth, MenuHeight / 2).top(top).onTap(std::move(pressed));
    return button.add<HostImageView>().size(28, 28).center();
  };
  m_micIcon = addButton(0, [this] { audioClickHandle(); });
  m_cameraIcon = addButton(MenuHeight / 2, [this] { videoClickHandle(); });
  panel.add<HostView>().size(MenuWidth - 24, 0.5).center().background(white(0.16));
  m_menu->add<TipArrow>(TipArrow::Down, Ground)
      .left(at.x + 18 - TipArrow::Usual.width / 2)
      .top(at.y - 125 + MenuHeight);
  refreshMicStatus();
}

void KXWolfRoomCpnVideoAudioMenuView::refreshMicStatus() {
  const OwnSeat seat = ownSeat(m_room);
  const bool seated = seat.kind != OwnSeat::None;
  const std::string_view icon = seat.microphone == MuteSound   ? "mic_muted"
                                : audioState().value_or(false) ? "mic_on"
                                                               : "mic_off";
  if (m_menu) {
    m_micIcon->image(icon);
    m_cameraIcon->image(videoState().value_or(false) ? "camera_on" : "camera_off")
        .alpha(seat.camera == ForbidVideo ? 0.2 : 1);
  }
  const bool opensByItself = gameMode(m_room.store().getGameMode()).is(GameMode::Werewolf | GameMode::Undercover);
  m_room.events().post(RefreshBottomInteractionEmojiEntrance{seated});
  m_room.bridge().changeMediaBusinessKey(seated);
  m_room.events().post(RefreshBottomMicStatus{seated && !opensByItself, std::string(icon)});
  if (!hasVideo()) removeMenu();
}

// ---- Switching

void KXWolfRoomCpnVideoAudioMenuView::audioClickHandle() {
  const std::optional<bool> wasOn = audioState();
  if (!wasOn) return;
  const bool on = !*wasOn;
  const auto want = [&room = m_room](bool open) {
    if (room.running.sound) room.running.sound->own.wantMicrophone(open);
  };
  send(op::micChangeStatus, op::cabinmicChangeStatus, on, m_latestAudio,
       [this, want, on, before = ownSeat(m_room).microphone](bool agreed) {
         if (!agreed) return want(false);
         // Only its user's own "no" is newer than this tap.
         const KXWolfRoomSoundManager* sound = m_room.running.sound;
         if (on && sound && sound->own.hasClosedMicrophone()) return;
         const bool isNews = ownSeat(m_room).microphone == before;  // the push was lost, or is on its way
         if (isNews) setMicrophone(m_room, m_room.store().self.getKanuId(), on ? OpenSound : CloseSound);
         // The late news of an earlier tap may have ended the wish.
         if (on && ownSeat(m_room).microphone == OpenSound) want(true);
       });
  want(on);
  removeMenu();
}

void KXWolfRoomCpnVideoAudioMenuView::videoClickHandle() {
  const std::optional<bool> wasOn = videoState();
  if (!wasOn) return;
  if (*wasOn) {
    switchVideo(false);
  } else {
    previewVideo();
  }
  removeMenu();
}

void KXWolfRoomCpnVideoAudioMenuView::previewVideo() {
  const auto isShown = [&room = m_room](bool shown) {
    if (room.running.mode) room.running.mode->media.isOpenShowPrev = shown;
  };
  m_preview(m_life, {.open =
                         [this, isShown] {
                           isShown(true);
                           m_room.api().DDStatistic("click_openvideo");
                         },
                     .countEnd =
                         [this, isShown] {
                           isShown(false);
                           switchVideo(true);
                         },
                     .cancel = [isShown] { isShown(false); }});
}

void KXWolfRoomCpnVideoAudioMenuView::switchVideo(bool on) {
  send(op::videoChangeStatus, op::cabinvideoChangeStatus, on, m_latestVideo,
       [this, on, before = ownSeat(m_room).camera](bool agreed) {
         if (on && !agreed) return showCamera(false);
         const bool isNews = agreed && ownSeat(m_room).camera == before;
         if (isNews) setCamera(m_room, m_room.store().self.getKanuId(), on ? OpenVideo : CloseVideo);
       });
  showCamera(on);
}

void KXWolfRoomCpnVideoAudioMenuView::showCamera(bool on) {
  if (m_room.running.sound) m_room.running.sound->own.wantCamera(on);
  m_room.api().call(op::reportUserCameraStatus, {{"mediaStatus", on}});
}

// What the room shows as closed must not be heard or seen, so a refused opening is taken back.
void KXWolfRoomCpnVideoAudioMenuView::send(const Operation& inRoom, const Operation& inSmallRoom, bool on,
                                           Lifetime& latest, std::function<void(bool agreed)> done) {
  latest.restart();
  const bool isSmallRoom = !m_parentRoomId.empty();
  const Value parent = isSmallRoom ? Value(m_parentRoomId) : Value();
  m_room.api().call(isSmallRoom ? inSmallRoom : inRoom,
                    {{"remoteid", 0}, {"status", int(on)}, {"parent_roomid", parent}}, latest,
                    [done = std::move(done)](const ApiReply& reply) { done(reply.ok); });
}

}  // namespace kx::room
