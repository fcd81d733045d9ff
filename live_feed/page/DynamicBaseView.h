#pragma once
#include <string>

#include "live_feed/core/LiveContext.h"
#include "live_feed/page/DynamicPresenter.h"
#include "live_feed/page/RowAdapter.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/MoreRows.h"

namespace kx::live {

// What pages differ in.
struct LivePageLook {
  static constexpr double Outside = 8;  // the rest of the margin belongs to the list: rows are cut off beyond it only
  static constexpr Grid TwoColumns{
      .span = 2,
      .itemGap = LiveContext::TileGap,
      .inset = {LiveContext::SideMargin - Outside, 0, LiveContext::SideMargin - Outside, 0},
      .waterfall = true};
  std::string_view title;
  MakeRows rows;
  RowKind notice = RowKind::Notice;  // that the user follows nobody
  bool hasTopButton = true;
  Value loadParams = Value::map();
  Grid grid = TwoColumns;
  double outside = Outside;
  bool resumesCovers = true;  // when the page comes back; else their videos wait until they come into view again
};

// What all pages are: a list below a title bar, which is pulled down for fresh rows. Users who follow nobody see rooms
// instead, and the one in the upper half of the screen plays.
class DynamicBaseView {
 public:
  virtual ~DynamicBaseView() = default;

 protected:
  DynamicBaseView(LiveContext& live, const LivePageLook& look);

  virtual void loadDataFinish(const ListAnswer& answer) {}  // its rows are shown by now
  virtual void loadMore() {}                                // most lists come whole
  virtual void viewAppear();
  virtual void viewDisappear();

  LiveContext& m_live;
  DynamicPresenter m_presenter;
  Rows m_rows;
  const Value m_loadParams;
  Ref<HostCollectionView> m_list;
  MoreRows m_more{[this] {
    m_refreshing.restart();  // whoever reads on keeps his place: a first page that comes late would take it
    loadMore();
  }};

 private:
  void createToolBar(const LivePageLook& look);
  void createList(const LivePageLook& look);
  void refresh(const Value& params);
  void finish(const ListAnswer& answer);
  void openTopButton() const;

  void checkShowPreview();
  void showPreview();
  void checkSlideGuideShow();

  const bool m_resumesCovers;
  bool m_cameUnseen = false;  // the rows, below another page
  RowAdapter m_adapter;
  std::string m_topButtonAction;
  Value m_asked;  // for the rows that are shown or on their way
  Ref<HostView> m_skeleton;
  bool m_hasScrolled = false, m_showsPreviews = false;
  Owned<HostView> m_guide;
  Lifetime m_refreshing, m_life;
};

}  // namespace kx::live
