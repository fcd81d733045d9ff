/*
 * Builds a centred column of picture, title, description and button for lists with nothing to
 * show, and wraps it as a row of a list. The description and the button begin hidden and appear
 * once they are given words or an action; the setters return the view, so calls can be chained.
 * The row names its button by whether the user's own room is known, and its tap leads either to a
 * new room or to the sheet of games.
 */
#include "game_hall/rooms/WolfNoResultView.h"

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {
WolfNoResultView::WolfNoResultView() {
  HostLinearLayout& column = fill().add<HostLinearLayout>().width(Dim::match()).left(15).right(15).centerY();
  m_image = column.add<HostImageView>().image("empty_list").size(95, 95).centerX();
  m_title = column.add<HostLabel>().text("暂无房间").font(16, Weight::Bold).color(Ink).marginTop(4).centerX();
  m_description = column.add<HostLabel>()
                      .font(14)
                      .color(Quiet)
                      .align(Align::Center)
                      .lines(2)
                      .maxWidth(208)
                      .marginTop(5)
                      .centerX()
                      .gone();
  m_create = column.add<HostLabel>()
                 .size(200, 50)
                 .corner(25)
                 .background(Blue)
                 .font(14, Weight::Bold)
                 .color(white())
                 .marginTop(30)
                 .centerX();
  m_create->align(Align::Center).gone();
}

WolfNoResultView& WolfNoResultView::title(std::string_view text) {
  m_title->text(text);
  return *this;
}
WolfNoResultView& WolfNoResultView::description(std::string_view text) {
  m_description->text(text).gone(text.empty());
  return *this;
}
WolfNoResultView& WolfNoResultView::resetImage(std::string_view picture) {
  m_image->image(picture);
  return *this;
}
WolfNoResultView& WolfNoResultView::createButton(std::string_view text, std::function<void()> action) {
  // Giving an action also shows the button; hideCreateBtn can take it away afterwards, as a failed
  // row does.
  m_create->text(text).gone(false).onTap(std::move(action));
  return *this;
}
WolfNoResultView& WolfNoResultView::hideCreateBtn(bool hide) {
  m_create->gone(hide);
  return *this;
}

// ---- In a list of rooms

NoResultCell::NoResultCell(HostView& cell, const ListPlace& place) : m_hall(place.hall) {
  m_view = cell.add<WolfNoResultView>();
  m_view->createButton(ownsRoom() ? "玩游戏" : "创建房间", [this] { openOwnRoom(); });
}

void NoResultCell::fillData(const Value& row) {
  // A "net_error" row asks for a pull and offers no button. With another type the words say that
  // no room fits.
  const bool failed = row["type"].text() == "net_error";
  m_view->title(failed ? "加载失败, 下拉重试" : "暂无符合要求的房间");
  if (failed) m_view->hideCreateBtn();
}

bool NoResultCell::ownsRoom() const { return !m_hall.known.own["gotoStr"].text().empty(); }

void NoResultCell::openOwnRoom() {
  safeClick(m_hall.page(), *m_view);
  recordClick(m_hall.host(), {"13242", "wolf.home", "my_room"});
  // Asked anew at the tap, since known.own may have changed after the constructor chose the label.
  if (!ownsRoom()) return openCreateRoom(m_hall);
  openCreateGame(m_hall);
}

}  // namespace kx::hall
