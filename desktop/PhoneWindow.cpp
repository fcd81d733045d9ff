/*
 * Shows a DesktopPhone's screen in a Qt widget and hands mouse, wheel, keys and input method text
 * on to it. Three measures meet here: window units, device pixels and points of the phone. fit()
 * sets the scale, place and pixel ratio that painting, touches and the caret rectangle all rely
 * on, so it has to follow a change of size, phone model or monitor. The phone reports back through
 * callbacks that the constructor sets and the destructor clears. Window place, scale, model, dark
 * look and album folder are kept in the phone's preferences.
 */
#include "desktop/PhoneWindow.h"

#include <sys/file.h>

#include <QClipboard>
#include <QDateTime>
#include <QDir>
#include <QFileDialog>
#include <QFileInfo>
#include <QGuiApplication>
#include <QImageReader>
#include <QInputMethod>
#include <QInputMethodEvent>
#include <QMenu>
#include <QMouseEvent>
#include <QPaintEvent>
#include <QPainter>
#include <QScreen>
#include <QStandardPaths>
#include <algorithm>
#include <cmath>

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneGlass.h"
#include "desktop/QtTypes.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"
#include "platform/views/focusNext.h"

namespace kx {
namespace {

constexpr double WheelStep = 60;  // points for each notch of a mouse wheel
constexpr QColor Beside(16, 15, 24);
constexpr double VolumeStep = 0.1;
constexpr int TitleBar = 40;  // of the window
constexpr std::string_view PlaceKey = "window_place", ScaleKey = "window_scale", PhoneKey = "window_phone",
                           DarkKey = "phone_dark", AlbumKey = "album_folder";

// Without a size, fitWindow and fitPhone are handed an empty optional, and the window's first size
// comes from the phone's current screen.
struct PhoneModel {
  const char* title;
  std::optional<Size> size;
};
// Preferences keep the index into this table, so a new order would turn a kept choice into another
// phone. New models belong at the end.
constexpr PhoneModel Phones[] = {{"普通手机", {}},
                                 {"小屏手机", Size{375, 667}},
                                 {"折叠屏手机，合上", Size{375, 812}},
                                 {"折叠屏手机，展开", Size{800, 1000}}};

std::string utf8(const QString& text) { return text.toStdString(); }

std::optional<EditKey> editKey(const QKeyEvent& key) {
  const bool word = key.modifiers() & Qt::ControlModifier;
  switch (key.key()) {
    case Qt::Key_Left: return word ? EditKey::WordLeft : EditKey::Left;
    case Qt::Key_Right: return word ? EditKey::WordRight : EditKey::Right;
    case Qt::Key_Up: return EditKey::Up;
    case Qt::Key_Down: return EditKey::Down;
    case Qt::Key_Home: return word ? EditKey::TextStart : EditKey::LineStart;
    case Qt::Key_End: return word ? EditKey::TextEnd : EditKey::LineEnd;
    case Qt::Key_Backspace: return EditKey::Backspace;
    // Ctrl+W becomes a Backspace here, and write() widens it to a word because Ctrl is held. A
    // plain W falls through to the end and is typed as text.
    case Qt::Key_W:
      if (word) return EditKey::Backspace;
      break;
    case Qt::Key_Delete: return EditKey::Delete;
    case Qt::Key_Return:
    case Qt::Key_Enter: return EditKey::Return;
    default: break;
  }
  if (key.matches(QKeySequence::SelectAll)) return EditKey::SelectAll;
  if (key.matches(QKeySequence::Undo)) return EditKey::Undo;
  if (key.matches(QKeySequence::Redo)) return EditKey::Redo;
  return std::nullopt;
}

void write(TextTarget& field, const QKeyEvent& key) {
  QClipboard& clipboard = *QGuiApplication::clipboard();
  if (key.matches(QKeySequence::Copy) || key.matches(QKeySequence::Cut)) {
    const std::string selected = field.selection();
    // Without a selection the clipboard keeps what it has.
    if (selected.empty()) return;
    clipboard.setText(QString::fromStdString(selected));
    if (key.matches(QKeySequence::Cut)) field.press(EditKey::Delete);
  } else if (key.matches(QKeySequence::Paste)) {
    field.type(utf8(clipboard.text()));
  } else if (const auto edit = editKey(key)) {
    // Selecting up to the word's edge first lets the key below delete the whole word. With the
    // caret at the end of "hello world", Ctrl+Backspace selects "world" and then removes it. An
    // existing selection is deleted alone, without a word beside it.
    if ((key.modifiers() & Qt::ControlModifier) && field.selection().empty()) {
      if (edit == EditKey::Backspace) field.press(EditKey::WordLeft, true);
      if (edit == EditKey::Delete) field.press(EditKey::WordRight, true);
    }
    field.press(*edit, key.modifiers() & Qt::ShiftModifier);
  } else if (const QString text = key.text(); !text.isEmpty() && (text[0].isPrint() || text[0].isHighSurrogate())) {
    // Keys such as Ctrl combinations can carry control characters as their text, which isPrint
    // keeps out. A character beyond 16 bits begins with a high surrogate, which is not printable
    // by itself and so is asked for separately.
    field.type(utf8(text));
  }
}

// Qt counts UTF-16 units, the result counts whole characters: behind one emoji Qt's cursor stands
// at 2 and this returns 1. If the input method names no cursor, the caret goes to the end of the
// composed text.
int caretIn(const QInputMethodEvent& event) {
  const QString& text = event.preeditString();
  for (const auto& attribute : event.attributes()) {
    if (attribute.type == QInputMethodEvent::Cursor) return int(text.left(attribute.start).toUcs4().size());
  }
  return int(text.toUcs4().size());
}

}  // namespace

PhoneWindow::PhoneWindow(DesktopPhone& phone) : m_phone(phone) {
  // Qt then doesn't clear the background, so paintEvent has to fill every pixel it is asked for,
  // also those beside the phone.
  setAttribute(Qt::WA_OpaquePaintEvent);
  setFocusPolicy(Qt::StrongFocus);
  setMinimumSize(270, 340);  // a small screen with large scaling has no more
  const TextStore& kept = phone.host.preferences;
  // A kept number outside the table goes to its nearest end, 9 to 3 for instance. This has to come
  // before placeWindow, which uses m_model as an index.
  m_model = std::clamp(int(Value(kept.get(PhoneKey, "0")).num()), 0, int(std::size(Phones)) - 1);
  phone.turnDark(kept.get(DarkKey, "") == "1");
  placeWindow();
  // Starting a running timer begins its half second anew, so a quick series of starts ends in a
  // single write of the preferences.
  m_standsStill.setSingleShot(true);
  m_standsStill.setInterval(500);
  m_standsStill.callOnTimeout([this] { keepPlace(); });
  phone.screen.onPainted = [this](const QRegion& pixels) {
    for (const QRect& part : pixels) showPixels(part);
  };
  phone.screen.onTyping = [this] { typingChanged(); };
  // Queued, so that the phone's own call has returned before the window closes.
  phone.screen.onEmpty = [this] { QMetaObject::invokeMethod(this, &QWidget::close, Qt::QueuedConnection); };
  typingChanged();
  offerAlbum();
}

// The callbacks hold a pointer to this window, and the phone may outlive it.
PhoneWindow::~PhoneWindow() {
  m_phone.screen.onPainted = nullptr;
  m_phone.screen.onTyping = nullptr;
  m_phone.screen.onEmpty = nullptr;
  m_phone.host.camera.openAlbum = nullptr;
}

// ---- The screen

void PhoneWindow::placeWindow() {
  const TextStore& kept = m_phone.host.preferences;
  m_scale = Value(kept.get(ScaleKey, "1")).num();
  const std::string last = kept.get(PlaceKey, "");
  // With nothing kept yet this fails, and the size comes from the phone model instead.
  const bool isBack = restoreGeometry(QByteArray::fromBase64(QByteArray::fromStdString(last)));
  const bool hidesAnother = !isOnlyOne();
  // A second window that opened maximized or full screen as well would cover the first one
  // completely.
  if (hidesAnother) setWindowState(Qt::WindowNoState);
  if (isMaximized() || isFullScreen()) return;
  // A restored size passes through takeRoom too, since the desk may have become smaller since it
  // was kept.
  takeRoom(isBack ? Size{double(width()), double(height())}
                  : Phones[m_model].size.value_or(m_phone.host.system.screen));
  if (hidesAnother || geometry().bottom() > desk().bottom())
    setAttribute(Qt::WA_Moved, false);  // the desktop finds a place
}

// Each open window holds a share of one file, whichever program it belongs to.
bool PhoneWindow::isOnlyOne() {
  const QString folder = QString::fromStdString(m_phone.host.files.root());
  m_share.setFileName(folder + "/open_windows");
  if (!QDir().mkpath(folder) || !m_share.open(QFile::ReadWrite)) return true;
  // The exclusive lock succeeds only while nobody else holds a share. It is then turned into a
  // share of its own, which lasts as long as m_share stays open, so the file must not be closed
  // here. When folder or file can't be opened, the window counts as the only one.
  const bool isOnlyOne = flock(m_share.handle(), LOCK_EX | LOCK_NB) == 0;
  flock(m_share.handle(), LOCK_SH);
  return isOnlyOne;
}

// Where it stands. `screen` knows that only when it is shown.
QRect PhoneWindow::desk() const {
  // screenAt finds nothing when the centre lies outside all monitors; then the widget's own screen
  // has to do.
  const QScreen* const around = QGuiApplication::screenAt(geometry().center());
  return (around ? around : screen())->availableGeometry();
}

void PhoneWindow::takeRoom(Size wanted) {
  const Size room{double(desk().width()), double(desk().height() - TitleBar)};
  const Size size = fitWindow(wanted, room, Phones[m_model].size);
  resize(int(size.width), int(size.height));
  // Taken after resize, because the minimum size may have made the window larger than asked.
  // wantedScale compares with it to tell whether the user has changed the size since.
  m_given = this->size();
}

double PhoneWindow::wantedScale() const {
  // A size the program gave may be smaller than wanted for lack of room, so the wish is kept: if
  // 1.5 was wanted and only 1.2 fits, 1.5 is stored for a larger monitor. Once the user has pulled
  // at the window, the scale they see is the one they want.
  return size() == m_given || isMaximized() || isFullScreen() ? m_scale : m_fit.scale;
}

void PhoneWindow::keepPlace() {
  m_phone.host.preferences.set(PlaceKey, saveGeometry().toBase64().toStdString());
  m_phone.host.preferences.set(ScaleKey, Value(wantedScale()).text());
}

void PhoneWindow::closeEvent(QCloseEvent* event) {
  // Not left to the timer, which may not have fired since the last change.
  keepPlace();
  QWidget::closeEvent(event);
}

void PhoneWindow::fit() {
  m_fit = fitPhone({double(width()), double(height())}, Phones[m_model].size);
  m_pixelRatio = devicePixelRatioF();
  // The phone draws in device pixels: a scale of 1.2 on a monitor with ratio 2 makes 2.4 pixels
  // for each point.
  m_phone.screen.resize(m_fit.phone, m_fit.scale * m_pixelRatio);
  update();
}

// The corner is rounded to a whole pixel, so that the phone's pixels are copied one to one and not
// blurred. showPixels and paintEvent both take it from here and thus agree on where a pixel lies.
QPoint PhoneWindow::cornerPixel() const {
  return {int(std::lround(m_fit.place.x * m_pixelRatio)), int(std::lround(m_fit.place.y * m_pixelRatio))};
}

// With the phone at x = 50 and a scale of 2, a mouse at x = 150 is at point 50. A drag that leaves
// the phone gives values below zero or beyond its size.
Point PhoneWindow::onPhone(QPointF inWindow) const {
  return {(inWindow.x() - m_fit.place.x) / m_fit.scale, (inWindow.y() - m_fit.place.y) / m_fit.scale};
}

void PhoneWindow::showPixels(const QRect& pixels) {
  const QRect box = pixels.translated(cornerPixel());
  // Rounds outwards, or a strip at the edge would stay old. With ratio 1.5, pixels from 10 to 19
  // are 6.67 to 12.67 in window units, and 6 to 13 is updated.
  update(QRectF(box.x() / m_pixelRatio, box.y() / m_pixelRatio, box.width() / m_pixelRatio, box.height() / m_pixelRatio)
             .toAlignedRect());
}

void PhoneWindow::paintEvent(QPaintEvent* event) {
  // fit() resizes the screen and asks for another paint, so it waits until this one is over, which
  // still uses the old ratio.
  if (m_pixelRatio != devicePixelRatioF())
    QMetaObject::invokeMethod(
        this, [this] { fit(); }, Qt::QueuedConnection);  // on another monitor
  const QRect phone(cornerPixel(), m_phone.screen.pixels());
  QPainter painter(this);
  // Undoes Qt's own scaling, so that everything below counts in device pixels.
  painter.scale(1 / m_pixelRatio, 1 / m_pixelRatio);
  for (const QRect& box : event->region()) {
    const QRect pixels =
        QRectF(box.x() * m_pixelRatio, box.y() * m_pixelRatio, box.width() * m_pixelRatio, box.height() * m_pixelRatio)
            .toAlignedRect();
    // The colour may cover a part of the phone too, which is drawn over it right after.
    if (!phone.contains(pixels)) painter.fillRect(pixels, Beside);
    const QRect seen = pixels & phone;
    if (seen.isEmpty()) continue;
    painter.setClipRect(pixels);  // the region of all boxes would do, but pictures are copied faster into one
    painter.translate(phone.topLeft());
    m_phone.screen.draw(painter, seen.translated(-phone.topLeft()));
    // The next box counts from the window's corner again.
    painter.translate(-phone.topLeft());
  }
}

void PhoneWindow::showEvent(QShowEvent*) {
  // The screen gets its size before the phone is told that it can be seen.
  fit();
  m_phone.hide(false);
}
void PhoneWindow::hideEvent(QHideEvent*) { m_phone.hide(true); }

bool PhoneWindow::event(QEvent* event) {
  if (event->type() == QEvent::WindowStateChange) m_phone.hide(isMinimized());
  if (event->type() == QEvent::WindowDeactivate || isMinimized()) dropTouch();
  return QWidget::event(event);
}

// ---- Mouse and finger. Qt turns the first finger on a touch screen into a mouse, and pages know only one.

void PhoneWindow::mousePressEvent(QMouseEvent* event) {
  // A press beside the phone leaves m_touching false, so the moves and the release that follow it
  // are ignored as well.
  if (event->button() != Qt::LeftButton || !toQt(m_fit.place).contains(event->position())) return;
  QGuiApplication::inputMethod()->commit();  // what an input method still composes belongs to the text that is sent
  m_touching = true;
  m_phone.screen.touch(Touch::Begin, onPhone(event->position()));
}
void PhoneWindow::mouseMoveEvent(QMouseEvent* event) {
  if (m_touching) m_phone.screen.touch(Touch::Move, onPhone(event->position()));
}
void PhoneWindow::mouseReleaseEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton || !std::exchange(m_touching, false)) return;
  m_phone.screen.touch(Touch::End, onPhone(event->position()));
}

// Nobody tells the window any more that the finger lifts, and what it holds may be a microphone.
void PhoneWindow::dropTouch() {
  if (std::exchange(m_touching, false)) m_phone.screen.touch(Touch::Cancel, {});
}

void PhoneWindow::wheelEvent(QWheelEvent* event) {
  // A common mouse wheel reports 120 for a notch, which makes 60 points. Touchpads that report
  // pixels are followed exactly, so their way is only divided by the scale. The sign turns below:
  // Qt's way is that of the content, the page gets the opposite.
  const QPointF way = event->pixelDelta().isNull() ? QPointF(event->angleDelta()) / 120 * WheelStep
                                                   : QPointF(event->pixelDelta()) / m_fit.scale;
  m_phone.clock.act([this, way = fromQt(-way), at = onPhone(event->position())] {
    if (PageWindow* page = m_phone.screen.top()) page->wheel(m_phone.screen.inPage(at), way);
  });
}

// ---- Menu

void PhoneWindow::contextMenuEvent(QContextMenuEvent* event) { showMenu(event->globalPos()); }

void PhoneWindow::showMenu(const QPoint& onScreen) {
  // The menu takes the mouse over, so the release of a finger still down might not arrive here.
  dropTouch();
  auto* menu = new QMenu(this);
  menu->setAttribute(Qt::WA_DeleteOnClose);
  for (const MenuEntry& entry : m_menu) {
    // The entry's function is copied, so the menu doesn't depend on m_menu while it is open.
    // popup() below returns at once, which is also why the menu lives on the heap and deletes
    // itself.
    menu->addAction(QString::fromStdString(entry.title), this, [this, open = entry.open] { m_phone.clock.act(open); });
  }
  menu->addSeparator();
  offerPhones(*menu);
  menu->addSeparator();
  // The title tells the state at opening, but the choice asks again, as a call may have begun or
  // ended meanwhile.
  menu->addAction(m_phone.isCalling() ? "挂断电话" : "电话打进来", this,
                  [this] { m_phone.clock.act([this] { m_phone.call(!m_phone.isCalling()); }); });
  menu->addAction("音量+", this, [this] { m_phone.clock.act([this] { turnVolume(VolumeStep); }); });
  menu->addAction("音量-", this, [this] { m_phone.clock.act([this] { turnVolume(-VolumeStep); }); });
  menu->addAction("返回\tEsc", this, [this] {
    m_phone.clock.act([this] {
      if (PageWindow* page = m_phone.screen.top()) page->backKey();
    });
  });
  menu->addAction("关闭窗口\tCtrl+W", this, &QWidget::close);
  menu->popup(onScreen);
}

void PhoneWindow::offerPhones(QMenu& menu) {
  const auto add = [&menu, this](const char* title, bool chosen, const std::function<void()>& choose) {
    QAction* entry = menu.addAction(title, this, choose);
    entry->setCheckable(true);
    entry->setChecked(chosen);
  };
  const bool dark = m_phone.host.system.dark;
  add("深色外观", dark, [this, dark] {
    m_phone.turnDark(!dark);
    // Has to match the constructor, which takes only "1" for dark.
    m_phone.host.preferences.set(DarkKey, dark ? "" : "1");
    m_phone.clock.act([this] { m_phone.screen.glass().say("大厅和房间的外观不变"); });
  });
  for (int model = 0; model < int(std::size(Phones)); ++model)
    add(Phones[model].title, model == m_model, [this, model] { take(model); });
}

// It is as large as the one before, as far as the computer's screen allows.
void PhoneWindow::take(int model) {
  m_model = model;
  m_phone.host.preferences.set(PhoneKey, std::to_string(model));
  // Has to come before takeRoom and fit: the window's size and m_fit still belong to the phone
  // before. At a scale of 1.2 a phone of 375 by 667 then asks for 450 by 800.4.
  m_scale = wantedScale();
  const Size phone = Phones[model].size.value_or(Size{375, 812});
  if (!isMaximized() && !isFullScreen()) takeRoom({phone.width * m_scale, phone.height * m_scale});
  // Needed even when the window keeps its size, as a maximized one does, because the model decides
  // how the phone lies in it.
  fit();
}

// ---- Keyboard. The phone may still have a turn to finish when Qt's event has gone.

void PhoneWindow::keyPressEvent(QKeyEvent* event) {
  const bool goesBack = event->key() == Qt::Key_Escape || event->key() == Qt::Key_Back;
  if (goesBack && isHeld(*event)) return;  // it closes one thing
  if (event->matches(QKeySequence::Quit) || closes(*event)) {
    close();
  } else if (event->key() == Qt::Key_F1 || event->key() == Qt::Key_Menu) {
    showMenu(mapToGlobal(rect().center()));
  } else {
    m_phone.clock.act([this, key = std::shared_ptr<QKeyEvent>(event->clone())] { pressKey(*key); });
    // The key may have moved the caret, so the input method has to ask for its place again.
    updateMicroFocus();
  }
}

// The last release is enough, as a repeated press comes right after its own.
void PhoneWindow::keyReleaseEvent(QKeyEvent* event) { m_released = {event->key(), event->timestamp()}; }

// While a finger rests on a key, X11 releases and presses it again at the same moment. Qt often takes that for a new
// press.
bool PhoneWindow::isHeld(const QKeyEvent& key) const {
  return key.isAutoRepeat() || m_released == std::pair(key.key(), key.timestamp());
}

// Ctrl+W takes back a word while a field holds some, as in a terminal. Who presses on when all have gone still means
// them.
bool PhoneWindow::closes(const QKeyEvent& key) {
  constexpr double InARun = 1;
  if (!key.matches(QKeySequence::Close)) return false;
  const TextTarget* field = m_phone.screen.typing();
  const double now = m_phone.clock.now();
  // A press that counts for words starts the second anew. After one at 10.0 and one at 10.6, an
  // empty field lets Ctrl+W close the window from 11.6 on. Until then the key goes on to pressKey,
  // where it deletes a word or finds nothing to delete.
  const bool meansWords = (field && !field->isEmpty()) || isHeld(key) || now < m_wordTaken + InARun;
  if (meansWords) m_wordTaken = now;
  return !meansWords;
}

void PhoneWindow::turnVolume(double by) {
  const HostVolumeControl& volume = m_phone.host.volume;
  volume.set(volume.get() + by);
  // Reads the volume again, so that the message tells what was really set and not what was asked
  // for.
  m_phone.screen.glass().say("音量 " + std::to_string(std::lround(volume.get() * 100)) + "%");
}

void PhoneWindow::pressKey(const QKeyEvent& key) {
  // The volume keys come before the look for a page, since they work without one.
  if (key.key() == Qt::Key_VolumeUp) return turnVolume(VolumeStep);
  if (key.key() == Qt::Key_VolumeDown) return turnVolume(-VolumeStep);
  PageWindow* page = m_phone.screen.top();
  if (!page) return;
  const bool up = key.key() == Qt::Key_Up, back = up || key.key() == Qt::Key_Backtab;
  // Back and Tab are taken before the field sees them and work without a focused field.
  if (key.key() == Qt::Key_Escape || key.key() == Qt::Key_Back) return page->backKey();
  if (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab) return focusNext(*page, back);
  TextTarget* field = page->typing();
  if (!field) return;
  // On its first or last line an arrow leads out of a field.
  const bool leaves = (up || key.key() == Qt::Key_Down) && key.modifiers() == Qt::NoModifier;
  const Rect caret = leaves ? field->caretInWindow() : Rect{};
  write(*field, key);
  // An arrow that left the caret where it was had no line to go to: Up then goes to the field
  // before, Down to the next. The focus is compared first, so that `field` is not used once
  // writing has moved it elsewhere. With Shift an arrow selects and never leaves.
  if (leaves && page->typing() == field && field->caretInWindow() == caret) focusNext(*page, back);
}

void PhoneWindow::inputMethodEvent(QInputMethodEvent* event) {
  m_phone.clock.act([this, event = std::shared_ptr<QInputMethodEvent>(event->clone())] {
    TextTarget* field = m_phone.screen.typing();
    if (!field) return;
    // The finished text goes in before the new composition, which stands behind it. compose is
    // called with an empty text too, which ends a composition that was shown.
    if (!event->commitString().isEmpty()) field->type(utf8(event->commitString()));
    field->compose(utf8(event->preeditString()), caretIn(*event));
  });
  updateMicroFocus();
}

// Input methods show their choices beside the caret.
QVariant PhoneWindow::inputMethodQuery(Qt::InputMethodQuery query) const {
  const TextTarget* field = m_phone.screen.typing();
  // Answered before the check for a field, since "no" is an answer here too.
  if (query == Qt::ImEnabled) return field != nullptr;
  if (!field) return QWidget::inputMethodQuery(query);
  if (query == Qt::ImCursorRectangle) {
    const double zoom = m_phone.screen.top()->zoom(), scale = m_fit.scale * zoom;
    const Rect caret = field->caretInWindow();
    const Point corner = m_phone.screen.inPage({});  // of the screen
    // From the page through its zoom to the screen, then through the scale to the window. With
    // caret.x 100, zoom 1.5, corner 20, scale 2 and the phone at 10, that is 10 + (150 - 20) * 2 =
    // 270.
    return QRectF(m_fit.place.x + (caret.x * zoom - corner.x) * m_fit.scale,
                  m_fit.place.y + (caret.y * zoom - corner.y) * m_fit.scale, caret.width * scale, caret.height * scale);
  }
  if (query == Qt::ImHints) return int(field->isNumeric() ? Qt::ImhDigitsOnly : Qt::ImhNone);
  if (query == Qt::ImCurrentSelection) return QString::fromStdString(field->selection());
  return QWidget::inputMethodQuery(query);
}

void PhoneWindow::typingChanged() {
  // Without a field the input method is switched off, so that keys reach keyPressEvent and aren't
  // composed.
  setAttribute(Qt::WA_InputMethodEnabled, m_phone.screen.typing());
  updateMicroFocus();
}

// ---- The album of a computer is any file. Pages see nothing outside the app's folder, so that they get a copy.

QString PhoneWindow::pickedFolder() const { return QString::fromStdString(m_phone.host.files.root()) + "/picked"; }

QString PhoneWindow::copyOf(const QString& file) const {
  // A folder for each pick lets the copy keep its file name without meeting an earlier one, as
  // QFile::copy doesn't overwrite. An empty result means that the folder or the copy failed.
  const QString own = pickedFolder() + '/' + QString::number(QDateTime::currentMSecsSinceEpoch());
  const QString copy = own + '/' + QFileInfo(file).fileName();
  return QDir().mkpath(own) && QFile::copy(file, copy) ? copy : QString();
}

// Another window of the app may still need what was picked today. Each folder is named after its time.
void PhoneWindow::forgetOldPictures() const {
  constexpr qint64 Day = 24 * 3600 * 1000;
  const QDir all(pickedFolder());
  for (const QString& picked : all.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
    // A folder whose name isn't a number reads as 0 and is removed as well, so nothing else should
    // be stored here.
    if (picked.toLongLong() < QDateTime::currentMSecsSinceEpoch() - Day) QDir(all.filePath(picked)).removeRecursively();
  }
}

// The dialog would take one that isn't there for the name of a file.
QString PhoneWindow::albumFolder() const {
  const QString pictures = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation);
  const QString last = QString::fromStdString(m_phone.host.preferences.get(AlbumKey, utf8(pictures)));
  return QFileInfo(last).isDir() ? last : QDir::homePath();
}

void PhoneWindow::offerAlbum() {
  forgetOldPictures();
  // The dialog opens without blocking, and the answer comes later through the clock. If the user
  // cancels, `picked` is not called.
  m_phone.host.camera.openAlbum = [this](const LifeSign& owner, HostCamera::Picked picked) {
    auto* dialog = new QFileDialog(this, "选择图片", albumFolder(), "*.png *.jpg *.jpeg *.webp *.gif");
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setLabelText(QFileDialog::LookIn, "位置：");
    dialog->setLabelText(QFileDialog::FileName, "文件名：");
    dialog->setLabelText(QFileDialog::FileType, "类型：");
    dialog->setLabelText(QFileDialog::Accept, "打开");
    dialog->setLabelText(QFileDialog::Reject, "取消");
    dialog->setFileMode(QFileDialog::ExistingFile);
    connect(dialog, &QFileDialog::fileSelected, this, [this, owner, picked = std::move(picked)](const QString& file) {
      m_phone.host.preferences.set(AlbumKey, utf8(QFileInfo(file).path()));
      // canRead looks into the file, since a fitting ending says little about what is inside. An
      // unreadable picture and a failed copy both end in the same message, and the page hears
      // nothing.
      const QString copy = QImageReader(file).canRead() ? copyOf(file) : QString();
      if (copy.isEmpty()) return m_phone.clock.act([this] { m_phone.screen.glass().say("这张图片打不开，换一张吧"); });
      m_phone.clock.post(owner, [picked, copy = utf8(copy)] { picked(copy); });
    });
    dialog->open();
  };
}

}  // namespace kx
