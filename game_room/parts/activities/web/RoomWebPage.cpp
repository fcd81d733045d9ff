/*
 * Puts a web view into its place if the host can make one, loads addresses into it and takes it
 * away when a load fails.
 */
#include "game_room/parts/activities/web/RoomWebPage.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"

namespace kx::room {

RoomWebPage::RoomWebPage(RoomContext& room, HostView& place) : m_room(room) {
  if (!room.host().makeWebView) return;
  const Ref<HostWebView> view = room.host().makeWebView();
  if (!view) return;
  view->fill();
  place.insert(Ref<HostView>(view));
  m_view = view;
}

void RoomWebPage::load(const std::string& address, std::function<void()> failed) {
  if (!m_view || !m_view->load) return;
  m_view->load(address, m_life, [this, failed = std::move(failed)](bool ok, const std::string&) {
    if (ok) return;
    // Copied before `destroy` lets go of the view, which may hold this very callback and its
    // captures.
    const auto tell = failed;
    destroy();
    if (tell) tell();
  });
}

void RoomWebPage::loadForUser(const std::string& address) {
  const std::string room = m_room.store().getRoomId(), user = m_room.store().self.getKanuId();
  // The ids go in under both spellings, so "u?a=1" becomes
  // "u?a=1&room_id=100&kanu_id=7&roomid=100&kanuid=7".
  load(address + "&room_id=" + room + "&kanu_id=" + user + "&roomid=" + room + "&kanuid=" + user);
}

void RoomWebPage::destroy() {
  if (m_view && m_view->destroy) m_view->destroy();
  m_view.reset();
}

}  // namespace kx::room
