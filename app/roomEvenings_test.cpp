/*
 * Plays lists of Deeds, drawn at random or read from words, each on a fresh Evening, to find out
 * after which of them two phones disagree. An Evening owns the phone, but its room and RoomLife
 * exist only once come has run, so play passes over deeds that need them before. After the last
 * step compare heals the line, lets a second phone enter and returns the first difference in
 * words, or an empty string. Differences that are right are named in the lists of exceptions. The
 * table of deeds is used by position as well as by name: the rooms stand at its end and are
 * counted from there.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <optional>
#include <vector>

#include "app/TwoPhones.h"
#include "game_room/page/MediaEar.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnRankVerticalScrollView.h"
#include "local_service/RoomLife.h"
#include "local_service/room/Room.h"
#include "local_service/room/managers.h"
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

// Each entry has a piece of what a phone shows and the reason why the two may differ in it. Where
// a place is given as well, the exception is meant for that place alone: a mic_off anywhere else
// still counts as a difference.
constexpr Exception Exceptions[] = {
    {"点关注，不迷路", "a tip for who has been there for a while"},
    {"mic_off at 291,775.5", "only his own phone knows that others had closed his microphone on the seat before"},
    {"werewolf_role_", "whoever has seen the end of a game still reads who was who"},
    {"小时榜", "the room's place among others, which turns over with its heat"},
    {"狼人头条", "takes turns with that place, and a card may cover each of its turns"},
    {"portrait_1 at 17,76", "likewise"},
    {"觉得主持人不错就送朵小花花吧", "a tip for who has been there for a while"},
    {"S\" at 328.5,110", "the last seconds of a speech, which each phone counts for itself"},
};
constexpr int Werewolves = 101;
constexpr Exception AtWerewolves[] = {
    {"暂不能输入文字哦~", "whoever comes back into a running game is silent until it goes on"},
    {"按住说话", "likewise"},
    {"talk", "likewise"},
};

// Answers that don't get lost: no page looks afterwards how things stand.
constexpr Exception Safe[] = {
    {"v2/wolf/room/noticeRoom", "whether he follows the room: he is told, and taps again"},
    {"v3/wolf/wish/canShowWish", "whether there are wishes"},
};

// What is behind the buttons at the end of an evening.
constexpr std::string_view Buttons[] = {"连麦",     "福利中心", "密友",   "狼族",     "贵族特权", "我的装扮", "座驾",
                                        "礼物藏馆", "猎人等级", "发红包", "房间背景", "礼物心愿", "流量卡"};

// ---- An evening

class Evening;
// One thing that can happen. draws is the number of choices it has, and run gets one of them,
// counted from 0, as draw; 0 draws means there is nothing to choose. With 20 draws for a lost
// answer, lostAnswer becomes 1 to 20. run is a plain function pointer, so the lambdas in the table
// can't capture anything and get all they need through the evening.
struct Deed {
  std::string_view name;
  void (*run)(Evening& evening, int draw);
  int draws = 0;
};

// One person's evening in one room. The phone is declared before m_others, which is built on it,
// and so outlives it when the evening ends.
class Evening {
 public:
  Evening() { his.keepSafe(Safe); }
  // Only the first room counts: with m_room set, later calls do nothing. The others are there
  // before the page opens, and the 3 seconds let it load.
  void come(const std::string& id) {
    if (m_room) return;
    m_room = his.service->room(id);
    m_others.emplace(his.host, *his.service, *m_room);
    enter(his);
    his.host.advance(3);
  }
  void enter(Phone& phone) const { phone.host.open("KXWolfMain.vela", Value::map({{"roomid", room().id()}})); }
  bool hasBegun() const { return m_room; }
  // Only after come: before it the pointer is null. hasBegun tells.
  service::Room& room() const { return *m_room; }
  service::RoomLife& others() { return *m_others; }
  bool plays(int game) const { return room().info()["model_type"].whole() == game; }
  std::string me() const { return his.host.host.user.id; }

  // Whoever has no seat is dropped from the list, so silencing him before he has sat down changes
  // nobody's microphone. The list is taken by value because it is shortened here.
  void silence(std::vector<std::string> users, MediaState state) const {
    std::erase_if(users, [this](const std::string& user) { return !room().seats().placeOf(user); });
    room().switchMicrophones(users, state);
  }

  // What a phone that comes in now shows otherwise. Empty: nothing.
  std::string compare() {
    // First everything that is still under way has to arrive. Delays are drawn from 0 to 4
    // seconds, so 25 leave room for several answers one after another.
    his.line.heal();
    his.host.advance(25);
    // Without a room, or once he has left it or the room no longer knows him, there is nothing to
    // compare, and that counts as no difference.
    if (!hasBegun() || !isInRoom(his) || !room().find(me())) return "";
    his.closeCards();
    TwoPhones phones(his);
    enter(phones.next);
    phones.wait(4);
    phones.closeCards();
    if (!isInRoom(his) || !isInRoom(phones.next)) return "one of them is elsewhere";
    for (Phone* phone : phones.both) {
      if (HostView* const chat = phone->host.find<HostTableView>()) chat->hidden();  // only one has the older lines
    }
    room::MediaEar stayed(his.host), came(phones.next.host);
    stayed.listen(), came.listen();
    if (stayed.isIn() != came.isIn()) return "one of them doesn't hear the room";
    // Only this direction is a fault: the phone that stayed sends his voice and a new one
    // wouldn't. The other way round he may have closed the microphone himself, which becomes an
    // exception below.
    if (stayed.gets(room::MediaWitness::Microphone) && !came.gets(room::MediaWitness::Microphone))
      return "he is heard who wouldn't be if he came now";
    std::vector<Exception> exceptions(std::begin(Exceptions), std::end(Exceptions));
    if (plays(Werewolves)) exceptions.insert(exceptions.end(), std::begin(AtWerewolves), std::end(AtWerewolves));
    if (came.gets(room::MediaWitness::Microphone) && !stayed.gets(room::MediaWitness::Microphone))
      exceptions.push_back({"mic_", "only his own phone knows that he has closed his microphone himself"});
    phones.lookAround();
    // Asked a second time, because looking around taps and may itself lead one of the phones out
    // of the room.
    if (!isInRoom(his) || !isInRoom(phones.next)) return "one of them is elsewhere";
    for (Phone* phone : phones.both) {
      const HostView* const inTurns = phone->host.find<room::KXWolfRoomCpnRankVerticalScrollView>();
      // Texts that take turns seldom stand at the same one on both phones. Their number is
      // compared instead, with 0 where there is no such view.
      phone->sees.add("texts in turns: ", std::to_string(inTurns ? inTurns->children().size() : 0));
    }
    std::string difference = phones.difference(exceptions);
    // The button is tried only if the rooms themselves look the same, so that a difference
    // reported "behind" it really belongs to what it opens.
    if (!difference.empty() || button.empty()) return difference;
    phones.open(button, "@set");
    difference = phones.difference(exceptions);
    return difference.empty() ? "" : "behind " + std::string(button) + ", " + difference;
  }
  // Exactly one page: a second one on top of the room counts as elsewhere, just like a closed
  // phone.
  static bool isInRoom(const Phone& phone) { return phone.isOpen() && phone.host.host.navigator.pages().size() == 1; }

  Phone his;
  std::string_view button;  // that he tries at the end

 private:
  service::Room* m_room = nullptr;
  std::optional<service::RoomLife> m_others;
};

// The seats and the queue show microphones, too: his own is in the dock. Where he also has a camera, it opens a panel
// with both.
void tapMicrophone(Phone& his) {
  constexpr double Dock = 60, AboveTheCamera = 57.5;
  TestHost& phone = his.host;
  // Whatever lies lower than this belongs to the dock. On a window 812 high that is below 752, so
  // a mic_off at 291,775.5 qualifies and is tapped at 301,785.5.
  const double top = phone.window().sizeOnScreen().height - Dock;
  std::optional<Point> button;
  // The painted lines are only read here, one by one, and the empty string is returned because a
  // result is asked for. A line that isn't a picture fails at sscanf, and if several fit, the last
  // one wins.
  phone.painting([&](const std::string& line) {
    double x = 0, y = 0;
    const bool isPicture = std::sscanf(line.c_str(), "picture %lf,%lf", &x, &y) == 2;
    if (isPicture && y > top && line.find(" mic_") != line.npos) button = Point{x + 10, y + 10};
    return std::string();
  });
  if (!button) return;
  phone.tap(*button);
  phone.advance(0.6);
  // The first tap may have closed the page, so it has to be open still before a picture is looked
  // for. No camera picture means that the tap has done its work already.
  const HostView* const camera = his.isOpen() ? phone.findPicture("camera_") : nullptr;
  if (camera) phone.tap(camera->frameInWindow().center() - Point{0, AboveTheCamera});
  phone.advance(0.6);
}

// The id is a template argument because run can't carry data: each room gets a function of its
// own.
template <int id>
void comeTo(Evening& evening, int) {
  evening.come(std::to_string(id));
}
// The names are more than labels. The ways at the end of the file are written in them, play knows
// the lost answer by how its name begins, and the search finds the button's deed by its full name,
// so renaming one means changing those places too.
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
    {"he taps the microphone", [](Evening& evening, int) { tapMicrophone(evening.his); }},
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
       const bool isAnother = !evening.plays(service::RoomLife::Games[draw]);  // else the page asks for nothing
       // A game can be changed only by who manages the room. For anybody else, or when the draw
       // hits the game that is on already, the deed passes without effect.
       if (isAnother && evening.room().managedBy(evening.me())) evening.others().playAnotherGame(draw);
     },
     int(std::size(service::RoomLife::Games))},
    {"the host calls him up",
     [](Evening& evening, int) {
       const SeatPlace any{evening.room().seats().gameFlag(), 0};
       // The host can call only who is waiting in the queue; otherwise nothing happens.
       if (evening.room().queue().find(evening.me())) evening.room().call(evening.me(), any);
     }},
    {"the queue is cleared", [](Evening& evening, int) { evening.room().clearQueue(service::MicQueue::Common); }},
    {"somebody joins the queue", [](Evening& evening, int) { evening.room().apply(evening.others().stranger(), 0); }},
    {"he is silenced", [](Evening& evening, int) { evening.silence({evening.me()}, service::MediaLocked); }},
    {"he may speak again", [](Evening& evening, int) { evening.silence({evening.me()}, service::MediaOpen); }},
    {"all are silenced",
     [](Evening& evening, int) { evening.silence(evening.room().seats().users(), service::MediaLocked); }},
    {"he becomes a manager",
     [](Evening& evening, int) { changeManager(evening.room(), evening.room().find(evening.me()), true); }},
    {"he isn't a manager any more",
     [](Evening& evening, int) { changeManager(evening.room(), evening.room().find(evening.me()), false); }},
    {"he follows the room", [](Evening& evening, int) { evening.his.walk({"关注"}); }},
    {"he takes the host's seat",
     [](Evening& evening, int) {
       // The seat has to be free before he can ask for it with 主持, and the half second gives his
       // page time to hear of it.
       evening.others().empty({SeatPlace::Host, 1});
       evening.his.host.advance(0.5);
       evening.his.walk({"主持", "暂不开启"});
     }},
    {"he gets up by himself",
     [](Evening& evening, int) {
       evening.his.walk({"@arrow_down", "离座", "确定"});
       evening.his.closeCards();
     }},
    {"half a minute passes", [](Evening& evening, int) { evening.his.host.advance(30); }},
    {"the voice channel moves to another maker",
     [](Evening& evening, int) {
       Record server = evening.room().info().part("server");
       // Type 1 becomes 3 and everything else becomes 1, so doing it twice leads from 1 to 3 and
       // back.
       server.set("server_type", server["server_type"].whole() == 1 ? 3 : 1);
     }},
    // ---- The line
    {"the line goes", [](Evening& evening, int) { evening.his.line.go(); }},
    {"the line comes back", [](Evening& evening, int) { evening.his.line.heal(); }},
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
// Rooms has to equal the number of comeTo entries at the end of Deeds. If a fourteenth were added
// with 13 left here, the chat would be taken for an ordinary deed and never begin an evening.
constexpr std::size_t Rooms = 13, Frequent = 6;
constexpr Stories<Deed> Evenings{Deeds, Frequent, Fates};

Stories<Deed>::Ending play(const Stories<Deed>::Steps& steps) {
  Evening evening;
  for (const auto& step : steps) {
    const bool isRoom = step.deed >= std::end(Deeds) - Rooms;
    // Before he is in a room most deeds would reach for one that isn't there, so they are skipped.
    // A lost answer concerns only his line and may come first: that way the loss can hit the
    // entering itself.
    if (!evening.hasBegun() && !isRoom && !step.deed->name.starts_with("an answer")) continue;
    take(evening.his, step, [&] { step.deed->run(evening, step.draw); });
    // Once he is out of the room the rest isn't played, and the evening ends without a difference.
    if (!Evening::isInRoom(evening.his)) return {"", steps.size()};
  }
  return {withLost(evening.compare(), evening.his), steps.size()};
}

TEST(RoomEvenings, lookTheSameToWhoeverComesNow) {
  const auto begin = [](std::mt19937& chance) {
    // Rooms are kept out of the draw, because an evening has just one and it is put in below. The
    // test compares addresses, so the deed has to be the table's own entry and not a copy.
    auto steps = Evenings.draw(chance, [](const Deed& deed) { return &deed < std::end(Deeds) - Rooms; });
    // The room goes in second, after one drawn step, which play skips unless it is the lost
    // answer. The remainder runs from 0 to 12 and picks from the end: 0 is the small games, 12 the
    // chat. At least one step must have been drawn for begin() + 1 to be valid.
    steps.insert(steps.begin() + 1, {std::end(Deeds) - 1 - chance() % Rooms});
    steps.push_back({&*std::ranges::find(Deeds, "he tries a button at the end", &Deed::name)});
    // The button's deed stands last, so that its choice is made in every evening that gets this
    // far; run only remembers it, and compare opens it.
    steps.back().draw = int(chance() % std::size(Buttons));
    return steps;
  };
  Evenings.search(0, begin, play);
}

// What was different once.
TEST(RoomEvenings, thatOnceDidntDoNow) {
  // Each way is read back into steps: semicolons part them, the number after # is the draw, and
  // what follows a comma tells how that step is taken, such as at once or with the line breaking.
  // They go through the same play as the random evenings.
  for (const char* way : {
           "he comes to his own room; news take some seconds from now on#4; he takes the host's seat, and at once; the "
           "line goes; he gets up; the line comes back",
           "he comes to billiards; he sits down; the game goes on; he becomes the host",
           "he comes to his own room; he lets the room play something else",
           "he comes to a blind date; he asks for a seat in the queue; somebody gives a present; he becomes the guest "
           "of honour; another gets his seat; he asks for a seat in the queue",
           "he comes to billiards; he sits down; the line goes; he taps the microphone",
           "he comes to small games; he sits down; he taps the microphone, and the line breaks; he becomes the host",
           "he comes to four who talk; he asks for a seat in the queue; he taps the microphone; he may speak again",
           "he comes to werewolves; he becomes a manager; the game goes on; he lets the room play something else#8",
           "he comes to werewolves; he sits down; the game goes on, and the line breaks; he asks for a seat, the "
           "answers "
           "come late; he gets up",
       }) {
    EXPECT_EQ(play(Evenings.read(way)).wrong, "") << way;
  }
}

}  // namespace
}  // namespace kx
