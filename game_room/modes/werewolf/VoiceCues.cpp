/*
 * Fetches the judge's sound files ahead of time and decides which cue is heard when several arrive
 * together. play() gathers cues for 0.1 seconds and sounds the last; while a protected one is
 * waiting, others go to defer() and come back through play() two seconds later.
 */
#include "game_room/modes/werewolf/VoiceCues.h"

#include <string>
#include <utility>

#include "foundation/files/FilePreLoadUtil.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"

namespace kx::room {
namespace {

constexpr double Gathering = 0.1, Protection = 2;

std::string addressOf(const RoomContext& room, std::string_view file) {
  return room.resource(std::string(cue::Folder) + std::string(file));
}

}  // namespace

void VoiceCues::fetch() {
  for (const std::string_view file : cue::All)
    m_room.files().preload(
        addressOf(m_room, file), m_life, [](bool) {}, cue::Project);
}

void VoiceCues::playNow(RoomContext& room, std::string_view file) {
  if (!room.running.sound) return;
  room.running.sound->playSound(room.files().absolutePathOf(addressOf(room, file), cue::Project), false, true);
}

void VoiceCues::play(const Cue& cue) {
  if (cue.file.empty()) return;
  if (m_next.isProtected && !cue.atOnce) return defer(cue);
  m_next = cue;
  if (std::exchange(m_isPending, true)) return;
  m_room.page().after(Gathering, m_life, [this] {
    m_isPending = false;
    playNow(m_room, std::exchange(m_next, {}).file);
  });
}

void VoiceCues::defer(const Cue& cue) {
  m_deferred = {cue.file, cue.isProtected};
  // A later cue overwrites m_deferred while earlier timers still run. The first timer takes it,
  // and the next finds an empty cue, which play() ignores.
  m_room.page().after(Protection, m_life, [this] { play(std::exchange(m_deferred, {})); });
}

}  // namespace kx::room
