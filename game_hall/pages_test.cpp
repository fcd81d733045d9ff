#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"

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
  EXPECT_EQ(phone.count("wolf.enterBusiness"), 1) << "but not from every page";
}

TEST_F(HallPages, refuseWhatOnlyNewerPackagesKnow) {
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
  EXPECT_EQ(card["entry"].text() + card["kanuid"].text() + card["type"].text(), "userProfile93");
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u) << "the card takes its place";
  follow({});
  EXPECT_EQ(phone.toasts.back(), "参数错误");
  phone.advance(0.5);
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
}

// Who came from a room goes on from there: the room must be left for another one.
TEST_F(HallPages, leaveTheRoomBelow) {
  const HallSettings settings;
  std::vector<std::string> left;
  const Lifetime life;
  phone.host.events.on("close_wolfgame_room", life,
                       [&left](const Value& message) { left.push_back(payloadOf(message)["msg"].text()); });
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
    EXPECT_EQ(prm["url"].text(), "scripts/DavoRureHall.vela?_bid=1000523");
    EXPECT_EQ(
        toJson(prm["params"]),
        toJson(Value::map(
            {{"entry", "rank_page"}, {"m_ext", params["m_ext"]}, {"tab", 2}, {"source", "friends"}, {"ext", ""}})));
    phone.opened.resize(1);

    hall.showMinProfile("2");
    phone.turn();
    const Value card = parseJson(parseJson(phone.opened.back())["m"]["prm"].text());
    EXPECT_EQ(card["type"].num(), room.empty() ? 2 : 3);
    EXPECT_EQ(card["source"].text() + card["bm"].text(), "friends1") << "the card speaks for this page";
    phone.opened.resize(1);
  }
}

}  // namespace
}  // namespace kx::hall
