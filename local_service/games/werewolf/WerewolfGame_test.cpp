/*
 * Plays whole werewolf games from a seed and checks what the server tells the person, with the
 * Loop moved on by hand. An Evening owns the loop, the room and the game; everything the room
 * pushes comes back through hear(), which keeps the latest stage and sets off random taps.
 * compare() sees each push before that stage is replaced, so words and deeds are judged by the
 * stage they fell in. Its rules are checked while a game runs, and the counters left in the
 * Evening are weighed by the tests afterwards. One Evening can play several games, which is how
 * the tests see what carries over between them.
 */
#include "local_service/games/werewolf/WerewolfGame.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <random>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/core/readData.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;

constexpr const char* Person = "10001";

Record load(const std::string& file) { return readData("local_service/data/" + file + ".json"); }

Value everybody() {
  Record people = Value::map({{Person, Value::map({{"kanuid", Person}, {"name", "星星"}})}});
  for (const Value& each : load("people").items()) people.set(each["kanuid"].text(), each);
  return people;
}

// A table at which the person taps at random, whether he is asked or not.
class Evening {
 public:
  // The game's constructor takes the room, so the room learns of its game afterwards, in the body.
  // The fields hear() uses are declared before m_room and so exist before the room can push
  // anything.
  Evening(const Value& room, const Value& games, const Value& people, unsigned seed)
      : m_seed(seed),
        m_random(seed),
        m_room(room, rulesOf(room, games)["seats"], people, m_bonds, [this](const Value& push) { hear(push); }),
        m_voices(m_loop, m_room),
        m_game(std::make_shared<WerewolfGame>(
            SeatedGame::Place{m_loop, m_room, m_voices, [people] { return people; }, Person, int(seed)},
            rolesOf(room, games), games["werewolf_speeches"])) {
    m_room.game = m_game;
    m_room.enter(people[Person]);
    m_game->gather();
  }

  // True if a GameOver was heard within 120 minutes of loop time. The loop runs in steps of 60
  // seconds, so it may go on for a while after the end.
  bool play() {
    const SeatPlace any{m_room.seats().gameFlag(), 0};  // once the others have played, if he was late
    while (!m_room.seats().placeOf(Person) && !m_room.sit(Person, any)) m_loop.runUntil(m_loop.now() + 1);
    // Looked up for each game, as he may have got another seat than before.
    m_seat = m_room.seats().placeOf(Person)->seat;
    m_game->setReady(Person, true);
    m_isOver = false;
    // Seeds 0, 8, 16 and so on let him leave within the first ten minutes. The timer just sets a
    // flag; hear() makes him stand at the next stage that is not GameOver.
    if (m_seed % 8 == 0) m_loop.after(random(600), m_life, [this] { m_leaves = true; });
    for (int minute = 0; minute < 120 && !m_isOver; ++minute) m_loop.runUntil(m_loop.now() + 60);
    return m_isOver;
  }

  std::set<std::string> done;            // what was taken from him: stage and kind
  std::map<std::string, int> speeches;   // how often each was heard, whomever it named
  int votes = 0, draws = 0, agreed = 0;  // in which all others voted for the same
  int promised = 0, kept = 0;            // votes of those who had named somebody
  int shots = 0, hunts = 0;              // of others as hunters, and of his with the pack
  int bearsWords = 0;                    // after she has roared
  std::vector<int> plates;               // how many he had in each game to take the first role with
  int prolonged = 0;                     // speeches of his, with a card
  int thrownOut = 0;                     // from this seat, once the first has the word; below 0: nobody is

 private:
  enum : int { StageChanged = 10000, Acted = 10002, WolvesAgreed = 10004, VoteCounted = 10006, Log = 10008 };
  // The numbers must match WerewolfGame::Phase, which is private there. CampaignSpeak follows 11
  // and so is 12.
  enum : int {
    StartGame = 1,
    RobRole = 2,
    Night = 4,
    Skill = 5,
    Day = 6,
    Speak = 8,
    Note = 9,
    LastWords = 10,
    ConfirmCampaign = 11,
    CampaignSpeak,
    TransferBadge = 14,
    GameOver = 100
  };
  // Two kinds of number share this list: Wolf, Hunter and Bear are compared with roles, the others
  // with `operate`. That is why Bear and Stand can both be 8.
  enum : int { Wolf = 1, Roars = 3, Hunter = 4, Bear = 8, Explode = 5, Withdraw = 6, PassBadge = 7, Stand = 8 };

  static Value rulesOf(const Value& room, const Value& games) { return games[room["info"]["model_type"].text()]; }
  static Value rolesOf(const Value& room, const Value& games) {
    const Value own = room["rules"]["roles"];
    return own ? own : rulesOf(room, games)["roles"];
  }
  // From 0 to count - 1; count must be above 0. A plain remainder of mt19937 gives the same row
  // for a seed with any standard library, which the distributions do not promise.
  int random(int count) { return int(m_random() % unsigned(count)); }
  // Seats count from 1, the list from 0. It shows him as the last stage told him, so a death since
  // then is not seen yet.
  Value own() const { return m_stage["seatInfos"][m_seat - 1]; }
  bool isDead() const { return own()["dieType"].num() > 0; }
  int stage() const { return int(m_stage["phaseType"].whole()); }

  // compare() has to run first: m_stage is still the stage before this push there, and is replaced
  // further down.
  void hear(const Value& push) {
    compare(push);
    if (push["_"].text() == "msg" && stage() == Speak) {
      std::string words = push["text"].text();
      // Digits go, so that the same sentence about seat 3 and about seat 12 counts as one heard
      // twice.
      std::erase_if(words, [](char c) { return c >= '0' && c <= '9'; });
      ++speeches[words];
    }
    if (push["eventid"].whole() == VoteCounted) count(push);
    if (push["eventid"].whole() == Acted && sameId(push["kanuid"], Person)) {
      done.insert(std::to_string(stage()) + "/" + push["operate"].text() + (push["seatId"].num() ? "" : " nobody"));
      EXPECT_TRUE(!isDead() || stage() == Skill || stage() == LastWords || stage() == TransferBadge) << stage();
    }
    if (push["eventid"].whole() != StageChanged) return;
    m_stage = push;
    m_isOver |= stage() == GameOver;  // the next one may begin at once
    if (stage() == GameOver) return;
    if (std::exchange(m_leaves, false)) m_room.stand(Person);  // his seat is kept to the end
    if (isDead()) {
      // The dead may be offered a skill just as hunter, and have the word just for their last
      // words.
      EXPECT_TRUE(push["canReleaseSkill"].num() == 0 || push["skillRoles"][0].whole() == Hunter);
      EXPECT_TRUE(push["speakSeatId"].num() != m_seat || stage() == LastWords);
      EXPECT_GE(own()["campaignState"].num(), 0);
    }
    if (stage() == Speak && thrownOut < 0) {
      // The next seat round a table of six: 3 gives 4, and 6 gives 1, so never his own. The value
      // is now above 0, which keeps this from happening again.
      thrownOut = m_seat % 6 + 1;
      m_room.throwOut(m_room.seats().at({m_room.seats().gameFlag(), thrownOut})["kanuid"].text());
    }
    // The order matters: prolong() spends a card, so it is called just when the word is his. The
    // second call must fail even though it offers no card.
    if (stage() == Speak && push["speakSeatId"].num() == m_seat && m_game->prolong(true)) {
      ++prolonged;
      EXPECT_FALSE(m_game->prolong(false)) << "once";
    }
    // These are not called off when the stage changes, so a tap may land in a later one; tap()
    // goes by the stage it finds.
    for (int i = 0; i < 6; ++i) m_loop.after(random(20), m_life, [this] { tap(); });
  }

  // Whether people do what they have said, and say what is so.
  void compare(const Value& push) {
    const int event = int(push["eventid"].whole());
    const bool isSpeech = stage() == Speak || stage() == CampaignSpeak || stage() == LastWords;
    if (push["_"].text() == "msg" && isSpeech) hearWords(push["kanuid"].text(), push["text"].text());
    if (event == VoteCounted) m_lastVote = int(m_stage["day"].whole());
    if (event == StageChanged) beginStage(int(push["phaseType"].whole()));
    if (event == StageChanged && push["phaseType"].whole() == Day)
      m_mornings.emplace_back(m_bearRoared, push["seatInfos"]);
    // The mornings wait until now because the roles are read from this last push, while who lived
    // is read from each morning's own.
    if (event == StageChanged && push["phaseType"].whole() == GameOver) checkBear(push["seatInfos"]);
    if (event == Acted && stage() == Skill) seeDeed(push);
    if (event == Acted && push["operaterRole"].whole() == Bear) m_bearRoared = push["operate"].whole() == Roars;
    // m_wanted goes back to 0 with each stage, so his choice and the agreement must fall in the
    // same one.
    if (event == WolvesAgreed && m_wanted > 0) {
      EXPECT_GT(push["seat"].num(), 0) << "the pack goes with one of its own";
      ++hunts;
    }
    if (event == Log) readReport(push["logs"]);
    // `mvp` is a seat, counted from 1. Nobody may have a higher score than he has.
    for (const Value& each : push["scores"].items())
      EXPECT_LE(each["score"].num(), push["scores"][int(push["mvp"].whole()) - 1]["score"].num());
    if (event == StageChanged && push["phaseType"].whole() == RobRole)
      plates.push_back(int(push["robRoles"][0]["boardNum"].whole()));
  }

  void hearWords(const std::string& user, const std::string& words) {
    const std::size_t end = words.find("号");
    // Takes the digits right before the first 号. In UTF-8, "我投12号" has it at byte 8 and the last
    // other byte at 5, so begin is 6 and the number 12. With digits from the very start, npos + 1
    // wraps to 0; with none, begin is not below end and nothing is noted.
    const std::size_t begin = end == words.npos ? 0 : words.find_last_not_of("0123456789", end - 1) + 1;
    // The first lasts for the game and is what a hunter's shot is held to; the second lasts until
    // the next count of votes.
    if (end != words.npos && begin < end)
      m_named[user] = m_namedToday[user] = std::stoi(words.substr(begin, end - begin));
    m_lastWords = words;
    const bool isBear = words.find("是熊") != words.npos || words.find("熊在这里") != words.npos;
    EXPECT_TRUE(!isBear || m_bearRoared) << words;
    EXPECT_TRUE(!m_bearRoared || words.find("没什么信息") == words.npos) << words;
    bearsWords += isBear;
    // Whoever speaks of yesterday needs the last vote to be of the day before: after a vote on day
    // 2 this holds on day 3, but not on day 4 if day 3 had none.
    EXPECT_TRUE(words.find("昨天") == words.npos || m_lastVote == m_stage["day"].num() - 1) << words;
  }

  // She roars when one of the nearest who live in the morning is a wolf.
  void checkBear(const Value& players) {
    const int count = players.size();
    int bear = 0;
    while (bear < count && players[bear]["role"].whole() != Bear) ++bear;
    // Taking the list away leaves it empty for the next game. Mornings without a living bear are
    // passed over.
    for (const auto& [roared, morning] : std::exchange(m_mornings, {})) {
      if (bear == count || morning[bear]["dieType"].num() > 0) continue;
      bool hasWolf = false;
      // A step of count - 1 goes one seat back: with 6 seats and the bear at 0, it looks at 5,
      // then at 4 if 5 is dead. The search ends at the bear herself at the latest, since she
      // lives.
      for (const int step : {1, count - 1}) {
        int other = (bear + step) % count;
        while (morning[other]["dieType"].num() > 0) other = (other + step) % count;
        hasWolf |= players[other]["role"].whole() == Wolf;
      }
      EXPECT_EQ(roared, hasWolf);
    }
  }

  void beginStage(int next) {
    m_wanted = 0;
    if (next == Night) m_bearRoared = false;
    if (next == StartGame) m_named.clear(), m_lastVote = 0;
    if (next == Note) {
      EXPECT_EQ(m_lastWords.find("先听"), m_lastWords.npos) << "nobody speaks after him";
    }
  }

  void seeDeed(const Value& deed) {
    const int seat = int(deed["seatId"].whole());
    const std::string user = deed["kanuid"].text();
    if (user == Person) m_wanted = seat;
    if (user == Person || deed["operaterRole"].whole() != Hunter) return;
    // 0 if he has named nobody, and then any shot will do; the test for that also keeps the index
    // below from becoming -1. Otherwise he must hit whom he named last, unless that one was
    // already dead when the stage began.
    const int named = m_named[user];
    EXPECT_TRUE(!named || named == seat || m_stage["seatInfos"][named - 1]["dieType"].num() > 0);
    ++shots;
  }

  // All who are dead, and nobody else.
  void readReport(const Value& entries) {
    // Died lists any number of seats; of the other three, the first parameter is the one who died.
    // The result is held against m_stage, so the last deaths must have been told by then.
    constexpr int Shot = 5, Died = 103, PutOut = 104, Exploded = 106;
    std::set<int> told;
    for (const Value& entry : entries.items()) {
      const int type = int(entry["type"].whole());
      const Value params = entry["params"];
      if (type == Shot || type == PutOut || type == Exploded) told.insert(int(params[0].whole()));
      for (int i = 0; type == Died && i < params.size(); ++i) told.insert(int(params[i].whole()));
    }
    for (const Value& player : m_stage["seatInfos"].items())
      EXPECT_EQ(told.contains(int(player["seatId"].whole())), player["dieType"].num() > 0) << player["seatId"].text();
  }

  void count(const Value& push) {
    std::set<std::string> chosen;
    for (const Value& vote : push["voteResult"].items()) {
      EXPECT_TRUE(thrownOut <= 0 || vote["kid"].num() != thrownOut) << "he has gone";
      // The person taps at random, so his vote says nothing about whether the others think alike.
      if (vote["kid"].num() != m_seat) chosen.insert(vote["vid"].text());
      const std::string voter =
          m_room.seats().at({m_room.seats().gameFlag(), int(vote["kid"].whole())})["kanuid"].text();
      // A vote replaces what was said, for the hunter's shot later on. The promise is kept apart
      // in m_namedToday and is still compared with this vote below.
      if (vote["vid"].num() > 0) m_named[voter] = int(vote["vid"].whole());
      const auto named = m_namedToday.find(voter);
      if (named == m_namedToday.end()) continue;
      ++promised;
      kept += vote["vid"].whole() == named->second;
    }
    // Names given before one vote must not be held against the next, which may come on the same
    // day.
    m_namedToday.clear();
    ++votes;
    draws += push["voteKillId"].num() == 0;
    // In a vote of four or fewer, agreement may well be chance, so it is not counted.
    agreed += push["voteResult"].size() > 4 && chosen.size() == 1;
  }

  void tap() {
    // The seed fixes the role: 9 gives 1, the wolf, and 1 gives 2.
    if (stage() == RobRole) m_game->takeRole(1 + int(m_seed % 9));
    const int likely = stage() == ConfirmCampaign ? Stand : stage() == TransferBadge ? PassBadge : random(9);
    // One tap in four gives 0 instead, so that he also declines or asks for nothing.
    const int operate = random(4) ? likely : 0;
    // Just seeds that divide by 4 may do these, so that most games are not cut short or left by
    // him.
    if ((operate == Explode || operate == Withdraw) && m_seed % 4) return;
    // Seats go from 0 to 13, so some taps name nobody or a seat that a table of twelve does not
    // have.
    m_game->heard(Value::map({{"seatId", random(3) ? random(14) : 0}, {"operate", operate}}));
  }

  const unsigned m_seed;
  std::mt19937 m_random;
  Loop m_loop;
  Value m_stage;
  int m_seat = 0;
  bool m_isOver = false, m_leaves = false, m_bearRoared = false;
  std::map<std::string, int> m_named, m_namedToday;  // by whom
  std::vector<std::pair<bool, Value>> m_mornings;    // whether the bear had roared, and who lived
  std::string m_lastWords;
  int m_lastVote = 0;  // its day
  int m_wanted = 0;    // dead, by him
  Bonds m_bonds{Value(), Value(), Person, [] { return 0; }};
  Room m_room;
  Voices m_voices;
  std::shared_ptr<WerewolfGame> m_game;
  // Declared last and so destroyed first, before the room and the game that the timers given to it
  // reach through `this`.
  Lifetime m_life;
};

TEST(WerewolfGame, endsHoweverSomebodyPlays) {
  const Value games = load("games");
  const Value people = everybody();
  const Value rooms[] = {load("rooms/1101_werewolf_6"), load("rooms/1102_werewolf_6_advanced"),
                         load("rooms/1103_werewolf_10"), load("rooms/1104_werewolf_12")};
  std::set<std::string> done;
  int shots = 0, hunts = 0, bearsWords = 0;
  for (unsigned seed = 0; seed < 160; ++seed) {
    SCOPED_TRACE(seed);
    // Of seven seeds, three go to the first three rooms, one each, and four to the last.
    const Value& room = rooms[seed % 7 < 3 ? seed % 7 : 3];
    Evening evening(room, games, people, seed);
    // The second game runs on the same objects, so anything left over from the first would show.
    // It is not tried if the first does not end.
    EXPECT_TRUE(evening.play() && evening.play());
    done.merge(evening.done);
    shots += evening.shots, hunts += evening.hunts, bearsWords += evening.bearsWords;
  }
  // The checks on bears, hunters and the pack pass silently when nothing of the kind happens;
  // these counts prove that they had something to judge.
  EXPECT_GT(bearsWords, 10);
  EXPECT_TRUE(shots > 30 && hunts > 30) << shots << " " << hunts;
  // He has used potions, stood for sheriff, withdrawn, exploded, and handed on his badge or torn it.
  EXPECT_THAT(done, IsSupersetOf({"5/1", "5/2", "11/8", "12/6", "12/5", "8/5", "14/7", "14/7 nobody"}));
}

TEST(WerewolfGame, votesSomebodyOutOnMostDays) {
  const Value games = load("games"), people = everybody();
  for (const char* const file : {"rooms/1101_werewolf_6", "rooms/1103_werewolf_10", "rooms/1104_werewolf_12"}) {
    const Value room = load(file);
    int votes = 0, draws = 0, agreed = 0, promised = 0, kept = 0;
    for (unsigned seed = 1; seed < 60; ++seed) {
      Evening evening(room, games, people, seed);
      ASSERT_TRUE(evening.play());
      votes += evening.votes, draws += evening.draws, agreed += evening.agreed;
      promised += evening.promised, kept += evening.kept;
    }
    // Fewer than a quarter may be draws, fewer than a sixth unanimous, and more than 80 of 100
    // promises must be kept. All three are strict, so a run without votes fails too.
    EXPECT_LT(draws * 4, votes) << file;
    EXPECT_LT(agreed * 6, votes) << file << ": they have minds of their own";
    EXPECT_GT(kept * 10, promised * 8) << file << ": " << kept << " of " << promised;
  }
}

TEST(WerewolfGame, takesAPlateForARoleUntilThereIsNone) {
  constexpr unsigned TakesWolf = 9;
  Evening evening(load("rooms/1101_werewolf_6"), load("games"), everybody(), TakesWolf);
  // One Evening for all three, since the plates belong to its game. Several taps may ask for the
  // role in one stage, yet the count falls by one a game.
  for (int game = 0; game < 3; ++game) ASSERT_TRUE(evening.play());
  EXPECT_THAT(evening.plates, ElementsAre(2, 1, 0));
}

TEST(WerewolfGame, goesOnWithoutWhoeverWasThrownOut) {
  const Value games = load("games"), room = load("rooms/1101_werewolf_6"), people = everybody();
  for (unsigned seed = 1; seed < 20; ++seed) {
    SCOPED_TRACE(seed);
    Evening evening(room, games, people, seed);
    // Below 0 asks hear() to throw somebody out; a seat number afterwards proves that it came to
    // that.
    evening.thrownOut = -1;
    EXPECT_TRUE(evening.play());
    EXPECT_GT(evening.thrownOut, 0);
  }
}

TEST(WerewolfGame, usesUpTheCardsThatProlongASpeech) {
  Evening evening(load("rooms/1101_werewolf_6"), load("games"), everybody(), 1);
  // Six games offer more speeches than he has cards: once both are spent, prolong(true) must
  // refuse for the rest of the evening.
  for (int game = 0; game < 6; ++game) ASSERT_TRUE(evening.play());
  EXPECT_EQ(evening.prolonged, 2);
}

TEST(WerewolfGame, hearsNoSpeechTwice) {
  const Value games = load("games"), room = load("rooms/1104_werewolf_12");
  const Value people = everybody();
  for (unsigned seed = 1; seed < 8; ++seed) {
    // One game for each Evening, as `speeches` is not cleared between games and a sentence may
    // return in the next one.
    Evening evening(room, games, people, seed);
    ASSERT_TRUE(evening.play());
    EXPECT_GT(evening.speeches.size(), 10u);
    for (const auto& [words, times] : evening.speeches) EXPECT_EQ(times, 1) << seed << ": " << words;
  }
}

}  // namespace
}  // namespace kx::service
