/*
 * Tests the database on a real file and in memory. The first test writes rows, closes the database
 * and opens it again to see what was kept; the second passes names and column lists that contain
 * pieces of SQL and checks that they are refused and the one stored row survives.
 */
#include "platform/services/HostDatabase.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "platform/values/Json.h"

using namespace kx;

namespace {

constexpr std::string_view Columns = "msgid VARCHAR(50), text TEXT, create_timestamp TIMESTAMP";

Value row(std::string_view id, const Value& text, double time) {
  return Value::map({{"msgid", id}, {"text", text}, {"create_timestamp", time}});
}

TEST(HostDatabase, keepsRowsAndReplacesThoseOfOneKey) {
  // The process id keeps test runs that go on at the same time apart.
  const auto folder = std::filesystem::temp_directory_path() / ("database-" + std::to_string(getpid()));
  const std::string path = folder / "deep" / "log.sqlite";
  {
    // The block closes this database, so the rows read below must come from the file.
    HostDatabase database(path);
    ASSERT_TRUE(database.createTable("log", Columns, "msgid"));
    EXPECT_TRUE(database.replace("log", row("a", "x'); DROP TABLE log; --", 2)));
    EXPECT_TRUE(database.replace("log", row("b", Value::map({{"k", true}}), 1.5)));
    EXPECT_TRUE(database.replace("log", row("a", "星", 3)));
  }
  HostDatabase database(path);
  ASSERT_TRUE(database.createTable("log", Columns, "msgid"));
  // Two rows, not three: the second "a" took the place of the first, whose text was stored as
  // plain data. The map comes back as JSON text.
  EXPECT_EQ(
      toJson(database.find("log", "create_timestamp", true)),
      R"([{"msgid":"a","text":"星","create_timestamp":3},{"msgid":"b","text":"{\"k\":true}","create_timestamp":1.5}])");
  EXPECT_EQ(toJson(database.find("log", "create_timestamp", false, 1)[0]["msgid"]), "\"b\"");
  EXPECT_TRUE(database.clear("log"));
  EXPECT_EQ(database.find("log").size(), 0);
  std::filesystem::remove_all(folder);
}

TEST(HostDatabase, refusesWhatWouldBecomeACommand) {
  HostDatabase database;
  ASSERT_TRUE(database.createTable("log", Columns));
  ASSERT_TRUE(database.replace("log", row("a", "b", 1)));
  for (const std::string name : {"", "log; DROP TABLE log", "log]", "sqlite master", "1", "missing"}) {
    EXPECT_FALSE(database.replace(name, row("a", "b", 1))) << name;
    EXPECT_FALSE(database.clear(name)) << name;
    EXPECT_EQ(database.find(name).size(), 0) << name;
    EXPECT_FALSE(database.replace("log", Value::map({{name, 1}}))) << name;
    // An empty order is allowed and finds the row. "missing" is a plain name but no column; SQLite
    // could take it for a text if it were in double quotes, while in brackets it is an error.
    EXPECT_EQ(database.find("log", name).size(), name.empty() ? 1 : 0) << name;
  }
  for (const std::string columns : {"", "a TEXT) AS SELECT (1", "a TEXT); DROP TABLE log; --", "a TEXT DEFAULT 'x'"}) {
    EXPECT_FALSE(database.createTable("other", columns)) << columns;
  }
  EXPECT_FALSE(database.createTable("other", "a TEXT", "a) WHERE (1"));
  EXPECT_EQ(database.find("log").size(), 1);
  // No folder can be made under /proc, so opening fails.
  EXPECT_FALSE(HostDatabase("/proc/no/place").isOpen());
}

}  // namespace
