/*
 * Plays through the pages about meteors on a simulated phone: the tasks, the paged records, and
 * the way to the notices. Answers are set or held back by hand and time moves only by advance(),
 * so the order in which requests and answers meet is fixed.
 */
#include "nimbus/core/NimbusFixture.h"

namespace kx::nimbus {
namespace {

using MeteorsTest = NimbusFixture;

constexpr std::string_view Records = "v4/nimbus/star/recordList", Tasks = "v4/nimbus/star/task";

TEST_F(MeteorsTest, areEarnedByTasks) {
  phone.http.fail(Tasks);
  phone.open("ProfileMeteorTaskPage.vela");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("0"));
  EXPECT_FALSE(phone.shows("流星奖励于每日凌晨更新"));
  phone.http.on(Tasks, ok(parseJson(R"({"totalStarCount": 12345, "taskList": [
      {"title": "Wave", "isFinish": 0, "isHome": 1}, {"title": "Daily", "isFinish": 1}, {"title": "Odd"}]})")));
  // Nothing is tapped: the page has to recover from the failed request without help.
  phone.advance(5);  // by itself
  EXPECT_TRUE(phone.find("12345"));
  EXPECT_TRUE(phone.shows("流星奖励于每日凌晨更新"));
  // "Daily" and "Odd": a task without isFinish counts as done, and only the 0 of "Wave" does not.
  EXPECT_EQ(std::ranges::count(phone.texts(), "已获得"), 2);
  // The first answer takes 4 seconds and the second, asked half a second later, none. So the older
  // one falls due last, within the 5 seconds below, and must not remove "New".
  phone.http.delay = 4;
  phone.host.events.post("event_task_finish");
  phone.advance(0.5);
  phone.http.delay = 0;
  phone.http.on(Tasks, ok(parseJson(R"({"taskList": [
      {"title": "Wave", "isFinish": 0, "isHome": 1}, {"title": "Daily", "isFinish": 1}, {"title": "Odd"},
      {"title": "New", "isFinish": 1}]})")));
  phone.host.events.post("event_task_finish");
  phone.advance(5);
  EXPECT_EQ(std::ranges::count(phone.texts(), "已获得"), 3) << "an answer of before takes nothing back";
  phone.tap("待获得");
  phone.advance(0.5);
  EXPECT_EQ(countPosted("NIMBUS_OPEN_HOME_NOTI"), 1);
  phone.tap("查看明细");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("流星明细"));
  EXPECT_EQ(phone.lastCall("statistics.pageExit")["require_id"].text(), "12178");
}

TEST_F(MeteorsTest, areRecordedPageByPage) {
  const auto page = [](int index, int from, int to, int remain) {
    Record rows = Value::list();
    // Only the first row is negative; the others have 0, which is to be shown with a plus.
    for (int i = from; i <= to; ++i)
      rows.add(Value::map({{"recordType", "r" + std::to_string(i)}, {"starCount", i == 1 ? -5 : 0}}));
    return ok(Value::map({{"recordList", rows}, {"index", index}, {"count", rows.size()}, {"remain", remain}}));
  };
  phone.http.fail(Records);
  phone.open("ProfileMeteorDetailPage.vela");
  phone.advance(0.5);
  phone.http.on(Records, page(0, 1, 5, 2));
  // Held until answer() is called, so that each page of records arrives on its own.
  phone.http.hold(Records);
  phone.tap("重新加载");
  phone.advance(0.5);
  phone.http.answer(Records, page(0, 1, 5, 2));
  phone.advance(0.5);
  EXPECT_TRUE(phone.find("-5"));
  EXPECT_TRUE(phone.find("+0"));
  // Five rows from index 0 with two remaining: the next request starts at 5.
  EXPECT_EQ(phone.http.last(Records).params["index"].num(), 5);
  phone.http.answer(Records, page(5, 6, 7, 0));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("r7"));
  EXPECT_TRUE(phone.shows("只展示近一个月流星明细"));
}

TEST_F(MeteorsTest, leadToNoticesOnAndroid) {
  // The count of requests runs on through both rounds. It is 1 after iOS and must still be 1 after
  // Android, which opens the notices instead.
  for (const Os os : {Os::iOS, Os::Android}) {
    phone.host.system.os = os;
    phone.open("ProfileMeteorDetailPage.vela", parseJson(R"({"type": "2"})"));
    phone.advance(0.5);
    EXPECT_EQ(phone.http.count(Records), 1) << "on iOS alone";
  }
  EXPECT_THAT(phone.opened.back(), testing::HasSubstr("NoticeDetailPage"));
}

}  // namespace
}  // namespace kx::nimbus
