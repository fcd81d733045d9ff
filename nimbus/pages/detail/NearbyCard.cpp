/*
 * Shows the text, picture or voice of a nearby post and plays the voice. The card chooses the
 * visible parts by feedTypeEnum and hands the post on to the audio view only if it is a voice
 * post. A tap there runs through toggle and start to play, on systems other than Android after the
 * host has granted the sound. The player reports back through heard, which keeps m_status, and the
 * next tap or automatic start is decided by that.
 */
#include "nimbus/pages/detail/NearbyCard.h"

#include <algorithm>
#include <cmath>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "nimbus/core/nearby.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

constexpr double PictureSide = 150;

}  // namespace

// ---- NearbyAudioView

NearbyAudioView::NearbyAudioView(HostView& parent, NimbusContext& nimbus)
    : m_nimbus(nimbus), m_box(parent, nimbus.page(), Apricot.withAlpha(0.4), [this] {
        toggle();
        recordNearbyClick(m_nimbus.host(), m_post, NearbyArea::Audio, m_post["from_source"].text("1"));
      }) {
  auto& events = nimbus.host().events;
  events.on("NIMBUS_BUSINESS_AUDIO_AUTO_PLAY", m_life, [this](const Value&) { begin(); });
  events.on(Noti::NearbyClose, m_life, [this](const Value&) { stop(); });
  events.on(Noti::Audio, m_life, [this](const Value& message) {
    if (payloadOf(message)["isPlaying"].flag()) stop();  // there is one voice at a time
  });
}

NearbyAudioView::~NearbyAudioView() = default;

// The list fills its rows anew for many reasons; the voice goes on.
void NearbyAudioView::fillData(const Value& post) {
  if (post == m_post) return;
  m_post = post;
  rest();
}

// Resets the display alone. The player and m_status are left as they are, so callers stop the
// player themselves where needed.
void NearbyAudioView::rest() {
  // Rounded up, so 12.3 shows as 13 at rest. The countdown in play rounds down instead: after 0.5
  // of it, 11.8 shows as 11.
  m_box.showSeconds(std::ceil(m_post["audioFeedVo"]["duration"].num()));
  m_box.showPlaying(false);
}

// By itself: every open page hears of it, and a hasty reader has tapped already.
void NearbyAudioView::begin() {
  if (m_status == 0 && isOnTop(m_nimbus.page())) start();
}

void NearbyAudioView::toggle() {
  const bool paused = m_status == MediaPlayer::Paused;
  const bool playing = m_status == MediaPlayer::Started || m_status == MediaPlayer::Resumed;
  // Covers a voice that never began as well as one that was stopped, completed or failed: these
  // start from the beginning. Past this line m_player exists, since both remaining states come
  // from its reports.
  if (!paused && !playing) return start();
  if (paused) {
    m_player->resume();
  } else {
    m_player->pause();
  }
  // Holds the state before the tap: paused means it plays now. It is set by hand because heard
  // updates the button for Started, Completed and Failed, but not for a pause or resume.
  m_box.showPlaying(paused);
}

void NearbyAudioView::start() {
  if (m_nimbus.app().isBusinessConflict()) return;
  // Android plays at once. Elsewhere the host has to grant the sound first, and without claimAudio
  // nothing plays.
  if (m_nimbus.host().system.isAndroid()) return play();
  // Drops the callbacks of an earlier claim, so two quick taps do not both end in play.
  m_turn.restart();
  if (const auto& claim = m_nimbus.host().nimbus.claimAudio) {
    claim(
        m_turn, [this] { play(); },
        [this] {
          // Runs when the host takes the sound away. Unlike stop, it does not call releaseAudio,
          // as the turn is no longer held.
          if (m_player) m_player->stop();
          rest();
        });
  }
}

void NearbyAudioView::play() {
  const Host& host = m_nimbus.host();
  // The shared player falls silent first, because this view plays through a player of its own.
  m_nimbus.player().quit();
  // The player is made at the first play and kept, with its handlers attached once. If the host
  // cannot make one, the view stays at rest.
  if (!m_player) {
    if (host.makeAudioPlayer) m_player = host.makeAudioPlayer();
    if (!m_player) return;
    m_player->onStatus(m_life, [this](MediaPlayer::Status status) { heard(status); });
    m_player->onProgress(m_life, [this](double played, double all) { m_box.showSeconds(std::floor(all - played)); });
  }
  if (const auto& muted = host.nimbus.playWhenMuted; muted && host.system.isIos()) muted();
  m_player->play(m_post["audioFeedVo"]["guid"].text());
}

void NearbyAudioView::heard(MediaPlayer::Status status) {
  m_status = status;
  if (status == MediaPlayer::Started) m_box.showPlaying(true);
  if (status == MediaPlayer::Completed || status == MediaPlayer::Failed) rest();
}

void NearbyAudioView::stop() {
  // Without a player nothing has ever sounded here, so there is nothing to release. This matters
  // because the events that call stop reach the view whether or not it has played.
  if (!m_player) return;
  m_player->stop();
  // Set at once, without waiting for the player's report, so a tap right after this starts anew
  // instead of pausing.
  m_status = MediaPlayer::Stopped;
  rest();
  if (const auto& release = m_nimbus.host().nimbus.releaseAudio) release();
}

// ---- NearbyCard

NearbyCard::NearbyCard(HostView& cell, NimbusContext& nimbus, std::string_view recommendation, Act act)
    : m_nimbus(nimbus),
      m_act(std::move(act)),
      m_column(
          cell.add<HostLinearLayout>().width(Dim::match()).padding({Side, 10, Side, 0}).onTap([this] { tapped(); })),
      m_text(addText(*m_column, "", 15).lines(0).lineSpacing(4).emotes().width(Dim::match())),
      m_picture(m_column->add<HostImageView>().size(PictureSide, PictureSide).corner(4).background(Pill).marginTop(8)),
      m_audio(*m_column, nimbus) {
  // The initializers have already put the text, picture and voice into the column, so what is
  // added here stands below them.
  m_picture->onTap([this] { pictureTapped(); });
  m_audio.contentView().marginTop(8);
  addText(*m_column, recommendation, 12, Quiet).marginTop(23);
  m_column->add<HostView>().width(Dim::match()).height(4).marginTop(15.5).background(Panel);
  m_column->add<HostView>().width(Dim::match()).height(0.5).background(Line);
}

void NearbyCard::fillData(const Value& post) {
  m_post = post;
  const std::string content = post["content"].text(), kind = post["feedTypeEnum"].text();
  m_text->text(content).gone(content.empty());
  m_picture->gone(kind != FeedCellType::PIC).image(post["pics"][0]["small"].text());
  m_audio.contentView().gone(kind != FeedCellType::AUDIO);
  // The audio view keeps its last voice post while it is hidden; filling it with another kind
  // would reset it to a missing duration.
  if (kind == FeedCellType::AUDIO) m_audio.fillData(post);
}

void NearbyCard::tapped() {
  // The action comes first and happens in any case. The click is recorded only if the post brought
  // a logmap.
  m_act(ActionType::cell, {});
  const Value logmap = m_post["logmap"];
  if (logmap.empty()) return;
  const std::string logId = m_post["logid"].text();
  recordClick(m_nimbus.host(),
              {.requireId = "15508", .page = "orbelle.home", .action = "list.content", .logId = logId, .args = logmap});
}

// The frame is taken at the time of the tap, since scrolling moves the picture within the window.
void NearbyCard::pictureTapped() { m_act(ActionType::image, placeOf(m_picture->frameInWindow())); }

}  // namespace kx::nimbus
