/*
 * Simulates the Nimbus bridge of a Host: the user, one voice player shared by all pages, pinned
 * chats and the making of a post. The state is one NimbusApp, held jointly by the functions in the
 * slots, so it lasts as long as they do. Results go back either as an answer to whoever asked or
 * as an event on host.events. Pictures are picked through the host's camera, and a voice that
 * fails also brings up a toast.
 */
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "platform/services/HostCamera.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/MediaPlayer.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

using Text = HostNimbusBridge::Text;

constexpr std::string_view Recording = "asset:media/recording.mp3";  // there is no microphone: this is what it hears

struct NimbusApp {
  // Not a map until updateUser has given one; until then userInfo answers from host.user.
  Value user;
  // Stays at -1 until setStars is called.
  int stars = -1;
  // The voice last given to playAudio, with isPlaying added to it; empty before the first one and
  // after quitPlay.
  Record audio = Value::map();
  std::unique_ptr<MediaPlayer> player;  // of all voices
  // True before the first voice and after an end or a failure. Playing then starts from the
  // beginning instead of resuming.
  bool isOver = true;                   // what it played last
  Value draft;
  // With std::less<> the set can be searched by a string_view without making a string first.
  std::set<std::string, std::less<>> pinned;
  Lifetime life;
};
using App = std::shared_ptr<NimbusApp>;

void simulateUser(Host& host, const Offer& offer, const App& app) {
  HostNimbusBridge& nimbus = host.nimbus;
  offer(nimbus.userInfo, "nimbus.userInfo", [app, &host] {
    if (app->user.isMap()) return app->user.copy();
    const HostUserProfile& user = host.user;
    return Value::map(
        {{"userId", user.id}, {"nickName", user.nickname}, {"userAvatar", user.avatar}, {"isRegistered", true}});
  });
  // The registered mark is not kept, so userInfo then answers with what was given here and adds no
  // isRegistered of its own.
  offer(nimbus.updateUser, "nimbus.updateUser user registered",
        [app](const Value& user, bool) { app->user = user.clone(); });
  offer(nimbus.registered, "nimbus.registered");
  offer(nimbus.stars, "nimbus.stars", [app] { return app->stars; });
  offer(nimbus.setStars, "nimbus.setStars count", [app](int count) { app->stars = count; });
}

// Every page hears what the player does.
void tellOfVoice(Host& host, NimbusApp& app, bool playing) {
  // Set before the message is made, so that the message and a later currentAudio both carry the
  // new state.
  app.audio.set("isPlaying", playing);
  host.events.post("VELA_NIMBUS_AUDIO_NOTIFICATION", eventMessage(app.audio.copy(), ScriptSide, NativeSide));
}

// Plays app.audio from its start, so the caller has to put the voice there first. The player is
// made once and its listener added once, for all later voices too. On a host without
// makeAudioPlayer pages are still told that it plays.
void beginVoice(Host& host, NimbusApp& app) {
  if (!app.player && host.makeAudioPlayer) {
    app.player = host.makeAudioPlayer();
    app.player->onStatus(app.life, [&host, &app](MediaPlayer::Status status) {
      // Only an end or a failure matters here; pausing and resuming are told by turnVoice itself.
      if (status != MediaPlayer::Completed && status != MediaPlayer::Failed) return;
      app.isOver = true;
      tellOfVoice(host, app, false);
      if (status == MediaPlayer::Failed) host.navigator.toast("放不出声音，请检查扬声器或网络", 1.5);
    });
  }
  app.isOver = false;
  if (app.player) app.player->play(app.audio["audioUrl"].text());
  tellOfVoice(host, app, true);
}

// Without a voice nothing happens and nobody is told. A voice that is over begins again, while one
// paused halfway has isOver false and is resumed. Pausing leaves isOver alone, so a finished voice
// still starts anew after it.
void turnVoice(Host& host, NimbusApp& app, bool playing) {
  if (app.audio.empty()) return;
  if (playing && app.isOver) return beginVoice(host, app);
  if (app.player) playing ? app.player->resume() : app.player->pause();
  tellOfVoice(host, app, playing);
}

void simulateSharedPlayer(Host& host, const Offer& offer, const App& app) {
  HostNimbusBridge& nimbus = host.nimbus;
  offer(nimbus.playAudio, "nimbus.playAudio", [&host, app](const Value& audio) {
    app->audio = audio.clone();
    beginVoice(host, *app);
  });
  offer(nimbus.setPlaying, "nimbus.setPlaying playing", [&host, app](bool playing) { turnVoice(host, *app, playing); });
  offer(nimbus.currentAudio, "nimbus.currentAudio", [app] { return app->audio.copy(); });
  offer(nimbus.quitPlay, "nimbus.quitPlay", [&host, app] {
    // Has to come before the voice is emptied below: with an empty one turnVoice returns at once,
    // and no page would hear that the playing stopped.
    turnVoice(host, *app, false);
    if (app->player) app->player->stop();
    app->audio = Value::map();
  });
}

void simulateChats(Host& host, const Offer& offer, const App& app) {
  const auto tell = [&host](Text event) { host.events.post(event, eventMessage({}, ScriptSide, NativeSide)); };
  offer(host.nimbus.getPinned, "nimbus.getPinned id", [&host, app](Text id, const LifeSign& owner, auto answer) {
    // Looked up at the time of the question, so pinning the chat before the answer arrives doesn't
    // change it.
    answerLater(host, owner, std::move(answer), app->pinned.contains(id));
  });
  // The event is posted even when nothing changed, as when an id is pinned twice, so a listener
  // can't take it as proof of a change.
  offer(host.nimbus.setPinned, "nimbus.setPinned id pinned", [app, tell](Text id, bool pinned) {
    if (pinned)
      app->pinned.emplace(id);
    else
      app->pinned.erase(std::string(id));
    tell("event_up_session");
  });
  // No messages are kept here, so success is told for any id.
  offer(host.nimbus.clearChat, "nimbus.clearChat id", [tell](Text) { tell("event_clear_msg_success"); });
}

// There is no store for what is sent: voices and pictures stay where they are, and their ids are their places. So
// whoever looks at the post hears and sees them.
void simulateComposer(Host& host, const Offer& offer, const App& app) {
  HostNimbusBridge& nimbus = host.nimbus;
  offer(nimbus.upload, "nimbus.upload json", [&host](Text json) {
    // What came as {"filePath": "a.mp3"} goes out as {"fileName": "a.mp3"}.
    const Value id = parseJson(json)["filePath"];
    host.events.post("nimbus_publish_send", eventMessage(Value::map({{"fileName", id}}), ScriptSide, NativeSide));
  });
  offer(nimbus.uploadImages, "nimbus.uploadImages", [&host](const Value& pictures) {
    host.events.post("nimbus_vote_image_upload",
                     eventMessage(Value::map({{"resultImages", pictures.clone()}}), ScriptSide, NativeSide));
  });
  // Whatever the path, the answer is an empty text.
  offer(nimbus.spamInfo, "nimbus.spamInfo path", [&host](Text, const LifeSign& owner, HostNimbusBridge::Answer answer) {
    answerLater(host, owner, std::move(answer), Value(""));
  });
  offer(nimbus.draft, "nimbus.draft", [app] { return app->draft.clone(); });
  offer(nimbus.saveDraft, "nimbus.saveDraft", [app](const Value& draft) { app->draft = draft.clone(); });
  offer(nimbus.clearDraft, "nimbus.clearDraft", [app] { app->draft = {}; });
  offer(nimbus.pickImage, "nimbus.pickImage", [&host](const LifeSign& owner, HostNimbusBridge::Answer picked) {
    // The slot is looked up at the call, so the camera may be simulated before or after this
    // bridge. If it is empty, the asker gets no answer.
    if (!host.camera.openAlbum) return;
    host.camera.openAlbum(owner, [picked](const std::string& path) { picked(Value::map({{"path", path}})); });
  });
  offer(nimbus.pickBackground, "nimbus.pickBackground", [&host] {
    if (!host.camera.openAlbum) return;
    // The caller hands over no owner, so the host's own life is used, and the choice is told as an
    // event instead of an answer.
    host.camera.openAlbum(host.life(), [&host](const std::string& path) {
      host.events.post("VELA_NIMBUS_PROFILE_PHOTO_GUID", Value::map({{"guid", path}}));
    });
  });
  offer(nimbus.pickVoice, "nimbus.pickVoice", [&host](const LifeSign& owner, HostNimbusBridge::Answer picked) {
    // Both numbers mean the same length, so a page that takes one measure for the other is off by
    // a factor of 1000.
    const int time = host.system.isAndroid() ? 6000 : 6;  // in the system's own measure
    answerLater(host, owner, std::move(picked),
                Value::map({{"voicePath", Recording}, {"audioName", "录音"}, {"time", time}}));
  });
  offer(nimbus.previewImage, "nimbus.previewImage");
  offer(nimbus.deleteImage, "nimbus.deleteImage");
}

}  // namespace

void simulateNimbus(Host& host) {
  const Offer offer(host);
  // Each call begins with fresh state; nothing is carried over from a NimbusApp made before.
  const App app = std::make_shared<NimbusApp>();
  simulateUser(host, offer, app);
  simulateSharedPlayer(host, offer, app);
  simulateChats(host, offer, app);
  simulateComposer(host, offer, app);

  HostNimbusBridge& nimbus = host.nimbus;
  offer(nimbus.feedCreated, "nimbus.feedCreated");
  offer(nimbus.feedAppeared, "nimbus.feedAppeared");
  offer(nimbus.feedDestroyed, "nimbus.feedDestroyed");
  offer(nimbus.businessConflict, "nimbus.businessConflict");
  offer(nimbus.mayStartRadio, "nimbus.mayStartRadio",
        [&host](const LifeSign& owner, auto answer) { answerLater(host, owner, std::move(answer), true); });
  // The claim is granted without a look at what else is playing. The second function is dropped
  // uncalled, so a page that holds the audio never hears through it.
  offer(nimbus.claimAudio, "nimbus.claimAudio",
        [&host](const LifeSign& owner, auto begin, auto) { answerLater(host, owner, std::move(begin)); });
  offer(nimbus.releaseAudio, "nimbus.releaseAudio");
  offer(nimbus.playWhenMuted, "nimbus.playWhenMuted");
  // The app has no screen of its own for what one calls others.
  offer(nimbus.inExperiment, "nimbus.inExperiment experiment",
        [](Text experiment) { return experiment == "nimbus_remark_vela"; });
  offer(nimbus.voiceHeartbeat, "nimbus.voiceHeartbeat");
  offer(nimbus.vibrate, "nimbus.vibrate level");
  offer(nimbus.closePage, "nimbus.closePage file", [&host](Text file) { host.navigator.removePage(file); });
  offer(nimbus.unread, "nimbus.unread");
  offer(nimbus.readAll, "nimbus.readAll kind");
  // The path is ignored and nothing is shown; the params go straight out as the event.
  offer(nimbus.share, "nimbus.share path params", [&host](Text, const Value& params) {
    host.events.post("NIMBUS_BUSINESS_FEED_STATUS", eventMessage(params.copy(), ScriptSide, NativeSide));
  });
}

}  // namespace kx
