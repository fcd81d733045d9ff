#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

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

  // A page that lays itself out only once is shown larger or smaller when the phone is folded or unfolded: `zoomOn`
  // says how much, for the new size of the screen. Its own points stay as they were.
  void keepsLayout(std::function<double(Size screen)> zoomOn);
  double zoom() const;
  Point toOwn(Point onScreen) const;
  Size sizeOnScreen() const;

  // Handlers add up and run in order; a handler may end itself or others.
  void onAppear(const LifeSign& owner, std::function<void()> handler);
  void onDisappear(const LifeSign& owner, std::function<void()> handler);
  void onDestroy(const LifeSign& owner, std::function<void()> handler);
  void onSizeChanged(const LifeSign& owner, std::function<void(Size)> handler);
  void onSize(const LifeSign& owner, const std::function<void(Size)>& handler);  // now, and whenever it changes

  // What the page does with the back key when none of its views has a use for it (`HostView::onBack`). The last handler
  // that still lives hears of it; without one the page closes.
  void onBackKey(const LifeSign& owner, std::function<void()> handler);
  // Something lies above the page that the key closes first, such as a card, a menu or the keyboard.
  bool isCovered();

  // The keyboard belongs to the field that writes. Of all who listen, the innermost around that field hears how high it
  // stands, and that it is down when it goes or writes elsewhere.
  struct Keyboard {
    bool isUp = false;
    double height = 0;  // none for a real one
    friend bool operator==(const Keyboard&, const Keyboard&) = default;
  };
  void onKeyboard(const LifeSign& owner, HostView& around, std::function<void(Keyboard now)> handler);
  void focus(HostView& field);  // a text field; the keyboard comes with it
  void dropFocus();             // and with it the keyboard

  void statusBarLight(bool lightText);
  void statusBarByLook();  // white text in the dark look, and dark text in the light one
  // While something white does, the text is dark, whatever the page wishes.
  void coveredInWhite(bool covered);
  void hideStatusBar();

  // A page as high as the screen that leaves the one below in sight: that one doesn't disappear.
  void leavesOthersInSight() { m_isCard = true; }
  bool isCard() const { return m_isCard; }

  // Views above all others: dialogs, then the spinner and what is asked while it turns, then toasts.
  enum class Above : std::uint8_t { Dialog, Loading, Toast };
  HostView& above(Above layer);

  // ---- For whoever drives the page
  // Sizes and places are those on the screen.
  void resize(Size size);
  void appear();
  void disappear();
  void destroy();  // once; runs the handlers while all views still stand
  void backKey();
  void keyboard(Keyboard now);
  void touch(Touch::Phase phase, Point at);
  void wheel(Point at, Point delta);
  // The text field that the keyboard writes into; none while none has the focus.
  TextTarget* typing() const;
  std::function<void(TextTarget* now)> onTyping;  // hears when another one has it
  bool needsLayout() const;
  void layout();
  // What must be painted anew since the last call; empty when nothing changed.
  Rect takeDamage();
  std::function<void()> onDamage;  // for a page that lies inside another
  void paint(Painter& painter, Rect part);
  void changeAppearance();  // after `host.system.dark` has changed

 protected:
  int topPosition() const override;

 private:
  friend class ViewBackend;
  friend class ViewCore;
  // From its views.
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
