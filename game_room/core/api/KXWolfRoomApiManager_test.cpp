/*
 * Checks what the room's requests send and how their failures are told, row by row, against a
 * simulated HTTP client. Requests looks at path and fields right after a call, without waiting for
 * the answer; Failures looks at the toasts once phone.turn() has brought the answer. The last part
 * covers free functions that add something to a request: they answer from the phone first, change
 * the store, count a click or choose a path. Fields are compared as JSON text, so their order and
 * the difference between 1 and "1" count as well.
 */
#include "game_room/core/api/KXWolfRoomApiManager.h"

#include "game_room/core/api/ActivityRows.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/api/UnionRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/services/HostEventChannel.h"
#include "platform/values/Json.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

Value json(const char* text) { return parseJson(text); }

class Requests : public StoreFixture {
 protected:
  // What was asked last, without the parameters that every request has.
  std::string lastFields() {
    const SimulatedHttp::Request& request = phone.http.requests.back();
    Record fields = request.params.copy();
    // A field with the common value is dropped; one that a row has replaced stays, such as source
    // "WOLF". parentTraceId goes by name, because baseParams() asks for a uuid anew here and it
    // need not equal the one that was sent.
    for (const auto& [key, value] : room.api().baseParams().entries()) {
      if (key == "parentTraceId" || fields[key] == value) fields.remove(key);
    }
    return toJson(fields);
  }
  std::string lastPath() const { return phone.http.requests.back().path; }
};

TEST_F(Requests, sendWhatTheirRowsSay) {
  // These values turn up below wherever a row asks for the room, the shown room or the mode: 100,
  // 888 and 105.
  store.setRoomInfo(json(R"({"roomid":"100","show_roomid":"888","model_type":105})"));
  // Here `given` is what the caller passes and `sent` what arrives. Rows fill in defaults, and a
  // given value wins, as roomid 9 does in lcnmStepNotice. Some rows convert: fans_switch true is
  // sent as "0", status false as "1", mediaStatus 0 as "0".
  constexpr struct {
    const Operation& operation;
    const char *given, *path, *sent;
  } cases[] = {
      {op::micStart, R"({"flag":1,"seatid":3})", "v2/wolf/mic/start", R"({"roomid":"100","flag":1,"seatid":3})"},
      {op::micApply, R"({"flag":14})", "v2/wolf/mic/apply", R"({"roomid":"100","flag":14})"},
      {op::quitRoom, R"({"is_favorite":1})", "v2/wolf/room/quit", R"({"roomid":"100","is_favorite":1})"},
      {op::quitWin, "{}", "v2/wolf/room/quitWin", R"({"status":0,"roomid":"100"})"},
      {op::roomLeavelInfo, "{}", "v3/wolf/hierarchy/index", R"({"roomId":"100"})"},
      {op::reportUserCameraStatus, R"({"mediaStatus":0})", "v3/wolf/userOption/reportUserCameraStatus",
       R"({"roomid":"100","mediaStatus":"0"})"},
      {op::loveRoomList, R"({"index":2})", "v2/wolf/dating/closeList", R"({"index":2,"count":20,"roomid":"100"})"},
      {op::marryApiNotice, R"({"noticeid":4,"source":0})", "v2/wolf/marry/notice",
       R"({"source":0,"roomid":"100","noticeid":4})"},
      {op::acceptInvite, R"({"flag":14,"fans_switch":true})", "v2/wolf/mic/acceptInvite",
       R"({"roomid":"100","flag":14,"type":"1","fans_switch":"0"})"},
      {op::changeSetSwitch, R"({"type":"fans_switch","status":false})", "v2/wolf/setting/setSwitch",
       R"({"type":"fans_switch","status":"1"})"},
      {op::setVideoEffectSwitch, R"({"userSwitch":1})", "union/center/alterSimpleScreen",
       R"({"source":"WOLF","userSwitch":1})"},
      {op::getMagicCubeInfo, R"({"category":5,"getCartoon":true})", "v1/vgift/giftbox/index",
       R"({"ext":"{}","category":5,"roomId":"100","getCartoon":"1"})"},
      {op::getFamilyCallList, R"({"start":0})", "v2/wolf/family/callList",
       R"({"roomid":"100","family_id":"","start":0,"limit":"20"})"},
      {op::buyNewPlayerGift, "{}", "v2/wolf/novice/buy", R"({"room_id":""})"},
      {op::getTopRankByMode, "{}", "v2/wolf/rank/topRankByModel", R"({"mode":"105","roomid":"100"})"},
      {op::spyGameStart, "{}", "v3/wolf/spy/startSpyGame", R"({"cid":"100","kanuid":"7","gameType":"105"})"},
      {op::lcnmStepNotice, R"({"roomid":"9","noticeid":2})", "v2/wolf/couple/notice", R"({"roomid":"9","noticeid":2})"},
      {op::getAuctionGiftList, "{}", "v2/vgift/service/getGiftList",
       R"({"app_id":"2001","scene_id":"100","ext_type":"1"})"},
      {op::fourVideoScaleSeat, "{}", "v3/wolf/bigShow/alterBigShow", R"({"roomid":"100","seatid":"0"})"},
      {op::getMonster2Atk, R"({"activity_id":1,"level":2,"num":3})", "v2/activity/beast/attack",
       R"({"activity_id":1,"roomid":"100","level":2,"num":3,"showid":"888"})"},
      {op::getMonster2Info, "{}", "v2/activity/beast/home", R"({"id":"","roomid":"100"})"},
      {op::getRoomRankData, R"({"type":1,"limit":20})", "v2/wolf/rank/roomV2", R"({"type":1,"limit":20})"},
      {op::getGameRankList[2], R"({"index":0,"num":20})", "v3/wolf/game/taiqiu/weekRank", R"({"index":0,"num":20})"},
      {op::setRoomManagerCancel, R"({"remoteid":"5"})", "v2/wolf/room/manager",
       R"({"roomid":"100","remoteid":"5","type":2})"},
      {op::chuoyichuo, R"({"targetKanuid":"5"})", "union/poke/sendMsg",
       R"({"source":"WOLF","targetKanuid":"5","roomId":"100"})"},
  };
  for (const auto& each : cases) {
    room.api().call(each.operation, json(each.given), room.life(), nullptr);
    EXPECT_EQ(lastPath(), each.path);
    EXPECT_EQ(lastFields(), each.sent) << each.path;
  }
  // An empty id takes the branch of known() that yields "0".
  store.setRoomId("");
  room.api().call(op::quitByFollowList);
  EXPECT_EQ(lastFields(), R"({"cid":"0"})") << "before any room is known";
}

TEST_F(Requests, carryTheCommonParameters) {
  const Value opened = json(R"({"source":"hall","url":"https://test/x.vela"})");
  RoomContext test{phone.host.openPage({"x.vela", opened, ""}), settings};
  const auto sent = [&](const Operation& operation) {
    test.api().call(operation);
    return phone.http.requests.back().params;
  };
  const Value params = sent(op::getPropsList);
  // The keys are compared in order: the nine of baseParams(), then is_test_env, which is added
  // last.
  EXPECT_EQ(params.keys(),
            (std::vector<std::string>{"parentTraceId", "roomTraceId", "source", "ext", "osType", "innerVersion", "bv",
                                      "enter_room_session_time", "bm", "is_test_env"}));
  EXPECT_EQ(params["source"], "hall");
  EXPECT_EQ(params["enter_room_session_time"], 0) << "no room has been entered";
  EXPECT_FALSE(room.api().baseParams().has("is_test_env")) << "on other pages";
  EXPECT_FALSE(sent(op::chuoyichuo).has("is_test_env")) << "the union service knows no test pages";
  EXPECT_EQ(sent(op::getLoverRoomRankData).size(), 0);
}

// ---- Failures

class Failures : public Requests {
 protected:
  // Toasts are children of the window's layer above the dialogs, so this sees the ones on the
  // room's page, not those told over another page.
  const std::vector<Ref<HostView>>& toasts() const {
    return room.page().window().above(PageWindow::Above::Dialog).children();
  }
  std::size_t views() const { return toasts().size(); }
  // There must be a toast, since back() of an empty list is undefined; the test looks at views()
  // first. A child that is no label gives an empty text.
  std::string newestText() const {
    const auto* label = dynamic_cast<const HostLabel*>(toasts().back().get());
    return label ? label->shownText() : "";
  }
};

TEST_F(Failures, areShownAsTheirRowsWant) {
  // Both carries two messages and so shows which one a row prefers; Silent has a code without
  // words; the empty None stands for a request that fails outright.
  constexpr const char *Both = R"({"ec":12,"em":"甲","errmsg":"乙"})", *Silent = R"({"ec":12})", *None = "";
  constexpr const char *Network = "网络请求失败，请稍后重试", *Busy = "网络异常，请稍后重试";
  // The same reply ends differently by row: Both gives 甲 for micStop, 乙 for micDown and nothing
  // for micAllControl. A code that comes as text, "300", is read like the number.
  constexpr struct {
    const Operation& operation;
    const char *reply, *toast;
  } cases[] = {
      {op::micStop, Both, "甲"},
      {op::micDown, Both, "乙"},
      {op::micDown, Silent, ""},
      {op::micDown, None, Network},
      {op::micQueryInfo, Both, "乙"},
      {op::micQueryInfo, None, ""},
      {op::changeSeat, Silent, "换座失败"},
      {op::videoChangeStatus, None, "网络异常"},
      {op::micAllControl, Both, ""},
      {op::marryLikeList, Both, "乙"},
      {op::marryLikeList, Silent, Network},
      {op::getMonsterArms, None, Network},
      {op::getGiftInfo, Both, "乙"},
      {op::scoreMallInfo, Both, "乙"},
      {op::hostOperate, R"({"ec":602,"em":"甲"})", ""},
      {op::hostOperate, Both, "乙"},
      {op::changeStep, R"({"ec":407})", Busy},
      {op::changeStep, R"({"ec":408,"em":"甲"})", ""},
      {op::YYLstart, R"({"ec":"300","em":"甲"})", "甲"},
      {op::YYLstart, Silent, Busy},
  };
  for (const auto& [operation, answer, toast] : cases) {
    if (*answer) {
      phone.http.on(operation.path, json(answer));
    } else {
      phone.http.fail(operation.path);
    }
    const std::size_t before = views();
    int calls = 0;
    room.api().call(operation, Value::map(), room.life(), [&](const ApiReply& reply) {
      ++calls;
      EXPECT_FALSE(reply.ok);
      EXPECT_EQ(views(), before) << operation.path << " is told after its caller has heard";
    });
    phone.turn();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(views() > before ? newestText() : "", toast) << operation.path << ' ' << answer;
    phone.advance(3);
  }
}

// Both codes are failures of the same row; 300 alone posts the event, so two requests leave one
// entry.
TEST_F(Failures, ofTheShakeGameMayEndItEverywhere) {
  std::vector<std::string> posted;
  phone.host.events.onPost = [&](std::string_view name, const Value&) { posted.emplace_back(name); };
  for (const int code : {12, 300}) {
    phone.http.on(op::YYLEdit.path, Value::map({{"ec", code}}));
    room.api().call(op::YYLEdit);
    phone.turn();
  }
  EXPECT_EQ(posted, std::vector<std::string>{"NTF_KX_ROOM_YYL_ALL_Close"});
}

// Another page lies above the room: what is said there follows the same rows.
TEST_F(Failures, areShownAsTheirRowsWantAboveAnotherPage) {
  std::vector<std::string> posted;
  phone.host.events.onPost = [&](std::string_view name, const Value&) { posted.emplace_back(name); };
  // From here on the room's page is covered, and the toasts are found in phone.toasts instead of
  // the room's window.
  phone.openEmpty();
  constexpr struct {
    const Operation& operation;
    const char *reply, *toast;
  } cases[] = {
      {op::hostOperate, R"({"ec":602,"em":"甲"})", ""},
      {op::changeStep, R"({"ec":408,"em":"甲"})", ""},
      {op::changeStep, R"({"ec":407})", "网络异常，请稍后重试"},
      {op::startToAuction, R"({"ec":12})", "网络请求失败，请稍后重试"},
      {op::YYLstart, R"({"ec":300,"em":"甲"})", "甲"},
  };
  for (const auto& [operation, answer, toast] : cases) {
    phone.toasts.clear();
    phone.http.on(operation.path, json(answer));
    room.api().call(operation, Value::map(), room.life(), [](const ApiReply&) {});
    phone.turn();
    const std::vector<std::string> wanted(*toast ? 1 : 0, toast);
    EXPECT_EQ(phone.toasts, wanted) << operation.path << ' ' << answer;
    phone.advance(3);
  }
  // One entry for one reply with 300: the words must be asked for once, since asking posts the
  // event.
  EXPECT_EQ(posted, std::vector<std::string>{"NTF_KX_ROOM_YYL_ALL_Close"});
}

TEST_F(Failures, leaveATraceWithoutPasswords) {
  phone.http.on("v2/wolf/room/join", json(R"({"ec":436,"em":"密码错误"})"));
  // The callback runs before the trace is written, so the count is still 0 there; the trace
  // follows in the same turn.
  joinRoom(room, op::joinRoom, "secret", "", room.life(), [&](const ApiReply& reply) {
    EXPECT_EQ(reply.code, 436);
    EXPECT_EQ(phone.count("logger.trace"), 0) << "the caller hears of it first";
  });
  EXPECT_EQ(lastFields(), R"({"roomid":"100","inner_source":"","password":"secret","guide_kanuid":""})");
  phone.turn();
  const Value record = phone.lastCall("logger.trace")["record"];
  EXPECT_EQ(record["biz3"], "436");
  EXPECT_EQ(record["content"].text().find("password"), std::string::npos);

  // An empty password and an absent guide are left out; above, the guide given as "" was sent.
  joinRoom(room, op::joinRoom, "", {}, room.life(), [](const ApiReply&) {});
  EXPECT_EQ(lastFields(), R"({"roomid":"100","inner_source":""})");
}

TEST_F(Failures, reachTheCallerWithoutAnyClientToo) {
  // Without a maker of clients the room has nothing to send with. The call must still fail, and do
  // so in a later turn, because a callback inside call() would reach a caller that has not
  // finished its own step.
  phone.host.makeHttp = nullptr;
  RoomContext poor{room.page(), settings};
  int calls = 0;
  poor.api().call(op::quitRoom, Value::map(), poor.life(), [&](const ApiReply& reply) { calls += !reply.ok; });
  EXPECT_EQ(calls, 0) << "never inside the request";
  phone.turn();
  EXPECT_EQ(calls, 1);
}

// ---- Records

TEST_F(Requests, ofLogsStopWhenTheServerWantsNone) {
  TextStore& preferences = phone.host.preferences;
  room.api().log2Kibana("ROOM_INFO", "hello");
  EXPECT_EQ(lastFields(), R"({"roomid":"100","category":"NewWolfRoom","msg":"nil:hello","url":"ROOM_INFO"})");
  // The first line was logged without a stored switch and has settled it for this room, so this
  // "0" does not stop the second.
  preferences.set("app_debug_log_es_switch", "0");
  room.api().log2Kibana("ROOM_INFO", "again", "tag");
  EXPECT_EQ(phone.http.count("v2/wolf/data/clientLog"), 2) << "the switch counts as it was at the first line";

  // A new room reads "0" at its first line: the count stays 2, and isForceUpload brings it to 3.
  RoomContext next{room.page(), settings};
  next.api().log2Kibana("ROOM_INFO", "silent");
  EXPECT_EQ(phone.http.count("v2/wolf/data/clientLog"), 2);
  next.api().log2Kibana("ROOM_INFO", "forced", "tag", true);
  EXPECT_EQ(phone.http.count("v2/wolf/data/clientLog"), 3);
}

TEST_F(Requests, ofClicksReplaceTheSourceOnlyWhenTheyHaveOne) {
  room.api().DDStatistic("room001", "", Value::map({{"seat", 3}}));
  Value params = phone.http.requests.back().params;
  EXPECT_EQ(params["buttonid"], "room001");
  // ext goes out as the text of tableText(), with line breaks inside the braces; the extra that
  // was not given is no field at all.
  EXPECT_EQ(params["ext"], "{\n\"seat\":3\n}");
  EXPECT_FALSE(params.has("extra"));
}

// ---- Requests that do more than ask

TEST_F(Requests, ofRelationsAreAnsweredFromThePhoneFirst) {
  std::vector<std::string> heard;
  // One ask is heard twice: from what the phone keeps, then from the server. Before the first
  // answer nothing is kept, hence "none"; that answer is stored, so the second ask gets 挚友 at once
  // and then "failed none" from the failing request.
  const auto ask = [&] {
    requestRelation(room, room.life(), [&](const ApiReply& reply) {
      heard.push_back((reply.ok ? "" : "failed ") + reply.data["relation_tip"]["text"].text("none"));
    });
  };
  phone.http.on("v2/wolf/user/myRelation", json(R"({"ec":0,"data":{"relation_tip":{"text":"挚友"}}})"));
  ask();
  EXPECT_EQ(heard, std::vector<std::string>{"none"}) << "at once";
  phone.turn();
  phone.http.fail("v2/wolf/user/myRelation");
  ask();
  phone.turn();
  EXPECT_EQ(heard, (std::vector<std::string>{"none", "挚友", "挚友", "failed none"}));
}

TEST_F(Requests, toFollowTheRoomAreKnownToTheStoreFirst) {
  // Status 1 follows and 2 unfollows, in the request and in the answer. The store is set before
  // the callback, which reads it.
  for (const bool follow : {true, false}) {
    phone.http.on("v2/wolf/room/noticeRoom",
                  json(follow ? R"({"ec":0,"data":{"status":1}})" : R"({"ec":0,"data":{"status":2}})"));
    followRoom(room, follow, room.life(), [&](const ApiReply&) { EXPECT_EQ(store.getRoomFavorite(), follow); });
    EXPECT_EQ(lastFields(), follow ? R"({"roomid":"100","status":1})" : R"({"roomid":"100","status":2})");
    phone.turn();
  }
  // ec 0 without data counts as done, so the store takes what was asked for.
  phone.http.on("v2/wolf/room/noticeRoom", json(R"({"ec":0})"));
  for (const bool follow : {true, false}) {
    followRoom(room, follow, room.life(), [](const ApiReply&) {});
    phone.turn();
    EXPECT_EQ(store.getRoomFavorite(), follow) << "done without a word";
  }
  // The last loop has left the room unfollowed. Neither an error code nor status 0 in an answer
  // with ec 0 may change that.
  for (const char* refusal : {R"({"ec":5})", R"({"ec":0,"data":{"status":0}})"}) {
    phone.http.on("v2/wolf/room/noticeRoom", json(refusal));
    followRoom(room, true, room.life(), [](const ApiReply&) {});
    phone.turn();
    EXPECT_EQ(store.getRoomFavorite(), 0) << refusal;
  }
}

TEST_F(Requests, toFollowPlayersAreCountedWhateverComesOfThem) {
  // The click is recorded though the request fails, and the failure brings no toast; the later
  // success does.
  phone.http.fail("v3/wolf/miniGame/followUser");
  store.gameId = "g1";
  quitByFollowUser(room, "5,6", FollowTap::All, room.life(), [](const ApiReply&) {});
  EXPECT_EQ(lastFields(), R"({"remoteIds":"5,6"})");
  EXPECT_EQ(toJson(phone.lastCall("statistics.click")["args"]),
            R"({"room_id":"100","gameid":"g1","button_text":"一键关注"})");
  phone.turn();
  EXPECT_TRUE(phone.toasts.empty());
  phone.http.on("v3/wolf/miniGame/followUser", json(R"({"ec":0})"));
  quitByFollowUser(room, "5", FollowTap::One, room.life(), [](const ApiReply&) {});
  phone.turn();
  EXPECT_EQ(phone.toasts.back(), "关注成功");
}

TEST_F(Requests, changeTheirPathAndFieldsByWhoAsks) {
  // 7 is the own user and goes as an empty remoteid; 0 is kept as the number 0.
  micChangeStatus(room, 7, 1, room.life(), nullptr);
  EXPECT_EQ(lastFields(), R"({"roomid":"100","remoteid":"","status":1})") << "the own user has no id";
  micChangeStatus(room, 0, 1, room.life(), nullptr);
  EXPECT_EQ(lastFields(), R"({"roomid":"100","remoteid":0,"status":1})");

  setSelection(room, 0, 1, 1, room.life(), nullptr);
  EXPECT_EQ(phone.http.requests.size(), 2u) << "neither asks nor answers";
  // Answerer is one bit among others: with bit 8 beside it the answer path is taken, while
  // Questioner wins when both are set.
  setSelection(room, Answerer | 8, 2, 1, room.life(), nullptr);
  EXPECT_EQ(lastPath(), "v2/wolf/love/answer");
  setSelection(room, Answerer | Questioner, 2, 1, room.life(), nullptr);
  EXPECT_EQ(lastPath(), "v2/wolf/love/ask");

  // bags is sent as JSON text within a field. The inner list becomes an object counted from 1, so
  // ["a"] is {"1":"a"}, while the outer list stays a list.
  dowryCompose(room, 9, 2, json(R"([{"id":1,"tags":["a"]}])"), room.life(), nullptr);
  EXPECT_EQ(lastFields(), R"({"roomid":"100","giftid":9,"count":2,"bags":"[{\"id\":1,\"tags\":{\"1\":\"a\"}}]"})");
}

TEST_F(Requests, forInteractionsReadAndWriteTextsWithin) {
  const auto list = [&](const char* kept) {
    // The config arrives as text inside data, so interactionList() has to read JSON within JSON.
    // It renames goto to gotoStr, and an empty object gives an empty list.
    phone.http.on("union/dynamic/getConfig", Value::map({{"ec", 0}, {"data", Value::map({{"emoji_pannel", kept}})}}));
    Value found;
    interactionList(room, "emoji_pannel", room.life(), [&](const Value& all) { found = all; });
    phone.turn();
    return toJson(found);
  };
  EXPECT_EQ(list(R"([{"goto":"x"}])"), R"([{"gotoStr":"x"}])");
  EXPECT_EQ(list("{}"), "[]");

  // An empty map sends nothing; one with content goes out as text in ext.
  sendInteraction(room, Value::map());
  EXPECT_EQ(phone.http.count("union/tool/sendInteractiveTool"), 0);
  sendInteraction(room, json(R"({"name":"骰子"})"));
  EXPECT_EQ(lastFields(), R"({"source":"WOLF","ext":"{\"name\":\"骰子\"}","roomId":"100","toolType":0})");
}

}  // namespace
}  // namespace kx::room
