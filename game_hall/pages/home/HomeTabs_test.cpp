/*
 * Runs each case through one life of the tabs: stored text, list at the start, one answer, list
 * afterwards, and what the preferences then hold. Whether the list changes and whether the answer
 * is stored are checked apart, because either can happen without the other.
 */
#include "game_hall/pages/home/HomeTabs.h"

#include <gtest/gtest.h>

#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::hall {
namespace {

// A blank follows each key, the last one too, hence the "a b " in the cases.
std::string keysOf(const Value& tabs) {
  std::string keys;
  for (const Value& tab : tabs.items()) keys += tab["tabkey"].text() + ' ';
  return keys;
}

TEST(HomeTabs, followTheNewestConfiguration) {
  constexpr std::string_view Stored = R"({"version":5,"config":[{"tabkey":"a"},{"tabkey":"b"}]})";
  struct Case {
    std::string_view name, stored, sent, before, after;
    bool changes, stores;
  };
  // With version 5 stored, 6 is newer and replaces the list, while another 5 can only hide tabs.
  // Unreadable text and a kept configuration without tabs both count as a first day, so even an
  // equal version 6 is taken there.
  for (const Case& c : {
           Case{"the first day", "", R"({"config":[{"tabkey":"a"}],"hiddenTabKey":["a"]})", "wolf friend ", "a ", true,
                true},
           Case{"unreadable", "{nonsense", R"({"config":[{"tabkey":"a"}]})", "wolf friend ", "a ", true, true},
           Case{"newer", Stored, R"({"version":6,"config":[{"tabkey":"a"},{"tabkey":"c"}],"hiddenTabKey":["a"]})",
                "a b ", "c ", true, true},
           Case{"the same", Stored, R"({"version":5,"config":[{"tabkey":"c"}]})", "a b ", "a b ", false, false},
           Case{"the same, one hidden", Stored, R"({"version":5,"hiddenTabKey":["b"]})", "a b ", "a ", true, false},
           Case{"the same, none of them hidden", Stored, R"({"version":5,"hiddenTabKey":["c"]})", "a b ", "a b ", false,
                false},
           Case{"kept without tabs", R"({"version":6,"config":[]})", R"({"version":6,"config":[{"tabkey":"a"}]})",
                "wolf friend ", "a ", true, true},
           Case{"newer, but empty", Stored, R"({"version":6,"config":[]})", "a b ", "a b ", false, true},
       }) {
    TextStore preferences;
    preferences.set(HomeTabs::Key, c.stored);
    HomeTabs tabs(preferences);
    EXPECT_EQ(keysOf(tabs.list()), c.before) << c.name;
    EXPECT_EQ(tabs.take(parseJson(c.sent)), c.changes) << c.name;
    EXPECT_EQ(keysOf(tabs.list()), c.after) << c.name;
    // This compares text, so the answers above must be spelled just as toJson writes them.
    EXPECT_EQ(preferences.get(HomeTabs::Key, ""), c.stores ? c.sent : c.stored) << c.name;
  }
}

}  // namespace
}  // namespace kx::hall
