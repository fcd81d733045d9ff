/*
 * Queues a function that makes the banner, not the banner itself, so the enter records are read
 * when the turn comes and not when the event arrives.
 */
#include "game_room/parts/notices/KXWolfComponentWelcomeViewPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/notices/entryBanners.h"

namespace kx::room {

KXWolfComponentWelcomeViewPresenter::KXWolfComponentWelcomeViewPresenter(RoomContext& room)
    : m_banners(room.layers().getLayerView(LAYER::HIGH_LEVEL).add<HostView>().fill().touchable(false)) {
  room.events().on<AddNormalUserToWelcomeQueue>(m_life, [this, &room](const AddNormalUserToWelcomeQueue& entry) {
    m_banners.add([&room, entry]() -> Ref<WelcomeBanner> {
      EnterRecords& entered = room.store().entered;
      const UserId& id = entry.guest.kanuid;
      // An empty result means no banner. When one guest has two entries waiting, the first sets
      // the mark and the second stops here.
      if (id.empty() || entered.checkEnterRecordStatus(id, EnterRecords::Banner) > 0) return {};
      entered.updateEnterRecordStatus(id, EnterRecords::Banner);
      return makeEntryBanner(room, entry);
    });
  });
}

}  // namespace kx::room
