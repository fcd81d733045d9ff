/*
 * Checks which items a full queue drops, and that paid ones stay however many wait.
 */
#include "foundation/lists/ShowQueue.h"

#include <gtest/gtest.h>

#include <string>

namespace kx {
namespace {

TEST(ShowQueue, forgetsTheOldestThatNobodyPaidFor) {
  std::string shown;
  ShowQueue<int> queue([&](int item) { shown += std::to_string(item) + ' '; }, 3,
                       [](const int& item) { return item < 3 || item > 20; });
  for (int item = 1; item <= 9; ++item) queue.add(item);
  for (int i = 0; i < 9; ++i) queue.over();
  // 1 is on the screen while 2, 3 and 4 wait. From 5 on each new item pushes out the oldest unpaid
  // one, first 3, then 4, until 2, 8 and 9 are left.
  EXPECT_EQ(shown, "1 2 8 9 ");

  shown.clear();
  for (int item = 21; item <= 26; ++item) queue.add(item);
  for (int i = 0; i < 6; ++i) queue.over();
  EXPECT_EQ(shown, "21 22 23 24 25 26 ");
}

}  // namespace
}  // namespace kx
