/*
 * Plays whole scenes of a room with hosted games against a pretended phone and service. The tests
 * set the service's replies, begin the mode, then tap seats, push room events or speak as the
 * game, and look at the requests, the bridge calls and what is on the screen. One group covers the
 * seats, one the game loaded straight from the maker, and one the game loaded through the centre.
 * Many of them delay replies on purpose, to see that late answers do no damage.
 */
#include "foundation/events/EventBus.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/hosted_games/HostedGamePresenter.h"
#include "platform/services/HostGameCenter.h"
#include "platform/services/HostMiniGameBridge.h"
#include "platform/services/HostUserProfile.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view Game = "v3/wolf/miniGame/";
// The two ways to a game: the room's field that chooses the way, the question that is then asked
// of the service, and the call that loads the game. Tests that hold for both run through this
// table.
constexpr struct {
  const char *room, *question, *loaded;
} Roads[] = {{R"({"isSudLoadByGameCenter": 0})", "sudRoomInfo", "miniGame.load"},
             {R"({"isSudLoadByGameCenter": 1})", "sudRoomInfoV2", "gameCenter.loadGame"}};

// The room plays the game "11" unless told; the maker knows the own user "7" as "77".
class HostedGames : public ModeFixture {
 protected:
  HostedGames() : ModeFixture(GameType::SudGame) {
    room.events().on<RefreshRoomBackground>(life,
                                            [this](const RefreshRoomBackground& change) { ground = change.address; });
    // The answers that most scenes need: the maker's ids lead to user 3, and a fresh login code is
    // "new", unlike the "old" one that comes with the room's game.
    on("getKanuidByUid", R"({"kanuid": "3"})");
    on("getCode", R"({"code": "new", "uid": 77})");
    on("gameList",
       R"({"list": [{"gameId": "11", "gameName": "Ludo", "status": 1}, {"gameId": "12", "gameName": "Chess"},
                   {"gameId": "13", "gameName": "Pairs"}]})");
  }

  static std::string path(std::string_view what) { return std::string(Game) + std::string(what); }
  void on(std::string_view what, const std::string& data) {
    phone.http.on(path(what), parseJson(R"({"ec": 0, "data": )" + data + "}"));
  }
  // The mode asks for its game when it begins, so it is ended and begun again with the new reply
  // in place. Calls and requests are cleared last, so the counts in a test start from zero.
  void play(const std::string& game =
                R"({"gameId": "11", "cid": "900", "code": "old", "appId": "a", "appkey": "k", "uid": 77})") {
    on("sudRoomInfo", game);
    end();
    begin(GameType::SudGame, makerOf(GameType::SudGame));
    phone.turn();
    phone.calls.clear();
    phone.http.requests.clear();
  }
  // User 3 gets uid 30 and the picture "p3". The extra text is put inside the object, so it must
  // begin with a comma.
  void sit(int id, int position, const std::string& more = "") {
    const std::string name = std::to_string(id);
    mode->refreshUserSeatStatus(name, true, 1001, position,
                                parseJson(R"({"kanuid": ")" + name + R"(", "uid": )" + name + R"(0, "avatar": "p)" +
                                          name + R"(", "position": )" + std::to_string(position) + more + "}"));
    phone.turn();
  }
  void push(int event, const std::string& fields) {
    mode->receivePushEventIMData(event, parseJson(fields));
    phone.turn();
  }
  // Speaks as the game does, then turns the phone once so that quick answers arrive.
  void says(std::string_view action, const Value& data = {}) {
    phone.miniGame().onClick.fire(toJson(Value::map({{"action", action}, {"data", data}})));
    phone.turn();
  }
  // The middle of a seat, counted from 1: eight seats share 355 points from x = 10, each 44.375
  // wide, so seat 1 lies at about 32.2 and seat 8 at about 342.8.
  Point seat(int number) const { return {10 + (number - 0.5) * 355 / 8, 23}; }
  const Value& last(std::string_view what) const { return phone.http.last(path(what)).params; }
  int asked(std::string_view what) const { return phone.http.count(path(what)); }

  std::string ground;  // behind the whole room
  Lifetime life;
};

// ---- Seats, as all hosted games have them

TEST_F(HostedGames, askForEachSeatThatIsTappedBeforeTheAnswer) {
  play();
  // No answer comes during the taps. The second tap on seat 3 must not ask again, while seat 5 is
  // a question of its own, which makes two.
  phone.http.delay = 2;
  for (const int place : {3, 3, 5}) tap(seat(place));
  EXPECT_EQ(phone.http.count("v2/wolf/mic/start"), 2);
  EXPECT_EQ(phone.http.last("v2/wolf/mic/start").params["seatid"].text(), "5");
}

TEST_F(HostedGames, drawASeatWithoutAPictureAsAFreeOne) {
  play();
  // User 3 is reported on seat 2 but without an avatar, so all eight seats are drawn free and a
  // tap asks for the seat instead of opening a card.
  mode->refreshUserSeatStatus("3", true, 1001, 2, parseJson(R"({"kanuid": "3", "position": 2})"));
  phone.turn();
  EXPECT_EQ(count("seat_empty"), 8);
  tap(seat(2));
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_EQ(phone.http.last("v2/wolf/mic/start").params["seatid"].text(), "2");
}

TEST_F(HostedGames, seatWhoeverTapsAFreePlace) {
  play();
  // While the own user has no seat, a tap asks for one; once seated, a tap on a free place asks to
  // move there from the old seat.
  tap(seat(3));
  const Value& start = phone.http.last("v2/wolf/mic/start").params;
  EXPECT_EQ(start["flag"].text() + "/" + start["seatid"].text(), "1001/3");
  sit(7, 3);
  tap(seat(5));
  const Value& change = phone.http.last("v2/wolf/mic/change").params;
  EXPECT_EQ(change["from"].text() + ">" + change["to"].text(), "3>5");
  phone.advance(2);
  tap(seat(6));
  EXPECT_TRUE(phone.shows("您换座太频繁啦")) << "whole seconds count, and three are not more than three";
  // Now the waiting time is over, so the next refusal can only come from the game that has begun.
  phone.advance(2);
  // A readyStatus of 2 for the own seat means that he plays, and a player may not move.
  push(11000, R"({"seat": 3, "readyStatus": 2})");
  EXPECT_TRUE(mode->getIsKilling());
  tap(seat(6));
  EXPECT_TRUE(phone.shows("游戏已开始，不允许更换座位"));
  EXPECT_EQ(phone.http.count("v2/wolf/mic/change"), 1);
  // The room itself moves him to seat 6. A tap there now finds his own seat and opens his card.
  mode->changeSeatInfo("7", 3, 6);
  phone.advance(1);
  tap(seat(6));
  EXPECT_THAT(take(), ElementsAre(testing::AllOf(HasSubstr("card 7"), HasSubstr("3000003"))));
}

TEST_F(HostedGames, letWhoeverSitsDownAnewMoveAtOnce) {
  play();
  sit(7, 3);
  tap(seat(5));
  // Leaving the seat must also forget when he last moved, or the second change would be refused as
  // too soon.
  mode->refreshUserSeatStatus("7", false, 1001, -1, {});
  sit(7, 4);
  tap(seat(6));
  EXPECT_EQ(phone.http.count("v2/wolf/mic/change"), 2);
}

// The user is given as "F", yet the record gets "M" both from the tap on the seat and from the
// opened profile.
TEST_F(HostedGames, tellNobodysSexToTheRecordOfClicks) {
  std::vector<std::string> told;
  services.avatarViewAction = [&told](const AvatarAction& action) { told.push_back(action.user.sex); };
  play();
  sit(3, 6, R"(, "sex": "F")");
  tap(seat(6));
  dynamic_cast<HostedGamePresenter&>(*mode).openUserProfile("3");
  EXPECT_THAT(told, ElementsAre("M", "M"));
}

TEST_F(HostedGames, showWhoIsReadyAndWhoMayManage) {
  play();
  // Users 2, 3 and 4 take seats 1, 2 and 3.
  for (int user : {2, 3, 4}) sit(user, user - 1);
  push(11000, R"({"seat": 1, "readyStatus": 1})");
  push(11000, R"({"seat": 2, "readyStatus": 2})");
  // Nobody sits on seat 8, so its status is not drawn and just one seat shows as playing.
  push(11000, R"({"seat": 8, "readyStatus": 2})");
  EXPECT_EQ(count("已准备"), 1);
  EXPECT_EQ(count("游戏中"), 1);
  EXPECT_EQ(count("arrow_down"), 0);
  // User 7 is now a manager like 3, and 2 is the owner, so the arrow stays over 4 alone.
  merge(R"({"owner": "2", "manager_lists": ["7", "3"]})");
  mode->refreshManagerPermissionStatus("7", true);
  phone.turn();
  EXPECT_EQ(count("arrow_down"), 1) << "neither over the owner nor over another manager";
  // As the owner, 7 may manage all three.
  merge(R"({"owner": "7"})");
  mode->refreshManagerPermissionStatus("7", true);
  mode->refreshUserMicStatus("3", 3, false);
  mode->refreshUserMicStatus("4", 0, false);
  phone.turn();
  EXPECT_EQ(count("arrow_down"), 3);
  EXPECT_EQ(count("seat_mic_off"), 1) << "a state of 0 says nothing";
  merge(R"({"guest_info": {"kanuid": "4"}})");
  mode->refreshManagerPermissionStatus("7", true);
  phone.turn();
  EXPECT_EQ(count("arrow_down"), 3) << "also over whom another game has honoured";
  // The offset leads from the middle of seat 2 to its arrow, which opens the menu for user 3.
  tap(seat(2) + Point{-18, -14});
  EXPECT_TRUE(phone.shows("开麦"));
  EXPECT_GT(phone.find("开麦")->frameInWindow().x, seat(2).x - 18) << "the menu begins below the arrow's middle";
  EXPECT_FALSE(phone.shows("离座")) << "he plays";
  // The menu belongs to user 3, but the leaving of 4 closes it too.
  mode->refreshUserSeatStatus("4", false, 1001, -1, {});
  phone.turn();
  EXPECT_FALSE(phone.shows("开麦")) << "whoever leaves closes the menu";
  // The sync replaces everybody who sat before. User 9 counts by position 8 although his seatId is
  // 0, and 10 has position 0 and so no seat, which leaves 9 and 3.
  sync(R"({"game_info": [{"kanuid": "9", "position": 8, "seatId": 0, "headFrame": {"show_pic": "wings"}},
                         {"kanuid": "3", "position": 2}, {"kanuid": "10", "position": 0}]})");
  EXPECT_EQ(mode->getGameInMicUserData().size(), 2U) << "whoever is not named has left meanwhile";
  EXPECT_FALSE(phone.findPicture("wings")) << "these seats are too small for frames";
  EXPECT_THAT(mode->getAllPositionGiftInfo(), IsEmpty()) << "and for flying gifts";
}

TEST_F(HostedGames, pointOnceAtWhomTheUserFollowed) {
  play();
  mode->getContentView().top(100);
  sit(3, 8);
  // User 4 has no seat, so nothing is shown, and the tip for 3 still comes afterwards.
  mode->playFollowRoomAlertTips("4", "nobody", false);
  mode->playFollowRoomAlertTips("3", "here he is", true);
  phone.turn();
  EXPECT_TRUE(phone.shows("here he is"));
  EXPECT_TRUE(phone.findPicture("follow_arrow")) << "his seat was drawn late, and the arrow comes all the same";
  phone.advance(5);
  EXPECT_FALSE(phone.shows("here he is"));
  // The tip has had its turn and must not come back.
  mode->playFollowRoomAlertTips("3", "here he is", false);
  phone.turn();
  EXPECT_FALSE(phone.shows("here he is"));
}

// ---- The game on the maker's road

TEST_F(HostedGames, loadWhatTheRoomPlays) {
  on("sudRoomInfo", R"({"gameId": "11", "cid": "900", "code": "old", "appId": "a", "appkey": "k", "uid": 77})");
  end();
  begin(GameType::SudGame, makerOf(GameType::SudGame));
  phone.turn();
  // The first game uses the room "900" and the code from the reply itself, without asking for a
  // new one.
  EXPECT_EQ(toJson(phone.lastCall("miniGame.load")), R"({"room":"900","game":"11","code":"old","user":"77"})");
  EXPECT_EQ(phone.lastCall("miniGame.configure")["margins"]["top"].num(), 54);
  EXPECT_EQ(store.gameId, "11");
  EXPECT_EQ(ground, "background_aurora");

  // A push names just the game. So a fresh code is fetched first, and the room's own id "100"
  // stands in for the cid.
  push(11102, R"({"gameId": "12"})");
  EXPECT_EQ(toJson(phone.lastCall("miniGame.load")), R"({"room":"100","game":"12","code":"new","user":"77"})");
  phone.http.fail(path("getCode"));
  push(11102, R"({"gameId": "13"})");
  phone.advance(11);
  // One request for game 12, then three for game 13: at once, after five seconds and after ten.
  EXPECT_EQ(asked("getCode"), 4) << "again every five seconds";
  end();
  // A mode that has ended must not go on asking.
  phone.advance(11);
  EXPECT_EQ(asked("getCode"), 4);
  EXPECT_EQ(asked("leaveGame"), 2) << "also for somebody who never joined";
  EXPECT_EQ(ground, "");
}

TEST_F(HostedGames, sayWhyThereIsNoGame) {
  // With no game chosen, the owner gets the list of games opened and others just the hint. Code
  // 501 shows the room's own words about an old version, while another code shows the service's
  // message.
  const struct {
    const char* reply;
    const char* owner;
    const char* shown;
    bool listOpens;
  } cases[] = {
      {R"({"ec": 0, "data": {"gameId": ""}})", "2", "请选择游戏", false},
      {R"({"ec": 0, "data": {"gameId": ""}})", "7", "请选择游戏", true},
      {R"({"errcode": 501, "errmsg": "old"})", "7", "版本过低，请更新至最新版本体验", false},
      {R"({"errcode": 3, "errmsg": "closed"})", "7", "closed", false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.reply);
    merge(R"({"owner": ")" + std::string(each.owner) + R"("})");
    phone.http.on(path("sudRoomInfo"), parseJson(each.reply));
    end();
    begin(GameType::SudGame, makerOf(GameType::SudGame));
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows(each.shown));
    EXPECT_EQ(phone.shows("玩法列表"), each.listOpens);
    // Gives the toast time to go, so that the next case does not find it.
    phone.advance(3);
  }
}

TEST_F(HostedGames, loadWhenTheLineIsBack) {
  for (const auto& road : Roads) {
    SCOPED_TRACE(road.question);
    merge(road.room);
    phone.http.fail(path(road.question));
    end();
    begin(GameType::SudGame, makerOf(GameType::SudGame));
    phone.advance(0.5);
    // The message may be drawn in the view or come as a toast, so both are counted together.
    EXPECT_EQ(count("网络请求失败，请稍后重试") + int(phone.toasts.size()), 1) << "one word is enough";
    on(road.question, R"({"gameId": "11"})");
    // The question is repeated within five seconds, and this time the reply leads to one load.
    phone.advance(5);
    EXPECT_EQ(phone.count(road.loaded), 1);
  }
}

TEST_F(HostedGames, followTheOwnPlayerThroughAGame) {
  play();
  says("clickJoinGameBtn");
  // The game asks to join, the service is asked whether he may, and only then is he let in and the
  // success reported.
  EXPECT_EQ(last("joinGameCheck")["cid"], "100");
  phone.turn();
  EXPECT_EQ(asked("joinGameSuccess"), 1);
  // This is the game's own word that he is in; it must not be reported to the service a second
  // time.
  says("gameJoinState", 1);
  EXPECT_EQ(asked("joinGameSuccess"), 1) << "nobody has let him in again";
  // Joining from the chat while he already plays gives a hint.
  mode->chatCellClickJoinGame();
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("您已在游戏中!"));
  says("clickReadyBtn");
  phone.turn();
  EXPECT_EQ(last("setReadyStatus")["readyStatus"], 1);
  says("clickStartGameBtn");
  EXPECT_EQ(phone.lastCall("miniGame.selfPlaying")["playing"], true);
  sit(3, 1);
  // The maker names the captain by his own number 33. The service translates it into user 3, whose
  // seat gets the sign.
  says("playerCaptainState", "33");
  EXPECT_EQ(last("getKanuidByUid")["uid"], "33");
  EXPECT_TRUE(phone.findPicture("seat_captain"));
  // An empty id means that there is no captain, and the sign goes.
  says("playerCaptainState", "");
  EXPECT_FALSE(phone.findPicture("seat_captain"));
  // Each answer takes a second and the taps come every 0.4 seconds, so later taps fall into the
  // time of the first question. They must not add more cards.
  phone.http.delay = 1;
  for (int tap = 0; tap < 3; ++tap) {
    says("clickUserAvatar", "33");
    phone.advance(0.4);
  }
  phone.advance(2);
  EXPECT_THAT(take(), ElementsAre(HasSubstr("card 3"))) << "however often he is tapped";
  phone.http.delay = 0;
  // The game's code has run out; a new one is fetched and handed to the game.
  says("codeExpire");
  phone.turn();
  EXPECT_EQ(phone.lastCall("miniGame.newCode")["code"], "new");
  says("clickLeaveGameBtn");
  phone.turn();
  EXPECT_EQ(phone.lastCall("miniGame.selfIn")["in"], false);
}

// What is asked first may be answered last.
TEST_F(HostedGames, forgetWhatIsOutOfDate) {
  play();
  sit(3, 1);
  says("clickJoinGameBtn");
  // Fired directly, because says() would turn the phone in between. The answer for 33 comes after
  // the captain was taken back and must not put the sign on seat 1.
  phone.miniGame().onClick.fire(R"({"action": "playerCaptainState", "data": "33"})");
  phone.miniGame().onClick.fire(R"({"action": "playerCaptainState", "data": ""})");
  phone.advance(0.5);
  EXPECT_FALSE(phone.findPicture("seat_captain"));
  // The maker wants 11 a little later, but the room changes to 12 first. The waiting load must be
  // dropped, or 11 would replace 12.
  phone.miniGame().onClick.fire(R"({"action": "delayLoadGame", "gameId": "11"})");
  push(11102, R"({"gameId": "12"})");
  phone.advance(6);
  EXPECT_EQ(phone.lastCall("miniGame.load")["game"], "12");
  for (const char* next : {"13", "14"}) {
    phone.miniGame().onClick.fire(toJson(Value::map({{"action", "delayLoadGame"}, {"gameId", next}})));
    phone.advance(2);
  }
  phone.advance(6);
  EXPECT_EQ(phone.lastCall("miniGame.load")["game"], "14") << "the maker has changed his mind";
}

// The room may change before it has told what it plays.
TEST_F(HostedGames, loadTheGameThatCameMeanwhile) {
  for (const auto& road : Roads) {
    SCOPED_TRACE(road.question);
    merge(road.room);
    end();
    phone.calls.clear();
    on(road.question, R"({"gameId": "11"})");
    // The first question is answered after two seconds. The push comes after one, so the early
    // answer about game 11 arrives last and must neither win nor cause a second load.
    phone.http.delay = 2;
    begin(GameType::SudGame, makerOf(GameType::SudGame));
    phone.advance(1);
    on(road.question, R"({"gameId": "12"})");
    phone.http.delay = 0;
    push(11102, R"({"gameId": "12"})");
    phone.advance(3);
    EXPECT_EQ(store.gameId, "12");
    EXPECT_EQ(phone.count(road.loaded), 1);
  }
}

TEST_F(HostedGames, refuseWhoeverHasRunAway) {
  play();
  // The "em" field holds the seconds still to wait: 90 is shown as 01:30.
  phone.http.on(path("joinGameCheck"), parseJson(R"({"errcode": 2002, "errmsg": "later", "em": "90"})"));
  says("clickJoinGameBtn");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("剩余 01:30"));
  EXPECT_EQ(phone.count("miniGame.selfIn"), 0);
  // After 0.5 + 88.7 seconds 0.8 are left, shown as 00:01 since a begun second counts. Two seconds
  // later the box has closed by itself.
  phone.advance(88.7);
  EXPECT_TRUE(phone.shows("剩余 00:01"));
  phone.advance(2);
  EXPECT_FALSE(phone.shows("加入失败"));
  // Users 21 to 28 fill all eight seats, so the next wish to join is turned down for lack of room.
  for (int seat = 1; seat <= 8; ++seat) sit(seat + 20, seat);
  says("clickJoinGameBtn");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("游戏位已满，暂时无法加入游戏!"));
}

TEST_F(HostedGames, changeWhenSomebodyChooses) {
  merge(R"({"owner": "7"})");
  play();
  // A list that could not be fetched must show the network message and not claim that there are no
  // games.
  phone.http.fail(path("gameList"));
  store.dock.showSudGameSwitcher(Value::map({{"show", true}}));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试") && !phone.shows("当前没有任何游戏哦"));
  on("gameList",
     R"({"list": [{"gameId": "11", "gameName": "Ludo", "status": 1}, {"gameId": "12", "gameName": "Chess"}]})");
  // The list is fetched again by itself within five seconds. Game 11 is the one in play, so
  // choosing Ludo gives just a hint.
  phone.advance(5);
  phone.tap("Ludo");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("当前就是该游戏"));
  phone.tap("Chess");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("切换到Chess"));
  EXPECT_FALSE(phone.shows("玩法列表"));
  // Confirming ends game 11 and starts 12 at the service. The phone loads nothing until the room's
  // push arrives.
  phone.tap("确认切换");
  phone.turn();
  EXPECT_EQ(last("endGame")["gameId"], "11");
  EXPECT_EQ(toJson(Value::map({{"cid", last("startGame")["cid"]}, {"gameId", last("startGame")["gameId"]}})),
            R"({"cid":"900","gameId":"12"})");
  EXPECT_EQ(phone.count("miniGame.load"), 0) << "the game changes when the room says so";
}

TEST_F(HostedGames, changeToTheOneThatWasChosenLast) {
  merge(R"({"owner": "7"})");
  play();
  for (const char* game : {"Chess", "Pairs"}) {
    store.dock.showSudGameSwitcher(Value::map({{"show", true}, {"for", game}}));
    phone.advance(0.5);
    // Answers to the first choice are still under way when the second is confirmed. The late ones
    // must not start Chess, so a single start is asked, for Pairs with id 13.
    phone.http.delay = 5;
    phone.tap(game);
    phone.advance(0.5);
    phone.tap("确认切换");
    phone.http.delay = 0;
    phone.advance(0.5);
  }
  phone.advance(10);
  EXPECT_EQ(asked("startGame"), 1);
  EXPECT_EQ(last("startGame")["gameId"], "13");
}

// ---- The game through the centre

TEST_F(HostedGames, askTheCentreForAnother) {
  merge(R"({"owner": "7", "isSudLoadByGameCenter": 1})");
  // A clickUser of 0 tells the room not to open cards when somebody is tapped in the game.
  on("sudRoomInfoV2", R"({"gameId": "11", "clickUser": 0})");
  end();
  begin(GameType::SudGame, makerOf(GameType::SudGame));
  phone.advance(0.5);
  EXPECT_EQ(toJson(phone.lastCall("gameCenter.loadGame")), R"({"id":"11","type":2})");
  phone.gameCenter().onEvent.fire("onClickPlayerIcon", Value::map({{"kanuid", "3"}}));
  EXPECT_THAT(take(), IsEmpty()) << "this game shows its people itself";
  sit(3, 1);
  phone.gameCenter().onEvent.fire("onPlayerCaptainChanged", Value::map({{"kanuid", "3"}, {"isCaptain", true}}));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("seat_captain"));
  for (const bool changes : {false, true}) {
    store.dock.showSudGameSwitcher(Value::map({{"show", changes}}));
    phone.advance(0.5);
    phone.tap("Chess");
    phone.advance(0.5);
    // In the second round the room changes to 12 between the choice and the confirmation.
    // Confirming then has nothing left to ask for, so the count stays at the one request of the
    // first round.
    if (changes) push(11102, R"({"gameId": "12"})");
    phone.tap("确认切换");
    phone.advance(0.5);
    EXPECT_EQ(phone.count("gameCenter.requestSwitch"), 1) << "the room may be faster";
  }
  EXPECT_TRUE(phone.shows("当前就是该游戏"));
  EXPECT_FALSE(phone.findPicture("seat_captain")) << "the new game has named nobody yet";
  // The push for game 12 said nothing of clickUser, so a tap on a player opens his card again.
  phone.gameCenter().onEvent.fire("onClickPlayerIcon", Value::map({{"kanuid", "3"}}));
  EXPECT_THAT(take(), ElementsAre(HasSubstr("card 3")));
}

}  // namespace
}  // namespace kx::room
