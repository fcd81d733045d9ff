#include <gtest/gtest.h>

#include <chrono>
#include <iostream>
#include <optional>

#include "app/TwoPhones.h"
#include "game_room/page/MediaEar.h"
#include "local_service/RoomLife.h"
#include "local_service/room/Room.h"
#include "platform/services/HostEventChannel.h"
#include "platform/simulated/Stories.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

// Random evenings in rooms, on a line on which answers and news come late or never. At the end a second phone of the
// same person comes in, and both must show the same.
namespace kx {
namespace {

using service::MediaState;
using service::SeatPlace;

constexpr Exception Exceptions[] = {
    {"觉得主持人不错就送朵小花花吧", "a tip for who has been there for a while"},
};

// ---- An evening

class Evening;
struct Deed {
  std::string_view name;
  void (*run)(Evening& evening, int draw);
  int draws = 0;
};
using Road = std::initializer_list<std::string_view>;

class Phone {
 public:
  explicit Phone(std::shared_ptr<service::GameService> given = nullptr)
      : service(given ? std::move(given) : service::serve(host)), line(host, service) {
    addAllPages(host);
  }
  void enter(const std::string& room) { host.open("KXWolfMain.vela", Value::map({{"roomid", room}})); }
  bool isInRoom() const { return host.host.navigator.top() && host.host.navigator.pages().size() == 1; }
  // Taps what is there of these texts and pictures ("@").
  void walk(Road road) {
    for (const std::string_view step : road) {
      if (!isInRoom()) return;
      const HostView* button = step[0] == '@' ? host.findPicture(step.substr(1)) : host.find(step);
      if (!button) continue;
      host.tap(*button);
      host.advance(0.6);
    }
  }
  void closeCards() {
    for (int most = 5; isInRoom() && host.window().isCovered() && most > 0; --most) {
      host.back();
      host.advance(1);
    }
  }

  TestHost host;
  std::shared_ptr<service::GameService> service;
  UnsteadyLine line;
  room::MediaEar ear{host};
};

class Evening {
 public:
  void come(const std::string& id) {
    if (m_room) return;
    m_room = his.service->room(id);
    m_others.emplace(his.host, *his.service, *m_room);
    his.enter(id);
    his.host.advance(3);
  }
  bool hasBegun() const { return m_room; }
  service::Room& room() const { return *m_room; }
  service::RoomLife& others() { return *m_others; }
  std::string me() const { return his.host.host.user.id; }

  // What a phone that comes in now shows otherwise. Empty: nothing.
  std::string compare() {
    his.line.heal();
    his.host.advance(25);
    if (!hasBegun() || !his.isInRoom() || !room().find(me())) return "";
    his.closeCards();
    Phone next(his.service);
    next.host.host.setUnixTime(his.host.host.unixTime());
    next.enter(room().id());
    const auto wait = [&](double seconds) {
      for (double moment = 0; moment < seconds; moment += 0.25) {
        const double now = std::min(0.25, seconds - moment);
        his.host.advance(now);
        next.host.advance(now);
      }
    };
    wait(4);
    Look stayed, came;
    for (int moment = 0; moment < 30; ++moment) {
      wait(moment % 3 == 0 ? 1.5 : moment % 3 == 1 ? 0.1 : 0.15);
      for (Phone* phone : {&his, &next}) {
        phone->closeCards();
        if (!phone->isInRoom()) return "one leaves";
        HostView* const chat = phone->host.find<HostTableView>();
        if (chat) chat->hidden();
        (phone == &his ? stayed : came).add(phone->host);
        if (chat) chat->hidden(false);
      }
    }
    for (Phone* phone : {&his, &next}) {
      phone->ear.listen();
      (phone == &his ? stayed : came).add("that he is heard: ", phone->ear.gets(room::MediaWitness::Microphone));
      (phone == &his ? stayed : came).add("that he hears the room: ", phone->ear.isIn());
    }
    if (getenv("BOTH")) std::cout << "---- his\n" << his.host.painting() << "---- next\n" << next.host.painting();
    return Look::difference(stayed, came, Exceptions);
  }

  Phone his;

 private:
  service::Room* m_room = nullptr;
  std::optional<service::RoomLife> m_others;
};

template <int id>
void comeTo(Evening& evening, int) {
  evening.come(std::to_string(id));
}
constexpr Deed Deeds[] = {
    {"he asks for a seat", [](Evening& evening, int) { evening.his.walk({"@seat_apply", "暂不开启"}); }},
    {"he asks for a seat in the queue",
     [](Evening& evening, int) {
       evening.his.walk({"连麦", "申请上麦"});
       evening.his.closeCards();
     }},
    {"he taps the microphone", [](Evening& evening, int) { evening.his.walk({"@mic_"}); }},
    {"he sits down",
     [](Evening& evening, int) {
       evening.others().sitDown({evening.room().seats().gameFlag(), 0});
     }},
    {"he gets up", [](Evening& evening, int) { evening.room().stand(evening.me()); }},
    {"the game goes on", [](Evening& evening, int) { evening.others().goOn(); }},
    {"somebody sits down",
     [](Evening& evening, int) {
       evening.room().sit(evening.others().stranger(), {evening.room().seats().gameFlag(), 0});
     }},
    {"another gets his seat", [](Evening& evening, int) { evening.others().loseSeatToAnother(); }},
    {"he becomes the host", [](Evening& evening, int) { evening.others().changeTo(SeatPlace::Host); }},
    {"he becomes the guest of honour", [](Evening& evening, int) { evening.others().changeTo(SeatPlace::Guest); }},
    {"somebody gives a present", [](Evening& evening, int) { evening.others().give(); }},
    {"he lets the room play something else",
     [](Evening& evening, int draw) {
       if (evening.room().managedBy(evening.me())) evening.others().playAnotherGame(draw);
     },
     int(std::size(service::RoomLife::Games))},
    // ---- The line
    {"an answer will be lost", [](Evening& evening, int draw) { evening.his.line.lostAnswer = 1 + draw; }, 20},
    {"answers take some seconds from now on", [](Evening& evening, int draw) { evening.his.host.http.delay = draw; },
     5},
    {"news take some seconds from now on", [](Evening& evening, int draw) { evening.his.line.newsDelay = draw; }, 5},
    {"the line breaks", [](Evening& evening, int) { evening.his.line.breakOff(); }},
    {"he drives into a tunnel", [](Evening& evening, int) { evening.his.line.enterTunnel(); }},
    {"he drives out of the tunnel", [](Evening& evening, int) { evening.his.line.leaveTunnel(); }},
    // ---- Where he is. The first of these begins the evening
    {"he comes to a chat", comeTo<1001>},
    {"he comes to his own room", comeTo<1002>},
    {"he comes to a show by video", comeTo<1011>},
    {"he comes to a blind date", comeTo<1012>},
    {"he comes to couples", comeTo<1014>},
    {"he comes to an auction", comeTo<1017>},
    {"he comes to four who talk", comeTo<1018>},
    {"he comes to four who are seen", comeTo<1019>},
    {"he comes to a show by voice", comeTo<1023>},
    {"he comes to werewolves", comeTo<1101>},
    {"he comes to the undercover", comeTo<1105>},
    {"he comes to billiards", comeTo<1106>},
    {"he comes to small games", comeTo<1107>},
};
constexpr std::size_t Rooms = 13;
constexpr std::string_view Fates[] = {""};
constexpr Stories<Deed> Evenings{Deeds, 6, Fates};

Stories<Deed>::Ending play(const Stories<Deed>::Steps& steps) {
  Evening evening;
  for (const auto& step : steps) {
    const bool isOfLine = std::string_view(step.deed->name).find("answer") != std::string_view::npos;
    if (!evening.hasBegun() && !isOfLine && step.deed < std::end(Deeds) - Rooms) continue;
    step.deed->run(evening, step.draw);
    evening.his.host.advance(step.isHasty ? 0.2 : 2);
    if (!evening.his.isInRoom()) return {"", steps.size()};
  }
  return {evening.compare(), steps.size()};
}

TEST(RoomEvenings, lookTheSameToWhoeverComesNow) {
  if (const char* way = getenv("WAY")) {
    std::cout << "=> " << play(Evenings.read(way)).wrong << "\n";
    return;
  }
  const auto begin = [](std::mt19937& chance) {
    auto steps = Evenings.draw(chance, [](const Deed& deed) { return &deed < std::end(Deeds) - Rooms; });
    steps.insert(steps.begin() + 1, {std::end(Deeds) - 1 - chance() % Rooms});
    return steps;
  };
  Evenings.search(0, begin, play);
}

}  // namespace
}  // namespace kx
