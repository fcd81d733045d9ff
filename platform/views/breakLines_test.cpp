/*
 * Checks line breaking and the division of characters it rests on, with metrics of fixed widths so
 * that expected boxes can be worked out by hand. Results are mostly compared as strings in which
 * "|" marks a break. Further tests hold `serve` against a fresh breaking at other widths, and
 * count measurements to keep long texts cheap.
 */
#include <gtest/gtest.h>

#include "platform/simulated/FixedFontMetrics.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"
#include "platform/views/StyledText.h"

namespace kx {
namespace {

// Shared by all tests and counts its measurements, so a test has to compare the count before and
// after.
const FixedFontMetrics Metrics;

TextStyle styleOf(int lines, Align align = Align::Start) {
  TextStyle style;
  style.font.size = 10;  // a full-width character is 10 wide, any other 5, a line 12 high
  style.lines = lines;
  style.align = align;
  return style;
}

// Lines are divided by "|", pictures are their address in "<>".
std::string shown(const TextLines& lines) {
  std::string text;
  int line = 0;
  for (const TextLines::Piece& piece : lines.pieces) {
    // A loop and not a single "|", so a line without any piece would still show as a gap. Empty
    // lines have a piece with empty text, and "一||二三" comes from that.
    for (; line < piece.line; ++line) text += '|';
    text += piece.picture.empty() ? piece.text : "<" + piece.picture + ">";
  }
  return text;
}

TEST(BreakLines, breaksWhereReadersExpectIt) {
  struct Case {
    const char* name;
    const char* text;
    double width;
    int lines;
    const char* shown;
    bool cut = false;
  };
  const Case cases[] = {
      {"a text that fits", "星沙夜局", 40, 0, "星沙夜局"},
      {"between full-width characters", "星沙夜局开始了", 30, 0, "星沙夜|局开始|了"},
      {"closing punctuation begins no line", "星沙夜，开始", 30, 0, "星沙|夜，开|始"},
      {"opening punctuation ends none", "星沙《夜局》", 30, 0, "星沙|《夜|局》"},
      {"at spaces, which vanish there", "hello big world", 45, 0, "hello big|world"},
      {"several spaces", "hello   world", 30, 0, "hello|world"},
      {"spaces at the start stay", "    hello", 50, 0, "    hello"},
      {"between two kinds of writing", "房间room", 25, 0, "房间|room"},
      {"a word longer than the line", "abcdefgh ij", 25, 0, "abcde|fgh|ij"},
      {"an address after a word", "see abcdefgh", 25, 0, "see|abcde|fgh"},
      {"paragraphs", "一\n\n二三四\r\n五", 20, 0, "一||二三|四|五"},
      {"an open last line", "一\n", 20, 0, "一|"},
      {"spaces that reach the end of a paragraph", "hello   \nyou", 25, 0, "hello|you"},
      {"only punctuation", "！！！！！", 20, 0, "！！|！！|！"},
      {"joined emoji stay whole", "👨‍👩‍👧👨‍👩‍👧👍🏽", 20, 0,
       "👨‍👩‍👧👨‍👩‍👧|👍🏽"},
      {"broken bytes", "a\xff\xfe\xe6", 10, 0, "a\xff|\xfe\xe6"},
      {"one line, cut", "星沙夜局开始了", 40, 1, "星沙夜…", true},
      {"no space before the ellipsis", "hello world", 35, 1, "hello…", true},
      {"two lines, cut", "星沙夜局开始了", 25, 2, "星沙|夜局…", true},
      {"the last line that is allowed fits", "星沙夜局", 20, 2, "星沙|夜局"},
      {"a second paragraph is cut too", "一\n二", 40, 1, "一…", true},
      {"white space alone is nothing to cut", "一二 \n ", 20, 1, "一二"},
      {"no room but for the ellipsis", "星沙", 8, 1, "…", true},
      {"no width", "星沙", 0, 0, ""},
      {"nothing", "", 40, 0, ""},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    const TextLines lines = breakLines(Metrics, StyledText(c.text), styleOf(c.lines), c.width);
    EXPECT_EQ(shown(lines), c.shown);
    EXPECT_EQ(lines.cut, c.cut);
    // Holds for no lines too: without a text or a width the height is 0.
    EXPECT_DOUBLE_EQ(lines.size.height, lines.lines * 12.0);
  }
}

TEST(BreakLines, givesEachRunItsOwnLookOnACommonBaseline) {
  StyledText text("第");
  text.add("7", Color(255, 0, 0), 20, Weight::Semibold).add("天");
  const TextLines lines = breakLines(Metrics, text, styleOf(1), 100);
  ASSERT_EQ(lines.pieces.size(), 3u);
  const TextLines::Piece &day = lines.pieces[0], &number = lines.pieces[1], &last = lines.pieces[2];
  EXPECT_EQ(number.font, (Font{20, Weight::Semibold, ""}));
  EXPECT_EQ(number.color, Color(255, 0, 0));
  EXPECT_EQ(last.font.size, 10);
  // "7" begins behind one full-width character of 10 and is itself half of its size 20 wide. Twice
  // the size gives twice the height of 12.
  EXPECT_EQ(number.box, (Rect{10, 0, 10, 24}));
  EXPECT_EQ(day.baseline, number.baseline);
  // The ascent at size 10 is 9.5, so the small text hangs from the lower baseline of the large one
  // instead of starting at the top.
  EXPECT_DOUBLE_EQ(day.box.y + 9.5, day.baseline);
  EXPECT_EQ(lines.size, (Size{30, 24}));
  // Offsets are bytes: three for "第" and one for "7".
  EXPECT_EQ(last.offset, 4u);
}

TEST(BreakLines, centresPicturesOnTheirLine) {
  // A picture 6 high is centred in the 12 of the text, at 3. One 20 high makes the line higher,
  // and the text moves down by (20 - 12) / 2 = 4.
  for (auto [height, pictureTop, textTop, lineHeight] : {std::tuple{6., 3., 0., 12.}, {20., 0., 4., 20.}}) {
    StyledText text;
    text.addPicture("badge", {28, height}).add(" 法官");
    const TextLines lines = breakLines(Metrics, text, styleOf(1), 100);
    EXPECT_EQ(lines.pieces[0].box, (Rect{0, pictureTop, 28, height}));
    EXPECT_DOUBLE_EQ(lines.pieces[1].box.y, textTop);
    EXPECT_DOUBLE_EQ(lines.size.height, lineHeight);
  }
  StyledText emotes("好");
  for (int i = 0; i < 3; ++i) emotes.addPicture("smile", {10, 10});
  // The first line is full with 10 + 10 + 10. `add` changes `emotes` itself, so the next check has
  // the "！" as well.
  EXPECT_EQ(shown(breakLines(Metrics, emotes.add("！"), styleOf(0), 30)), "好<smile><smile>|<smile>！");
  // The ellipsis needs room too, so the second picture has to go.
  EXPECT_EQ(shown(breakLines(Metrics, emotes, styleOf(1), 30)), "好<smile>…");
}

TEST(BreakLines, alignsWithinTheWidestLineAndSpacesLines) {
  for (auto [align, x] : {std::pair{Align::Start, 0.}, {Align::Center, 10.}, {Align::End, 20.}}) {
    TextStyle style = styleOf(0, align);
    style.lineSpacing = 4;
    const TextLines lines = breakLines(Metrics, StyledText("一二三四"), style, 35);
    // Three characters fit into 35, so the lines are 30 and 10 wide and 20 is left to share out.
    // The second begins at 12 + 4 = 16.
    EXPECT_EQ(lines.pieces[1].box, (Rect{x, 16, 10, 12}));
    EXPECT_EQ(lines.size, (Size{30, 28}));
    // The same x again, as 50 - 30 leaves 20 as well.
    EXPECT_DOUBLE_EQ(lines.startWithin(50, align), x);
  }
}

TEST(BreakLines, endsACutTextWithItsOwnTail) {
  TextStyle style = styleOf(2);
  style.tail.add("... ").add("全文", Color(170, 170, 170));
  // The tail is 4 * 5 + 2 * 10 = 40 wide, which leaves 20 of the 60 for two characters.
  EXPECT_EQ(shown(breakLines(Metrics, StyledText("一二三四五六七八九十百千万"), style, 60)),
            "一二三四五六|七八... 全文");
  // Eight characters fit on the two lines, so the tail stays away.
  EXPECT_EQ(shown(breakLines(Metrics, StyledText("一二三四五六七八"), style, 60)), "一二三四五六|七八");
}

// Labels keep their lines as long as `serve` allows it, so it must never say yes too often.
TEST(BreakLines, servesEveryWidthThatGivesTheSameLines) {
  for (const char* text : {"hello big world", "星沙夜局，开始了 now", "一\n二三", "abcdefgh"}) {
    for (int most : {0, 1, 2}) {
      for (double width = 10; width < 120; width += 5) {
        const TextLines kept = breakLines(Metrics, StyledText(text), styleOf(most), width);
        for (double other = 10; other < 120; other += 5) {
          // Only a yes is checked against a fresh breaking; a no costs a label some work but shows
          // nothing wrong.
          if (!kept.serve(other)) continue;
          EXPECT_EQ(shown(kept), shown(breakLines(Metrics, StyledText(text), styleOf(most), other)))
              << text << ' ' << most << " lines, broken at " << width << ", served at " << other;
        }
        // A label may be given just the width its lines need, so that has to be served as well.
        EXPECT_TRUE(kept.serve(width) && kept.serve(kept.size.width));
      }
    }
  }
}

TEST(BreakLines, measuresRunsAndNotCharacters) {
  std::string post;
  // 3000 bytes in one paragraph, with a space after every "ab": far too long for the short way of
  // asOneLine.
  for (int i = 0; i < 1000; ++i) post += i % 7 ? "星" : "ab ";
  const auto measured = [&](int lines, std::string_view text, double width) {
    const int before = Metrics.measurements();
    const int broken = breakLines(Metrics, StyledText(text), styleOf(lines), width).lines;
    // Measurements for each line, so the bound doesn't depend on how many lines the text has.
    return double(Metrics.measurements() - before) / broken;
  };
  // The short way: what is measured to see whether it fits is also used for the box.
  EXPECT_EQ(measured(1, "星沙夜局", 100), 1);
  EXPECT_LE(measured(0, post, 300), 4);
  // A cut line is fitted more than once, with the full width and with the room beside the tail,
  // and the tail is measured too.
  EXPECT_LE(measured(1, post, 300), 8);
}

TEST(Characters, countAsElsewhereAndCaretsStopBetweenWholeOnes) {
  const std::string text = "a\xff星e\u0301👨‍👩‍👧🇨🇳🇯🇵\xe6\x98";
  int count = 0;
  for (std::size_t at = 0; at < text.size(); ++count) at += std::size_t(characterAt(text, at).bytes);
  // Broken bytes have to count the same in both ways of going through a text.
  EXPECT_EQ(count, characterCount(text));

  std::vector<std::size_t> forward{0}, back{text.size()};
  while (forward.back() < text.size()) forward.push_back(nextStop(text, forward.back()));
  while (back.back() > 0) back.push_back(previousStop(text, back.back()));
  std::reverse(back.begin(), back.end());
  // The accent stays with its "e" (5 to 8), the family is one stop of 18 bytes (8 to 26), and each
  // flag takes 8. The two bytes of the unfinished character at the end are a stop each.
  EXPECT_EQ(forward, (std::vector<std::size_t>{0, 1, 2, 5, 8, 26, 34, 42, 43, 44}));
  EXPECT_EQ(back, forward);
}

// Cases of the Unicode standard; "|" stands where a text may be divided.
TEST(Characters, followTheStandard) {
  // Takes the bars out, asks for the divisions of what is left and puts bars where they were
  // found, so one string is both the input and the expected result.
  const auto divided = [](std::string_view shown, Division division) {
    std::u32string text;
    for (std::size_t at = 0; at < shown.size();) {
      const Character character = characterAt(shown, at);
      if (character.code != U'|') text += character.code;
      at += std::size_t(character.bytes);
    }
    const std::vector<std::uint8_t> divisions = divisionsOf(text);
    std::string found;
    std::size_t i = 0;
    for (std::size_t at = 0; at < shown.size();) {
      const Character character = characterAt(shown, at);
      if (character.code != U'|') {
        // divisions[i] speaks of the place before character i, and `i` doesn't count the bars. The
        // place before the first character is left out, as the cases don't mark it.
        if (i > 0 && (divisions[i] & division)) found += '|';
        found += shown.substr(at, std::size_t(character.bytes));
        ++i;
      }
      at += std::size_t(character.bytes);
    }
    return found;
  };
  for (const char* carets :
       {"\r\n|a|\n|\u0308", "a\u0308", "ᄀᄀ", "각|ᄀ", "각ᆨ|ᄀ", "🇦🇧|🇨|b", "a|🇦🇧|🇨|b", "a|🇦🇧\u200D|🇨|b",
        "a|🇦\u200D|🇧🇨|b", "a|🇦🇧|🇨🇩|b", "a\u200D", "a\u0308|b", "👶🏿|👶", "a🏿|👶", "a🏿|👶\u200D🛑",
        "👶🏿\u0308\u200D👶🏿", "🛑\u200D🛑", "a\u200D|🛑"}) {
    EXPECT_EQ(divided(carets, CaretStop), carets);
  }
  for (const char* lines :
       {"봤|어. |A", "に|「バ|(ba)」|や|「ス", "る|「UK|ポ|ン|ド」）、|エ", "は、|「=rand()」|と", "例：|「あ\u3000|い",
        "典|『ウィ|キ", "で|『英|語", "（ザ・|ク|イッ|ク・|ブ", "(印|本)", "ク|(ab |cd)」|も", "ク」、|ク", "dog\" |を",
        "90\" |と", "ス・|ジャ|ン", "メー|ショ|ン・|マー|ク", "ショ|ン・|マ", "しょ|う。。。", "き、!!、!!!|と"}) {
    EXPECT_EQ(divided(lines, LineEnd), lines);
  }
}

}  // namespace
}  // namespace kx
