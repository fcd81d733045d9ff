#include "desktop/PhoneWindow.h"

#include <QClipboard>
#include <QDateTime>
#include <QDir>
#include <QFileDialog>
#include <QFileInfo>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QMouseEvent>
#include <QPaintEvent>
#include <QPainter>
#include <QScreen>
#include <algorithm>
#include <cmath>

#include "desktop/DesktopPhone.h"
#include "desktop/QtTypes.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

constexpr double WheelStep = 60;  // points for each notch of a mouse wheel

std::string utf8(const QString& text) { return text.toStdString(); }

std::optional<EditKey> editKey(const QKeyEvent& key) {
  const bool word = key.modifiers() & Qt::ControlModifier;
  switch (key.key()) {
    case Qt::Key_Left: return word ? EditKey::WordLeft : EditKey::Left;
    case Qt::Key_Right: return word ? EditKey::WordRight : EditKey::Right;
    case Qt::Key_Up: return EditKey::Up;
    case Qt::Key_Down: return EditKey::Down;
    case Qt::Key_Home: return EditKey::LineStart;
    case Qt::Key_End: return EditKey::LineEnd;
    case Qt::Key_Backspace: return EditKey::Backspace;
    case Qt::Key_Delete: return EditKey::Delete;
    case Qt::Key_Return:
    case Qt::Key_Enter: return EditKey::Return;
    default: return key.matches(QKeySequence::SelectAll) ? std::optional(EditKey::SelectAll) : std::nullopt;
  }
}

// False: the key means nothing to a text.
bool write(TextTarget& field, const QKeyEvent& key) {
  QClipboard& clipboard = *QGuiApplication::clipboard();
  if (key.matches(QKeySequence::Copy) || key.matches(QKeySequence::Cut)) {
    const std::string selected = field.selection();
    if (selected.empty()) return true;
    clipboard.setText(QString::fromStdString(selected));
    if (key.matches(QKeySequence::Cut)) field.press(EditKey::Delete);
  } else if (key.matches(QKeySequence::Paste)) {
    field.type(utf8(clipboard.text()));
  } else if (const auto edit = editKey(key)) {
    field.press(*edit, key.modifiers() & Qt::ShiftModifier);
  } else if (!key.text().isEmpty() && key.text()[0].isPrint()) {
    field.type(utf8(key.text()));
  } else {
    return false;
  }
  return true;
}

int caretIn(const QInputMethodEvent& event) {
  const QString& text = event.preeditString();
  for (const auto& attribute : event.attributes()) {
    if (attribute.type == QInputMethodEvent::Cursor) return int(text.left(attribute.start).toUcs4().size());
  }
  return int(text.toUcs4().size());
}

}  // namespace

PhoneWindow::PhoneWindow(DesktopPhone& phone) : m_phone(phone) {
  setAttribute(Qt::WA_OpaquePaintEvent);
  setFocusPolicy(Qt::StrongFocus);
  setMinimumSize(320, 480);
  const Size phoneSize = phone.host.system.screen;
  const int room = screen()->availableGeometry().height() - 40;  // less the title bar
  resize(int(phoneSize.width), std::max(minimumHeight(), std::min(int(phoneSize.height), room)));
  phone.screen.onPainted = [this](const QRect& pixels) { showPixels(pixels); };
  phone.screen.onTyping = [this] { typingChanged(); };
  typingChanged();
  offerAlbum();
}

PhoneWindow::~PhoneWindow() {
  m_phone.screen.onPainted = nullptr;
  m_phone.screen.onTyping = nullptr;
  m_phone.host.camera.openAlbum = nullptr;
}

// ---- The screen

void PhoneWindow::fit() { m_phone.screen.resize({double(width()), double(height())}, devicePixelRatioF()); }

void PhoneWindow::showPixels(const QRect& pixels) {
  const double scale = devicePixelRatioF();
  update(
      QRectF(pixels.x() / scale, pixels.y() / scale, pixels.width() / scale, pixels.height() / scale).toAlignedRect());
}

void PhoneWindow::paintEvent(QPaintEvent* event) {
  const double scale = devicePixelRatioF();
  if (scale != m_phone.host.system.scale)
    QMetaObject::invokeMethod(
        this, [this] { fit(); }, Qt::QueuedConnection);  // on another monitor
  const QRect box = event->rect();
  QPainter painter(this);
  painter.scale(1 / scale, 1 / scale);
  m_phone.screen.draw(
      painter, QRectF(box.x() * scale, box.y() * scale, box.width() * scale, box.height() * scale).toAlignedRect());
}

void PhoneWindow::showEvent(QShowEvent*) {
  fit();
  m_phone.screen.pause(false);
}
void PhoneWindow::hideEvent(QHideEvent*) { m_phone.screen.pause(true); }

bool PhoneWindow::event(QEvent* event) {
  if (event->type() == QEvent::WindowStateChange) m_phone.screen.pause(isMinimized());
  return QWidget::event(event);
}

// ---- Mouse and finger. Qt turns the first finger on a touch screen into a mouse, and pages know only one.

void PhoneWindow::mousePressEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton) return;
  m_touching = true;
  m_phone.screen.touch(Touch::Begin, fromQt(event->position()));
}
void PhoneWindow::mouseMoveEvent(QMouseEvent* event) {
  if (m_touching) m_phone.screen.touch(Touch::Move, fromQt(event->position()));
}
void PhoneWindow::mouseReleaseEvent(QMouseEvent* event) {
  if (event->button() != Qt::LeftButton || !std::exchange(m_touching, false)) return;
  m_phone.screen.touch(Touch::End, fromQt(event->position()));
}

void PhoneWindow::wheelEvent(QWheelEvent* event) {
  const QPointF way =
      event->pixelDelta().isNull() ? QPointF(event->angleDelta()) / 120 * WheelStep : QPointF(event->pixelDelta());
  m_phone.clock.act([this, way = fromQt(-way), at = fromQt(event->position())] {
    if (PageWindow* page = m_phone.screen.top()) page->wheel(m_phone.screen.inPage(at), way);
  });
}

// ---- Keyboard

void PhoneWindow::keyPressEvent(QKeyEvent* event) {
  m_phone.clock.act([this, event] {
    PageWindow* page = m_phone.screen.top();
    if (!page) return;
    TextTarget* field = page->typing();
    if (event->key() == Qt::Key_Escape || event->key() == Qt::Key_Back) {
      page->backKey();
    } else if (!field || !write(*field, *event)) {
      event->ignore();
    }
  });
  updateMicroFocus();
}

void PhoneWindow::inputMethodEvent(QInputMethodEvent* event) {
  m_phone.clock.act([this, event] {
    TextTarget* field = m_phone.screen.typing();
    if (!field) return;
    if (!event->commitString().isEmpty()) field->type(utf8(event->commitString()));
    field->compose(utf8(event->preeditString()), caretIn(*event));
  });
  updateMicroFocus();
}

// Input methods show their choices beside the caret.
QVariant PhoneWindow::inputMethodQuery(Qt::InputMethodQuery query) const {
  const TextTarget* field = m_phone.screen.typing();
  if (query == Qt::ImEnabled) return field != nullptr;
  if (!field) return QWidget::inputMethodQuery(query);
  if (query == Qt::ImCursorRectangle) {
    const Point place = m_phone.screen.inPage({});
    return toQt(field->caretInWindow().moved(Point{} - place));
  }
  if (query == Qt::ImHints) return int(field->isNumeric() ? Qt::ImhDigitsOnly : Qt::ImhNone);
  if (query == Qt::ImCurrentSelection) return QString::fromStdString(field->selection());
  return QWidget::inputMethodQuery(query);
}

void PhoneWindow::typingChanged() {
  setAttribute(Qt::WA_InputMethodEnabled, m_phone.screen.typing());
  updateMicroFocus();
}

// ---- The album of a computer is any file. Pages see nothing outside the app's folder, so that they get a copy.

QString PhoneWindow::pickedFolder() const { return QString::fromStdString(m_phone.host.files.root()) + "/picked"; }

QString PhoneWindow::copyOf(const QString& file) const {
  const QString own = pickedFolder() + '/' + QString::number(QDateTime::currentMSecsSinceEpoch());
  const QString copy = own + '/' + QFileInfo(file).fileName();
  return QDir().mkpath(own) && QFile::copy(file, copy) ? copy : QString();
}

void PhoneWindow::offerAlbum() {
  QDir(pickedFolder()).removeRecursively();  // what was picked when the app ran last
  m_phone.host.camera.openAlbum = [this](const LifeSign& owner, HostCamera::Picked picked) {
    auto* dialog = new QFileDialog(this, {}, {}, "*.png *.jpg *.jpeg *.webp *.gif");
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setFileMode(QFileDialog::ExistingFile);
    connect(dialog, &QFileDialog::fileSelected, this, [this, owner, picked = std::move(picked)](const QString& file) {
      const QString copy = copyOf(file);
      if (!copy.isEmpty()) m_phone.clock.post(owner, [picked, copy = utf8(copy)] { picked(copy); });
    });
    dialog->open();
  };
}

}  // namespace kx
