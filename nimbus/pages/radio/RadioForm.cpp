/*
 * Lays out a form with a fixed head and submit button around a scrolling column that its owner
 * fills. Owners add views to column and register each text field with follow; those fields serve
 * words, the first keyboard and the scrolling above it. Close and submit are handed in as actions,
 * and the back key shares the close action.
 */
#include "nimbus/pages/radio/RadioForm.h"

#include <algorithm>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double FormSide = 20, HeadHeight = 44, SubmitHeight = 46, AboveButton = 10, ClickTime = 0.1,
                 KeyboardAfter = 0.5;

}  // namespace

RadioForm::RadioForm(NimbusContext& nimbus, const Look& look, Actions actions) : m_nimbus(nimbus) {
  PageWindow& window = nimbus.page().window();
  HostView& sheet = window.add<HostView>().fill().corner(15, Corners::Top).background(Box);
  // touched is copied here and moved into the scroll view below; close is likewise copied for the
  // back key before it is moved. Swapping either pair would hand on an emptied function.
  sheet.onTap(actions.touched);
  // Keeps the scroll area clear of the button: with a home bar of 34 and buttonBottom 35 it ends
  // 34 + 35 + 46 + 10 = 125 above the bottom.
  const double below = window.homeBarHeight() + look.buttonBottom + SubmitHeight + AboveButton;
  m_scroll = sheet.add<HostScrollView>().width(Dim::match()).top(HeadHeight).bottom(below).indicator(false);
  m_scroll->onTap(std::move(actions.touched));
  m_column = m_scroll->add<HostLinearLayout>().width(Dim::match()).padding({FormSide, 0, FormSide, 0});
  HostLinearLayout& heading = m_column->add<HostLinearLayout>().across().gap(8);
  heading.add<HostImageView>().image(look.icon).size(24, 24).centerY();
  addText(heading, look.heading, 20, Ink, Weight::Semibold).centerY();
  addText(*m_column, look.hint, 13, Quiet).marginTop(6).marginBottom(14);
  window.onBackKey(m_life, actions.close);
  buildHead(sheet, std::move(actions.close));
  buildButton(sheet, look, std::move(actions.submit));

  window.onKeyboard(m_life, sheet, [this](PageWindow::Keyboard now) {
    if (now.isUp) return avoidKeyboard(now.height);
    m_scroll->contentInset({});
    m_scroll->scrollToStart(true);
  });
}

void RadioForm::buildHead(HostView& sheet, std::function<void()> close) {
  HostView& button = sheet.add<HostView>().size(HeadHeight, HeadHeight).left(8).top(0);
  button.add<HostImageView>().image("close_gray").size(16, 16).center();
  button.onTap([this, &button, close = std::move(close)] {
    safeClick(m_nimbus.page(), button, ClickTime);
    // This comes last because the action may close the page that the button belongs to.
    close();
  });
}

void RadioForm::buildButton(HostView& sheet, const Look& look, std::function<void()> submit) {
  const double bottom = m_nimbus.page().window().homeBarHeight() + look.buttonBottom;
  HostView& button = sheet.add<HostView>().height(SubmitHeight).left(FormSide).right(FormSide).bottom(bottom);
  button.corner(SubmitHeight / 2).background(Brand).onTap([this, &button, submit = std::move(submit)] {
    safeClick(m_nimbus.page(), button, ClickTime);
    submit();
  });
  addText(button, look.button, 16, white(), Weight::Medium).center();
}

void RadioForm::label(std::string_view text) {
  addText(*m_column, text, 15, Ink, Weight::Medium).marginTop(16).marginBottom(8);
}

void RadioForm::follow(HostEditText& field) {
  m_fields.emplace_back(field);
  // The timer is started for the first field alone, and it leaves the keyboard where it is if the
  // user is already typing.
  if (m_fields.size() > 1) return;
  m_nimbus.page().after(KeyboardAfter, m_life, [this] {
    if (!m_nimbus.page().window().typing()) m_fields.front()->showKeyboard();
  });
}

std::string RadioForm::words() const {
  std::string all;
  // The line end keeps fields apart: "ab" and "c" must not read the same as "a" and "bc" when two
  // snapshots are compared.
  for (const auto& field : m_fields) all += field->text() + '\n';
  return all;
}

// The page is as high as a part of the screen, and the keyboard covers its lower end.
void RadioForm::avoidKeyboard(double height) {
  const auto field = std::ranges::find_if(m_fields, [](const auto& each) { return each->isFocused(); });
  if (field == m_fields.end() || height <= 0) return;
  const double window = m_nimbus.page().window().size().height;
  const Rect place = (*field)->frameInWindow();
  const double above = place.y - m_scroll->frameInWindow().y;  // on short phones the first line matters most
  // How far the field's end, with a margin, lies under the keyboard. In a window 500 high with a
  // keyboard of 300, a field ending at 260 misses 260 + 20 + 300 - 500 = 80. The limit above stops
  // the scroll once the field's top reaches the top of the scroll area.
  const double missing = std::min(place.bottom() + FormSide + height - window, above);
  const double covered = height - (window - m_scroll->frameInWindow().bottom());
  // The inset is set before scrolling because it provides the room to scroll into. If the scroll
  // area ends at 375 of 500, a keyboard of 300 covers 300 - 125 = 175 of it; one lower than 125
  // covers nothing and gives 0.
  m_scroll->contentInset({0, 0, 0, std::max(covered, 0.)});
  if (missing > 0) m_scroll->scrollTo(m_scroll->offset() + missing, true);
}

}  // namespace kx::nimbus
