/*
 * Builds the services that the components of one room page share, owns them in a single Services
 * object, and hands them out through accessors. Construction has two stages: Services makes its
 * direct members first, then the RoomContext constructor makes the debug log, store, api and gift
 * sender, which are held by pointer. Until that second stage is done, the accessors cannot be used
 * freely.
 */
#include "game_room/core/RoomContext.h"

#include "foundation/events/EventBus.h"
#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/logs/DebugLog.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/warnOfOldApp.h"
#include "foundation/toast/KZToast.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/ReportLogger.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Who, where and with which build: on every line of the logs.
Value commonLine(const RoomContext& room) {
  // Read anew at each call, so a line carries the ids that the store holds at that moment.
  const KXWolfRoomMsgDataPool& store = room.store();
  return Value::map({{"kanuId", store.self.getKanuId()},
                     {"roomId", store.getRoomId()},
                     {"uuid", store.getUUID()},
                     {"showRoomId", store.getRoomShowRoomId()},
                     {"velaPlatform", room.host().system.isIos() ? "ios" : "android"},
                     {"velaVersion", KXWolfInnerVersion},
                     {"appVersion", room.host().system.appVersion}});
}

}  // namespace

// Each may use those above it from its beginning to its end.
struct RoomContext::Services {
  // While this runs, m_services is not set yet, so no accessor that goes through it may be called
  // on `room`. page() and settings() do work, because their members are declared before
  // m_services. Services made here can keep the reference for later, but must not ask the room for
  // one another in their constructors.
  explicit Services(RoomContext& room)
      : params(room.page(), room.settings().allowsTestPages),
        screen(ScreenMetrics::of(room.page())),
        bridge(room),
        trace(room.host(),
              {.roomId = [&room] { return room.store().getRoomId(); }, .common = [&room] { return commonLine(room); }}),
        reports(room),
        files(room.page()),
        provider(room),
        layers(room) {}

  EventBus events;
  PageParams params;
  ScreenMetrics screen;
  KXWolfBridge bridge;
  // Its callbacks look the store up when they are called, since no store exists yet when they are
  // made.
  TraceLogger trace;
  ReportLogger reports;
  FilePreLoadUtil files;
  // These four pointers are still null while the provider and the layers below are constructed.
  // Their place in the list decides the order of the end: gifts go before the api, the api before
  // the store, and all of them after the provider and the layers.
  std::unique_ptr<DebugLog> debugLog;
  std::unique_ptr<KXWolfRoomMsgDataPool> store;
  std::unique_ptr<KXWolfRoomApiManager> api;
  std::unique_ptr<GiftSender> gifts;
  KXWolfRoomDataProvider provider;
  LayerManager layers;
  Lifetime life;
};

// Page and settings are kept as references, so both must outlive the room.
RoomContext::RoomContext(PageHost& page, const RoomSettings& settings)
    : m_page(page), m_settings(settings), m_services(std::make_unique<Services>(*this)) {
  Services& services = *m_services;
  if (services.params.showsDebugView()) services.debugLog = std::make_unique<DebugLog>(page.host());
  // From here on m_services is set, and each new object may use those made before it. The api can
  // reach the store in its constructor, but the store cannot reach the api: that accessor would
  // dereference a null pointer.
  services.store = std::make_unique<KXWolfRoomMsgDataPool>(*this);
  services.api = std::make_unique<KXWolfRoomApiManager>(*this);
  services.gifts = std::make_unique<GiftSender>(*this);
  warnOfOldApp(page);
  keepLayout(page, services.screen);
  // The reference to the screen stays valid because Services lives on the heap and the listener is
  // bound to its life. Layouts that read screen() later see the new width and height.
  page.window().onSizeChanged(services.life, [&screen = services.screen](Size size) {
    screen.width = size.width;
    screen.height = size.height;
  });
}

// Runs before m_services is destroyed, so the life is restarted while every service still exists.
RoomContext::~RoomContext() { m_services->life.restart(); }

EventBus& RoomContext::events() const { return m_services->events; }
const PageParams& RoomContext::params() const { return m_services->params; }
const ScreenMetrics& RoomContext::screen() const { return m_services->screen; }
KXWolfBridge& RoomContext::bridge() const { return m_services->bridge; }
TraceLogger& RoomContext::trace() const { return m_services->trace; }
ReportLogger& RoomContext::reports() const { return m_services->reports; }
KXWolfRoomMsgDataPool& RoomContext::store() const { return *m_services->store; }
FilePreLoadUtil& RoomContext::files() const { return m_services->files; }
KXWolfRoomApiManager& RoomContext::api() const { return *m_services->api; }
GiftSender& RoomContext::gifts() const { return *m_services->gifts; }
KXWolfRoomDataProvider& RoomContext::provider() const { return m_services->provider; }
LayerManager& RoomContext::layers() const { return m_services->layers; }
// Null unless the page shows the debug view, so callers must check it.
DebugLog* RoomContext::debugLog() const { return m_services->debugLog.get(); }
const Lifetime& RoomContext::life() const { return m_services->life; }

// The host has two folders: the newer one is named by its paths.
std::string RoomContext::resource(std::string_view path) const {
  // "s1/a.png" is added to the base address as it is, while "a.png" becomes "w/u/others/a.png". No
  // slash is put between base and path, so the base has to end with one.
  const std::string_view folder = path.starts_with("s1/") ? "" : "w/u/others/";
  return serviceAddress(*this, m_settings.resources) + std::string(folder) + std::string(path);
}

void RoomContext::toast(std::string_view text, double seconds) const { KZToast(m_page, text, {.seconds = seconds}); }

}  // namespace kx::room
