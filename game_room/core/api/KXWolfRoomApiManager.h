#pragma once
#include <string>
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx::room {

class RoomContext;

// The room's one way to the game's servers.
class KXWolfRoomApiManager final : public ServiceClient {
 public:
  explicit KXWolfRoomApiManager(RoomContext& room);

  Record baseParams() const override;

  // Log lines for the app's servers, unless the server has switched them off for this phone.
  void log2Kibana(std::string_view url, std::string_view message, std::string_view tag = "nil",
                  bool isForceUpload = false, const Value& unixTime = {});
  // Which button was pressed. An absent source sends the page's own.
  void DDStatistic(std::string_view button, const Value& source = {}, const Value& ext = {},
                   std::string_view extra = "") const;

 private:
  Value known(std::string_view name) const override;
  std::string addressOf(const Operation& operation) const override;
  Words wording() const override { return roomWords; }
  static std::string roomWords(const Host& host, const Operation& operation, const ApiReply& reply);
  void trace(const Operation& operation, const Value& params, const ApiReply& reply) const override;
  void wishWasLost(const Value& params) const override;

  RoomContext& m_room;
  Value m_logSwitch;  // as it was at the first line
};

}  // namespace kx::room
