/*
 * Answers how the own user is related to somebody, from two maps keyed by the other's id. The
 * server's table fills one and pairs made by games fill the other. A lookup asks the games' map
 * first, so a newer pair hides what the server told.
 */
#include "game_room/core/state/Relations.h"

#include <string_view>
#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void Relations::setRelationTable(const Value& reply) {
  // The order ranks the lists: an id in both "auction" and "marry" keeps its auction entry,
  // because try_emplace does not overwrite.
  constexpr std::pair<std::string_view, RelationMode> lists[] = {
      {"auction", RelationMode::Auction}, {"dating", RelationMode::Dating}, {"marry", RelationMode::Marriage}};
  // Pairs in m_made outlive a new table and still win in find.
  m_told.clear();
  for (const auto& [key, mode] : lists) {
    for (const Value& entry : reply[key].items()) {
      const Value name = entry["relation"];
      // The first one that has a name counts.
      if (name) m_told.try_emplace(entry["remoteid"].text(), Known{{name.text(), asInt(entry["type"])}, mode});
    }
  }
}

Relations::Known Relations::find(const UserId& remoteId) const {
  for (const ById* relations : {&m_made, &m_told}) {
    if (const auto found = relations->find(remoteId); found != relations->end()) return found->second;
  }
  return {};
}

Relations::Relation Relations::getRelationTip(const Value& remoteId) const { return find(remoteId.text()).relation; }

void Relations::updateLocalRelationCache(RelationMode mode, const Value& idA, const Value& idB,
                                         const std::string& name) {
  const Value self = m_room.store().self.getKanuId();
  const bool isA = sameId(idA, self);
  const UserId remoteId = (isA ? idB : idA).text();
  // A pair without the own user, or without another id, is not stored.
  if (remoteId.empty() || !(isA || sameId(idB, self))) return;
  if (find(remoteId).mode == RelationMode::Auction && mode != RelationMode::Auction) return;
  // With 7 as the own id, the pair (3, 7) is stored under 3 with type 2.
  m_made[remoteId] = Known{{name, isA ? 1 : 2}, mode};
}

}  // namespace kx::room
