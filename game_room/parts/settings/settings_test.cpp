/*
 * Drives the settings sheet, the pages it opens and the sheet of backgrounds on a simulated phone
 * whose server answers as the test decides. A test opens a sheet from a JSON record, changes
 * something as a user would, then compares what was sent with what the screen and the room's store
 * show. Many of them set `phone.http.delay` to 2 and go back sooner, so that an answer meets a
 * closed page or one opened again. The delay is put back to 0 before a sheet or page has to load.
 */
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/KXWolfRoomPushes.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/parts/settings/KXWolfRoomBgVIew.h"
#include "game_room/parts/settings/KXWolfRoomCpnRoomInfo.h"
#include "game_room/parts/settings/SettingsFixture.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

// The rows of the sheet, by their labels.
constexpr std::string_view Name = "房间", Password = "密码", Cover = "房间封面", Notice = "公告", Game = "选择游戏",
                           Group = "关联群组", Managers = "管理员", Blacks = "小黑屋", Barrage = "弹幕开关";

class RoomSettingsTest : public SettingsFixture {
 protected:
  void open(std::string_view json) {
    showRoomSettings(room, parseJson(json));
    phone.advance(1);
  }
  // At its right end.
  void edit(std::string_view row) {
    // The label gives only the height; x is fixed at 350, since a tap on the label itself would
    // close the sheet.
    phone.tap({350, phone.find(row)->frameInWindow().center().y});
    phone.advance(0.5);
  }
  void write(std::string_view text) {  // in place of what the field holds
    phone.find<HostEditText>()->text(text);
    phone.turn();
  }
};

// Long values are cut: eight characters of a name become seven and two dots, six of a notice
// become five and three dots. An empty password and an empty group have words of their own, and
// without limits in the record the lists count to 12 and 50.
TEST_F(RoomSettingsTest, showTheirValuesShortly) {
  answer("v2/wolf/room/noticeSwitch", R"({"noticeSwitch": 0})");
  open(
      R"({"name": "一二三四五六七八", "showCid": 8888, "good": 1, "password": "", "notice": "一二三四五六", "type": 14, "group": "",
           "manager": 3, "black": 5})");
  for (const std::string_view shown :
       {"一二三四五六七..", "(ID：8888)", "未设置", "一二三四五...", "vozi", "无", "3/12", "5/50"}) {
    EXPECT_TRUE(phone.shows(shown)) << shown;
  }
  EXPECT_TRUE(phone.findPicture("nobility")) << "a good number";
  EXPECT_THAT(log, ElementsAre("page shows 8888 1"));

  tap("密码");
  EXPECT_FALSE(phone.shows("房间设置")) << "rows open at their right end only; a tap elsewhere closes";
}

// With the switch at 1 the row shows a standard text in place of the room's own notice, and a tap
// on it brings a message but no page.
TEST_F(RoomSettingsTest, keepTheNoticeWhileItCannotBeEdited) {
  answer("v2/wolf/room/noticeSwitch", R"({"noticeSwitch": 1})");
  open(R"({"notice": "自己的公告"})");
  EXPECT_TRUE(phone.shows("游戏房间是..."));
  edit(Notice);
  EXPECT_TRUE(phone.shows("暂不能编辑公告，请稍后再试"));
  EXPECT_FALSE(phone.shows("设置房间公告"));
}

// The stored switch follows the answer, not the tap: a refusal leaves it at 1, a success sends the
// opposite, 0, and stores that. The third tap sends 1 again, which shows that the next value is
// taken from the store.
TEST_F(RoomSettingsTest, switchTheBarrage) {
  constexpr std::string_view Path = "v2/wolf/setting/barrage";
  store.switches.setRoomBarrage(1);
  open("{}");
  phone.http.on(Path, parseJson(R"({"ec": 3, "em": "没有权限"})"));
  edit(Barrage);
  EXPECT_TRUE(phone.shows("没有权限"));
  EXPECT_EQ(store.switches.getRoomBarrage(), 1);
  answer(Path, "{}");
  edit(Barrage);
  EXPECT_EQ(sent(Path, "status"), "0");
  EXPECT_EQ(store.switches.getRoomBarrage(), 0);
  edit(Barrage);
  EXPECT_EQ(sent(Path, "status"), "1");
}

// The text written has 17 characters and 14 of them are sent, the most a name may have. A refusal
// leaves the page open with its text, so the same button can send it again. Success only starts
// the review, hence the sheet must not show the new name yet.
TEST_F(RoomSettingsTest, sendANewNameToItsReview) {
  constexpr std::string_view Path = "v2/wolf/setting/updateTitle";
  open(R"({"name": "小屋"})");
  edit(Name);
  tap("提交");
  EXPECT_EQ(phone.http.count(Path), 0) << "nothing has changed";
  write("小屋一二三四五六七八九十一二三四五");
  refuse(Path, "含有敏感词");
  tap("提交");
  EXPECT_EQ(sent(Path, "title"), "小屋一二三四五六七八九十一二");
  EXPECT_TRUE(phone.shows("含有敏感词"));
  answer(Path, "{}");
  tap("提交");
  EXPECT_TRUE(phone.shows("提交成功"));
  tap("确定");
  EXPECT_TRUE(phone.shows("房间设置"));
  EXPECT_FALSE(phone.shows("一二三")) << "the old name stands until then";
}

// An empty text counts as a change only if the room has a notice. The first save therefore sends
// nothing, while the same empty text goes out as the second request once 今晚有歌 has been saved.
TEST_F(RoomSettingsTest, keepANoticeOrClearIt) {
  constexpr std::string_view Path = "v2/wolf/setting/updateNotice";
  open(R"({"notice": ""})");
  edit(Notice);
  tap("保存");
  EXPECT_EQ(phone.http.count(Path), 0);
  write("今晚有歌");
  tap("保存");
  EXPECT_TRUE(phone.shows("提交成功"));
  EXPECT_TRUE(phone.shows("今晚有歌"));
  edit(Notice);
  write("");
  tap("保存");
  EXPECT_EQ(phone.http.count(Path), 2);
  EXPECT_EQ(sent(Path, "notice"), "");
}

// The sheet was opened with a record, yet it has to follow the store for the name, as a reviewed
// name arrives there later.
TEST_F(RoomSettingsTest, showANewNameAsSoonAsItHolds) {
  open(R"({"name": "小屋"})");
  room.store().setRoomName("小屋之夜");
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("小屋之夜"));
}

// Seven digits are cut to six before the question is asked. Cancelling it keeps the page and its
// text, so saving again asks again, and only the confirmed one is sent.
TEST_F(RoomSettingsTest, askBeforeAPasswordEndsTheFlowCard) {
  constexpr std::string_view Path = "v2/wolf/setting/updatePwd";
  lendFlowCard();
  open(R"({"password": ""})");
  edit(Password);
  write("1234567");
  tap("保存");
  EXPECT_TRUE(phone.shows("如果设置密码将放弃此次引流"));
  tap("取消");
  EXPECT_EQ(phone.http.count(Path), 0);
  tap("保存");
  tap("确定");
  EXPECT_EQ(sent(Path, "password"), "123456");
  EXPECT_TRUE(phone.shows("123456"));
  edit(Password);
  write("");
  tap("保存");
  EXPECT_EQ(sent(Path, "password"), "") << "a room without a password needs no question";
  EXPECT_TRUE(phone.shows("未设置"));
}

// The server may have taken what it didn't answer to, and he corrects it before it says so.
TEST_F(RoomSettingsTest, showWhatTheRoomHasAfterALostAnswer) {
  constexpr std::string_view Path = "v2/wolf/setting/updatePwd", Look = "v2/wolf/setting/settingInfo";
  // In the first round the lost change did reach the room, and the sheet learns of 1234 by asking.
  // In the second he saves 5678 before that answer comes, so the 1234 in it is out of date and
  // must not replace the newer value.
  for (const bool isCorrected : {false, true}) {
    open(R"({"password": ""})");
    edit(Password);
    write("1234");
    phone.http.fail(Path);
    // Held back, so that the look at the room's settings is still under way while he corrects the
    // password.
    phone.http.hold(Look);
    tap("保存");
    if (isCorrected) write("5678");
    if (isCorrected) answer(Path, "{}"), tap("保存");
    phone.http.answer(Look, parseJson(R"({"ec": 0, "data": {"password": "1234"}})"));
    phone.turn();
    answer(Look, R"({"password": "5678"})");
    phone.advance(1);
    if (!isCorrected) tap("取消");
    EXPECT_TRUE(phone.shows(isCorrected ? "5678" : "1234"));
    phone.back();
    phone.advance(1);
  }
}

// The photo is uploaded first and yields a guid, which the second request sets as the cover.
// Either step can fail with its own message, and the button works again afterwards.
TEST_F(RoomSettingsTest, sendACoverInTwoSteps) {
  constexpr std::string_view Upload = "v2/wolf/upload/cover", Use = "v2/wolf/setting/updateCover";
  open(R"({"cover": "portrait_1"})");
  // The page gives up the busy state while it is open and restores it on closing, but only if this
  // flag still holds then. The last lines clear the flag with the page open, and busy stays false.
  room.store().media.hadMediaBusy = true;
  edit(Cover);
  EXPECT_FALSE(phone.lastCall("wolf.setMediaBusy")["busy"].flag()) << "the album may need the camera";
  phone.http.fail(Upload);
  tap("更换");
  EXPECT_TRUE(phone.shows("网络异常，请稍后重试"));
  phone.advance(3);
  answer(Upload, R"({"guid": "g1"})");
  refuse(Use, "不行");
  tap("更换");
  EXPECT_TRUE(phone.shows("设置房间封面失败"));
  answer(Use, R"({"status": 0})");
  tap("更换");
  EXPECT_EQ(sent(Use, "guid"), "g1");
  tap("确定");
  EXPECT_TRUE(phone.shows("房间设置"));
  EXPECT_TRUE(phone.lastCall("wolf.setMediaBusy")["busy"].flag());

  edit(Cover);
  room.store().media.hadMediaBusy = false;
  tap("取消");
  EXPECT_FALSE(phone.lastCall("wolf.setMediaBusy")["busy"].flag()) << "the room has been left meanwhile";
}

// Game 15 is running and stands in the hidden list too, yet its row 闲聊场 can still be chosen. Going
// to another game and back to it leaves nothing to save.
TEST_F(RoomSettingsTest, changeTheGameAfterItsQuestions) {
  constexpr std::string_view Path = "v2/wolf/setting/updateModel";
  open(R"({"type": 15, "hide": ["15", "1"]})");
  edit(Game);
  EXPECT_FALSE(phone.shows("vavu"));
  tap("dovi");
  tap("闲聊场");
  tap("保存");
  EXPECT_EQ(phone.http.count(Path), 0) << "back to what it was";

  page.warning = "小屋在线";
  lendFlowCard();
  // Each drag moves the list by at most 140, and the limit of 20 ends the loop if the row never
  // comes, so that the tap below fails instead of the test hanging.
  for (int i = 0; i < 20 && !phone.shows("狼人杀6人新手场"); ++i) {
    phone.drag({180, 700}, {180, 560}, 2);  // the list rests where it is let go
    phone.advance(1);
  }
  tap("狼人杀6人新手场");
  tap("保存");
  // The questions come one after the other, first the warning and then the flow card, and the
  // request leaves only after both are confirmed.
  EXPECT_TRUE(phone.shows("小屋在线"));
  tap("确定");
  EXPECT_TRUE(phone.shows("将放弃此次引流"));
  tap("确定");
  EXPECT_EQ(sent(Path, "model"), "101");
  EXPECT_TRUE(phone.shows("房间设置"));
  EXPECT_TRUE(phone.shows("狼人杀6人新手场"));
}

// A list that could not be loaded looks like an empty one. The page asks again by itself: nothing
// is tapped between the new answer and the groups appearing. Saving the group the room already has
// sends nothing.
TEST_F(RoomSettingsTest, relateAGroup) {
  constexpr std::string_view List = "v2/wolf/setting/getGroup", Relate = "v2/wolf/setting/setGroup";
  open(R"({"group": "周末局"})");
  phone.http.fail(List);
  edit(Group);
  EXPECT_TRUE(phone.shows("您当前没有任何群组哦"));
  answer(List, R"({"list": [{"gid": 1, "name": "周末局"}, {"gid": 2, "name": "星夜电台"}]})");
  phone.advance(6);
  EXPECT_FALSE(phone.shows("您当前没有任何群组哦"));
  tap("周末局");
  tap("保存");
  EXPECT_EQ(phone.http.count(Relate), 0);
  tap("星夜电台");
  tap("保存");
  EXPECT_EQ(sent(Relate, "gid"), "2");
  EXPECT_TRUE(phone.shows("房间设置"));
  EXPECT_TRUE(phone.shows("星夜电台"));
}

TEST_F(RoomSettingsTest, takePeopleOffTheirLists) {
  constexpr std::string_view Remove = "v2/wolf/room/manager", Unblock = "v2/wolf/room/block";
  // The managers' times are in seconds and the blacklist's in milliseconds, a thousand times as
  // large. Both must come out as the same day.
  constexpr std::string_view settings = R"({"manager": 2, "managerLimit": 5, "black": 1,
      "managers": [{"kanuid": "7", "name": "我", "time": 1766419200}, {"kanuid": "8", "name": "阿远", "time": 1766419200}],
      "blacks": [{"kanuid": "9", "name": "小号", "time": 1766419200000}]})";
  open(settings);
  edit(Managers);
  EXPECT_TRUE(phone.shows("房间管理员2/5"));
  EXPECT_TRUE(phone.shows("最近进房时间:2025-12-23"));
  refuse(Remove, "不行");
  tap("移除");
  // A refused removal leaves him on the list with his button, so the next tap can try once more.
  EXPECT_FALSE(phone.shows("已移除"));
  answer(Remove, "{}");
  tap("移除");
  // The two fields are joined for one comparison: person 8 and type 2 make 82.
  EXPECT_EQ(sent(Remove, "remoteid") + sent(Remove, "type"), "82");
  EXPECT_TRUE(phone.shows("已移除"));
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("1/5"));

  edit(Blacks);
  EXPECT_TRUE(phone.shows("操作时间:2025-12-23"));
  tap("移除");
  EXPECT_EQ(sent(Unblock, "remoteid"), "9");
  phone.tap({180, 100});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("0/50"));
  phone.tap({180, 100});
  phone.advance(0.5);

  // Now somebody else owns the room. The user, 7, sees the same list but can only take himself off
  // it, through the same request.
  merge(R"({"owner": "2"})");
  open(settings);
  edit(Managers);
  EXPECT_FALSE(phone.shows("移除")) << "a manager may only resign";
  tap("辞职");
  EXPECT_EQ(sent(Remove, "remoteid"), "7");
}

// People go back before the answer; the sheet shows what has been saved, and the room knows it.
TEST_F(RoomSettingsTest, showWhatWasSavedAfterItsPageHasGone) {
  constexpr std::string_view settings = R"({"password": "", "group": "", "manager": 1, "managerLimit": 7, "black": 0,
      "managers": [{"kanuid": "8", "name": "阿远", "time": 1766419200}], "blacks": []})";
  answer("v2/wolf/setting/getGroup", R"({"list": [{"gid": 3, "name": "夜猫子"}]})");
  const struct {
    std::string_view row;
    std::function<void()> change;
    const char* shown;
  } cases[] = {{Password, [this] { write("1234"), phone.tap("保存"); }, "1234"},
               {Notice, [this] { write("晚安"), phone.tap("保存"); }, "晚安"},
               {Group, [this] { phone.tap("夜猫子"), phone.tap("保存"); }, "夜猫子"},
               {Managers, [this] { phone.tap("移除"); }, "0/7"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.shown);
    phone.http.delay = 0;
    open(settings);
    edit(each.row);
    // Loading the page was immediate; from here an answer takes 2. The page is left after 0.3, at
    // 0.8 the old value must still stand, and at 2.8 the sheet must have the new one although
    // nobody listens on the page any more.
    phone.http.delay = 2;
    each.change();
    phone.advance(0.3);
    phone.back();
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows(each.shown));
    phone.advance(2);
    EXPECT_TRUE(phone.shows(each.shown));
    phone.back();
    phone.advance(0.5);
  }

  // Here the sheet itself is closed before the answer, and the switch in the store must change all
  // the same.
  phone.http.delay = 0;
  open(settings);
  phone.http.delay = 2;
  edit(Barrage);
  phone.back();
  phone.advance(3);
  EXPECT_EQ(store.switches.getRoomBarrage(), 0);
}

// Nothing seemed to happen the first time.
TEST_F(RoomSettingsTest, closeThePageThatSavesTheSameOnceMore) {
  answer("v2/wolf/setting/getGroup", R"({"list": [{"gid": 3, "name": "夜猫子"}]})");
  const struct {
    std::string_view row;
    std::function<void()> change;
    const char *path, *shown;
  } cases[] = {
      {Name, [this] { write("新名字"), phone.tap("提交"); }, "v2/wolf/setting/updateTitle", "房间封面"},
      {Password, [this] { write("1234"), phone.tap("保存"); }, "v2/wolf/setting/updatePwd", "1234"},
      {Notice, [this] { write("晚安"), phone.tap("保存"); }, "v2/wolf/setting/updateNotice", "晚安"},
      {Game, [this] { phone.tap("dovi"), phone.tap("保存"); }, "v2/wolf/setting/updateModel", "dovi"},
      {Group, [this] { phone.tap("夜猫子"), phone.tap("保存"); }, "v2/wolf/setting/setGroup", "夜猫子"},
  };
  // The first page is left at 0.3 and the second saves the same value at about 1.1, while the
  // first request still has until 2. It has to join that request: at 1.7 the page is still open,
  // and after the answer it closes with a single request counted.
  for (const auto& [row, change, path, shown] : cases) {
    SCOPED_TRACE(path);
    phone.http.delay = 0;
    open(R"({"name": "旧名字", "password": "", "group": "", "type": 15})");
    for (int time = 0; time < 2; ++time) {
      phone.http.delay = 0;
      edit(row);
      phone.http.delay = 2;
      change();
      phone.advance(0.3);
      if (time == 0) phone.back();
      phone.advance(0.3);
    }
    EXPECT_FALSE(phone.shows("房间设置"));
    phone.advance(3);
    EXPECT_EQ(phone.http.count(path), 1);
    // A name ends in the message about its review, which covers the sheet until it is confirmed.
    // The label 房间封面 is looked for in that case because the name itself has not changed.
    if (row == Name) tap("确定");
    EXPECT_TRUE(phone.shows("房间设置"));
    EXPECT_TRUE(phone.shows(shown));
    phone.back();
    phone.advance(0.5);
  }
}

// Both pages upload and get the same guid, g1. The cover must be set once, and the answer to that
// has to close the second page too.
TEST_F(RoomSettingsTest, closeTheCoversPageThatSendsTheSamePhotoOnceMore) {
  answer("v2/wolf/upload/cover", R"({"guid": "g1"})");
  open("{}");
  phone.http.delay = 2;
  for (int time = 0; time < 2; ++time) {
    edit(Cover);
    tap("更换");
    if (time == 0) phone.back();
    phone.advance(0.5);
  }
  phone.advance(5);
  EXPECT_EQ(phone.http.count("v2/wolf/setting/updateCover"), 1);
  tap("确定");
  EXPECT_TRUE(phone.shows("房间设置"));
}

// Opened again, they stand there when the answer comes.
TEST_F(RoomSettingsTest, compareWithWhatHasBeenSavedMeanwhile) {
  // Goes back before the answer, which takes 2, and opens the row again, so that the new page
  // starts from the old value.
  const auto reopen = [this](std::string_view row) {
    phone.advance(0.3);
    phone.back();
    phone.advance(0.5);
    edit(row);
  };
  open(R"({"password": "", "type": 15, "notice": ""})");
  phone.http.delay = 2;
  edit(Game);
  tap("dovi");
  phone.tap("保存");
  reopen(Game);
  phone.advance(2);
  // By now the answer has made dovi the running game. Compared with the 15 the page was opened
  // with, this choice would look like no change and would not be sent.
  tap("闲聊场");
  tap("保存");
  EXPECT_EQ(sent("v2/wolf/setting/updateModel", "model"), "15") << "the way back";
  phone.advance(3);

  edit(Password);
  write("1234");
  phone.tap("保存");
  reopen(Password);
  // The field starts empty, since the sheet does not know the new password yet. Nobody has written
  // in it, so the answer may fill it.
  EXPECT_EQ(phone.find<HostEditText>()->text(), "");
  phone.advance(2);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "1234");
  write("5678");
  phone.tap("保存");
  // 5678 is on its way when he writes 1234. The answer to 5678 must neither close the page nor
  // overwrite the field.
  write("1234");
  phone.advance(3);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "1234") << "he has thought better of it";
  phone.back();
  phone.advance(0.5);
  phone.back();
  phone.advance(0.5);
  open(R"({"notice": ""})");

  edit(Notice);
  write("晚安");
  phone.tap("保存");
  reopen(Notice);
  // Once he has written, the answer changes only what the page compares with. The empty text can
  // then be saved, as the room's notice is 晚安 and no longer empty.
  write("早");
  phone.advance(2);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "早") << "he is writing";
  write("");
  tap("保存");
  EXPECT_EQ(phone.http.count("v2/wolf/setting/updateNotice"), 2) << "there is a notice that can be cleared";
}

// The open page must take the new width, and laying everything out again must not bring back the
// sheet underneath before the user returns to it.
TEST_F(RoomSettingsTest, followAPhoneThatIsUnfolded) {
  open("{}");
  edit(Name);
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_EQ(phone.find("设置房间名称")->parent()->size().width, phone.window().size().width);
  EXPECT_FALSE(phone.shows("房间封面")) << "the sheet stays away";
  phone.back();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("房间封面"));
}

// Also on the page that was opened again before the answer.
TEST_F(RoomSettingsTest, takeSomebodyOffWhereverHeIsShown) {
  // By place, because the rows share the same word on their buttons. The height comes to 387 for
  // row 0 and 457 for row 1.
  const auto remove = [this](int row) { phone.tap({335, 812. - 510 + 50 + 35 + row * 70}); };
  open(
      R"({"manager": 2, "managerLimit": 7, "managers": [{"kanuid": "8", "name": "阿远"}, {"kanuid": "9", "name": "小满"}]})");
  edit(Managers);
  phone.http.delay = 2;
  remove(0);
  phone.advance(0.3);
  phone.back();
  phone.advance(0.5);
  edit(Managers);
  // About 1.3 has passed of the 2 the answer needs. At 2.3 the second page must mark him, although
  // the removal began on the first.
  EXPECT_FALSE(phone.shows("已移除"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("已移除"));
  // The one removed keeps his row, so the other is still at row 1 and not at row 0.
  remove(1);
  phone.advance(3);
  EXPECT_EQ(sent("v2/wolf/room/manager", "remoteid"), "9");
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("0/7"));
}

// ---- Backgrounds

class RoomBackgrounds : public SettingsFixture {
 protected:
  RoomBackgrounds() {
    merge(R"({"room_background": {"15": ["b1"], "14": {"stage_one": ["b2"]}}})");
    // `m_life` is declared after `tried` and is therefore destroyed before it, which ends the
    // listening while the list still exists.
    room.events().on<RefreshRoomBackground>(m_life, [this](const auto& change) { tried.push_back(change.address); });
  }
  void open(int canChange) {
    Value list = parseJson(
        R"([{"name": "星夜", "bigUrl": "b1"}, {"name": "晚霞", "bigUrl": "b2", "svgaUrl": "s2"}, {"name": "极光", "bigUrl": "b3"}])");
    phone.http.on("v3/wolf/room/roomBgList",
                  Value::map({{"ec", 0}, {"data", Value::map({{"canChange", canChange}, {"list", list}})}}));
    showRoomBackgrounds(room, room.life());
    phone.advance(0.5);
  }
  // Leaving is what sends the choice, so the tests call this before they count requests.
  void close() {
    phone.advance(1);
    phone.tap({180, 60});
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("房间背景"));
  }
  static constexpr std::string_view Set = "v3/wolf/room/setRoomBg";
  std::vector<std::string> tried;
  Lifetime m_life;
};

// A tap tries a background on at once, by its `svgaUrl` if it has one, else by its `bigUrl`: 晚霞
// gives s2, 极光 b3. Only the last choice counts on leaving, and b1 is what mode 15 has already. In
// mode 14 the present one is b2, so 晚霞 is no change there. The reset is sent without waiting for
// the sheet to close.
TEST_F(RoomBackgrounds, areTriedOnAndSetOnLeaving) {
  open(1);
  close();
  open(1);
  tap("晚霞");
  tap("极光");
  tap("星夜");
  close();
  EXPECT_THAT(tried, ElementsAre("s2", "b3", "b1"));
  EXPECT_EQ(phone.http.count(Set), 0) << "the same as before";
  open(1);
  tap("晚霞");
  close();
  EXPECT_EQ(sent(Set, "type") + sent(Set, "bgUrl") + sent(Set, "svgaUrl"), "1b2s2");

  merge(R"({"model_type": 14})");
  open(1);
  tap("晚霞");
  close();
  EXPECT_EQ(phone.http.count(Set), 1) << "every mode has its own";
  open(1);
  tap("重置");
  EXPECT_EQ(sent(Set, "type"), "2");
}

// A pushed background goes before the one listed for the mode. With s2 or b3 pushed, choosing b1
// is a change even in mode 15, whose own list names b1. s2 also shows that the present one may be
// known by its `svgaUrl`.
TEST_F(RoomBackgrounds, theFirstOneCanBeTakenBack) {
  KXWolfRoomPushes pushes(room);
  struct Case {
    const char *game, *now;
  };
  for (const auto& [game, now] : {Case{"15", "s2"}, {"14", "b3"}}) {
    SCOPED_TRACE(game);
    merge(std::string(R"({"newRoomBackground": "b1", "model_type": )") + game + "}");
    pushes.handle(589, Value::map({{"newRoomBackground", now}}));
    EXPECT_EQ(store.getRoomInfo()["newRoomBackground"].text(), now) << "the next change of the game shows it";
    // The requests of both rounds add up in the same phone, so the count is taken relative to this
    // one.
    const int before = phone.http.count(Set);
    open(1);
    tap("星夜");
    close();
    EXPECT_EQ(phone.http.count(Set), before + 1);
    EXPECT_EQ(sent(Set, "bgUrl"), "b1");
    open(1);
    close();
    EXPECT_EQ(phone.http.count(Set), before + 1) << "the present one stands chosen";
  }
}

// The answer to the last choice comes while the sheet is open again.
TEST_F(RoomBackgrounds, areComparedWithWhatTheRoomHasBecome) {
  KXWolfRoomPushes pushes(room);
  open(1);
  pushes.handle(589, Value::map({{"newRoomBackground", "b3"}}));
  close();
  EXPECT_EQ(phone.http.count(Set), 0) << "nobody has chosen anything";
  pushes.handle(589, Value::map({{"newRoomBackground", "b1"}}));
  open(1);
  pushes.handle(589, Value::map({{"newRoomBackground", "b3"}}));
  tap("星夜");
  close();
  EXPECT_EQ(sent(Set, "bgUrl"), "b1");
}

// With `canChange` 0 a tap only explains how the background is earned: the room does not try it
// on, and leaving sends nothing.
TEST_F(RoomBackgrounds, canBeLookedAtByOthers) {
  open(0);
  tap("极光");
  EXPECT_TRUE(phone.shows("房间任务专属"));
  close();
  EXPECT_THAT(tried, ElementsAre());
  EXPECT_EQ(phone.http.count(Set), 0);
}

}  // namespace
}  // namespace kx::room
