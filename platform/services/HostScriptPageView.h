#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class Host;
class PageHost;

// One of the app's script pages inside another page. It lives as long as the view is part of a window.
// `host.makeScriptPageView()` gives one.
class HostScriptPageView : public Chained<HostScriptPageView, HostView> {
 public:
  explicit HostScriptPageView(Host& host);
  ~HostScriptPageView() override;

  // A page's script file, or an address that ends in one. A page that no package knows stays empty.
  void load(std::string_view url, const Value& params = {});
  PageHost* page() const { return m_page.get(); }  // from the first layout on

 protected:
  void placeChildren(Rect box) override;
  void arrange() override;
  void drawContent(Painter& painter, Rect box) const override;
  bool catchesTouches() const override { return m_page != nullptr; }
  void touched(const Touch& touch) override;
  bool wheeled(Point delta) override;
  void attached() override { arrangeSoon(); }
  void detached() override { end(); }
  void appearanceChanged() override;

 private:
  void begin();
  void end();

  Host& m_host;
  std::string m_url;
  Value m_params;
  Rect m_box;
  std::unique_ptr<PageHost> m_page;
  Lifetime m_life;
};

}  // namespace kx
