/*
 * Collects what can be named in plain talk, with people called as this user would call them. Host
 * and voice are left out when nobody is found, so lines that need them are not said.
 */
#include "local_service/games/Chat.h"

#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"

namespace kx::service {

Chat::Chat(const GamePlace& place) : Game(place, talkIn(place.data, "room_talk")), m_voices(place.voices) {}

Record Chat::facts(std::string_view user) const {
  Record known = commonFacts(user).merge(seatFacts(m_person));
  known.set("owner", nameOf(m_room.info()["owner_info"], user, m_person));
  if (const Value host = m_room.find(m_room.host())) known.set("host", nameOf(host, user, m_person));
  if (const Value voice = m_room.find(m_voices.latest())) known.set("voice", nameOf(voice, user, m_person));
  return known;
}

}  // namespace kx::service
