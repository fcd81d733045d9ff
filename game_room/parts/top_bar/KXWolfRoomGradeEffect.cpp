/*
 * Listens for a rise in the room's grade and plays the new grade's animation with a congratulation
 * that names the room.
 */
#include "game_room/parts/top_bar/KXWolfRoomGradeEffect.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/parts/top_bar/playOnce.h"

namespace kx::room {

KXWolfRoomGradeEffect::KXWolfRoomGradeEffect(RoomContext& room) {
  room.running.im->named.on("room_hierarchy_update", m_life, [&room](const Value& rise) {
    const double level = rise["roomLevel"].num();
    const KXRoomGradeConfig* grade = roomGradeConfig(int(level));
    // An equal level still plays; a fall from 5 to 4, or a level without a config, plays nothing.
    if (level < rise["lastLevel"].num() || !grade) return;
    playGradeUp(room, gradeFile(room, grade->UpGradeSvga), "恭喜" + rise["roomName"].text());
  });
}

}  // namespace kx::room
