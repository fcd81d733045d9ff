/*
 * Stacks a movie, a saying with its source and a dividing line into a header that starts out
 * transparent, and plays a default movie unless another one is running by then.
 */
#include "nimbus/pages/feed/FeedHeaderView.h"

#include "nimbus/core/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"

namespace kx::nimbus {

FeedHeaderView::FeedHeaderView(PageHost& page) {
  width(Dim::match()).contentGravity({Align::Center, Align::Start}).alpha(0);
  m_player = add<HostSvgaPlayer>(page).size(160, 80).keepLastFrame();
  addNightText(*this, "“ 譬如厨子做菜,有人品评他坏,他固不应该将厨刀铁斧交给批判者。”", 15, 0.5, Weight::Medium)
      .lines(3)
      .align(Align::Center)
      .margin({Side, 10, Side, 10});
  HostLinearLayout& from = add<HostLinearLayout>().across().gap(4).marginBottom(15);
  addNightText(from, "来自—", 14, 0.3, Weight::Medium).centerY();
  from.add<HostImageView>().image("nimbus_assistant").size(20, 20).corner(10).centerY();
  addNightText(from, "云穹小助手", 14, 0.3, Weight::Medium).centerY();
  add<HostView>().width(Dim::match()).height(5).background(white(0.1));
  // The short wait leaves the owner time to call startSvgaView with a movie of its own, which the
  // default then does not replace.
  page.after(0.1, *this, [this] {
    if (!m_player->playing()) startSvgaView("nimbus_attraction");
  });
}

void FeedHeaderView::startSvgaView(std::string_view movie) { m_player->play(movie); }

}  // namespace kx::nimbus
