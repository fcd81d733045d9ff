/*
 * Builds the page that the live lists share and runs its loading. refresh() asks the presenter for
 * a first page, and finish() swaps the rows, reloads the list and then lets the derived view take
 * its part in loadDataFinish(). m_more holds the state of the further pages, and m_refreshing is
 * the lifetime of the question for the first one. Covers and previews follow what is in sight, so
 * they are looked at again after loading, scrolling and each return to the page.
 */
#include "live_feed/page/DynamicBaseView.h"

#include <algorithm>
#include <utility>

#include "foundation/color/darkTwins.h"
#include "foundation/events/EventBus.h"
#include "foundation/widgets/NavigationBar.h"
#include "live_feed/cells/LivePreviewCell.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/LiveTraceLog.h"
#include "live_feed/page/KaLiveSkeletonScreen.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

constexpr double PreviewDelay = 1.4, GuideDelay = 5;
constexpr std::string_view GuideWasShown = "LIVE_DYNAMIC_SLIDE_GUIDE";

}  // namespace

DynamicBaseView::DynamicBaseView(LiveContext& live, const LivePageLook& look)
    : m_live(live),
      m_presenter(live, look.rows, look.notice),
      m_loadParams(look.loadParams),
      m_resumesCovers(look.resumesCovers),
      m_adapter(live, m_rows) {
  PageWindow& window = live.page().window().background(groundPair(white()));
  m_skeleton = window.add<HostView>().width(Dim::match()).top(NavigationBar::heightOn(live.page())).bottom(0);
  showSkeletonScreen(*m_skeleton);
  createToolBar(look);
  createList(look);

  window.onAppear(m_life, [this] { viewAppear(); });
  window.onDisappear(m_life, [this] { viewDisappear(); });
  live.events().on<StreamerFollowed>(m_life, [this](const StreamerFollowed&) {
    // m_asked keeps the latest parameters, so a question for other previews is repeated as such.
    if (m_more.isBeginning()) refresh(m_asked);  // rows that were asked for earlier don't know it
  });
  live.events().on<PreviewReload>(m_life, [this](const PreviewReload&) {
    // A second wish for other previews is dropped while the first is open, but an ordinary refresh
    // gives way to it.
    if (m_more.isBeginning() && m_asked.has("is_change")) return;  // others are on their way
    m_list->scrollToTop(true);
    refresh(Value::map({{"is_change", 1}}));
  });
}

void DynamicBaseView::createToolBar(const LivePageLook& look) {
  auto& bar = m_live.page().window().add<NavigationBar>(m_live.page(), look.title);
  bar.titleSize(17).titleColor(textPair({50, 51, 51})).backPicture("back_dark", "back").background(groundPair(white()));
  if (!look.hasTopButton) return;
  bar.right().add<HostImageView>().image("set_dark", "set").size(36, 36).padding(Insets::all(6)).onTap([this] {
    openTopButton();
  });
}

void DynamicBaseView::createList(const LivePageLook& look) {
  m_list = m_live.page().window().add<HostCollectionView>();
  m_list->grid(look.grid)
      .left(look.outside)
      .right(look.outside)
      .top(NavigationBar::heightOn(m_live.page()))
      .bottom(0)
      .indicator(false);
  m_list->adapter(m_life, m_adapter);
  m_list->follow(m_more);
  m_list->onRefresh(m_life, [this] { refresh(m_loadParams); });
  // A drag counts only once previews are shown, and from then on it keeps the slide guide away.
  m_list->onDragBegin(m_life, [this] { m_hasScrolled |= m_showsPreviews; }).onScrollEnd(m_life, [this] {
    // Whoever reads on keeps his place: a first page that got no answer at first would take it.
    if (!m_list->isAtStart() && !m_more.isBeginning()) m_refreshing.restart();
    checkShowPreview();
  });
  // Sets off the first load, so the handlers above have to be in place.
  m_list->startRefreshing();
}

// ---- Loading

void DynamicBaseView::refresh(const Value& params) {
  m_asked = params;
  m_more.restart();
  // Ends the wait for an earlier answer, which could otherwise arrive late and replace newer rows.
  m_refreshing.restart();
  m_presenter.requestListData(params, m_refreshing, [this](const ListAnswer& answer) { finish(answer); });
}

// After a failure the rows that were there stay.
void DynamicBaseView::finish(const ListAnswer& answer) {
  // The grey shapes and the ring go after a failure too, or the page would seem to load for ever.
  m_skeleton->gone();
  m_list->stopRefreshing();
  if (!answer.ok) return m_more.failed();
  m_topButtonAction = answer.topButtonAction;
  // The adapter was given m_rows at the start, so the rows are replaced in place and the list is
  // told afterwards.
  m_rows = answer.list.rows;
  m_list->reload();
  // Cells that were filled out of sight are told to appear when the page does.
  m_cameUnseen = !m_live.isInSight();
  // No further page is assumed until loadDataFinish() says otherwise, as the feed does with
  // answer.more.
  m_more.begin(false);
  // Comes after the rows are in place, because the derived view sets its bounds for them.
  loadDataFinish(answer);
  m_showsPreviews = answer.isPreview;
  if (!m_showsPreviews) return;
  checkShowPreview();
  m_live.page().after(GuideDelay, m_life, [this] { checkSlideGuideShow(); });
}

void DynamicBaseView::openTopButton() const {
  const std::string settings = "[|goto_universal_velapage|" + m_live.settings().settingsPage + "|]";
  m_live.host().navigator.open(m_topButtonAction.empty() ? settings : m_topButtonAction, PageAnimation::None);
}

// ---- The page comes and goes

void DynamicBaseView::viewAppear() {
  m_live.page().window().statusBarByLook();
  // The exchange stands first, as it would be skipped behind a true m_resumesCovers and leave the
  // flag set for a later return.
  if (std::exchange(m_cameUnseen, false) || m_resumesCovers) {
    for (const HostCell* cell : m_list->visibleCells()) RowAdapter::contentOf(*cell)->appear();
  }
  checkShowPreview();
  m_live.reports().logAppear();
}

void DynamicBaseView::viewDisappear() {
  for (const HostCell* cell : m_list->visibleCells()) RowAdapter::contentOf(*cell)->disappear();
}

// ---- Previews

void DynamicBaseView::checkShowPreview() {
  // The cell is chosen when the delay is over, from what is in sight by then.
  if (m_showsPreviews) m_live.page().after(PreviewDelay, m_life, [this] { showPreview(); });
}

// At the start of the list only its first row comes into question, later the lowest one that begins above the middle.
void DynamicBaseView::showPreview() {
  const std::vector<HostCell*> cells = m_list->visibleCells();
  const double middle = m_live.page().window().size().height / 2;
  // One step back from rend is the first cell. Without cells the step is 0 and rend itself ends
  // the method below.
  const auto chosen = m_list->isAtStart()
                          ? std::prev(cells.rend(), !cells.empty())
                          : std::ranges::find_if(cells.rbegin(), cells.rend(), [&](const HostCell* cell) {
                              // The search runs from the bottom up: in a window 800 high, cells at
                              // 100, 350 and 600 give the one at 350.
                              return cell->frameInWindow().y < middle;
                            });
  if (chosen == cells.rend()) return;
  // Cells of another kind give null here and are passed over.
  if (const auto preview = dynamic_cast<LivePreviewCell*>(RowAdapter::contentOf(**chosen))) preview->showPreview();
}

// Shown once on each phone, to people who have not found out by themselves that there is more below.
void DynamicBaseView::checkSlideGuideShow() {
  TextStore& preferences = m_live.host().preferences;
  if (m_hasScrolled || m_guide || preferences.get(GuideWasShown, "0") != "0") return;
  // Noted before it plays, so a guide that is cut short counts as shown.
  preferences.set(GuideWasShown, "1");
  m_guide = m_live.page().window().add<HostView>().fill();
  m_guide->add<HostSvgaPlayer>(m_live.page()).size(100, 250).center().play(m_live.settings().slideGuide);
  m_guide->onTouch([this](const Touch& touch) {
    // Posted, so that the guide isn't destroyed inside its own touch handler.
    if (touch.phase == Touch::End) m_live.page().post(m_life, [this] { m_guide.reset(); });
  });
}

}  // namespace kx::live
