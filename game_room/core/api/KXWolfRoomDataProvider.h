#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "game_room/core/api/roomCalls.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
enum class MessageID : std::int64_t;

// Requests whose answers reach many places at once, or that depend on how far the room has come.
class KXWolfRoomDataProvider {
 public:
  explicit KXWolfRoomDataProvider(RoomContext& room) : m_room(room) {}

  // An answer never undoes a push that came after its question: keep `pushCount()` with the question, and ask
  // `hasComeSince` when the answer comes.
  void pushed(MessageID push) { m_pushes[push] = ++m_pushCount; }
  int pushCount() const { return m_pushCount; }
  bool hasComeSince(int count, MessageID push) const;

  // Asks for more about the room, and spreads it over the store and the components. Runs at each join and after each
  // full sync.
  void networkSyncRoomInfo();

  // Sends the quit request, once and only from a room that was joined. `done` runs exactly once, also when there is
  // nothing to send: the way out waits for it.
  void networkQuitRoom(std::optional<int> favorite, std::optional<int> leaveReason, const LifeSign& owner,
                       std::function<void()> done);
  void networkQuitWin();

  // `done` gets "" when he is in no room, and nothing when no answer came.
  void getFollowRoomInfo(const Value& kanuid, const LifeSign& owner,
                         std::function<void(const std::optional<RoomId>& roomId)> done);
  void networkUserProfile(const Value& kanuid, const LifeSign& owner, std::function<void(const Value& profile)> done);

  // The gift that has a button in the dock, to the host, else to the room's owner.
  bool sendBottomGift();                         // false: there is no gift, or nobody who may get it
  void bottomGiftFailed(const ApiReply& reply);  // offers a recharge, looks for another gift, or says why
  void networkGiftInfo();                        // what the running mode's own gifts are

  void logReceiveLeaveSeat(const UserId& kanuid);

 private:
  void spread(const Value& data, int asked);
  void spreadFamily(const Value& family);
  enum class Visit : std::uint8_t { None, Begun, Joined };  // Begun: the server has not answered yet
  Visit leave();                                            // how far it had come: this visit

  RoomContext& m_room;
  std::map<MessageID, int> m_pushes;  // the number of the last push of each kind
  int m_pushCount = 0;
  Lifetime m_sync;  // restarted by each question, so that only the latest answer counts
};

}  // namespace kx::room
