#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostAnimation.h"

namespace kx {

class Host;
class Page;
class PageWindow;
struct PageRequest;

// One open page: its window, its time, and the callbacks that end with it. A page's own objects reach the phone's
// services through `host()`.
class PageHost {
 public:
  PageHost(Host& host, PageRequest request);
  ~PageHost();

  Host& host() const { return m_host; }
  PageWindow& window() const { return *m_window; }
  Loop& loop() const;
  double now() const;

  void after(double seconds, const LifeSign& owner, Task task) { loop().after(seconds, owner, std::move(task)); }
  void post(const LifeSign& owner, Task task) { after(0, owner, std::move(task)); }
  HostAnimation animate(HostView& view);

  // For what must still happen when an object of the page has gone, but not when the page has.
  const Lifetime& life() const { return m_life; }

  // ---- Messages above the page
  void toast(std::string_view text, double seconds = 2, int style = 2);
  // One spinner for each page. It blocks all touches, unless the user may leave what lies below. It is not counted: any
  // `hideLoading` removes it.
  HostView& showLoading(bool blocks = true);
  void hideLoading();

  // Closes this page after the running event.
  void close();

  // ---- For the code that opens pages, usually the navigator.
  // Gives the window its size, then makes what the page's package keeps for it. A page that no package knows stays
  // empty.
  void start(Size size);
  // Ends the page: runs its destroy handlers while everything stands, then frees what its package kept, then drops all
  // callbacks. The views stand until this object ends.
  void end();
  const Page* content() const { return m_content.get(); }  // nothing while it is being made
  std::function<void()> closer;  // closes a page that the navigator doesn't know, such as one inside another

 private:
  Host& m_host;
  std::unique_ptr<PageWindow> m_window;
  std::unique_ptr<Page> m_content;
  Lifetime m_life;
};

}  // namespace kx
