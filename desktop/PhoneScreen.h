#pragma once
#include <QElapsedTimer>
#include <QRegion>
#include <QTimer>
#include <functional>
#include <memory>
#include <vector>

#include "desktop/PageLayer.h"
#include "desktop/PaintStore.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

class QPainter;

namespace kx {

class Host;
class PageWindow;
class PhoneClock;
class PhoneGlass;
class TextTarget;
enum class PageAnimation : std::uint8_t;

// What the screen of a phone shows: its pages, one above the other, and how they come and go. A window and the picture
// files take it from here.
//
// A page that is lower than the screen stands at its lower edge, above the dimmed page that opened it.
class PhoneScreen {
 public:
  // With `keyboard` a text field brings one onto the screen, as on a phone; a window has a real one.
  PhoneScreen(PhoneClock& clock, Host& host, QtFonts& fonts, bool keyboard);
  ~PhoneScreen();

  void resize(Size points, double pixelsPerPoint);
  QSize pixels() const;

  // Brings everything to this moment and paints what has changed. Further frames follow by themselves as long as
  // something moves, and after every event.
  void frame();
  std::function<void(const QRegion& pixels)> onPainted;  // what looks different now
  void pause(bool paused);                               // while nobody can see it

  void draw(QPainter& painter, const QRect& pixels);

  PhoneGlass& glass() const { return *m_glass; }  // above all pages
  std::function<void()> onEmpty;                  // the last page has closed

  // ---- For hands
  PageWindow* top() const;
  Point inPage(Point onScreen) const;  // of the page on top
  // As an event of the phone. A tap beside a lower page is the back key.
  void touch(Touch::Phase phase, Point onScreen);
  TextTarget* typing() const;
  std::function<void()> onTyping;  // another text field has the focus, or none

 private:
  // The page on top comes or goes.
  struct Change {
    double start;
    bool leaving;
    bool upwards;
    bool isUsual;                       // nobody has asked for another way
    std::unique_ptr<PageLayer> closed;  // the last picture of a page that is gone
  };
  void soon();
  void follow(PageAnimation animation);
  void begin(PageAnimation animation, const PageLayer& moving, bool leaving);
  void keepStill(const PageLayer& moving);
  double change() const;
  void typingChanged();

  void forgetClosed();
  QRegion paint();
  std::size_t lowestSeen() const;
  Point placeOf(const PageLayer& layer) const;
  QPoint pixelAt(Point place) const;
  Point shift(bool moves) const;
  void draw(QPainter& painter, const QRect& pixels, const PageLayer& layer, Point shift) const;

  PhoneClock& m_clock;
  Host& m_host;
  QtFonts& m_fonts;
  const bool m_hasKeyboard;
  Size m_size;
  double m_scale = 2;
  PaintStore m_store;
  std::vector<std::unique_ptr<PageLayer>> m_layers;  // the last on top
  std::unique_ptr<Change> m_change;
  bool m_hasOtherPages = false;  // than the last frame
  std::unique_ptr<PhoneGlass> m_glass;
  std::unique_ptr<PageLayer> m_glassLayer;
  bool m_paused = false, m_inFrame = false, m_isSeen = false;
  bool m_isBeside = false;   // the finger, and not on the page on top
  bool m_isOnGlass = false;  // it belongs to the phone itself
  QElapsedTimer m_sinceFrame;
  QTimer m_next;
  Lifetime m_life;
};

}  // namespace kx
