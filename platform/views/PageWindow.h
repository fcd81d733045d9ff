#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;
struct Matrix;

// What a page was opened with.
struct PageRequest {
  std::string url;      // the page's script file, such as "KXWolfMain.vela"
  Value params;         // the extra map: parameters, among them the maps "urlParams" and "params"
  std::string version;  // of the package; empty when unknown, "0" while it is being developed
};

// The root of a page's views. It fills the window; dialogs, alerts and toasts lie above its other children.
class PageWindow : public Chained<PageWindow, HostView> {
 public:
  PageWindow(PageHost& page, PageRequest request);
  ~PageWindow() override;

  PageHost& page() const { return m_page; }
  const Value& params() const { return m_request.params; }
  const std::string& scriptUrl() const { return m_request.url; }
  const std::string& packageVersion() const { return m_request.version; }
  double homeBarHeight() const;

  // For a page that lays itself out only once: when the phone is folded or unfolded, the page is shown larger or
  // smaller. `zoomOn` gives the factor for the new size of the screen. The page's own points stay as they were.
  void keepsLayout(std::function<double(Size screen)> zoomOn);
  double zoom() const;
  Point toOwn(Point onScreen) const;
  Size sizeOnScreen() const;
  Matrix onScreen() const;  // from the page's own points; a lower page stands at the lower edge of the screen

  // Handlers add up and run in order; during a call a handler may end itself or others.
  void onAppear(const LifeSign& owner, std::function<void()> handler);
  void onDisappear(const LifeSign& owner, std::function<void()> handler);
  void onDestroy(const LifeSign& owner, std::function<void()> handler);
  void onSizeChanged(const LifeSign& owner, std::function<void(Size)> handler);
  void onSize(const LifeSign& owner, const std::function<void(Size)>& handler);  // now, and whenever it changes

  // Called for the back key when no view of the page handles it (`HostView::onBack`). Only the last handler that still
  // lives is called; without one the page closes.
  void onBackKey(const LifeSign& owner, std::function<void()> handler);
  // True: the back key would first close something above the page, such as a card, a menu or the keyboard.
  bool isCovered();

  // The keyboard belongs to the field in which the user writes. Of all listeners, only the innermost around that field
  // gets the keyboard's height, and hears that it is down when it closes or moves to another field.
  struct Keyboard {
    bool isUp = false;
    double height = 0;  // 0 for a real keyboard
    friend bool operator==(const Keyboard&, const Keyboard&) = default;
  };
  void onKeyboard(const LifeSign& owner, HostView& around, std::function<void(Keyboard now)> handler);
  void focus(HostView& field);  // a text field; the keyboard comes with it
  void dropFocus();             // and with it the keyboard

  void statusBarLight(bool lightText);
  void statusBarByLook();  // white text in the dark look, and dark text in the light one
  void hideStatusBar();

  // For a page as high as the screen that leaves the page below in sight: that page doesn't disappear.
  void leavesOthersInSight() { m_isCard = true; }
  bool isCard() const { return m_isCard; }

  // True while something goes on here that would end with the page, such as a show that its user hosts: `popTo` leaves
  // the page open.
  std::function<bool()> goesOn;

  // Views above all others: dialogs, then the spinner and the questions above it, then toasts.
  enum class Above : std::uint8_t { Dialog, Loading, Toast };
  HostView& above(Above layer);

  // ---- For the code that drives the page
  // Sizes and places are those on the screen.
  void resize(Size size);
  void appear();
  void disappear();
  void destroy();  // once; runs the handlers while all views still stand
  void backKey();  // first ends the writing, where a keyboard is on the screen or the field holds words
  void missed();   // no view has heard a tap: that puts the keyboard away if something covers its field
  // For a tap beside a card. True: it has ended the writing there, and doesn't close the card with the words.
  bool keepWords(const HostView& card);
  void keyboard(Keyboard now);
  void touch(Touch::Phase phase, Point at);
  void tappedBeside(Point at);  // above a page that is lower than the screen: as the back key
  void wheel(Point at, Point delta);
  // The text field into which the keyboard writes; nothing when no field has the focus.
  TextTarget* typing() const;
  std::function<void(TextTarget* now)> onTyping;  // called when another field gets the focus
  bool needsLayout() const;
  void layout();
  // The area that must be painted again since the last call; empty when nothing changed.
  Rect takeDamage();
  std::function<void()> onDamage;  // for a page that lies inside another
  void paint(Painter& painter, Rect part);
  void changeAppearance();  // after `host.system.dark` has changed

 protected:
  int topPosition() const override;

 private:
  friend class ViewBackend;
  friend class ViewCore;
  // Called by its views.
  void damaged(const ViewCore& view);
  void arrangeLater(HostView& view);
  bool isHeld(const HostView& view) const;
  void place();
  void left(HostView& view);

  struct State;
  PageHost& m_page;
  PageRequest m_request;
  bool m_isCard = false;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
