#pragma once
#include "foundation/api/ServiceClient.h"

namespace kx::room {

class RoomContext;

// The way to the service of hosted games, which is not the room's own. Its rows are in GameCenterRows.h.
class GameCenterApiManager final : public ServiceClient {
 public:
  GameCenterApiManager(RoomContext& room, bool isTest);
  Record baseParams() const override;

 private:
  Value known(std::string_view) const override { return {}; }
  void trace(const Operation& operation, const Value& params, const ApiReply& reply) const override;
  RoomContext& m_room;
};

}  // namespace kx::room
