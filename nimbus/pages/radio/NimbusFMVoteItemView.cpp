/*
 * Draws one option of a vote, first as a tappable row and later as a result. The constructor
 * creates the bar, count and tick without a result to show; showResult fills them in, colours the
 * row and takes the tap handler away.
 */
#include "nimbus/pages/radio/NimbusFMVoteItemView.h"

#include <algorithm>
#include <utility>

#include "nimbus/core/look.h"

namespace kx::nimbus {
namespace {

constexpr double ChoiceHeight = 40;
constexpr Color Tint = Color::pair({18, 33, 170, 0.03}, white(0.06)), Past = Color::pair(black(0.3), white(0.4));

}  // namespace

NimbusFMVoteItemView::NimbusFMVoteItemView(std::string_view text, std::function<void()> tapped) {
  width(Dim::match()).height(ChoiceHeight).marginTop(5).corner(6).background(Tint).clip().onTap(std::move(tapped));
  m_bar = add<HostLinearLayout>().across().fill().gone();
  m_count = addText(*this, "", 13, Past).right(Side).centerY();
  HostLinearLayout& words = add<HostLinearLayout>().across().gap(6).left(Side).right(70).centerY();
  m_text = addText(words, text, 14).centerY();
  m_check = words.add<HostImageView>().image("nimbus_tick").size(14, 14).centerY().priority(1).gone();
}

// It takes no more taps.
void NimbusFMVoteItemView::showResult(int chosenCount, int totalCount, bool isOwnChoice) {
  // Counts are clamped so that no weight is negative: 3 of 10 gives parts of 3 and 7, while 5 of 4
  // gives 5 and 0, a bar filled from end to end.
  const int chosen = std::max(chosenCount, 0), others = std::max(totalCount - chosen, 0);
  // Parts from an earlier call would otherwise share the width with the new ones.
  m_bar->removeAll();
  const auto part = [this](int share, Color color) {
    // A share of zero gets no view, so an option nobody chose has no first part.
    if (share > 0) m_bar->add<HostView>().height(Dim::match()).weight(share).background(color);
  };
  part(chosen, isOwnChoice ? Brand.withAlpha(0.1) : Tint);
  part(others, isOwnChoice ? Brand.withAlpha(0.03) : clear());
  m_bar->gone(false);
  const Color color = isOwnChoice ? Brand : Past;
  const Weight weight = isOwnChoice ? Weight::Bold : Weight::Regular;
  m_text->color(color).font(14, weight);
  m_count->text(std::to_string(chosen) + "人").color(color).font(13, weight);
  m_check->gone(!isOwnChoice);
  if (isOwnChoice) border(1.5, Brand);
  onTap(nullptr);
}

}  // namespace kx::nimbus
