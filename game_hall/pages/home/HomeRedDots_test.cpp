/*
 * Checks the rule for the dot against preferences filled by hand, first with one push per case,
 * then with pushes, a list reply and a level following each other on the same object. The steps of
 * the second test build on one another, so their order matters.
 */
#include "game_hall/pages/home/HomeRedDots.h"

#include <gtest/gtest.h>

#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::hall {
namespace {

TEST(HomeRedDots, showWhatIsNewerThanTheLastLook) {
  struct Case {
    std::string_view push, mark, seen;
    bool shown;
  };
  // Equal times are not newer, so 50 against 50 stays dark. The mark "nonsense" falls back to -1,
  // which 50 exceeds.
  for (const Case& c : {
           Case{"{}", "", "", false},
           Case{R"({"type":4})", "", "", true},
           Case{R"({"type":2,"timestamp":50})", "KX_WOLF_SAVE_RELATION_KEY", "49", true},
           Case{R"({"type":2,"timestamp":50})", "KX_WOLF_SAVE_RELATION_KEY", "50", false},
           Case{R"({"type":8,"timestamp":50})", "KX_WOLF_SAVE_Time_Family_KEY", "nonsense", true},
           Case{R"({"type":9,"is_show":1})", "", "", true},
           Case{R"({"type":13,"is_show":1})", "", "", true},
           Case{R"({"type":10,"timestamp":7})", "friendShipApplyListTime", "8", false},
       }) {
    TextStore preferences;
    // Without this mark the dot always shows, and the cases that expect none would fail.
    preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "1");
    if (!c.mark.empty()) preferences.set(c.mark, c.seen);
    HomeRedDots dots(preferences);
    dots.pushed(parseJson(c.push));
    EXPECT_EQ(dots.isShown(), c.shown) << c.push << c.seen;
  }
}

TEST(HomeRedDots, keepTheNewestApplication) {
  TextStore preferences;
  preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "1");
  preferences.set("friendShipApplyListTime", "60");
  HomeRedDots dots(preferences);
  dots.pushed(parseJson(R"({"type":10,"timestamp":70})"));
  // The older push must not lower 70 to 50, or the mark 60 would put the dot out.
  dots.pushed(parseJson(R"({"type":10,"timestamp":50})"));
  EXPECT_TRUE(dots.isShown());
  dots.listCame(parseJson(R"({"red_dot":{"friend_apply_time":50}})"));
  EXPECT_FALSE(dots.isShown()) << "a list says how things stand now";
  dots.levelCame(parseJson(R"({"timestamp":9,"before_level":2})"));
  EXPECT_TRUE(dots.isShown());
}

}  // namespace
}  // namespace kx::hall
