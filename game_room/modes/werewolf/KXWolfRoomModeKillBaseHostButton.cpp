/*
 * Turns what the own user may do now into a row of buttons and reports the value of the one
 * tapped. stepChoices works out the choices from the facts alone; draw compares them with those on
 * screen and rebuilds the row on a difference. show replaces all the facts and reveals the row,
 * while refresh changes two of them and leaves visibility alone. Hiding keeps facts and buttons,
 * so showing the same facts again brings the old buttons back.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseHostButton.h"

#include <string>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

using Choices = std::vector<StepChoice>;

constexpr double Height = 40, ButtonGap = 10;
// Pass aside, these report 21, 22 and 24, clear of StepState, which ends at 11: Explode is 6 there
// and 21 here.
constexpr StepChoice Pass{"过麦", int(StepState::PassMic)}, Bang{"自爆", StepChoice::Explode},
    Leave{"退水", StepChoice::Withdraw}, Tear{"放弃", StepChoice::TearBadge};

StepChoice single(const StepFacts& facts) {
  using enum StepState;
  const int value = int(facts.state);
  switch (facts.state) {
    case GetReady: return {"游戏准备", value};
    case CancelReady: return {"", value, "werewolf_ready"};
    // Start is reported in both cases; canStart decides between words and a picture.
    case Start: return facts.canStart ? StepChoice{"开始游戏", value} : StepChoice{"", value, "werewolf_wait"};
    case GiveUp: return {"放弃", value};
    case PassMic: return Pass;
    default: return {"", value};
  }
}

Choices campaignChoices(const StepFacts& facts) {
  Choices row;
  const bool speaks = facts.state == StepState::OwnCampaignSpeech;
  if (facts.isWolf) row.push_back(Bang);
  if (speaks) row.push_back(Pass);
  // Without a wolf, a speech of one's own or a candidacy the row stays empty, and draw then leaves
  // no button.
  if (!facts.hasQuit) row.push_back(Leave);
  return row;
}

double widthOf(std::size_t index, std::size_t count, KillVariant::StepButtons buttons) {
  if (count < 2) return 102.5;
  if (count == 2) return buttons == KillVariant::WithMicrophone ? 72 : 71.2;
  // Three buttons come to 46 + 65.5 + 46 and two gaps of 10, 177.5 in all.
  return index == 1 ? 65.5 : 46;
}

}  // namespace

Choices stepChoices(KillVariant::StepButtons buttons, const StepFacts& facts) {
  using enum StepState;
  const bool ownSpeech = facts.state == PassMic && facts.step == GameStep::Speak;
  // The label names what a tap will do, not how things are; the value is 20 either way, so the
  // changed text is what makes draw rebuild.
  if (buttons == KillVariant::WithMicrophone && ownSpeech)
    return {Pass, {facts.isMuted ? "开麦" : "禁麦", StepChoice::ToggleMic}};
  if (buttons != KillVariant::WithCampaign) return {single(facts)};
  switch (facts.state) {
    case PassMic: return ownSpeech && facts.isWolf ? Choices{Bang, Pass} : Choices{Pass};
    case StepState::Explode: return {Bang};
    // Declining reports 4, the same number as the GiveUp button of single; state() tells the two
    // apart.
    case AnswerCampaign: return {{"参与", StepChoice::StandForSheriff}, {"放弃", int(StepState::GiveUp)}};
    case OwnCampaignSpeech:
    case OtherCampaignSpeech: return campaignChoices(facts);
    case BadgeSpeech: return facts.hasQuit ? Choices{Pass} : Choices{Pass, Tear};
    case Badge: return {Tear};
    default: return {single(facts)};
  }
}

KXWolfRoomModeKillBaseHostButton::KXWolfRoomModeKillBaseHostButton(PageHost& page, HostView& area,
                                                                   KillVariant::StepButtons buttons,
                                                                   std::function<void(int)> chosen)
    : m_page(page),
      m_buttons(buttons),
      m_chosen(std::move(chosen)),
      m_row(area.add<HostLinearLayout>().across().gap(ButtonGap).height(Height).centerX().top(0).hidden()) {}

void KXWolfRoomModeKillBaseHostButton::show(const StepFacts& facts) {
  m_facts = facts;
  m_row->hidden(false);
  draw();
}

void KXWolfRoomModeKillBaseHostButton::refresh(bool canStart, bool isMuted) {
  m_facts.canStart = canStart;
  m_facts.isMuted = isMuted;
  draw();
}

void KXWolfRoomModeKillBaseHostButton::draw() {
  const Choices choices = stepChoices(m_buttons, m_facts);
  if (choices == m_shown) return;  // a button that rests after its tap goes on resting
  m_shown = choices;
  m_row->removeAll();
  for (std::size_t i = 0; i < choices.size(); ++i) {
    const StepChoice& choice = choices[i];
    HostView& button = m_row->add<HostView>().size(widthOf(i, choices.size(), m_buttons), Height).corner(Height / 2);
    if (choice.picture.empty()) {
      const bool isGrave = choice.value == StepChoice::Explode;
      button.background(isGrave ? Gradient{{{255, 92, 92}, {214, 32, 72}}, Gradient::TopToBottom}
                                : Gradient{{{255, 206, 92}, {240, 142, 38}}, Gradient::TopToBottom});
      button.border(1, white(0.35));
    } else {
      button.add<HostImageView>().image(choice.picture).fill();
    }
    button.add<HostLabel>().text(choice.text).font(14, Weight::Semibold).color(white()).center().touchable(false);
    m_page.host().lastTap.guard(button, "choice " + std::to_string(choice.value));
    // The value is copied because choices ends with draw. safeClick gets the row, since a tap may
    // lead to a redraw that removes this button.
    button.onTap([this, value = choice.value] {
      safeClick(m_page, *m_row);  // whatever it shows next
      m_chosen(value);
    });
  }
}

}  // namespace kx::room
