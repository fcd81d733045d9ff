/*
 * Lays out the closing page of a radio show: a card with the host, the title of the show and up to
 * three figures. It asks the service for nothing. The constructor builds the page once from a
 * summary that the opener passes as JSON text in the parameter "param", and fillCard puts the
 * summary on the card.
 */
#include "nimbus/pages/radio/FMFinishedView.h"

#include "foundation/page/PageParams.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double ReportHeight = 486, CardSide = 10, HostSize = 120, FiguresBottom = 50;
constexpr Size FigureSize{105, 94};

// The field is the key in the summary, and the order here is the order on the card.
constexpr struct {
  std::string_view field, picture, caption;
} Figures[] = {
    {"hostDuration", "nimbus_radio_time", "主持时间/分钟"},
    {"audienceCount", "nimbus_radio_audience", "收听人数"},
    {"msgCount", "nimbus_radio_message", "留言条数"},
};

// Picture and value are placed from the top and the caption from the bottom, so FigureSize has to
// leave room for all three.
void addFigure(HostView& row, std::string_view picture, std::string_view value, std::string_view caption) {
  HostView& figure = row.add<HostView>().size(FigureSize.width, FigureSize.height);
  figure.add<HostImageView>().image(picture).size(24, 24).centerX().top(0);
  addText(figure, value, 20, Ink, Weight::Bold).centerX().top(36);
  addText(figure, caption, 12, Ink).alpha(0.6).centerX().bottom(0);
}

}  // namespace

FMFinishedView::FMFinishedView(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  PageWindow& window = page.window();
  window.background(Paper).statusBarByLook();
  window.add<HostImageView>().image("nimbus_radio_end", "nimbus_radio_end_dark").fill();
  NavView& bar = window.add<NavView>(page).groundAlpha(0).titleText("本次主持已结束").hideBack();
  bar.rightImage(
      "nimbus_radio_exit", [&page] { page.close(); }, 36);

  // The card is placed in the window, not below the bar, so the heights of status bar and bar are
  // added up here.
  const double top = m_nimbus.host().system.statusBarHeight + NavView::Height + 10;
  HostView& card = window.add<HostView>().height(ReportHeight).left(CardSide).right(CardSide).top(top);
  card.add<HostImageView>().image("nimbus_radio_card", "nimbus_radio_card_dark").fill().corner(10);
  const Value summary = parseJson(m_nimbus.params().text("param"));
  // Without a host the card stays bare except for its picture.
  if (summary["host"].isMap()) fillCard(card, summary);
}

// The column hangs from the top of the card and the figures stand on its bottom. Neither moves the
// other, so ReportHeight must be enough for both.
void FMFinishedView::fillCard(HostView& card, const Value& summary) {
  const Value host = summary["host"];
  HostLinearLayout& column = card.add<HostLinearLayout>().left(0).right(0).top(44);
  column.add<HostImageView>()
      .image(pictureOf(m_nimbus, host["avatar"].text()))
      .size(HostSize, HostSize)
      .corner(HostSize / 2)
      .centerX();
  addText(column, host["name"].text(), 16, Ink, Weight::Medium).centerX().marginTop(16);
  HostLinearLayout& title = column.add<HostLinearLayout>().across().gap(8).centerX().marginTop(10);
  title.add<HostView>().size(2, 10).corner(1).background(Brand.withAlpha(0.4)).centerY();
  // On a screen 375 wide the title gets at most 295. The two strokes and the gaps add 20, and 315
  // still fits the card's 355.
  addText(title, summary["roomTitle"].text(), 14, Ink)
      .alpha(0.6)
      .maxWidth(m_nimbus.host().system.screen.width - 80)
      .centerY();
  title.add<HostView>().size(2, 10).corner(1).background(Brand.withAlpha(0.4)).centerY();
  column.add<HostImageView>().image("nimbus_radio_line").size(240, 12).centerX().marginTop(28);

  HostLinearLayout& row = card.add<HostLinearLayout>().across().centerX().bottom(FiguresBottom);
  for (const auto& [field, picture, caption] : Figures) {
    // A figure of zero is shown, but one that the summary lacks is left out. The row is centred
    // and closes up: three figures take 315, two take 210.
    if (summary.has(field)) addFigure(row, picture, summary[field].text(), caption);
  }
}

}  // namespace kx::nimbus
