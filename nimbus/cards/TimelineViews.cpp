/*
 * Builds the small marks at the left of a timeline's posts: a day over its month, a year, or a pin
 * with a word. Constructors fix the layout; fillData takes bare numbers and adds the sign itself,
 * so month 12 becomes 12月.
 */
#include "nimbus/cards/TimelineViews.h"

#include <string>

#include "nimbus/core/look.h"
#include "platform/views/HostImageView.h"

namespace kx::nimbus {

TimeView::TimeView() {
  width(63).padding({15, -2, 0, 0});
  m_day = addText(*this, "", 18, Ink, Weight::Semibold).height(25);
  m_month = addText(*this, "", 13, Faint).height(19);
}

void TimeView::fillData(std::string_view month, std::string_view day) {
  m_month->text(std::string(month) + "月");
  m_day->text(day);
}

YearView::YearView() {
  width(Dim::match()).height(35);
  m_year = addText(*this, "", 18, white(0.5), Weight::Semibold).left(15).centerY();
}

void YearView::fillData(std::string_view year) { m_year->text(std::string(year) + "年"); }

StickTopView::StickTopView() {
  marginLeft(15);
  add<HostImageView>().image("nimbus_pin").size(24, 24).marginTop(4.5);
  addText(*this, "置顶", 13);
}

}  // namespace kx::nimbus
