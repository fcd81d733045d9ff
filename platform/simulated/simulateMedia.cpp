/*
 * Simulates media engines with no network, microphone or camera. A Channel holds the state of one
 * engine and does the work, while the offer functions connect the engine's slots to it. Joins,
 * leaves and the end of the preview countdown come back as events through the host's loop; music
 * and effects go to players from host.makeAudioPlayer. makeMediaEngine and makeLiveEngine start
 * from the same common slots and then each add a group of their own. join reads channel, uid and
 * role from settings, so these have to be filled in before it.
 */
#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostSystem.h"
#include "platform/services/MediaPlayer.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/views/HostView.h"

namespace kx {
namespace {

using Text = HostMediaEngine::Text;
using Uid = HostMediaEngine::Uid;

constexpr double PreviewCountdown = 3;

// What an engine does by itself: it confirms joins and leaves, plays sounds, counts down before the camera goes live.
class Channel {
 public:
  Channel(Host& host, HostMediaEngine& engine) : m_host(host), m_engine(engine) {}

  void join(bool video) {
    const HostMediaEngine::Settings& with = m_engine.settings;
    Offer::report(m_host, "media.join",
                  {Value::map({{"channel", with.channel},
                               {"uid", with.uid},
                               {"role", with.role},
                               {"vendor", with.vendor},
                               {"video", video}})});
    m_in = true;
    // Gives up the confirmation of an earlier join that is still waiting, so joining twice in a
    // row confirms once.
    m_joining.restart();
    // Channel and uid are copied now, so that settings changed before the event is heard don't
    // alter it.
    m_host.loop.post(m_joining,
                     [this, channel = with.channel, uid = with.uid] { m_engine.onJoined.fire(channel, uid); });
  }

  void leave() {
    // A join that is not confirmed yet must not be heard after the leave.
    m_joining.restart();
    stopMusic();
    // Destroys the players, and with them goes the volume that was set for each single effect.
    m_effects.clear();
    m_previewing.restart();
    // Only a channel that was joined tells of leaving, so a second leave fires nothing.
    if (!std::exchange(m_in, false)) return;
    // Bound to m_life and not to m_joining: a join right after this restarts m_joining and would
    // swallow the news of the leave.
    m_host.loop.post(m_life, [this, uid = m_engine.settings.uid] { m_engine.onLeft.fire(uid, 0); });
  }

  // The player is made at the first song and kept for later ones, so its listener is added once.
  // On a host without makeAudioPlayer nothing plays and no end is told.
  void playMusic(Text url, int repeats) {
    if (!m_music && m_host.makeAudioPlayer) {
      m_music = m_host.makeAudioPlayer();
      m_music->onStatus(m_life, [this](MediaPlayer::Status status) {
        // A song that failed counts as ended too, so whoever waits for the end is not left
        // waiting.
        if (status == MediaPlayer::Completed || status == MediaPlayer::Failed) m_engine.onMusicEnd.fire();
      });
    }
    if (!m_music) return;
    // A volume asked for before there was a player was only remembered, and takes effect here.
    m_music->volume(m_musicVolume);
    // A negative count plays without end and 0 is raised to 1: -1 gives Forever, 0 and 1 give one
    // round, 3 gives three.
    m_music->loops(repeats < 0 ? MediaPlayer::Forever : std::max(repeats, 1));
    m_music->play(std::string(url));
  }
  void stopMusic() {
    if (m_music) m_music->stop();
  }
  void pauseMusic() {
    if (m_music) m_music->pause();
  }
  void resumeMusic() {
    if (m_music) m_music->resume();
  }
  void musicVolume(double volume) {
    m_musicVolume = volume;
    if (m_music) m_music->volume(volume);
  }

  // Effects are heard together, one for each number.
  void playEffect(int id, Text url, bool loop) {
    // Finds the entry or creates it: a volume that effectVolume set before the first play is kept,
    // a new entry begins at 1.
    Effect& effect = m_effects[id];
    if (!effect.player && m_host.makeAudioPlayer) effect.player = m_host.makeAudioPlayer();
    if (!effect.player) return;
    // What is heard is the product of both volumes: an effect at 0.5 under a common volume of 0.5
    // plays at 0.25.
    effect.player->volume(effect.volume * m_effectsVolume);
    effect.player->loops(loop ? MediaPlayer::Forever : 1);
    effect.player->play(std::string(url));
  }
  // The effect's own volume goes with the entry, so the same id starts at 1 again when it is
  // played next.
  void stopEffect(int id) { m_effects.erase(id); }
  void effectVolume(int id, double volume) {
    m_effects[id].volume = volume;
    // Works out the products again for all players; the common volume itself stays as it was.
    effectsVolume(m_effectsVolume);
  }
  void effectsVolume(double volume) {
    m_effectsVolume = volume;
    for (const auto& [id, effect] : m_effects) {
      if (effect.player) effect.player->volume(effect.volume * volume);
    }
  }

  void openPreview() {
    // Opening again begins the count anew: opened at 0 and again at 2, the preview ends at 5 and
    // not at 3.
    m_previewing.restart();
    m_host.loop.after(PreviewCountdown, m_previewing, [this] { m_engine.onPreviewEnd.fire(); });
  }
  void closePreview() { m_previewing.restart(); }

  // Nobody has a camera here: the picture below stays in sight, in another light and with the red point of a recording.
  void showVideo(HostView& container, Uid uid, double radius) {
    // A uid has one picture at most, so showing it in another container takes it out of the former
    // one.
    hideVideo(uid);
    const Gradient light{{white(0.14), clear()}, Gradient::TopLeftToBottomRight};
    HostView& video = container.add<HostView>().fill().corner(radius).background(light);
    video.add<HostView>().size(6, 6).centerX().top(8).corner(3).background({255, 59, 92});  // corners have buttons
    m_videos[uid] = Ref<HostView>(video);
  }
  void hideVideo(Uid uid) {
    // extract takes the entry out of the map and hands it over; for a uid without a picture it
    // gives an empty handle, and nothing happens.
    if (const auto video = m_videos.extract(uid)) video.mapped()->removeFromParent();
  }

 private:
  Host& m_host;
  HostMediaEngine& m_engine;
  bool m_in = false;
  std::map<Uid, Ref<HostView>> m_videos;
  std::unique_ptr<MediaPlayer> m_music;
  struct Effect {
    std::unique_ptr<MediaPlayer> player;
    double volume = 1;
  };
  std::map<int, Effect> m_effects;
  double m_musicVolume = 1, m_effectsVolume = 1;
  // Separate lives let a leave or a new join give up the countdown or a confirmation without
  // touching the rest. Being declared last, they end before the players above are destroyed.
  Lifetime m_previewing, m_joining, m_life;
};

struct SimulatedEngine : HostMediaEngine {
  // The base is complete before its members are made, so the channel may already refer to the
  // engine, and it is gone before the base with its events is.
  explicit SimulatedEngine(Host& host) : channel(host, *this) {}
  Channel channel;
};

void offerTalk(SimulatedEngine& engine, const Offer& offer) {
  Channel& channel = engine.channel;
  // Not passed through offer, because Channel::join reports the call itself together with the
  // settings.
  engine.join = [&channel](bool video) { channel.join(video); };
  offer(engine.leave, "media.leave", [&channel] { channel.leave(); });
  // Kept in settings, so the next join reports the new role.
  offer(engine.changeRole, "media.changeRole role", [&engine](int role) { engine.settings.role = role; });
  offer(engine.renewKey, "media.renewKey key");
  offer(engine.muteLocal, "media.muteLocal stream mute");
  offer(engine.muteRemote, "media.muteRemote stream uid mute");
  offer(engine.muteAllRemote, "media.muteAllRemote stream mute");
  offer(engine.recordVolume, "media.recordVolume volume");
}

void offerSounds(SimulatedEngine& engine, const Offer& offer) {
  Channel& channel = engine.channel;
  offer(engine.playMusic, "media.playMusic url publish repeats",
        [&channel](Text url, bool, int repeats) { channel.playMusic(url, repeats); });
  offer(engine.stopMusic, "media.stopMusic", [&channel] { channel.stopMusic(); });
  offer(engine.playEffect, "media.playEffect id url loop publish",
        [&channel](int id, Text url, bool loop, bool) { channel.playEffect(id, url, loop); });
}

void offerVideo(SimulatedEngine& engine, const Offer& offer) {
  Channel& channel = engine.channel;
  offer(engine.encodeVideo, "media.encodeVideo frameRate bitRate");
  offer(engine.showVideo, "media.showVideo uid radius",
        [&channel](HostView& container, Uid uid, double radius) { channel.showVideo(container, uid, radius); });
  offer(engine.hideVideo, "media.hideVideo uid", [&channel](Uid uid) { channel.hideVideo(uid); });
  offer(engine.openPreview, "media.openPreview", [&channel] { channel.openPreview(); });
  offer(engine.closePreview, "media.closePreview", [&channel] { channel.closePreview(); });
}

void offerOlder(SimulatedEngine& engine, const Offer& offer) {
  Channel& channel = engine.channel;
  offer(engine.pauseMusic, "media.pauseMusic", [&channel] { channel.pauseMusic(); });
  offer(engine.resumeMusic, "media.resumeMusic", [&channel] { channel.resumeMusic(); });
  offer(engine.musicVolume, "media.musicVolume volume", [&channel](double volume) { channel.musicVolume(volume); });
  offer(engine.effectsVolume, "media.effectsVolume volume",
        [&channel](double volume) { channel.effectsVolume(volume); });
  offer(engine.stopEffect, "media.stopEffect id", [&channel](int id) { channel.stopEffect(id); });
  offer(engine.switchCamera, "media.switchCamera");
}

// This group has a volume for each effect but none for all of them, so the common factor stays at
// 1 here. Without releases the release slot is left as it is.
void offerNewer(SimulatedEngine& engine, const Offer& offer, bool releases) {
  engine.isNewGeneration = true;
  offer(engine.startCapture, "media.startCapture");
  offer(engine.effectVolume, "media.effectVolume id volume",
        [&engine](int id, double volume) { engine.channel.effectVolume(id, volume); });
  if (releases) offer(engine.release, "media.release", [&engine] { engine.channel.leave(); });
}

std::shared_ptr<SimulatedEngine> makeEngine(Host& host) {
  const auto engine = std::make_shared<SimulatedEngine>(host);
  const Offer offer(host);
  offerTalk(*engine, offer);
  offerSounds(*engine, offer);
  offerVideo(*engine, offer);
  return engine;
}

}  // namespace

void simulateMedia(Host& host) {
  host.makeMediaEngine = [&host](int vendor, std::string_view appId) {
    const auto engine = makeEngine(host);
    engine->settings.vendor = vendor;
    engine->settings.appId = appId;
    offerOlder(*engine, Offer(host));
    return engine;
  };
  host.makeLiveEngine = [&host](std::string_view business) {
    const auto engine = makeEngine(host);
    engine->settings.business = business;
    offerNewer(*engine, Offer(host), host.system.isAndroid());
    return engine;
  };
}

}  // namespace kx
