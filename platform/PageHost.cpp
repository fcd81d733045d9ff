/*
 * Ties a page's window, content and callbacks to one object. The window exists from construction
 * on, while the content is made only in `start`. The destructor calls `end` too, so `end` must
 * bear being called twice.
 */
#include "platform/PageHost.h"

#include <utility>

#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostPackageManager.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// Callers rarely know which version of a page the phone has.
PageRequest withVersion(const Host& host, PageRequest request) {
  const auto& versionOf = host.packages.version;
  if (request.version.empty() && versionOf) request.version = versionOf(request.url);
  return request;
}

}  // namespace

PageHost::PageHost(Host& host, PageRequest request)
    : m_host(host), m_window(std::make_unique<PageWindow>(*this, withVersion(host, std::move(request)))) {}

PageHost::~PageHost() {
  end();
  // Has to follow `end`, which has just cut off the callbacks tied to `m_life`.
  loop().dropEnded();  // it may keep views
}

Loop& PageHost::loop() const { return m_host.loop; }
double PageHost::now() const { return m_host.now(); }
HostAnimation PageHost::animate(HostView& view) { return HostAnimation(m_host.animator, view); }

void PageHost::close() {
  if (closer) {
    // The loop gets its own copy, so `closer` may destroy this page without pulling the function
    // from under itself.
    post(m_life, closer);
  } else {
    m_host.navigator.close(*this);
  }
}

void PageHost::start(Size size) {
  m_window->resize(size);
  m_content = m_host.navigator.make(*this);
}

void PageHost::end() {
  loop().run([this] { m_window->destroy(); });
  m_content.reset();
  m_life.restart();
}

}  // namespace kx
