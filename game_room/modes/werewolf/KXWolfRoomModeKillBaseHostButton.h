#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
class PageHost;
}  // namespace kx

namespace kx::room {

// What the own user may do now. The first five are also what the button then reports.
enum class StepState : std::uint8_t {
  None,
  GetReady,
  CancelReady,
  Start,
  GiveUp,
  PassMic,
  Explode,  // a wolf, while another speaks
  AnswerCampaign,
  OwnCampaignSpeech,
  OtherCampaignSpeech,
  BadgeSpeech,  // a dead sheriff's last
  Badge,        // he only passes his badge on
};

struct StepFacts {
  StepState state = StepState::None;
  GameStep step = GameStep::None;
  bool isWolf = false;   // and alive
  bool hasQuit = false;  // no longer a candidate, or no sheriff
  bool canStart = false;
  bool isMuted = false;  // the speaker has closed everybody else's microphone
};
struct StepChoice {
  enum Value : int { ToggleMic = 20, Explode, Withdraw, StandForSheriff, TearBadge };
  std::string_view text;  // empty: the picture says it
  int value = 0;          // a StepState or one of the above
  std::string_view picture = {};
  bool operator==(const StepChoice&) const = default;
};
// From left to right.
std::vector<StepChoice> stepChoices(KillVariant::StepButtons buttons, const StepFacts& facts);

// The row of buttons below the chat.
class KXWolfRoomModeKillBaseHostButton {
 public:
  KXWolfRoomModeKillBaseHostButton(PageHost& page, HostView& area, KillVariant::StepButtons buttons,
                                   std::function<void(int value)> chosen);

  void hide() { m_row->hidden(); }
  void show(const StepFacts& facts);
  void refresh(bool canStart, bool isMuted);  // the rest stays as it is
  StepState state() const { return m_facts.state; }

 private:
  void draw();

  PageHost& m_page;
  const KillVariant::StepButtons m_buttons;
  const std::function<void(int)> m_chosen;
  Ref<HostLinearLayout> m_row;
  StepFacts m_facts;
  std::vector<StepChoice> m_shown;
};

}  // namespace kx::room
