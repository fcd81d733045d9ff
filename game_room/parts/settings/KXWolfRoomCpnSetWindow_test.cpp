/*
 * Runs the panel against a simulated phone and server: the tests set the room's facts with merge,
 * prepare answers or refusals, tap items by their names and look at the requests, opened pages and
 * texts that follow. Some call toolItems, playItems or gameItems directly, which also yields items
 * outside the screen, or build a PanelTouches of their own to touch an item by its type. Time
 * passes only when the phone is advanced or a helper does so, which lets several tests bring
 * answers late or out of order.
 */
#include "game_room/parts/settings/KXWolfRoomCpnSetWindow.h"

#include <algorithm>

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/parts/settings/SettingsFixture.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

constexpr std::string_view Config = "v2/wolf/room/configInfo", Entrances = "v3/wolf/clientconfig/moreButtons",
                           Effects = "union/center/alterSimpleScreen", Flush = "v3/wolf/giftFlush/alterSwitch",
                           ChangeGame = "v2/wolf/setting/updateModel";

class MorePanel : public SettingsFixture {
 protected:
  ~MorePanel() override { panel.reset(); }
  void open() {
    panel->initUI(room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
    // Gives the sheet time to come in and the prepared answers time to arrive.
    phone.advance(1);
  }
  void reopen() {
    panel->dismissSetView();
    // The old sheet must have disappeared first, as initUI does nothing while there is one.
    phone.advance(0.5);
    open();
  }
  // The tools' title serves as the sign, because each opening has that section, whoever looks.
  bool isOpen() { return phone.shows("工具"); }
  // The items of a section in their order; those outside the screen too.
  static std::vector<std::string> names(const std::vector<PanelItem>& items) {
    std::vector<std::string> all;
    // A minus marks an item that is switched off, an exclamation mark one with a red dot.
    for (const PanelItem& item : items) all.push_back(item.name + (item.off ? "-" : "") + (item.red_show ? "!" : ""));
    return all;
  }
  std::string lastOpened() { return phone.opened.empty() ? "" : phone.opened.back(); }

  PanelState state;
  std::unique_ptr<KXWolfRoomCpnSetWindow> panel = std::make_unique<KXWolfRoomCpnSetWindow>(room);
};

// The user is number 7. While 2 owns the room, the panel has neither games nor a request for the
// configuration; once 7 owns it, both appear, together with the tools for managers.
TEST_F(MorePanel, hasWhatItsUserMayDo) {
  merge(R"({"owner": "2", "broadcast": 1, "flush_switch": 2, "simpleScreen": 0})");
  open();
  EXPECT_TRUE(phone.shows("玩法"));
  EXPECT_FALSE(phone.shows("模板"));
  EXPECT_EQ(phone.http.count(Config), 0);
  EXPECT_THAT(names(toolItems(room, {})),
              ElementsAre("分享", "发红包", "特效开关-", "礼物心愿", "举报", "客服反馈", "全局音乐", "全局弹幕"));

  merge(R"({"owner": "7"})");
  // The hidden games come as text and as a number, and both forms must count. Number 1 is vavu, as
  // a later test shows by the model it sends.
  answer(Config, R"({"hide": ["1", 3], "game_car_config": 1, "room_car_config": 0})");
  // The right to manage is read when the panel opens, so the new owner needs a new opening.
  reopen();
  EXPECT_TRUE(phone.shows("模板"));
  EXPECT_TRUE(phone.shows("闲聊"));
  EXPECT_FALSE(phone.shows("vavu"));
  EXPECT_FALSE(phone.shows("dovi"));
  PanelState manager{.managerPower = true};
  EXPECT_THAT(names(toolItems(room, manager)),
              ElementsAre("寻人广播", "分享", "发红包", "特效开关-", "礼物心愿", "举报", "房间设置", "直刷-",
                          "客服反馈", "全局音乐", "全局弹幕"));
  manager.configure(parseJson(R"({"game_car_config": 1, "room_car_config": 0, "bag_command_status": 1})"));
  const auto items = names(toolItems(room, manager));
  // Configured switches add items: the drive effect is offered but off, since room_car_config is
  // 0.
  EXPECT_THAT(std::vector(items.end() - 4, items.end()), ElementsAre("座驾动效-", "全局音乐", "全局弹幕", "口令红包"));
}

TEST_F(MorePanel, offersVideoGamesToNewEnoughApps) {
  merge(R"({"model_type": 11})");
  phone.host.system.appVersion = 5032;
  // Both 11 and 15 are to be hidden, but 11 is the game that runs, so it remains.
  const auto games = names(gameItems(room, parseJson("[11, 15]")));
  EXPECT_THAT(games, testing::Contains("vize")) << "the running game is always offered";
  EXPECT_THAT(games, testing::Not(testing::Contains("vozi")));
  EXPECT_THAT(games, testing::Not(testing::Contains("闲聊")));
  EXPECT_THAT(games, testing::Contains("台球!"));
}

// The number is written out up to 99, and 100 becomes "+99"; zero leaves the badge empty. The
// older app version gets a red dot in place of the number.
TEST_F(MorePanel, countsTheClansUnreadLines) {
  store.redDots.showFamilyIM = true;
  const auto badge = [this](int count, int version) {
    phone.host.system.appVersion = version;
    store.redDots.setFamilyIMChatNumber(count);
    for (const PanelItem& item : toolItems(room, {})) {
      if (item.type == menuSetItem::Item_FamilyIM) return item.number + (item.red_show ? "!" : "");
    }
    return std::string("none");
  };
  EXPECT_EQ(badge(0, 11000), "");
  EXPECT_EQ(badge(99, 11000), "99");
  EXPECT_EQ(badge(100, 11000), "+99");
  EXPECT_EQ(badge(5, 6805), "!");

  badge(100, 11000);
  open();
  EXPECT_TRUE(phone.shows("+99")) << "wider than the room that its cell leaves it";
}

// Positions count from 1: position 2 puts an entrance at index 1, and 99, beyond the end, puts it
// last. The entrance without a position comes first here.
TEST_F(MorePanel, putsConfiguredEntrancesWhereTheServerWantsThem) {
  answer(
      Entrances,
      R"({"playButtons": [{"name": "秋日祭", "icon": "a", "click_type": "2", "hasFullScreen": "1", "goto_url": "https://a?x=1", "uniStr": "autumn"},
                                        {"name": "最后", "position": 99}, {"name": "背景", "type": 41, "position": 2},
                                        {"name": "求助", "type": 28, "position": 4, "goto_url": "https://b?x=1"}]})");
  answer("v3/wolf/room/roomBgList", R"({"list": [{"name": "星夜"}]})");
  open();
  // Read from the phone's store, which also proves that the panel keeps the server's list.
  Value known = parseJson(phone.host.preferences.get("configEntranceSpKey", ""));
  const auto items = playItems(room, {.entrances = known});
  EXPECT_EQ(items[0].name + items[1].name + items[2].name + items.back().name, "秋日祭背景福利中心最后");

  tap("秋日祭");
  // The address already has a question mark, so the room's and the user's numbers are joined to it
  // with ampersands.
  EXPECT_EQ(lastOpened(), "[|url|https://a?x=1&cid=100&room_id=100&kanu_id=7&roomid=100&kanuid=7]");
  EXPECT_EQ(lastButton(), "autumn");
  EXPECT_FALSE(isOpen());

  // With no answer this time, the entrances can only come from the kept list.
  phone.http.fail(Entrances);
  open();
  EXPECT_TRUE(phone.shows("秋日祭")) << "known from the last time";
  const std::size_t before = phone.opened.size();
  tap("最后");
  EXPECT_EQ(phone.opened.size(), before) << "an entrance without a page opens none";
  open();
  tap("求助");
  // The entrance brings an address of its own, yet its type 28 is that of a tool, whose page and
  // button win.
  EXPECT_NE(lastOpened().find("service.html"), std::string::npos) << "where the tool of that number leads";
  EXPECT_EQ(lastButton(), "room_kf");
  open();
  tap("背景");
  EXPECT_TRUE(phone.shows("房间背景"));
}

// Each row names an item, the page it opens, the button reported for it and whether the panel
// closes. An empty button is not checked.
TEST_F(MorePanel, leadsToItsPages) {
  merge(
      R"({"mall": {"welfare_goto": "welfare"}, "nobility": {"nobility_goto": "nobles", "my_dress_goto": "nil"}, "relation_goto": "hunter",
            "red_packet_goto": "packets", "family": {"goto_url": "clan"}})");
  constexpr struct {
    std::string_view item, opens, button;
    bool closes = true;
  } cases[] = {
      {"福利中心", "welfare", "PointsMall_room"},
      {"贵族特权", "nobles", "click_room_royalButton"},
      {"狼族", "clan", "langzu002"},
      {"猎人等级", "hunter", ""},
      {"发红包", "packets", "", false},
  };
  for (const auto& c : cases) {
    // After an item that keeps the panel open this call changes nothing, since initUI ignores a
    // second opening.
    open();
    tap(c.item);
    EXPECT_EQ(lastOpened(), c.opens) << c.item;
    EXPECT_TRUE(c.button.empty() || lastButton() == c.button) << c.item;
    EXPECT_EQ(isOpen(), !c.closes) << c.item;
  }
  // Visiting the pages has put out their red dots.
  EXPECT_FALSE(store.redDots.getWelfareCenterRed());
  EXPECT_FALSE(store.redDots.getAristocraticPrivilegeRed());
  EXPECT_FALSE(store.redDots.getHunterLevelRedDot());

  // The red packet item came last in the table and left the panel open, so no opening is needed
  // here.
  tap("分享");
  EXPECT_TRUE(isOpen());
  EXPECT_THAT(log, ElementsAre("page share room_share"));
  const std::size_t before = phone.opened.size();
  tap("我的装扮");
  EXPECT_EQ(phone.opened.size(), before) << "nil is no page";
}

TEST_F(MorePanel, switchesWhenTheServerAgrees) {
  merge(R"({"simpleScreen": 0, "flush_switch": 1})");
  open();
  refuse(Effects, "稍后再试");
  tap("特效开关");
  EXPECT_TRUE(phone.shows("稍后再试"));
  // A refusal shows the server's words and leaves the switch alone.
  EXPECT_EQ(store.switches.getSimpleScreen(), 0);
  answer(Effects, R"({"simpleScreen": 1})");
  tap("特效开关");
  // The opposite of the present value is sent: 1 - 0 = 1.
  EXPECT_EQ(sent(Effects, "userSwitch"), "1");
  EXPECT_TRUE(phone.shows("已开启 礼物特效和入场动效!"));

  // State 3 is neither on nor off: the text is shown, the switch keeps its 1.
  room.events().post(PanelFlushSwitchUpdate{3, "直刷维护中"});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("直刷维护中"));
  EXPECT_EQ(store.switches.getFlushSwitchStatus(), 1);
  // Its callbacks do nothing; the tap is judged by what it sends and stores.
  PanelTouches touches(room, state, {[] {}, [] {}});
  touches.dealItemClickFunction({.type = menuSetItem::Item_PanelFlush});
  phone.advance(0.5);
  EXPECT_EQ(sent(Flush, "state"), "2");
  EXPECT_EQ(store.switches.getFlushSwitchStatus(), 2);
  // The answer to the first of two taps comes last.
  for (const int wanted : {1, 2}) {
    // The first answer takes 3 seconds and the second 2, so the older one arrives after the newer.
    // If it still counted, the switch would end at 1 and not at 2.
    phone.http.delay = 4 - wanted;
    touches.dealItemClickFunction({.type = menuSetItem::Item_PanelFlush});
    phone.turn();
    EXPECT_EQ(sent(Flush, "state"), std::to_string(wanted));
    // The push moves the switch before the answer comes, so that the next tap asks for the other
    // state.
    room.events().post(PanelFlushSwitchUpdate{wanted, ""});
  }
  phone.advance(4);
  phone.http.delay = 0;
  EXPECT_EQ(store.switches.getFlushSwitchStatus(), 2);
  touches.dealItemClickFunction({.type = menuSetItem::Item_Music});
  // Nothing was stored before, which counts as on, so the first flip writes "0".
  EXPECT_EQ(phone.host.preferences.get("global_music_switch", ""), "0");
  // The state given to these touches has no right to manage, hence the message.
  touches.dealItemClickFunction({.type = menuSetItem::Item_Drive});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("仅管理员身份可操作座驾动效开关"));
}

// The push knows better than the configuration that came before it.
TEST_F(MorePanel, followsThePasswordRedPacket) {
  answer(Config, R"({"bag_command_status": 1})");
  open();
  const double row = phone.find("分享")->toWindow().y;
  // The item stands at the far end of the tools' row, which has to be dragged sideways at the
  // height of its first items before it can be tapped.
  for (int i = 0; i < 3; ++i) phone.drag({340, row}, {20, row});
  phone.advance(1);
  tap("口令红包");
  EXPECT_EQ(sent("v2/wolf/bag/commandSwitch", "status"), "0");
  store.setOralRedStatus(0);
  // The event makes the panel drop the 1 of the configuration and go by the store's 0, so the next
  // tap sends "1".
  room.events().post(RefreshRedPacketSwitch{});
  phone.turn();
  tap("口令红包");
  EXPECT_EQ(sent("v2/wolf/bag/commandSwitch", "status"), "1");
}

TEST_F(MorePanel, asksHowASwitchStandsAfterALostAnswer) {
  constexpr std::string_view Switch = "v2/wolf/bag/commandSwitch";
  answer(Config, R"({"bag_command_status": 1})");
  open();
  const double row = phone.find("分享")->toWindow().y;
  for (int i = 0; i < 3; ++i) phone.drag({340, row}, {20, row});
  phone.advance(1);
  phone.http.fail(Switch);
  answer(Config, R"({"bag_command_status": 0})");
  tap("口令红包");
  phone.advance(1);
  tap("口令红包");
  EXPECT_EQ(sent(Switch, "status"), "1");
}

// Covers the questions before a change: the plain one, the warning about what the present game
// would lose, and the one about a running flow card. Cancelling any of them sends no request.
TEST_F(MorePanel, changesTheGameAfterItsQuestions) {
  open();
  tap("闲聊");
  EXPECT_FALSE(phone.shows("是否确认切换")) << "it runs already";

  page.warning = "当前有2个小屋在线";
  tap("vavu");
  EXPECT_TRUE(phone.shows("当前有2个小屋在线"));
  tap("取消");
  EXPECT_EQ(phone.http.count(ChangeGame), 0);

  tap("vavu");
  // The running game changes while the question is open, so the answer given for the old game does
  // not suffice and the new warning is put.
  merge(R"({"model_type": 3})");  // somebody else was quicker
  page.warning = "当前有3个小屋在线";
  tap("确定");
  EXPECT_TRUE(phone.shows("当前有3个小屋在线")) << "what this game loses is asked about too";
  tap("取消");
  EXPECT_EQ(phone.http.count(ChangeGame), 0);

  page.warning = "";
  refuse(ChangeGame, "正在游戏中");
  tap("vavu");
  tap("确定");
  EXPECT_EQ(sent(ChangeGame, "model"), "1");
  EXPECT_TRUE(phone.shows("正在游戏中"));
  // A refused change keeps the panel open; only a successful one closes it.
  EXPECT_TRUE(isOpen());

  lendFlowCard();
  PanelTouches touches(room, state, {[] {}, [] {}});
  touches.dealItemClickFunction({.type = menuSetItem::Item_GamePlay, .game = GameType::Billiard});
  phone.advance(0.5);
  tap("确定");
  EXPECT_TRUE(phone.shows("正在使用人气流量卡为当前房间引流如果切换玩法将放弃此次引流，是否继续？"));
  tap("取消");
  // Still the one request that was refused above: the cancelled change to billiards sent none.
  EXPECT_EQ(phone.http.count(ChangeGame), 1);
  // The mark for news goes with the first confirmation, even though the change was then given up
  // at the card's question.
  EXPECT_EQ(phone.host.preferences.get("wolf_room_game_switch_mode", ""), "0") << "no news any more";

  answer(ChangeGame, "{}");
  tap("vavu");
  tap("确定");
  EXPECT_EQ(phone.http.count(ChangeGame), 2) << "a game for visitors loses no card";
  EXPECT_FALSE(isOpen());
}

TEST_F(MorePanel, opensOnceAndStaysWhileItComes) {
  panel->initUI(room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  panel->initUI(room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  phone.advance(0.1);
  // A tap beside the sheet closes it, but not while it is still coming in. The same tap half a
  // second later does.
  phone.tap({180, 60});
  phone.advance(0.5);
  EXPECT_TRUE(isOpen());
  EXPECT_EQ(phone.http.count(Entrances), 1);
  phone.tap({180, 60});
  phone.advance(0.5);
  EXPECT_FALSE(isOpen());
}

// The request for the change belongs to the first opening. Its answer comes 2 seconds later,
// during the second, and must not close that one.
TEST_F(MorePanel, staysOpenWhenItsLastOpeningIsAnswered) {
  answer(ChangeGame, "{}");
  open();
  tap("vavu");
  phone.http.delay = 2;
  tap("确定");
  reopen();
  phone.advance(3);
  EXPECT_EQ(sent(ChangeGame, "model"), "1");
  EXPECT_TRUE(isOpen());
}

// The second opening asks for the same change while the first request is under way. One request
// serves both, and as the second opening asked too, its panel closes with the answer.
TEST_F(MorePanel, closesWhenItAsksForTheSameGameOnceMore) {
  answer(ChangeGame, "{}");
  open();
  phone.http.delay = 3;
  for (int time = 0; time < 2; ++time) {
    tap("vavu");
    tap("确定");
    if (time == 0) reopen();
  }
  EXPECT_TRUE(isOpen());
  phone.advance(3);
  EXPECT_EQ(phone.http.count(ChangeGame), 1);
  EXPECT_FALSE(isOpen());
}

// An answer may take longer than the way back into the panel.
TEST_F(MorePanel, opensOneSheetForTwoTaps) {
  constexpr std::string_view Backgrounds = "v3/wolf/room/roomBgList";
  answer(Entrances, R"({"playButtons": [{"type": 41, "icon": "background", "name": "背景", "goto_url": ""}]})");
  answer(Backgrounds, R"({"canChange": 1, "list": []})");
  for (int i = 0; i < 2; ++i) {
    // The opening itself is answered at once; only the list of backgrounds takes 3 seconds, long
    // enough for the second tap.
    phone.http.delay = 0;
    open();
    phone.http.delay = 3;
    tap("背景");
  }
  phone.advance(4);
  EXPECT_EQ(phone.http.count(Backgrounds), 1) << "the second tap waits for the same answer";
  const auto shown = phone.texts();
  EXPECT_EQ(std::ranges::count(shown, "房间背景"), 1);
}

}  // namespace
}  // namespace kx::room
