/*
 * Plays both kinds of game against a simulated server, through the makers that offerGames puts
 * into the host. Each test sets the server's next answer with table(), lets the loop turn or the
 * clock advance so that the board fetches it, and then checks what the app was told and what is on
 * the screen. The order of the messages is part of what is checked.
 */
#include <gmock/gmock.h>

#include "desktop/games/offerGames.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostMiniGameBridge.h"
#include "platform/services/HostWebView.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

using testing::ElementsAre;

// The makers' server knows the own user as "77" and "7".
class Games : public testing::Test {
 protected:
  Games() {
    offerGames(phone.host, "http://games/");
    table(0, "3");
  }
  // Sets one answer for both paths, so a move and a regular question bring the same table. It
  // works from the next request on; the board learns nothing until it asks. `more` is put in
  // behind the players and has to begin with a comma.
  void table(int status, const std::string& captain, const std::string& more = "") {
    const std::string json = R"({"ec": 0, "data": {"game": {"gameName": "Chess", "sounds": {"music": "song",
      "begin": "knock"}}, "captain": ")" +
                             captain +
                             R"(", "players": [
      {"uid": "33", "kanuid": "3", "name": "Ann", "status": 1}, {"uid": "77", "kanuid": "7", "name": "Me", "status": )" +
                             std::to_string(status) + "}]" + more + "}}";
    phone.http.on("vas/game/makers/table", parseJson(json));
    phone.http.on("vas/game/makers/move", parseJson(json));
  }
  TestHost phone;
  HostView& page = phone.openEmpty().window();
};

TEST_F(Games, areTablesThatSayWhatTheirPlayerDoes) {
  const auto game = phone.host.makeMiniGame();
  std::vector<std::string> said;
  game->onClick(phone.host.life(), [&](const std::string& json) {
    const Value message = parseJson(json);
    said.push_back(message["action"].text() + " " + message["data"].text());
  });
  game->configure(&page, "a", "k", Value::map({{"top", 100}}));
  game->load("100", "11", "code", "77");
  phone.turn();
  EXPECT_TRUE(phone.shows("Chess"));
  EXPECT_EQ(game->joinedIds()[1], "77");
  phone.tap("准备");
  phone.turn();
  // The tap before has only reported a click. The new table is laid ready first, so that the
  // answer to selfReady already shows the player as ready and as captain.
  table(1, "77");
  game->selfReady(true);
  phone.turn();
  EXPECT_EQ(phone.http.last("vas/game/makers/move").params["what"], "ready");
  phone.tap("开始");
  phone.turn();
  table(2, "77", R"(, "running": true)");
  // No move was sent here, so it is the timer that fetches the running round.
  phone.advance(1);
  // Set before the tap, because the answer to the move that ends the round brings the result.
  table(0, "77", R"(, "result": {"round": 1, "winner": {"uid": "33", "name": "Ann"}, "players": [{"uid": "77"}]})");
  phone.tap("结束这局");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("Ann赢了这一局"));
  phone.tap("再来一局");
  phone.turn();
  // This message carries the whole result as JSON text, so it is taken out before the rest is
  // compared.
  said.erase(std::ranges::find_if(said, [](const auto& each) { return each.starts_with("gameSettle "); }));
  // Clicks have no data and end in a space. The start of the round shows the order of the board's
  // news: ready off, playing on, then "gameStart".
  EXPECT_THAT(said,
              ElementsAre("gameJoinState 1", "playerCaptainState 3", "clickReadyBtn ", "playerReadyState 1",
                          "playerCaptainState 77", "clickStartGameBtn ", "playerReadyState 0", "playerPlayingState 1",
                          "gameStart ", "playerPlayingState 0", "clickGameSettleAgainBtn "));
}

TEST_F(Games, standInForPagesToo) {
  const Ref<HostWebView> view = phone.host.makeWebView();
  page.insert(Ref<HostView>(view));
  std::vector<std::string> said;
  view->onBridge(phone.host.life(), [&](const std::string& method, const std::string& json) {
    const Value data = parseJson(json);
    said.push_back(method + " " + data["flag"].text() + data["kanuid"].text() + data["path"].text());
  });
  // This address has no "paddingTopRatio", so it gets a card and not a table.
  view->load("https://other/page?cid=1&title=News", phone.host.life(), {});
  phone.turn();
  EXPECT_TRUE(phone.shows("News") && !phone.shows("Chess"));
  view->load("https://games/?_bid=1&kanuid=7&cid=31000000000100&paddingTopRatio=0.2", phone.host.life(), {});
  phone.turn();
  phone.tap("准备");
  phone.turn();
  EXPECT_EQ(phone.http.last("vas/game/makers/move").params["what"], "ready");
  EXPECT_FALSE(phone.shows("News"));
  // The music comes first because the board tells "game" before "in".
  EXPECT_THAT(said, ElementsAre("playMusic song", "gameStatus game_join", "gameStatus load_success"));
  said.clear();
  phone.host.events.post("wolf_room_join_channel", eventMessage({}, WebSide));
  table(0, "3", R"(, "running": true)");
  phone.advance(1);
  // The music is asked for again once the channel is joined, and the running round brings its
  // "begin" sound.
  EXPECT_THAT(said, ElementsAre("playMusic song", "playEffect knock"));
  // Cleared so that the first request is the one that the event causes.
  phone.http.requests.clear();
  phone.host.events.post("again_start_game", eventMessage({}, WebSide));
  phone.turn();
  EXPECT_EQ(phone.http.requests.at(0).params["what"], "in") << "whoever has run away comes back";
  EXPECT_EQ(phone.http.last("vas/game/makers/move").params["what"], "ready");
  // Ends the board although the view itself is still in the page.
  view->destroy();
  phone.turn();
  EXPECT_FALSE(phone.shows("Chess"));
}

}  // namespace
}  // namespace kx
