/*
 * Puts a Host together from Qt's fonts, pictures, network and sound, and ties it to the clock, the
 * speaker and the screen. The constructor wraps several of the host's handlers: the old one is
 * captured first and called from within the new one. A phone call is one flag, which those
 * handlers ask when a room wants the microphone or the volume changes. The clock starts to drive
 * the host's loop last, when all handlers are in place, and is stopped first, while all members
 * still live.
 */
#include "desktop/DesktopPhone.h"

#include <QDateTime>
#include <utility>

#include "desktop/PhoneGlass.h"
#include "desktop/QtFonts.h"
#include "desktop/QtHttp.h"
#include "desktop/QtMovies.h"
#include "desktop/QtPictures.h"
#include "desktop/QtPlayer.h"
#include "desktop/QtStream.h"
#include "desktop/offerFloatingRoom.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// The factories keep references to the clock, the sources and the speaker, so those have to be
// declared before the host in the class: they are then made earlier and destroyed later.
Host::Outside outside(PhoneClock& clock, Sources& sources, Speaker& speaker, const std::string& folder) {
  Host::Outside outside;
  // The constructor casts the host's fonts back to QtFonts, and isLoading() its http to QtHttp.
  // Another type here needs a change there.
  outside.fonts = std::make_unique<QtFonts>();
  outside.pictures = std::make_unique<QtPictures>(clock, sources);
  outside.movies = std::make_unique<QtMovies>(clock, sources);
  outside.http = std::make_unique<QtHttp>(clock);
  outside.makeStream = [&clock] { return std::make_unique<QtStream>(clock); };
  outside.makePlayer = [&clock, &sources, &speaker](MediaKind kind) {
    return std::make_unique<QtPlayer>(clock, sources, speaker, kind);
  };
  outside.folder = folder;
  return outside;
}

// A real phone shows its user a picture while it counts down to the moment from which others see him.
template <class Make>
void announceCamera(Make& makeEngine, PhoneGlass& glass) {
  // The old factory moves into the new one, which passes on whatever arguments it gets. Each
  // engine then has its own openPreview wrapped, so that the message comes before the camera
  // opens.
  makeEngine = [make = std::move(makeEngine), &glass](auto&&... with) {
    const auto engine = make(std::forward<decltype(with)>(with)...);
    engine->openPreview = [open = std::move(engine->openPreview), &glass] {
      glass.say("摄像头马上打开");
      open();
    };
    return engine;
  };
}

}  // namespace

DesktopPhone::DesktopPhone(Settings settings)
    : sources(clock, settings.folder),
      host(outside(clock, sources, speaker, settings.folder)),
      screen(clock, host, static_cast<QtFonts&>(host.fonts), settings.keyboard) {
  // Only possible now: the sources are made before the host, whose files they use.
  sources.files = &host.files;
  host.system.secondsEastOfUtc = QDateTime::currentDateTime().offsetFromUtc();
  host.wolf.mediaBusy = [this](bool tells) {
    if (m_isCalling && tells) screen.glass().say("正在通话，挂断后再进房间");
    return m_isCalling;
  };
  host.nimbus.pickVoice = [this, pick = host.nimbus.pickVoice](const LifeSign& owner, HostNimbusBridge::Answer picked) {
    if (!m_isCalling) return pick(owner, std::move(picked));
    screen.glass().say("正在通话，挂断后再录音");
  };
  announceCamera(host.makeMediaEngine, screen.glass());
  announceCamera(host.makeLiveEngine, screen.glass());
  // A room may end after the next one has begun, so that its end changes nothing. It hears no events any more.
  host.wolf.watchApp = [this](bool on) { m_tellsWhenHidden = m_tellsWhenHidden || on; };
  speaker.loudness = host.volume.get();
  host.volume.set = [this, keep = host.volume.set](double volume) {
    keep(volume);
    // During a call the new volume is kept but not heard. If 0.5 is set then, the speaker stays at
    // 0 until call(false) fetches the volume from the host.
    speaker.loudness = m_isCalling ? 0 : host.volume.get();
  };
  clock.onWake = [this](double seconds) { host.setUnixTime(host.unixTime() + seconds); };
  offerFloatingRoom(screen.glass().page);
  clock.drive(host.loop);
}

DesktopPhone::~DesktopPhone() { clock.stop(); }

bool DesktopPhone::isLoading() const {
  return sources.loading() > 0 || clock.working() > 0 || static_cast<QtHttp&>(host.http).waiting() > 0;
}

// It has the loudspeaker and the microphone to itself.
void DesktopPhone::call(bool begins) {
  // The flag changes before anything else, so that whoever hears the event below and asks
  // mediaBusy gets the new state. A second call with the same value ends here and posts no second
  // event.
  if (std::exchange(m_isCalling, begins) == begins) return;
  speaker.loudness = begins ? 0 : host.volume.get();
  host.events.post(begins ? "wolf_game_media_pause" : "wolf_game_media_resume", Value::map());
  screen.glass().calling(begins);
  screen.glass().say(begins ? "通话中，麦克风和声音先让给电话" : "电话挂断了");
}

void DesktopPhone::turnDark(bool dark) {
  // The flag is set before the pages are told, so that they find the new look. The glass has a
  // page of its own, which is told separately.
  clock.act([this, dark] {
    host.system.dark = dark;
    for (const auto& page : host.navigator.pages()) page->window().changeAppearance();  // some lie below a card
    screen.glass().page.window().changeAppearance();
  });
}

void DesktopPhone::hide(bool hidden) {
  screen.pause(hidden);
  clock.post(host.life(), [this, hidden] {
    // The exchange comes first in the condition, so that the state is also kept while no room
    // listens. If a room begins to watch while the app is hidden, the return is still posted.
    if (std::exchange(m_isHidden, hidden) == hidden || !m_tellsWhenHidden) return;
    host.events.post(hidden ? "wolf_app_exit" : "wolf_app_enter", Value::map());
  });
}

}  // namespace kx
