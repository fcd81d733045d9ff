#include <gtest/gtest.h>

#include <algorithm>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(LiveRoomPage, isWhatACoverPromises) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  phone.http.delay = 2;
  phone.open("dynamic.vela");
  phone.advance(3);
  const auto offers = [&phone] { return std::ranges::count(phone.texts(), "关注"); };
  const auto strangers = offers();
  phone.tap("深夜点歌台，你想听什么");
  phone.advance(3);
  EXPECT_EQ(phone.window().scriptUrl(), "goto_live_room");
  EXPECT_TRUE(phone.shows("小鱼") && phone.shows("深夜点歌台，你想听什么"));
  phone.tap("关注");
  phone.advance(0.5);
  phone.tap("关注");
  phone.advance(6);
  EXPECT_EQ(phone.http.count("qp/home/living/follow"), 1) << "an impatient finger follows once";
  EXPECT_FALSE(phone.shows("关注"));
  const std::vector<std::string> before = phone.texts();
  phone.advance(600);
  EXPECT_NE(phone.texts(), before) << "there is always something to say";
  EXPECT_GT(phone.http.count("qp/home/living/room"), 1);
  phone.back();
  phone.advance(3);
  EXPECT_EQ(phone.window().scriptUrl(), "dynamic.vela");
  EXPECT_EQ(offers(), strangers - 1) << "the list knows";
}

}  // namespace
}  // namespace kx
