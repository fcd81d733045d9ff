#pragma once
#include <map>
#include <string>

#include "game_room/core/defs/GameType.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// The own user's relations to others: told by the server at the start, and changed by games since.
class Relations {
 public:
  explicit Relations(RoomContext& room) : m_room(room) {}

  // Everything anew: the reply's lists "auction", "dating" and "marry".
  void setRelationTable(const Value& reply);

  struct Relation {
    std::string name;  // empty: none
    int type = 0;      // which of the two the own user is
  };
  Relation getRelationTip(const Value& remoteId) const;
  // Stores a pair that a game has made. A relation from an auction is replaced only by another auction.
  void updateLocalRelationCache(RelationMode mode, const Value& idA, const Value& idB, const std::string& relation);

  // The texts about a relation: a list by type, for each name.
  Value getRelationTips() const { return m_tips; }
  void setRelationTips(const Value& tips) {
    if (tips) m_tips = tips;
  }

 private:
  struct Known {
    Relation relation;
    RelationMode mode{};
  };
  using ById = std::map<std::string, Known>;  // the other's id
  Known find(const UserId& remoteId) const;

  RoomContext& m_room;
  ById m_told, m_made;  // by the server, and by games since
  Value m_tips = Value::map();
};

}  // namespace kx::room
