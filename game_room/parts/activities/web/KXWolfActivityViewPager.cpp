/*
 * Builds the box of web activities and serves its pager as adapter. A new list replaces the old
 * one, rebuilds the dots and takes the pager back to its first page. The cells go by the
 * activity's key, so the kind of page chosen when a cell is created suits the activity it is
 * filled with later.
 */
#include "game_room/parts/activities/web/KXWolfActivityViewPager.h"

#include <memory>
#include <string>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/activities/web/RoomWebPage.h"
#include "platform/Host.h"
#include "platform/services/HostScriptPageView.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double Width = 90, Height = 108, DotsTop = 100, Cross = 18;
constexpr double TurnTime = 5;
constexpr int PagesAhead = 10;  // an activity goes on while another one is seen

// A page of the web, or one of our own. Where the phone can show neither it stays empty.
class ActivityPage {
 public:
  ActivityPage(HostView& cell, RoomContext& room, bool isScript) : m_room(room), m_cell(cell) {
    if (isScript) {
      addScriptPage();
    } else {
      addWebPage();
    }
  }
  void show(const std::string& address, std::function<void()> action) {
    // With an action the tap has to reach the cell, so the web view gives up its touches.
    if (m_web) m_web->touchable(!action);
    if (action) {
      m_cell.onTap([this, action] {
        safeClick(m_room.page(), m_cell, 1);
        action();
      });
    }
    if (!address.empty() && m_load) m_load(address);
  }

 private:
  void addScriptPage() {
    if (!m_room.host().makeScriptPageView) return;
    const Ref<HostScriptPageView> page = m_room.host().makeScriptPageView();
    page->fill();
    m_cell.insert(Ref<HostView>(page));
    m_load = [page = page.get()](const std::string& address) { page->load(address); };
  }
  void addWebPage() {
    // The load function below holds the page and so keeps it alive. It is shared because
    // `std::function` needs captures that can be copied.
    const auto page = std::make_shared<RoomWebPage>(m_room, m_cell);
    if (page->view()) m_web = *page->view();
    m_load = [page, last = std::string()](const std::string& address) mutable {
      // `exchange` stores the new address and returns the last one, so filling the cell again with
      // the same address doesn't begin the page anew.
      if (std::exchange(last, address) != address) page->loadForUser(address);
    };
  }

  RoomContext& m_room;
  HostView& m_cell;
  std::function<void(const std::string& address)> m_load;
  Ref<HostView> m_web;
};

}  // namespace

KXWolfActivityViewPager::KXWolfActivityViewPager(RoomContext& room, HostView& layer, ActionOf actionOf)
    : m_room(room), m_actionOf(std::move(actionOf)) {
  m_box = layer.add<HostView>().size(Width, Height).right(10).clip().gone();
  m_pager = m_box->add<HostViewPager>().fill().autoTurn(TurnTime).ahead(PagesAhead);
  m_pager->adapter(m_life, *this).onPageChanged(m_life, [this](int page) {
    // The indicator counts from 1 and the pager from 0. With a single activity there are no dots.
    if (m_dots) m_dots->setCurrentPageColor(page + 1);
  });
  HostView& cross = m_box->add<HostView>().size(Cross, Cross).right(0).top(0).corner(Cross / 2).background(black(0.4));
  cross.onTap([this] { m_box->gone(); }).add<HostImageView>().image("close").size(10, 10).center();
}

void KXWolfActivityViewPager::refreshViewPager(std::vector<Value> list) {
  m_list = std::move(list);
  // A list with entries also brings back the box after its cross was tapped, so callers should
  // refresh when something has really changed.
  m_box->gone(m_list.empty());
  if (m_dots) m_dots->removeFromParent();
  m_dots = {};
  if (m_list.size() > 1) m_dots = m_box->add<KXWolfIndicator>(int(m_list.size()), white(), white(0.3)).top(DotsTop);
  m_pager->reload();
  m_pager->scrollTo(0, true);
}

void KXWolfActivityViewPager::create(HostCell& cell) {
  // The result is used unchecked: the cell's id must come from the present list, which is where
  // `reuseId` reads it.
  const auto shown =
      std::ranges::find(m_list, cell.reuseId(), [](const Value& item) { return item["activityIdStr"].text(); });
  cell.make<ActivityPage>(m_room, (*shown)["show_type"].text() == "2");
}

void KXWolfActivityViewPager::fill(HostCell& cell, RowAt at) {
  const Value item = m_list[std::size_t(at.row)];
  cell.as<ActivityPage>().show(item["goto_url"].text(), m_actionOf(item));
}

}  // namespace kx::room
