#include "app/room/addLanternWish.h"

#include <memory>
#include <string>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double NextLantern = 2;

// It is small: rooms show it in a box at their edge.
class LanternWish : public Page {
 public:
  explicit LanternWish(PageHost& page) : m_page(page) {
    HostView& ground = page.window().add<HostView>().fill().corner(10);
    ground.background(Gradient{{{46, 30, 96}, {140, 44, 88}}, Gradient::TopToBottom});
    HostLinearLayout& column = ground.add<HostLinearLayout>().gap(5).center();
    column.contentGravity({Align::Center, Align::Center});
    column.add<HostImageView>().image("lantern").size(38, 38);
    column.add<HostLabel>().text("点灯祈愿").font(12, Weight::Semibold).color(white());
    m_count = column.add<HostLabel>().font(11).color({255, 214, 107});
    light();
  }

 private:
  void light() {
    const int lit = 1 + int(m_page.now() / NextLantern);  // whoever opens the page again finds no fewer
    m_count->text("已亮 " + std::to_string(lit) + " 盏");
    m_page.after(NextLantern, m_life, [this] { light(); });
  }

  PageHost& m_page;
  Ref<HostLabel> m_count;
  Lifetime m_life;
};

}  // namespace

void addLanternWish(Host& host) {
  host.navigator.add("LanternWish.vela", [](PageHost& page) { return std::make_unique<LanternWish>(page); });
}

}  // namespace kx
