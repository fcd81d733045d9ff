/*
 * Checks the small tags beside a user's name, and the dots that mark a page. Widths are compared
 * as numbers, since the views size themselves by their texts; pictures are found by name, and
 * colours in the text of the phone's painting. The row of tags is tried with a table of users,
 * each on a new phone.
 */
#include <gtest/gtest.h>

#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/KXWolfIndicator.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {
namespace {

TEST(Tags, areAsWideAsTheirTexts) {
  TestHost phone;
  HostView& window = phone.openEmpty().window();
  KXVelaSexTagView& sex = window.add<KXVelaSexTagView>();
  EXPECT_EQ(sex.naturalWidth(), 19);
  sex.update("M", 25);
  // Each digit of the age adds 4.5 points to the empty tag's 19.
  EXPECT_EQ(sex.naturalWidth(), 19 + 9);
  EXPECT_TRUE(phone.findPicture("sex_m"));
  // Without an age the whole update is dropped, so the sex stays as it was too. With an age but no
  // sex, as in the next call, the tag takes the picture "sex_f".
  sex.update("F", {});
  EXPECT_TRUE(phone.findPicture("sex_m")) << "nothing is known";
  sex.update({}, 101);
  EXPECT_TRUE(phone.findPicture("sex_f"));

  KXWolfFamilyBadgeTagView& clan = window.add<KXWolfFamilyBadgeTagView>();
  EXPECT_EQ(clan.naturalWidth(), 21);
  clan.update(Value::map({{"name", "摘星楼"}, {"text", "别的"}, {"icon", "family"}, {"textColor", "#FF0000"}}));
  // Three characters of 9 points: "name" wins over "text".
  EXPECT_EQ(clan.naturalWidth(), 21 + 27);
  EXPECT_NE(phone.painting().find("\"摘星楼\" 9 bold (255,0,0)"), std::string::npos) << phone.painting();
}

TEST(Tags, dropTheWealthThatDoesNotFit) {
  struct Case {
    const char* name;
    Value user;
    const char* shown;  // pictures, in order
    // Most cases leave the room unlimited, so that nothing is dropped.
    double width, room = HostView::Unlimited;
  };
  // What a case gives replaces the common entries, such as the age of 25.
  const auto user = [](std::initializer_list<std::pair<std::string_view, Value>> more) {
    Record map = Value::map({{"sex", "M"}, {"age", 25}, {"fortune_icon", "rich"}});
    return map.merge(Value::map(more));
  };
  // The tag for a two-digit age is 19 + 9 = 28 wide, and 3 is the gap behind it. A wealth picture
  // adds 31 + 3 = 34, or 35 + 3 = 38 from level 30 on. The gap counts as needed room, so exactly
  // 31 + 34 = 65 is enough. In the last case only the wealth goes: the other tags stay, though
  // 72.8 is more than 20.
  const double pill = 28 + 3, noble = 41.8;
  const Case cases[] = {
      {"nobody special", user({}), "sex_m", pill},
      {"a new-born", user({{"age", 0}}), "sex_m", pill - 4.5},
      {"who tells no age", user({{"age", -1}}), "sex_m", pill - 9},
      {"level 100 is no nobility", user({{"nobility_level", 100}, {"super_level", 2}}), "sex_m", pill},
      {"everything", user({{"nobility_level", 105}, {"fortune_level", 29}}), "nobility_105 sex_m rich",
       noble + pill + 34},
      {"the highest ranks", user({{"nobility_level", 105}, {"super_level", 2}}), "nobility_108 sex_m", noble + pill},
      {"great wealth", user({{"fortune_level", 30}}), "sex_m rich", pill + 38},
      {"hidden wealth", user({{"fortune_level", 30}, {"iswealth", 1}}), "sex_m", pill},
      {"exactly enough room", user({{"fortune_level", 1}}), "sex_m rich", pill + 34, pill + 34},
      {"too little room", user({{"nobility_level", 101}, {"fortune_level", 1}}), "nobility_101 sex_m", noble + pill,
       20},
  };
  for (const Case& each : cases) {
    TestHost phone;
    KXWolfRankTagLayout& row = phone.openEmpty().window().add<KXWolfRankTagLayout>();
    row.update(RankedPerson::from(each.user), each.room);
    phone.turn();
    std::string shown;
    for (const Ref<HostView>& tag : row.children()) {
      if (tag->isGone()) continue;
      const auto* picture = dynamic_cast<HostImageView*>(tag.get());
      // Some tags are a picture themselves, others hold it as their first child.
      if (!picture) picture = dynamic_cast<HostImageView*>(tag->children()[0].get());
      shown += (shown.empty() ? "" : " ") + picture->address();
    }
    EXPECT_EQ(shown, each.shown) << each.name;
    EXPECT_NEAR(row.size().width, each.width, 1e-6) << each.name;
  }
}

TEST(KXWolfIndicator, alwaysMarksOnePage) {
  TestHost phone;
  KXWolfIndicator& dots = phone.openEmpty().window().add<KXWolfIndicator>(3, white(), black());
  // Pages count from 1 and `marked` from 0. Pages 0 and 4 don't exist, so the mark stays where it
  // was, on the third dot.
  for (const auto& [page, marked] : {std::pair{1, 0}, {3, 2}, {3, 2}, {0, 2}, {4, 2}, {2, 1}}) {
    dots.setCurrentPageColor(page);
    phone.turn();
    EXPECT_EQ(dots.size(), (Size{29, 5}));
    const std::string painting = phone.painting(),
                      mark = "fill " + std::to_string(173 + 12 * marked) + ",0 5x5 (255,255,255)";
    EXPECT_NE(painting.find(mark), std::string::npos) << page << '\n' << painting;
    // The first and the last find are the same, so exactly one dot has the marking colour.
    EXPECT_EQ(painting.find("(255,255,255)"), painting.rfind("(255,255,255)")) << page;
  }
}

}  // namespace
}  // namespace kx::room
