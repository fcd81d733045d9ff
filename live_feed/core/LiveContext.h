#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "live_feed/core/LiveSettings.h"
#include "platform/PageHost.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class EventBus;
}

namespace kx::live {

class DynamicRequest;
class VideoViewWrapper;
class LiveTraceLog;

enum class LiveList : std::uint8_t { Feed, Followed };

// All that the parts of one page share.
class LiveContext {
 public:
  static constexpr double PreviewCorner = 10;  // of the picture that plays

  LiveContext(PageHost& page, const LiveSettings& settings, LiveList list);
  ~LiveContext();

  PageHost& page() const { return m_page; }
  Host& host() const { return m_page.host(); }
  const LiveSettings& settings() const { return m_settings; }
  bool isFeed() const { return m_list == LiveList::Feed; }
  bool isInSight() const { return m_isInSight; }  // no other page covers this one

  EventBus& events() const;
  DynamicRequest& api() const;
  LiveTraceLog& reports() const;
  VideoViewWrapper& preview() const;  // one for all rows: no more than one stream plays at a time

  // Rows that take the whole list, and tiles, two of which stand side by side.
  double rowWidth() const { return width() - 2 * SideMargin; }
  double tileWidth() const { return (rowWidth() - TileGap) / 2; }
  double width() const;  // of the page
  static constexpr double SideMargin = 15, TileGap = 7;

  void executeGoto(const Value& row) const;  // opens the goto of the row, if it has one

  // The parameters of the page decide what it asks the service for.
  const std::string& listPath() const { return m_listPath; }
  const std::string& isGrid() const { return m_isGrid; }
  const std::string& preSrc() const { return m_preSrc; }

 private:
  PageHost& m_page;
  const LiveSettings m_settings;
  const LiveList m_list;
  const std::string m_listPath, m_isGrid, m_preSrc;
  bool m_isInSight = true;
  struct Parts;
  std::unique_ptr<Parts> m_parts;
  Lifetime m_life;
};

// Posted when the user has followed a streamer: all buttons that offer it change.
struct StreamerFollowed {
  static constexpr std::string_view name = "StreamerFollowed";
  Value kanuid;
};
// The user wants to see other rooms.
struct PreviewReload {
  static constexpr std::string_view name = "preview_reload";
};

}  // namespace kx::live
