#include "app/nimbus/addFeedHome.h"

#include <gtest/gtest.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(FeedHome, isWhereATaskLeads) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  const auto takeTask = [&phone] {
    phone.open("ProfileMeteorTaskPage.vela");
    phone.advance(2);
    phone.tap({320, phone.find("发一条电波")->frameInWindow().bottom()});
    phone.advance(1);
    return phone.window().scriptUrl();
  };
  EXPECT_EQ(takeTask(), "NimbusFeedMsgPage.vela") << "a new one";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
  phone.open("NimbusProfilePage.vela");
  EXPECT_EQ(takeTask(), "NimbusFeedMsgPage.vela") << "the one that was open";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
}

}  // namespace
}  // namespace kx
