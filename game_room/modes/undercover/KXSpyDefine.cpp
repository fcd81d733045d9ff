/*
 * Translates the server's numbers for stages, rounds and roles into what the room shows, with a
 * fallback for values out of range.
 */
#include "game_room/modes/undercover/KXSpyDefine.h"

#include <string_view>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

std::optional<SpyStage> enteredStage(const Value& data) {
  const int stage = asInt(data["stageType"]);
  // Checked before the cast, so that no number beyond the enum reaches the switch.
  if (stage < 0 || stage > int(SpyStage::GameResult)) return std::nullopt;
  switch (SpyStage(stage)) {
    case SpyStage::PKSpeak: return SpyStage::Speak;
    case SpyStage::PKVote: return SpyStage::Voting;
    default: return SpyStage(stage);
  }
}

std::string roundTitle(int round) {
  constexpr std::string_view numerals[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};
  // Round 3 gives "第三轮"; 12 has no numeral in the table and gives "第12轮".
  const bool hasNumeral = round >= 1 && round <= int(std::size(numerals));
  return "第" + (hasNumeral ? std::string(numerals[round - 1]) : std::to_string(round)) + "轮";
}

// Any role but Civilian gets the badWord, an unknown one included.
std::string wordOf(const Value& words, int role) { return words[role == Civilian ? "goodWord" : "badWord"].text(); }

}  // namespace kx::room
