#pragma once
#include <memory>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class Host;
class PageHost;

// One of our own pages inside another. It lives as long as the view is part of a window.
// `host.makeScriptPageView()` gives one.
class HostScriptPageView : public Chained<HostScriptPageView, HostView> {
 public:
  explicit HostScriptPageView(Host& host);
  ~HostScriptPageView() override;

  // A page's script file, or an address that ends in one. What no package knows stays empty.
  void load(std::string_view url, const Value& params = {});
  PageHost* page() const { return m_page.get(); }

 protected:
  void placeChildren(Rect box) override;
  void drawContent(Painter& painter, Rect box) const override;
  void detached() override;

 private:
  void end();
  Host& m_host;
  std::unique_ptr<PageHost> m_page;
  Lifetime m_life;
};

}  // namespace kx
