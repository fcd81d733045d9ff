/*
 * Lays out a card of a host's figures and fills it from one server reply. The constructor has
 * addIncome and addStream build the card; they keep the label of each figure in m_values at its
 * index in the Values table. loadData later walks the same table to write the reply into those
 * labels, so both halves must be built before a reply comes. The page asks again whenever it
 * appears.
 */
#include "game_hall/pages/home/WolfRevenueController.h"

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallSettings.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/home/PopupRows.h"
#include "game_hall/pages/home/popupCard.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// The order matters: the first IncomeRows entries become lines in addIncome, the rest cells in
// addStream, and the index is also the label's place in m_values. A new income figure goes before
// onMicTime, and IncomeRows grows with it.
constexpr struct {
  std::string_view key, caption;
} Values[] = {{"todayVal", "今日获取总星光"}, {"weekVal", "本周获取总星光"}, {"monthVal", "本月获取总星光"},
              {"onMicTime", "上麦时长"},      {"onMicRoom", "上麦房间"},     {"sendGiftUser", "送礼人数"},
              {"follow", "新增关注"}};
constexpr std::size_t IncomeRows = 3;
constexpr Color Line{0, 0, 0, 0.08};

}  // namespace

WolfRevenueController::WolfRevenueController(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_values(std::size(Values)) {
  PageWindow& window = page.window();
  window.background(white());
  window.add<NavigationBar>(page, "下播数据").line();
  m_card = window.add<HostLinearLayout>().left(15).right(15).top(NavigationBar::heightOn(page) + 15);
  // The least height follows the scale of the screen: 306 at scale 1, 459 at 1.5.
  window.onSize(m_life, [this](Size) { m_card->minHeight(306 * ScreenMetrics::of(m_hall.page()).scale); });
  m_card->corner(10).border(0.5, Line).background(white()).padding({14, 8, 14, 16});
  addIncome(*m_card);
  m_card->add<HostView>().size(Dim::match(), 0.5).background(Line).marginTop(10).marginBottom(6);
  addStream(*m_card);
  window.onAppear(m_life, [this] { loadData(); });
}

HostLinearLayout& WolfRevenueController::addLine(HostView& card) const {
  HostLinearLayout& line = card.add<HostLinearLayout>().across().width(Dim::match());
  // The listener is bound to the line itself, not to m_life, as it holds a reference to that line.
  m_hall.page().window().onSize(line,
                                [this, &line](Size) { line.height(44 * ScreenMetrics::of(m_hall.page()).scale); });
  return line.gap(4).contentGravity({Align::Unset, Align::Center});
}

void WolfRevenueController::addIncome(HostView& card) {
  HostLinearLayout& title = addLine(card);
  title.onTap([this, &title] {
    safeClick(m_hall.page(), title);
    openIncome();
  });
  title.add<HostLabel>().text("我的收益").font(12, Weight::Bold).color(Ink).weight(1);
  title.add<HostImageView>().image("arrow_right_gray").size(12, 12);
  for (std::size_t at = 0; at < IncomeRows; ++at) {
    HostLinearLayout& line = addLine(card);
    line.add<HostLabel>().text(Values[at].caption).font(12).color(PopupQuiet);
    // Padding of 5 on every side leaves 14 of the 24 for the picture, while the larger square
    // takes the tap.
    line.add<HostImageView>().image("help_gray").size(24, 24).padding(Insets::all(5)).onTap([this] {
      showToastView("收益提示", "本月截止目前获得的直播礼物分成税前收入，不含提现中和已到账金额。");
    });
    // An empty view takes the spare width and so pushes the figure to the right edge.
    line.add<HostView>().weight(1);
    m_values[at] = line.add<HostLabel>().text("0").font(24, Weight::Bold).color(Ink);
  }
}

void WolfRevenueController::addStream(HostView& card) {
  HostLinearLayout& title = addLine(card);
  title.add<HostLabel>().text("下播数据").font(12, Weight::Bold).color(Ink).weight(1);
  HostLinearLayout& details = title.add<HostLinearLayout>().across().gap(4);
  details.onTap([this, &details] {
    safeClick(m_hall.page(), details);
    // Read at the tap, so it is the link from the latest good reply.
    m_hall.open(m_details);
  });
  details.add<HostLabel>().text("详细数据").font(12).color(PopupQuiet).centerY();
  details.add<HostImageView>().image("arrow_right_gray").size(12, 12).centerY();

  HostLinearLayout& row = card.add<HostLinearLayout>().across().width(Dim::match()).marginTop(8);
  row.contentGravity({Align::Unset, Align::Center});
  for (std::size_t at = IncomeRows; at < std::size(Values); ++at) {
    // Four cells get three dividers: none stands before the first.
    if (at > IncomeRows) row.add<HostView>().size(0.5, 24).background(Line);
    HostLinearLayout& cell = row.add<HostLinearLayout>().weight(1).gap(4).contentGravity({Align::Center, Align::Start});
    m_values[at] = cell.add<HostLabel>().font(15).color(Ink).minHeight(20);
    cell.add<HostLabel>().text(Values[at].caption).font(11).color(PopupQuiet);
  }
}

void WolfRevenueController::loadData() {
  // Ends the wait for an earlier answer, which could otherwise overwrite newer figures.
  m_question.restart();
  m_hall.api().call(op::requestRevenue, {}, m_question, [this](const ApiReply& reply) {
    // A failed reply leaves the figures and the link as they were.
    if (!reply.ok) return;
    for (std::size_t at = 0; at < std::size(Values); ++at) m_values[at]->text(reply.data[Values[at].key].text("0"));
    m_details = reply.data["gotoUrl"].text();
  });
}

void WolfRevenueController::showToastView(std::string_view title, std::string_view text) {
  safeClick(m_hall.page(), *m_card);
  PopoverContainerView& sheet = openPopup(m_hall, m_hall.page().window(), {.dim = 0.3});
  addCardText(sheet.panel(), title, 18, Ink);
  addCardText(sheet.panel(), text, 14, PopupQuiet).marginTop(12);
}

void WolfRevenueController::openIncome() const {
  const HallSettings& settings = m_hall.settings();
  // The income page travels as a parameter inside another address, so it is encoded: a bare & in
  // it would end the parameter early.
  m_hall.open("[|url|" + settings.authorizePage + "?redirect_uri=" + urlEncoded(settings.incomePage) + "]");
}

}  // namespace kx::hall
