#pragma once
#include <string>

#include "live_feed/page/DynamicPresenter.h"
#include "live_feed/page/RowAdapter.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostCollectionView.h"

namespace kx::live {

// What both pages are: a list below a title bar, which is pulled down for fresh rows. Users who follow nobody see rooms
// instead, and the one in the upper half of the screen plays.
class DynamicBaseView {
 public:
  virtual ~DynamicBaseView() = default;

 protected:
  explicit DynamicBaseView(LiveContext& live);

  virtual void loadDataFinish(const ListAnswer& answer) = 0;  // its rows are shown by now
  virtual void viewAppear();
  virtual void viewDisappear();

  LiveContext& m_live;
  DynamicPresenter m_presenter;
  Rows m_rows;
  const Value m_loadParams;
  Ref<HostCollectionView> m_list;
  Lifetime m_load;  // a refresh ends what was asked before

 private:
  void createToolBar();
  void createList();
  void refresh(const Value& params);
  void finish(const ListAnswer& answer);
  void openTopButton() const;

  void checkShowPreview();
  void showPreview();
  void checkSlideGuideShow();

  RowAdapter m_adapter;
  std::string m_topButtonAction;
  Ref<HostView> m_skeleton;
  bool m_hasScrolled = false, m_showsPreviews = false;
  Owned<HostView> m_guide;
  Lifetime m_life;
};

}  // namespace kx::live
