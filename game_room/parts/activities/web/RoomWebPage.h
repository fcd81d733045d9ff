#pragma once
#include <functional>
#include <string>

#include "platform/services/HostWebView.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// A small web page at a place of the room. On phones without web pages, and when the page can't be loaded, its place
// stays empty.
class RoomWebPage {
 public:
  RoomWebPage(RoomContext& room, HostView& place);
  ~RoomWebPage() { destroy(); }

  // `failed` hears when there is nothing to see after all.
  void load(const std::string& address, std::function<void()> failed = {});
  // The same with the room and the user at the address's end, which needs a query of its own.
  void loadForUser(const std::string& address);
  void destroy();
  HostWebView* view() const { return m_view.get(); }

 private:
  RoomContext& m_room;
  Owned<HostWebView> m_view;
  Lifetime m_life;
};

}  // namespace kx::room
