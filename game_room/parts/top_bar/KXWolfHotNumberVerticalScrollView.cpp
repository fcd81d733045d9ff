/*
 * Shows the room's heat and number as two banner rows and draws a text smaller when it is wider
 * than the view. An owner can ask textWidth first and then give fit the width it can spare.
 */
#include "game_room/parts/top_bar/KXWolfHotNumberVerticalScrollView.h"

#include <algorithm>

namespace kx::room {
namespace {

constexpr double HeatHeight = 16, LeastWidth = 91;

// At width 91 a text of 130 is scaled to 0.7, and a shorter one stays at 1; the least divisor of 1
// covers an empty text.
void shrink(HostLabel& label, double width) { label.scale(std::min(1., width / std::max(label.naturalWidth(), 1.))); }

}  // namespace

KXWolfHotNumberVerticalScrollView::KXWolfHotNumberVerticalScrollView(PageHost& page)
    : KXNoticeBannerView(page, HeatHeight) {
  for (Ref<HostLabel>* label : {&m_hot, &m_id}) {
    *label = makeRef<HostLabel>();
    (*label)->font(12, Weight::Semibold).color(white()).left(0).centerY().anchor(0, 0.5);
  }
  width(LeastWidth).setRows({m_hot, m_id});
}

void KXWolfHotNumberVerticalScrollView::show(HostLabel& label, const StyledText& text) const {
  label.text(text);
  label.width(label.naturalWidth());
  shrink(label, size().width);
}

void KXWolfHotNumberVerticalScrollView::fit(double width) {
  this->width(width);
  shrink(*m_hot, width);
  shrink(*m_id, width);
}

double KXWolfHotNumberVerticalScrollView::textWidth() const {
  return std::max({LeastWidth, m_hot->naturalWidth(), m_id->naturalWidth()});
}

}  // namespace kx::room
