/*
 * Checks how pages get over lost answers. The first test takes a table of pages, each with one
 * request that fails at first, and expects the page to ask again by itself until what hangs on
 * that answer is there. The second cuts off a whole room for twenty minutes, counts how often the
 * phone still asks, and then expects everything to be fetched soon after the first sign of life.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>
#include <string>

#include "app/TwoPhones.h"
#include "app/openings.h"
#include "app/takeSteps.h"
#include "local_service/attach.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// A page lives on some answers. If the first one is lost, all is there some seconds later.
struct NeededAnswer {
  // `path` is the request that fails, `road` the steps taken once it works again, and `there` what
  // can only be found if the answer has come after all.
  const char *name, *script, *params, *path;
  Steps road;
  const char* there;  // a text, a picture, where a goto leads, or what the phone was asked
};
// A path may stand in several rows: v2/wolf/room/extraInfo has three, as different parts of the
// room hang on it. The names become names of tests and must differ from each other.
const NeededAnswer AnswersNeeded[] = {
    {"the_panel_of_a_room",
     "KXWolfMain.vela",
     R"({"roomid": "1001"})",
     "v2/wolf/room/extraInfo",
     {"@set", "福利中心"},
     "scoreMallPage"},
    {"red_packets",
     "KXWolfMain.vela",
     R"({"roomid": "1001"})",
     "v2/wolf/room/extraInfo",
     {"@set", "发红包"},
     "[发红包|url"},
    {"who_gives_most", "KXWolfMain.vela", R"({"roomid": "1001"})", "v2/wolf/room/extraInfo", {}, "430"},
    {"words_in_a_hut",
     "KXWolfMain.vela",
     R"({"entry": "loveSmallRoom", "roomid": "1013", "parentRoomId": "1012"})",
     "v2/wolf/cabin/getGiftInfo",
     {"发个弹幕吧", "+祝福你们", "发送"},
     "发送弹幕需消耗9缇缇币"},
    {"barrages",
     "KXWolfMain.vela",
     R"({"roomid": "1012"})",
     "v2/wolf/room/getGiftInfo",
     {"说点什么...", "@barrage_gray", "+祝福你们", "发送"},
     "发送弹幕需消耗9缇缇币"},
    {"whose_clan_sits_there", "KXWolfMain.vela", R"({"roomid": "1010"})", "v2/wolf/room/extra", {}, "clan_moon"},
    {"what_a_place_in_the_queue_costs",
     "KXWolfMain.vela",
     R"({"roomid": "1002"})",
     "v2/vgift/service/getGiftList",
     {"主持", "~3", "连麦", "星星灯"},
     "玫瑰"},
    {"billiards", "KXWolfMain.vela", R"({"roomid": "1106"})", "vas/game/common/configInfo", {}, "web.load"},
    {"a_game", "KXWolfMain.vela", R"({"roomid": "1107"})", "v3/wolf/miniGame/sudRoomInfo", {}, "miniGame.load"},
    {"a_game_of_the_centre",
     "KXWolfMain.vela",
     R"({"roomid": "1127"})",
     "v3/wolf/miniGame/sudRoomInfoV2",
     {},
     "请选择游戏"},
    {"which_games_there_are", "KXWolfMain.vela", R"({"roomid": "1127"})", "v3/wolf/miniGame/gameList", {}, "你画我猜"},
    {"who_wants_to_speak_in_a_show",
     "FMShangMaiPage.vela",
     R"({"roomId": "fm1002"})",
     "v4/nimbus/radio/mic/queue",
     {},
     "同意上麦"},
    {"waves", "NimbusAttractionPage.vela", "{}", "v4/nimbus/drift/config", {"点击接收电波"}, "正在接收电波..."},
    {"presents_for_newcomers", "DavoRureHall.vela", R"({"source": "newplayer"})", "v2/wolf/center/login", {}, "可领取"},
    {"the_queue", "KXWolfMain.vela", R"({"roomid": "1001"})", "v2/wolf/list/pending", {}, "连麦"},
    {"activities",
     "DavoRureHall.vela",
     R"({"source": "newplayer"})",
     "v2/wolf/mall/newUsersActivityInfo",
     {},
     "可领取"},
    {"an_apprentice",
     "DavoRureHall.vela",
     R"({"source": "invited", "ext": {"hallSectData": {"fromKanuid": 3, "toKanuid": 10001, "type": 1}}})",
     "v2/wolf/teacher/hasApprenticeFlag",
     {},
     "收他徒弟"},
    {"a_hand",
     "DavoRureHall.vela",
     R"({"source":"invited","m_ext":{"activity_id":"3","kanuid":"52","name":"程野","id":2,"time":4102444800}})",
     "v2/activity/marry/handQuery",
     {},
     "接受邀请"},
    {"own_settings",
     "DavoRureHall.vela",
     R"({"entry": "person_center"})",
     "v2/wolf/setting/settingStatus",
     {},
     "set_dark"},
    {"whom_one_may_look_for",
     "DavoRureHall.vela",
     R"({"entry": "search_page"})",
     "v2/wolf/center/toSearch",
     {},
     "知夏"},
    {"tasks_nearby", "DavoRureHall.vela", R"({"source": "nearby"})", "v2/wolf/center/extraInfo", {}, "抱抱熊"},
};

struct NeededAnswers : testing::TestWithParam<NeededAnswer> {
  // One match out of four is enough, so a row needn't say which kind it means: "连麦" is a text,
  // "clan_moon" a picture, "[发红包|url" the beginning of an opened link and "web.load" a call to the
  // phone.
  bool isThere(const std::string& what) const {
    return phone.shows(what) || phone.findPicture(what) || phone.count(what) ||
           std::ranges::any_of(phone.opened, [&](const std::string& next) { return next.find(what) != next.npos; });
  }
  TestHost phone;
};

TEST_P(NeededAnswers, areAskedForAgain) {
  const NeededAnswer& needed = GetParam();
  const auto service = service::serve(phone, {.crowd = false});
  addAllPages(phone);
  // Has to be set before the page opens, so that its very first request fails.
  phone.http.fail(needed.path);
  phone.open(needed.script, parseJson(needed.params).copy());
  phone.advance(3);
  // From here on the real service answers this path too. The rule holds a shared pointer of its
  // own to the service, and hands it the path and the form as they were sent.
  phone.http.on(needed.path, SimulatedHttp::Rule([service](const SimulatedHttp::Request& request) {
                  return service->answer(request.path, HttpForm::read(request.body));
                }));
  // The page has these eight seconds to ask again unprompted; the steps of the road come later, so
  // that they can't be what sets off the request.
  phone.advance(8);
  takeSteps(phone, needed.road);
  EXPECT_TRUE(isThere(needed.there)) << needed.there;
  // A lost answer may delay a page, but mustn't raise an error in its script.
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, NeededAnswers, testing::ValuesIn(AnswersNeeded),
                         [](const auto& test) { return test.param.name; });

// He has just come into a room, and the service is out of order for an hour. A million phones like his must not keep it
// down; but when it answers again, his room is whole at once.
TEST(ServiceOutOfOrder, isAskedEverMoreSeldom) {
  for (const char* room : {"1001", "1002", "1012", "1101", "1107"}) {
    SCOPED_TRACE(room);
    Phone phone;
    phone.host.http.delay = 0.3;
    phone.host.open("KXWolfMain.vela", Value::map({{"roomid", room}}));
    const auto hasJoined = [&] { return phone.host.http.count("v2/wolf/room/join") > 0; };
    // Goes in steps of 0.1 seconds, shorter than the delay of 0.3, to stop while the answer to
    // joining is still on its way. The limit of 100 turns ends the wait after 10 seconds if the
    // page never joins.
    for (int turn = 0; turn < 100 && !hasJoined(); ++turn) phone.host.advance(0.1);
    phone.line.losesAnswers = true;
    // The first ten minutes aren't counted, as the pauses between the tries may still be growing
    // then.
    phone.host.advance(600);
    auto& sent = phone.host.http.requests;
    sent.clear();
    phone.host.advance(600);
    // All requests of the room together: on average one in ten seconds.
    EXPECT_LE(sent.size(), 60u) << "in ten minutes";
    // The paths still asked for during the second ten minutes, which are those the room hasn't
    // given up.
    std::set<std::string> waiting;
    for (const auto& request : sent) waiting.insert(request.path);
    // With fewer paths the check at the end would prove little about a whole room.
    ASSERT_GE(waiting.size(), 3u);

    phone.line.losesAnswers = false;
    sent.clear();
    // Waits up to 60 seconds for the next try, whichever path it is for.
    for (int turn = 0; turn < 600 && sent.empty(); ++turn) phone.host.advance(0.1);
    // 0.3 seconds for the answer to that try, and 2 more in which it must wake all other waiting
    // requests instead of leaving them to their long pauses.
    phone.host.advance(0.3 + 2);
    for (const auto& request : sent) waiting.erase(request.path);
    // The message is only put together when the check fails, so begin() isn't read from an empty
    // set.
    EXPECT_TRUE(waiting.empty()) << *waiting.begin();
  }
}

}  // namespace
}  // namespace kx
