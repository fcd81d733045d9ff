#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "platform/PageHost.h"
#include "platform/values/Value.h"

namespace kx {
class DebugLog;
class EventBus;
class FilePreLoadUtil;
class PageParams;
class TraceLogger;
struct ScreenMetrics;
}  // namespace kx

namespace kx::room {

class GiftSender;
class KXWolfBridge;
class KXWolfComponentIM;
class KXWolfRoomApiManager;
class KXWolfRoomDataProvider;
class KXWolfRoomMsgDataPool;
class KXWolfIMManager;
class RunningMode;
class KXWolfRoomSoundManager;
class LayerManager;
class ReportLogger;
class RoomActions;
struct RoomSettings;

// All that the components of one room page share, in the order in which it starts; it ends in reverse. Two rooms in
// one process do not know of each other.
//
// Include the header of a service where you use it: "game_room/core/api/KXWolfRoomApiManager.h" for `room.api()`.
class RoomContext {
 public:
  RoomContext(PageHost& page, const RoomSettings& settings);
  ~RoomContext();
  RoomContext(const RoomContext&) = delete;
  RoomContext& operator=(const RoomContext&) = delete;

  PageHost& page() const { return m_page; }
  Host& host() const { return m_page.host(); }
  const RoomSettings& settings() const { return m_settings; }

  EventBus& events() const;             // news between components
  const PageParams& params() const;     // what the page was opened with
  const ScreenMetrics& screen() const;  // sizes that layouts go by
  KXWolfBridge& bridge() const;         // the app's own services, with their fallbacks
  TraceLogger& trace() const;           // lines for a later search for faults
  ReportLogger& reports() const;
  KXWolfRoomMsgDataPool& store() const;  // the room as it is known now
  FilePreLoadUtil& files() const;        // effect files, fetched once
  KXWolfRoomApiManager& api() const;     // the game's servers
  GiftSender& gifts() const;
  KXWolfRoomDataProvider& provider() const;  // requests whose answers go to many components
  LayerManager& layers() const;              // twelve layers of views, from the background to the window

  DebugLog* debugLog() const;  // on test pages; nothing on others

  // For what must still happen when a component has gone, but not when the room has.
  const Lifetime& life() const;

  // The address of a picture, sound or animation on the game's content host.
  std::string resource(std::string_view path) const;

  // The room's own toast. An empty text and "nil" show nothing.
  void toast(std::string_view text, double seconds = 1.5) const;

  // What the main room adds while it runs. Each owner sets its pointer and clears it when it ends: check it before use.
  struct Running {
    RoomActions* page = nullptr;
    KXWolfIMManager* im = nullptr;
    KXWolfComponentIM* smallRoomIm = nullptr;  // a small room has no other
    KXWolfRoomSoundManager* sound = nullptr;
    RunningMode* mode = nullptr;
  } running;

  // Sent with every request once the main room has been entered: user, room and time of this visit.
  Value enterRoomSessionTime = 0;

 private:
  struct Services;
  PageHost& m_page;
  const RoomSettings& m_settings;
  std::unique_ptr<Services> m_services;
};

}  // namespace kx::room
