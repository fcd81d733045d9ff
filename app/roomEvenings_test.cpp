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

// What can't get lost yet, as the pages don't ask for it again.
constexpr std::string_view Safe[] = {"v2/wolf/room/extraInfo", "v2/wolf/cabin/getGiftInfo", "v2/wolf/room/getGiftInfo",
                                     "v2/wolf/room/extra", "v2/wolf/list/pending"};

// What is behind the buttons at the end of an evening.
constexpr std::string_view Buttons[] = {"连麦",     "福利中心", "密友",   "狼族",     "贵族特权", "我的装扮", "座驾",
                                        "礼物藏馆", "猎人等级", "发红包", "房间背景", "礼物心愿", "流量卡"};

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
  // Only who was there has the older lines.
  void hideChat() {
    if (HostView* const chat = host.find<HostTableView>()) chat->hidden();
  }
  void listen() {
    ear.listen();
    sees.add("he is heard: ", ear.gets(room::MediaWitness::Microphone) ? "yes" : "no");
    sees.add("he hears the room: ", ear.isIn() ? "yes" : "no");
  }
  // What the button does, which may also be a way that the app goes, or a word.
  void open(std::string_view button) {
    sees = {};
    const std::size_t ways = host.opened.size(), words = host.toasts.size();
    if (!host.find(button)) walk({"@set"});
    walk({button});
    for (; ways < host.opened.size(); host.opened.pop_back()) sees.add("the way " + host.opened.back(), "");
    for (; words < host.toasts.size(); host.toasts.pop_back()) sees.add("the words " + host.toasts.back(), "");
  }

  TestHost host;
  std::shared_ptr<service::GameService> service;
  UnsteadyLine line;
  room::MediaEar ear{host};
  Look sees;
};

class Evening {
 public:
  Evening() { his.line.safe = {std::begin(Safe), std::end(Safe)}; }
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
    Phone* const both[] = {&his, &next};
    const auto wait = [&](double seconds) {
      for (double moment = 0; moment < seconds; moment += 0.25) {
        for (Phone* phone : both) phone->host.advance(std::min(0.25, seconds - moment));
      }
    };
    const auto look = [&](int times) {
      for (; times > 0; --times) {
        wait(1.5);
        for (const double moment : {0.1, 0.15, 0.}) {
          for (Phone* phone : both) phone->sees.add(phone->host);
          wait(moment);
        }
      }
      if (getenv("BOTH")) std::cout << "---- his\n" << his.host.painting() << "---- next\n" << next.host.painting();
    };
    wait(4);
    for (Phone* phone : both) phone->closeCards();
    if (!his.isInRoom() || !next.isInRoom()) return "one of them is elsewhere";
    for (Phone* phone : both) phone->hideChat(), phone->listen();
    look(10);
    if (std::string difference = Look::difference(his.sees, next.sees, Exceptions); !difference.empty())
      return difference;
    if (button.empty()) return "";
    const Look before = his.sees, beforeThere = next.sees;
    for (Phone* phone : both) phone->open(button);
    look(1);
    Look::forget(his.sees, next.sees, before, beforeThere);
    const std::string difference = Look::difference(his.sees, next.sees, Exceptions);
    return difference.empty() ? "" : "behind " + std::string(button) + ", " + difference;
  }

  Phone his;
  std::string_view button;  // that he tries at the end

 private:
  service::Room* m_room = nullptr;
  std::optional<service::RoomLife> m_others;
};

template <int id>
void comeTo(Evening& evening, int) {
  evening.come(std::to_string(id));
}
constexpr Deed Deeds[] = {
    {"he asks for a seat",
     [](Evening& evening, int) {
       evening.his.walk({"@seat_apply", "暂不开启"});
     }},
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
    {"he tries a button at the end", [](Evening& evening, int draw) { evening.button = Buttons[draw]; },
     int(std::size(Buttons))},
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
constexpr std::size_t Rooms = 13, Frequent = 6;

enum Fate : int { Fine, AnswersLate, AnswersLost, LineBreaks, InTunnel };
constexpr std::string_view Fates[] = {"", ", the answers come late", ", the answers are lost", ", and the line breaks",
                                      ", in a tunnel"};
constexpr Stories<Deed> Evenings{Deeds, Frequent, Fates};

Stories<Deed>::Ending play(const Stories<Deed>::Steps& steps) {
  Evening evening;
  UnsteadyLine& line = evening.his.line;
  double& delay = evening.his.host.http.delay;
  for (const auto& step : steps) {
    const bool isRoom = step.deed >= std::end(Deeds) - Rooms;
    if (!evening.hasBegun() && !isRoom && step.deed->run != Deeds[12].run) continue;
    const double usual = delay;
    if (step.fate == AnswersLate) delay = 3;
    if (step.fate == AnswersLost) line.losesAnswers = true;
    if (step.fate == InTunnel) line.enterTunnel();
    step.deed->run(evening, step.draw);
    if (step.fate == LineBreaks) line.breakOff();
    evening.his.host.advance(step.isHasty ? 0.2 : 2);
    if (step.fate == AnswersLate) delay = usual;
    line.losesAnswers = false;
    line.leaveTunnel();
    if (!evening.his.isInRoom()) return {"", steps.size()};
  }
  std::string wrong = evening.compare();
  if (!wrong.empty() && !line.lost.empty()) {
    wrong += " (lost:";
    for (const std::string& path : std::set(line.lost.begin(), line.lost.end()))
      if (!path.ends_with("Log")) wrong += " " + path;
    wrong += ")";
  }
  return {wrong, steps.size()};
}

TEST(RoomEvenings, lookTheSameToWhoeverComesNow) {
  if (const char* way = getenv("WAY")) {
    std::cout << "=> " << play(Evenings.read(way)).wrong << "\n";
    return;
  }
  const auto begin = [](std::mt19937& chance) {
    auto steps = Evenings.draw(chance, [](const Deed& deed) { return &deed < std::end(Deeds) - Rooms; });
    steps.insert(steps.begin() + 1, {std::end(Deeds) - 1 - chance() % Rooms});
    steps.push_back({&*std::ranges::find(Deeds, "he tries a button at the end", &Deed::name)});
    steps.back().draw = int(chance() % std::size(Buttons));
    return steps;
  };
  Evenings.search(0, begin, play);
}

// What was different once.
TEST(RoomEvenings, thatOnceDidntDoNow) {
  for (const char* way : {
           "he comes to billiards; he sits down; the game goes on; he becomes the host",
           "he comes to his own room; he lets the room play something else",
           "he comes to a blind date; he asks for a seat in the queue; somebody gives a present; he becomes the guest "
           "of "
           "honour; another gets his seat; he asks for a seat in the queue",
       }) {
    EXPECT_EQ(play(Evenings.read(way)).wrong, "") << way;
  }
}

}  // namespace
}  // namespace kx
