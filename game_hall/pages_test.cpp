/*
 * Checks how hall pages are entered and left: what the app is told, what an unknown entry or a
 * link does, and which parameters travel on to the next page. The tests open pages through the
 * fixture or the host, let the phone run on, and then read the recorded calls, toasts and opened
 * addresses. Parameters are nested as JSON text, so reading them takes a parse per level.
 */
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"
#include "platform/services/HostFiles.h"

namespace kx::hall {
namespace {

using HallPages = HallFixture;

TEST_F(HallPages, tellTheAppThatSomebodyIsInTheGame) {
  open();
  EXPECT_EQ(phone.lastCall("wolf.enterBusiness")["page"], "DavoRureHall.vela");
  phone.back();
  phone.turn();
  EXPECT_EQ(phone.count("wolf.exitBusiness"), 1);
  open("WolfSudGamesPrePage");
  // Still 1 from the hall opened above, so this page has sent no call of its own.
  EXPECT_EQ(phone.count("wolf.enterBusiness"), 1) << "but not from every page";
}

TEST_F(HallPages, refuseWhatOnlyNewerPackagesKnow) {
  // An empty entry is refused like an unknown one. Both times the page closes again, leaving the
  // navigator empty.
  for (const std::string_view entry : {"tomorrow", ""}) {
    phone.calls.clear();
    open(entry);
    EXPECT_EQ(phone.toasts.back(), "功能已更新，请退出星沙夜局再进入");
    const Value trace = phone.lastCall("logger.trace")["record"];
    EXPECT_EQ(trace["biz2"].text() + trace["url"].text(), "entry_not_found" + std::string(entry));
    phone.advance(0.5);
    EXPECT_EQ(phone.host.navigator.top(), nullptr);
  }
}

TEST_F(HallPages, openTheCardThatALinkNames) {
  const auto follow = [this](const Value& params) {
    phone.host.openPage({"DavoRureUserCard.vela", params, ""});
    phone.advance(0.1);
  };
  open();
  follow(Value::map({{"kanuid", "9"}}));
  const Value card = parseJson(parseJson(phone.opened.back())["m"]["prm"].text());
  // Three values in one text: entry "userProfile", kanuid "9" and type "3".
  EXPECT_EQ(card["entry"].text() + card["kanuid"].text() + card["type"].text(), "userProfile93");
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u) << "the card takes its place";
  follow({});
  EXPECT_EQ(phone.toasts.back(), "参数错误");
  phone.advance(0.5);
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
}

TEST_F(HallPages, underDevelopmentHaveAPanelOfTheirOwn) {
  // Two folders, so that the deletion can be seen to take one and spare the other.
  phone.host.files.create("file://VelaProject-test/a.vela", phone.host.life());
  phone.host.files.create("file://op/a.vela", phone.host.life());
  open("davo_rure_main", Value::map({{"kVelaDebugModeKey", "kVelaDebugModeHotReload"}}));
  phone.advance(2);
  ASSERT_TRUE(phone.shows("分支名：master"));
  EXPECT_LT(phone.find("分支名")->frameInWindow().y, 100);
  phone.tap("分支名");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("覆盖率") || phone.shows("媒体类型"));
  phone.tap("点击删除本地 vela 离线包");
  EXPECT_FALSE(phone.host.files.exists("file://VelaProject-test"));
  EXPECT_TRUE(phone.host.files.exists("file://op")) << "those are the room's";
}

// Who came from a room goes on from there: the room must be left for another one.
TEST_F(HallPages, leaveTheRoomBelow) {
  const HallSettings settings;
  std::vector<std::string> left;
  const Lifetime life;
  phone.host.events.on("close_wolfgame_room", life,
                       [&left](const Value& message) { left.push_back(payloadOf(message)["msg"].text()); });
  // Runs once without a room below and once with room 7. close_wolfgame_room is expected in the
  // second run alone, while the target opens in both.
  for (const std::string_view room : {"", "7"}) {
    const Value params = Value::map({{"m_ext", toJson(Value::map({{"roomid", room}}))}, {"source", "friends"}});
    HallContext hall(phone.host.openPage({"scripts/DavoRureHall.vela?_bid=1&x=2", params, ""}), settings);
    hall.leaveFor("[a|b|c]");
    phone.turn();
    EXPECT_EQ(left.size(), room.empty() ? 0u : 1u);
    EXPECT_EQ(phone.opened.size(), 1u);

    hall.gotoPage("rank_page", Value::map({{"tab", 2}}));
    phone.turn();
    const Value prm = parseJson(parseJson(phone.opened.back())["m"]["prm"].text());
    // The path is kept and the query replaced: _bid=1 and x=2 are gone.
    EXPECT_EQ(prm["url"].text(), "scripts/DavoRureHall.vela?_bid=1000523");
    EXPECT_EQ(
        toJson(prm["params"]),
        toJson(Value::map(
            {{"entry", "rank_page"}, {"m_ext", params["m_ext"]}, {"tab", 2}, {"source", "friends"}, {"ext", ""}})));
    // Drops the page just checked and leaves the target from leaveFor(), so the next check starts
    // from the same list.
    phone.opened.resize(1);

    hall.showMinProfile("2");
    phone.turn();
    const Value card = parseJson(parseJson(phone.opened.back())["m"]["prm"].text());
    // The card's type is 3 above a room and 2 without one.
    EXPECT_EQ(card["type"].num(), room.empty() ? 2 : 3);
    EXPECT_EQ(card["source"].text() + card["bm"].text(), "friends1") << "the card speaks for this page";
    phone.opened.resize(1);
  }
}

}  // namespace
}  // namespace kx::hall
