/*
 * Pins down what users of Cell and Binder rely on: which writes are told, in which order, and what
 * happens when callbacks write, throw or end their own binder. Most tests collect the calls in a
 * log or counter, so that both number and order are checked.
 */
#include "foundation/reactive/Cell.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace kx {
namespace {

struct Top {
  Cell<int> online{1};
  Cell<std::string> name{std::string("a")};
};

TEST(Cells, tellWatchersOfWhatTheyReadAndOfNothingElse) {
  Cell<std::shared_ptr<Top>> data{std::make_shared<Top>()};
  std::string log;
  Binder binder;
  binder.watch([&] { return data()->online(); },
               [&](int now, int before) { log += std::to_string(before) + ">" + std::to_string(now) + " "; });
  // Neither write is told: the first is equal to the old value, and the getter never reads name.
  data()->online = 1;
  data()->name = "b";
  data()->online = 2;
  auto next = std::make_shared<Top>();
  // Nobody reads next yet, so this is silent; storing it in data makes the getter run again and
  // follow its online from then on.
  next->online = 5;
  data = next;
  next->online = 6;
  EXPECT_EQ(log, "1>2 2>5 5>6 ");
  binder.clear();
  next->online = 7;
  EXPECT_EQ(log, "1>2 2>5 5>6 ");
}

TEST(Cells, aRecordIsToldOfAtEachWakeButNotWhenItIsTheSame) {
  Record ranks = Value::list({1});
  Cell<Value> cell{ranks};
  int told = 0;
  Binder binder;
  binder.watch([&] { return cell(); }, [&] { ++told; }, Binder::AtOnceToo);
  EXPECT_EQ(told, 1);
  cell = ranks;
  EXPECT_EQ(told, 1);
  // The record changes inside without the cell noticing, so touch() has to wake the watchers.
  ranks.add(2);
  cell.touch();
  EXPECT_EQ(told, 2);
  // Another record with the same contents still counts as a change.
  cell = Value::list({1, 2});
  EXPECT_EQ(told, 3);
}

TEST(Cells, theFirstCallMayWriteWhatItWatches) {
  Cell<int> cell{1};
  std::string log;
  Binder binder;
  // The first call comes from watch() itself, outside a flush. Its write of 2 starts one, and the
  // write of 3 joins that.
  binder.watch([&] { return cell(); },
               [&](int now) {
                 log += std::to_string(now) + " ";
                 if (now < 3) cell = now + 1;
               },
               Binder::AtOnceToo);
  EXPECT_EQ(log, "1 2 3 ");
}

TEST(Cells, olderWatchersRunFirstAndWritesOfCallbacksJoinTheSameUpdate) {
  Cell<int> a, b;
  std::string log;
  Binder binder;
  binder.watch([&] { return b(); }, [&] { log += "b"; });
  binder.watch([&] { return a(); },
               [&](int now) {
                 log += "[";
                 b = now;
                 log += "]";
               });
  binder.watch([&] { return a(); }, [&] { log += "a"; });
  a = 3;
  // Writing b inside the callback only queues its watcher, so "]" comes first; then "b" precedes
  // "a" because its watcher is older.
  EXPECT_EQ(log, "[]ba");
}

TEST(Cells, writesThatBelongTogetherAreToldOfAtTheirEnd) {
  Cell<int> a, b;
  std::string log;
  Binder binder;
  binder.watch([&] { return std::pair(a(), b()); },
               [&](const auto& now) { log += std::to_string(now.first) + std::to_string(now.second) + " "; });
  writeTogether([&] {
    a = 1;
    // The end of the inner group runs nothing while the outer one is still open, so b = 1 is never
    // seen.
    writeTogether([&] { b = 1; });
    b = 2;
  });
  a = 3;
  EXPECT_EQ(log, "12 32 ");
}

TEST(Cells, anEndlessUpdateEndsAndLaterOnesWork) {
  Cell<int> cell;
  int runs = 0;
  Binder binder;
  binder.watch([&] { return cell(); },
               [&](int now) {
                 ++runs;
                 cell = now + 1;
               });
  cell = 1;
  // The 102nd run is refused. The counts are cleared with the flush, so the next write gets 101
  // runs again.
  EXPECT_EQ(runs, 101);
  runs = 0;
  cell = 0;
  EXPECT_EQ(runs, 101);
}

TEST(Cells, anErrorInACallbackTravelsAndLeavesTheRestWorking) {
  Cell<int> cell;
  int seen = 0;
  Binder binder;
  binder.watch([&] { return cell(); },
               [&](int now) {
                 if (now == 1) throw std::runtime_error("no");
                 seen = now;
               });
  // The flush resets itself while the exception unwinds; otherwise the next write would only be
  // queued.
  EXPECT_THROW(cell = 1, std::runtime_error);
  cell = 2;
  EXPECT_EQ(seen, 2);
}

TEST(Cells, aCallbackMayEndItsOwnBinder) {
  Cell<int> cell;
  auto binder = std::make_unique<Binder>();
  int later = 0;
  // The flush holds the running watcher alive, and ending the binder takes the second one out of
  // the queue.
  binder->watch([&] { return cell(); }, [&] { binder.reset(); });
  binder->watch([&] { return cell(); }, [&] { ++later; });
  cell = 1;
  EXPECT_EQ(later, 0);
}

}  // namespace
}  // namespace kx
