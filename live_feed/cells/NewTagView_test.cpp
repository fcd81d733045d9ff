/*
 * Feeds lists of tags as JSON to a view in a simulated window and checks what is then seen: first
 * the pictures and words, then the capsule's gradient. Each test keeps one view for its cases, so
 * it also notices what a former list left behind.
 */
#include "live_feed/cells/NewTagView.h"

#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::live {
namespace {

TEST(NewTagView, showsOneTagForEachPlace) {
  const struct {
    const char *name, *tags;
    std::string seen;
  } cases[] = {
      {"no tags", "[]", ""},
      {"unknown places", R"([{"areaType": 5, "icon": "pic1"}, {"areaType": 0, "icon": "pic2"}])", ""},
      {"the first counts", R"([{"areaType": 2, "icon": "pic1"}, {"areaType": 2, "icon": "pic2"}])", "pic1 "},
      {"all places", R"([{"areaType": 1, "text": "火热", "icon": "pic1"}, {"areaType": 2, "icon": "pic2"},
                         {"areaType": 3, "icon": "pic3"}, {"areaType": 4, "background": "pic4"}])",
       "pic1 pic2 pic3 pic4 火热 "},
      {"the shadow of another capsule",
       R"([{"areaType": 1, "text": "火热"}, {"areaType": 1, "text": "连麦", "shadowUrl": "pic1"}])", "pic1 火热 "},
  };
  TestHost phone;
  NewTagView& view = phone.openEmpty({169, 169}).window().add<NewTagView>();
  for (const auto& each : cases) {
    view.update(parseJson(each.tags));
    // Collected in the fixed order of the names below, not in that of the tags, with a space after
    // each; the expected strings must do the same.
    std::string seen;
    for (const char* what : {"pic1", "pic2", "pic3", "pic4", "火热", "连麦"}) {
      if (phone.shows(what) || phone.findPicture(what)) seen.append(what).append(" ");
    }
    EXPECT_EQ(seen, each.seen) << each.name;
  }
}

TEST(NewTagView, coloursItsCapsule) {
  TestHost phone;
  NewTagView& view = phone.openEmpty({169, 169}).window().add<NewTagView>();
  const auto isColoured = [&](const char* tag) {
    view.update(Value::list({parseJson(tag)}));
    // In #FFFF0C5B the alpha comes first: after it FF, 0C and 5B make (255,12,91).
    return phone.painting().find("(255,12,91)") != std::string::npos;
  };
  EXPECT_TRUE(isColoured(R"({"areaType": 1, "text": "x", "starARGB": "#FFFF0C5B", "endARGB": "#FFFF35CF"})"));
  EXPECT_FALSE(isColoured(R"({"areaType": 1, "text": "x", "starARGB": "#FFFF0C5B"})"));
  EXPECT_FALSE(isColoured(
      R"({"areaType": 1, "text": "x", "starARGB": "#FFFF0C5B", "endARGB": "#FFFF35CF", "background": "own"})"));
}

}  // namespace
}  // namespace kx::live
