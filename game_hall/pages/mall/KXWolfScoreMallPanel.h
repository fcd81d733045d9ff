#pragma once
#include <array>

#include "foundation/widgets/SecondTimer.h"
#include "game_hall/pages/mall/Goods.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/HostTabSegmentView.h"

namespace kx::hall {

class HallContext;
struct MallActions;

// What the points mall shows: banners, the goods in one tab, the tasks in the other, and the user's points.
class KXWolfScoreMallPanel final {
 public:
  KXWolfScoreMallPanel(HallContext& hall, const MallActions& actions);

  void updateInfo(const Value& mall);
  void updateTaskList(const Value& tasks);
  void updateScoreText(double points);
  double points() const { return m_points; }  // that the user has
  void uploadCellData(const Value& goods);    // takes the place of those with the same id
  void stopRefreshing();
  void chooseClock();  // of the phone, which lies on the banner

 private:
  enum Tab : int { Shop, Tasks, TabCount };

  void addGoods();
  void fitGoods();
  void addTasks();
  void addTabs();
  void addPoints();
  void showBanners(const Value& banners);
  void tick(int passed);
  void reloadPushInfo(const Value& news);

  HallContext& m_hall;
  const MallActions& m_actions;
  Record m_goods;
  Value m_tasks, m_shownBanners;
  double m_points = 0;
  Ref<HostView> m_banners;
  Ref<HostTabSegmentView> m_tabs;
  Ref<HostCollectionView> m_goodsGrid;
  Ref<HostTableView> m_taskList;
  Ref<AmountView> m_score;
  SecondTimer m_clock;
  Lifetime m_life;
};

}  // namespace kx::hall
