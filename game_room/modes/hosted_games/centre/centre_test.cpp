/*
 * Checks how ids and page addresses are read, then drives the whole game centre against a
 * pretended phone. The fixture plays the mode: its callbacks write what they hear into a list, and
 * each test compares that list with what it expects. Replies arrive when the phone turns or its
 * clock advances, so a test can look at the state before and after an answer. The tests cover the
 * app's own centre, the outside maker's games and the games that are web pages.
 */
#include <gmock/gmock.h>

#include "game_room/core/LayerManager.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/modes/hosted_games/centre/GameCenterWrapper.h"
#include "game_room/modes/hosted_games/centre/PlayerState.h"
#include "game_room/modes/hosted_games/centre/playerIds.h"
#include "game_room/modes/hosted_games/gameAddress.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostGameCenter.h"
#include "platform/services/HostMiniGameBridge.h"
#include "platform/services/HostWebView.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::room::game_centre {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(GameIds, nameRoomsAndPeople) {
  // Business and servers make the leading 31 or 32, and the room id fills the twelve digits
  // behind: 12345 becomes 000000012345.
  EXPECT_EQ(channelId(WOLF, "12345", ENV_ONLINE), "31000000012345");
  EXPECT_EQ(channelId(WOLF, "12345", ENV_INNER), "32000000012345");
  EXPECT_EQ(channelId(WOLF, "", ENV_ONLINE), "31000000000000");
  // The last id is larger than 32 bits can hold, so the mask must be applied to a 64-bit number.
  for (const char* user : {"1", "10001", "99999999999"}) {
    EXPECT_NE(maskedUser(user, 98'765), user);
    EXPECT_EQ(maskedUser(maskedUser(user, 98'765), 98'765), user);
  }
  EXPECT_EQ(maskedUser("nobody", 98'765), "");
}

// In the third address "my_bid=5" does not count because a letter stands before the key, and the
// empty "_bid=" is passed over, which leaves 7. Its "v-" is followed by "index.html", which does
// not end in ".x", so the version is "default".
TEST(GameAddresses, tellWhatTheyLeadTo) {
  const struct {
    const char *address, *package, *version;
  } cases[] = {
      {"https://a/v-/2.x/index.html", "", "2"},
      {"https://a/v-/1.x/index.html?_bid=123&b=1", "123", "1"},
      {"https://a/v-/index.html?my_bid=5&_bid=&_bid=7", "7", "default"},
      {"", "", "default"},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(packageOf(each.address), each.package) << each.address;
    EXPECT_EQ(baseVersionOf(each.address), each.version) << each.address;
  }
}

// Off iOS a method that is given wins; otherwise the third part of "callback" names it, so "x.y"
// names none. On iOS the name comes from "func" and the data lies one level deeper. Broken JSON
// counts as an empty map and leaves the method as it was.
TEST(GameAddresses, readWhatPagesWant) {
  const struct {
    const char *method, *json;
    bool isIos;
    const char *wanted, *path;
  } cases[] = {
      {"playMusic", R"({"path": "a"})", false, "playMusic", "a"},
      {"", R"({"callback": "x.y.playMusic", "path": "a"})", false, "playMusic", "a"},
      {"", R"({"callback": "x.y", "path": "a"})", false, "", "a"},
      {"", R"({"func": "playMusic", "data": {"path": "a"}})", true, "playMusic", "a"},
      {"", R"({"func": "stopMusic"})", true, "stopMusic", ""},
      {"stopMusic", "broken", false, "stopMusic", ""},
  };
  for (const auto& each : cases) {
    const BridgeCall call = readBridgeCall(each.method, each.json, each.isIos);
    EXPECT_EQ(call.method, each.wanted) << each.json;
    EXPECT_EQ(call.data["path"].text(), each.path) << each.json;
  }
}

// What the mode hears is written down.
class GameCentre : public StoreFixture {
 protected:
  GameCentre() {
    room.layers().initContainer();
    config.gameContainer = Ref<HostView>(room.layers().getLayerView(LAYER::ROOM_BACKGROUND));
    config.roomId = "100";
    mode.onPlayerCaptainChanged = [this](const std::string& id) { heard.push_back("captain " + id); };
    mode.onClickPlayerIcon = [this](const std::string& id) { heard.push_back("card " + id); };
    mode.onPlayerStateChanged = [this](int state) { heard.push_back("state " + std::to_string(state)); };
    mode.onGameLoadFailed = [this](int code, const std::string&) { heard.push_back("failed " + std::to_string(code)); };
    mode.onPlayerStateChangeFailure = [this](PlayerChangeFailureScene scene, int code, const std::string& message) {
      heard.push_back("refused " + std::to_string(int(scene)) + " " + std::to_string(code) + " " + message);
      // True means that the mode has shown this failure itself, so the centre must not show it
      // again.
      return code == 2002;
    };
    mode.onCheckPermission = [](const std::function<void(bool)>& answer) { answer(true); };
    mode.startSurroundMusic = [this](const std::string& path, bool, bool) { heard.push_back("music " + path); };
    mode.stopSurroundMusic = [this] { heard.push_back("silence"); };
    // The login for the maker's games succeeds unless a test says otherwise.
    on("vas/miniGame/getCode", R"({"code": "c", "appId": "a", "appKey": "k"})");
    phone.host.events.onPost = [this](std::string_view name, const Value&) { posted.emplace_back(name); };
  }
  void on(std::string_view path, const std::string& data) {
    phone.http.on(path, parseJson(R"({"ec": 0, "data": )" + data + "}"));
  }
  // Must come before the first use of centre(), which makes the wrapper and with it the choice
  // between the app's centre and the scripts' own.
  void useScripts() { phone.host.makeGameCenter = nullptr; }
  GameCenterWrapper& centre() {
    // Made late so that a test can still change the phone and the config.
    if (!m_centre) m_centre = std::make_unique<GameCenterWrapper>(room, config, mode);
    return *m_centre;
  }
  void load(const std::string& game, int type) {
    centre().loadGame(game, type);
    phone.turn();
  }
  // Empties the list as well, so the next expectation sees just what came after.
  std::vector<std::string> take() { return std::exchange(heard, {}); }

  GameConfig config;
  IBizCallback mode;
  std::vector<std::string> heard, posted;

 private:
  std::unique_ptr<GameCenterWrapper> m_centre;
};

TEST_F(GameCentre, isTheAppsWhereThereIsOne) {
  load("11", TYPE_SUD);
  EXPECT_EQ(phone.lastCall("gameCenter.loadGame")["id"], "11");
  HostGameCenter& app = phone.gameCenter();
  const auto captain = [&](const char* user, bool is) {
    app.onEvent.fire("onPlayerCaptainChanged", Value::map({{"kanuid", user}, {"isCaptain", is}}));
  };
  // The old captain's loss arrives after the new one is named. It must not clear the captain, so
  // "captain 4" is heard again, and an empty id comes only when 4 himself loses the post.
  captain("3", true);
  captain("4", true);
  captain("3", false);
  captain("4", false);
  EXPECT_THAT(take(), ElementsAre("captain 3", "captain 4", "captain 4", "captain "));
  app.onEvent.fire("onCheckPermission", Value::map({{"id", 5}}));
  // The answer carries the id of the question, so that the app can match the two.
  EXPECT_EQ(phone.lastCall("gameCenter.permissionChecked")["id"].num(), 5);
  // The app gets back what the mode returned: true for 2002, false for 7.
  EXPECT_TRUE(app.onPlayerFailure(1, 2002, "90"));
  EXPECT_FALSE(app.onPlayerFailure(3, 7, "no"));
  centre().joinGame();
  phone.turn();
  EXPECT_THAT(take(), ElementsAre("refused 1 2002 90", "refused 3 7 no", "state 2"));
}

TEST_F(GameCentre, isAskedForNothingThatItDoesNotOffer) {
  // A centre with no operations at all, to which loadGame alone is added later. That one operation
  // decides whether the app's centre is used; the calls it still lacks must pass without harm.
  const auto offered = std::make_shared<HostGameCenter>();
  phone.host.makeGameCenter = [offered](auto&&...) { return offered; };
  const auto doAll = [this](const char* game) {
    GameCenterWrapper wrapper(room, config, mode);
    wrapper.loadGame(game, TYPE_SUD);
    wrapper.joinGame();
    phone.turn();
    wrapper.requestSwitchGame("12");
    wrapper.getPlayerState();
    wrapper.exitGame();
    wrapper.destroyGame();
    return wrapper.isOfApp();
  };
  EXPECT_FALSE(doAll("11")) << "the scripts have one, too";
  EXPECT_EQ(phone.lastCall("miniGame.load")["game"], "11");
  std::string loaded;
  offered->loadGame = [&](std::string_view id, int) { loaded = id; };
  EXPECT_TRUE(doAll("13"));
  EXPECT_EQ(loaded, "13");
}

TEST_F(GameCentre, runsTheMakersGames) {
  useScripts();
  load("11", TYPE_SUD);
  // The maker sees masked numbers, so the test masks the own user 7 and the other user 3 as the
  // centre does.
  const std::string self = maskedUser("7", settings.gameUserMask), other = maskedUser("3", settings.gameUserMask);
  EXPECT_EQ(toJson(phone.lastCall("miniGame.load")),
            R"({"room":"31000000000100","game":"11","code":"c","user":")" + self + R"("})");
  // Loading the game that already runs asks nothing of the maker.
  load("11", TYPE_SUD);
  EXPECT_EQ(phone.count("miniGame.load"), 1);

  const auto says = [&](std::string_view action, const Value& data = {}) {
    phone.miniGame().onClick.fire(toJson(Value::map({{"action", action}, {"data", data}})));
  };
  phone.http.on("vas/game/common/join", parseJson(R"({"ec": 2002, "em": "90"})"));
  phone.http.on("vas/game/common/start", parseJson(R"({"ec": 4, "em": "too few"})"));
  says("clickJoinGameBtn");
  says("clickStartGameBtn");
  EXPECT_THAT(heard, IsEmpty()) << "only the game knows what became of it";
  phone.turn();
  // Scene 1 is the refused join and scene 5 the refused start. The mode returns true for 2002
  // alone, so just the second message appears as a toast.
  EXPECT_THAT(take(), ElementsAre("refused 1 2002 90", "refused 5 4 too few"));
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("too few"));
  EXPECT_FALSE(phone.shows("90")) << "the mode has shown it";
  // The states add up as bits: joined 2, ready 4, playing 8. So 2, 6 and 14 follow, then 14 - 4 =
  // 10 when ready ends; the repeated message is reported again.
  for (auto [state, on] : {std::pair{"gameJoinState", 1},
                           {"playerReadyState", 1},
                           {"playerPlayingState", 1},
                           {"playerReadyState", 0},
                           {"playerReadyState", 0}}) {
    says(state, on);
  }
  EXPECT_THAT(take(), ElementsAre("state 2", "state 6", "state 14", "state 10", "state 10"));
  EXPECT_EQ(centre().getPlayerState(), PlayerState::JOIN | PlayerState::PLAYING);
  // Masked ids come back as the room's own, so the mode hears of 3.
  says("playerCaptainState", other);
  says("playerCaptainState", "");
  says("clickUserAvatar", other);
  EXPECT_THAT(take(), ElementsAre("captain 3", "captain ", "card 3"));

  // The second wish comes two seconds after the first, and the later one must be what is loaded in
  // the end.
  for (const char* next : {"12", "13"}) {
    phone.miniGame().onClick.fire(toJson(Value::map({{"action", "delayLoadGame"}, {"gameId", next}})));
    phone.advance(2);
  }
  phone.advance(6);
  EXPECT_EQ(phone.lastCall("miniGame.load")["game"], "13") << "the maker has changed his mind";

  phone.http.requests.clear();
  phone.http.fail("vas/miniGame/getCode");
  load("12", TYPE_SUD);
  phone.advance(5);
  // One request at once and one repeat within five seconds. After destroyGame the repeating has to
  // stop, so the count is still 2 twenty seconds later.
  EXPECT_EQ(phone.http.count("vas/miniGame/getCode"), 2);
  centre().destroyGame();
  phone.advance(20);
  EXPECT_EQ(phone.http.count("vas/miniGame/getCode"), 2);
  EXPECT_EQ(centre().getPlayerState(), PlayerState::NONE);
}

TEST_F(GameCentre, showsGamesThatArePages) {
  useScripts();
  phone.host.files.create("file://qp/MultiOffline/9/page.html", phone.host.life());
  // The key ends in package 9 and base version 1, both read from the address below. The stored
  // version 2 is lower than the service's qpLowVersion 3, so the copy in the files must go.
  phone.host.preferences.set("room_game_qp_version_91", "2");
  config.paddingTopRatio = 0.25;
  on("vas/game/common/configInfo", R"({"url": "https://g/v-/1.x/i.html?_bid=9", "qpLowVersion": 3})");
  load("21", TYPE_QP);
  phone.turn();
  EXPECT_EQ(phone.lastCall("web.load")["url"],
            "https://g/v-/1.x/i.html?_bid=9&biz=WOLF&kanuid=7&cid=31000000000100&paddingTopRatio=0.25");
  EXPECT_FALSE(phone.host.files.exists("file://qp/MultiOffline/9")) << "its offline copy is too old";

  const auto says = [&](std::string_view method, std::string_view json) {
    phone.find<HostWebView>()->onBridge.fire(std::string(method), std::string(json));
    phone.turn();
  };
  // The page tells which version it shows, and that replaces the stored 2.
  says("showQPVersion", R"({"version": 4})");
  EXPECT_EQ(phone.host.preferences.get("room_game_qp_version_91", ""), "4");
  // A state counts as text and as a number alike: "1" joins, 1 makes ready, and the end of the
  // game takes the state back to 0.
  says("gameStatus", R"({"flag": "game_join", "state": "1"})");
  says("gameStatus", R"({"flag": "game_ready", "state": 1})");
  says("gameStatus", R"({"flag": "game_end"})");
  says("gameStatus", R"({"flag": "load_failed", "msg": "no"})");
  says("clickPlayerIcon", R"({"kanuid": 3})");
  says("playMusic", R"({"path": "song"})");
  EXPECT_THAT(take(), ElementsAre("state 2", "state 6", "state 0", "failed 3000", "card 3", "music song"));

  posted.clear();
  phone.find<HostWebView>()->onAppChange.fire(false);
  // From here on the address cannot be fetched, so the reload ends the old page and reports
  // failure 2004.
  phone.http.fail("vas/game/common/configInfo");
  says("reloadPage", "{}");
  EXPECT_THAT(posted, ElementsAre("wolf_game_disappear", "wolf_room_game_destroy"));
  EXPECT_THAT(take(), ElementsAre("silence", "failed 2004"));
  phone.advance(5);
  // The first load, the failed reload and one repeat after five seconds make three.
  EXPECT_EQ(phone.http.count("vas/game/common/configInfo"), 3);
  // Another kind of game replaces the provider, which must stop the repeating and take the web
  // view away.
  load("11", TYPE_SUD);
  phone.advance(20);
  EXPECT_EQ(phone.http.count("vas/game/common/configInfo"), 3) << "the other kind has taken its place";
  EXPECT_EQ(phone.find<HostWebView>(), nullptr);
}

}  // namespace
}  // namespace kx::room::game_centre
