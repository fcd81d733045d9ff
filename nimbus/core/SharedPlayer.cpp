/*
 * Follows the one voice that the app plays, and starts, pauses, resumes and restores it through
 * the host bridge. `m_playing` is filled from the app's current audio at first, then from
 * `Noti::Audio` events, and directly on pause, resume and quit. Taps go through `toggle` to
 * `play`, whose result tells `count` whether a voice has begun. Across visits the voice is kept as
 * JSON in the shared store.
 */
#include "nimbus/core/SharedPlayer.h"

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view SavedKey = "Nimbus_Audio_Playing", ResumedKey = "Nimbus_Audio_Resumed";
constexpr double KeptFor = 3600;

bool isOn(const Value& audio) { return audio["isPlaying"].flag(); }

Value currentAudio(const NimbusContext& nimbus) {
  const auto& current = nimbus.host().nimbus.currentAudio;
  return current ? current() : Value();
}

}  // namespace

SharedPlayer::SharedPlayer(NimbusContext& nimbus) : m_nimbus(nimbus) {
  // Events tell only of later changes, so a voice that another page has started already is read
  // here.
  changed(currentAudio(nimbus));
  nimbus.host().events.on(Noti::Audio, m_life, [this](const Value& message) {
    const Value news = payloadOf(message);
    changed(news);
    if (isOn(news)) uploadPlayAudioFeed(news["feedId"].text());
  });
}

void SharedPlayer::changed(const Value& news) {
  m_playing = isOn(news) ? Voice{news["audioUrl"].text(), news["feedId"].text()} : Voice{};
}

bool SharedPlayer::isPlaying(const Value& post) const {
  const std::string address = post["audioFeedVo"]["guid"].text();
  if (address.empty() || address != playing().address) return false;
  // If the app names no post, the matching recording is enough. Otherwise the post must match too,
  // since two posts may have the same recording.
  return playing().feedId.empty() || sameId(playing().feedId, post["feedid"]);
}

bool SharedPlayer::toggle(const Value& post) {
  if (!isPlaying(post)) return play(post);
  m_playing = Voice{};
  if (const auto& setPlaying = m_nimbus.host().nimbus.setPlaying) setPlaying(false);
  return false;
}

// Begins, or goes on. True if it begins.
bool SharedPlayer::play(const Value& post) {
  const HostNimbusBridge& app = m_nimbus.host().nimbus;
  const Value voice = post["audioFeedVo"], author = post["userVo"], feedId = post["feedid"];
  if (voice["guid"].text().empty()) return false;
  // The app still holds this post's voice, so it goes on instead of starting over. `m_playing` is
  // set here, and false tells the callers that no new play has begun.
  if (app.setPlaying && sameId(currentAudio(m_nimbus)["feedId"], feedId)) {
    m_playing = Voice{voice["guid"].text(), feedId.text()};
    app.setPlaying(true);
    return false;
  }
  if (!app.playAudio) return false;
  // `m_playing` isn't touched when a new voice starts: it changes when the app's event arrives.
  app.playAudio(Value::map({{"audioUrl", voice["guid"]},
                            {"userAvatar", author["photo"]},
                            {"userId", author["userId"]},
                            {"feedId", feedId},
                            {"duration", voice["duration"]},
                            {"interceptToFeed", false}}));
  return true;
}

void SharedPlayer::playAudio(const Value& post) { count(post, toggle(post)); }
void SharedPlayer::startAudio(const Value& post) {
  if (!m_nimbus.app().isBusinessConflict()) count(post, !isPlaying(post) && play(post));
}

void SharedPlayer::count(const Value& post, bool begins) const {
  const Value feedId = post["feedid"];
  if (begins && m_nimbus.host().system.isIos())
    m_nimbus.api().call(URLType::AudioPlay, {{"feedId", feedId}, {"feedid", feedId}});
  // The click is recorded whether or not a voice begins, so a pause by tap counts here as well.
  recordClick(m_nimbus.host(),
              {.requireId = "12164",
               .page = "orbelle.home",
               .action = "list.radio",
               .args = Value::map({{"ele_wave_id", feedId}, {"orvane_id", post["userVo"]["userId"]}, {"status", 1}})});
}

void SharedPlayer::quit() {
  if (const auto& quit = m_nimbus.host().nimbus.quitPlay) quit();
  m_playing = Voice{};
}

void SharedPlayer::uploadPlayAudioFeed(const PostId& feedId) {
  // Only the last reported post is remembered: of the plays A, A, B, A the second is left out, but
  // the last one is reported again.
  if (feedId.empty() || feedId == m_reported) return;
  m_reported = feedId;
  m_nimbus.api().call(URLType::AudioPlay, {{"feedId", feedId}, {"feedid", feedId}});
}

void SharedPlayer::saveAudioPlayingStatus() const {
  // The time of saving is set on a copy, not on the value that the host handed out.
  Record audio = currentAudio(m_nimbus).copy();
  if (isOn(audio)) audio.set("time", std::to_string(std::int64_t(m_nimbus.host().unixTime())));
  m_nimbus.host().sharedState.set(SavedKey, isOn(audio) ? toJson(audio) : "");
}

// Once for each visit, whose voice stays saved. Whoever has begun another one since, or silenced it, has chosen anew.
void SharedPlayer::checkAudioAutoPlay() const {
  TextStore& kept = m_nimbus.host().sharedState;
  const std::string saved = kept.get(SavedKey, "");
  // The saved text includes its time, so a later visit normally differs from the one resumed
  // before. A business conflict returns before the mark is set, which leaves a later call free to
  // try.
  if (saved == kept.get(ResumedKey, "") || m_nimbus.app().isBusinessConflict()) return;
  // Marked before the checks below, so a voice that is too old or was replaced isn't tried again.
  kept.set(ResumedKey, saved);
  const Value audio = parseJson(saved);
  const bool hasChosen = !playing().address.empty() || !currentAudio(m_nimbus)["audioUrl"].text().empty();
  const auto& play = m_nimbus.host().nimbus.playAudio;
  // With a saved time of 1000 the voice resumes at 4599, but no longer at 4600, when the full 3600
  // seconds have passed.
  if (play && !hasChosen && audio.isMap() && m_nimbus.host().unixTime() - audio["time"].num() < KeptFor) play(audio);
}

}  // namespace kx::nimbus
