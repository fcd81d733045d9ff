#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx {

class Host;
class PageHost;
struct Goto;
struct PageRequest;
struct Size;

enum class PageAnimation : std::uint8_t { Default, None, RightToLeft, BottomToTop };

// The object that a package keeps for each of its open pages; it ends with the page.
class Page {
 public:
  virtual ~Page() = default;
};

// The pages of a phone, the last on top. All functions take effect after the running event, so that a page may close
// itself. Names of scripts count with or without folders, ending and query. A name never means a card that lies over
// another page: it closes by itself.
//
// A half-screen page has a lower window and stands at the lower edge of the screen; the page below it stays in sight.
class HostNavigator {
 public:
  using Factory = std::function<std::unique_ptr<Page>(PageHost& page)>;

  explicit HostNavigator(Host& host);
  ~HostNavigator();

  // Makes pages known by the name of their script file, such as "KXWolfMain.vela". If `packages` are given, an address
  // that names another package doesn't lead here.
  void add(std::string_view script, Factory factory, std::initializer_list<std::string_view> packages = {});
  bool knows(std::string_view script) const;

  // Opens what a goto text names; an unreadable text opens nothing. `replace` closes the page now on top. Texts that
  // name no page of these packages are only recorded: they lead into the app's own screens.
  void open(std::string_view gotoText, PageAnimation animation = PageAnimation::Default, bool replace = false);

  void close(PageAnimation animation = PageAnimation::Default);  // the page that is on top now
  void close(PageHost& page, PageAnimation animation = PageAnimation::Default);
  void removePage(std::string_view script);  // the uppermost of that name, wherever it lies
  // Brings an open page to the top: those above it close. One with words in a field stays open below it, and so does
  // one that goes on.
  void popTo(std::string_view script);

  // Call it when the phone has another screen, as when it is unfolded. Pages that reached up to its top still do.
  void resize(Size screen) const;

  PageHost* top() const;
  const std::vector<std::unique_ptr<PageHost>>& pages() const;

  // Lies above all pages while they come and go: for toasts, and for what the phone itself shows.
  PageHost& glass() const;
  // A new toast replaces the last. Pages have `PageHost::toast`; this is for callers whose page may have gone.
  void toast(std::string_view text, double seconds = 2, int style = 2) const;

  // Called for every goto text that `open` gets, readable or not.
  std::function<void(std::string_view gotoText, PageAnimation animation, bool replace)> onOpen;
  // Called when another page lies on top, or none. The page that lay there may still be painted.
  std::function<void(PageHost* top, PageAnimation animation)> onTopChanged;

  // Switches the phone off: all pages end at once, the top one first.
  void end();

 private:
  friend class Host;
  friend class HostScriptPageView;
  friend class PageHost;
  PageHost& openNow(PageRequest request, PageAnimation animation = PageAnimation::Default, bool half = false);
  std::unique_ptr<Page> make(PageHost& page) const;
  void endLater(std::unique_ptr<PageHost> page);  // for a page that lay inside another
  void layOut();

  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
