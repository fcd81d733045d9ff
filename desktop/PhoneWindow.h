#pragma once
#include <QFile>
#include <QTimer>
#include <QWidget>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "desktop/fitPhone.h"

class QMenu;

namespace kx {

class DesktopPhone;

// A phone in a window: a mouse or a finger touches its screen, a keyboard and its input methods write into its text
// fields, Escape is the back key, volume keys are the phone's. The right button or F1 opens a menu, where it can also
// be exchanged for a short phone or one that folds. The window closes with the last page, and comes back as it was.
class PhoneWindow : public QWidget {
 public:
  explicit PhoneWindow(DesktopPhone& phone);
  ~PhoneWindow() override;
  QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

  struct MenuEntry {
    std::string title;
    std::function<void()> open;  // an event of the phone
  };
  void offer(std::vector<MenuEntry> menu) { m_menu = std::move(menu); }

 protected:
  bool event(QEvent* event) override;
  bool focusNextPrevChild(bool) override { return false; }  // the page has fields of its own
  void paintEvent(QPaintEvent* event) override;
  void moveEvent(QMoveEvent*) override { m_standsStill.start(); }
  void resizeEvent(QResizeEvent*) override {
    fit();
    m_standsStill.start();
  }
  void showEvent(QShowEvent*) override;
  void hideEvent(QHideEvent*) override;
  void closeEvent(QCloseEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  void keyReleaseEvent(QKeyEvent* event) override;
  void inputMethodEvent(QInputMethodEvent* event) override;

 private:
  void fit();
  void placeWindow();
  bool isOnlyOne();
  QRect desk() const;
  void takeRoom(Size wanted);
  double wantedScale() const;
  void keepPlace();
  void showPixels(const QRect& pixels);
  QPoint cornerPixel() const;  // of the phone
  Point onPhone(QPointF inWindow) const;
  void dropTouch();
  void showMenu(const QPoint& onScreen);
  void offerPhones(QMenu& menu);
  void take(int phone);
  void pressKey(const QKeyEvent& key);
  bool isHeld(const QKeyEvent& key) const;
  bool closes(const QKeyEvent& key);
  void turnVolume(double by);
  void typingChanged();
  void offerAlbum();
  QString pickedFolder() const;
  QString albumFolder() const;
  QString copyOf(const QString& file) const;
  void forgetOldPictures() const;

  DesktopPhone& m_phone;
  int m_model = 0;  // of the phones in the menu
  PhoneFit m_fit{};
  double m_scale = 1;  // that the phone would have on a screen with enough room
  QSize m_given;       // of the window, for that scale; its user may have changed it since
  double m_pixelRatio = 1;
  std::vector<MenuEntry> m_menu;
  bool m_touching = false;
  std::pair<int, quint64> m_released;  // the last key, and when it was, on the computer's clock
  double m_wordTaken = -1;             // when Ctrl+W has last meant words, on the phone's clock
  QFile m_share;                       // of what says that windows are open
  QTimer m_standsStill;                // then its place is kept: an app that is ended from a terminal closes no window
};

}  // namespace kx
