/*
 * Plays the service by calling the answer functions by hand, so that refusals, lost answers and
 * late ones come in a chosen order. `ask` and `spend` share one numbering, so the order of
 * creation decides which answer counts.
 */
#include "platform/services/Balance.h"

#include <gtest/gtest.h>

namespace kx {
namespace {

TEST(Balance, fallsWithTheTapAndComesBackWhenItIsRefused) {
  Balance coins = 100;
  const auto first = coins.spend(10), second = coins.spend(20);
  EXPECT_EQ(coins, 70);
  first({}, true);
  EXPECT_EQ(coins, 80);
  second({}, false);
  EXPECT_EQ(coins, 80) << "no answer: it may have been paid";
  { const auto dropped = coins.spend(5); }
  EXPECT_EQ(coins, 80);
}

TEST(Balance, isNeverBelowNothing) {
  Balance coins = 25;
  const auto first = coins.spend(10), second = coins.spend(10), third = coins.spend(10);
  EXPECT_EQ(coins, 5) << "the third one will be refused";
  first({}, true);
  EXPECT_EQ(coins, 5) << "now the third one can be paid";
}

TEST(Balance, believesTheAnswerToTheLatestRequest) {
  Balance coins = 100;
  const auto list = coins.ask(), first = coins.spend(10), second = coins.spend(10);
  second(80, false);
  first(90, false);
  list(100, false);
  EXPECT_EQ(coins, 80);

  const auto third = coins.spend(10), fourth = coins.spend(10);
  // This is request 4, newer than the believed 3, so 70 is taken over; request 5 is still under
  // way and takes off 10.
  third(70, false);
  EXPECT_EQ(coins, 60) << "the answer doesn't know of the last one";
  fourth(60, false);
  EXPECT_EQ(coins, 60);
}

TEST(Balance, ofOnePersonNeverReachesTheNext) {
  Balance coins = 100;
  const auto rose = coins.spend(10);
  // The assignment brings new shared state, so `rose` can only reach the old one.
  coins = 5;
  rose(990, false);
  EXPECT_EQ(coins, 5);
}

}  // namespace
}  // namespace kx
