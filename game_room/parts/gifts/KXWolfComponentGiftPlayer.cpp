/*
 * Turns each ShowGiftEffect into a play task for the host's gift player, and into events for the
 * chat, the seats and the running mode. A gift to one receiver and a gift to several take separate
 * paths, but both make the player on first use through preparePlayer. The player hands the played
 * message back as JSON at the start and the end of each animation, and from these callbacks come
 * the film state and the coins on the seats. CloseEffect drops what is queued and resets the film.
 */
#include "game_room/parts/gifts/KXWolfComponentGiftPlayer.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/messages/chatMessages.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/smallRoom.h"
#include "game_room/parts/gifts/giftToPlay.h"
#include "platform/Host.h"
#include "platform/services/HostGiftPlayer.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr int InRoom = 7;  // where the player's gifts come from
constexpr double FilmLevel = 5;
constexpr std::string_view PetGifts[] = {"普通精灵球", "高级精灵球", "精灵球", "大师精灵球"};

}  // namespace

KXWolfComponentGiftPlayer::KXWolfComponentGiftPlayer(RoomContext& room, HostView& layer)
    : m_room(room), m_layer(layer) {
  room.events().on<ShowGiftEffect>(m_life, [this](const ShowGiftEffect& shown) { showGiftEffect(shown.gift); });
  room.events().on<CloseEffect>(m_life, [this](const CloseEffect&) { cleanTasks(); });
}

KXWolfComponentGiftPlayer::~KXWolfComponentGiftPlayer() { dropPlayer(); }

// ---- A gift was given

void KXWolfComponentGiftPlayer::showGiftEffect(const Value& message) {
  if (goesToSeveral(message)) return showToSeveral(message);
  showToOne(message);
}

void KXWolfComponentGiftPlayer::showToSeveral(const Value& message) {
  const auto receivers = receiversOf(message);
  // A message that names nobody stops here: no chat line, nothing for the seats, and no player is
  // made for it.
  if (receivers.empty()) return;
  preparePlayer();
  // Without bridge support, or in a small room, the message is split and each receiver becomes a
  // task of his own.
  const bool together = m_room.bridge().isGiftPlaySupportMultiPlay() && !isSmallRoom(m_room);
  if (m_player && m_player->playMulti && together) {
    // With effects off this branch plays nothing, yet the game, the chat and the seats below still
    // hear of the gift.
    if (showsEffects()) m_player->playMulti(message);
  } else {
    for (const Value& each : forEachReceiver(message)) addPlayTaskWithData(each);
  }
  for (const Value& receiver : receivers) tellGame(message, receiver["kanuid"].text());
  addChatLine(message);
  const Value sent = message["vgift_info"];
  AddMicGiftEffectQueue toSeats{.run = sent["repeatId"].text(), .icon = sent["img"].text()};
  for (const Value& each : sent["repeatIds"].items())
    toSeats.receivers.push_back({each["kanuid"].text(), asInt(each["num"])});
  m_room.events().post(toSeats);
}

void KXWolfComponentGiftPlayer::showToOne(const Value& message) {
  const Value extra = message["gift_info"]["extra"];
  const UserId sender = message["sender"]["kanuid"].text(), receiver = message["receiver"]["kanuid"].text();
  addPlayTaskWithData(message);
  addChatLine(message);
  tellGame(message, receiver);
  // The effect flies between two faces, so it needs a known sender who is not also the receiver.
  if (extra["type"].num() == 1 && !sender.empty() && sender != receiver)
    m_room.events().post(AddFaceGiftEffectQueue{extra, sender, receiver});
}

void KXWolfComponentGiftPlayer::addChatLine(const Value& message) const {
  if (message["is_show_text"].num() != 1) return;
  ChatGiftMessage line = giftLine(message);
  // The line says 1 whatever repeatTimes holds: a message with 3 roses still reads as one.
  line.count = "1";
  m_room.events().post(line);
}

void KXWolfComponentGiftPlayer::tellGame(const Value& message, const UserId& receiver) const {
  if (auto* mode = m_room.running.mode) mode->dealGiftEffectMessage(message["sender"]["kanuid"].text(), receiver);
}

// ---- The app's player

bool KXWolfComponentGiftPlayer::showsEffects() const { return m_room.store().switches.getSimpleScreen() != 0; }

// Makes the player once and keeps it until dropPlayer. Where the host offers none, m_player stays
// null, so callers must test it.
void KXWolfComponentGiftPlayer::preparePlayer() {
  const Host& host = m_room.host();
  if (m_player || !host.makeGiftPlayer) return;
  m_player = host.makeGiftPlayer(*m_layer, InRoom, host.system.isIos() ? 130 : 90);
  m_player->onStart(m_life, [this](const std::string& message) { started(parseJson(message)); });
  m_player->onEnd(m_life, [this](const std::string& message) { ended(parseJson(message)); });
}

void KXWolfComponentGiftPlayer::addPlayTaskWithData(const Value& message) {
  preparePlayer();
  // Effects are off when getSimpleScreen gives 0. The task is then left out, and since no end is
  // reported for it, no coins follow either.
  if (m_player && showsEffects()) m_player->play(giftToPlay(m_room, message));
}

// It may be the one who speaks.
void KXWolfComponentGiftPlayer::dropPlayer() {
  if (!m_player) return;
  if (m_player->destroy) m_player->destroy();
  // The exchange leaves m_player null, so the next preparePlayer makes a new player while the loop
  // takes over the old one.
  m_room.page().loop().retire(std::exchange(m_player, nullptr));
}

void KXWolfComponentGiftPlayer::cleanTasks() {
  const bool isIos = m_room.host().system.isIos();
  // On iOS the player is dropped without a clear. Elsewhere it is cleared and then dropped, and
  // one that has no clear is kept.
  if (m_player && m_player->clear && !isIos) m_player->clear();
  if (isIos || (m_player && m_player->clear)) dropPlayer();
  m_film.clear();
  m_room.events().post(GiftFilmPlays{false});
}

void KXWolfComponentGiftPlayer::started(const Value& message) {
  // The match is by the exact name, so a gift that is renamed no longer posts PlayGiftStart.
  if (std::ranges::count(PetGifts, message["gift_info"]["name"].text())) m_room.events().post(PlayGiftStart{});
  noteFilm(message, true);
}

// Coins wait for the end of the animation, not for the arrival of the gift.
void KXWolfComponentGiftPlayer::ended(const Value& message) {
  noteFilm(message, false);
  playCoins(message);
  m_room.events().post(GiftPlayed{});
}

// Only a gift to several of level 5 or more counts as a film. The first to start holds m_film
// until the same productid ends: if A starts and then B, the end of B changes nothing and the end
// of A clears it. The state is posted at each start and end, even when it is the same as before.
void KXWolfComponentGiftPlayer::noteFilm(const Value& message, bool plays) {
  const Value gift = message["gift_info"];
  if (goesToSeveral(message) && gift["level"].num() >= FilmLevel) {
    const std::string film = gift["productid"].text();
    if (plays && m_film.empty()) m_film = film;
    if (!plays && m_film == film) m_film.clear();
  }
  m_room.events().post(GiftFilmPlays{!m_film.empty()});
}

// ---- Coins on the receivers' seats

void KXWolfComponentGiftPlayer::playCoins(const Value& message) const {
  const Value sent = message["vgift_info"];
  if (!goesToSeveral(message))
    return playCoins(message["receiver"], coinLevel(sent["price"], sent["repeatTimes"].num(1)));
  // Each receiver counts his own num here, so one gift can give two seats different levels.
  for (const Value& each : receiversOf(message)) playCoins(each, coinLevel(sent["price"], each["num"].num()));
}

void KXWolfComponentGiftPlayer::playCoins(const Value& receiver, int level) const {
  const UserId kanuid = receiver["kanuid"].text();
  m_room.events().post(HostPlayCoinEffect{kanuid, level});
  if (auto* mode = m_room.running.mode) mode->playSeatCoinEffect(kanuid, level);
}

}  // namespace kx::room
