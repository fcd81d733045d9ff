/*
 * A page that shows how many lanterns are lit, and lets the user add his own with a tap. The total
 * isn't stored: it is worked out from the phone's clock and the user's own lanterns in the
 * preferences, so it goes on while the page is closed. Both the tap and a timer lead to show().
 */
#include "app/room/addLanternWish.h"

#include <memory>
#include <string>
#include <string_view>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double NextLantern = 2;
constexpr std::string_view OwnLanterns = "lantern_wish_own";

// It is small: rooms show it in a box at their edge.
class LanternWish : public Page {
 public:
  explicit LanternWish(PageHost& page) : m_page(page) {
    HostView& ground = page.window().add<HostView>().fill().corner(10);
    ground.background(Gradient{{{46, 30, 96}, {140, 44, 88}}, Gradient::TopToBottom}).onTap([this] {
      // The new number is saved before show() reads it back, so the label counts this tap at once.
      m_page.host().preferences.set(OwnLanterns, std::to_string(own() + 1));
      show();
    });
    HostLinearLayout& column = ground.add<HostLinearLayout>().gap(5).center();
    column.contentGravity({Align::Center, Align::Center});
    column.add<HostImageView>().image("lantern").size(38, 38);
    column.add<HostLabel>().text("点灯祈愿").font(12, Weight::Semibold).color(white());
    m_count = column.add<HostLabel>().font(11).color({255, 214, 107});
    light();
  }

 private:
  // Sets its own timer anew after each turn. The timer hangs on m_life, so none calls into a page
  // that has gone.
  void light() {
    show();
    m_page.after(NextLantern, m_life, [this] { light(); });
  }
  // Whoever opens the page again finds no fewer.
  void show() {
    // At 20.5 seconds with two lanterns of his own this is 1 + 10 + 2 = 13, as the fraction of
    // 10.25 is cut off.
    const std::int64_t lit = 1 + std::int64_t(m_page.now() / NextLantern) + own();
    m_count->text("已亮 " + std::to_string(lit) + " 盏");
  }
  // Whoever has never lit one has no entry and counts as 0.
  std::int64_t own() const { return Value(m_page.host().preferences.get(OwnLanterns, "0")).whole(); }

  PageHost& m_page;
  Ref<HostLabel> m_count;
  Lifetime m_life;
};

}  // namespace

void addLanternWish(Host& host) {
  host.navigator.add("LanternWish.vela", [](PageHost& page) { return std::make_unique<LanternWish>(page); });
}

}  // namespace kx
