/*
 * Runs the hall's sheets, dialogs and small widgets on a simulated phone, and checks what a user
 * would see. Each test prepares server answers, opens a widget with the fixture's hall, lets time
 * pass and then looks at texts, pictures, requests or opened pages. The clock moves only through
 * calls such as advance(), so animations and delayed taps have to be waited for explicitly.
 */
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"
#include "game_hall/core/widgets/KXWolfComponentShare.h"
#include "game_hall/core/widgets/KXWolfFullTagLayout.h"
#include "game_hall/core/widgets/KXWolfRulePage.h"
#include "game_hall/core/widgets/KZContainerController.h"
#include "game_hall/core/widgets/NobilityDialog.h"
#include "game_hall/core/widgets/WolfSearchBar.h"
#include "game_hall/core/widgets/showAlert.h"
#include "platform/services/HostShare.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {
namespace {

class HallSheets : public HallFixture {
 protected:
  const HallSettings settings;
  // Built from settings, which therefore has to be declared before it.
  HallContext hall{phone.openEmpty(), settings};
};

TEST_F(HallSheets, showRulesWithTheirTables) {
  const Value rules = parseJson(
      R"([{"title":"规则","content":["一段话",5,{"title":"表","form":[["等级","奖励"],["1","http://a/b.png&amp;w=80&g=1"]]}]}])");
  // The rules travel as JSON text inside the JSON answer, hence toJson twice.
  answer("v3/wolf/baby/babyRuleConfig", toJson(Value::map({{"config_info", toJson(rules)}})));
  showRulePage(hall, "key");
  phone.advance(0.5);
  EXPECT_THAT(phone.texts(), testing::ElementsAre("玩法介绍", "规则", "一段话", "表", "等级", "奖励", "1"));
  EXPECT_EQ(phone.findPicture("http://a/b.png")->size().width, 80);
  EXPECT_EQ(phone.http.last("v3/wolf/baby/babyRuleConfig").params.keys(), std::vector<std::string>{"subKey"});
}

// Opens each sheet on a wide screen and then shrinks it. The title must still be visible, and the
// back key must still close the sheet before the next one is tried.
TEST_F(HallSheets, stayInReachWhenThePhoneIsFolded) {
  const Ref<HostView> page = makeRef<HostView>(), other = makeRef<HostView>();
  const std::function<void()> sheets[] = {[&] { showRulePage(hall, "key"); },
                                          [&] {
                                            openContainerSheet(hall.page(), {{"玩法介绍", page}, {"B", other}});
                                          }};
  for (const auto& open : sheets) {
    phone.unfold({800, 1000});
    open();
    phone.advance(0.5);
    phone.unfold({375, 667});
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("玩法介绍"));
    phone.back();
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("玩法介绍"));
  }
}

TEST_F(HallSheets, areTurnedAwayOnce) {
  int times = 0;
  showAlert(hall.page(), nullptr, {.title = "提示", .message = "一句话", .cancelled = [&times] { ++times; }});
  phone.advance(0.5);
  // The place is taken before the first tap, since the cross may be gone by the second.
  const Point cross = phone.findPicture("close_gray")->toWindow({10, 10});
  for (int tap = 0; tap < 2; ++tap) {
    phone.tap(cross);
    // Much shorter than the half second given to the sheet elsewhere, so the second tap comes
    // right behind the first.
    phone.advance(0.03);
  }
  EXPECT_EQ(times, 1);
}

// The first case falls to a lower level, the second to none, where the icon is empty and the
// substitute picture must appear.
TEST_F(HallSheets, tellHowNobilityIsLost) {
  std::unique_ptr<HostDialog> dialog;
  for (const auto& [level, icon, title, end] :
       {std::tuple{"子爵", "badge", "子爵特权", "现在贵族等级下降为子爵"}, {"", "", "特权", "现在贵族身份失效"}}) {
    // The assignment also destroys the dialog of the case before.
    dialog = showNobilityLoss(hall, {.levelName = level, .icon = icon, .before = "侯爵"});
    phone.turn();
    EXPECT_TRUE(phone.shows(title));
    EXPECT_TRUE(phone.shows("很遗憾，因为您近30天累计缇币消费未达到侯爵保级标准，" + std::string(end)));
    // Looks at the first character, as icon is a C string here and "" is not a null pointer.
    EXPECT_TRUE(phone.findPicture(*icon ? icon : "nobility_none"));
    phone.tap("确定");
    phone.advance(0.5);
    EXPECT_FALSE(dialog->isShown());
  }
  // Confirming a loss only closes the dialog and leads nowhere.
  EXPECT_TRUE(phone.opened.empty());
}

TEST_F(HallSheets, searchBarForgetsItsDotOnceTheWelfareCentreWasSeen) {
  const auto tap = [this](std::string_view text) {
    phone.tap(text);
    // Keeps this tap apart from the next one; the two quick taps on the search below leave this
    // wait out on purpose.
    phone.advance(0.4);
  };
  // Uses the same default as the bar, so a mark that was never written reads as "1".
  const auto mark = [this] { return phone.host.preferences.get("WOLF_GAME_ROOM_TASK_TIPS", "1"); };
  phone.window().add<WolfSearchBar>(hall);
  phone.turn();
  tap("福利");
  EXPECT_EQ(mark(), "1") << "nobody has said yet where the centre is";
  EXPECT_TRUE(phone.opened.empty());
  hall.known.welfareGoto = "centre";
  tap("福利");
  EXPECT_EQ(mark(), "0");
  EXPECT_THAT(phone.opened, testing::ElementsAre("centre"));
  phone.tap("搜索");
  phone.tap("搜索");
  // One page from the welfare centre and one from the search: the second of the two quick taps
  // must not count.
  ASSERT_EQ(phone.opened.size(), 2U) << "an impatient finger";
  EXPECT_THAT(phone.opened[1], testing::HasSubstr("search_page"));
}

TEST_F(HallSheets, holdPagesBelowTheirTitles) {
  std::vector<KZContainerController::Page> pages;
  for (const char* title : {"A", "B", "C"}) {
    pages.push_back({title, makeRef<HostView>()});
    pages.back().view->add<HostLabel>().text("page " + pages.back().title).center();
  }
  // The vector is copied here, but its Refs lead to the same views, so pages[0] can be measured
  // later.
  KZContainerController& container = openContainerSheet(hall.page(), pages).container.setSelectedIndex(5);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("page C")) << "the last one";
  // The sheet takes 0.68 of a screen 812 high, so its top lies at about 260.
  EXPECT_NEAR(container.toWindow({}).y, 812 * 0.32, 0.5);
  int selected = -1;
  container.onSelected(hall.life(), [&](int page) { selected = page; });
  phone.tap("A");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("page A"));
  EXPECT_EQ(selected, 0);
  const double before = pages[0].view->size().height;
  container.topView().add<HostView>().height(40);
  phone.turn();
  // The pager has the weight in the column, so what the upper area gains the pages lose.
  EXPECT_EQ(pages[0].view->size().height, before - 40);
  // At 200 this is above the sheet's top, so it must close the sheet.
  phone.tap({187, 200});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("page A"));

  const Ref<HostView> untitled = makeRef<HostView>();
  const HostView& alone = openContainerSheet(hall.page(), {{"", untitled}}).container;
  phone.advance(0.5);
  // Without any title the strip gives up its 50, and the page is as high as the whole container.
  EXPECT_EQ(untitled->size().height, alone.size().height);
}

// Follows a share from the request for its texts, through the user's choice, to the message that
// is sent and the toast.
TEST_F(HallSheets, shareAnActivityWithWhomTheUserPicks) {
  phone.host.share.open = nullptr;
  answer("v2/wolf/share/shareHallFeedInfo", R"({"titleString":"周星"})");
  KXWolfComponentShare share(hall);
  share.showBuninessShareView("9");
  share.showBuninessShareView("9");
  phone.turn();
  EXPECT_EQ(phone.http.count("v2/wolf/share/shareHallFeedInfo"), 1) << "a second tap does nothing meanwhile";
  EXPECT_EQ(phone.host.share.params["titleString"], "周星");
  phone.host.share.onConfirm.fire(parseJson(R"({"sync_type":"kanu_discuss","did":"d1"})"));
  phone.advance(0.4);
  const Value sent = phone.http.last("v2/wolf/share/sendHallMsg").params;
  // Joins room "9", receiver "d1" and type "3", to check all three at once.
  EXPECT_EQ(sent["roomid"].text() + sent["id"].text() + sent["type"].text(), "9d13");
  EXPECT_TRUE(phone.shows("分享成功"));
}

// Who has gone back before the answer came believes that his friend has it.
TEST_F(HallSheets, sayThatNothingWasSharedAlsoWhenTheyHaveGone) {
  phone.host.share.open = nullptr;
  answer("v2/wolf/share/shareHallFeedInfo", "{}");
  auto share = std::make_unique<KXWolfComponentShare>(hall);
  share->showBuninessShareView("9");
  phone.turn();
  // Holds the answer back so that the share object can be destroyed while the request is still
  // under way.
  phone.http.hold("v2/wolf/share/sendHallMsg");
  phone.host.share.onConfirm.fire(parseJson(R"({"sync_type":"kanu_friend","remoteid":"5"})"));
  share.reset();
  phone.http.answer("v2/wolf/share/sendHallMsg", parseJson(R"({"errcode": 500})"));
  phone.advance(0.4);
  EXPECT_THAT(phone.toasts, testing::ElementsAre("分享失败"));
}

// The same user is shown with room for 300 and then for 80: the SVIP tag goes, while age and charm
// level stay.
TEST_F(HallSheets, dropTheLastTagsThatDoNotFit) {
  auto& tags = phone.window().add<KXWolfFullTagLayout>(phone.page());
  const Value user =
      parseJson(R"({"sex":"M","age":20,"charm_level":5,"vip":{"isSvip":true},"vipLevel":6,"length":300})");
  tags.update(user);
  phone.turn();
  EXPECT_TRUE(phone.shows("SVIP6"));
  // Works on a copy, so user keeps its length of 300.
  tags.update(user.copy().set("length", 80));
  phone.turn();
  EXPECT_FALSE(phone.shows("SVIP6"));
  EXPECT_TRUE(phone.shows("20") && phone.shows("5"));
}

}  // namespace
}  // namespace kx::hall
