/*
 * Sets up what the cells and managers of one page share and opens rooms for them. The page's
 * parameters are read once, in the constructor, and stay fixed. The event bus, the client, the
 * reports and the preview live in Parts, which the header only declares, so that users of the
 * context needn't include them.
 */
#include "live_feed/core/LiveContext.h"

#include "foundation/events/EventBus.h"
#include "live_feed/core/DynamicRequest.h"
#include "live_feed/core/LiveTraceLog.h"
#include "live_feed/core/VideoViewWrapper.h"
#include "platform/Host.h"
#include "platform/services/Goto.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

std::string param(const PageHost& page, std::string_view key, std::string_view otherwise) {
  return page.window().params()["urlParams"][key].text(otherwise);
}

// A page may ask for another list, but always of the live service: the slash keeps a whole address from being one.
std::string listPath(const PageHost& page, LiveList list) {
  // The list of followed streamers has a fixed path; the "api" parameter counts for the feed
  // alone.
  if (list == LiveList::Followed) return "/rec/home/living/followList";
  const std::string path = param(page, "api", "/rec/home/living/list");
  return path.starts_with('/') ? path : '/' + path;
}

}  // namespace

// Built from a context that is not finished: page() and settings() work already, but events(),
// api(), reports() and preview() don't until m_parts is set. The bus is declared first, so it is
// destroyed after the others.
struct LiveContext::Parts {
  explicit Parts(LiveContext& live)
      : api(live.page(), live.settings().api), reports(live.page()), preview(live, 0.3, PreviewCorner) {}
  EventBus events;
  DynamicRequest api;
  LiveTraceLog reports;
  VideoViewWrapper preview;
};

// The order of the members matters: isFeed() needs m_list, and Parts needs the page and the
// settings. The function listPath is named in full because the method of that name hides it.
LiveContext::LiveContext(PageHost& page, const LiveSettings& settings, LiveList list)
    : m_page(page),
      m_settings(settings),
      m_list(list),
      m_listPath(kx::live::listPath(page, list)),
      m_isGrid(param(page, "is_grid", "0")),
      m_preSrc(isFeed() ? param(page, "preSrc", "") : ""),
      m_parts(std::make_unique<Parts>(*this)) {
  // m_isInSight starts as true, so the page counts as visible before its first onAppear.
  page.window().onAppear(m_life, [this] { m_isInSight = true; });
  page.window().onDisappear(m_life, [this] { m_isInSight = false; });
}

// Defined here because unique_ptr can delete Parts only where the type is complete.
LiveContext::~LiveContext() = default;

double LiveContext::width() const { return m_page.window().size().width; }

EventBus& LiveContext::events() const { return m_parts->events; }
DynamicRequest& LiveContext::api() const { return m_parts->api; }
LiveTraceLog& LiveContext::reports() const { return m_parts->reports; }
VideoViewWrapper& LiveContext::preview() const { return m_parts->preview; }

// "tap_goto" may also be the stream of a preview, which is no way into the room.
void LiveContext::executeGoto(const Value& row) const {
  // A row with neither target gives an empty text, and nothing opens.
  const std::string to = row[readGoto(row["tap_goto"].text()) ? "tap_goto" : "action"].text();
  if (!to.empty()) host().navigator.open(to, PageAnimation::None);
}

}  // namespace kx::live
