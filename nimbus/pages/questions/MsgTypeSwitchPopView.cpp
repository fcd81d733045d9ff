/*
 * Drops a small menu from a given corner and reports the index of the tapped entry. A layer above
 * the dialogs holds the panel. A tap on an entry, leaving the layer and a new window size run the
 * same close, which folds the panel up, fades the layer and then silences it.
 */
#include "nimbus/pages/questions/MsgTypeSwitchPopView.h"

#include <algorithm>

#include "nimbus/core/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Width = 92, Edge = 10, Entry = 50, Fade = 0.3;

// It falls a little too far and springs back.
void drop(PageHost& page, HostView& panel, double height) {
  // The steps follow without a gap and end after 0.45 seconds. y is half of scale - 1, which holds
  // the top edge still: at a height of 170, a scale of 1.05 adds 4.25 above the middle, and y
  // moves the panel down by 4.25.
  constexpr struct {
    double after, seconds, y, scale;
  } Steps[] = {{0, 0.2, 0.025, 1.05}, {0.2, 0.15, -0.005, 0.99}, {0.35, 0.1, 0, 1}};
  // Flat and shifted up by half its height, the panel starts as a line at its own top edge.
  panel.scale(1, 0).shift({0, -height / 2});
  page.animate(panel).alpha(0, 1).seconds(Steps[0].seconds).start();
  for (const auto& step : Steps)
    page.animate(panel).y({}, step.y * height).scaleY({}, step.scale).after(step.after).seconds(step.seconds).start();
}

}  // namespace

void openTypeSwitch(PageHost& page, Point corner, const std::vector<std::string_view>& titles, int selected,
                    std::function<void(int)> chosen) {
  const double height = 2 * Edge + Entry * double(titles.size());
  PageWindow& window = page.window();
  // Three titles make a height of 170. In a window 800 high with a home bar of 34, the panel then
  // starts at 586 at the lowest, even if corner.y is 700.
  const double lowest = window.size().height - window.homeBarHeight() - Edge - height;  // a button may stand at the end
  HostView& layer = window.above(PageWindow::Above::Dialog).add<HostView>().fill();
  HostLinearLayout& panel = layer.add<HostLinearLayout>();
  panel.placeAt({corner.x - Width, std::min(corner.y, lowest), Width, height});
  panel.padding({0, Edge, 0, Edge}).corner(10).background(Box).shadow({black(0.15), {0, 2}, 12});
  const auto close = [&page, &layer, &panel, height] {
    // Touches end first, so a second tap during the fade cannot choose again.
    layer.touchable(false);
    page.animate(panel).y({}, -height / 2).scaleY({}, 0).alpha({}, 0).seconds(Fade).start();
    page.animate(layer).alpha({}, 0).seconds(Fade).onEnd(layer, [&layer](bool) { silence(layer); }).start();
  };
  layer.onLeave(close);
  window.onSizeChanged(layer, [close](Size) { close(); });  // its button lies elsewhere
  for (int i = 0; i < int(titles.size()); ++i) {
    const bool isSelected = i == selected;
    HostView& entry = panel.add<HostView>().width(Dim::match()).height(Entry).onTap([close, chosen, i] {
      close();
      chosen(i);
    });
    addText(entry, titles[std::size_t(i)], 15, Ink, isSelected ? Weight::Bold : Weight::Regular)
        .alpha(isSelected ? 1 : 0.5)
        .left(20)
        .centerY();
  }
  page.animate(layer).alpha(0, 1).seconds(Fade).start();
  drop(page, panel, height);
}

}  // namespace kx::nimbus
