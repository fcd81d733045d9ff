/*
 * Plays the user of a PhoneWindow: synthetic Qt events go straight to the window, and the tests
 * then look at the views, the services and the stored preferences behind it. Each test gets a
 * phone, a shown window and one open page of its own. Views are changed inside a turn of the
 * phone's clock, while mouse and key events are sent outside of one, unless their delay is the
 * point. Events arrive synchronously, but painting, animations and stored places need the event
 * loop, so a wait stands before what depends on them. Tests about a later start give the stored
 * preferences to a second phone.
 */
#include "desktop/PhoneWindow.h"

#include <gtest/gtest.h>

#include <QAbstractButton>
#include <QApplication>
#include <QDir>
#include <QFile>
#include <QFileDialog>
#include <QInputMethodEvent>
#include <QLabel>
#include <QMenu>
#include <QMouseEvent>
#include <QPointer>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QThread>
#include <algorithm>
#include <string>
#include <vector>

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneGlass.h"
#include "desktop/QtTest.h"
#include "platform/PageHost.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {
namespace {

// The order of the members matters: the window holds a reference to the phone, so it is made after
// it and destroyed before it. The page is opened last, when the window is already there to show
// it.
struct PhoneWindowTest : testing::Test {
  DesktopPhone phone{{}};
  PhoneWindow window{phone};
  PageHost& page = phone.host.openPage({});

  void SetUp() override {
    // A minute that ends in the middle of a test would repaint the clock, and the test that counts
    // frames would find one too many.
    phone.host.setUnixTime(0);  // the clock on the screen has a whole minute left
    window.show();
  }
  // Runs the task as a turn of the phone. Text that is sent to the window from inside it reaches
  // its field only after the task has returned.
  void change(const Task& change) { phone.clock.act(change); }
  // Until nothing is left to paint.
  void settle() {
    // The condition never comes true, so this takes its full 100 ms each time while the event loop
    // runs.
    waitFor([] { return false; }, 100);
  }

  void mouse(QEvent::Type type, QPointF at) {
    // Qt names the button that has changed apart from those still down: a press has the left one
    // in both, a move only among those down, a release only as the changed one. Each move is
    // therefore a drag.
    const bool pressed = type != QEvent::MouseButtonRelease;
    QMouseEvent event(type, at, window.mapToGlobal(at), type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                      pressed ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
    QApplication::sendEvent(&window, &event);
  }
  void click(QPointF at) {
    mouse(QEvent::MouseButtonPress, at);
    mouse(QEvent::MouseButtonRelease, at);
  }
  // A press alone, without a release and with the time 0. Tests that need a release or a time
  // build the event themselves.
  void key(int key, Qt::KeyboardModifiers modifiers = {}, const QString& text = {}) {
    QKeyEvent event(QEvent::KeyPress, key, modifiers, text);
    QApplication::sendEvent(&window, &event);
  }
  // While a finger rests on a key, the computer repeats it. Qt tells that of every second press, as it seems.
  void hold(int key, Qt::KeyboardModifiers modifiers = {}) {
    this->key(key, modifiers);
    for (int times = 1; times < 15; ++times) {
      // Both events of a repeat have the same time. For times = 2 that is 1080, and neither is
      // marked as a repeat: only the equal times tell it from a new press. The last event is a
      // press at 1560, so the key is never really let go.
      for (const QEvent::Type type : {QEvent::KeyRelease, QEvent::KeyPress}) {
        QKeyEvent event(type, key, modifiers, {}, times % 2);
        event.setTimestamp(1000 + 40 * times);
        QApplication::sendEvent(&window, &event);
      }
    }
    settle();
  }
  void choose(const QString& title) { choose(window, title); }
  // The menu must open without blocking, or the lines after the key would not run. A title that no
  // entry has is passed over silently, so what the test expects next has to notice it.
  void choose(PhoneWindow& window, const QString& title) {
    QKeyEvent event(QEvent::KeyPress, Qt::Key_F1, {});
    QApplication::sendEvent(&window, &event);
    QMenu* menu = window.findChild<QMenu*>();
    for (QAction* entry : menu->actions()) {
      if (entry->text() == title) entry->trigger();
    }
    menu->close();
    settle();
  }
  // On the phone itself, above all pages.
  bool isSaid(std::string_view text) { return isSaidIn(phone.screen.glass().page.window(), text); }
  // Searches the whole tree below the view and is content with a part of a label's text. It
  // doesn't ask whether the label can be seen.
  static bool isSaidIn(const HostView& view, std::string_view text) {
    const auto* label = dynamic_cast<const HostLabel*>(&view);
    return (label && label->shownText().find(text) != std::string::npos) ||
           std::ranges::any_of(view.children(), [text](const auto& child) { return isSaidIn(*child, text); });
  }
  // The first text is still being composed and only shown at the caret; the second is final and
  // goes into the field. Either may be empty.
  void inputMethod(const QString& unfinished, const QString& chosen) {
    QInputMethodEvent event(unfinished, {});
    event.setCommitString(chosen);
    QApplication::sendEvent(&window, &event);
  }
};

TEST_F(PhoneWindowTest, aClickReachesTheViewUnderIt) {
  int taps = 0;
  change([&] { page.window().add<HostView>().placeAt({100, 200, 50, 40}).onTap([&] { ++taps; }); });
  // The view begins at x = 100, so one point to the left misses it and one to the right hits it.
  // The window has the phone's own size here, and its points are the phone's.
  click({99, 220});
  EXPECT_EQ(taps, 0);
  click({101, 220});
  EXPECT_EQ(taps, 1);
}

// Such as a microphone that is open while somebody presses a button.
TEST_F(PhoneWindowTest, whatAFingerHoldsIsLetGoWhenTheWindowNoLongerHearsOfIt) {
  bool isHeld = false;
  int taps = 0;
  HostView& button = page.window().add<HostView>().placeAt({100, 200, 50, 40});
  button.onTouch([&](const Touch& touch) {
    // Whatever ends a touch, lifted or cancelled, lets go; moves change nothing.
    if (touch.phase != Touch::Move) isHeld = touch.phase == Touch::Begin;
  });
  button.onTap([&] { ++taps; });
  const struct {
    const char* name;
    std::function<void()> happens;
  } cases[] = {
      {"its menu opens", [&] { key(Qt::Key_F1); }},
      {"it is minimized", [&] { window.showMinimized(); }},
      {"another window comes",
       [&] {
         QEvent left(QEvent::WindowDeactivate);
         QApplication::sendEvent(&window, &left);
       }},
  };
  for (const auto& [name, happens] : cases) {
    mouse(QEvent::MouseButtonPress, {110, 220});
    EXPECT_TRUE(isHeld) << name;
    happens();
    EXPECT_FALSE(isHeld) << name;
    // The rest of the dropped touch still arrives, and inside the button. It must not be taken for
    // a tap.
    mouse(QEvent::MouseMove, {111, 220});
    mouse(QEvent::MouseButtonRelease, {111, 220});
    EXPECT_EQ(taps, 0) << name;
    // Only the first case leaves a menu and only the second a minimized window, but each case has
    // to start from an open window without a menu.
    if (QMenu* menu = window.findChild<QMenu*>()) menu->close();
    window.showNormal();
    settle();
  }
  // Dropping a touch must not make the window deaf to the next one.
  click({110, 220});
  EXPECT_EQ(taps, 1);
}

TEST_F(PhoneWindowTest, theWheelMovesTowardsTheEnd) {
  HostScrollView* scroll = nullptr;
  change([&] {
    scroll = &page.window().add<HostScrollView>().fill();
    scroll->add<HostView>().size(100, 5000);
  });
  const QPointF at(50, 300);
  const auto turn = [&](int notches) {
    // Qt counts 120 for one notch of a usual wheel, and less than zero when it is turned towards
    // the user, which moves the page down.
    QWheelEvent event(at, window.mapToGlobal(at), {}, {0, 120 * notches}, Qt::NoButton, Qt::NoModifier,
                      Qt::NoScrollPhase, false);
    QApplication::sendEvent(&window, &event);
    settle();
  };
  turn(-2);
  const double down = scroll->offset();
  EXPECT_GT(down, 50);
  turn(1);
  EXPECT_LT(scroll->offset(), down);
}

TEST_F(PhoneWindowTest, typesWithKeysAndInputMethods) {
  HostEditText* field = nullptr;
  std::vector<double> keyboard;
  change([&] {
    field = &page.window().add<HostEditText>().placeAt({20, 100, 300, 40});
    page.window().onKeyboard(page.life(), page.window(),
                             [&](PageWindow::Keyboard now) { keyboard.push_back(now.height); });
  });
  // Without a focused field the input method has to stay off, or it would swallow keys that are
  // meant for the phone.
  EXPECT_FALSE(window.inputMethodQuery(Qt::ImEnabled).toBool());
  click({40, 120});
  ASSERT_TRUE(field->isFocused());
  EXPECT_TRUE(window.inputMethodQuery(Qt::ImEnabled).toBool());
  ASSERT_TRUE(waitFor([&] { return !keyboard.empty(); }));
  // Exactly one call, with height 0: pages hear that somebody writes, but needn't make room for
  // keys on the screen.
  EXPECT_EQ(keyboard, std::vector<double>{0}) << "it takes no room of the screen";

  key(Qt::Key_A, {}, "a");
  const double caret = window.inputMethodQuery(Qt::ImCursorRectangle).toRectF().x();
  inputMethod("ni'hao", "");
  EXPECT_EQ(field->text(), "a") << "not chosen yet";
  inputMethod("", "你好");
  EXPECT_EQ(field->text(), "a你好");
  EXPECT_GT(window.inputMethodQuery(Qt::ImCursorRectangle).toRectF().x(), caret) << "choices follow the caret";
  // One press takes a whole character, though this one has three bytes in UTF-8.
  key(Qt::Key_Backspace);
  EXPECT_EQ(field->text(), "a你");

  // No key code helps here, so the text of the event has to be taken. In a QString this one
  // character is two units, and the next Backspace must take both.
  key(Qt::Key_unknown, {}, "😀");  // from a remote desktop
  EXPECT_EQ(field->text(), "a你😀");
  key(Qt::Key_Backspace);

  key(Qt::Key_A, Qt::ControlModifier);
  key(Qt::Key_X, Qt::ControlModifier);
  EXPECT_EQ(field->text(), "");
  key(Qt::Key_V, Qt::ControlModifier);
  key(Qt::Key_V, Qt::ControlModifier);
  EXPECT_EQ(field->text(), "a你a你");

  inputMethod("", " one two three");
  // The word goes, but the space before it stays.
  key(Qt::Key_Backspace, Qt::ControlModifier);
  EXPECT_EQ(field->text(), "a你a你 one two ");
  key(Qt::Key_Home, Qt::ControlModifier);
  // A word also ends where the script changes: from "a你a你" only the first "a" is taken.
  key(Qt::Key_Delete, Qt::ControlModifier);
  EXPECT_EQ(field->text(), "你a你 one two ");
  // The caret is at the start, so this selects the first 你. A selection goes before words:
  // Ctrl+Backspace then deletes just that.
  key(Qt::Key_Right, Qt::ShiftModifier);
  key(Qt::Key_Backspace, Qt::ControlModifier);
  EXPECT_EQ(field->text(), "a你 one two ") << "only what is selected";
}

TEST_F(PhoneWindowTest, keepsWhatIsTypedUntilTheRunningTurnHasEnded) {
  HostEditText* field = nullptr;
  change([&] {
    field = &page.window().add<HostEditText>().placeAt({20, 100, 300, 40});
    field->showKeyboard();
  });
  change([&] {
    // Both ways of writing come while a turn is running. They have to wait, then arrive whole and
    // in the order in which they were typed.
    inputMethod("", "第一个字和后面的字");
    key(Qt::Key_A, {}, "and as many letters");
    EXPECT_EQ(field->text(), "");
  });
  settle();
  EXPECT_EQ(field->text(), "第一个字和后面的字and as many letters");
}

TEST_F(PhoneWindowTest, paintsOnlyWhatChanged) {
  int painted = 0;
  HostView* lamp = nullptr;
  change([&] {
    page.window().background(white());
    // It ends at y = 300 and the lamp begins at 400, so a change of the lamp gives no reason to
    // draw it again.
    page.window().add<HostCanvasView>().placeAt({0, 0, 375, 300}).onDraw([&](Painter&, Rect) { ++painted; });
    lamp = &page.window().add<HostView>().placeAt({50, 400, 20, 10});
  });
  waitFor([&] { return painted > 0; });  // a busy computer takes its time
  settle();
  EXPECT_EQ(painted, 1);

  QRegion changed;
  int frames = 0;
  // The window's own handler is kept and called from the new one; without it the new pixels would
  // not reach the window.
  const auto show = phone.screen.onPainted;
  phone.screen.onPainted = [&](const QRegion& pixels) {
    changed |= pixels;
    ++frames;
    show(pixels);
  };
  settle();
  EXPECT_EQ(frames, 0) << "a still page costs nothing";

  change([&] { lamp->background(black()); });
  waitFor([&] { return frames > 0; });
  settle();
  EXPECT_EQ(frames, 1);
  EXPECT_EQ(painted, 1);
  const int scale = int(phone.host.system.scale);
  // Views are placed in points, the region is in pixels. With a scale of 2 the lamp at (50, 400)
  // would be 40 by 20 pixels at (100, 800), and nothing around it may be included.
  EXPECT_EQ(changed, QRect(50 * scale, 400 * scale, 20 * scale, 10 * scale));
  const QImage shown = window.grab().toImage();
  EXPECT_EQ(shown.pixelColor(60 * scale, 405 * scale), QColor(Qt::black));
  EXPECT_EQ(shown.pixelColor(40 * scale, 405 * scale), QColor(Qt::white));
}

// Pages keep their width: the whole phone grows and shrinks with the window.
TEST_F(PhoneWindowTest, fitsThePhoneIntoAnyWindow) {
  // The width stays 375, and the height follows the shape of the window from 720 to 880. A window
  // of 300 by 360 is too low even for 720: the scale is 360 / 720 = 0.5, the phone 187.5 wide, and
  // half of the 112.5 left over, cut to 56, lies beside it. In 375 by 1000 the height stops at
  // 880, with 60 above and below.
  const struct {
    QSize window;
    Size phone;
    Rect place;
  } cases[] = {
      {{375, 812}, {375, 812}, {0, 0, 375, 812}},    {{300, 576}, {375, 720}, {0, 0, 300, 576}},
      {{300, 360}, {375, 720}, {56, 0, 187.5, 360}}, {{1200, 1440}, {375, 720}, {225, 0, 750, 1440}},
      {{375, 1000}, {375, 880}, {0, 60, 375, 880}},
  };
  int taps = 0;
  HostView& button = page.window().add<HostView>().placeAt({100, 200, 50, 40}).onTap([&] { ++taps; });
  for (const auto& each : cases) {
    const PhoneFit fit = fitPhone({double(each.window.width()), double(each.window.height())});
    EXPECT_EQ(fit.phone, each.phone) << each.window.width();
    EXPECT_EQ(fit.place, each.place) << each.window.width();
    window.resize(each.window);
    settle();
    // Asked only after the window has its new size, as the page may have been laid out anew.
    const Point at = button.frameInWindow().center();
    taps = 0;
    click({each.place.x + at.x * fit.scale, each.place.y + at.y * fit.scale});
    EXPECT_EQ(taps, 1) << each.window.width();
    // Ten points left of the button's edge, in the phone's measure: a wrong scale or offset would
    // show here.
    click({each.place.x + 90 * fit.scale, each.place.y + at.y * fit.scale});
    EXPECT_EQ(taps, 1) << each.window.width();
  }
}

// Its title bar and its dock can be reached, and no stripes stand beside the phone.
TEST(PhoneWindow, isNoLargerThanTheScreen) {
  const Size first{375, 812}, open{800, 1000};
  // If the room is too low, the phone first becomes as squat as it can, 375 by 720, and only then
  // smaller: a height of 640 gives 375 * 640 / 720 = 333 for the width. A phone with a screen of
  // its own keeps its shape: 800 * 728 / 1000 = 582.
  const struct {
    const char* name;
    Size wanted, room, size;
    std::optional<Size> own;
  } cases[] = {
      {"a large screen", first, {1920, 1040}, first, {}},
      {"a usual one at 150 %", first, {1280, 640}, {333, 640}, {}},
      {"as wide as its user has made it", {600, 640}, {1280, 640}, {600, 640}, {}},
      {"it comes from a larger screen", {600, 1300}, {1366, 728}, {379, 728}, {}},
      {"a phone that folds", open, {1366, 728}, {582, 728}, open},
  };
  for (const auto& each : cases) EXPECT_EQ(fitWindow(each.wanted, each.room, each.own), each.size) << each.name;
}

TEST_F(PhoneWindowTest, becomesAnotherPhoneWhileAPageIsOpen) {
  int taps = 0;
  // It hangs on the lower right corner, so it moves with each screen, and a page that kept its old
  // layout would miss the click.
  HostView& button = page.window().add<HostView>().size(50, 40).right(20).bottom(30).onTap([&] { ++taps; });
  const struct {
    const char* phone;
    Size screen;
  } phones[] = {{"折叠屏手机，展开", {800, 1000}}, {"小屏手机", {375, 667}}, {"折叠屏手机，合上", {375, 812}}};
  for (const auto& [title, screen] : phones) {
    choose(title);
    EXPECT_EQ(page.window().size(), screen) << title;
    const PhoneFit fit = fitPhone({double(window.width()), double(window.height())}, screen);
    EXPECT_GT(fit.scale, 0.4) << title;
    const Point at = button.frameInWindow().center();
    taps = 0;
    click({fit.place.x + at.x * fit.scale, fit.place.y + at.y * fit.scale});
    EXPECT_EQ(taps, 1) << title;
  }
  // The same entry switches to and fro, so the phone ends as light as it began.
  for (const bool dark : {true, false}) {
    choose("深色外观");
    EXPECT_EQ(phone.host.system.dark, dark);
  }
}

TEST_F(PhoneWindowTest, keysMoveBetweenFieldsAndTakeBack) {
  std::vector<HostEditText*> fields;
  change([&] {
    for (const double top : {100., 200., 300.})
      fields.push_back(&page.window().add<HostEditText>().singleLine().placeAt({20, top, 300, 40}));
    page.window().add<HostView>().placeAt({0, 290, 375, 60}).swallow();  // a finger can't reach the last one
  });
  // Gives the field's index, or 3 if none has the focus.
  const auto focused = [&] {
    const auto found = std::ranges::find_if(fields, &HostEditText::isFocused);
    return found - fields.begin();
  };
  // Tab goes to the first field when none is focused. From the second it returns to the first, as
  // the third lies under the view that swallows touches; Shift+Tab wraps the other way.
  for (const auto& [pressed, expected] : {std::pair{Qt::Key_Tab, 0},
                                          {Qt::Key_Tab, 1},
                                          {Qt::Key_Tab, 0},
                                          {Qt::Key_Backtab, 1},
                                          {Qt::Key_Up, 0},
                                          {Qt::Key_Down, 1}}) {
    key(pressed);
    EXPECT_EQ(focused(), expected);
  }
  key(Qt::Key_A, {}, "a");
  key(Qt::Key_Z, Qt::ControlModifier);
  EXPECT_EQ(fields[1]->text(), "");
  key(Qt::Key_Z, Qt::ControlModifier | Qt::ShiftModifier);
  EXPECT_EQ(fields[1]->text(), "a");
}

TEST_F(PhoneWindowTest, saysWhatTheEyeWouldMiss) {
  // A known start, so that one step of 0.1 gives the 60 % expected below.
  phone.host.volume.set(0.5);
  choose("音量+");
  EXPECT_TRUE(isSaid("音量 60%"));
  choose("音量-");
  EXPECT_TRUE(isSaid("音量 50%"));
  choose("深色外观");
  EXPECT_TRUE(isSaid("大厅和房间的外观不变"));
  choose("深色外观");
  choose("电话打进来");
  // The note about the volume takes the place of the one about the call, so the call must also be
  // told somewhere that lasts.
  choose("音量-");
  EXPECT_TRUE(isSaid("通话中")) << "also when its note has gone";
  choose("挂断电话");
  EXPECT_FALSE(isSaid("通话中"));
  const auto engine = phone.host.makeLiveEngine("wolf");
  change([&] { engine->openPreview(); });
  EXPECT_TRUE(isSaid("摄像头马上打开"));
}

TEST_F(PhoneWindowTest, escapeGoesBackWhileOneWrites) {
  phone.host.openPage({});
  change([&] {
    HostEditText& field = phone.host.navigator.top()->window().add<HostEditText>().placeAt({20, 100, 300, 40});
    field.showKeyboard();
  });
  settle();
  ASSERT_TRUE(phone.screen.typing());
  // It has the same time as the Escape that follows. The window must compare the key as well, or
  // it would take Escape for a repeat and not go back.
  QKeyEvent lifted(QEvent::KeyRelease, Qt::Key_A, {});  // at the same moment
  QApplication::sendEvent(&window, &lifted);
  key(Qt::Key_Escape);
  settle();
  EXPECT_EQ(phone.host.navigator.top(), &page);
}

TEST_F(PhoneWindowTest, theKeyThatClosesItTakesBackAWordWhileOneWrites) {
  HostEditText* field = nullptr;
  change([&] {
    field = &page.window().add<HostEditText>().placeAt({20, 100, 300, 40});
    field->text("one two three");
    field->showKeyboard();
  });
  key(Qt::Key_W, Qt::ControlModifier);
  EXPECT_EQ(field->text(), "one two ");
  // Fifteen presses for the two words that are left: those on the empty field must not close the
  // window.
  hold(Qt::Key_W, Qt::ControlModifier);
  // The last of these comes about 1300 ms after the hold and still doesn't close the window, while
  // 1100 ms of quiet below are enough. So the time counts from the last press, even from one that
  // found no word.
  for (int tooMany = 0; tooMany < 3; ++tooMany) {
    waitFor([] { return false; }, 400);
    key(Qt::Key_W, Qt::ControlModifier);
  }
  EXPECT_EQ(field->text(), "");
  EXPECT_TRUE(window.isVisible());
  waitFor([] { return false; }, 1100);
  key(Qt::Key_W, Qt::ControlModifier);
  EXPECT_FALSE(window.isVisible());
}

TEST_F(PhoneWindowTest, closesWithItsLastPageAndByKeys) {
  key(Qt::Key_W, Qt::ControlModifier);
  EXPECT_FALSE(window.isVisible());
  window.show();
  key(Qt::Key_Escape);
  // Ctrl+W closes at once, but Escape first takes the page away, and the window follows a little
  // later.
  EXPECT_TRUE(waitFor([&] { return !window.isVisible(); }, 1000));
}

TEST_F(PhoneWindowTest, aCallHasTheMicrophoneUntilItEnds) {
  std::vector<std::string> posted;
  phone.host.events.onPost = [&](std::string_view name, const Value&) { posted.emplace_back(name); };
  choose("电话打进来");
  EXPECT_TRUE(phone.host.wolf.mediaBusy(true));
  EXPECT_EQ(phone.speaker.loudness, 0) << "nothing else is heard";
  bool isRecorded = false;
  const auto record = [&] {
    phone.host.nimbus.pickVoice(phone.host.life(), [&isRecorded](const Value&) { isRecorded = true; });
    waitFor([&] { return isRecorded; }, 300);
  };
  record();
  EXPECT_FALSE(isRecorded);
  choose("挂断电话");
  EXPECT_EQ(phone.speaker.loudness, phone.host.volume.get());
  EXPECT_FALSE(phone.host.wolf.mediaBusy(true));
  record();
  EXPECT_TRUE(isRecorded);
  // One of each: neither the volume nor a recording that was refused may post again.
  EXPECT_EQ(posted, (std::vector<std::string>{"wolf_game_media_pause", "wolf_game_media_resume"}));
  // The handler writes into a local vector, which is gone before the window and the phone are
  // destroyed.
  phone.host.events.onPost = nullptr;
}

// Nothing moves, and the next thing to do is due long after the minute's end.
TEST_F(PhoneWindowTest, keepsTimeOnAQuietPage) {
  std::string next;
  change([&] {
    // The next minute's text is read from the phone itself, as it depends on the time zone. Then
    // the clock goes back to one second before it.
    phone.host.setUnixTime(120);
    next = phone.host.localDate("%H:%M");
    phone.host.setUnixTime(119);
    phone.host.loop.after(30, page.life(), [] {});
  });
  EXPECT_TRUE(waitFor([&] { return isSaid(next); }));
}

TEST_F(PhoneWindowTest, theDayGoesOnWhileTheComputerSleeps) {
  constexpr double Night = 8 * 3600, Minute = 60;
  double counted = 0;
  HostTimer seconds(phone.host.loop, 1);
  seconds.start([&] { counted = phone.host.unixTime(); });
  // The sum of all sleep grows by one night and then stays. The second run sees the same sum and
  // must not add the night again.
  phone.clock.secondsAsleep = [before = phone.clock.secondsAsleep()] { return before + Night; };
  for (int twice = 0; twice < 2; ++twice) {
    phone.clock.run();
    EXPECT_NEAR(phone.host.unixTime(), Night, Minute);
    EXPECT_NEAR(counted, Night, Minute) << "who counts seconds notices before any news come in";
  }
}

// As after Ctrl+Z in its terminal: answers wait in its sockets, and nobody takes the others for gone.
TEST_F(PhoneWindowTest, aProgramThatStoodStillHasSlept) {
  constexpr double Patience = 2, Still = 2.5;
  const auto standStill = [] { QThread::msleep(int(Still * 1000)); };
  HostTimer moments(phone.host.loop, 0.1);
  // Something is due every 0.1 s, so the loop has no reason of its own to rest for 2.5 s.
  moments.start({});
  for (const bool inATurn : {false, true}) {
    bool gaveUp = false;
    change([&] { phone.host.loop.after(Patience, page.life(), [&] { gaveUp = true; }); });
    const double before = phone.host.unixTime();
    // The halt comes once between two turns and once within one; both have to count as sleep.
    inATurn ? phone.host.loop.post(page.life(), standStill) : standStill();
    phone.clock.run();
    EXPECT_FALSE(gaveUp) << inATurn;
    // Once more, as the time that was stood still must not reach the timers a run later either.
    phone.clock.run();
    EXPECT_FALSE(gaveUp) << inATurn;
    EXPECT_NEAR(phone.host.unixTime(), before + Still, 0.5) << inATurn;
    // The 2 s are only put off: once the program runs again, they pass as usual.
    EXPECT_TRUE(waitFor([&] { return gaveUp; }));
  }
}

// Whatever it is called, it must be a picture.
TEST_F(PhoneWindowTest, theAlbumGivesPicturesAlone) {
  const QTemporaryDir folder;
  const QString broken = folder.filePath("broken.png"), sunset = folder.filePath("sunset.png");
  QFile file(broken);
  ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write("no picture") > 0);
  file.close();
  ASSERT_TRUE(QImage(2, 2, QImage::Format_RGB32).save(sunset));
  std::vector<std::string> picked;
  bool isPainted = false;
  phone.screen.onPainted = [&](const QRegion&) { isPainted = true; };
  for (const QString& path : {sunset, broken}) {
    phone.host.camera.openAlbum(phone.host.life(), [&picked](const std::string& copy) { picked.push_back(copy); });
    // The dialog may delete itself when it closes. The pointer is then null, and deleting that
    // does nothing.
    QPointer<QFileDialog> dialog = window.findChild<QFileDialog*>();
    ASSERT_TRUE(dialog);
    // Only what is painted after the choice counts; opening the dialog may have painted too.
    isPainted = false;
    emit dialog->fileSelected(path);
    dialog->close();
    settle();
    delete dialog;
  }
  EXPECT_TRUE(isPainted && isSaid("这张图片打不开"));
  // A file that can't be read gives no answer at all, not an empty one.
  ASSERT_EQ(picked.size(), 1u);
  EXPECT_TRUE(picked.front().ends_with("sunset.png"));

  const QString old = QString::fromStdString(phone.host.files.root()) + "/picked/1000";
  ASSERT_TRUE(QDir().mkpath(old));
  // Making a window is enough to clear away old copies. The one just picked has to survive, as
  // both windows share the folder.
  const PhoneWindow second(phone);
  EXPECT_TRUE(QFile::exists(QString::fromStdString(picked.front()))) << "the first window may still need it";
  EXPECT_FALSE(QFile::exists(old));
}

TEST_F(PhoneWindowTest, theAlbumSpeaksChinese) {
  phone.host.camera.openAlbum(phone.host.life(), {});
  const QFileDialog* const dialog = window.findChild<QFileDialog*>();
  ASSERT_TRUE(dialog);
  QStringList words{dialog->windowTitle()};
  for (const auto* label : dialog->findChildren<QLabel*>()) words += label->text();
  for (const auto* button : dialog->findChildren<QAbstractButton*>()) words += button->text();
  // Also shows that words were found at all: a dialog of the desktop's own has no child widgets,
  // and the check below would pass with nothing to search.
  EXPECT_TRUE(words.contains("打开"));
  EXPECT_EQ(words.filter(QRegularExpression("[A-Za-z]")).join(", ").toStdString(), "");
}

// Also when nobody has closed it.
TEST_F(PhoneWindowTest, comesBackAsItWasAsFarAsTheScreenAllows) {
  const int screen = window.screen()->availableSize().height();
  const struct {
    const char* name;
    QRect place;
    QSize size;
    bool isPlaced;
  } cases[] = {{"as it was", {40, 30, 330, 600}, {330, 600}, true},
               {"a larger screen went on below", {40, screen - 300, 330, 600}, {330, 600}, false},
               {"a larger screen had more room", {40, 30, 330, 2 * screen}, {330, screen - 40}, true}};
  for (const auto& each : cases) {
    // Emptied first, or the wait below would be content with the place from the case before.
    phone.host.preferences.set("window_place", "");
    window.setGeometry(each.place);
    const auto place = [this] { return phone.host.preferences.get("window_place", ""); };
    ASSERT_TRUE(waitFor([&] { return !place().empty(); }));
    DesktopPhone later{{}};
    later.host.preferences.set("window_place", place());
    // It is never shown: size and place are already restored when it is made. Qt sets WA_Moved
    // once a window has been given a position.
    const PhoneWindow again(later);
    EXPECT_EQ(again.size(), each.size) << each.name;
    EXPECT_EQ(again.testAttribute(Qt::WA_Moved), each.isPlaced) << each.name << ": else the desktop finds a place";
  }
}

// The unfolded phone has less room than its scale wants.
TEST_F(PhoneWindowTest, isNoSmallerOnceItIsFoldedAgain) {
  const QString folded = "折叠屏手机，合上", unfolded = "折叠屏手机，展开";
  const TextStore& kept = phone.host.preferences;
  choose(folded);
  const QSize own(300, 650);  // as its user has made it
  for (const QSize size : {window.size(), own}) {
    window.resize(size);
    choose(unfolded);
    choose(folded);
    // The unfolded phone may have been shrunk to fit the screen, so its size can't tell how large
    // the folded one was. One pixel is left for rounding.
    EXPECT_LE(std::abs(window.height() - size.height()), 1);
    choose(unfolded);
    // Closed while it is unfolded, so what is stored must still lead back to the size of the
    // folded phone.
    window.close();
    DesktopPhone later{{}};
    for (const char* key : {"window_place", "window_scale", "window_phone"})
      later.host.preferences.set(key, kept.get(key, ""));
    PhoneWindow nextEvening(later);
    nextEvening.show();
    choose(nextEvening, folded);
    EXPECT_LE(std::abs(nextEvening.height() - size.height()), 1) << "the next evening";
    window.show();
    choose(folded);
  }
}

TEST_F(PhoneWindowTest, isNoLargerOnceItHasFilledTheScreen) {
  choose("小屏手机");
  const QSize before = window.size();
  window.showMaximized();
  settle();
  // Changed while the window fills the screen: that size must not become the one its user wants.
  choose("折叠屏手机，合上");
  window.showNormal();
  settle();
  choose("小屏手机");
  EXPECT_EQ(window.size(), before);
}

TEST_F(PhoneWindowTest, aSecondOneDoesNotLieOnTheFirst) {
  window.setGeometry(40, 30, 330, 600);
  // Without a stored place the second window would have nothing to avoid, and the test would prove
  // nothing.
  ASSERT_TRUE(waitFor([&] { return phone.host.preferences.get("window_place").has_value(); }));
  const PhoneWindow second(phone);
  EXPECT_EQ(second.size(), window.size());
  EXPECT_FALSE(second.testAttribute(Qt::WA_Moved)) << "the desktop finds a place";
}

TEST_F(PhoneWindowTest, roomsHearThatTheAppIsHiddenAndComesBack) {
  std::vector<std::string> posted;
  phone.host.events.onPost = [&](std::string_view name, const Value&) { posted.emplace_back(name); };
  const auto leaveAndReturn = [this] {
    // Minimizing and hiding both take the window away, but rooms may hear of it only once.
    window.showMinimized();
    window.hide();
    settle();
    window.showNormal();
    settle();
  };
  leaveAndReturn();
  EXPECT_TRUE(posted.empty()) << "nobody has asked for it";
  phone.host.wolf.watchApp(true);
  leaveAndReturn();
  EXPECT_EQ(posted, (std::vector<std::string>{"wolf_app_exit", "wolf_app_enter"}));
  phone.host.events.onPost = nullptr;
}

TEST_F(PhoneWindowTest, pagesHearOfTheVolumeKeys) {
  int changes = 0;
  phone.host.events.on("NTF_SYSTEM_VOLUMN_DID_CHANGE", page.life(), [&](const Value&) { ++changes; });
  phone.host.volume.watch(true);
  const double before = phone.host.volume.get();
  key(Qt::Key_VolumeUp);
  key(Qt::Key_VolumeUp);
  key(Qt::Key_VolumeDown);
  settle();
  EXPECT_EQ(changes, 3);
  // Two steps up and one down leave 0.1; the tolerance is for sums of tenths, which are not exact
  // in binary.
  EXPECT_NEAR(phone.host.volume.get(), before + 0.1, 1e-9);
  EXPECT_EQ(phone.speaker.loudness, phone.host.volume.get()) << "what plays follows";
}

TEST_F(PhoneWindowTest, escapeIsTheBackKeyOnceForEachPress) {
  for (int above = 0; above < 3; ++above) change([&] { phone.host.openPage({}); });
  for (const std::size_t left : {3u, 2u, 1u}) {
    // Each hold sends fifteen presses but may close only one page, from four to three, two and
    // one. The next hold starts with a press at time 0, not at the 1560 of the last release, so it
    // counts as new.
    hold(Qt::Key_Escape);
    EXPECT_EQ(phone.host.navigator.pages().size(), left);
  }
  EXPECT_EQ(phone.host.navigator.top(), &page);
}

}  // namespace
}  // namespace kx
