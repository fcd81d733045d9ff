#pragma once
#include <string>
#include <string_view>

namespace kx::room {

class RoomContext;

// A room's grades, from the first one on.
struct KXRoomGradeConfig {
  std::string_view RoomGrade, UpGradeSvga;  // its name, and what plays when a room reaches it
};
const KXRoomGradeConfig* roomGradeConfig(int level);  // nothing for a level without an entry

// Where the content host keeps pictures and animations of grades and pets.
std::string gradeFile(const RoomContext& room, std::string_view file);

// Whether the message of a grade may be shown: after twelve hours without a question for that level.
bool checkRoomGrade(RoomContext& room, int level);

void jumpRoomGradeRule(RoomContext& room);
void jumpRoomGradeRank(RoomContext& room);

// Follows the room, and its owner with it, or stops following it. The store has the new state afterwards.
void atteionAction(RoomContext& room, bool follow);
}  // namespace kx::room
