/*
 * Checks the dots, styles and level shares as plain functions first, then whole pages on a
 * simulated phone. A page test prepares the server's answers, opens a page, taps, and reads the
 * shown texts, the opened addresses or the last request. Answers have to be set before the step
 * that asks for them. A later answer for the same address replaces the earlier one, which is how a
 * test changes the server's mind halfway.
 */
#include <vector>

#include "game_hall/core/HallFixture.h"
#include "game_hall/core/RedDotNews.h"
#include "game_hall/pages/person/KXWolfGamePersonLevelView.h"
#include "game_hall/pages/person/chipStyle.h"
#include "game_hall/pages/person/personItems.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

constexpr std::string_view Centre = "v2/wolf/user/centerV2", Status = "v2/wolf/setting/settingStatus",
                           Update = "v2/wolf/user/update";

TEST(PersonItems, showADotForWhatTheUserHasNotSeen) {
  // A case without a mark leaves the store empty, so isNewer compares with "0": a red_dot of 5
  // shows, a missing one gives 0 < 0 and doesn't. The mark "-1" forces a dot, since -1 < 0, and
  // the pushed record shows because 8 < 9.
  const struct {
    std::string_view name, item, push;
    bool isShown;
    std::string_view mark = "", seen = "";
  } cases[] = {
      {"nothing new", R"({"type":1})", "", false},
      {"a friend", R"({"type":1,"red_dot":5})", "", true},
      {"a friend that was seen", R"({"type":1,"red_dot":5})", "", false, "KX_WOLF_SAVE_RELATION_KEY", "5"},
      {"forced by the home page", R"({"type":1})", "", true, "KX_WOLF_SAVE_RELATION_KEY", "-1"},
      {"an application", R"({"type":1,"friend_apply_time":5})", "", true},
      {"a record by push", R"({"type":1})", R"({"type":11,"timestamp":9})", true, "friendShipMessageListTime", "8"},
      {"a first change of nobility", R"({"type":2,"before_level":101})", "", true},
      {"one that was seen", R"({"type":2,"before_level":101,"timestamp":5})", "", false, "KX_WOLF_SAVE_Nobility_time",
       "5"},
      {"one by push", R"({"type":2,"before_level":0})", R"({"type":4})", true},
      {"other chips", R"({"type":3,"red_dot":5})", "", false},
  };
  for (const auto& c : cases) {
    // Store and news are new for each case, so that no mark or push reaches the next one.
    TextStore preferences;
    RedDotNews news;
    if (!c.mark.empty()) preferences.set(c.mark, c.seen);
    if (!c.push.empty()) news.pushed(parseJson(c.push));
    EXPECT_EQ(hasChipNews(parseJson(c.item), news, preferences), c.isShown) << c.name;
  }
}

TEST(PersonItems, showADotForFunctionsWithNewsOrTasks) {
  const struct {
    std::string_view name, item, push;
    bool isShown;
  } cases[] = {
      {"an old car", R"({"type":8,"red_dot":5})", "", false},
      {"a new car", R"({"type":8,"red_dot":8})", "", true},
      {"a new car by push", R"({"type":8})", R"({"type":5,"timestamp":9})", true},
      {"a family without news", R"({"type":6,"red_dot":5})", "", false},
      {"a family's task", R"({"type":6})", R"({"type":9,"is_show":1})", true},
      {"a sect without tasks", R"({"type":5,"red_dot":9})", R"({"type":12,"is_show":0})", false},
      {"a sect's task", R"({"type":5,"task_red_dot":1})", "", true},
      {"a sect's sword", R"({"type":5})", R"({"type":13,"is_show":1})", true},
      {"nobility has its dot on the card", R"({"type":2,"before_level":101})", R"({"type":4})", false},
  };
  for (const auto& c : cases) {
    // The car and the family were last seen at 7. A red_dot of 5 is older, one of 8 is newer, and
    // a push at 9 counts although the item tells no time.
    TextStore preferences;
    for (const std::string_view key : {"KX_WOLF_SAVE_Time_Car_KEY", "KX_WOLF_SAVE_Time_Family_KEY"})
      preferences.set(key, "7");
    // Without this mark every family would show its dot, and the case without news could not be
    // checked.
    preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "1");
    RedDotNews news;
    if (!c.push.empty()) news.pushed(parseJson(c.push));
    EXPECT_EQ(hasFunctionNews(parseJson(c.item), news, preferences), c.isShown) << c.name;
  }
  // With an empty store two conditions hold: the first-visit mark reads as 0, and the default of
  // -1 lies below the missing time.
  EXPECT_TRUE(hasFunctionNews(parseJson(R"({"type":6})"), {}, TextStore())) << "the family was never visited";
}

TEST(ChipStyle, followsTheNobility) {
  // A name without a style gives an empty result, so a caller must test it before reaching for the
  // colours.
  EXPECT_FALSE(getNobilityConfiger("别的", 1));
  EXPECT_EQ(getNobilityConfiger("贵族等级", 6)->colors.text, Color(160, 124, 88));
  EXPECT_EQ(getNobilityConfiger("贵族等级", 6)->colors.ground, Color(235, 191, 255));
  // Levels 7 and 9 share one text colour.
  EXPECT_EQ(getNobilityConfiger("我的密友", 9)->colors.text, getNobilityConfiger("我的密友", 7)->colors.text);
}

class PersonTest : public HallFixture {
 protected:
  // The opened address is JSON whose "prm" is a text that holds JSON again, hence the two parses.
  // Something must have been opened before, or back() has nothing to give.
  std::string entry() const {
    return parseJson(parseJson(phone.opened.back())["m"]["prm"].text())["params"]["entry"].text();
  }
  // The half second keeps one tap apart from the next, as quick repeats may count as one.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.5);
  }
  // Rows are 50 high, with row 0 at 69 below the status bar and row 1 at 119. Only switches that
  // are shown count: isMask is row 1 in changesSettings, but row 0 where the status lacks
  // iswealth.
  void tapSwitch(int row) {
    phone.tap({340, phone.host.system.statusBarHeight + 69 + 50 * row});
    phone.advance(0.5);
  }
};

TEST_F(PersonTest, asksAnewEachTimeItIsSeen) {
  answer(Centre, R"({"profile":{"name":"甲"}})");
  open("person_center");
  EXPECT_EQ(phone.http.last(Centre).params["kanuid"].text(), phone.host.user.id);
  EXPECT_TRUE(phone.shows("甲"));
  phone.http.on(Centre, parseJson(R"({"errcode":5,"errmsg":"忙"})"));
  // Another page covers the centre, and going back makes it appear again, which asks a second
  // time. That answer is an error, so its message is shown over the old content.
  open("person_set");
  phone.back();
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Centre), 2);
  EXPECT_EQ(phone.toasts.back(), "忙");
  EXPECT_TRUE(phone.shows("甲")) << "what was shown stays";
}

TEST_F(PersonTest, leavesNoLightOnTheCard) {
  // The light is recognised by its colour in the written-out painting: white at an opacity of 0.7.
  const auto isLit = [this] { return phone.painting().find("(255,255,255,0.7)") != std::string::npos; };
  open("person_center");
  phone.advance(1.2);
  EXPECT_TRUE(isLit());
  phone.advance(2);
  // A new size lays the card out again after the light has passed; this must not leave it standing
  // there.
  phone.unfold({800, 1000});
  EXPECT_FALSE(isLit());
}

TEST_F(PersonTest, leadsToWhatTheServerNames) {
  // Five chips are sent, two of them empty. The empty ones take up places too, so the fifth falls
  // outside the four that are shown.
  answer(Centre, R"({"profile":{"name":"甲","nobility_level":103},
      "profile_more":[{"name":"贵族等级","type":2,"goto":"[n|b|l]","button_id":"p1"},{"name":"密友","type":1,"button_id":"nil"},{},{},{"name":"第五"}],
      "more":[{"name":"座驾","type":8,"goto":"[c|a|r]"}]})");
  open("person_center");
  phone.advance(2);
  EXPECT_FALSE(phone.shows("第五"));
  tap("贵族等级");
  EXPECT_EQ(phone.opened.back(), "[n|b|l]");
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "p1");
  // Only nobility leaves this record, in addition to the log of its button.
  EXPECT_EQ(lastClick()["require_id"].text(), "13254");
  tap("密友");
  // The chip names no address and its button is "nil", so neither the opened pages nor the logged
  // clicks grow.
  EXPECT_EQ(phone.opened.size(), 1u);
  EXPECT_EQ(phone.http.count("v2/wolf/data/appLog"), 1);
  tap("座驾");
  EXPECT_EQ(phone.opened.back(), "[c|a|r]");
}

TEST_F(PersonTest, wearsItsHighestRankAmongTheTags) {
  // Both ranks are given, and super_level 1 wins over nobility_level 100: the tag is nobility_107.
  answer(Centre, R"({"profile":{"name":"甲","nobility_level":100,"super_level":1}})");
  open("person_center");
  phone.advance(0.5);
  EXPECT_TRUE(phone.findPicture("nobility_107"));
}

TEST_F(PersonTest, isAMemberWhoseMembershipIsKnown) {
  // Both profiles say is_vip 1, but only the first brings the "vip" details, and without them no
  // tag is shown. The fragment starts with a comma because it is put behind is_vip within the same
  // object.
  for (const auto& [vip, isShown] : {std::pair{R"(,"vip":{"year":0,"level":5})", true}, {"", false}}) {
    answer(Centre, R"({"profile":{"name":"甲","is_vip":1)" + std::string(vip) + "}}");
    open("person_center");
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("VIP"), isShown) << vip;
  }
}

TEST_F(PersonTest, hasSettingsOnlyWhenTheServerHas) {
  // An empty status means that there is nothing to set, so the button stays away.
  answer(Status, "{}");
  open("person_center");
  EXPECT_FALSE(phone.findPicture("set_dark"));
  phone.tapPicture("more_dark");
  tap("标签管理");
  EXPECT_EQ(entry(), "person_flush_setting");
  answer(Status, R"({"isMask":1})");
  // Coming back asks for the status again, and isMask now brings the button.
  phone.back();
  phone.advance(1);
  phone.tapPicture("set_dark");
  phone.advance(0.5);
  EXPECT_EQ(entry(), "person_set");
}

TEST_F(PersonTest, showsOwnAndManagedRooms) {
  answer(Centre, R"({"own":{"name":"一二三四五六七八","num":5,"goto":"[o|w|n]","gameinfo":{"desc":"闲聊"}},
      "manage":[{"name":"朋友家","num":1,"gameinfo":{"desc":"拍卖","mode":2}}]})");
  open("person_center");
  phone.advance(2);
  // The name of eight characters is cut to seven. The people shown are one fewer than "num": 5
  // becomes 4/12 and 1 becomes 0/12.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"我的", "一二三四五六七", "闲聊·4/12", "管理", "朋友家", "拍卖·0/12"}));
  tap("一二三四五六七");
  EXPECT_THAT(phone.opened, ElementsAre("[o|w|n]"));

  answer(
      Centre,
      R"({"own":{"name":"新房","status":{"type":3},"gameinfo":{"desc":"闲聊"}},"profile":{"name":"甲","avatar":"portrait_1"}})");
  open("person_center");
  phone.advance(2);
  // Status type 3 puts the review notice in place of the description, and a missing "manage" gets
  // a text of its own.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"审核中", "暂无管理"}));
  EXPECT_FALSE(phone.shows("闲聊"));

  answer(Centre, R"({"profile":{"name":"甲","avatar":"portrait_1"}})");
  open("person_center");
  phone.advance(2);
  tap("创建房间");
  tap("创建");
  const Value created = phone.http.last("v2/wolf/center/create").params;
  // Without any input the new room takes the name and the picture of the profile.
  EXPECT_EQ(created["name"].text() + created["cover"].text(), "甲portrait_1");

  tap("创建房间");
  // Uploads one cover whose answer takes the given seconds. The delay is set back to 0 at once, so
  // that it holds for this upload alone.
  const auto pick = [this](const std::string& cover, double seconds) {
    answer("v2/wolf/upload/cover", R"({"max_jpg":")" + cover + R"("})");
    phone.http.delay = seconds;
    for (int finger = 0; finger < 2; ++finger) phone.tap("编辑");
    phone.http.delay = 0;
    phone.advance(0.5);
  };
  // The slow upload starts first and is due after 2 seconds, while the quick one is answered right
  // away. The 3 seconds that follow let the slow answer arrive last, where it must not replace the
  // newer picture.
  pick("slow", 2);
  pick("quick", 0);
  EXPECT_EQ(phone.http.count("v2/wolf/upload/cover"), 2) << "two quick taps are one";
  phone.advance(3);
  tap("创建");
  EXPECT_EQ(phone.http.last("v2/wolf/center/create").params["cover"], "quick") << "the picture that is shown";
}

TEST(LevelProgress, staysWithinItsLevel) {
  const struct {
    LevelProgress now;
    double share;
  } cases[] = {{{3, false, 100, 150, 200}, 0.5},
               {{3, false, 100, 90, 200}, 0},
               {{3, true, 100, 90, 200}, 1},
               {{3, false, 100, 300, 200}, 1},
               {{3, false, 100, 150, 100}, 0}};
  for (const auto& c : cases) EXPECT_EQ(c.now.share(), c.share) << c.now.value;
}

TEST_F(PersonTest, explainsLevels) {
  answer("v2/wolf/user/charm", R"({"charm_level":3,"charm_curr":100,"charm_next":200,"charm_value":150,
      "charm_level_config":[{"level":0,"min":0,"max":9},{"level":"5","min":10,"max":99}]})");
  open("person_charm");
  // Charm ranges are shown tenfold, so 10 to 99 reads 100-990. The row of level 0 is left out, and
  // a level may come as text.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"魅力等级·3级", "LV.3", "还需要60升级到 LV4", "5", "100-990"}));
  EXPECT_FALSE(phone.shows("0-90"));

  answer("v3/wolf/giftFlush/info", R"({"level":3,"currExp":100,"nextExp":200,"exp":150,
      "levelExp":[{"level":"flush.7","levelRange":"1-9"}]})");
  open("person_flush");
  // Here ranges are shown as they come, 200 - 150 leaves 50, and of "flush.7" only the 7 is shown.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"直刷等级·3级", "还需要50升级到 LV4", "7", "1-9"}));
  phone.http.on("v3/wolf/giftFlush/info", parseJson(R"({"errcode":1,"errmsg":"忙"})"));
  open("person_set");
  phone.back();
  phone.advance(1);
  // A failed renewal adds its message and keeps the levels.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"忙", "直刷等级·3级"}));
}

TEST_F(PersonTest, switchesLabelsWhenTheServerAgrees) {
  constexpr std::string_view Modify = "v3/wolf/userOption/alterLabelSwitch";
  // Joins key and state of the last change, so "brushGiftLabel0" means that this label was turned
  // off.
  const auto sent = [this] {
    const Value params = phone.http.last(Modify).params;
    return params["labelKey"].text() + params["state"].text();
  };
  // When the states can't be read, a tap must send nothing, as its opposite would be a guess.
  phone.http.fail("v3/wolf/userOption/labelSwitch");
  open("person_flush_setting");
  tapSwitch(0);
  EXPECT_EQ(phone.http.count(Modify), 0) << "their state is not known";

  answer("v3/wolf/userOption/labelSwitch", R"({"brushGiftLabel":1,"charmLabel":"1"})");
  open("person_flush_setting");
  tapSwitch(0);
  EXPECT_EQ(sent(), "brushGiftLabel0");
  // The refused change leaves the switch off, so the next tap asks for 1 again and not for 0.
  phone.http.on(Modify, parseJson(R"({"errcode":1,"errmsg":"稍后再试"})"));
  tapSwitch(1);
  EXPECT_EQ(sent(), "charmLabel1") << "only the number is on";
  EXPECT_TRUE(phone.shows("稍后再试"));
  tapSwitch(1);
  EXPECT_EQ(sent(), "charmLabel1") << "it has not turned";
}

TEST_F(PersonTest, changesSettings) {
  // There is no isColor and no accompany_gift, so the rows for both stay away although
  // is_accompany is on.
  answer(Status, R"({"iswealth":"1","isMask":0,"is_accompany":1})");
  std::vector<std::string> heard;
  // Declared after `heard`, so it ends first and no listener outlives the list it writes to.
  const Lifetime life;
  for (const std::string_view name : {"NTF_KX_WEALTH_CHANGE", "MaskStateChange"}) {
    phone.host.events.on(name, life, [&heard, name](const Value& message) {
      heard.push_back(std::string(name) + payloadOf(message)["iswealth"].text());
    });
  }
  // The room passed in here comes back as "cid" in each update that the test looks at.
  open("person_set", Value::map({{"m_ext", Value::map({{"roomid", "7"}})}}));
  EXPECT_FALSE(phone.shows("炫彩昵称"));
  EXPECT_FALSE(phone.shows("陪伴礼物设置")) << "no gift is known";
  answer(Update, R"({"iswealth":0})");
  tapSwitch(0);
  EXPECT_EQ(phone.http.last(Update).params["iswealth"], "0") << "shown again";
  EXPECT_EQ(phone.http.last(Update).params["cid"], "7");
  EXPECT_EQ(phone.host.preferences.get("changeIsWealth", ""), "0");
  EXPECT_THAT(heard, ElementsAre("NTF_KX_WEALTH_CHANGE0"));

  // A refusal leaves the mask off, so both taps send 1. The click is logged all the same, but no
  // MaskStateChange is heard.
  phone.http.on(Update, parseJson(R"({"errcode":1,"em":"没有特权"})"));
  for (int time = 0; time < 2; ++time) {
    tapSwitch(1);
    EXPECT_EQ(phone.http.last(Update).params["isMask"], "1");
  }
  EXPECT_TRUE(phone.shows("没有特权"));
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "click_mysteryButton_selfset_open");
  EXPECT_EQ(heard.size(), 1u);
}

TEST_F(PersonTest, showsWhetherOthersReadTheNameAfterALostAnswer) {
  answer(Status, R"({"isMask":1,"isColor":1})");
  open("person_set");
  // The update's answer is lost, so the page can't know whether the mask changed and asks for the
  // status. That says 0, and the next tap therefore sends 1.
  phone.http.fail(Update);
  answer(Status, R"({"isMask":0})");
  tapSwitch(0);
  EXPECT_EQ(phone.http.last(Update).params["isMask"], "0");
  tapSwitch(0);
  EXPECT_EQ(phone.http.last(Update).params["isMask"], "1") << "the server had done it";

  // He turns it off before the page knows, and the older answer comes last.
  answer(Update, R"({"isMask":1})");
  // This update is answered, so the mask is surely on before the next answer gets lost.
  tapSwitch(0);
  // From here questions for the status stay open until come() answers them, which lets taps fall
  // in between.
  phone.http.hold(Status);
  phone.http.fail(Update);
  tapSwitch(0);
  answer(Update, R"({"isMask":0})");
  tapSwitch(0);
  const auto come = [this](int isMask) {
    phone.http.answer(Status, Value::map({{"ec", 0}, {"data", Value::map({{"isMask", isMask}})}}));
    phone.advance(0.5);
  };
  come(1);
  come(0);
  tapSwitch(0);
  EXPECT_EQ(phone.http.last(Update).params["isMask"], "1") << "it is off";

  // Another switch says nothing of the mask.
  phone.http.fail(Update);
  tapSwitch(0);
  answer(Update, R"({"isColor":0})");
  // The answer names isColor alone, so the mask still waits for the status. The last word on it is
  // 1, and the next tap sends 0.
  tapSwitch(1);
  come(0);
  come(1);
  tapSwitch(0);
  EXPECT_EQ(phone.http.last(Update).params["isMask"], "0") << "the server had turned it on";
}

TEST_F(PersonTest, choosesAGiftThatKeepsCompany) {
  answer(Status, R"({"is_accompany":"1","accompany_gift":{"base_id":3,"icon":"rose"}})");
  constexpr std::string_view List = "v2/wolf/accompany/list", Select = "v2/wolf/accompany/select";
  // With no gifts to choose from, the chooser doesn't stay open.
  answer(List, "{}");
  open("person_set");
  tap("陪伴礼物设置");
  EXPECT_FALSE(phone.shows("陪伴礼物选择"));
  answer(
      List,
      R"({"gifts":[{"base_id":"1","name":"灯","icon":"gift_lamp","price":1},{"base_id":"3","name":"花","price":9}]})");
  tap("陪伴礼物设置");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"花", "9缇币"}));
  // The chooser starts at the current gift, base_id 3, which is second in the list. Dragging to
  // the right brings the first one, base_id 1, to the middle.
  phone.drag({120, 350}, {280, 350});
  phone.advance(1);
  tap("确定");
  EXPECT_EQ(phone.http.last(Select).params["base_id"], "1");
  EXPECT_FALSE(phone.shows("陪伴礼物选择"));
  EXPECT_TRUE(phone.findPicture("gift_lamp"));

  // The first round confirms and cancels while the request is open; the second opens the chooser
  // again and confirms the same gift. One answer must then close the chooser that is open.
  phone.http.hold(Select);
  for (int time = 0; time < 2; ++time) {
    tap("陪伴礼物设置");
    tap("确定");
    if (time == 0) tap("取消");
  }
  phone.http.answer(Select, parseJson(R"({"ec":0,"data":{}})"));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("陪伴礼物选择")) << "the chooser that was opened again closes with the same choice";

  answer(Update, R"({"is_accompany":0})");
  tapSwitch(0);
  EXPECT_FALSE(phone.shows("陪伴礼物设置"));
  // The answer names no gift, so the page itself has to remember the lamp while the row is hidden.
  answer(Update, R"({"is_accompany":1})");
  tapSwitch(0);
  EXPECT_TRUE(phone.findPicture("gift_lamp")) << "the latest choice comes back";
}

}  // namespace
}  // namespace kx::hall
