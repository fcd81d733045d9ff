/*
 * Builds one phone. A private struct owns the loop, the services and what the outside provides,
 * and the host's public references are bound to its members. The constructor then fills the
 * factories with which pages make their own objects, hands the host to the simulated services, and
 * registers layout and tap tracking with the loop. Dates come from the loop's clock plus an
 * offset, and pages are opened through the navigator.
 */
#include "platform/Host.h"

#include <chrono>
#include <utility>

#include "platform/PageHost.h"
#include "platform/services/ByteStream.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostDatabase.h"
#include "platform/services/HostEmotes.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostGameCenter.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostGiftPlayer.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostImChannel.h"
#include "platform/services/HostLocation.h"
#include "platform/services/HostLogger.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostMiniGameBridge.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/services/HostPackageManager.h"
#include "platform/services/HostPermissions.h"
#include "platform/services/HostScriptPageView.h"
#include "platform/services/HostShare.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/services/HostVideoPlayer.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/HostWebView.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/HttpTransport.h"
#include "platform/services/MediaPlayer.h"
#include "platform/services/PhoneFolder.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/SimulatedPlayer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/time/dateText.h"
#include "platform/views/Animator.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"
#include "platform/views/StyledText.h"
#include "platform/views/SvgaMovies.h"

namespace kx {

// These three are defined here because the unique pointers in `Outside` need the complete types of
// what they own, and the header only declares those.
Host::Outside::Outside() = default;
Host::Outside::Outside(Outside&&) noexcept = default;
Host::Outside::~Outside() = default;

// In the order in which they start; they end in reverse.
struct Host::Kinds {
  // Members start in the order of their declaration, not of this list. `folder` therefore has to
  // stand before `outside`: it reads `given.folder` before the move takes it away. From then on
  // only `outside` may be used, as `movies` does.
  Kinds(Host& host, Outside given)
      : folder(given.folder),
        outside(std::move(given)),
        movies(loop, *outside.pictures, std::move(outside.movies)),
        animator(loop),
        preferences(folder.file("preferences.json")),
        sharedState(folder.file("shared.json")),
        files(loop, folder.path() + "/files"),
        events(loop),
        lastTap(host),
        navigator(host) {}

  // Declared first and so destroyed last, because movies, animator, files and events are all built
  // on it.
  Loop loop;
  PhoneFolder folder;
  Outside outside;
  SvgaMovies movies;
  Animator animator;

  HostSystem system;
  HostUserProfile user;
  TextStore preferences, sharedState;
  HostFiles files;
  HostEventChannel events;

  HostCamera camera;
  HostConfig config;
  HostEmotes emotes;
  HostLocation location;
  HostLogger logger;
  HostNimbusBridge nimbus;
  HostNotifySwitch notify;
  HostPackageManager packages;
  HostPermissions permissions;
  HostShare share;
  HostStatistics statistics;
  HostVolumeControl volume;
  HostWolfBridge wolf;

  // These two get the host while its public references are still unbound, since `m_kinds` is
  // initialised before them. Their constructors may keep the host but must not use its members.
  LastTap lastTap;
  HostNavigator navigator;
};

namespace {

// Wall-clock seconds since 1970, with fractions. It is read once for each host; after that the
// loop's clock carries the date on.
double deviceTime() {
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

}  // namespace

// `m_kinds` is the first member of the class, so it is complete before the references are bound to
// it. Fonts, pictures and http are dereferenced without a test, so `Outside` must bring these
// three.
Host::Host(Outside outside)
    : m_kinds(std::make_unique<Kinds>(*this, std::move(outside))),
      loop(m_kinds->loop),
      animator(m_kinds->animator),
      lastTap(m_kinds->lastTap),
      fonts(*m_kinds->outside.fonts),
      pictures(*m_kinds->outside.pictures),
      movies(m_kinds->movies),
      http(*m_kinds->outside.http),
      camera(m_kinds->camera),
      config(m_kinds->config),
      emotes(m_kinds->emotes),
      events(m_kinds->events),
      files(m_kinds->files),
      location(m_kinds->location),
      logger(m_kinds->logger),
      navigator(m_kinds->navigator),
      nimbus(m_kinds->nimbus),
      notify(m_kinds->notify),
      packages(m_kinds->packages),
      permissions(m_kinds->permissions),
      preferences(m_kinds->preferences),
      share(m_kinds->share),
      sharedState(m_kinds->sharedState),
      statistics(m_kinds->statistics),
      system(m_kinds->system),
      user(m_kinds->user),
      volume(m_kinds->volume),
      wolf(m_kinds->wolf),
      m_unixAtStart(deviceTime()) {
  makeHttp = makeLiveHttp = [this] { return std::make_unique<HostHttpClient>(*this); };
  openDatabase = [this](const std::string& path) {
    const auto place = files.placeOf(path);
    // An empty path gets a database even when `files` has no place for it; any other path without
    // a place gives null.
    return place || path.empty() ? std::make_unique<HostDatabase>(place.value_or("")) : nullptr;
  };
  if (m_kinds->outside.makeStream) {
    makeIm = [this] {
      const auto channel = std::make_shared<HostImChannel>(loop, m_kinds->outside.makeStream());
      // The callback holds the bare host, so a channel must not report once the host has gone.
      channel->onUnasked = [this] { lastTap.newsCame(); };
      return channel;
    };
  }
  makePlayers();
  simulateServices(*this);
  // `m_life` is the last member of the class and so ends before `m_kinds`, which owns the
  // navigator and the tap tracker used here.
  loop.afterTurn(m_life, [this] {
    navigator.layOut();
    lastTap.look();
  });
}

// A host without media players only simulates their time.
void Host::makePlayers() {
  // Each factory below keeps its own copy of this function. Whether there is a real player is
  // asked at each call, not when the factories are set up.
  const auto make = [this](MediaKind kind) -> std::unique_ptr<MediaPlayer> {
    if (m_kinds->outside.makePlayer) return m_kinds->outside.makePlayer(kind);
    return std::make_unique<SimulatedPlayer>(loop);
  };
  makeAudioPlayer = [make] { return make(MediaKind::Sound); };
  makeVideoPlayer = [make] { return makeRef<HostVideoPlayer>(make(MediaKind::Video)); };
  makeVideoEffect = [make] { return makeRef<HostVideoEffectPlayer>(make(MediaKind::VideoEffect), false); };
  makeEffectView = [make] { return makeRef<HostVideoEffectPlayer>(make(MediaKind::VideoEffect), true); };
  makeScriptPageView = [this] { return makeRef<HostScriptPageView>(*this); };
}

// The body runs before any member is destroyed, so the navigator ends while the loop, the services
// and `m_life` still stand.
Host::~Host() { navigator.end(); }

double Host::unixTime() const { return m_unixAtStart + loop.now(); }
// Only the offset moves, never the loop's clock. Setting 1000 when `loop.now()` is 30 stores 970,
// so five seconds later `unixTime()` gives 1005.
void Host::setUnixTime(double seconds) { m_unixAtStart = seconds - loop.now(); }

// The zone is added before formatting: 82800, which is 23:00 UTC, becomes 90000 with 7200 seconds
// east, so the text shows the next day.
std::string Host::localDate(const char* format) const { return dateText(unixTime() + system.secondsEastOfUtc, format); }

PageHost& Host::openPage(PageRequest request) {
  lastTap.acted();
  return navigator.openNow(std::move(request));
}

}  // namespace kx
