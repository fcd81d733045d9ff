/*
 * Sorts entries into small banners and large effects. Cars and high welcomes become a start
 * function that is posted to the room; the effect itself is built only when that function is
 * called, and it reports back through finish. Lower welcomes go to the banner line instead and
 * skip the checks of addOneEffect.
 */
#include "game_room/parts/notices/KXWolfComponentFriendWelcomeViewPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/notices/EntryEffect.h"
#include "game_room/parts/notices/entryBanners.h"

namespace kx::room {
namespace {

// An animation level of 2 still gets a banner, 3 gets the large effect.
constexpr int WithWings = 3;

HostView& addLayer(const RoomContext& room) {
  return room.layers().getLayerView(LAYER::HIGH_LEVEL).add<HostView>().fill().touchable(false);
}

}  // namespace

KXWolfComponentFriendWelcomeViewPresenter::KXWolfComponentFriendWelcomeViewPresenter(RoomContext& room)
    : m_room(room), m_bannerLayer(addLayer(room)), m_effectLayer(addLayer(room)), m_banners(*m_bannerLayer) {
  room.events().on<AddCarSvgaToWelcomeQueue>(m_life, [this](const AddCarSvgaToWelcomeQueue& entry) {
    // The entry is copied into the function, since it is played long after the event has been
    // handled.
    addOneEffect(entry.kanuid, EnterRecords::Car, [this, car = entry] { return playCar(m_room, *m_effectLayer, car); });
  });
  room.events().on<AddUserToWelcomeQueue>(m_life, [this](const AddUserToWelcomeQueue& entry) {
    if (entry.animationLevel < WithWings)
      return m_banners.add([this, entry] { return makeFriendBanner(m_room, entry); });
    addOneEffect(entry.guest.kanuid, EnterRecords::Welcome,
                 [this, entry] { return playFriends(m_room, *m_effectLayer, entry); });
  });
}

// Defined here because the header only declares EntryEffect, and deleting m_effect needs the whole
// type.
KXWolfComponentFriendWelcomeViewPresenter::~KXWolfComponentFriendWelcomeViewPresenter() = default;

// Each kind is shown once an entry, and only while the guest is here and the user wants to see effects.
void KXWolfComponentFriendWelcomeViewPresenter::addOneEffect(const UserId& kanuid, int flag, Play play) {
  const auto start = [this, kanuid, flag, play = std::move(play)](const std::function<void()>& finish) {
    EnterRecords& entered = m_room.store().entered;
    const bool isUnwanted = m_room.store().switches.getSimpleScreen() == 0;
    // An effect that is skipped must call finish too, as this is how its turn is given back.
    if (isUnwanted || entered.checkEnterRecordStatus(kanuid, flag) > 0) return finish();
    // Marked before it plays, so a second entry of the same kind that is already waiting finds the
    // mark and is skipped.
    entered.updateEnterRecordStatus(kanuid, flag);
    m_effect = play();
    m_effect->onEnd([this, finish] {
      m_room.page().loop().retire(std::move(m_effect));  // it is the one who speaks
      // A short pause parts this effect from the next one.
      m_room.page().after(0.1, m_life, finish);
    });
  };
  m_room.events().post(AddRoomEffect{
      .owner = m_life, .start = start, .level = EffectLevel::MiddleLevel, .ofMode = false, .waitsForFilm = true});
}

}  // namespace kx::room
