/*
 * Lays out a page with a navigation bar, a table and a view for the empty case, and fetches its
 * rows in portions of PageSize. PagedList calls ask for a portion and gets the outcome through
 * done; its other callback shows or hides the empty view. A subclass starts this with list(), once
 * its row type is known.
 */
#include "game_hall/core/widgets/ListPage.h"

#include "foundation/api/ServiceClient.h"
#include "foundation/page/AppBridge.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/pagePictures.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr int PageSize = 20;

}  // namespace

// The callbacks use m_look and m_empty, which are initialised after m_list, so nothing may load
// before the constructor is through.
ListPage::ListPage(PageHost& page, const HallSettings& settings, const Look& look)
    : m_hall(page, settings),
      m_list(
          look.keyOf, [this](std::int64_t at, auto done) { ask(int(at), done); },
          [this] { m_empty->gone(!m_list.isEmpty()); }),
      m_look(look) {
  HostView& window = page.window();
  addFootPicture(window);
  window.add<NavigationBar>(page, look.title);
  HostView& area = window.add<HostView>().left(0).right(0).top(NavigationBar::heightOn(page)).bottom(0);
  m_empty = area.add<KXWolfNoDataView>().gone();
  m_empty->setNoDataIconAndText("empty_list", look.empty);
  m_table = area.add<HostTableView>().fill().indicator(false);
  const double below = m_hall.host().system.isIos() ? 100 + m_hall.app().windowBottomMargin() : 60;
  m_table->contentInset({0, 0, 0, below});
  m_list.showIn(*m_table);
}

void ListPage::ask(int page, const PagedList::Done& done) {
  // The server counts rows, not pages: page 2 asks from index 40.
  const Value fields = Value::map({{"index", std::to_string(page * PageSize)}, {"count", std::to_string(PageSize)}});
  m_hall.api().call(m_look.operation, fields, m_life, [=, this](const ApiReply& reply) {
    if (!reply.ok) sayFault(reply);
    if (const Value time = reply.data["server_time"]; time && !m_look.readMark.empty())
      m_hall.host().preferences.set(m_look.readMark, time.text());
    const Value rows = reply.data["list"];
    // A reply without data counts as failed. An empty portion leaves the page number as it is, and
    // fewer than 20 rows end the list.
    done({.ok = reply.ok && reply.reply["data"],
          .rows = rows,
          .next = page + !rows.empty(),
          .more = rows.size() >= PageSize});
  });
}

void ListPage::sayFault(const ApiReply& reply) const {
  if (!reply.message.empty()) m_hall.toast(reply.message, 2);
}

}  // namespace kx::hall
