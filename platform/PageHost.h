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

// One open page: its window, its time and what dies with it. A page's own objects reach the phone's services
// through `host()`.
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

  // What must still happen when an object of the page is gone, but not when the page is.
  const Lifetime& life() const { return m_life; }

  // ---- Messages above the page
  void toast(std::string_view text, double seconds = 2, int style = 2);
  // One spinner a page, which blocks all touches unless what lies below may be left. It is not counted: any
  // `hideLoading` takes it away.
  HostView& showLoading(bool blocks = true);
  void hideLoading();

  // Closes this page after the running event.
  void close();

  // ---- For whoever opens pages; usually that is the navigator.
  // Gives the window its size, then makes what the page's package keeps for it. What no package knows stays empty.
  void start(Size size);
  // The page's last moments: its destroy handlers while everything stands, then what its package kept, then all that
  // waits. Its views stand until this object ends.
  void end();
  std::function<void()> closer;  // who closes a page that the navigator does not know

 private:
  Host& m_host;
  std::unique_ptr<PageWindow> m_window;
  std::unique_ptr<Page> m_content;
  Lifetime m_life;
};

}  // namespace kx
