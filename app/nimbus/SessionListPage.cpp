/*
 * Shows one table of notice kinds followed by private chats, and registers its page with the host.
 * Requests and events don't touch the rows themselves: they change the inbox, the chats or the
 * pinned flags, and show() then rebuilds m_sessions from all three and reloads the table. Replies
 * may therefore arrive in any order. Inbox and chats are shared between the pages opened and the
 * bridge callbacks, while the pinned flags belong to one page.
 */
#include "app/nimbus/SessionListPage.h"

#include <algorithm>
#include <utility>

#include "foundation/text/timeAgo.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

using namespace nimbus;

// Builds the views of a cell once; show() then sets each changing part anew, so nothing of an
// earlier session stays behind.
class SessionRow {
 public:
  SessionRow(HostView& cell, LastTap* lastTap) : m_cell(cell), m_lastTap(*lastTap) {
    HostLinearLayout& row = cell.add<HostLinearLayout>().across().width(Dim::match()).height(72);
    row.gap(12).padding({Side, 0, Side, 0}).contentGravity({.y = Align::Center});
    m_picture = row.add<HostImageView>().size(48, 48).corner(24).background(Panel);
    HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).gap(4);
    m_title = addText(words, "", 16, Ink, Weight::Medium);
    m_text = addText(words, "", 13, Quiet);
    HostLinearLayout& end = row.add<HostLinearLayout>().gap(5).contentGravity({Align::End, Align::Start});
    m_time = addText(end, "", 11, Quiet);
    m_badge = addNightText(end, "", 10).align(Align::Center).background(Alarm).height(16).minWidth(16);
    m_badge->padding({4, 0, 4, 0}).corner(8);
  }
  void show(const SessionListPage::Session& session) {
    // A notice has no person, so its icon is inset by 11 on each side and takes 26 of the 48; a
    // photo fills the circle.
    m_picture->image(session.picture).padding(Insets::all(session.person.empty() ? 11 : 0));
    m_title->text(session.title);
    m_text->text(session.text);
    m_time->text(session.time);
    // 120 unread show as 99, and 0 hides the badge.
    m_badge->text(std::to_string(std::min(session.unread, 99))).hidden(session.unread == 0);
    m_lastTap.guard(m_cell, session.person);  // whoever has just answered moves up
  }

 private:
  HostView& m_cell;
  LastTap& m_lastTap;
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_title, m_text, m_time, m_badge;
};

}  // namespace

SessionListPage::SessionListPage(PageHost& page, const NimbusSettings& settings, std::shared_ptr<Inbox> inbox,
                                 std::shared_ptr<PrivateChats> chats)
    : m_nimbus(page, settings), m_inbox(std::move(inbox)), m_chats(std::move(chats)) {
  const HostSystem& system = m_nimbus.host().system;
  PageWindow& window = page.window();
  window.background(Paper).statusBarByLook();
  window.add<NavView>(page).titleText("消息");
  m_table = window.add<HostTableView>().left(0).right(0).top(system.statusBarHeight + NavView::Height).bottom(0);
  // Count and rows both read m_sessions when the table asks, so each change of that vector has to
  // be followed by a reload.
  m_table->rows<SessionRow>(
      m_life, [this] { return int(m_sessions.size()); },
      [this](SessionRow& row, int at) { row.show(m_sessions[std::size_t(at)]); }, &m_nimbus.host().lastTap);
  m_table->onRowTap(m_life, [this](int at) { m_sessions[std::size_t(at)].open(); });
  m_table->onRefresh(m_life, [this] { load(); });
  m_error = window.add<nimbus::NoResultView>().refreshNetError(true).width(Dim::match()).height(222).centerY().gone();
  m_error->blockClickRefresh([this] { load(); });
  // Fills the table with what inbox and chats already hold, before any request is made.
  show();
  m_chats->onNews.add(m_life, [this](const std::string& userId) {
    show();
    askWho(userId);
  });
  auto& events = m_nimbus.host().events;
  events.on("event_up_session", m_life, [this](const Value&) { askPinned(); });
  events.on("NIMBUS_UNREAD_COUNT_UPDATE", m_life, [this](const Value&) { show(); });
  window.onAppear(m_life, [this] { load(); });
}

void SessionListPage::load() {
  show();
  // The error view is uncovered first because show() hides it again if kinds are known. The other
  // way round it would cover a list that is still usable.
  m_inbox->ask(m_life, [this] {
    m_table->stopRefreshing();
    m_error->gone(false);
    show();
  });
  for (const std::string& userId : m_chats->people()) askWho(userId);
  m_chats->ask(m_life, [this] { askPinned(); });
}

void SessionListPage::askWho(const UserId& userId) {
  // A failed reply leaves the profile known so far in place.
  m_nimbus.api().call(URLType::UserProfile, {{"userId", userId}}, m_life, [this, userId](const ApiReply& reply) {
    if (!reply.ok) return;
    m_chats->profileOf(userId) = reply.data["profile"];
    show();
  });
}

void SessionListPage::askPinned() {
  // Without this function m_pinned gets no true entry and the chats keep the order of people().
  const auto& ask = m_nimbus.host().nimbus.getPinned;
  if (!ask) return;
  for (const std::string& userId : m_chats->people()) {
    ask(userId, m_life, [this, userId](bool isPinned) {
      // An unknown user starts as false, so a first answer of false redraws nothing and a first
      // answer of true does.
      if (std::exchange(m_pinned[userId], isPinned) != isPinned) show();
    });
  }
}

void SessionListPage::show() {
  std::vector<std::string> people = m_chats->people();
  // Stable, so both groups keep their order: with B and D pinned, A B C D becomes B D A C. The
  // vector is a copy, and the chats' own order isn't touched.
  std::ranges::stable_partition(people, [this](const std::string& userId) { return m_pinned[userId]; });
  m_sessions.clear();
  for (const Value& kind : m_inbox->kinds().items()) m_sessions.push_back(noticesOf(kind));
  for (const std::string& userId : people) m_sessions.push_back(chatWith(userId));
  if (m_inbox->kinds()) m_error->gone();
  m_table->reload();
}

SessionListPage::Session SessionListPage::noticesOf(const Value& kind) const {
  // The closure holds the type itself, because kind is a reference for this call only and the tap
  // comes later.
  const auto open = [this, type = kind["type"]] {
    m_nimbus.app().openGoto(m_nimbus.app().gotoVelaString("NoticeDetailPage.vela", Value::map({{"type", type}})));
  };
  return {.picture = kind["icon"].text(),
          .title = kind["title"].text(),
          .text = kind["text"].text(),
          .time = kind["time"].text(),
          .unread = m_inbox->unreadOf(kind),
          .open = open};
}

SessionListPage::Session SessionListPage::chatWith(const UserId& userId) const {
  // The last message gives the row its text, and its age is the host's clock minus "at": 1000 and
  // 700 give 300.
  const Value person = m_chats->profileOf(userId), said = m_chats->with(userId), latest = said[said.size() - 1];
  return {.picture = pictureOf(m_nimbus, person["photo"].text()),
          .title = nameOf(person),
          .text = latest["text"].text(),
          .time = timeAgo(m_nimbus.host().unixTime() - latest["at"].num()),
          .unread = m_chats->unreadOf(userId),
          .person = userId,
          .open = [this, userId] { m_nimbus.open().gotoChat(userId); }};
}

void addSessionList(Host& host, std::shared_ptr<const NimbusSettings> settings, std::shared_ptr<PrivateChats> chats) {
  const auto inbox = std::make_shared<Inbox>(host, settings->service, chats);
  // The factory shares ownership of the settings, since the page gets them as a plain reference.
  host.navigator.add("goto_nimbus_session_list", [settings, inbox, chats](PageHost& page) {
    return std::make_unique<SessionListPage>(page, *settings, inbox, chats);
  });
  HostNimbusBridge& app = host.nimbus;
  app.unread = [inbox] { return inbox->unread(); };
  // The capture takes the earlier handler before the assignment replaces it, so both run, the
  // earlier one first. It may be empty, hence the test.
  app.readAll = [inbox, told = app.readAll](int kind) {
    if (told) told(kind);
    inbox->readAll(kind);
  };
  // Bound to the host's life, as a feed can be created while no list is open.
  app.feedCreated = [&host, inbox, told = app.feedCreated] {
    if (told) told();
    inbox->ask(host.life());
  };
}

}  // namespace kx
