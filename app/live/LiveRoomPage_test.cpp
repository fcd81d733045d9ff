#include <gtest/gtest.h>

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
  EXPECT_TRUE(phone.shows("来啦来啦"));
  phone.back();
  phone.advance(1);
  EXPECT_EQ(phone.window().scriptUrl(), "dynamic.vela");
}

}  // namespace
}  // namespace kx
