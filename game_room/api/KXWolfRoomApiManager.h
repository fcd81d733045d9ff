#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "game_room/api/Operation.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class HostHttpClient;
struct HttpReply;
}  // namespace kx

namespace kx::room {

class RoomContext;

// What came of a request. There is always one, exactly one unless a kept answer comes first.
struct ApiReply {
  bool ok = false;
  int code = 0;            // of a refusal
  std::string message;     // likewise; may be empty
  Value data;              // the answer's "data", with "goto" as "gotoStr"; an empty map when there is none
  Value reply, error;      // both maps as they came; either may be absent
  double timesec = 0;      // the server's time
  bool lacksCoins() const { return code == 416 || code == 508; }
};

// The room's one way to the game's servers. Each request carries the common parameters; an operation's own fields win.
class KXWolfRoomApiManager {
 public:
  using Done = std::function<void(const ApiReply& reply)>;
  using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

  explicit KXWolfRoomApiManager(RoomContext& room);
  ~KXWolfRoomApiManager();

  void call(const Operation& operation, Fields fields, const LifeSign& owner, Done done) const;
  void call(const Operation& operation, const Value& fields, const LifeSign& owner, Done done) const;
  void call(const Operation& operation, Fields fields = {}) const;  // nobody waits for the answer

  // For paths that no row names.
  void post(std::string_view path, const Value& params, const LifeSign& owner, std::function<void(const HttpReply&)> done,
            unsigned rules = 0) const;
  Value baseParams() const;

  // The failure as the operation's row wants it shown.
  void showFailure(const Operation& operation, const ApiReply& reply) const;
  void handleServerError(const ApiReply& reply) const;

  // Lines that the game's people read, unless the server has switched them off for this phone.
  void log2Kibana(std::string_view url, std::string_view message, std::string_view tag = "nil", bool isForceUpload = false,
                  const Value& unixTime = {});
  // Which button was pressed. An absent source sends the page's own.
  void DDStatistic(std::string_view button, const Value& source = {}, const Value& ext = {}, std::string_view extra = "") const;

 private:
  Value paramsOf(const Operation& operation, const Value& fields) const;
  std::string addressOf(const Operation& operation) const;
  Value known(std::string_view name) const;
  ApiReply read(const Operation& operation, const HttpReply& reply) const;
  void trace(const Operation& operation, const Value& params, const ApiReply& reply) const;

  RoomContext& m_room;
  std::unique_ptr<HostHttpClient> m_http;
  Value m_logSwitch;  // as it was at the first line
};

}  // namespace kx::room
