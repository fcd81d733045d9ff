/*
 * Stacks the user's card, his rooms and further functions in one scrolling column and keeps them
 * current. On each appearance loadCenter asks the server; a good answer is kept in m_shown and
 * handed to the three sections by updateView. Red dots take a shorter path: m_news is shared by
 * the card and the functions, a push or an appearance changes it, and showRedDots makes both read
 * it again.
 */
#include "game_hall/pages/person/KXWolfPersonMainView.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/AppBridge.h"
#include "foundation/widgets/NavigationBar.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

// m_menu is built from m_hall, so m_hall has to stay declared before it.
KXWolfPersonMainView::KXWolfPersonMainView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_menu(m_hall, page.window(), {}) {
  // Bar and sections come before the subscriptions below, whose handlers use their views
  // unchecked.
  addBar();
  addSections();
  m_menu.add("tag_dark", "标签管理", [this] {
    m_hall.appLogClick("hall007");
    m_hall.gotoPage("person_flush_setting");
  });
  m_hall.host().events.on("kBusinessGameReceivedMessage", m_life,
                          [this](const Value& message) { received(payloadOf(message)); });
  m_hall.events().on<OwnRoomMade>(m_life, [this](const OwnRoomMade&) { loadCenter(); });
  page.window().onAppear(m_life, [this] { appeared(); });
  // Lays out the last answer for the new width without asking again; before the first answer
  // m_shown is empty and updateView returns.
  page.window().onSizeChanged(m_life, [this](Size) { updateView(m_shown); });
}

void KXWolfPersonMainView::addBar() {
  PageHost& page = m_hall.page();
  NavigationBar& bar = page.window().add<NavigationBar>(page, "个人中心").titleSize(17);
  // Going back overwrites what the settings page stored under this key.
  bar.onBack([this] { m_hall.host().preferences.set("changeIsWealth", ""); });
  m_settings = bar.right().add<HostImageView>().image("set_dark").size(36, 36).padding(Insets::all(6)).gone();
  m_settings->onTap([this] { m_hall.gotoPage("person_set"); });
  HostImageView& more = bar.right().add<HostImageView>().image("more_dark").size(36, 36).padding(Insets::all(6));
  more.onTap([this, &page, &more] {
    safeClick(page, more);
    m_menu.show();
  });
}

void KXWolfPersonMainView::addSections() {
  PageHost& page = m_hall.page();
  HostScrollView& scroll = page.window().add<HostScrollView>().indicator(false);
  scroll.left(0).right(0).top(NavigationBar::heightOn(page)).bottom(0);
  HostLinearLayout& column = scroll.add<HostLinearLayout>().width(Dim::match());
  m_card = column.add<KXWolfGamePersonTopCell>(m_hall, m_news);
  m_rooms = column.add<KXWolfGamePersonMyHomeCell>(m_hall);
  m_functions = column.add<KXWOlfPeresonMoreCell>(m_hall, m_news);
  // The entrances overlap: the card moves from 0 to 1 second, the rooms from 0.4 to 1.2, the
  // functions from 0.8 to 1.4. The light sweeps at 1, when the card has arrived.
  enter(*m_card, 50, 1, 0);
  enter(*m_rooms, 40, 0.8, 0.4);
  enter(*m_functions, 30, 0.6, 0.8);
  page.after(1, m_life, [this] { m_card->showSanAnimation(); });
}

void KXWolfPersonMainView::enter(HostView& section, double from, double seconds, double delay) const {
  // Hidden at once, or a section with a delay would be seen in place before its entrance.
  section.alpha(0);
  m_hall.page().animate(section).y(from, 0).alpha(0, 1).seconds(seconds).after(delay).start();
}

void KXWolfPersonMainView::appeared() {
  m_hall.host().events.post("KXWolfGamePersonView_viewAppear", eventMessage());
  // Reset before showRedDots, which reads m_news.
  m_news.messageType = 0;
  showRedDots();  // other pages may have shown what was new

  loadCenter();
  m_hall.api().call(op::fetchUserSetStatus, {}, m_life, [this](const ApiReply& reply) {
    // A failed or empty reply leaves the button as it is, and nothing here hides it again.
    if (reply.ok && !reply.data.empty()) m_settings->gone(false);
  });
  // The reply isn't looked at; its arrival alone has the dots judged again.
  m_hall.api().call(op::getBeforeLevelInfo, {}, m_life, [this](const ApiReply&) { showRedDots(); });
}

void KXWolfPersonMainView::loadCenter() {
  const std::string self = m_hall.app().getCurrentKanuId();
  // m_center serves this question alone, so the restart leaves the handlers on m_life in force.
  m_center.restart();  // a room may have been made since the last question
  m_hall.api().call(op::requestUserCenter, {{"kanuid", self.empty() ? "0" : self}}, m_center,
                    [this](const ApiReply& reply) {
                      // A failure keeps m_shown and the sections as they were.
                      if (!reply.ok) return m_hall.page().toast(reply.message);
                      updateView(m_shown = reply.data);
                    });
}

void KXWolfPersonMainView::updateView(const Value& data) const {
  if (data.empty()) return;
  m_card->updateView(data["profile"], data["profile_more"]);
  // The rooms get the profile too, for the name and avatar that a new room starts with.
  m_rooms->updateView(data["own"], data["manage"], data["profile"]);
  m_functions->updateView(data["more"]);
}

void KXWolfPersonMainView::received(const Value& message) {
  constexpr int RedDot = 405;
  const Value data = message["data"];
  // The channel carries other messages as well; both the event and the id have to match before
  // m_news is touched.
  if (message["event"].text() != "wolf_hall" || data["eventid"].num() != RedDot) return;
  m_news.pushed(data);
  showRedDots();
}

void KXWolfPersonMainView::showRedDots() const {
  m_card->showRedDots();
  m_functions->showRedDots();
}

}  // namespace kx::hall
