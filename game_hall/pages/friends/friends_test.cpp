/*
 * Plays the friend pages on a simulated phone with a simulated server. A test sets replies by
 * path, opens a page, taps by words or picture, and then looks at what is shown, sent, stored or
 * opened. The test moves the time itself, so a delay in the server and a pause on the phone decide
 * which of two answers comes first. A reply has to be set before the step that asks for it.
 * FriendsTest has the common steps, and RelationTest adds a table of quotas and the way to the
 * dialog.
 */
#include <string>
#include <utility>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"
#include "game_hall/pages/friends/KXWolfFriendShipUpdateView.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipItemCell.h"
#include "game_hall/pages/friends/relationEntries.h"
#include "platform/views/HostCollectionView.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

constexpr std::string_view List = "v2/wolf/friend/list";

class FriendsTest : public HallFixture {
 protected:
  // Nobody is bound, so that the page shows all friends.
  void openFree(std::string_view list, std::string_view more = "{}") {
    // The reply must be there before the page opens, because opening asks for the list. The half
    // second lets the page show it.
    answerList(list, more);
    open("friendship_page");
    phone.advance(0.5);
  }
  void answerList(std::string_view list, std::string_view more = "{}") {
    // The rows are put into the other fields of data, so a list of [] with {"red_dot":7} arrives
    // as one data object that holds both.
    phone.http.on(List, Value::map({{"ec", 0}, {"data", parseJson(more).set("list", parseJson(list))}}));
  }
  void tap(std::string_view text) {
    phone.tap(text);
    // The pause also outlasts the guard against hasty taps. A test that wants two taps in a hurry
    // calls the phone directly.
    phone.advance(0.6);
  }
  void tapPicture(std::string_view part) {
    phone.tapPicture(part);
    phone.advance(0.6);
  }
  Value asked(std::string_view path) { return phone.http.last(path).params; }
  std::string button() { return asked("v2/wolf/data/appLog")["buttonid"].text(); }
  std::string entry() const {
    // The entry is wrapped twice: the opened address is JSON, and its m.prm is a text that has to
    // be parsed as JSON once more.
    return parseJson(parseJson(phone.opened.back())["m"]["prm"].text())["params"]["entry"].text();
  }
};

// ---- Cards

TEST_F(FriendsTest, sayWhenSomebodyWasHere) {
  // The cases sit at the edges of the units. Parts are cut off, so 3599 seconds are 59 minutes and
  // 86399 are 23 hours, but less than a minute still reads as 1. Exactly 30 days are counted as
  // days, and one second more is not.
  const std::pair<std::int64_t, std::string_view> cases[] = {
      {0, "1分钟前"},      {59, "1分钟前"},  {3599, "59分钟前"},     {3600, "1小时前"},
      {86399, "23小时前"}, {86400, "1天前"}, {30 * 86400, "30天前"}, {30 * 86400 + 1, "ta很久没来了"}};
  for (const auto& [seconds, text] : cases) EXPECT_THAT(getLoginTime(seconds), HasSubstr(std::string(text))) << seconds;
}

TEST_F(FriendsTest, showWhatBindsThem) {
  // At level 2 no bond is shown although relation is 1, while level 3 shows the relation's name
  // with the level. Without a relation, level 5 reads as a plain close friend. Whoever is followed
  // offers a chat, unless he wears a mask.
  const struct {
    std::string_view friend_, bond, action;
  } cases[] = {{R"({"hot_level":2,"relation":1})", "暂无", "关注"},
               {R"({"hot_level":5,"follow":1})", "密友 lv5", "对话"},
               {R"({"hot_level":3,"relation":2})", "闺蜜 lv3", "关注"},
               {R"({"maskState":1,"follow":1,"age":30})", "暂无", "已关注"}};
  for (const auto& c : cases) {
    openFree("[" + std::string(c.friend_) + "]");
    EXPECT_TRUE(phone.shows(c.bond) && phone.shows(c.action)) << c.friend_;
  }
  // The page of the last case is still open here, so these lines are about the masked friend of
  // age 30.
  EXPECT_FALSE(phone.shows("30")) << "masks hide the age";
  tap("已关注");
  EXPECT_TRUE(phone.shows("对方已隐藏身份，无法关注"));
}

TEST_F(FriendsTest, goWhereAFriendIs) {
  openFree(
      R"([{"kanuid":1,"name":"甲","online":1,"goto":"[a|b|c]","avatar":"face_1"},{"kanuid":2,"online":0,"avatar":"face_2"},
      {"kanuid":3,"follow":1},{"kanuid":4,"name":"丁"}])");
  tapPicture("face_1");
  EXPECT_EQ(phone.opened.back(), "[a|b|c]");
  tapPicture("face_2");
  EXPECT_THAT(phone.opened.back(), HasSubstr("userProfile"));
  tap("对话");
  EXPECT_EQ(phone.opened.back(), "[个人聊天|goto_chat|3]");
  EXPECT_EQ(button(), "haoyou004");
  phone.http.on("v2/wolf/user/follow", parseJson(R"({"errcode":1})"));
  tap("关注");
  EXPECT_TRUE(phone.shows("网络出错"));
  answer("v2/wolf/user/follow", "{}");
  tap("关注");
  // Three friends offer to be followed, and the simulated tap takes the last of them in the list,
  // hence 4 and not 1.
  EXPECT_EQ(asked("v2/wolf/user/follow")["remoteid"], "4") << "the uppermost";
  // One chat belongs to friend 3, who was followed from the start, and the other to friend 4, who
  // has just been added.
  EXPECT_THAT(phone.texts(), testing::Contains("对话").Times(2));
}

// The service may have heard the wish.
TEST_F(FriendsTest, showWhetherOneFollowsThemAfterALostAnswer) {
  openFree(R"([{"kanuid":4,"name":"丁"}])");
  // The server has taken the wish, for its next list says follow 1, but the answer to the wish
  // itself is lost. The chat button can therefore come only from a list that the page asks for
  // again.
  answerList(R"([{"kanuid":4,"name":"丁","follow":1}])");
  phone.http.fail("v2/wolf/user/follow");
  tap("关注");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("对话"));
}

// The line may be gone for longer.
TEST_F(FriendsTest, sayOnceThatAFollowWasLost) {
  openFree(R"([{"kanuid":4,"name":"丁"}])");
  phone.http.fail("v2/wolf/user/follow");
  // The list that is asked for after the lost answer fails as well. Both faults have the same
  // words, so the reader should get them once.
  phone.http.fail(List);
  tap("关注");
  EXPECT_THAT(phone.texts(), testing::Contains("网络出错").Times(1));
}

// The page still asks for the list by itself.
TEST_F(FriendsTest, tellWhoeverPullsAfterALostAnswer) {
  openFree(R"([{"kanuid":4,"name":"丁"}])");
  phone.http.fail("v2/wolf/user/follow");
  // The held request is the page's own, about which the reader needs no word. Three seconds let
  // the first notice fade. Once he pulls, he is waiting for the answer, so the failure of the held
  // request must be told after all.
  phone.http.hold(List);
  tap("关注");
  phone.advance(3);
  ASSERT_FALSE(phone.shows("网络出错"));
  phone.drag({180, 200}, {180, 600}, 0.5);
  ASSERT_TRUE(phone.http.answer(List, parseJson(R"({"errcode":1})")));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("网络出错"));
}

TEST_F(FriendsTest, keepTheirPlaceAfterALostAnswer) {
  phone.http.on(List, [](const SimulatedHttp::Request& request) {
    Record rows = Value::list();
    const std::int64_t first = request.params["index"].whole();
    // Fifty friends come in pages of 20: index 0 and 20 give full pages, and index 40 gives the
    // last ten, up to 友49. An index of 50 gives an empty list.
    for (std::int64_t id = first; id < std::min<std::int64_t>(first + 20, 50); ++id)
      rows.add(Value::map({{"kanuid", id + 1}, {"name", "友" + std::to_string(id)}}));
    return Value::map({{"ec", 0}, {"data", Value::map({{"list", rows}})}});
  });
  open("friendship_page");
  phone.advance(0.5);
  for (int pull = 0; pull < 12; ++pull) phone.drag({180, 600}, {180, 100}, 0.3), phone.advance(1);
  ASSERT_TRUE(phone.shows("友49"));
  phone.http.fail("v2/wolf/user/follow");
  // The answer is lost while the reader is at the far end. A new list that held the first page
  // alone would take 友49 off the screen.
  tap("关注");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("友49"));
}

TEST_F(FriendsTest, sayOnceThatNoAnswerCame) {
  answer("v2/wolf/friend/callList", R"({"list":[{"kanuid":1,"name":"甲"}]})");
  for (const auto& [entry, path] :
       {std::pair{"friendship_page", List}, {"friendship_callList", std::string_view("v2/wolf/friend/callList")}}) {
    answerList(R"([{"kanuid":1,"name":"甲"}])");
    open(entry);
    phone.advance(3);
    if (phone.shows("我的密友")) tap("我的密友");
    // Earlier notices are wiped, so the fault has to stand on the page itself, beside the rows it
    // already had, and must not come a second time as a toast.
    phone.toasts.clear();
    phone.http.fail(path);
    phone.drag({180, 200}, {180, 600}, 0.5);
    phone.advance(1);
    EXPECT_TRUE(phone.shows("网络出错") && phone.shows("甲")) << entry;
    EXPECT_THAT(phone.toasts, testing::IsEmpty()) << entry;
  }
}

// ---- The page

TEST_F(FriendsTest, groupThoseWhomARelationBinds) {
  answerList(
      R"([{"kanuid":1,"name":"甲","relation":1},{"kanuid":2,"name":"乙","relation":1},{"kanuid":3,"name":"丙"},{"kanuid":4,"relation":3}])",
      R"({"call":1})");
  open("friendship_page");
  phone.advance(0.5);
  // Two rows with relation 1 read 2/1, so the count follows the rows and isn't capped by the
  // quota. Nobody has relation 2, and so that group has no heading at all.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"恋人 (2/1)", "兄弟 (1/5)", "甲", "乙"}));
  EXPECT_FALSE(phone.shows("闺蜜 (") || phone.shows("丙"));
  tap("我的密友");
  EXPECT_TRUE(phone.shows("丙"));
  EXPECT_FALSE(phone.shows("甲"));
  // Changing the tab asks for the list again, so this reply is the one behind the next tap. It has
  // no call field, yet the way to the rewards is still expected.
  answerList("[]");
  tap("专属密友");
  EXPECT_TRUE(phone.shows("暂无密友") && phone.shows("召唤奖励"));
  tap("召唤奖励");
  EXPECT_EQ(entry(), "friendship_callList");
}

TEST_F(FriendsTest, areListedAnewWhenOneComesBack) {
  std::string heat = "0F";
  // The reply reads heat when it is made, so the name tells at which visit a row was fetched. A
  // row left over from the first visit would still begin with 0F.
  phone.http.on(List, [&heat](const auto& request) {
    const int first = int(request.params["index"].num());
    Record friends = Value::list();
    for (int id = first + 1; id <= std::min(first + 20, 90); ++id)
      friends.add(Value::map({{"kanuid", id}, {"name", heat + std::to_string(id)}}));
    return Value::map({{"ec", 0}, {"data", Value::map({{"list", friends}})}});
  });
  open("friendship_page");
  phone.advance(1);
  for (int page = 0; page < 3; ++page) {
    phone.find<HostCollectionView>()->scrollToEnd();
    phone.advance(1);
  }
  heat = "1F";
  phone.openEmpty();
  // The old requests are dropped before the return, so that the first one left is the one made on
  // coming back. It has to begin at index 0 and not go on after the pages loaded before.
  phone.http.requests.clear();
  phone.back();
  phone.advance(1);
  EXPECT_EQ(phone.http.requests.front().params["index"].num(), 0);
  EXPECT_TRUE(phone.shows("1F20") && !phone.shows("0F"));
}

// The list was asked for before, and comes after.
TEST_F(FriendsTest, stayAsTheyWereChangedLast) {
  answerList(R"([{"kanuid":4,"name":"甲","relation":3,"hot_level":3}])");
  answer("v2/wolf/user/follow", "{}");
  open("friendship_page");
  phone.advance(0.5);
  // Both taps ask with a delay of 4 seconds, and whatever is sent afterwards is answered at once.
  // With 0.6 seconds for a tap, the follow is checked after 1.8 seconds, before the slow lists
  // arrive. They come during the 5 seconds that follow and must not undo the change.
  const auto askSlowly = [this] {
    phone.http.delay = 4;
    tap("我的密友");
    tap("专属密友");
    phone.http.delay = 0;
  };
  askSlowly();
  answerList(R"([{"kanuid":4,"name":"甲","relation":3,"hot_level":3,"follow":1}])");
  tap("关注");
  EXPECT_TRUE(phone.shows("对话"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("对话"));

  askSlowly();
  tapPicture("set");
  tap("解除关系");
  answerList("[]");
  tap("确定");
  EXPECT_FALSE(phone.shows("兄弟 (1/5)"));
  phone.advance(5);
  EXPECT_FALSE(phone.shows("兄弟 (1/5)"));
}

// The first page may hold only people whom a relation binds; the others follow without a word from the reader.
TEST_F(FriendsTest, lookFurtherForThoseWhoAreFree) {
  phone.http.on(List, [](const SimulatedHttp::Request& request) {
    Record page = Value::list();
    // Index 0 gives twenty friends with relation 3, which leaves the other tab empty. Any other
    // index gives one free friend. The test doesn't scroll, so he appears only if the page asks on
    // by itself.
    for (int at = 0; request.params["index"].num() == 0 && at < 20; ++at)
      page.add(Value::map({{"kanuid", at}, {"relation", 3}}));
    if (page.empty()) page.add(parseJson(R"({"kanuid":99,"name":"自由人"})"));
    return Value::map({{"ec", 0}, {"data", Value::map({{"list", page}})}});
  });
  open("friendship_page");
  phone.advance(0.5);
  tap("我的密友");
  EXPECT_TRUE(phone.shows("自由人"));
}

TEST_F(FriendsTest, tellOfNewsUntilTheyAreRead) {
  phone.host.preferences.set("friendShipApplyListTime", "100");
  phone.host.preferences.set("friendShipApplyEntrenceCloseTime", "150");
  phone.host.preferences.set("isLookGuidePage", "1");
  openFree("[]", R"({"friend_apply_time":100,"friend_record_time":0,"red_dot":7})");
  // The marks are 100 and 150, and the later one is sent.
  EXPECT_EQ(asked(List)["read_time"].num(), 150);
  EXPECT_EQ(asked(List)["guide"].num(), 1);
  EXPECT_EQ(phone.host.preferences.get("KX_WOLF_SAVE_RELATION_KEY", ""), "7");
  // The whole painting is kept as a picture of the page without news. Any difference from it later
  // on is taken for the dot.
  const std::string calm = phone.painting();
  const auto push = [this](int type, int time) {
    const Value data = Value::map({{"eventid", 405}, {"type", type}, {"timestamp", time}});
    phone.host.events.post("kBusinessGameReceivedMessage",
                           eventMessage(Value::map({{"event", "wolf_hall"}, {"data", data}})));
    phone.turn();
  };
  // A message of time 100 is no later than the stored 100 and changes nothing, while 101 does,
  // although 150 was sent as read_time. The applications then store the server's time of 200, so
  // 101 counts as read on the way back.
  push(10, 100);
  EXPECT_EQ(phone.painting(), calm) << "it has been read";
  push(10, 101);
  EXPECT_NE(phone.painting(), calm);
  tapPicture("more_dark");
  phone.http.on("v2/wolf/friend/applyList", parseJson(R"({"ec":0,"data":{"server_time":200,"list":[]}})"));
  tap("申请列表");
  EXPECT_EQ(entry(), "friendship_apply_list");
  EXPECT_TRUE(phone.shows("暂无申请"));
  EXPECT_EQ(phone.host.preferences.get("friendShipApplyListTime", ""), "200");
  phone.back();
  phone.advance(0.6);
  EXPECT_EQ(phone.painting(), calm);
}

// The list was asked for before they were read, and comes after.
TEST_F(FriendsTest, tellOfNoNewsThatHaveBeenRead) {
  phone.host.preferences.set("isLookGuidePage", "1");
  openFree("[]", R"({"friend_apply_time":0})");
  const std::string calm = phone.painting();
  answerList("[]", R"({"friend_apply_time":100})");
  phone.http.on("v2/wolf/friend/applyList", parseJson(R"({"ec":0,"data":{"server_time":200,"list":[]}})"));
  tap("专属密友");
  // The list with news of 100 and the applications now take 2 seconds each and overlap. Once the
  // mark of 200 is stored, that news may not leave a dot on the page.
  phone.http.delay = 2;
  tap("我的密友");
  tapPicture("more_dark");
  tap("申请列表");
  phone.advance(4);
  phone.back();
  phone.advance(4);
  EXPECT_EQ(phone.painting(), calm);
}

TEST_F(FriendsTest, explainRelationsOnce) {
  openFree("[]", R"({"guide":{"guide_img":"guide","value":5000}})");
  EXPECT_TRUE(phone.shows("火爆值达到5000时"));
  // The mark is there as soon as the guide is shown, before the reader has tapped it away. From
  // then on friendListFields sends guide 1.
  EXPECT_EQ(phone.host.preferences.get("isLookGuidePage", ""), "1");
  tap("我知道了");
  EXPECT_EQ(button(), "closefriend001");
}

// The first answer was lost, and the reader has opened something by now.
TEST_F(FriendsTest, explainRelationsWhenTheReaderIsDone) {
  phone.http.fail(List);
  open("friendship_page");
  EXPECT_TRUE(phone.shows("网络出错"));
  tapPicture("more_dark");
  answerList("[]", R"({"guide":{"guide_img":"guide","value":5000}})");
  // Ten seconds are enough for the page to ask again, but the guide must not cover the open menu.
  // It waits until the back key has closed that.
  phone.advance(10);
  EXPECT_FALSE(phone.shows("火爆值达到5000时"));
  phone.back();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("火爆值达到5000时"));
}

// He has been on the page of applications meanwhile, so that the list is asked for in other words.
TEST_F(FriendsTest, explainRelationsOnceAlsoAfterALostAnswer) {
  phone.http.fail(List);
  open("friendship_page");
  phone.openEmpty();
  // This mark turns read_time from 0 into 5, so the new request differs in its fields from the
  // lost one. The guide still has to come once, and not again after the back key.
  phone.host.preferences.set("friendShipApplyListTime", "5");
  answerList("[]", R"({"guide":{"guide_img":"guide","value":5000}})");
  phone.back();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("火爆值达到5000时"));
  phone.advance(10);
  phone.back();
  phone.advance(5);
  EXPECT_FALSE(phone.shows("火爆值达到5000时"));
}

// ---- The menu of a card

TEST_F(FriendsTest, offerWhatCanBeChanged) {
  openFree(R"([{"kanuid":1,"name":"甲","hot_level":2}])");
  tapPicture("set");
  EXPECT_FALSE(phone.shows("创建关系") || phone.shows("修改翅膀"));
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("删除密友"));
  EXPECT_TRUE(phone.shows("甲")) << "the back key closes the menu alone";
  tapPicture("set");
  tap("删除密友");
  tap("取消");
  EXPECT_EQ(phone.http.count("v2/wolf/friend/delete"), 0);
  tapPicture("set");
  tap("删除密友");
  // The count is taken when the question is already open, so that only the consent can change it.
  // A deleted friend is taken out of the rows at hand, whereas the end of a relation, further
  // down, asks for the list anew.
  const int asks = phone.http.count(List);
  tap("确定");
  EXPECT_EQ(asked("v2/wolf/friend/delete")["remoteid"], "1");
  EXPECT_EQ(button(), "closefriend010");
  EXPECT_TRUE(phone.shows("暂无密友"));
  EXPECT_EQ(phone.http.count(List), asks) << "he goes at once";

  answerList(R"([{"kanuid":5,"relation":2,"hot_level":3}])");
  open("friendship_page");
  phone.advance(0.5);
  tapPicture("set");
  EXPECT_TRUE(phone.shows("修改关系"));
  tap("解除关系");
  answerList("[]");
  tap("确定");
  EXPECT_EQ(asked("v2/wolf/friend/remove")["relation"].num(), 2);
  EXPECT_FALSE(phone.shows("闺蜜 (1/5)")) << "the groups are asked for again";
}

TEST_F(FriendsTest, chooseWings) {
  openFree(
      R"([{"kanuid":1,"wings":[{"name":"A","wingType":"a"},{"name":"B","wingType":"b","selected":1,"expireTime":-1},{"name":"C"},{"name":"D"}]}])");
  // With an empty name nothing is tapped before saving, so the type that is sent is the one the
  // list marks as selected.
  const auto choose = [&](std::string_view wing) {
    tapPicture("set");
    tap("修改翅膀");
    if (!wing.empty()) tap(wing);
    tap("保存");
    return asked("v3/wolf/friend/selectWing")["type"].text();
  };
  EXPECT_EQ(choose(""), "b");
  EXPECT_EQ(choose("A"), "a");
  EXPECT_EQ(choose(""), "b") << "only the server's word counts";
  EXPECT_EQ(wingExpiry(-1, 0), "永久");
  // The time is in milliseconds: 1750573800000 is 06:30 UTC on 22 June. Hour and minute are joined
  // by a dash like the date.
  EXPECT_EQ(wingExpiry(1750573800000, 0), "06-22 06-30到期");
}

TEST_F(FriendsTest, wingsInOneRowAreChosenByTaps) {
  const HallSettings settings;
  HallContext hall(phone.openEmpty(), settings);
  HostView& window = phone.window();
  const WingChoice::Preview preview{window.add<HostImageView>(), window.add<HostSvgaPlayer>(hall.page()),
                                    window.add<HostLabel>().top(400)};
  const Value friend_ = parseJson(
      R"({"wings":[{"name":"A"},{"name":"B","selected":1},{"name":"C"},{"name":"D"},{"name":"E"},{"name":"F"}]})");
  WingChoice wings(hall, friend_, preview);
  addWingRow(window, wings, 375);
  phone.turn();
  // The mark of a wing is known by its border in the painting. Each search starts one character
  // further on, or the same border would be found for ever.
  const auto marks = [this] {
    const std::string painting = phone.painting();
    int marked = 0;
    for (std::size_t at = 0; (at = painting.find("border", at)) != painting.npos; ++at) ++marked;
    return marked;
  };
  EXPECT_EQ(phone.texts().back(), "A") << "the first one, whichever is worn";
  EXPECT_EQ(wings.chosen()["name"], "B");
  EXPECT_EQ(marks(), 1);
  phone.drag({300, 60}, {20, 60}, 1);
  phone.advance(2);
  phone.tap("E");
  EXPECT_EQ(wings.chosen()["name"], "E");
  EXPECT_EQ(phone.texts().back(), "E");
  EXPECT_EQ(marks(), 1);
  // Dragging back takes E out of sight. The cell that had its border now serves another wing, and
  // a border left on it would be counted here.
  phone.drag({20, 60}, {370, 60}, 1);
  phone.advance(2);
  EXPECT_EQ(marks(), 0) << "cells serve one wing after another";
}

// ---- Relations

class RelationTest : public FriendsTest {
 protected:
  RelationTest() {
    // The rows stand for relations 1, 2 and 3 in this order. The first has 1 of 1 and is full,
    // while the third has 0 of 5 and can still be chosen.
    answer("v2/wolf/friend/myRelation",
           R"({"list":[{"limit":1,"number":1},{"limit":5,"number":2},{"limit":5,"number":0}]})");
  }
  // The friend needs a hot level at which the menu offers a relation, such as 3. With 2 there
  // would be no row to tap.
  void openDialog(std::string_view friend_) {
    openFree("[" + std::string(friend_) + "]");
    tapPicture("set");
    tap(phone.shows("创建关系") ? "创建关系" : "修改关系");
  }
};

TEST_F(RelationTest, keepsToTheQuota) {
  openDialog(R"({"kanuid":1,"hot_level":3,"sex":"M"})");
  EXPECT_TRUE(phone.shows("剩余：2/5") && phone.shows("建立关系并关注他"));
  tap("发出申请");
  EXPECT_TRUE(phone.shows("未选择要创建的关系哦"));
  tap("恋人");
  EXPECT_TRUE(phone.shows("该关系名额已经满啦"));
  tap("兄弟");
  tapPicture("check_round");
  tap("发出申请");
  EXPECT_TRUE(phone.shows("需要先关注才能和密友创建关系哦"));
  // Three refusals lie behind: nothing chosen, a full relation, and no consent to follow. The
  // dialog has dealt with them by itself, without a request.
  EXPECT_EQ(phone.http.count("v2/wolf/friend/create"), 0);
  tapPicture("check_empty");
  tap("发出申请");
  const Value sent = asked("v2/wolf/friend/create");
  // The digits are remoteid 1, relation 3 and follow 1. The follow goes along with the
  // application, so no second request is needed for it.
  EXPECT_EQ(sent["remoteid"].text() + sent["relation"].text() + sent["follow"].text(), "131");
  EXPECT_TRUE(phone.shows("发出关系申请成功，快去告诉他吧"));
  EXPECT_TRUE(phone.shows("对话")) << "he is followed now";
}

TEST_F(RelationTest, changesWhatThereIs) {
  openDialog(R"({"kanuid":1,"hot_level":3,"relation":2,"sex":"F","maskState":1})");
  tap("发出申请");
  EXPECT_TRUE(phone.shows("您和对方已经是闺蜜啦"));
  tap("兄弟");
  phone.http.on("v2/wolf/friend/update", parseJson(R"({"errcode":1,"errmsg":"太频繁"})"));
  tap("发出申请");
  const Value sent = asked("v2/wolf/friend/update");
  // An update carries both ends: relation is the present 2, and up_relation is the wished 3.
  EXPECT_EQ(sent["relation"].text() + sent["up_relation"].text(), "23");
  EXPECT_TRUE(phone.shows("太频繁"));
  EXPECT_FALSE(phone.shows("发出申请")) << "the dialog has gone";
}

TEST_F(RelationTest, takesANameOfTheUsersOwn) {
  const HallSettings settings;
  HallContext hall(phone.openEmpty(), settings);
  HostView& menu = phone.window().add<HostLinearLayout>().width(Dim::match());
  bool closed = false;
  customRelationShip(hall, menu, "9", [&closed] { closed = true; });
  modifyRelationShip(hall, menu, parseJson(R"({"relation":1})"));
  phone.turn();
  tap("自定义关系");
  // The menu is told to close as soon as the entry is tapped, while the dialog is still waiting
  // for a name.
  EXPECT_TRUE(closed);
  tap("确定");
  EXPECT_EQ(phone.toasts.back(), "输入不能为空!");
  phone.tap("最多输入4个字");
  phone.type("一辈子的朋友");
  tap("确定");
  EXPECT_EQ(asked("v2/wolf/friend/updateRelationName")["relationName"], "一辈子的朋友");
  EXPECT_FALSE(phone.shows("自定义关系名称"));
  tap("修改关系");
  EXPECT_TRUE(phone.shows("发出申请"));
}

// ---- The other pages

TEST_F(FriendsTest, answerApplications) {
  answer(
      "v2/wolf/friend/applyList",
      R"({"list":[{"kanuid":1,"name":"甲","relation":2,"relation_name":"闺蜜","score":12345},{"kanuid":2,"name":"乙","relation":1,"type":2,"relation_name":"恋人"}]})");
  open("friendship_apply_list");
  EXPECT_EQ(phone.http.last("v2/wolf/friend/applyList").params["count"], "20");
  // Type 2 asks to change a relation, and a row without a type asks for a new one. A score of
  // 12345 is written as 1.2万.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"申请关系：闺蜜", "修改关系：恋人", "1.2万火爆值"}));
  phone.http.on("v2/wolf/friend/accept", parseJson(R"({"errcode":1,"em":"已失效"})"));
  tapPicture("check");
  EXPECT_TRUE(phone.shows("已失效") && phone.shows("乙"));
  EXPECT_EQ(button(), "closefriend007");
  EXPECT_EQ(asked("v2/wolf/friend/accept")["type"], "2");
  // These two taps go to the phone directly, without the pause of the helper, so that the second
  // falls into the time in which the rows close up.
  phone.tapPicture("close_gray");
  EXPECT_FALSE(phone.shows("乙"));
  phone.tapPicture("close_gray");
  EXPECT_TRUE(phone.shows("甲")) << "a hasty second tap refuses nobody else";
  phone.advance(0.5);
  tapPicture("close_gray");
  EXPECT_TRUE(phone.shows("暂无申请"));
}

TEST_F(FriendsTest, answerAnApplicationWhoseListComesAgain) {
  answer("v2/wolf/friend/applyList", R"({"list":[{"kanuid":1,"name":"甲","relation":2,"score":5}]})");
  answer("v2/wolf/friend/accept", "{}");
  open("friendship_apply_list");
  phone.http.delay = 2;
  phone.drag({180, 200}, {180, 600}, 0.5);
  phone.advance(1);
  ASSERT_TRUE(phone.shows("甲"));
  // The reload is answered about a second after this tap, and the acceptance about a second after
  // that. The row that has to go is then the one from the new list and no longer the one that was
  // tapped.
  phone.tapPicture("check");
  phone.advance(3);
  EXPECT_FALSE(phone.shows("甲"));
}

// Who is answered leaves the server's list, too, and the others move up.
TEST_F(FriendsTest, answerEverybodyWhoHasApplied) {
  std::vector<int> waiting;
  for (int id = 1; id <= 30; ++id) waiting.push_back(id);
  phone.http.on("v2/wolf/friend/applyList", [&waiting](const SimulatedHttp::Request& request) {
    Record list = Value::list();
    // The index counts those who are still waiting. After twenty refusals ten are left, and a
    // request from index 20 would find none of them, so the page can't simply go on counting.
    for (std::size_t at = std::size_t(request.params["index"].num()); at < waiting.size() && list.size() < 20; ++at)
      list.add(Value::map({{"kanuid", waiting[at]}, {"relation", 2}, {"relation_name", "闺蜜"}}));
    return Value::map({{"ec", 0}, {"data", Value::map({{"list", list}})}});
  });
  phone.http.on("v2/wolf/friend/reject", [&waiting](const SimulatedHttp::Request& request) {
    std::erase(waiting, int(request.params["remoteid"].num()));
    return parseJson(R"({"ec":0,"data":{}})");
  });
  open("friendship_apply_list");
  phone.advance(0.5);
  while (phone.findPicture("close_gray")) tapPicture("close_gray");
  EXPECT_TRUE(waiting.empty()) << waiting.size();
  EXPECT_TRUE(phone.shows("暂无申请"));
}

TEST_F(FriendsTest, areLoversOnlyOnce) {
  open("friendship_apply_list");
  phone.advance(0.5);
  const auto accept = [this](std::string_view wish) {
    // The rows share one picture for the button, so it is found by its place: 89 from the right
    // edge, at the height of the wish.
    const Rect words = phone.find(wish)->frameInWindow();
    phone.tap({phone.window().size().width - 89, words.center().y});
    phone.advance(0.5);
  };
  accept("修改关系：恋人");
  EXPECT_TRUE(phone.shows("该关系名额已经满啦") && phone.shows("修改关系：恋人"));
  accept("申请关系：闺蜜");
  EXPECT_FALSE(phone.shows("申请关系：闺蜜"));
}

TEST_F(FriendsTest, haveNoNewsForWhoHasSeenThem) {
  const auto chips = [this] {
    open("person_center");
    phone.advance(2);
    return phone.painting();
  };
  // The dot is sought by place, size and colour, so moving the entry in the layout breaks this
  // test, too.
  const std::string dot = "fill 85,255 10x10 (255,59,48)";
  EXPECT_THAT(chips(), HasSubstr(dot));
  open("friendship_page");
  phone.advance(1);
  EXPECT_THAT(chips(), testing::Not(HasSubstr(dot)));
}

TEST_F(FriendsTest, answerOneWishOfSomebodyWhoHasTwo) {
  answer(
      "v2/wolf/friend/applyList",
      R"({"list":[{"kanuid":1,"relation":2,"relation_name":"闺蜜"},{"kanuid":1,"relation":3,"relation_name":"兄弟"}]})");
  answer("v2/wolf/friend/reject", "{}");
  open("friendship_apply_list");
  tapPicture("close_gray");
  // Both rows have kanuid 1, so only the relation tells them apart. Removing by kanuid alone would
  // take the other wish away as well.
  EXPECT_EQ(phone.http.last("v2/wolf/friend/reject").params["relation"].text(), "3");
  EXPECT_TRUE(phone.shows("申请关系：闺蜜"));
  EXPECT_FALSE(phone.shows("申请关系：兄弟"));
}

TEST_F(FriendsTest, recordWhatHasHappened) {
  const struct {
    std::string_view record;
    std::vector<std::string> shown;
  } cases[] = {{R"({"type":1,"ext":{"status":2,"relation":1},"create_time":1700000000000})",
                {"申请关系", "已同意", "申请关系：恋人", "2023/11/15 06:13"}},
               {R"({"type":3})", {"解除关系", "已解除"}},
               {R"({"type":5,"ext":{"carTime":1859}})", {"每日召唤任务奖励", "座驾时长：30分钟"}},
               {R"({"type":2,"ext":{"status":7,"relation":9}})", {"修改关系", "修改关系："}},
               {R"({"type":99,"name":"某人"})", {"某人"}}};
  // The time 1700000000000 is 22:13 UTC on 14 November and is shown eight hours ahead. 1859
  // seconds are cut to 30 minutes. Status 7 and relation 9 have no names, so the words before them
  // stand alone.
  for (const auto& c : cases) {
    answer("v2/wolf/friend/recordList", R"({"list":[)" + std::string(c.record) + "]}");
    open("friendship_message_list");
    EXPECT_THAT(phone.texts(), testing::IsSupersetOf(c.shown)) << c.record;
  }
}

// Old apps on iOS can't cut a name after so many characters.
TEST_F(FriendsTest, keepLongNamesBesideWhatFollows) {
  phone.host.system.os = Os::iOS;
  phone.host.system.appVersion = 1800;
  constexpr std::string_view Name = "一个有二十个字的名字真的很长很长很长很长";
  const struct {
    std::string_view path, entry, more, beside;
  } cases[] = {
      {"v2/wolf/friend/applyList", "friendship_apply_list", R"("relation":1,"score":52000000)", "火爆值"},
      {"v2/wolf/friend/recordList", "friendship_message_list", R"("type":5,"ext":{"carTime":1859})", "座驾时长"}};
  for (const auto& c : cases) {
    answer(c.path, R"({"list":[{"kanuid":1,"name":")" + std::string(Name) + R"(",)" + std::string(c.more) + "}]}");
    open(c.entry);
    EXPECT_LT(phone.find("一个有")->frameInWindow().right(), phone.find(c.beside)->frameInWindow().x) << c.entry;
  }
}

TEST_F(FriendsTest, callFriendsBack) {
  answer("v2/wolf/friend/callList", R"({"list":[{"kanuid":1,"name":"甲","sex":"M","car_time":10}]})");
  open("friendship_callList");
  phone.http.on("v2/wolf/friend/call", parseJson(R"({"errcode":1,"errmsg":"明天再来"})"));
  tap("点击召唤");
  EXPECT_TRUE(phone.shows("明天再来"));
  answer("v2/wolf/friend/call", "{}");
  tap("点击召唤");
  EXPECT_TRUE(phone.shows("召唤成功，获得10分钟座驾时长") && phone.shows("召唤成功将获得10座驾时长"));
  tap("去找他");
  EXPECT_EQ(phone.opened.back(), "[个人聊天|goto_chat|1]");
  EXPECT_EQ(button(), "closefriend013");
  // The same reply comes again and says nothing of the call. A row built from it alone would offer
  // the call once more.
  phone.drag({180, 200}, {180, 600}, 0.5);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("去找他")) << "who is listed stays as he is";
}

TEST_F(FriendsTest, letUsersEnterWithoutAnEffect) {
  phone.http.fail("v2/wolf/setting/getSwitch");
  open("friendship_setting");
  EXPECT_TRUE(phone.shows("网络出错"));
  answer("v2/wolf/setting/getSwitch", R"({"friend_effect":0})");
  open("friendship_setting");
  const auto tapSwitch = [this] {
    // The switch has neither words nor a picture to be found by, so it is tapped by its place
    // below the status bar.
    phone.tap({340, phone.host.system.statusBarHeight + 69});
    phone.advance(0.6);
  };
  tapSwitch();
  tap("确定");
  // Status 1 means that the effect is off: the setting came as friend_effect 0, and only this
  // direction asks first.
  EXPECT_EQ(asked("v2/wolf/setting/setSwitch")["status"].num(), 1);
  EXPECT_EQ(button(), "haoyou007");
  tapSwitch();
  EXPECT_EQ(asked("v2/wolf/setting/setSwitch")["status"].num(), 0) << "on again without a question";
}

TEST_F(FriendsTest, tellOfARefusalToWhoHasGoneOn) {
  phone.openEmpty();
  const auto leave = [this](std::string_view path, std::string_view wish) {
    phone.http.on(path, parseJson(R"({"errcode":1,"errmsg":"太频繁"})"));
    phone.http.delay = 2;
    tap(wish);
    phone.back();
    phone.advance(3);
    phone.http.delay = 0;
    // The answer takes 2 seconds and the page is left before that, so the refusal has to come as a
    // toast from outside the page. The exchange empties the list for the second run.
    EXPECT_THAT(std::exchange(phone.toasts, {}), ElementsAre("太频繁")) << path;
  };
  openFree(R"([{"kanuid":1,"name":"甲"}])");
  leave("v2/wolf/user/follow", "关注");
  answer("v2/wolf/setting/getSwitch", R"({"friend_effect":0})");
  open("friendship_setting");
  phone.tap({340, phone.host.system.statusBarHeight + 69});
  phone.advance(0.6);
  leave("v2/wolf/setting/setSwitch", "确定");
}

TEST_F(FriendsTest, handOverRewardsInTheirTurn) {
  const struct {
    std::string_view reward, text, tapped, button;
  } cases[] = {{R"({"carTime":600,"goto_url":"[a|b|c]"})", "10分钟·座驾时长", "领取并使用", "closefriend014"},
               {R"({"carTime":"600000"})", "1.0万分钟·座驾时长", "", "closefriend015"},
               {R"({"x":1})", "座驾使用时长", "领取并使用", "closefriend014"}};
  // 600 seconds are 10 minutes, and "600000" as a text is 10000 minutes, shown as 1.0万. Closing by
  // the picture logs another button than accepting, and a page opens only where the reward has a
  // goto_url.
  for (const auto& c : cases) {
    phone.opened.clear();
    answer("v2/wolf/center/login", R"({"call_reward":)" + std::string(c.reward) + "}");
    open();
    phone.advance(0.6);
    EXPECT_TRUE(phone.shows(c.text)) << c.reward;
    if (c.tapped.empty()) {
      tapPicture("close_gray");
    } else {
      tap(c.tapped);
    }
    EXPECT_FALSE(phone.shows(c.text));
    EXPECT_EQ(button(), c.button);
    EXPECT_EQ(phone.opened.size(), c.reward.find("goto") == c.reward.npos ? 0u : 1u);
  }
}

}  // namespace
}  // namespace kx::hall
