/*
 * Tests how pages become rows, without a view or a server. Each test builds replies as values,
 * gives them to a TabRows and compares the themes of its rows, the sources in their links or the
 * mark for the next page. First come the lists of all games, with headers, people, sources and
 * their end, then those of a single game with its banners. The fixture is made anew for each test,
 * so people kept in one don't reach another.
 */
#include "game_hall/rooms/TabRows.h"

#include <gmock/gmock.h>

#include "platform/values/Json.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;

// The link holds JSON as text within JSON, which is why source() parses twice to reach what was
// put in.
constexpr std::string_view Goto =
    R"({"cb_prm":"","m":{"a":"goto_universal_velapage","prm":"{\"roomid\":\"1\",\"source\":\"x\"}"}})";

Record rooms(int first, int last) {
  Record list = Value::list();
  for (int id = first; id <= last; ++id) {
    list.add(Value::map({{"theme", 1}, {"roominfo", Value::map({{"roomid", std::to_string(id)}})}, {"gotoStr", Goto}}));
  }
  return list;
}

class TabRowsTest : public testing::Test {
 protected:
  // With a logNum of 2 the third room is already beyond the numbered ones, so short lists are
  // enough to test both cases.
  static Value config(std::string_view key) {
    return Value::map({{"tabkey", key}, {"logPrefix", "tab"}, {"logNum", 2}});
  }
  static std::vector<int> themes(const TabRows& rows) {
    std::vector<int> found;
    for (const Value& row : rows.rows()) found.push_back(int(themeOf(row)));
    return found;
  }
  static std::string source(const Value& row) {
    return parseJson(parseJson(row["gotoStr"].text())["m"]["prm"].text())["inner_source"].text();
  }

  HallContext::Known known;
  // TabRows keeps a reference to its configuration, so these have to live as long as the rows in a
  // test.
  const TabConfig friends{config("friend")}, wolf{config("wolf")};
};

TEST_F(TabRowsTest, putsTheWaysIntoRoomsAboveThem) {
  TabRows rows(friends, known);
  const Value follows = Value::list({Value::map({{"type", 1}, {"kanuid", "2"}})});
  const Value buttons = Value::list({1, 2, 3, 4, 5, 6, 7});
  // There is no row yet, so the broadcasts find no place now. They are kept, and the page below
  // brings them in as the fourth row.
  rows.setBroadcasts(Value::list({Value::map()}));
  rows.add(Value::map({{"topArea", Value::list({1})},
                       {"matchArea", Value::list({1})},
                       {"focus", follows},
                       {"buttonsV2", buttons},
                       {"list", rooms(1, 9)},
                       {"banner", Value::list({1})}}),
           true);
  EXPECT_THAT(themes(rows), ElementsAre(102, 103, 90, 100, 104, 101, 1, 1, 1, 1, 1, 1, 1, 1, 80, 1))
      << "the banner follows whole lines of rooms";
  EXPECT_EQ(rows.rows()[5]["list"].size(), 1) << "six games have their place in the grid";

  // An empty list takes the row away, and the entrances move up into its place.
  rows.setBroadcasts(Value::list());
  EXPECT_EQ(int(themeOf(rows.rows()[3])), 104) << "without broadcasts there is no row for them";
}

TEST_F(TabRowsTest, keepsRecommendedPeopleUntilFollowedOnesCome) {
  const auto people = [](std::string_view id, int recommend) {
    return Value::map({{"focus", Value::list({Value::map({{"type", 1}, {"kanuid", id}, {"recommend", recommend}})})},
                       {"list", rooms(1, 1)}});
  };
  TabRows rows(friends, known);
  // Each step is a refresh on the same rows. No other header is sent, so the people are in row 0.
  // The last step shows that a new recommendation counts once followed people have ended the old
  // one.
  for (const auto& [sent, recommend, shown] : {std::tuple{"a", 1, "a"}, {"b", 1, "a"}, {"c", 0, "c"}, {"d", 1, "d"}}) {
    rows.add(people(sent, recommend), true);
    EXPECT_EQ(rows.rows()[0]["list"][0]["kanuid"].text(), shown) << sent;
  }
}

TEST_F(TabRowsTest, saysFromWhereARoomIsEntered) {
  Record list = rooms(1, 4);
  list.part(0).set("recommend_reason", Value::map({{"type", 7}}));
  list.part(3).set("recommend_reason", Value::map({{"type", 5}}));
  TabRows rows(wolf, known);
  rows.add(Value::map({{"list", list}}), true);
  // Room 4 comes again and is left out, so the list has five rows and not six. Its wedding stood
  // at number 4, behind the numbered rooms, and so has no name of its own.
  rows.add(Value::map({{"list", rooms(4, 5)}}), false);
  std::vector<std::string> sources;
  for (const Value& row : rows.rows()) sources.push_back(source(row));
  EXPECT_THAT(sources, ElementsAre("shikongailian", "tab-2", "tab-after", "tab-after", "tab-after"));
  // The empty "cb_prm" is gone once the source has been put in.
  EXPECT_EQ(parseJson(rows.rows()[1]["gotoStr"].text()).keys(), std::vector<std::string>{"m"});
}

TEST_F(TabRowsTest, endsWithAPageThatBringsNothingNew) {
  TabRows rows(wolf, known);
  EXPECT_TRUE(rows.add(Value::map({{"index", 0}, {"limit", 20}, {"list", rooms(1, 2)}}), true));
  EXPECT_EQ(rows.next(), 20);
  // The reply speaks of one more remaining, yet the list ends because both rooms are known.
  EXPECT_FALSE(rows.add(Value::map({{"list", rooms(1, 2)}, {"remain", 1}}), false));
  EXPECT_THAT(themes(rows), ElementsAre(1, 1));
  // A refresh without rooms leaves no rows at all; the notice for that case is made by the grid,
  // not here.
  EXPECT_FALSE(rows.add(Value::map({{"list", Value::list()}}), true));
  EXPECT_TRUE(rows.rows().empty());
}

TEST_F(TabRowsTest, ofAGameWaitForRoomsBelowWhichTheirBannersLie) {
  // The key is that of the friends' tab on purpose: isFriend() has to say no for a game.
  const TabConfig game{config("friend"), true};
  TabRows rows(game, known);
  const auto banner = [](int index) { return Value::map({{"index", index}, {"list", Value::list({index})}}); };
  EXPECT_TRUE(rows.add(Value::map({{"currentPage", 1},
                                   {"totalPages", 2},
                                   {"items", rooms(1, 3)},
                                   {"banner", Value::list({banner(2), banner(6)})}}),
                       true));
  // The banner for position 6 waits, as there are only 4 rows. Three more rooms make 7, and it
  // goes in as the sixth.
  EXPECT_THAT(themes(rows), ElementsAre(1, 80, 1, 1));
  EXPECT_EQ(rows.next(), 2);
  EXPECT_FALSE(rows.setBroadcasts(Value::list({Value::map()}))) << "also when the game is known as the friends' tab is";
  EXPECT_FALSE(rows.add(Value::map({{"currentPage", 2}, {"totalPages", 2}, {"items", rooms(4, 6)}}), false));
  EXPECT_THAT(themes(rows), ElementsAre(1, 80, 1, 1, 1, 80, 1, 1));
}

// The phone shows the first page as it has kept it, then the server's.
TEST_F(TabRowsTest, ofAGameKeepTheirBannersWhenTheFirstPageComesAgain) {
  const TabConfig game{config("friend"), true};
  TabRows rows(game, known);
  const auto banner = [](int index) { return Value::map({{"index", index}, {"list", Value::list({index})}}); };
  const Value page = Value::map(
      {{"currentPage", 1}, {"totalPages", 2}, {"items", rooms(1, 3)}, {"banner", Value::list({banner(2), banner(6)})}});
  // If the banner for position 6 were still waiting in the second round, the page's banners would
  // be passed over and the one at position 2 would be lost.
  for (int times = 0; times < 2; ++times) {
    rows.add(page, true);
    EXPECT_THAT(themes(rows), ElementsAre(1, 80, 1, 1)) << times;
  }
}

}  // namespace
}  // namespace kx::hall
