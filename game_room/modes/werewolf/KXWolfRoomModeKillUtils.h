#pragma once
#include <string>

#include "platform/values/Value.h"
#include "platform/views/StyledText.h"

// The server's records of a werewolf game as people read them. Missing numbers count as 0.
namespace kx::room {

class RoomContext;
struct KXWolfRoomModeKillDataPool;

// For the chat: who voted for each seat, then who abstained.
Value convertVoteRecords(const KXWolfRoomModeKillDataPool& game, const Value& votes);
std::string convertGameLogs(const Value& logs);     // a line for each entry
std::string convertDieSeatIds(const Value& seats);  // "[1]、[4]"
std::string convertRoleInfo(const Value& roles);    // "狼人[2] · 预言家"
StyledText convertScoreLog(const Value& scores, int bestSeat);

}  // namespace kx::room
