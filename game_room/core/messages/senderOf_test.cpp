/*
 * Feeds senderOf with records parsed from JSON and checks the ChatSender that comes back for each
 * table of keys. The first three records spell the same user in different ways, so one expected
 * result fits them; the system's line and the hiding of wealth are checked apart, as they follow
 * rules of their own.
 */
#include "game_room/core/messages/senderOf.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx::room {
namespace {

TEST(senderOf, readsEachKindOfRecord) {
  struct Case {
    const PersonKeys& keys;
    const char* record;
  };
  // Some numbers come as text, and the privileges come as a list, as named maps or as plain fields
  // of the record.
  const Case cases[] = {
      {packetKeys,
       R"({"fortuneLevel": "31", "charmLevel": 4, "nobleLevelNew": 103, "medalLvl": 2, "medalPublicIcon": "m",
                       "family": {"badgeName": "foxes"}, "flushLevel": 5,
                       "privileges": [{"type": 1, "chat_pic": "b"}, {"type": 6, "text_color": "c"}]})"},
      {ownProfileKeys, R"({"fortune": 31, "charm_level": "4", "nobility_level": 103,
                           "gift_wall": {"medal_level": 2, "medal_public_icon": "m"}, "badge": {"name": "foxes"},
                           "flush_level": 5, "privileges": {"bubble": {"chat_pic": "b"}, "color_name": {"text_color": "c"}}})"},
      {hostKeys, R"({"fortune_level": 31, "charm_level": 4, "nobility_level": 103,
                     "medal": {"medal_level": 2, "medal_public_icon": "m"}, "badge": {"name": "foxes"}, "flushLevel": 5,
                     "chat_pic": "b", "text_name_color": "c"})"},
  };
  for (const auto& [keys, record] : cases) {
    const ChatSender who = senderOf(parseJson(record), keys);
    // 31 + 4 + 103 + 2 + 5 = 145. One sum stands for five fields, so a failure shows the record
    // but not which field was misread.
    EXPECT_EQ(who.fortune + who.charmLevel + who.nobleLevel + who.medal.level + who.flushLevel, 145) << record;
    EXPECT_EQ(who.medal.icon + who.family["text"].text() + who.bubble.border + who.nameColors, "mfoxesbc") << record;
  }
  // The bubble here has the form that packetKeys reads, yet under systemLineKeys the border must
  // stay empty.
  const ChatSender who = senderOf(
      parseJson(R"({"medal": {"lvl": 2, "icon": "m"}, "privileges": [{"type": 1, "chat_pic": "b"}]})"), systemLineKeys);
  EXPECT_EQ(who.medal.icon + std::to_string(who.medal.level), "m2");
  EXPECT_EQ(who.bubble.border, "") << "the words are the system's";
}

// A missing or empty status hides nothing. Under wealthStatus 0 hides, while iswealth has it the
// other way round and hides at 1.
TEST(senderOf, hidesWealthOnlyWhenTold) {
  for (const auto& [keys, record, hides] : {std::tuple(&packetKeys, "{}", false),
                                            {&packetKeys, R"({"wealthStatus": ""})", false},
                                            {&packetKeys, R"({"wealthStatus": 1})", false},
                                            {&packetKeys, R"({"wealthStatus": "0"})", true},
                                            {&systemLineKeys, "{}", false},
                                            {&systemLineKeys, R"({"wealthStatus": 0})", true},
                                            {&ownProfileKeys, R"({"iswealth": 0})", false},
                                            {&ownProfileKeys, R"({"iswealth": 1})", true},
                                            {&hostKeys, "{}", false}})
    EXPECT_EQ(senderOf(parseJson(record), *keys).hiddenFortune, hides) << record;
}

}  // namespace
}  // namespace kx::room
