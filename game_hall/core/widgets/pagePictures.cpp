/*
 * Adds pictures that span a layer and keep their proportions when the window changes its size.
 * Both go through addWide and differ in picture, drawn height and edge.
 */
#include "game_hall/core/widgets/pagePictures.h"

#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double DrawnWidth = 375;

HostImageView& addWide(HostView& layer, std::string_view picture, double drawnHeight) {
  HostImageView& view = layer.add<HostImageView>().image(picture).left(0).right(0);
  // For a drawn height of 250, a page 375 wide gives 250 and one 750 wide gives 500.
  layer.window()->onSize(view, [&view, drawnHeight](Size page) { view.height(page.width * drawnHeight / DrawnWidth); });
  return view;
}

}  // namespace

void addHeadPicture(HostView& layer) { addWide(layer, "hall_top", 250).top(0); }
void addFootPicture(HostView& layer) { addWide(layer, "page_foot", 150).bottom(0); }

}  // namespace kx::hall
