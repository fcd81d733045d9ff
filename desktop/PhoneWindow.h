#pragma once
#include <QWidget>

#include "platform/views/Geometry.h"

namespace kx {

class DesktopPhone;

// A phone in a window: a mouse or a finger touches its screen, a keyboard and its input methods write into its text
// fields, Escape is the back key.
class PhoneWindow : public QWidget {
 public:
  explicit PhoneWindow(DesktopPhone& phone);
  ~PhoneWindow() override;
  QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

 protected:
  bool event(QEvent* event) override;
  void paintEvent(QPaintEvent* event) override;
  void resizeEvent(QResizeEvent*) override { fit(); }
  void showEvent(QShowEvent*) override;
  void hideEvent(QHideEvent*) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void inputMethodEvent(QInputMethodEvent* event) override;

 private:
  void fit();
  void showPixels(const QRect& pixels);
  void typingChanged();
  void offerAlbum();
  QString pickedFolder() const;
  QString copyOf(const QString& file) const;

  DesktopPhone& m_phone;
  bool m_touching = false;
};

}  // namespace kx
