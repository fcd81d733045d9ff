/*
 * Checks that a ground, and a second one nested in it, spans the page's width at each screen size
 * while it keeps the top and height of the layer below.
 */
#include "foundation/widgets/coverPage.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(CoverPage, followsAFoldingPhoneAndOutlivesItsParent) {
  TestHost phone;
  PageWindow& window = phone.openEmpty().window();
  HostView& layer = window.add<HostView>().placeAt({20, 100, 200, 300});
  const Ref<HostView> ground = layer.add<HostView>();
  coverPage(*ground);
  HostView& above = ground->add<HostView>();
  coverPage(above);
  for (const Size screen : {Size{375, 812}, Size{800, 1000}}) {
    phone.unfold(screen);
    EXPECT_EQ(ground->frameInWindow(), (Rect{0, 100, screen.width, 300}));
    EXPECT_EQ(above.frameInWindow(), ground->frameInWindow());
  }
  // The Ref keeps the ground alive here, so the next unfold meets one without a parent.
  layer.removeAll();
  phone.unfold({375, 812});
  EXPECT_FALSE(ground->window());
}

}  // namespace
}  // namespace kx
