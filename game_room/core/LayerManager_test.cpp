/*
 * Checks that the layers stack in enum order and let taps through, and that the game's layers keep
 * the column's width on a wide screen.
 */
#include "game_room/core/LayerManager.h"

#include "game_room/core/state/StoreFixture.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

using Layers = StoreFixture;

TEST_F(Layers, lieAboveEachOtherAndLetTouchesThrough) {
  LayerManager& layers = room.layers();
  layers.initContainer();
  const auto& views = room.page().window().children();
  ASSERT_EQ(views.size(), 12u);
  for (int i = 0; i < 12; ++i) EXPECT_EQ(&layers.getLayerView(LAYER(i + 1)), views[std::size_t(i)].get());

  int taps = 0;
  layers.getLayerView().add<HostLabel>().text("坐下").center().onTap([&] { ++taps; });
  phone.tap("坐下");
  EXPECT_EQ(taps, 1) << "ten empty layers lie above it";

  // The cover goes into the window itself, above the twelve layers. Once it swallows touches, the
  // second tap no longer reaches the label and the count stays at 1.
  const auto cover = makeRef<HostView>();
  layers.showWindowView(cover);
  cover->fill().swallow();
  phone.tap("坐下");
  EXPECT_EQ(taps, 1);
}

TEST_F(Layers, ofTheGameStayInTheMiddleOfWideScreens) {
  phone.host.system.screen = {900, 800};
  RoomContext wide{phone.openEmpty({900, 800}), settings};
  wide.layers().initContainer();
  phone.turn();
  const Rect game = wide.layers().getLayerView(LAYER::GAME_CONTROL).frame();
  // The column is 540 wide, so (900 - 540) / 2 = 180 is left on either side.
  EXPECT_EQ(game, (Rect{180, 0, 540, 800}));
  EXPECT_EQ(wide.layers().getLayerView(LAYER::WINDOW).frame().width, 900);
}

}  // namespace
}  // namespace kx::room
