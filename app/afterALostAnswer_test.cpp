#include <gtest/gtest.h>

#include <functional>

#include "app/TwoPhones.h"
#include "app/tapNext.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/Stories.h"

// Two phones tap the same thing, each with a service of its own that does what it is asked. The first one hears no
// answer for a moment. Some seconds later, back on the page, both must show the same. They tap all that a page shows,
// so a new page needs no word here.
//
// Each run takes a quarter of all taps, always the same one. --gtest_shuffle --gtest_random_seed=1 takes another, and
// all of them with --gtest_repeat=4. With --gtest_also_run_disabled_tests they also look at what opens, and go on from
// there, for some minutes.
namespace kx {
namespace {

constexpr Exception Exceptions[] = {
    {" at 35,760.5", "what to write below a post, each time another hint"},
    {" at 35,479.5", "the same, above the keyboard"},
    {"·他", "what is said of people, each time something else"},
    {"匿名用户来了", "that he is there, which he can't read before he has come in"},
    {"·她", "what is said of people, each time something else"},
    {"点关注，不迷路", "a tip for who has been there for a while"},
    {"/photo.png", "each phone has files of its own"},
};

// Without these answers a page may show something else.
constexpr Exception Unheard[] = {
    {"v2/wolf/game/retry", "he is told, and the door closes"},
    {"v3/wolf/nobility/worldBarrageCheck", "he is told, and taps again: words to the world cost coins"},
    {"v2/wolf/share/queryUserKickStatus", "he is told, and taps again: nothing has been paid yet"},
    {"v3/wolf/broadcast/getBroadcastMessageList", "who asks later reads newer calls"},
    {"参与狼族战", "who asks twice for the same rooms is invited to a battle"},
    {"\"0:0", "the last seconds of a countdown"},
    {"v2/wolf/room/noticeRoom", "he is told, and taps again: no request says whether he follows the room"},
    {"v4/nimbus/comment/like", "he is told, and taps again: no request says whether he likes a comment"},
    {"v2/wolf/friend/call", "he is told, and taps again: no request says whether he has called"},
    {"v2/wolf/room/hasPwd", "he is told, and the door closes"},
    {"v2/wolf/cabin/join", "he is told, and the door closes"},
    {"v2/wolf/room/currentInfo", "he is told, and the door closes"},
    {"v4/nimbus/intimacy/remark", "what he has written stays open until the service has it"},
    {"v4/nimbus/notify/lists", "notices that come once more are no longer new"},
    {"v4/nimbus/radio/room/vote", "the card stays open, and says where to look"},
};

// Without these, what opens behind a button may show something else.
constexpr Exception UnheardBehind[] = {
    {"v4/nimbus/comment/second", "the way to further replies is there again"},
    {"v4/nimbus/feed/answerLists", "the answers stay in their order"},
    {"v4/nimbus/feed/check", "what he has written stays open until the service has it"},
    {"v4/nimbus/feed/emotionContent", "he begins without the service's few words"},
    {"v4/nimbus/feed/newest", "the wave of the day comes over a page that offers to load again"},
    {"v4/nimbus/register/indexV2", "he is still asked whether he joins"},
};

bool isIn(std::string_view text, std::span<const Exception> exceptions) {
  return std::ranges::any_of(exceptions, [text](const Exception& each) { return text.find(each.part) != text.npos; });
}

using Way = std::vector<std::string>;  // what he taps, one after the other
constexpr std::string_view Back = "back";

std::string tell(const Way& way) {
  std::string all;
  for (const std::string& step : way) all += (all.empty() ? "" : ", ") + step;
  return all;
}

class AfterALostAnswer : public testing::TestWithParam<Opening> {
 protected:
  static void take(Phone& phone, const std::string& step) { step == Back ? phone.closeCards() : phone.tap(step); }
  static void open(Phone& phone, std::span<const std::string> way) {
    phone.host.open(GetParam().script, GetParam().params.copy());
    phone.host.advance(3);
    for (const std::string& step : way) take(phone, step), phone.host.advance(1.5);
  }

  // All ways that go on from there, also below the cards with which a page begins.
  static std::vector<Way> waysFrom(const Way& way, std::set<std::string>& known) {
    std::vector<Way> all;
    Phone phone;
    open(phone, way);
    if (!phone.isOpen()) return all;
    while (const auto next = findNext(phone.host, known)) {
      if (!isIn(*next, Exceptions)) all.emplace_back(way).push_back(*next);
    }
    if (way.empty() && phone.isCovered()) {
      std::set<std::string> below;
      std::ranges::move(waysFrom({std::string(Back)}, below), std::back_inserter(all));
      known.merge(below);
    }
    return all;
  }
  static bool isInThisRun(const Way& way) {
    constexpr unsigned Parts = 4;
    return std::hash<std::string>()(GetParam().name + tell(way)) % Parts == unsigned(chosenSeed()) % Parts;
  }

  static void go(Phone& phone, const Way& way, bool losesAnswers) {
    open(phone, std::span(way).first(way.size() - 1));
    phone.line.losesAnswers = losesAnswers;
    take(phone, way.back());
    phone.host.advance(0.7);
    phone.line.losesAnswers = false;
  }

  // The first difference that stays.
  static std::string look(TwoPhones& phones) {
    std::string difference;
    for (Phone* phone : phones.both) phone->sees = {};
    for (int looks = 14; looks > 0; --looks) {
      phones.look();
      for (Phone* phone : phones.both) phone->sees.add("coins ", Value(phone->host.host.user.balance.left()).text());
      difference = phones.difference(Exceptions);
      if (difference.empty()) break;
      phones.wait(1.5);
      if (!areTogether(phones)) phones.closeCards();  // some come by themselves
    }
    return difference;
  }

  // Whether both have opened something, or neither.
  static bool areTogether(const TwoPhones& phones) {
    const auto placeOf = [](const Phone& phone) {
      return std::pair(phone.host.host.navigator.pages().size(), phone.isCovered());
    };
    return phones.his.isOpen() && placeOf(phones.his) == placeOf(phones.next);
  }

  static std::string compare(const Way& way, bool looksBehind) {
    Phone his;
    go(his, way, true);
    if (his.line.lost.empty()) return "";
    TwoPhones phones(his, [&way](Phone& next) { go(next, way, false); });
    phones.wait(20);
    if (looksBehind && areTogether(phones)) {
      his.loadAgain();
      if (const std::string wrong = look(phones); !wrong.empty()) return withLost(wrong, his);
    }
    for (Phone* phone : phones.both) phone->closePagesAbove();
    phones.closeCards();
    his.loadAgain();
    phones.wait(2);
    phones.closeCards();
    if (his.isOpen() != phones.next.isOpen()) return withLost("one of them is elsewhere", his);
    return his.isOpen() ? withLost(look(phones), his) : "";
  }
  // What is wrong without the same answers is told once.
  void expectTheSame(const Way& way, bool looksBehind = false) {
    const std::string wrong = compare(way, looksBehind);
    if (looksBehind && isIn(wrong, UnheardBehind)) return;
    if (wrong.empty() || isIn(wrong, Unheard) || !m_told.insert(wrong.substr(wrong.rfind("without"))).second) return;
    ADD_FAILURE() << "after " << tell(way) << ", " << wrong;
  }

 private:
  std::set<std::string> m_told;
};

TEST_P(AfterALostAnswer, showsHowThingsStand) {
  std::set<std::string> known;
  for (const Way& way : waysFrom({}, known)) {
    if (isInThisRun(way)) expectTheSame(way);
  }
}

TEST_P(AfterALostAnswer, DISABLED_showsItBehindEachButton) {
  std::set<std::string> known;
  for (const Way& way : waysFrom({}, known)) {
    expectTheSame(way, true);
    for (const Way& further : waysFrom(way, known)) expectTheSame(further, true);
  }
}

INSTANTIATE_TEST_SUITE_P(, AfterALostAnswer, testing::ValuesIn(openings()),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
