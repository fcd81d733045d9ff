/*
 * Runs a `PagedList` in a table on a simulated phone against a small server, whose people can be
 * removed or added while answers are on their way. `ask` plays the server and notes each index in
 * `asked`, `readOn` plays the reader's finger, and `listed` gives the ids that came out. Tests
 * with their own `mine` replace the server's side to answer late, badly or with nothing. Time
 * passes in `advance`, so the order of changes and advances decides which question sees which
 * people.
 */
#include "foundation/lists/PagedList.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <ranges>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostTableView.h"

namespace kx {
namespace {

constexpr int PageSize = 20;

struct Row {
  explicit Row(HostView& cell) { cell.height(100); }
};

// A list on the screen, and a server with people who have numbers.
class PagedListOnScreen : public testing::Test {
 protected:
  PagedListOnScreen() {
    for (int id = 1; id <= 100; ++id) people.push_back(id);
    table.rows<Row>([this] { return int(list.rows().size()); }, [](Row&, int) {});
    list.showIn(table);
  }
  // It counts rows or pages, and answers as things stand when the question arrives.
  void ask(std::int64_t index, const PagedList::Done& done) {
    asked.push_back(index);
    // Index 2 means row 40 when the server counts pages; when it counts rows, row 40 has index 40.
    const std::size_t start = std::size_t(index) * (countsPages ? PageSize : 1);
    Record rows = Value::list();
    for (std::size_t at = start; at < people.size() && at < start + PageSize; ++at)
      rows.add(Value::map({{"id", people[at]}}));
    // The whole page, a refusal too, is settled now and only handed over later. What a test
    // changes in between shows up in the next question, not in this answer.
    const PagedList::Page page{.ok = !refuses,
                               .rows = rows,
                               .next = index + (countsPages ? 1 : PageSize),
                               .more = start + PageSize < people.size()};
    phone.page().after(answersAfter, life, [done, page] { done(page); });
  }
  std::vector<int> listed() const {
    std::vector<int> ids;
    for (const Value& row : list.rows()) ids.push_back(int(row["id"].num()));
    return ids;
  }
  // Brings the end into sight and then drags upwards by 200, since a list at rest may wait for a
  // touch before it asks on. The second afterwards leaves time for the answer.
  void readOn() {
    table.scrollToEnd();
    phone.turn();
    phone.drag({180, 700}, {180, 500}, 0.1);
    phone.advance(1);
  }

  TestHost phone;
  HostTableView& table = phone.openEmpty().window().add<HostTableView>().fill();
  std::vector<int> people;
  std::vector<std::int64_t> asked;
  bool countsPages = false, refuses = false;
  double answersAfter = 0;
  PagedList list{"id", [this](std::int64_t index, const PagedList::Done& done) { ask(index, done); }, [] {}};
  // Declared after `list` and so destroyed before it: answers that still wait are tied to this,
  // and they refer to the list.
  Lifetime life;
};

TEST_F(PagedListOnScreen, goesOnAfterItsEndWhenItIsLoadedAnew) {
  people.resize(30);
  list.loadFirst();
  phone.advance(0.1);
  readOn();
  EXPECT_TRUE(phone.shows("没有更多了"));
  list.reload();
  phone.advance(0.1);
  // The end was marked after page 20 of 30 people. The reload must lift that mark, or this touch
  // would ask nothing and the last 20 would be missing from `asked`.
  readOn();
  EXPECT_EQ(asked, (std::vector<std::int64_t>{0, 20, 0, 20}));
}

TEST_F(PagedListOnScreen, givesAnImpatientFingerTheFirstAnswer) {
  answersAfter = 2;
  // An answer takes 2 seconds, so the taps at 0.5, 1 and 1.5 fall into the first question and ask
  // nothing. Six taps make two questions.
  for (int tap = 0; tap < 6; ++tap) list.reload(), phone.advance(0.5);
  EXPECT_FALSE(list.rows().empty());
  EXPECT_EQ(asked.size(), 2U) << "one that has come may be asked for again";
  list.restart();
  EXPECT_EQ(asked.size(), 3U) << "another question waits for no answer";
}

// No answer came when he pulled, or at the very first, and then one comes after all.
TEST_F(PagedListOnScreen, isFilledByALateAnswer) {
  std::vector<std::function<void()>> late;
  std::size_t changes = 0;
  bool hasLine = false;
  PagedList mine(
      "id",
      [&](std::int64_t index, const PagedList::Done& done) {
        // Without a line the question fails at once, inside the call, and is kept in `late`. The
        // people are looked up only when it is answered after all.
        if (hasLine) return ask(index, done);
        done({});
        late.emplace_back([this, index, done] { ask(index, done); });
      },
      [&] { ++changes; });
  mine.showIn(table);
  const auto ids = [&] {
    std::vector<int> all;
    for (const Value& row : mine.rows()) all.push_back(int(row["id"].num()));
    return all;
  };
  const auto answerLate = [&] {
    // The kept questions are taken out first, so that the next call doesn't answer them again.
    for (const auto& each : std::exchange(late, {})) each();
    phone.advance(1);
  };
  mine.loadFirst();
  EXPECT_EQ(changes, 1u) << "the page hears at once";
  EXPECT_FALSE(mine.isLoading());
  answerLate();
  EXPECT_EQ(ids().size(), 20u) << "an empty list";

  people.insert(people.begin(), 101);
  mine.reload();
  EXPECT_EQ(ids().front(), 1) << "as it was";
  answerLate();
  EXPECT_EQ(ids(), std::vector<int>(people.begin(), people.begin() + 20)) << "a pulled one";

  mine.loadMore();
  EXPECT_FALSE(mine.isLoading()) << "the next page can be asked for";
  mine.loadMore();
  hasLine = true;
  // Two answers for index 20 arrive. The first moves the list on to 40, so the second no longer
  // begins where the list goes on and is dropped.
  answerLate();
  EXPECT_EQ(ids().size(), 40u) << "nobody twice";

  people.insert(people.begin(), 102);
  hasLine = false;
  mine.reload();
  hasLine = true;
  mine.loadMore();
  phone.advance(1);
  // The late first page finds a reader with several pages, up to 60. It must not cut him back to
  // 20 rows, so pages 20 and 40 are asked for anew before all are replaced.
  answerLate();
  EXPECT_GE(ids().size(), 60u) << "he has read on";
  EXPECT_TRUE(std::ranges::equal(ids(), people | std::views::take(ids().size())));
}

// He has read three pages, and comes back.
TEST_F(PagedListOnScreen, keepsItsReadersPlaceWhenItIsRenewed) {
  list.loadFirst();
  phone.advance(0.1);
  readOn();
  readOn();
  phone.advance(2);  // until the list rests
  const double place = table.offset();
  const auto first = [this](std::size_t count) {
    return std::vector<int>(people.begin(), people.begin() + std::ptrdiff_t(count));
  };
  answersAfter = 1;
  asked.clear();
  people.insert(people.begin(), 101);
  list.renew();
  // The answers come after 1, 2 and 3 seconds, one question after the other. At 2.5 two pages are
  // in, yet nothing may show.
  phone.advance(2.5);
  EXPECT_EQ(listed().front(), 1) << "all rows change at once";
  phone.advance(1);
  EXPECT_EQ(listed(), first(60));
  EXPECT_EQ(table.offset(), place);
  EXPECT_EQ(asked, (std::vector<std::int64_t>{0, 20, 40}));

  people.insert(people.begin(), 102);
  list.renew();
  phone.advance(1.5);
  // Page 20 was asked for after 1 second and is still granted; the question for 40, after 2
  // seconds, meets the refusal. The pages gathered until then are thrown away and the old rows
  // stay.
  refuses = true;
  phone.advance(2);
  EXPECT_EQ(listed().front(), 101) << "the second page was refused";
  refuses = false;
  list.renew();
  phone.advance(1.5);
  // The server must forget 50 before the list does, because `remove` asks anew at once while first
  // pages are on their way, and that answer is settled with the question.
  std::erase(people, 50);
  list.remove(std::string("50"));
  phone.advance(4);
  EXPECT_EQ(listed(), first(60)) << "and nobody comes back who has gone meanwhile";
  EXPECT_EQ(table.offset(), place);
}

// Nobody touches the list, whose end is in sight, and the server says each time that there is more.
TEST_F(PagedListOnScreen, asksNoServerWithoutEnd) {
  struct Case {
    const char* name;
    PagedList::Page next;
    std::size_t most;
  };
  const Value known = Value::list({Value::map({{"id", 1}})}), none = Value::list();
  const Case cases[] = {{"that refuses", {.ok = false}, 2},
                        {"that doesn't say from where", {.ok = true, .rows = known, .next = 0, .more = true}, 2},
                        {"that goes on with nothing", {.ok = true, .rows = none, .next = 500, .more = true}, 2}};
  for (const Case& each : cases) {
    for (const bool beginsEmpty : {false, true}) {
      std::size_t count = 0;
      PagedList mine(
          "id",
          [&](std::int64_t, const PagedList::Done& done) {
            const PagedList::Page first{.ok = true, .rows = beginsEmpty ? none : known, .next = 20, .more = true};
            done(count++ == 0 ? first : each.next);
          },
          [] {});
      HostTableView& shown = phone.openEmpty().window().add<HostTableView>().fill();
      shown.rows<Row>([&] { return int(mine.rows().size()); }, [](Row&, int) {});
      mine.showIn(shown);
      mine.loadFirst();
      phone.advance(5);
      // Two questions are the first page and one more, as the end is in sight. A list that begins
      // empty may look once further, for which `beginsEmpty` counts as 1.
      EXPECT_LE(count, each.most + beginsEmpty) << each.name;
      EXPECT_LE(mine.rows().size(), 1u) << each.name;
    }
  }
}

TEST_F(PagedListOnScreen, looksFurtherWhileNobodyIsListed) {
  bool isFirst = true;
  std::vector<bool> wasEmpty;
  PagedList mine(
      "id",
      [&](std::int64_t, const PagedList::Done& done) {
        const Value rows = std::exchange(isFirst, false) ? Value::list() : Value::list({Value::map({{"id", 7}})});
        phone.page().after(0.5, life, [=] { done({.ok = true, .rows = rows, .next = 20, .more = rows.empty()}); });
      },
      [&] { wasEmpty.push_back(mine.isEmpty()); });
  mine.loadFirst();
  phone.advance(2);
  EXPECT_EQ(mine.rows().size(), 1u);
  // At the first answer there are no rows, but the next question is out already, so `isEmpty` is
  // false. This holds only because `answered` asks on before it calls `changed`.
  EXPECT_EQ(wasEmpty, (std::vector<bool>{false, false})) << "nobody is told that there is nobody";
}

// People go while others are on their way, at random. In the end everybody is listed who is there, once.
TEST_F(PagedListOnScreen, leavesNobodyOut) {
  for (unsigned seed = 0; seed < 40; ++seed) {
    std::mt19937 random(seed);
    const auto chance = [&random](int one) { return int(random() % unsigned(one)) == 0; };
    people.clear();
    for (int id = 1; id <= 90; ++id) people.push_back(id);
    countsPages = chance(2);
    answersAfter = chance(2) ? 0 : 0.8;
    list.reload();
    phone.advance(1);
    // Only `readOn` lets time pass in these steps, so several removals and reloads can fall
    // between a question and its answer. The seed alone decides the course, so a seed that fails
    // can be run again.
    for (int step = 0; step < 40; ++step) {
      refuses = chance(5);
      if (const auto ids = listed(); !ids.empty() && !chance(3)) {
        const int gone = ids[random() % ids.size()];
        std::erase(people, gone);
        list.remove(std::to_string(gone));
      }
      if (chance(12)) chance(2) ? list.reload() : list.renew();
      if (chance(4)) readOn();
    }
    refuses = false;
    // Twelve touches could bring 240 rows, far more than the 90 people, which leaves room for
    // pages that come twice.
    for (int page = 0; page < 12; ++page) readOn();
    std::vector<int> ids = listed();
    // Sorted, the ids must equal the people exactly: somebody left out, listed twice or come back
    // makes them differ.
    std::ranges::sort(ids);
    EXPECT_EQ(ids, people) << seed;
  }
}

// It is loaded anew while the next page is on its way, which would leave out everybody between the two.
TEST_F(PagedListOnScreen, dropsAPageOfRowsThatHaveGone) {
  answersAfter = 2;
  list.loadFirst();
  for (int page = 0; page < 5; ++page) phone.advance(1), readOn();
  // The list isn't told of these 30. Rows asked for before the reload would leave a gap after the
  // new first page, so what is listed must be an unbroken beginning of `people`.
  people.erase(people.begin(), people.begin() + 30);
  list.reload();
  phone.advance(3);
  const std::vector<int> ids = listed();
  EXPECT_TRUE(std::equal(ids.begin(), ids.end(), people.begin())) << ids.size();
}

}  // namespace
}  // namespace kx
