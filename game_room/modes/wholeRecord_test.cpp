/*
 * Plays random histories in a simulated room and compares two boards at the end of each. One board
 * has heard what was pushed since the beginning and then logs in again; the other is built at that
 * moment from a fresh join. Both hang on the same visitor, whose received packets are emptied by
 * whoever takes them, so the order of waiting, joining and hearing decides which board gets what.
 */
#include <algorithm>
#include <iterator>
#include <random>
#include <regex>

#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/modes/ModeFixture.h"
#include "local_service/Visitor.h"
#include "platform/simulated/Stories.h"

namespace kx::room {
namespace {

// What moves or counts has begun at another moment. That somebody still chooses is told only once.
bool isPassing(const std::string& line) {
  // Built once, since each painted line is matched against it. A quoted countdown such as "15" or
  // "15S" counts as passing, while "line" and "shape" count only at the beginning of a line.
  static const std::regex passing(
      " alpha |^line |^shape |\"[0-9]+S?\"|_aura|_glow|_rays|_spark|love_level|heart$|设置中|正在设置| 77.5x12 ");
  return std::regex_search(line, passing);
}

// The room's page, as far as a game needs it.
struct Page : RecordedPage {
  // Holds the fixture's pointer by reference and not the presenter itself, so a sync reaches
  // whichever presenter is there at that time.
  Page(RoomLog& log, std::unique_ptr<KXWolfRoomModeBasePresenter>& mode) : RecordedPage(log), mode(mode) {}
  void syncGameData(const RoomSync& sync) override { mode->setupGameUserData(sync); }
  std::unique_ptr<KXWolfRoomModeBasePresenter>& mode;
};

// A game as somebody sees it who has entered the visitor's room with this record.
class Board : public ModeFixture {
 public:
  Board(service::Visitor& visitor, const Value& record) : ModeFixture(gameType(record["model_type"])) {
    phone.host.user.id = "10001";
    phone.http.otherwise([&visitor](const SimulatedHttp::Request& request) {
      return visitor.service.answer(request.path, request.params);
    });
    giveServices(visitor);
    room.running.page = &page;
    // The record has to be in the store before begin(), because the game mode is taken from there.
    end();
    store.setRoomInfo(record);
    begin(store.getGameMode(), makerOf(store.getGameMode()));
    mode->refreshExtraInfo(store.getRoomInfo());
    mode->setupGameUserData({.roomInfo = store.getRoomInfo()});
    phone.turn();
  }
  // The page is a member of Board and is destroyed before the fixture beneath it, so the room must
  // let go of its pointer first.
  ~Board() override { room.running = {}; }
  // googletest leaves this pure virtual, and Board is made as a plain object inside another test.
  void TestBody() override {}

  void hear(const std::vector<Value>& packets) {
    for (const Value& packet : packets) im.dealPushEvent(int(packet["eventid"].whole()), packet);
  }
  void wait(double seconds) { phone.advance(seconds); }
  std::string lookWithoutCards() {
    // Goes back until no card covers the window, with a second for each to leave. The limit of
    // five keeps a card that stays from looping forever.
    for (int most = 5; phone.window().isCovered() && most > 0; --most) phone.back(), phone.advance(1);
    return phone.painting([](const std::string& line) { return isPassing(line) ? "" : line; });
  }
  bool showsLastRound() const { return phone.painting().find("werewolf_role_") != std::string::npos; }

 private:
  void giveServices(service::Visitor& visitor) {
    // What either board sends goes to the same service, as if it came from the visitor's socket.
    services.sendEvent = [&visitor](const Value& event) {
      visitor.service.receive(visitor.socket, 0, visitor.packet("cmd", event));
    };
    services.clickGuestApply = services.refreshGameArea = [] {};
    services.backImageView = [](const std::string&) {};
    services.showVideoView = [](std::int64_t, HostView&, double) {};
    services.hideVideoView = [](std::int64_t) {};
    services.videoEncodingBitRate = [](int, int, int) {};
    services.singleGameOver = [](const std::string&, const std::string&, const std::string&) {};
    services.jump = [](const std::string&, const RoomId&) {};
  }

  RoomLog log;
  // Takes the log by reference, so the log has to be declared before it.
  Page page{log, mode};
  KXWolfIMManager im{room};
};

class WholeRecord : public testing::TestWithParam<const char*> {};

// Whatever has happened in a room: who gets its whole record after a broken line sees what those see who come now.
TEST_P(WholeRecord, makesTheBoardAsItIsForWhoeverComes) {
  constexpr unsigned Histories = 5;
  // Five seeds in a row, so 7 plays the histories 7 to 11. The trace below names the one that
  // fails.
  const unsigned first = unsigned(chosenSeed());
  for (unsigned seed = first; seed < first + Histories; ++seed) {
    SCOPED_TRACE(testing::Message() << "history " << seed);
    std::mt19937 dice(seed);
    service::Visitor visitor(true, int(dice() % 1000));
    visitor.room = GetParam();
    // Takes the packets and leaves the list empty, so that none is heard twice.
    const auto news = [&visitor] { return std::exchange(visitor.received, {}); };
    // What was still waiting before the login comes first in the result and the answers to it
    // follow, so a board hears them in the order in which they arrived.
    const auto logIn = [&](const Value& entry) {
      std::vector<Value> heard = news();
      visitor.send("auth", Value::map({{"sid", entry["im"]["sid"]}}));
      visitor.wait(0.5);
      std::ranges::move(news(), std::back_inserter(heard));
      return heard;
    };
    const Value entry = visitor.enter();
    Board stays(visitor, entry);
    // The service lives through the time first, then the board hears what came of it and lets the
    // same time pass on its own clock.
    const auto pass = [&](double seconds) {
      visitor.wait(seconds);
      stays.hear(news());
      stays.wait(seconds);
    };
    // One to ten passes of 1 to 60 seconds, so a history lasts ten minutes at most.
    for (unsigned passes = 1 + dice() % 10; passes > 0; --passes) pass(1 + dice() % 60);
    if (stays.showsLastRound()) continue;  // until the next one, to those who have seen it

    // The staying board catches up with its old entry before the second join. What that join
    // pushes goes to this board alone, as the other one starts from the new record.
    stays.hear(logIn(entry));
    const Value entryNow = visitor.ask("v2/wolf/room/join")["data"];
    stays.hear(news());
    Board comes(visitor, entryNow);
    const std::vector<Value> both = logIn(entryNow);
    // The last login is heard by both, and the same ten seconds pass for both, before they are
    // compared.
    for (Board* board : {&stays, &comes}) board->hear(both), board->wait(10);
    EXPECT_EQ(stays.lookWithoutCards(), comes.lookWithoutCards());
  }
}

// The prefix is empty and the name comes from the room, such as room_1001, because a test's name
// may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, WholeRecord,
                         testing::Values("1001", "1011", "1012", "1014", "1017", "1018", "1019", "1023", "1101", "1105",
                                         "1106", "1107"),
                         [](const auto& test) { return std::string("room_") + test.param; });

}  // namespace
}  // namespace kx::room
