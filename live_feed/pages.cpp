/*
 * Registers the pages of the feed under their script names. Opening one makes a LivePage, which
 * builds the context and then the view on it as soon as the window has a height.
 */
#include "live_feed/pages.h"

#include <memory>
#include <optional>

#include "live_feed/core/LiveContext.h"
#include "live_feed/page/Dynamic2GridStyleView.h"
#include "live_feed/page/DynamicDefaultView.h"
#include "live_feed/page/FollowListView.h"
#include "live_feed/page/gridPages.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

// Rows are as wide as the window was at the start, so a page whose window has no height yet waits for one.
template <class View>
class LivePage final : public Page {
 public:
  // A window that has its height starts the page at once, within the constructor; otherwise the
  // first size with a height does.
  LivePage(PageHost& page, const LiveSettings& settings) : m_page(page), m_settings(settings) {
    if (page.window().size().height > 0) {
      start();
    } else {
      page.window().onSizeChanged(m_waits, [this](Size size) {
        if (size.height > 0) start();
      });
    }
  }

 private:
  void start() {
    // Ends the listening, so that a later change of size does not build the page a second time.
    m_waits.restart();
    m_live.emplace(m_page, m_settings, View::List);
    m_view.emplace(*m_live);
  }

  PageHost& m_page;
  const LiveSettings m_settings;
  // Stands before the view, which refers to it: the view is destroyed first.
  std::optional<LiveContext> m_live;
  std::optional<View> m_view;
  Lifetime m_waits;
};

template <class View>
void addPage(Host& host, const LiveSettings& settings, std::string_view script) {
  // The settings are captured by value, since pages are made long after this call has returned.
  host.navigator.add(script, [settings](PageHost& page) { return std::make_unique<LivePage<View>>(page, settings); });
}

}  // namespace

void addLiveFeedPages(Host& host, const LiveSettings& settings) {
  addPage<Dynamic2GridStyleView>(host, settings, "dynamic.vela");
  addPage<FollowListView>(host, settings, "followList.vela");
  addPage<DynamicDefaultView>(host, settings, "dynamicTable.vela");
  addPage<DynamicGridStyleView>(host, settings, "dynamicGrid.vela");
  addPage<DynamicStyle2View>(host, settings, "dynamicThree.vela");
}

}  // namespace kx::live
