/*
 * Checks the parts of the chat that need no screen: the queue of waiting lines, the choice of rows
 * to trim, and the arithmetic that places a name and its badges. The layout tests turn places into
 * short strings, so that one comparison covers widths, rows and hidden tags.
 */
#include <gtest/gtest.h>

#include "game_room/parts/chat/KXWolfRoomComponentChatView.h"
#include "game_room/parts/chat/WaitingLines.h"
#include "game_room/parts/chat/placeTags.h"

namespace kx::room {
namespace {

// Notices come first, then plain lines whose text is their own index, so a test can tell which of
// them survived.
ChatLines lines(int notices, int others) {
  ChatLines all;
  for (int i = 0; i < notices; ++i) all.push_back(noticeLine("notice"));
  for (int i = 0; i < others; ++i) all.push_back(chatLine(ChatSystemMessage{.text = std::to_string(i)}));
  return all;
}

TEST(WaitingLines, keepsTheNewestOfAFloodAndServesSpecialOnesFirst) {
  WaitingLines waiting;
  // Lines "0" to "600" go in; the last one exceeds Most and leaves "301" to "600".
  for (const ChatLinePtr& line : lines(0, WaitingLines::Most + 1)) waiting.add(line, false);
  for (const ChatLinePtr& line : lines(10, 0)) waiting.add(line, true);
  const ChatLines batch = waiting.take(20);
  ASSERT_EQ(batch.size(), 20u);
  EXPECT_TRUE(batch[9]->isNotice());
  EXPECT_EQ(batch[10]->text, "301") << "the newest 300 are left";
  // The batch took 10 notices and 10 of the 300 normal lines, so 290 remain.
  EXPECT_EQ(waiting.take(1000).size(), 290u);
  EXPECT_TRUE(waiting.empty());
}

TEST(linesToTrim, sparesNoticesUnlessTheyAreTooMany) {
  struct Case {
    int notices, others, trimmed, first;
  };
  // A case reads: notices, others, rows trimmed, first row trimmed. With 3 notices in front, 97
  // rows go from row 3 on; with 49, 100 rows go from row 0, notices included.
  for (const auto& [notices, others, trimmed, first] :
       {Case{0, 200, 0, 0}, {3, 212, 97, 3}, {4, 226, 96, 4}, {49, 152, 100, 0}, {60, 155, 100, 0}}) {
    const std::vector<int> rows = linesToTrim(lines(notices, others));
    ASSERT_EQ(int(rows.size()), trimmed) << notices << " of " << notices + others;
    if (trimmed) {
      EXPECT_EQ(rows.front(), first);
    }
  }
}

TEST(placeTags, givesTheNameWhatBadgesLeave) {
  const TagRules usual, werewolf{1, 0.4};
  const auto places = [](double name, std::vector<double> badges, const TagRules& rules) {
    const TagPlaces at = placeTags(name, badges, 243, rules);
    std::string text = std::to_string(int(at.nameWidth)) + "/" + std::to_string(at.rows) + ":";
    for (std::size_t i = 0; i < at.at.size(); ++i) {
      // Coordinates are cut to whole points, so an expected 142 stands for 142.8. A dash marks a
      // tag that is not shown.
      text += at.shown[i] ? " " + std::to_string(int(at.at[i].x)) + "," + std::to_string(int(at.at[i].y)) : " -";
    }
    return text;
  };
  EXPECT_EQ(places(60, {18, 31, 30}, usual), "60/1: 0,0 63,0 84,0 118,0");
  EXPECT_EQ(places(400, {}, usual), "240/1: 0,0") << "alone it may fill the row";
  // The badges take 18 + 31 and two gaps, 55 in all, which is below 40% of 243. The name gets the
  // rest less a gap: 243 - 55 - 3 = 185.
  EXPECT_EQ(places(200, {18, 31}, usual), "185/1: 0,0 188,0 209,0") << "few badges keep their room";
  EXPECT_EQ(places(200, {36, 31, 39, 38, 30}, usual), "142/2: 0,0 145,0 184,0 0,18 42,18 83,18");
  // The name gets 243 * 0.4 - 3 = 94.2. The fourth badge would end at 250.2, beyond 243, and so
  // falls into the second row, which these rules do not show.
  EXPECT_EQ(places(200, {36, 31, 39, 38, 30}, werewolf), "94/1: 0,0 97,0 136,0 170,0 - -") << "one row only";
}

TEST(placeInALine, dropsTheLastBadgesFirst) {
  const TagPlaces places = placeInALine(31, 60, {18, 31, 39, 30}, 190);
  // The third badge ends at 188 and fits into 190; the fourth would start at 191.
  EXPECT_EQ(places.shown, (std::vector<bool>{true, true, true, true, false}));
  EXPECT_EQ(places.at[1], (Point{94, 0}));
  EXPECT_EQ(placeInALine(31, 400, {18}, 190).shown, (std::vector<bool>{false, false})) << "the name must be cut";
}

}  // namespace
}  // namespace kx::room
