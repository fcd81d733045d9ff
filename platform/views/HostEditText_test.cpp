/*
 * Drives an edit field on a simulated phone and checks its text, its caret, what is painted and
 * what its handlers hear. Touches and typed text go in through `phone`, keys and unfinished input
 * through `keyboard()`, which needs a field that has the focus. The shared field begins at
 * (10,100) and is 102 wide, so a row holds five characters of 20 points and leaves 2 for the
 * caret. Calls gather in `log`, and `heard()` empties it, so an expectation covers just what came
 * since the last one.
 */
#include "platform/views/HostEditText.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/simulated/TestHost.h"
#include "platform/views/HostDialog.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// Characters are 20 points wide and lines 24 high.
class EditTexts : public testing::Test {
 protected:
  EditTexts() { field.left(10).top(100).width(102).font(20); }
  // An error that the phone has gathered fails the test that caused it, whatever else that test
  // looked at.
  ~EditTexts() override { EXPECT_THAT(phone.errors, IsEmpty()); }

  TextTarget& keyboard() { return *page.window().typing(); }
  // The keys arrive one after another with no turn between them; the phone has its turn once,
  // after the last.
  void press(std::initializer_list<EditKey> keys, bool selecting = false) {
    for (const EditKey key : keys) keyboard().press(key, selecting);
    phone.turn();
  }
  void said(std::string what) { log.push_back(std::move(what)); }
  std::vector<std::string> heard() { return std::exchange(log, {}); }
  // The caret is known in the painting by its size and colour alone.
  bool showsCaret() const { return phone.painting().find("2x24 (47,107,255)") != std::string::npos; }

  TestHost phone;
  PageHost& page = phone.openEmpty();
  HostEditText& field = page.window().add<HostEditText>();
  std::vector<std::string> log;
  Lifetime life;
};

// The text stands in three rows whose tops are at 100, 124 and 148. A tap at x 34 is 24 into the
// row, nearest to the edge at 20, so the caret goes behind the first character. The place behind
// the fifth is both the end of row one and the start of row two: the text comes out the same, and
// only the caret's rectangle tells which row was meant.
TEST_F(EditTexts, aTapPutsTheCaretToTheNearestPlace) {
  field.text("一二三四五六七八\n九");
  const struct {
    Point at;
    const char* becomes;
  } cases[] = {
      {{12, 105}, "|一二三四五六七八\n九"},  {{34, 105}, "一|二三四五六七八\n九"},
      {{108, 105}, "一二三四五|六七八\n九"}, {{12, 130}, "一二三四五|六七八\n九"},
      {{100, 130}, "一二三四五六七八|\n九"}, {{100, 165}, "一二三四五六七八\n九|"},
  };
  for (const auto& each : cases) {
    phone.tap(each.at);
    const Rect caret = keyboard().caretInWindow();
    // The tolerance is wide because a tap may lie far behind the end of a short row: the last one
    // is at 100, while its row ends at 30.
    EXPECT_NEAR(caret.x, each.at.x, 80) << each.becomes;
    EXPECT_LE(caret.y, each.at.y) << each.becomes;
    EXPECT_GE(caret.bottom(), std::min(each.at.y, 172.)) << each.becomes;
    // The typed bar marks the caret's place in the text; Backspace takes it out again, so the next
    // case finds the same text.
    phone.type("|");
    EXPECT_EQ(field.text(), each.becomes);
    press({EditKey::Backspace});
  }
}

// The rows hold five, two, one and four characters, and the caret starts behind the last one, 80
// points in. Going up through the shorter rows keeps that distance, so the third Up lands behind
// the fourth character. LineEnd on the first row must stay there, although the same place in the
// text also begins the second row.
TEST_F(EditTexts, keysGoFromLineToLine) {
  using enum EditKey;
  field.text("一二三四五六七\n八\n九十一二");
  field.showKeyboard();
  phone.turn();
  const struct {
    std::vector<EditKey> keys;
    const char* becomes;
  } cases[] = {
      {{Up}, "一二三四五六七\n八|\n九十一二"},
      {{Up, Up, Up}, "一二三四|五六七\n八\n九十一二"},  // back to where it came from
      {{Up, Up, Up, Up}, "|一二三四五六七\n八\n九十一二"},
      {{LineStart}, "一二三四五六七\n八\n|九十一二"},
      {{Up, Up, Up, LineEnd, LineEnd}, "一二三四五|六七\n八\n九十一二"},
      {{Up, Up, Up, LineEnd, LineStart}, "|一二三四五六七\n八\n九十一二"},
      {{Up, Up, LineStart, LineEnd}, "一二三四五六七|\n八\n九十一二"},
      {{Up, Down, Down}, "一二三四五六七\n八\n九十一二|"},
  };
  for (const auto& each : cases) {
    for (const EditKey key : each.keys) keyboard().press(key);
    phone.type("|");
    EXPECT_EQ(field.text(), each.becomes);
    // Select all and Right bring the caret to the end of the text, where each case has to begin.
    press({Backspace, SelectAll, Right});
  }
}

TEST_F(EditTexts, whatAnInputMethodHoldsCountsOnlyOnceItIsTyped) {
  field.text("我很累").maxLength(5);
  field.onChange(life, [this](const std::string& text) { said(text); });
  field.showKeyboard();
  // Left while selecting takes in the last character, so the composed text stands in its place on
  // the screen, but not yet in `text()`.
  press({EditKey::Left}, true);
  keyboard().compose("kai xin", 7);
  phone.turn();
  // Latin letters are 10 wide: the whole would need 40 + 70 = 110 points of 102, so the second
  // word goes to the next row and only the first is looked for here.
  EXPECT_TRUE(phone.shows("我很kai"));
  EXPECT_FALSE(phone.shows("累"));
  EXPECT_EQ(field.text(), "我很累");
  keyboard().compose("", 0);  // given up
  phone.turn();
  EXPECT_TRUE(phone.shows("我很累"));
  EXPECT_THAT(heard(), IsEmpty());

  keyboard().compose("kai xin", 3);
  EXPECT_EQ(keyboard().caretInWindow(), (Rect{10 + 40 + 30, 100, 2, 24}));
  // Two characters stay and four are typed, one more than the limit of five; the last is dropped
  // and the change is heard once.
  phone.type("开心极了");
  EXPECT_THAT(heard(), ElementsAre("我很开心极"));
  EXPECT_FALSE(phone.shows("kai"));
}

TEST_F(EditTexts, growsWithItsLinesAndThenScrollsWithTheCaret) {
  field.minHeight(40).maxHeight(80).placeholder("说点什么");
  phone.turn();
  EXPECT_EQ(field.size().height, 40);
  EXPECT_TRUE(phone.shows("说点什么"));
  phone.tap(field);
  // Each round adds a row of 24: 24 is raised to the least height of 40, 48 and 72 stand as they
  // are, 96 and 120 are held at 80.
  const double heights[] = {40, 48, 72, 80, 80};
  for (const double height : heights) {
    phone.type("一二三四五");
    EXPECT_EQ(field.size().height, height);
    const Rect caret = keyboard().caretInWindow();
    EXPECT_GE(caret.y, 100);
    EXPECT_LE(caret.bottom(), 100 + height);
  }
  EXPECT_FALSE(phone.shows("说点什么"));
  // Five rows are 120 high in a field of 80, so the text is moved up by 40 and its first row would
  // be at 60, above the field.
  EXPECT_THAT(phone.painting(), Not(HasSubstr("text 10,60"))) << "the first line has left";

  const double lastLine = keyboard().caretInWindow().y;
  phone.drag({50, 120}, {50, 150});
  EXPECT_EQ(keyboard().caretInWindow().y, lastLine + 30);
  // Of the 40 points hidden above, 30 are used up by the first drag, so this one can move the text
  // by 10 more at most.
  phone.drag({50, 120}, {50, 300});
  EXPECT_EQ(keyboard().caretInWindow().y, lastLine + 40) << "no further than its start";
  field.text("短");
  phone.turn();
  EXPECT_EQ(field.size().height, 40);
  EXPECT_EQ(keyboard().caretInWindow().y, 108) << "in the middle of a single line's box";
}

TEST_F(EditTexts, aSingleLineRunsOnUnderItsCaret) {
  field.singleLine().text("一二三四五六七八九十");
  phone.turn();
  // Four characters and the ellipsis take 90 points; a fifth would make it 110.
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"一二三四…"});
  field.showKeyboard();
  phone.turn();
  EXPECT_EQ(field.size().height, 24);
  EXPECT_EQ(keyboard().caretInWindow().right(), 10 + 102);
  press({EditKey::LineStart});
  EXPECT_EQ(keyboard().caretInWindow().x, 10);
  // Six characters and the caret need 122 points, 20 more than there are, so the text moves just
  // far enough to keep the caret at the right edge.
  press({EditKey::Right, EditKey::Right, EditKey::Right, EditKey::Right, EditKey::Right, EditKey::Right});
  EXPECT_EQ(keyboard().caretInWindow().right(), 10 + 102);
  field.hideKeyboard();
  phone.turn();
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"一二三四…"});
}

TEST_F(EditTexts, aFingerSelectsAlongTheLine) {
  field.text("一二三四五六七八");
  phone.drag({10, 110}, {70, 110});
  EXPECT_FALSE(field.isFocused()) << "a drag is no tap";
  phone.tap(field);
  // The finger starts behind the first character of row one and ends behind the second of row two,
  // which selects the six between.
  phone.drag({32, 110}, {52, 128});
  EXPECT_EQ(keyboard().selection(), "二三四五六七");
  EXPECT_FALSE(showsCaret());
  phone.type("2");
  EXPECT_EQ(field.text(), "一2八");
  EXPECT_TRUE(showsCaret());
}

TEST_F(EditTexts, theCaretBlinksOnlyWhileSomebodyMayWrite) {
  field.text("你好");
  phone.turn();
  EXPECT_FALSE(showsCaret());
  field.showKeyboard();
  phone.advance(0.4);
  EXPECT_TRUE(showsCaret());
  phone.advance(0.2);
  EXPECT_FALSE(showsCaret());
  phone.type("吗");
  EXPECT_TRUE(showsCaret());
  field.editable(false);
  phone.tap(field);
  EXPECT_FALSE(field.isFocused());
  // A blinking caret keeps the loop busy; with the focus gone nothing may be left waiting in it.
  EXPECT_TRUE(phone.host.loop.idle());
}

TEST_F(EditTexts, everyChangeIsHeardOnce) {
  field.onChange(life, [this](const std::string& text) { said("now " + text); });
  field.onReturn(life, [this] { said(field.isFocused() ? "return" : "return, closed"); });
  field.onFocus(life, [this](bool focused) { said(focused ? "focus" : "no focus"); });
  // The same text again is no change, but a limit that cuts the text is one.
  field.text("一二三").text("一二三").maxLength(2);
  EXPECT_THAT(heard(), ElementsAre("now 一二三", "now 一二"));
  field.showKeyboard();
  field.showKeyboard();
  // The field is full with two characters, so this is dropped unheard. The second Delete below
  // finds nothing behind the caret and is silent too.
  phone.type("三");
  press({EditKey::Left, EditKey::Delete, EditKey::Delete, EditKey::Return});
  EXPECT_THAT(heard(), ElementsAre("focus", "now 一", "now 一\n"));
  field.returnKey(ReturnKey::Send);
  press({EditKey::Return});
  HostDialog above(page);
  above.cancelable(false).unasked().show();
  phone.turn();
  press({EditKey::Return});  // it only tells something
  above.content().add<HostView>().onTap([] {});
  press({EditKey::Return});  // a question: says nothing
  above.dismiss();
  field.returnKey(ReturnKey::Done);
  press({EditKey::Return});
  EXPECT_THAT(heard(), ElementsAre("return", "return", "no focus", "return, closed"));
  EXPECT_EQ(field.text(), "一\n");
  field.showKeyboard();
  field.removeFromParent();
  EXPECT_THAT(heard(), ElementsAre("focus", "no focus"));
}

// A handler may let go of its own field while the field is still in the call that led to it. That
// call must get to its end without touching what is gone.
TEST_F(EditTexts, mayEndInTheirOwnHandlers) {
  const struct {
    const char* name;
    std::function<void(HostEditText&, std::function<void()>)> listen;
    std::function<void()> act;
  } cases[] = {
      {"change", [&](HostEditText& own, auto end) { own.onChange(life, [end](const std::string&) { end(); }); },
       [&] { phone.type("a"); }},
      {"return", [&](HostEditText& own, auto end) { own.returnKey(ReturnKey::Done).onReturn(life, end); },
       [&] { press({EditKey::Return}); }},
      {"no focus",
       [&](HostEditText& own, auto end) {
         own.onFocus(life, [end](bool focused) {
           // Gaining the focus is heard as well, and must not end the field before the tap
           // elsewhere takes the focus away.
           if (!focused) end();
         });
       },
       [&] { phone.tap(field); }},
  };
  for (const auto& each : cases) {
    Owned<HostEditText> own = page.window().add<HostEditText>().size(100, 40);
    each.listen(*own, [&] {
      said(each.name);
      own.reset();
    });
    own->showKeyboard();
    phone.turn();
    each.act();
    EXPECT_THAT(heard(), ElementsAre(each.name));
    EXPECT_FALSE(own);
    page.window().dropFocus();
  }
}

}  // namespace
}  // namespace kx
