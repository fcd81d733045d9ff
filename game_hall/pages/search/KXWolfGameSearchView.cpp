/*
 * Finds a room by its number and offers earlier numbers, recent rooms and recommended ones below
 * the input. Each appearance rebuilds the list and asks for new offers. A typed number goes
 * through startSearch(), one from the history through searchAgain(); both ask through find() and
 * end in enter(), which leaves for the room. Offers and searches run on separate lifetimes, so
 * renewing one doesn't end the other.
 */
#include "game_hall/pages/search/KXWolfGameSearchView.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/leadOn.h"
#include "foundation/toast/KZToast.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/pages/search/searchRows.h"
#include "platform/Host.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double BarHeight = 50;

}  // namespace

KXWolfGameSearchView::KXWolfGameSearchView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_history(m_hall.host().preferences, m_hall.app().getCurrentKanuId()) {
  addInputBox();
  addList();
  page.window().onAppear(m_life, [this] { appeared(); });
  // The rows are built for a certain width, so a new size needs new ones. m_offered keeps the last
  // offers for this, without another request.
  page.window().onSizeChanged(m_life, [this](Size) {
    showHistory();
    dealWithData(m_offered);
  });
  // Ends a running search, so that its answer can't lead away from a page the user has already
  // left.
  page.window().onDisappear(m_life, [this] { m_search.restart(); });
  page.after(0.1, m_life, [this] { m_input->showKeyboard(); });
}

void KXWolfGameSearchView::addInputBox() {
  PageHost& page = m_hall.page();
  HostView& bar = page.window().add<HostView>().left(0).right(0).top(m_hall.statusBar()).height(BarHeight);
  HostImageView& back = bar.add<HostImageView>().image("back_dark").size(36, 36).padding(Insets::all(6)).left(9);
  back.centerY().onTap([&page] { page.close(); });
  HostView& box = bar.add<HostView>().left(52).right(66).height(39).corner(18.5).centerY().background({245, 245, 245});
  box.add<HostImageView>().image("search_dark").size(20, 20).left(12).centerY();
  m_input = box.add<HostEditText>().singleLine().numeric().maxLength(10).returnKey(ReturnKey::Search);
  // The left padding clears the magnifier, which ends at 32, and the right one the clear button,
  // which takes 35.
  m_input->placeholder("请输入房间号").font(15).color(Ink).fill().padding({40, 0, 38, 0});
  // Over the field, which takes the taps of the whole box.
  HostImageView& clear = box.add<HostImageView>().image("close_gray").size(30, 30).padding(Insets::all(7)).right(5);
  clear.centerY().hidden().onTap([this] {
    m_input->text("");
    m_input->showKeyboard();
  });
  // The cross appears from the second digit on: "5" hides it, "50" shows it.
  m_input->onChange(m_life, [&clear](const std::string& text) { clear.hidden(text.size() < 2); });
  m_input->onReturn(m_life, [this] { startSearch(); });
  HostLabel& search = bar.add<HostLabel>().text("搜索").font(16, Weight::Bold).color(Ink).right(15).centerY();
  search.onTap([this] { startSearch(); });
}

void KXWolfGameSearchView::addList() {
  PageWindow& window = m_hall.page().window();
  HostScrollView& scroll = window.add<HostScrollView>().left(0).right(0).top(m_hall.statusBar() + BarHeight).bottom(0);
  const auto hideKeyboard = [&window] { window.dropFocus(); };
  scroll.onTap(hideKeyboard).onDragBegin(m_life, hideKeyboard).contentInset({0, 0, 0, m_hall.app().homeBarHeight()});
  HostLinearLayout& column = scroll.add<HostLinearLayout>().width(Dim::match());
  // History and offers have columns of their own, so either can be emptied and rebuilt while the
  // other stays.
  m_past = column.add<HostLinearLayout>().width(Dim::match());
  m_found = column.add<HostLinearLayout>().width(Dim::match());
}

void KXWolfGameSearchView::appeared() {
  showHistory();
  // Takes away the old offers until the new ones arrive; if the request fails, none are shown.
  dealWithData({});
  m_offer.restart();
  m_hall.api().call(op::toSearch, {}, m_offer, [this](const ApiReply& reply) {
    if (reply.ok) return dealWithData(reply.data);
    const std::string why = reply.error["em"].text();
    // A late failure, or one while another page lies on top, passes without a message.
    if (!reply.isLate && isOnTop(m_hall.page())) m_hall.page().toast(why.empty() ? "网络出错" : why);
  });
}

void KXWolfGameSearchView::showHistory() {
  m_past->removeAll();
  const auto numbers = m_history.read();
  if (numbers.empty()) return;
  addHistory(
      *m_past, m_hall.width(), numbers, [this](const std::string& number) { searchAgain(number); },
      [this] {
        m_history.clear();
        showHistory();
      });
}

void KXWolfGameSearchView::dealWithData(const Value& data) {
  m_offered = data;
  m_found->removeAll();
  // The callback keeps `source` as a view, which holds because only literals are passed in.
  const auto leaveBy = [this](std::string_view source) {
    return [this, source](const std::string& gotoText) { leave(gotoText, source); };
  };
  if (!data["recent"].empty()) addRecentRooms(*m_found, m_hall.width(), data["recent"], leaveBy("lastqug"));
  if (data["like"].empty()) return;
  addHeading(*m_found, "优质房间");
  for (const Value& person : data["like"].items()) addRecommended(*m_found, person, leaveBy("guesslike"));
}

// ---- By number

// One room is looked for at a time: the latest, as long as the user waits here.
void KXWolfGameSearchView::find(const std::string& number, std::function<void(const ApiReply&)> found) {
  m_search.restart();
  m_hall.api().call(op::doSearch, {{"roomid", number}}, m_search, std::move(found));
}

void KXWolfGameSearchView::startSearch() {
  // The number is kept before the answer comes, so numbers that lead nowhere enter the history
  // too.
  const std::string number = m_input->text();
  if (number.empty()) return KZToast(m_hall.page(), "房间号不能为空", {.background = black(0.5), .width = 155});
  m_hall.page().window().dropFocus();
  m_history.add(number);
  showHistory();
  find(number, [this, number](const ApiReply& reply) { enter(reply, number); });
}

// What was found once may be gone.
void KXWolfGameSearchView::searchAgain(const std::string& number) {
  constexpr int Unknown = 201;
  find(number, [this, number, written = m_input->text()](const ApiReply& reply) {
    // enter() goes on only if the field holds the number that was searched, so it is filled in
    // here. If the user has typed something else meanwhile, the field stays and enter() doesn't
    // lead away.
    if (m_input->text() == written) m_input->text(number);  // else he writes another one
    // Only code 201 gets a message of its own here; lost and other replies take the same way as a
    // typed search.
    if (reply.isLost() || reply.code != Unknown) return enter(reply, number);
    m_hall.page().toast(reply.message.empty() ? "房间不存在" : reply.message, 1);
  });
}

// Whoever corrects the number meanwhile doesn't want to go there.
void KXWolfGameSearchView::enter(const ApiReply& reply, const std::string& number) const {
  if (reply.isLost()) return m_hall.api().handleServerError(reply);  // the row would also tell who has left
  if (!reply.ok) return m_hall.page().toast(reply.message);
  if (m_input->text() == number) leave(reply.data["gotoStr"].text(), "searchroom");
}

// The source travels within the address, such as "searchroom" for a number and "guesslike" for a
// recommendation.
void KXWolfGameSearchView::leave(std::string_view gotoText, std::string_view source) const {
  m_hall.open(insertSource(gotoText, source));
}

}  // namespace kx::hall
