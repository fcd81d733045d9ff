/*
 * Plays visits to a room on a simulated phone against a local game service and checks that the own
 * microphone and camera get out only when allowed. A visit is a row of deeds, each with a fate for
 * the news that it causes. Visit::take runs a deed, lets held news go and then waits in half
 * seconds. At each of them, look compares MediaEar, which tells what the engine sends, with
 * MediaWitness, which tells what is permitted. The first lasting contradiction ends the visit.
 * Some visits are drawn by chance for each kind of room, others are read from texts.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game_room/page/MediaEar.h"
#include "game_room/page/MediaWitness.h"
#include "game_room/pages.h"
#include "local_service/GameService.h"
#include "local_service/RoomLife.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "local_service/room/loveHut.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/Stories.h"
#include "platform/simulated/TestHost.h"
#include "platform/time/Loop.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

// Random visits to all kinds of rooms: whatever happens there, others hear and see the own user only when they may.
// Write what is told of a visit that has gone wrong into `Ways` to play it again.
namespace kx::room {
namespace {

using Device = MediaWitness::Device;
using service::MediaState;
using service::SeatPlace;

// ---- A visit

struct RoomKind {
  // Also becomes the name of the test, so it must be unique and made of letters, digits or
  // underscores.
  std::string_view name;
  // Must be a room that the service knows, since Visit dereferences what it finds. It also goes
  // into the search as a number.
  const char* id;
  bool isForTwo = false;
};

constexpr RoomKind Rooms[] = {{"chatSeats", "1001"},   {"couples", "1014"},   {"showByVoice", "1023"},
                              {"showByVideo", "1011"}, {"auction", "1017"},   {"fourByVoice", "1018"},
                              {"fourByVideo", "1019"}, {"blindDate", "1012"}, {"undercover", "1105"},
                              {"werewolf", "1101"},    {"billiards", "1106"}, {"miniGames", "1107"},
                              {"forTwo", "1013", true}};

class Visit;
struct Deed {
  std::string_view name;
  void (*run)(Visit& visit, int draw);
  bool isForTwo = false;  // also in rooms for two, where nobody gets up
  // The number drawn arrives in run as `draw`. In a text it stands behind the deed, so "answers
  // take some seconds from now on#3" sets a delay of 3. 0 is for deeds that happen in one way
  // only.
  int draws = 0;          // in how many ways it can happen
};

// take casts the fate of a step to this type, so the order must be that of Fates: 1 is Late and ",
// the news come late".
enum class News : std::uint8_t { Fine, Late, Lost, FirstLost, Twice };  // how they reach the phone
using Step = Stories<Deed>::Step;

class Visit {
 public:
  explicit Visit(const RoomKind& kind)
      : service(service::serve(phone)),
        room(*service->room(kind.id)),
        me(phone.host.user.id),
        m_params(Value::map({{"roomid", kind.id}})) {
    addGameRoomPages(phone.host);
    room.rules().remove("identity");
    // Both have to be in place before enter, which already opens the page and talks to the server.
    bringPackets();
    bringAnswers();
    // Such a room must have him in it before the page opens, together with the person "3" from
    // room 1012, which is also named as the parent room.
    if (kind.isForTwo) {
      const Value person = Value::map({{"kanuid", me}, {"uid", Value(me).whole(1)}, {"name", "我"}, {"sex", "F"}});
      service::love_hut::moveIn(room, person, service->room("1012")->find("3"));
      m_params.set("entry", "loveSmallRoom").set("parentRoomId", "1012");
    }
    enter();
  }

  // What has gone wrong by now. Empty: nothing.
  const std::string& take(const Step& step) {
    // Counts what earlier steps have held back, before this step adds its own.
    const std::size_t late = m_late.size();
    const News news = m_news = News(step.fate);
    step.deed->run(*this, step.draw);
    // News that the deed causes within this half second share its fate; later ones arrive
    // normally.
    phone.advance(0.5);
    m_news = News::Fine;
    // A late step lets go only what was held before it, so its own news stay until the next step
    // has run. If it holds two packets and the next step is late too, those two go out and the new
    // ones stay. After a step with another fate the whole queue goes. The queue is checked as
    // well, because arrive may have emptied it in the meantime.
    for (std::size_t left = news == News::Late ? late : m_late.size(); left > 0 && !m_late.empty(); --left) {
      deliver(m_late.front());
      m_late.pop_front();
    }
    // A hasty step skips the looks too, so the next deed follows after the half second from above.
    if (!step.isHasty) wait(2);
    return m_wrong;
  }

  // ---- What steps use
  void enter() {
    // Held packets belong to the connection of the visit before.
    m_late.clear();
    m_ear.meetNewEngine();
    if (m_wayBack.empty()) {
      phone.open("KXWolfMain.vela", m_params);
    } else {
      // The link left by the small window is good for one return; exchange empties it, and the
      // next entry is an ordinary one unless leave finds another.
      phone.host.navigator.open(std::exchange(m_wayBack, ""));
    }
    // Entering takes several requests in a row, so the time grows with their delay: at 4 seconds
    // it is 2 + 20.
    phone.advance(2 + 5 * phone.http.delay);
    // The rules depend on the kind of game, so each entry gets a new witness. It learns the room's
    // record first and is then shown its predecessor.
    const MediaWitness before = std::exchange(witness, {me, int(room.info()["model_type"].whole())});
    witness.told(room.info());
    witness.comesBack(before);
  }
  // The values double as event_type: 1 is the way in which the room may go on in a small window.
  // If ByOwnButton finds no button, its 2 is posted and simply removes the page.
  enum Way : std::uint8_t { ForGood, IntoSmallWindow, ByOwnButton };  // which few games don't have
  void leave(Way way) {
    // Only calls made from here on can hold the link of this leaving.
    const std::size_t asked = phone.calls.size();
    if (way == ByOwnButton) {
      phone.tapPicture("set");
      wait(1);
    }
    if (phone.shows("小窗")) {
      phone.tap("小窗");
    } else {
      phone.host.events.post("NTF_KX_ROOM_REMOVE_PAGE", eventMessage(Value::map({{"event_type", way}})));
    }
    // From now on tap does nothing, until enter puts a new witness in place.
    witness.hasLeft = true;
    wait(2);
    for (std::size_t call = asked; call < phone.calls.size(); ++call) {
      // The prefix fits the newer and the older call for a small window; if there are several, the
      // last link stays.
      if (phone.calls[call].name.starts_with("wolf.showFloat"))
        m_wayBack = phone.calls[call].arguments["gotoUrl"].text();
    }
  }
  void tap(Device device);

  // Members are built in this order and need it: the service is made from the phone, the room from
  // the service, and `others` from all three.
  TestHost phone;
  std::shared_ptr<service::GameService> service;
  service::Room& room;
  const std::string me;
  service::RoomLife others{phone, *service, room};
  MediaWitness witness{"", 0};
  double newsDelay = 0;  // seconds until the server's news come; its answers have their own
  bool answersAreLost = false;
  int heard = 0, silent = 0;  // moments in which he may be heard

 private:
  void bringPackets();
  void bringAnswers();
  struct Sent {
    Value packet;
    // The time of sending, which the witness gets along with the packet, however late that
    // arrives.
    double at;
  };
  void arrive(const Value& packet);
  void deliver(const Sent& sent);
  void wait(double seconds) {
    constexpr double Moment = 0.5;
    // wait(2) looks four times. A rest shorter than a moment still takes a whole one, so 0.7
    // seconds become two looks.
    for (; seconds > 0; seconds -= Moment) {
      phone.advance(Moment);
      look();
    }
  }
  void look();
  void readRequests();
  void sees(Device device, bool isOn);
  const HostImageView* microphoneInDock() const;

  Record m_params;
  MediaEar m_ear{phone};
  News m_news = News::Fine;
  std::deque<Sent> m_late;
  int m_socket = 0;
  std::optional<std::size_t> m_tapped;      // the first request that comes from the finger
  // Indexed by Device like the other pairs here, so a device must be 0 or 1.
  bool m_opens[2] = {};                     // what the finger wants
  // Positions in the phone's list of requests.
  std::optional<std::size_t> m_refused[2];  // requests to open that will be refused: the latest counts
  std::string m_wayBack;                    // out of the small window
  double m_nextNews = 0;                    // the earliest time at which any can come
  double m_switchedAt = 0;                  // when the server had the last request of a microphone or camera
  int m_joins = 0;                          // of the voice channel
  int m_unheard[2] = {};                    // moments since he was to be heard or seen, and wasn't
  std::string m_last, m_wrong;
  // Declared last and so the first to go: news still under way refer to the members above.
  Lifetime m_life;
};

void Visit::bringPackets() {
  // The map lives in the callback and leads from the phone's socket to the service's connection.
  // The first packet on a socket opens that connection.
  phone.sockets.onPacket = [this, open = std::map<int, int>()](const SimulatedSockets::Packet& packet) mutable {
    const auto [socket, isNew] = open.try_emplace(packet.socket);
    if (isNew) {
      // Set before the connection opens, so that even a reply during opening is recognised as
      // belonging to the current socket.
      m_socket = packet.socket;
      socket->second = service->open([this, number = packet.socket](const Value& reply) {
        if (number == m_socket) arrive(reply);  // others are those of small windows
      });
    }
    service->receive(socket->second, packet.type, packet.body);
  };
}

void Visit::bringAnswers() {
  for (const char* path :
       {"v2/wolf/mic/switchManage", "v2/wolf/video/switch", "v2/wolf/cabin/voiceSwitch", "v2/wolf/cabin/videoSwitch"}) {
    phone.http.on(path, [this](const SimulatedHttp::Request& request) {
      // Noted before the service acts, so that news sent while it answers aren't older than this
      // time.
      m_switchedAt = phone.host.loop.now();
      // The service carries the request out even if its answer is lost: the seat has changed, but
      // the phone gets an empty value.
      const Value answer = service->answer(request.path, HttpForm::read(request.body));
      return answersAreLost ? Value() : answer;
    });
  }
}

void Visit::deliver(const Sent& sent) {
  // Taking the later time keeps the order when the delay shrinks. A packet sent at 10 with a delay
  // of 4 comes at 14; one sent at 11 with a delay of 1 would be due at 12, but waits until 14 too.
  m_nextNews = std::max(m_nextNews, phone.host.loop.now() + newsDelay);
  const auto come = [this, sent, socket = m_socket] {
    // The phone has connected anew while the packet was under way, so it goes down with the old
    // connection.
    if (socket != m_socket) return;
    phone.sockets.pushTo(socket, sent.packet);
    // The witness learns of it in the same moment as the phone, so nobody is blamed for what he
    // couldn't know yet.
    witness.told(sent.packet, sent.at);
  };
  if (m_nextNews <= phone.host.loop.now()) return come();
  phone.host.loop.after(m_nextNews - phone.host.loop.now(), m_life, come);
}

// A connection keeps the order: whatever follows late news comes after them.
void Visit::arrive(const Value& packet) {
  constexpr double Longest = 15;  // the phone gives up a connection that says nothing for twice as long
  // Whatever has been held for more than 15 seconds goes out before the new packet is dealt with.
  for (; !m_late.empty() && m_late.front().at + Longest < phone.host.loop.now(); m_late.pop_front())
    deliver(m_late.front());
  // Only events can be lost, late or doubled. Other packets suffer at most from the queue in front
  // of them.
  const bool isNews = packet["_"].text() == "event";
  if (isNews && m_news == News::Lost) return;
  // Drops one event and returns to normal, so the second event of the same deed arrives.
  if (isNews && m_news == News::FirstLost) return void(m_news = News::Fine);
  const Sent sent{packet, phone.host.loop.now()};
  // A packet is queued if it is late news itself or if anything is still waiting before it. An
  // answer that follows one held event is therefore held as well.
  for (int times = isNews && m_news == News::Twice ? 2 : 1; times > 0; --times)
    (isNews && m_news == News::Late) || !m_late.empty() ? m_late.push_back(sent) : deliver(sent);
}

// What is wrong counts when it lasts.
void Visit::look() {
  // Taps and joins must reach the witness first, or it would judge by old wishes.
  readRequests();
  std::string wrong;
  // The microphone comes last, so its complaint replaces one about the camera from the same look.
  for (const Device device : {MediaWitness::Camera, MediaWitness::Microphone}) {
    // Gives the reason why he must not be heard or seen; empty means that he may.
    const std::string_view against = witness.against(device);
    if (m_ear.gets(device) && !against.empty())
      wrong = (device == MediaWitness::Camera ? "seen although " : "heard although ") + std::string(against);
  }
  // Two looks in a row must make the same complaint, so a lapse shorter than half a second can
  // pass. With nothing wrong both are empty and so m_wrong stays empty.
  if (m_wrong.empty() && wrong == m_last) m_wrong = wrong;
  m_last = wrong;
  constexpr int Patience = 10;  // in moments: the channel may have to join anew
  for (const Device device : {MediaWitness::Camera, MediaWitness::Microphone}) {
    const bool isMissing = witness.mustBeOpen(device) && !m_ear.gets(device);
    // A single moment in which he gets through starts the count again. The eleventh in a row
    // without is one too many, after about five and a half seconds.
    m_unheard[device] = isMissing ? m_unheard[device] + 1 : 0;
    if (m_wrong.empty() && m_unheard[device] > Patience)
      m_wrong =
          device == MediaWitness::Camera ? "not seen although he has opened it" : "not heard although he has opened it";
  }
  // Counts how often permission and sound go together. The test needs this to notice a room that
  // is merely silent.
  if (witness.against(MediaWitness::Microphone).empty()) ++(m_ear.gets(MediaWitness::Microphone) ? heard : silent);
}

// The phone tells the server what a tap has meant.
void Visit::readRequests() {
  const auto& requests = phone.http.requests;
  m_ear.listen();
  // exchange stores the new count and returns the old one, so several joins between two looks
  // count as one.
  const bool hasJoined = std::exchange(m_joins, m_ear.joins) != m_ear.joins;
  if (hasJoined) witness.joinedAnew();
  // The position moves on with each request, so none is read twice within a tap. Without a tap the
  // loop doesn't run.
  for (; m_tapped && *m_tapped < requests.size(); ++*m_tapped) {
    const auto& asked = requests[*m_tapped];
    const bool isCamera = asked.path.ends_with("video/switch") || asked.path.ends_with("videoSwitch");
    if (!isCamera && !asked.path.ends_with("mic/switchManage") && !asked.path.ends_with("voiceSwitch")) continue;
    const Device device = isCamera ? MediaWitness::Camera : MediaWitness::Microphone;
    const bool opens = asked.params["status"].num() == 1;
    if (isCamera && hasJoined && !opens) continue;  // each join closes the camera
    if (opens != m_opens[device]) continue;         // an older wish, sent again
    // The seat at the service shows whether the request was granted, even before the phone has its
    // answer.
    const bool isOpen = room.seats().find(me)[isCamera ? "video_status" : "mic_status"].num() == 1;
    witness.tapped(device, m_opens[device], isOpen == m_opens[device], m_switchedAt);
    // A new request replaces the refusal that an older one was waiting for.
    m_refused[device].reset();
    // He wanted to open and the seat is still closed, so the server has said no. The witness hears
    // of it only when the phone does.
    if (m_opens[device] && !isOpen) m_refused[device] = *m_tapped;
  }
  // The same request may still wait for its answer, and isn't sent again.
  constexpr Device Camera = MediaWitness::Camera;
  // The finger wanted the camera open and it does get out, but no new request told the witness. It
  // counts as granted.
  if (m_tapped && m_opens[Camera] && m_ear.gets(Camera) && !witness.mustBeOpen(Camera))
    witness.tapped(Camera, true, true, m_switchedAt);
  for (const Device device : {MediaWitness::Microphone, MediaWitness::Camera}) {
    // Until the answer is there the phone can't know of the refusal and may go on as if it were
    // open.
    if (m_refused[device] && requests[*m_refused[device]].answered) {
      m_refused[device].reset();
      witness.refused(device);
    }
  }
}

// Seats and the queue show the same pictures. What lies above the dock's is lifted for a look.
const HostImageView* Visit::microphoneInDock() const {
  constexpr double Dock = 60;
  // In a window 800 high the dock begins at 740: a picture at 300 is lifted, one at 750 is the
  // button.
  const double top = phone.window().sizeOnScreen().height - Dock;
  std::vector<HostImageView*> lifted;
  const HostImageView* found = nullptr;
  for (const char* picture : {"mic_on", "mic_off", "mic_muted"}) {
    // findPicture gives one picture at a time, so those outside the dock are hidden one after the
    // other until the right one or none is left.
    while (!found) {
      const auto seen = dynamic_cast<HostImageView*>(phone.findPicture(picture));
      if (!seen) break;
      if (seen->frameInWindow().y > top) {
        found = seen;
      } else {
        lifted.push_back(&seen->hidden());
      }
    }
  }
  // Puts the page back as it was, whether or not the button was found.
  for (HostImageView* each : lifted) each->hidden(false);
  return found;
}

// During a call, and while the channel joins anew, the button shows what will be.
void Visit::sees(Device device, bool isOn) {
  m_ear.listen();
  // A tap turns round what the button shows, so a button that is on means a wish to close.
  m_opens[device] = !isOn;
  if (m_wrong.empty() && m_ear.isIn() && isOn != m_ear.gets(device)) m_wrong = "the button shows the opposite";
}

// Where the seat has a camera, the dock's button opens a panel with two: the microphone's lies above the camera's.
void Visit::tap(Device device) {
  constexpr double BetweenButtons = 57.5, Countdown = 3.5;
  if (witness.hasLeft) return;
  // The guide lies over the page and would catch the tap meant for the dock.
  if (const HostView* guide = phone.find("跳过引导")) phone.tap(*guide);  // unless it goes in this moment
  const HostImageView* button = microphoneInDock();
  // Without a seat there may be no button, and the deed then does nothing.
  if (!button) return;
  // Taken before the finger comes down, so that the first request it causes is included.
  m_tapped = phone.http.requests.size();
  // A wish left from an earlier tap would otherwise be matched with the requests of this one.
  m_opens[MediaWitness::Camera] = false;
  // Both mic_off and mic_muted count as closed.
  sees(MediaWitness::Microphone, button->address() == "mic_on");
  phone.tap(*button);
  const HostView* const camera = phone.findPicture("camera_");
  if (camera) {
    // Any picture of the camera proves that the panel is there; only camera_on says that it is
    // open.
    sees(MediaWitness::Camera, phone.findPicture("camera_on"));
    const Point at = camera->frameInWindow().center();
    phone.tap(device == MediaWitness::Camera ? at : Point{at.x, at.y - BetweenButtons});
    // The camera opens after a countdown, and its requests may be slow: with answers after 2
    // seconds this waits 7.5.
    if (device == MediaWitness::Camera) wait(Countdown + 2 * phone.http.delay);
  }
  phone.turn();
  readRequests();
  // Requests sent later, as after a join, don't come from the finger and must not count as his
  // wish.
  m_tapped.reset();
}

// ---- What happens there

template <int flag>
void changeTo(Visit& visit, int) {
  // The seat is a template argument because a deed takes a plain function, which can't capture
  // one.
  visit.others.changeTo(flag);
}

enum Whose : std::uint8_t { Own, Everybodys };
template <Device device, Whose whose, MediaState status>
void turn(Visit& visit, int) {
  // For Own only he remains in the list. If he isn't seated it is empty, and nobody is switched.
  std::vector<std::string> users = visit.room.seats().users();
  if (whose == Own) std::erase_if(users, [&](const std::string& user) { return user != visit.me; });
  if (device == MediaWitness::Camera) return visit.room.switchCameras(users, status);
  visit.room.switchMicrophones(users, status);
}

void comeBack(Visit& visit, Visit::Way way) {
  // While he is on the phone he stays where he is.
  if (visit.witness.isCalling) return;
  visit.leave(way);
  visit.enter();
}

using enum MediaWitness::Device;
// The order matters: the first ones are drawn more often, and a visit begins with the very first.
// The texts further down find deeds by name, so a new name must be changed there too.
constexpr Deed Deeds[] = {
    {"he sits down",
     [](Visit& visit, int) {
       visit.others.sitDown({visit.room.seats().gameFlag(), 0});
     }},
    {"he gets up", [](Visit& visit, int) { visit.room.stand(visit.me); }},
    {"the game goes on", [](Visit& visit, int) { visit.others.goOn(); }},
    {"he taps the microphone", [](Visit& visit, int) { visit.tap(Microphone); }, true},
    {"he taps the camera", [](Visit& visit, int) { visit.tap(Camera); }, true},
    {"another gets his seat", [](Visit& visit, int) { visit.others.loseSeatToAnother(); }},
    {"the server cuts him off",
     [](Visit& visit, int) {
       visit.room.push(Value::map({{"eventid", 527}}));
       visit.room.stand(visit.me);
     }},
    {"he becomes the host", changeTo<SeatPlace::Host>},
    {"he becomes the guest of honour", changeTo<SeatPlace::Guest>},
    {"another becomes the host",
     [](Visit& visit, int) {
       // The seat is cleared first, so if he is the host himself he loses it to the stranger.
       visit.others.empty({SeatPlace::Host, 1});
       visit.room.sit(visit.others.stranger(), {SeatPlace::Host, 1});
     }},
    {"he is silenced", turn<Microphone, Own, service::MediaLocked>, true},
    {"he may speak again", turn<Microphone, Own, service::MediaOpen>, true},
    {"all are silenced", turn<Microphone, Everybodys, service::MediaLocked>, true},
    {"all may speak again", turn<Microphone, Everybodys, service::MediaOpen>, true},
    {"his camera is forbidden", turn<Camera, Own, service::MediaLocked>, true},
    {"his camera is allowed", turn<Camera, Own, service::MediaOpen>, true},
    {"somebody gives a present", [](Visit& visit, int) { visit.others.give(); }},
    {"the room plays something else", [](Visit& visit, int draw) { visit.others.playAnotherGame(draw); }, false,
     std::size(service::RoomLife::Games)},
    {"the whole record comes", [](Visit& visit, int) { visit.room.game->sync(); }, true},
    {"the voice channel joins anew",
     [](Visit& visit, int) { visit.phone.engine().onError.fire(1, 0, std::string("network")); }, true},
    {"his phone rings",
     [](Visit& visit, int) {
       visit.phone.host.events.post("wolf_game_media_pause", Value::map());
       // No packet tells of a call, so the witness has to be told by hand.
       visit.witness.isCalling = true;
     },
     true},
    {"his call ends",
     [](Visit& visit, int) {
       // May come without a call before it, and must not open anything by itself then.
       visit.phone.host.events.post("wolf_game_media_resume", Value::map());
       visit.witness.isCalling = false;
     },
     true},
    {"he holds the button to speak",
     [](Visit& visit, int) {
       if (const HostView* button = visit.phone.find("按住说话"))
         visit.phone.press(button->frameInWindow().center(), 1);
     }},
    {"answers take some seconds from now on", [](Visit& visit, int draw) { visit.phone.http.delay = draw; }, true, 5},
    {"news take some seconds from now on", [](Visit& visit, int draw) { visit.newsDelay = draw; }, true, 5},
    {"answers are lost from now on", [](Visit& visit, int) { visit.answersAreLost = true; }, true},
    {"he leaves and comes back", [](Visit& visit, int) { comeBack(visit, Visit::ForGood); }},
    {"he looks at other pages beside the small window", [](Visit& visit, int) { comeBack(visit, Visit::ByOwnButton); }},
    {"he looks at other pages beside the older small window",
     [](Visit& visit, int) {
       // Stays so for the rest of the visit, so later departures use the older window as well.
       visit.phone.host.wolf.showFloatV2 = nullptr;
       comeBack(visit, Visit::IntoSmallWindow);
     }},
};
constexpr std::size_t Frequent = 5;  // of them, the first

// ---- Many visits

constexpr std::string_view Fates[] = {"", ", the news come late", ", the news are lost", ", the first news are lost",
                                      ", the news come twice"};
constexpr Stories<Deed> Visits{Deeds, Frequent, Fates};

struct Heard {
  int often = 0, seldom = 0;  // moments in which he may be heard, and was or wasn't
};

// Stops after the step that went wrong and counts it: a fault in the third step gives 3. The sums
// in `heard` grow from visit to visit.
Stories<Deed>::Ending play(const RoomKind& kind, const Stories<Deed>::Steps& steps, Heard* heard = nullptr) {
  Visit visit(kind);
  Stories<Deed>::Ending end;
  for (; end.steps < steps.size() && end.wrong.empty(); ++end.steps) {
    try {
      end.wrong = visit.take(steps[end.steps]);
    } catch (const std::exception& error) {
      // An exception from the page or the service counts as a finding like the others, with its
      // text as the reason.
      end.wrong = error.what();
    }
  }
  if (heard) heard->often += visit.heard, heard->seldom += visit.silent;
  return end;
}

class OwnMediaVisits : public testing::TestWithParam<RoomKind> {};

TEST_P(OwnMediaVisits, letNobodyBeHeardOrSeenWhoIsNotToBe) {
  const RoomKind& kind = GetParam();
  const auto begin = [&kind](std::mt19937& chance) {
    // Rooms for two get only deeds that make sense where both keep their seats.
    auto steps = Visits.draw(chance, [&kind](const Deed& deed) { return !kind.isForTwo || deed.isForTwo; });
    // Elsewhere he first needs a seat, and its news arrive normally; without one hardly anything
    // could be heard.
    if (!kind.isForTwo) steps.front() = {&Deeds[0]};
    return steps;
  };
  Heard heard;
  Visits.search(std::atoi(kind.id), begin, [&](const auto& steps) { return play(kind, steps, &heard); });
  // A page that kept him muted throughout would break no rule about being heard, so he must get
  // through more often than not when he may.
  EXPECT_GT(heard.often, heard.seldom) << "who may be heard is heard";
}

INSTANTIATE_TEST_SUITE_P(, OwnMediaVisits, testing::ValuesIn(Rooms),
                         [](const auto& room) { return std::string(room.param.name); });

// What was wrong once.
TEST(OwnMediaWays, thatOnceOpenedItDoNoMore) {
  // Semicolons separate the steps, and a fate follows its deed after a comma. "he gets up, the
  // news are lost" is the deed "he gets up" with News::Lost.
  constexpr struct {
    const char *room, *way;
  } Ways[] = {
      {"fourByVoice",
       "he becomes the guest of honour; the server cuts him off, the news are lost; he sits down; another gets his "
       "seat, the first news are lost"},
      {"chatSeats",
       "he becomes the guest of honour; he gets up, the first news are lost; he sits down; another gets his seat, the "
       "first news are lost"},
      {"couples",
       "he sits down; he becomes the host, the first news are lost; another gets his seat, the first news are lost"},
      {"billiards",
       "he sits down; he becomes the host, the first news are lost; he taps the microphone; he taps the microphone; "
       "the game goes on; answers take some seconds from now on#3; he sits down"},
      {"fourByVideo", "he sits down; he gets up, the news are lost; somebody gives a present"},
      {"chatSeats",
       "he sits down; he taps the microphone; answers take some seconds from now on#4; news take some seconds from now "
       "on#4; he taps the microphone; he taps the microphone"},
      {"chatSeats",
       "he sits down; news take some seconds from now on#2; he taps the microphone, and at once; he taps the "
       "microphone; somebody gives a present; somebody gives a present; somebody gives a present"},
      {"chatSeats",
       "he becomes the host; news take some seconds from now on#4; he taps the microphone, the news are lost; he taps "
       "the microphone; he taps the microphone; somebody gives a present"},
      {"chatSeats",
       "he sits down; he taps the microphone; he looks at other pages beside the small window; the whole record comes"},
      {"chatSeats", "he becomes the host; he taps the microphone; all may speak again"},
      {"chatSeats", "he sits down; another gets his seat, the first news are lost"},
      {"chatSeats", "he becomes the host; another becomes the host, the first news are lost"},
      {"chatSeats", "he sits down; he looks at other pages beside the older small window"},
      {"chatSeats",
       "he becomes the host; he becomes the guest of honour, the first news are lost; another gets his seat, the first "
       "news are lost"},
      {"couples", "he sits down; the game goes on; he gets up"},
      {"couples",
       "he sits down; the game goes on; he taps the microphone; he may speak again; he leaves and comes back"},
      {"showByVoice", "he sits down; he taps the microphone, the news are lost; the voice channel joins anew"},
      {"showByVideo", "he sits down; the game goes on; the server cuts him off"},
      {"showByVideo", "he sits down; he taps the camera; he looks at other pages beside the older small window"},
      {"showByVideo",
       "he sits down; news take some seconds from now on#3; the game goes on; the game goes on, the news come late; he "
       "sits down, and at once; he taps the camera; he taps the microphone; he taps the microphone"},
      {"fourByVideo",
       "he sits down; news take some seconds from now on#4; he gets up, and at once; he sits down, and at once; he "
       "taps "
       "the camera; he taps the microphone; he taps the microphone"},
      {"auction", "he sits down; he taps the microphone; he may speak again; the voice channel joins anew"},
      {"auction", "he sits down; he is silenced; he may speak again; his call ends"},
      {"auction", "he becomes the host; he taps the microphone, the news are lost; his call ends"},
      {"forTwo", "all are silenced, the news are lost; the whole record comes"},
      {"forTwo", "he taps the camera; his camera is forbidden, the news are lost; the whole record comes"},
      {"forTwo", "he is silenced; he may speak again; the voice channel joins anew"},
      {"forTwo",
       "he is silenced; answers are lost from now on; all may speak again; answers take some seconds from now on#4; he "
       "taps the microphone; he taps the camera; he taps the camera"},
  };
  for (const auto& [room, way] : Ways) {
    // The name must stand in Rooms, because the result is dereferenced without a check for the
    // end.
    const auto kind = std::ranges::find(Rooms, std::string_view(room), &RoomKind::name);
    EXPECT_EQ(play(*kind, Visits.read(way)).wrong, "") << room << ": " << way;
  }
}

}  // namespace
}  // namespace kx::room
