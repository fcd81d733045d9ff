#pragma once
#include <functional>

#include "foundation/lists/ShowQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// Words about a task that is done, one after another. A tap leads to the task's page.
class TaskToasts {
 public:
  struct Toast {
    Value words;                   // "text" and "gotoUrl"
    std::function<void()> tapped;  // before the page opens
  };
  TaskToasts(PageHost& page, HostView& layer) : m_page(page), m_layer(layer) {}
  void add(Toast toast) { m_queue.add(std::move(toast)); }

 private:
  void show(const Toast& toast);

  PageHost& m_page;
  const Ref<HostView> m_layer;
  ShowQueue<Toast> m_queue{[this](const Toast& toast) { show(toast); }};
  Owned<HostView> m_toast;
  Lifetime m_life;
};

}  // namespace kx
