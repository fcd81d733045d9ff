/*
 * Builds one tab: a centred title with a red point at its top right that is hidden until asked
 * for. Text, font size and fixed width all lead to measure(), which sets the widths of label and
 * item.
 */
#include <cmath>

#include "platform/views/HostTabSegmentView.h"

namespace kx {
namespace {

constexpr double TitleGrowth = 1.06;  // what a bold or larger title needs beyond its measured width
constexpr double RedPointSize = 6;
const Color RedPoint(255, 59, 48);

}  // namespace

HostTabItem::HostTabItem() {
  height(Dim::match());
  m_label = add<HostLabel>().center().align(Align::Center).font(m_fontSize);
  m_redPoint = add<HostView>()
                   .size(RedPointSize, RedPointSize)
                   .right(0)
                   .top(0)
                   .corner(RedPointSize / 2)
                   .background(RedPoint)
                   .gone();
}

HostTabItem& HostTabItem::title(std::string_view text) {
  m_label->text(text);
  measure();
  return *this;
}

HostTabItem& HostTabItem::fontSize(double size) {
  if (m_fontSize == size) return *this;
  m_fontSize = size;
  m_label->font(size, m_label->style().font.weight);
  measure();
  return *this;
}

HostTabItem& HostTabItem::textColor(Color color) {
  m_label->color(color);
  return *this;
}

HostTabItem& HostTabItem::textWeight(Weight weight) {
  // No new measuring here: TitleGrowth already leaves room for bold, so a title keeps its width
  // when it is selected.
  if (m_label->style().font.weight != weight) m_label->font(m_fontSize, weight);
  return *this;
}

HostTabItem& HostTabItem::textAlpha(double alpha) {
  m_label->alpha(alpha);
  return *this;
}

HostTabItem& HostTabItem::fixedWidth(double points) {
  m_fixedWidth = points;
  measure();
  return *this;
}

HostTabItem& HostTabItem::redPoint(bool shown) {
  m_redPoint->gone(!shown);
  return *this;
}

bool HostTabItem::isRedPointShown() const { return !m_redPoint->isGone(); }

// Rounds up to whole points; the tiny subtraction keeps a product such as 50 * 1.06 at 53 when
// floating point puts it a hair above.
double HostTabItem::measuredWidth(double text) const { return std::ceil(text * TitleGrowth - 1e-9); }

void HostTabItem::attached() { measure(); }

void HostTabItem::measure() {
  m_textWidth = measuredWidth(m_label->naturalWidth());
  m_label->width(m_textWidth);
  // The label keeps the width of its text even in an item of fixed width.
  width(m_fixedWidth > 0 ? m_fixedWidth : contentWidth());
}

}  // namespace kx
