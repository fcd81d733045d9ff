/*
 * Keeps the dock's button and the panel in step with the user's seat, and turns taps into
 * switches. RefreshMicStatus leads to refreshMicStatus(), which redraws an open panel and posts
 * the state for the dock. ShowAudioAndVideoMenu leads to onAudioButtonClick(), which switches the
 * microphone or opens the panel. The tap handlers ask audioState() or videoState() first, and an
 * empty answer makes them ignore the tap. Closing the camera is immediate, while opening it goes
 * through the preview.
 */
#include "game_room/parts/dock/KXWolfRoomCpnVideoAudioMenuView.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/widgets/TipArrow.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/PageHost.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double MenuWidth = 85, MenuHeight = 115;
constexpr Color Ground{26, 34, 62, 0.96};

}  // namespace

KXWolfRoomCpnVideoAudioMenuView::KXWolfRoomCpnVideoAudioMenuView(RoomContext& room, PreviewProcess preview)
    : m_room(room), m_preview(std::move(preview)) {
  room.events().on<RefreshMicStatus>(m_life, [this](const RefreshMicStatus&) { refreshMicStatus(); });
  room.events().on<ShowAudioAndVideoMenu>(
      m_life, [this](const ShowAudioAndVideoMenu& asked) { onAudioButtonClick(asked.anchor); });
}

// ---- Where the user sits

bool KXWolfRoomCpnVideoAudioMenuView::hasVideo() const {
  const RunningMode* mode = m_room.running.mode;
  return mode && mode->getGameMediaType() == 1 && ownSeat(m_room).isInGame;
}

// The seat decides whether there is an answer, but the answer itself comes from ownMedia(). A seat
// whose news is still on its way therefore doesn't turn the button back after the user's own tap.
std::optional<bool> KXWolfRoomCpnVideoAudioMenuView::audioState() const {
  const OwnSeat seat = ownSeat(m_room);
  if (seat.kind == OwnSeat::None || seat.microphone == MuteSound) return std::nullopt;
  return ownMedia(m_room).microphone;
}

std::optional<bool> KXWolfRoomCpnVideoAudioMenuView::videoState() const {
  const OwnSeat seat = ownSeat(m_room);
  if (seat.kind == OwnSeat::None || seat.camera == ForbidVideo) return std::nullopt;
  return ownMedia(m_room).camera;
}

// ---- The panel

void KXWolfRoomCpnVideoAudioMenuView::onAudioButtonClick(Point at) {
  if (hasVideo()) return showMenu(at);
  audioClickHandle();
}

void KXWolfRoomCpnVideoAudioMenuView::showMenu(Point at) {
  // A second press of the dock's button closes the panel.
  if (m_menu) return removeMenu();
  m_menu = m_room.layers().getLayerView(LAYER::LOW_LEVEL).add<HostView>().fill().onLeave([this] { removeMenu(); });
  m_room.page().window().onSizeChanged(*m_menu, [this](Size) { removeMenu(); });  // the button has moved
  // With the anchor at (285, 769) the panel spans x from 258.5 to 343.5 and y from 644 to 759. The
  // arrow hangs from its lower edge at 759, centred on x = 303.
  HostView& panel = m_menu->add<HostView>()
                        .size(MenuWidth, MenuHeight)
                        .left(at.x - 26.5)
                        .top(at.y - 125)
                        .corner(12)
                        .background(Ground)
                        .swallow();
  // Returns the picture and not the button, because refreshMicStatus() changes just the picture
  // later. Two halves of 57.5 fill the height of 115.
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
  // The two pictures have no image until this call gives them one.
  refreshMicStatus();
}

void KXWolfRoomCpnVideoAudioMenuView::refreshMicStatus() {
  const OwnSeat seat = ownSeat(m_room);
  const bool seated = seat.kind != OwnSeat::None;
  // Stores the new state and compares it with the former one, so a refresh that changes nothing
  // leaves the time alone. Going from "can't switch" to "off" counts as a change too.
  if (const std::optional<bool> audio = audioState(); std::exchange(m_audio, audio) != audio)
    m_audioChanged = m_room.page().now();
  // MuteSound goes first, since audioState() is empty then and would otherwise end as "mic_off".
  const std::string_view icon = seat.microphone == MuteSound   ? "mic_muted"
                                : audioState().value_or(false) ? "mic_on"
                                                               : "mic_off";
  // The pictures belong to the panel, so they are touched only while it stands.
  if (m_menu) {
    m_micIcon->image(icon);
    m_cameraIcon->image(videoState().value_or(false) ? "camera_on" : "camera_off")
        .alpha(seat.camera == ForbidVideo ? 0.2 : 1);
  }
  // In these modes the dock is told not to show the microphone, even for a seated user.
  const bool opensByItself = gameMode(m_room.store().getGameMode()).is(GameMode::Werewolf | GameMode::Undercover);
  m_room.events().post(RefreshBottomInteractionEmojiEntrance{seated});
  m_room.bridge().changeMediaBusinessKey(seated);
  m_room.events().post(RefreshBottomMicStatus{seated && !opensByItself, std::string(icon)});
  // Whoever loses his seat or the video mode loses the open panel with it.
  if (!hasVideo()) removeMenu();
}

// ---- Switching

// Others may switch the microphone while a finger is on its way to do the same: that tap must not undo it.
void KXWolfRoomCpnVideoAudioMenuView::audioClickHandle() {
  const std::optional<bool> wasOn = audioState();
  // A change noted by refreshMicStatus() at time t makes taps count for nothing until t +
  // OnItsWay. The panel stays open after an ignored tap.
  if (!wasOn || m_room.page().now() < m_audioChanged + LastTap::OnItsWay) return;
  switchOwnMicrophone(m_room, !*wasOn);
  m_audioChanged = 0;  // he knows what he has done himself
  removeMenu();
}

void KXWolfRoomCpnVideoAudioMenuView::videoClickHandle() {
  const std::optional<bool> wasOn = videoState();
  if (!wasOn) return;
  if (*wasOn) {
    switchOwnCamera(m_room, false);
  } else {
    previewVideo();
  }
  removeMenu();
}

void KXWolfRoomCpnVideoAudioMenuView::previewVideo() {
  // Looks up the mode at each call, since it may have changed or gone between the start of the
  // preview and its end.
  const auto isShown = [&room = m_room](bool shown) {
    if (room.running.mode) room.running.mode->media.isOpenShowPrev = shown;
  };
  // Nothing is switched before countEnd. The flag in the mode's media is true from open until
  // countEnd or cancel.
  m_preview(m_life, {.open =
                         [this, isShown] {
                           isShown(true);
                           m_room.api().DDStatistic("click_openvideo");
                         },
                     .countEnd =
                         [this, isShown] {
                           isShown(false);
                           switchOwnCamera(m_room, true);
                         },
                     .cancel = [isShown] { isShown(false); }});
}

}  // namespace kx::room
