/*
 * Declares the tool cards, which work on contexts owned by the caller. Those are held as
 * references, so they have to outlive this object.
 */
#pragma once
#include <memory>

#include "game_hall/pages/friends/WingChoice.h"
#include "game_room/core/RecordKibana.h"
#include "nimbus/core/PurchaseUtils.h"
#include "nimbus/core/TaskOperation.h"

namespace kx::nimbus {
class NimbusContext;
}

namespace kx::gallery {

// Tools that no page takes out of the box yet.
class ReadyTools {
 public:
  ReadyTools(HostView& column, hall::HallContext& hall, room::RoomContext& room, nimbus::NimbusContext& nimbus);

 private:
  void addWings(HostView& card);
  void addPages(HostView& row);
  void addApp(HostView& row);
  void addFeature(HostView& row);
  void addCounter(HostView& row);
  void buy();

  PageHost& m_page;
  hall::HallContext& m_hall;
  nimbus::NimbusContext& m_nimbus;
  const room::RecordKibana m_records;
  nimbus::PurchaseUtils m_coins;
  // Doubles as the switch: while it is set a count is running and a tap ends it; while empty, a
  // tap starts one.
  std::unique_ptr<nimbus::TaskOperation> m_counting;
  std::unique_ptr<hall::WingChoice> m_wings;
  int m_count = 0;
  Lifetime m_life;
};

}  // namespace kx::gallery
