/*
 * Follows the count from its start through a new line to the visit that clears it, both by asking
 * and by listening.
 */
#include "app/room/addClanChat.h"

#include <gtest/gtest.h>

#include <vector>

#include "platform/services/HostNavigator.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(ClanChat, countsWhatNobodyHasReadYet) {
  TestHost phone;
  addClanChat(phone.host);
  const auto& clan = phone.host.wolf.clan;
  EXPECT_EQ(clan.unread(), 2);
  std::vector<int> counts;
  clan.onUnread(phone.host.life(), [&](int count) { counts.push_back(count); });
  // Just past the 60 seconds after which a line comes, so 2 becomes 3.
  phone.advance(61);
  // A link to another page of the clan leaves the count alone, and listeners hear nothing.
  phone.host.navigator.open("[狼族任务|url|https://pages.starnight.example/family_tasks]");
  EXPECT_EQ(clan.unread(), 3);
  phone.host.navigator.open("[狼族召唤|url|https://pages.starnight.example/family_chat]");
  EXPECT_EQ(clan.unread(), 0);
  EXPECT_EQ(counts, (std::vector<int>{3, 0}));
  EXPECT_EQ(phone.opened.size(), 2u) << "the links lead on";
}

}  // namespace
}  // namespace kx
