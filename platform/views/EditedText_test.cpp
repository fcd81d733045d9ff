/*
 * Checks caret moves, erasing, undo and limits by writing each state of the text as a string with
 * marks in it. parse turns such a string into an EditedText, the test sends it keys or typed text,
 * and show turns the result back into marks to compare. The tables hold one case a row, and every
 * case starts from a fresh object, so no case leans on another.
 */
#include "platform/views/EditedText.h"

#include <gtest/gtest.h>

namespace kx {
namespace {

// "|" is the caret, "^" the other end of what is selected.
EditedText parse(std::string_view marked) {
  // take gives the byte place of a mark and removes it, or npos when the mark is absent.
  std::string text(marked);
  const auto take = [&](char mark) {
    const std::size_t at = text.find(mark);
    if (at != text.npos) text.erase(at, 1);
    return at;
  };
  // The caret was found while "^" was still in the text, so it is one too far when "^" stands
  // before it. In "a^b|" the caret is found at 3 and "^" at 1, which makes the caret 2.
  std::size_t caret = take('|');
  const std::size_t other = take('^');
  if (other < caret) --caret;
  EditedText edited;
  edited.set(text);
  // The first move sets both ends, the second moves the caret alone and leaves the other end
  // behind. Without "^" both moves go to the same place and nothing is selected.
  edited.moveTo(other == std::string::npos ? caret : other);
  edited.moveTo(caret, true);
  return edited;
}

// The later mark goes in first, because inserting at begin() would shift end().
std::string show(const EditedText& edited) {
  std::string text = edited.text();
  const bool first = edited.caret() == edited.begin();
  if (edited.selects()) text.insert(edited.end(), first ? "^" : "|");
  return text.insert(edited.begin(), edited.selects() && !first ? "^" : "|");
}

TEST(EditedText, keysMoveAndDeleteWholeCharacters) {
  using enum EditKey;
  // With a selection, Left and Right go to its edge and no further: "你^好吗|" and Left give "你|好吗".
  // Punctuation is a stop of its own for the word keys.
  const struct {
    const char* before;
    EditKey key;
    bool selecting;
    const char* after;
  } cases[] = {
      {"你好|", Left, false, "你|好"},
      {"|你好", Left, false, "|你好"},
      {"你好|", Right, false, "你好|"},
      {"a|👍🏽b", Right, false, "a👍🏽|b"},
      {"🇨🇳🇯🇵|", Left, false, "🇨🇳|🇯🇵"},
      {"é|", Left, false, "|é"},
      {"你|好吗", Right, true, "你^好|吗"},
      {"你^好吗|", Left, false, "你|好吗"},
      {"你|好吗^", Right, false, "你好吗|"},
      {"大家好，hello world|", WordLeft, false, "大家好，hello |world"},
      {"大家好，|hello", WordLeft, false, "大家好|，hello"},
      {"大家|好，hello", WordRight, true, "大家^好|，hello"},
      {"你\n好|吗", TextStart, true, "|你\n好^吗"},
      {"你|\n好吗", TextEnd, false, "你\n好吗|"},
      {"你好|", Backspace, false, "你|"},
      {"合照👨‍👩‍👧‍👦|", Backspace, false, "合照|"},
      {"|🇨🇳a", Delete, false, "|a"},
      {"你^好|吗", Backspace, false, "你|吗"},
      {"你|好^吗", Delete, false, "你|吗"},
      {"|你", Backspace, false, "|你"},
  };
  for (const auto& each : cases) {
    EditedText edited = parse(each.before);
    // Shows that the marks stand where a caret may stand, before any key is tried.
    ASSERT_EQ(show(edited), each.before);
    const std::string before = edited.text();
    const bool erases = each.key == Backspace || each.key == Delete;
    if (!erases) edited.moveTo(edited.after(each.key, each.selecting), each.selecting);
    const bool erased = erases && edited.erase(each.key);
    // erase must report true exactly when the text differs, so Backspace at the start gives false.
    // For keys that move, both sides are false.
    EXPECT_EQ(erased, erases && edited.text() != before) << each.before;
    EXPECT_EQ(show(edited), each.after) << each.before;
  }
}

// "<" erases the last character, "-" takes a step back, "+" takes it back again; "_" is a space.
TEST(EditedText, takesBackAWordAtATime) {
  // A space goes with the word after it, so one step back from "one two" leaves "one". Erasures in
  // a row are one step, but typing after them begins another: "three<<x-" takes back just the x.
  // Typing after a step back drops what could have been redone.
  for (const auto& [keys, after] : {std::pair{"one_two-", "one|"},
                                    {"one_two--", "|"},
                                    {"one_two---", "|"},
                                    {"one_two--+", "one|"},
                                    {"one_two--+++", "one two|"},
                                    {"one_two-x+", "onex|"},
                                    {"three<<-", "three|"},
                                    {"three<<x-", "thr|"}}) {
    EditedText edited;
    // Keys are sent one byte at a time, so these scripts must stay ASCII.
    for (const char key : std::string_view(keys)) {
      if (key == '-')
        edited.undo();
      else if (key == '+')
        edited.redo();
      else if (key == '<')
        edited.erase(EditKey::Backspace);
      else
        edited.type(key == '_' ? " " : std::string_view(&key, 1));
    }
    EXPECT_EQ(show(edited), after) << keys;
  }
  EditedText sent;
  sent.type("hello");
  sent.set("");
  EXPECT_FALSE(sent.undo()) << "what the page has taken does not come back";
}

TEST(EditedText, takesOnlyWhatMayStandInIt) {
  enum Kind { Lines, OneLine, Digits };
  // A selection gives its room back: with a limit of 3, "你^们|" takes two characters. The hand with
  // its skin tone counts as two, so it fits after "你" but not after "你a". Letters are dropped
  // before the limit counts, which is why "2a3四56" still yields three digits. Typing that leaves
  // nothing to insert keeps the selection.
  const struct {
    const char* before;
    Kind kind;
    int most;
    const char* typed;
    const char* after;
  } cases[] = {
      {"你|们", Lines, 0, "好\r\n", "你好\n|们"},
      {"你|们", Lines, 4, "好我他", "你好我|们"},
      {"你^们|", Lines, 3, "好我他", "你好我|"},
      {"你们|", Lines, 2, "好", "你们|"},
      {"你^们|", Lines, 2, "", "你^们|"},
      {"你|", Lines, 3, "a👍🏽", "你a|"},  // no half of an emoji
      {"你|", Lines, 3, "👍🏽", "你👍🏽|"},
      {"房|", OneLine, 0, "间\n名\n", "房间 名|"},
      {"1|", Digits, 4, "2a3四56", "1235|"},
      {"^1|", Digits, 4, "abc", "^1|"},
  };
  for (const auto& each : cases) {
    EditedText edited = parse(each.before);
    // The text is there before its rules, and each starting text already fits them, so any change
    // comes from type.
    edited.maxLength(each.most);
    edited.singleLine(each.kind == OneLine);
    edited.digitsOnly(each.kind == Digits);
    const std::string before = edited.text();
    const bool changed = edited.type(each.typed);
    EXPECT_EQ(changed, edited.text() != before) << each.typed;
    EXPECT_EQ(show(edited), each.after) << each.typed;
  }
}

TEST(EditedText, holdsItsRulesForWhatIsThereAlready) {
  EditedText edited;
  edited.set("第一行\n第二行👨‍👩‍👧");
  // Seven characters stand before the family emoji, and it needs more than the two places left, so
  // it goes as a whole.
  EXPECT_TRUE(edited.maxLength(9));
  EXPECT_EQ(show(edited), "第一行\n第二行|");
  EXPECT_TRUE(edited.singleLine(true));
  EXPECT_EQ(show(edited), "第一行 第二行|");
  // The limit of nine is still in force, so the tenth character is dropped.
  EXPECT_TRUE(edited.set("一二三四五六七八九十"));
  EXPECT_FALSE(edited.set("一二三四五六七八九十"));  // cut, it is the same again
}

}  // namespace
}  // namespace kx
