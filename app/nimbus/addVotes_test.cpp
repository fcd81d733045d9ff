/*
 * Follows one task from its button through the vote editor and the composer to the request that
 * the service receives.
 */
#include "app/nimbus/addVotes.h"

#include <gmock/gmock.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(VotesTest, aTaskLeadsToAWaveWithAVote) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  const auto tap = [&phone](std::string_view text) {
    phone.tap(text);
    phone.advance(1);
  };
  phone.open("ProfileMeteorTaskPage.vela");
  phone.advance(2);
  const Rect task = phone.find("发起一次投票")->frameInWindow();
  // The button is hit by place, below the title's middle, at x 320.
  phone.tap({320, task.bottom()});
  phone.advance(2);
  ASSERT_TRUE(phone.shows("创建投票"));
  phone.type("Where to?");
  // An empty field is found by its hint, so each option is tapped before anything is typed into
  // it.
  for (const std::string_view option : {"选项1，限5字", "选项2，限5字"}) {
    tap(option);
    phone.type(option == "选项1，限5字" ? "Sea" : "Bed");
  }
  tap("创建");
  ASSERT_TRUE(phone.shows("小云穹投票"));
  tap("发送");
  EXPECT_TRUE(phone.shows("发起一次投票")) << "where it began";
  EXPECT_EQ(phone.http.last("v4/nimbus/feed/send").params["title"].text(), "Where to?");
}

}  // namespace
}  // namespace kx
