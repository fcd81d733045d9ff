/*
 * Shows trending posts in tabs whose categories are fetched first. Only when they have arrived
 * does configUI build tabs and pager, and chosen then turns to the category the page was opened
 * with, or to the first. m_trendsId ties the rest together: it picks the current list, goes out
 * with each request and decides whether a reply still fits. Lists are made on demand, one for each
 * category id, and kept for the life of the page.
 */
#include "nimbus/pages/feed/NimbusHotListView.h"

#include "foundation/page/PageParams.h"
#include "foundation/widgets/ViewPlace.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/pages/feed/FeedReleaseView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double SkyHeight = 257.4, TabHeight = 50;

}  // namespace

NimbusHotListView::NimbusHotListView(PageHost& page, const NimbusSettings& settings)
    : FeedPage(page, settings, {.from = PageFrom::Trends, .joinWord = ActionType::other}),
      m_trendsId(m_nimbus.params().text("trendsId")),
      m_views(m_nimbus, 17148, "orbelle.hotdyn", Value::map({{"hot_label", m_nimbus.params().text("tabName")}})) {
  m_nimbus.user().isRegistered = false;
  PageWindow& window = page.window();
  window.background(Paper);
  const Color sky = Color::pair({222, 231, 255}, {24, 30, 56});
  window.add<HostView>()
      .width(Dim::match())
      .height(SkyHeight)
      .background(Gradient{{sky, Paper}, Gradient::TopToBottom});
  m_column = window.add<HostLinearLayout>().fill();
  m_column->add<NavView>(page).titleText("云穹热议榜").groundAlpha(0);
  showLoading(window, m_nimbus.host().system.statusBarHeight + NavView::Height + TabHeight);
  const HostSystem& system = m_nimbus.host().system;
  // Apps with the new menu get no publish button here, and m_buttons is not set.
  if (!hasNewMenu(system)) m_buttons = addPublishButton(window, system, [this] { act(ActionType::release, {}); });
  m_nimbus.host().events.on(Noti::RegisterDone, m_life, [this](const Value&) {
    for (const auto& [id, list] : m_lists) list->readerJoined();
    // Before the categories are there no list is current, and there is nothing to refresh.
    if (current()) autoRefresh();
  });
  listenToVotes();
  requestTrendsCategorList();
}

// ---- Categories

void NimbusHotListView::requestTrendsCategorList() {
  // The category request has a lifetime of its own, so trying again leaves the listeners bound to
  // m_life in place.
  m_asking.restart();
  m_nimbus.api().call(URLType::TrendScategoryList, {}, m_asking, [this](const ApiReply& reply) {
    m_loading.reset();
    if (!reply.ok) return showError();
    if (reply.reply["data"].isMap()) configUI(reply.data["categories"]);
  });
}

void NimbusHotListView::showError() {
  // A second failure keeps the view that is already up, whose tap asks for the categories again.
  if (m_error) return;
  m_error = m_nimbus.page().window().add<NoResultView>().width(Dim::match()).height(222).centerY();
  m_error->blockClickRefresh([this] { requestTrendsCategorList(); });
}

void NimbusHotListView::configUI(const Value& categories) {
  if (m_error) silence(*m_error);
  m_error = {};
  // Anything but a list becomes an empty one, so the loop and the pager can rely on size().
  m_categories = categories.isList() ? categories : Value::list();
  std::vector<std::string> names;
  int first = 0;
  for (int i = 0; i < m_categories.size(); ++i) {
    names.push_back(m_categories[i]["name"].text());
    // An id that matches no category leaves the first tab chosen. With ids 7, 9, 12 and m_trendsId
    // 9, the page opens on tab 1.
    if (!m_trendsId.empty() && idOf(i) == m_trendsId) first = i;
  }
  HostTabSegmentView& tabs = m_column->add<HostTabSegmentView>().width(Dim::match()).height(TabHeight);
  tabs.titles(names).normalColor(Ink).selectScale(1).selectWeight(Weight::Semibold);
  tabs.indicatorView(makeRef<HostView>()->size(16, 3).corner(1.5).background(Ink));
  m_column->add<HostView>().width(Dim::match()).height(0.5).background(Line);
  HostViewPager& pager = m_column->add<HostViewPager>().width(Dim::match()).weight(1);
  pager.pages<ViewPlace>(
      m_life, [this] { return m_categories.size(); },
      [this](ViewPlace& place, int tab) { place.show(listOf(tab).contentView()); });
  pager.scrollTo(first);
  tabs.link(pager).currentIndex(first).onSelected(m_life, [this](int tab, int) { chosen(tab); });
  // The listener was attached after the index had been set, so the first choice is made by hand.
  chosen(first);
}

// The map's [] puts in an empty pointer for an id not seen before, which is filled at once. Pager
// and chosen both come through here, so whichever is first makes the list and the other gets the
// same one.
FeedList& NimbusHotListView::listOf(int tab) {
  std::unique_ptr<FeedList>& list = m_lists[idOf(tab)];
  if (!list) {
    list = std::make_unique<FeedList>(
        m_nimbus, listActions(),
        FeedList::Options{
            .from = SourceFrom::trends, .requireId = "17149", .page = "orbelle.hotdyn", .action = "content.hotdyn"});
  }
  return *list;
}

void NimbusHotListView::chosen(int tab) {
  // The old list must be stopped before m_trendsId changes, because current() finds it by that id.
  if (FeedList* const before = current()) before->stopRefreshing();
  // Without categories there is no id to read, so the one from the page's parameters stays and is
  // asked for directly.
  m_trendsId = m_categories.empty() ? m_trendsId : idOf(tab);
  if (m_categories.empty()) return requestFeedList(true, Auto);
  turnedTo(listOf(tab));
}

// ---- Loading

FeedList* NimbusHotListView::current() {
  // find is used rather than [], which would leave an empty pointer in the map that the loop over
  // m_lists would then follow.
  const auto found = m_lists.find(m_trendsId);
  return found == m_lists.end() ? nullptr : found->second.get();
}

const Operation& NimbusHotListView::operation() const { return URLType::FeedTrendsList; }
// These fields stand alone; those of FeedPage are not added.
Record NimbusHotListView::fields() const { return Value::map({{"type", "TRENDS"}, {"trendsId", m_trendsId}}); }

// An answer without data names no category: it belongs to the list that asked.
bool NimbusHotListView::isWanted(const FeedList* asked, const ApiReply& reply) {
  if (reply.ok && !reply.reply["data"].isMap()) return asked == current();
  // If category 9 was asked and the user has since turned to 12, a reply naming 9 is refused. A
  // failed request is let through whichever list asked.
  return !reply.ok || reply.data["trendsId"].text() == m_trendsId;
}

// Who only looks around is left alone.
void NimbusHotListView::endReached(int, bool isTap) {
  if (isTap) m_nimbus.actions().checkHandleAction(ActionType::more);
}

}  // namespace kx::nimbus
