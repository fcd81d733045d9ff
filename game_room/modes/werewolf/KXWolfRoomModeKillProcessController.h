#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "game_room/modes/werewolf/VoiceCues.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class KXWolfRoomModeKillGameLogicPresenter;
class RoomContext;
class KXWolfRoomComponentChatViewPresenter;
struct KXWolfRoomModeKillDataPool;

// The way of the game's pushes: what is old or refused ends here; the rest reaches the game's logic, then the judge.
class KXWolfRoomModeKillProcessController {
 public:
  KXWolfRoomModeKillProcessController(RoomContext& room, const KXWolfRoomModeKillDataPool& game,
                                      KXWolfRoomModeKillGameLogicPresenter& logic);

  void registerChatPresenter(KXWolfRoomComponentChatViewPresenter* chat) { m_chat = chat; }
  // The phone has asked for this stage, and a newer one would have ended its question. A lower number than before then
  // means that the server has begun to count anew, and that its next stages count.
  void takeCountOf(const Value& stage);
  void messageHandler(int eventId, const Value& push);

 private:
  bool isStale(int eventId, const Value& push);
  void tellLogic(int eventId, const Value& push);
  void speak(int eventId, const Value& push);

  RoomContext& m_room;
  const KXWolfRoomModeKillDataPool& m_game;
  KXWolfRoomModeKillGameLogicPresenter& m_logic;
  KXWolfRoomComponentChatViewPresenter* m_chat = nullptr;
  VoiceCues m_cues;
  std::int64_t m_currentMsgId = 0;
  std::map<std::string, std::int64_t> m_orders;  // the last of each player in this stage
  Lifetime m_life;
};

}  // namespace kx::room
