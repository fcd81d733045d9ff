#pragma once
#include <functional>
#include <map>
#include <string>

#include "foundation/api/ServiceClient.h"
#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/question/Sale.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/mall/KXWolfScoreMallPanel.h"
#include "game_hall/pages/mall/MallActions.h"
#include "platform/services/HostNavigator.h"

namespace kx::hall {

// The points mall: points are earned by tasks and spent on decorations and on a few gifts a day.
class KXWolfRoomCpnScoreMallPresenter final : public Page {
 public:
  KXWolfRoomCpnScoreMallPresenter(PageHost& page, const HallSettings& settings);

 private:
  void getAll();  // first the goods
  void getGoodsList();
  void getTaskList();
  void ask(const Operation& operation, const LifeSign& owner, ServiceClient::Done done);
  using Told = std::function<std::string(const Value& data)>;  // what people hear who have left the mall meanwhile
  void trade(const Operation& operation, ServiceClient::Fields fields, Told told, ServiceClient::Done done);
  ServiceClient::Done answered(ServiceClient::Done done);

  void exchange(const Value& goods);
  void getScore(const Value& task);
  void giftExchange(const Value& gift);
  void showGiftCheck(const Value& gift, const Value& check);
  void scoreDoExchange(const Value& gift, int count);
  void giftTaken(const Value& gift, const Value& reply);
  void joinRoom(const std::string& gotoText) const;
  void offer(PopoverContainerView& card, const Value& goods);
  Sale& saleOf(const Value& goods);

  HallContext m_hall;
  FilePreLoadUtil m_files;
  const MallActions m_actions;
  KXWolfScoreMallPanel m_panel;
  bool m_asksGoods = false, m_asksTasksToo = false;
  bool m_wasLeft = false;               // for another page
  std::map<std::string, Sale> m_sales;  // by goods
  Lifetime m_goods, m_tasks, m_check;   // the latest question for each
  Lifetime m_life;
};

}  // namespace kx::hall
