/*
 * Stacks a picture, a title, a description and a button for a list without content.
 * `refreshNetError` switches picture and words between an empty list and a failed load, while
 * `blockClickRefresh` decides on the tap and whether the button shows.
 */
#include "nimbus/core/widgets/NoResultView.h"

#include "nimbus/core/look.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

NoResultView::NoResultView() {
  HostLinearLayout& column =
      add<HostLinearLayout>().width(Dim::match()).centerY().contentGravity({Align::Center, Align::Start});
  m_picture = column.add<HostImageView>().size(120, 90).fit(PictureFit::Fit);
  m_title = addText(column, "", 16, Ink, Weight::Medium).marginTop(12);
  m_words = addText(column, "", 13, Quiet).marginTop(6);
  m_button = addText(column, "重新加载", 14, white(), Weight::Medium)
                 .align(Align::Center)
                 .size(120, 40)
                 .corner(20)
                 .background(Brand)
                 .marginTop(20)
                 .gone();
  // Gives the picture and the empty labels their first content.
  refreshNetError(false);
}

NoResultView& NoResultView::blockClickRefresh(std::function<void()> refresh) {
  // Tested before `refresh` is moved away. The button has no handler of its own, as the whole view
  // takes the tap.
  m_button->gone(!refresh);
  return onTap(std::move(refresh));
}

// Overwrites title and description, so set words of your own after it. It leaves the button hidden
// or shown as it was.
NoResultView& NoResultView::refreshNetError(bool isError) {
  m_picture->image(isError ? "nimbus_offline" : "nimbus_empty");
  m_button->text(isError ? "重新加载" : "刷新看看");
  return title(isError ? "网络开小差了" : "这里还没有内容")
      .description(isError ? "检查一下网络，再试一次" : "晚一点再来看看吧");
}

NoResultView& NoResultView::title(std::string_view text) { return m_title->text(text), *this; }
NoResultView& NoResultView::description(std::string_view text) { return m_words->text(text), *this; }

}  // namespace kx::nimbus
