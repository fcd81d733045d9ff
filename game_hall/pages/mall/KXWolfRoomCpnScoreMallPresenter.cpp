/*
 * Loads the mall's goods and tasks, hands the answers to the panel, and carries out what its cells
 * ask for through m_actions: spending points, taking gifts and claiming rewards. Loading runs
 * goods first and tasks after them, and restarting m_goods, m_tasks or m_check drops the answer to
 * the earlier question of that kind. Buying leads from a question card through the Sale kept for
 * those goods to trade. m_panel is built from m_hall and m_actions, so both must stay declared
 * before it.
 */
#include "game_hall/pages/mall/KXWolfRoomCpnScoreMallPresenter.h"

#include <utility>

#include "foundation/page/AppBridge.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/MallRows.h"
#include "game_hall/pages/mall/KXWolfScoreTaskListCell.h"
#include "game_hall/pages/mall/mallCards.h"
#include "game_hall/pages/mall/previewVehicle.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Taken.title is also the toast in scoreDoExchange for a user who has left the mall by the time
// the gift is his.
constexpr GiftMessage SoldOut{"礼物告罄", "礼物已告罄，下次补货后再来吧\n需要完成首次送礼，才能兑换礼物\n哦！",
                              "再等等"},
    SendFirst{"领取", "每日对任意用户送礼后，才能兑换\n礼物哦，兑换的礼物会放入你的背\n包！", "放弃礼物"},
    Taken{"兑换成功", "你兑换的礼物已放入你的背包中，\n快去使用吧！", "再看看", 250, 0.1};

}  // namespace

KXWolfRoomCpnScoreMallPresenter::KXWolfRoomCpnScoreMallPresenter(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings),
      m_files(page),
      m_actions{.take =
                    [this](const Value& goods) {
                      // A gift needs the server's consent before a card opens; other goods go
                      // straight to the question.
                      if (typeOf(goods) == GoodsType::Gift) return giftExchange(goods);
                      exchange(goods);
                    },
                .preview = [this](const Value& goods) { previewVehicle(m_hall.page(), m_files, previewOf(goods)); },
                .claim = [this](const Value& task) { getScore(task); },
                .loadGoods = [this] { getGoodsList(); },
                .loadTasks = [this] { getTaskList(); }},
      m_panel(m_hall, m_actions) {
  page.window().onAppear(m_life, [this] {
    // Another page may have set the status bar its own way, so the choice is made again at each
    // appearance.
    m_panel.chooseClock();
    // The constructor loads everything itself, so the first appearance must not do it again. The
    // flag is read and cleared in one step, so one absence leads to one load.
    if (std::exchange(m_wasLeft, false)) getAll();  // the user may have done a task meanwhile
  });
  page.window().onDisappear(m_life, [this] { m_wasLeft = true; });
  getAll();
}

// ---- Loading. Each change asks anew, and an answer to an earlier question doesn't know of it.

void KXWolfRoomCpnScoreMallPresenter::ask(const Operation& operation, const LifeSign& owner, ServiceClient::Done done) {
  m_hall.api().call(operation, {}, owner, answered(std::move(done)));
}

// The refresh sign stops before the outcome is looked at, so a failure doesn't leave it turning.
// The failure is also told here, which is why the handlers passed in just skip their work when the
// reply isn't ok.
ServiceClient::Done KXWolfRoomCpnScoreMallPresenter::answered(ServiceClient::Done done) {
  return [this, done = std::move(done)](const ApiReply& reply) {
    m_panel.stopRefreshing();
    if (!reply.ok) m_hall.toast(reply.message, 2);
    done(reply);
  };
}

// The flag makes the goods answer ask for the tasks. Restarting m_tasks drops a task answer under
// way, which would show the state from before the change.
void KXWolfRoomCpnScoreMallPresenter::getAll() {
  m_asksTasksToo = true;
  m_tasks.restart();
  getGoodsList();
}

// Called while getAll is waiting, this drops the first goods answer, but m_asksTasksToo stays set,
// so the second answer still brings the tasks.
void KXWolfRoomCpnScoreMallPresenter::getGoodsList() {
  m_asksGoods = true;
  m_goods.restart();
  ask(op::scoreMallInfo, m_goods, [this](const ApiReply& reply) {
    m_asksGoods = false;
    if (reply.ok) m_panel.updateInfo(reply.data);
    // This stands outside the check of reply.ok, so the tasks are loaded even when the goods fail.
    if (std::exchange(m_asksTasksToo, false)) getTaskList();
  });
}

void KXWolfRoomCpnScoreMallPresenter::getTaskList() {
  m_tasks.restart();
  ask(op::scoreTaskList, m_tasks, [this](const ApiReply& reply) {
    if (reply.ok) m_panel.updateTaskList(reply.data["tasks"]);
  });
}

// ---- Points for goods, and for tasks

void KXWolfRoomCpnScoreMallPresenter::trade(const Operation& operation, ServiceClient::Fields fields, Told told,
                                            ServiceClient::Done done) {
  // The call gets two listeners. One hangs on the host's life and outlives the page, so it holds
  // host and a sign of m_life but not this, and speaks up only once the mall is gone. The other
  // hangs on m_life and runs while the mall is there.
  const Host& host = m_hall.host();
  const auto tell = [&host, told = std::move(told), mall = LifeSign(m_life)](const ApiReply& reply) {
    if (reply.ok && !mall.on()) host.navigator.toast(told(reply.data));
  };
  m_hall.api().call(operation, fields, host.life(), tell, m_life, std::move(done));
}

// Makes the Sale when an id first comes up and returns the same one afterwards. Adding to a
// std::map leaves references to its other entries valid.
Sale& KXWolfRoomCpnScoreMallPresenter::saleOf(const Value& goods) {
  return m_sales.try_emplace(goods["id"].text(), m_hall.page()).first->second;
}

void KXWolfRoomCpnScoreMallPresenter::offer(PopoverContainerView& card, const Value& goods) {
  saleOf(goods).offerOn(card, [&card] { card.dismiss(); });
}

// The card's button calls buy, buy receives pay, and pay reports through ended, so the Sale learns
// of the outcome before the mall acts on it.
void KXWolfRoomCpnScoreMallPresenter::exchange(const Value& goods) {
  const auto pay = [this, goods](const Sale::Ended& ended) {
    const auto done = [this, goods, ended](const ApiReply& reply) {
      ended(reply);
      if (reply.isLost()) saleOf(goods).withdraw();  // the card shows points that he may not have any more
      if (!reply.ok) return;
      m_hall.toast(reply.data["msg"].text(), 2);
      // Points and ownership have changed, so the list is asked for again.
      getGoodsList();
    };
    trade(
        op::scoreDoExchange, {{"goods_id", goods["id"]}, {"type", goods["type"]}},
        [](const Value& data) { return data["msg"].text(); }, answered(done));
  };
  offer(askToExchange(m_hall.page(), goods, [this, goods, pay] { saleOf(goods).buy({pay}); }), goods);
}

// A claim changes both the points and the task, hence getAll. The reward shown is read from the
// task as it was when pressed, not from the reply.
void KXWolfRoomCpnScoreMallPresenter::getScore(const Value& task) {
  const auto done = [this, task](const ApiReply& reply) {
    if (!reply.ok) return;
    getAll();
    showReward(m_hall.page(), rewardOf(task));
  };
  const auto told = [task](const Value&) { return "恭喜获得" + textOf(rewardOf(task)); };
  trade(op::getscore, {{"task_id", task["id"]}}, told, answered(done));
}

// ---- Gifts: the server says first whether the user may take one

void KXWolfRoomCpnScoreMallPresenter::giftExchange(const Value& gift) {
  // Pressing a second gift before the first answer arrives drops that answer, so its card can't
  // open late.
  m_check.restart();
  m_hall.api().call(op::scoreMallGiftExchange, {{"id", gift["id"]}}, m_check, [this, gift](const ApiReply& reply) {
    // Who has opened something else meanwhile goes on with that.
    if (reply.ok && !m_hall.page().window().isCovered()) showGiftCheck(gift, reply.data);
  });
}

// Type 1 shows SoldOut, 2 shows SendFirst and 3 goes on to the card that asks for a count; another
// number does nothing. The upper limit on that card is the balance from the gift as listed, not
// from the check.
void KXWolfRoomCpnScoreMallPresenter::showGiftCheck(const Value& gift, const Value& check) {
  enum Check : int { IsSoldOut = 1, MustSendFirst, MayTake };
  const int type = int(check["type"].num());
  const auto join = [this, room = check["goto_url"].text()] { joinRoom(room); };
  if (type == IsSoldOut) showGiftMessage(m_hall.page(), SoldOut, join);
  if (type == MustSendFirst) showGiftMessage(m_hall.page(), SendFirst, join);
  if (type != MayTake) return;
  const auto take = [this, gift](int count) { scoreDoExchange(gift, count); };
  offer(askHowMany(m_hall.page(), {gift, m_panel.points(), gift["balance"].whole(), take}), gift);
}

void KXWolfRoomCpnScoreMallPresenter::scoreDoExchange(const Value& gift, int count) {
  const auto told = [](const Value& data) {
    const std::string refusal = data["msg"].text();
    return refusal.empty() ? std::string(Taken.title) : refusal;
  };
  saleOf(gift).buy({.pay = [this, gift, count, told](const Sale::Ended& ended) {
    trade(op::scoreDoExchange, {{"goods_id", gift["id"]}, {"num", count}, {"type", gift["type"]}}, told,
          [this, gift, ended](const ApiReply& reply) {
            if (reply.isLost()) saleOf(gift).withdraw();
            // Only an empty text in msg lets an ok reply through to giftTaken. Anything else is
            // shown as a refusal, and points and stock stay as they are.
            const Value refusal = reply.data["msg"];
            if (reply.ok && !(refusal.isText() && refusal.text().empty())) return m_hall.page().toast(refusal.text());
            ended(reply);
            if (reply.ok) giftTaken(gift, reply.data);
          });
  }});
}

void KXWolfRoomCpnScoreMallPresenter::giftTaken(const Value& gift, const Value& reply) {
  // The points go first, because uploadCellData reloads the grid and its cells colour their
  // buttons by them.
  m_panel.updateScoreText(reply["my_points"].num());
  m_panel.uploadCellData(gift.copy().set("balance", reply["balance"]).set("num", reply["num"]));
  // A goods answer still under way may date from before this exchange and would put the old stock
  // back, so a new question replaces it.
  if (m_asksGoods) getGoodsList();
  showGiftMessage(m_hall.page(), Taken, [this, room = reply["goto_url"].text()] { joinRoom(room); });
}

// A game room below this page must be left for the other one.
void KXWolfRoomCpnScoreMallPresenter::joinRoom(const std::string& gotoText) const {
  // Without an answer from the app "0" is assumed, and the room opens directly. With "1" the host
  // gets an event instead, with the target in msg.
  const std::string below = m_hall.app().getBusinessDataFromNative("kxwolf_can_send_self").value_or("0");
  if (Value(below).num(1) == 0)
    m_hall.open(gotoText);
  else
    m_hall.host().events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", ""}, {"msg", gotoText}})));
  m_hall.appLogClick("jifengift001");
}

}  // namespace kx::hall
