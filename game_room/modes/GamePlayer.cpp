/*
 * Brings the room's records to the table, and corrects it when a record was taken under a wrong
 * belief about a running round. DoubtfulRecord keeps the record with that belief, gathers later
 * seat changes, and replays them in settle() if the belief proves wrong.
 */
#include "game_room/modes/GamePlayer.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void GamePlayer::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  readyStatus = asInt(record["readyStatus"]);
  leads = asInt(record["isTempHost"]) != 0;  // 1, or his seat
}

void takeRecord(KXWolfRoomModeBaseDataPool& table, const Value& players, bool keepsSeats) {
  if (!keepsSeats) table.keepOnly(players);
  for (const Value& record : players.items()) table.upSeatUpdate(record);
}

void DoubtfulRecord::take(KXWolfRoomModeBaseDataPool& table, const Value& players, bool roundRuns) {
  takeRecord(table, players, roundRuns);
  m_players = players;
  m_believesInRound = roundRuns;
  m_changes.clear();
}

void DoubtfulRecord::changed(std::function<void()> again) {
  if (m_players) m_changes.push_back(std::move(again));
}

bool DoubtfulRecord::settle(KXWolfRoomModeBaseDataPool& table, bool roundRuns) {
  // Both are emptied before anything is replayed, so a second settle() does nothing and a replayed
  // change that calls changed() is not gathered again.
  const Value players = std::exchange(m_players, {});
  const auto changes = std::exchange(m_changes, {});
  if (!players || roundRuns == m_believesInRound || (roundRuns && changes.empty())) return false;
  if (roundRuns) {  // whoever has got up has kept his seat
    for (const Value& record : players.items()) {
      if (!table.getItemByKanuId(record["kanuid"].text())) table.upSeatUpdate(record);
    }
  } else {
    takeRecord(table, players, false);
  }
  for (const auto& again : changes) again();
  return true;
}

Value withPosition(const Value& record) {
  const Value seat = record["seatId"];
  // A seatId of 3 becomes position 3, even if the record had another position. The change is made
  // to a copy.
  return seat ? Value(record.copy().set("position", seat)) : record;
}

}  // namespace kx::room
