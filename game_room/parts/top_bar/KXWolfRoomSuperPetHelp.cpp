/*
 * Queues the pets that the room's messages announce and shows one card for each gift that starts
 * to play, oldest first. A pet whose action is "h5" skips the queue and goes to the web side as an
 * event. The queue is what joins the two handlers: a gift that finds it empty shows no card.
 */
#include "game_room/parts/top_bar/KXWolfRoomSuperPetHelp.h"

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/parts/top_bar/playOnce.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr std::string_view PetCards = "room_superPet_cards";

}  // namespace

KXWolfRoomSuperPetHelp::KXWolfRoomSuperPetHelp(RoomContext& room) : m_room(room) {
  room.running.im->named.on(PetCards, m_life, [this](const Value& pet) {
    if (pet["action"].text() != "h5") return m_petQueue.push_back(pet);
    m_room.host().events.post(PetCards, eventMessage(Value::map({{"info", pet}}), WebSide));
  });
  // Android shows the ball at once, iOS when it has been read.
  room.events().on<PlayGiftStart>(m_life, [this](const PlayGiftStart&) {
    if (m_room.host().system.isIos()) return dealGiftQueue();
    // The wait hangs on m_life, so that it can't reach this object once it is gone.
    m_room.page().after(3, m_life, [this] { dealGiftQueue(); });
  });
}

void KXWolfRoomSuperPetHelp::dealGiftQueue() {
  if (m_petQueue.empty()) return;
  // Copied before the pop, which destroys the element that front refers to.
  const Value pet = m_petQueue.front();
  m_petQueue.pop_front();
  loadCardResult(pet);
}

void KXWolfRoomSuperPetHelp::loadCardResult(const Value& pet) const {
  // The size is meant for a column of 375: at 750 the text is 48 instead of 24.
  const double type = pet["type"].num(), textSize = 24 * m_room.screen().column / 375;
  const auto text = [textSize](std::string_view key, const Value& shown) {
    return SvgaText{.key = std::string(key), .text = shown.text(), .size = textSize, .color = Ink, .bold = true};
  };
  // Type 2 takes petSuper.1.svga, 1 takes petLow1.svga and 0 takes petNone.svga.
  playOnce(m_room, {.source = gradeFile(m_room, type > 1    ? "petSuper.1.svga"
                                                : type == 1 ? "petLow1.svga"
                                                            : "petNone.svga"),
                    .height = 1,
                    .texts = {text("key3", pet["name"]), text("key1", pet["num"])},
                    .images = {{.key = "key2", .address = pet["icon"].text()}}})
      .gravity({Align::Center, Align::End})
      .marginBottom(200);
}

}  // namespace kx::room
