/*
 * Serves two activities that share nothing but the room. An invitation from the page's parameters
 * is checked here, then by the server, and is then fed to the chat as if it had been pushed; a tap
 * on its button is sent to the server, and the line is posted again with its accepted look. Pushes
 * about sweet gifts open, refresh or hide one panel, and its state is kept in the preferences.
 */
#include "game_room/parts/notices/KXWolfRoomActivityPresenter.h"

#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/ActivityRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/parts/notices/KXRoomGiftAddEffectView.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

// Names the preference with the key of the last invitation shown. Only one is kept, so each new
// invitation replaces the one before.
constexpr std::string_view LastInvitation = "KXCurrentMarryTimeID";
constexpr int HoldHands = 2;  // the line's type, and that of its button

enum class Answer : std::uint8_t { Open = 1, Accepted = 2 };

// How the chat shows an invitation.
Value lookOf(Answer answer) {
  const bool isOpen = answer == Answer::Open;
  return Value::map({{"color", isOpen ? "#FFFFFFFF" : "#FFFFFF99"},
                     {"bgColor", isOpen ? "#FAC13BCC" : "#00000019"},
                     {"msg_action_text", isOpen ? "同意" : "已同意"},
                     {"msg_action_bg_color", isOpen ? "#FFFFFFFF" : "#FFFFFF19"},
                     {"msg_action_text_color", isOpen ? "#B17821FF" : "#FFFFFF99"},
                     {"msg_action_userInfo", Value::map({{"action_status", int(answer)}})}});
}

}  // namespace

KXWolfRoomActivityPresenter::KXWolfRoomActivityPresenter(RoomContext& room, HostView& layer)
    : m_room(room), m_layer(layer) {
  EventBus& events = room.events();
  events.on<GetActivityConfig>(m_life, [](const GetActivityConfig& asked) {
    // The asker gets its answer through the event itself. Both numbers must match; they are the
    // same that invite puts into type and funcType.
    if (asked.subType == HoldHands && asked.actionType == HoldHands) asked.answers.push_back(lookOf(Answer::Open));
  });
  events.on<DealMarryActivity>(m_life, [this](const DealMarryActivity&) { dealMarryActivity(); });
  events.on<MarryActivityAgreeBtnClick>(m_life, [this](const auto& click) { marryActivityAgreeBtnClick(click.line); });
  events.on<SweetGiftPush>(m_life, [this](const SweetGiftPush& sweet) { dealWithSweetIMMessage(sweet); });
}

// Defined here, where the panel's type is complete, because m_gifts has to delete it.
KXWolfRoomActivityPresenter::~KXWolfRoomActivityPresenter() = default;

// ---- Holding hands

// The page was opened with the invitation. It is shown once, while it is open.
void KXWolfRoomActivityPresenter::dealMarryActivity() {
  const Value invitation = m_room.params().find("m_ext");
  if (!invitation.isMap() || invitation.empty()) return;
  const std::string inviter = invitation["kanuid"].text();
  // The key joins the invitation's id, the inviter and the current user, so the same invitation
  // counts as new for another account on this phone.
  const std::string key = Value(invitation["id"].num()).text() + inviter + m_room.bridge().getCurrentKanuId();
  // The end itself is already too late: with a time of 1000 the invitation is open at 999 and over
  // at 1000.
  const bool isOver = m_room.host().unixTime() >= invitation["time"].num();
  if (inviter == m_room.store().self.getKanuId() || isOver || key == m_room.host().preferences.get(LastInvitation, "0"))
    return;
  // The server has the last word: only a flag of 1 lets the invitation through. The key is not
  // stored yet, so a failed call leaves the invitation free to be tried again.
  m_room.api().call(op::handQuery, {{"activity_id", invitation["activity_id"]}, {"rekanuid", inviter}}, m_life,
                    [this, invitation, key](const ApiReply& reply) {
                      if (reply.ok && reply.data["flag"].num() == 1) invite(invitation, key);
                    });
}

void KXWolfRoomActivityPresenter::invite(const Value& invitation, const std::string& key) {
  // This check comes before the key is stored. Without a running chat nothing is shown, and the
  // invitation must not count as shown.
  if (!m_room.running.im) return;
  m_room.host().preferences.set(LastInvitation, key);
  constexpr int Line = int(MessageID::KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_ACTION_MESSAGE_EVENTID);
  // Carries the two ids the answer needs, under the keys that marryActivityAgreeBtnClick reads.
  const Value who = Value::map({{"activity_id", invitation["activity_id"]}, {"rekanuid", invitation["kanuid"]}});
  m_room.running.im->dealPushEvent(Line, Value::map({{"eventid", Line},
                                                     {"text", invitation["name"].text() + " 向你发出牵手邀请"},
                                                     {"type", HoldHands},
                                                     {"extraInfo", Value::map({{"marryData", who}})},
                                                     {"funcType", HoldHands},
                                                     {"funcText", "同意"},
                                                     {"gotoUrl", ""}}));
}

void KXWolfRoomActivityPresenter::marryActivityAgreeBtnClick(const Value& line) {
  const Value who = line["text_extra"]["marryData"];
  // Lines that carry no invitation are ignored.
  if (who.empty()) return;
  m_room.api().DDStatistic("womenyuehuiba6");
  // The look changes only after a good reply; a failed call leaves the button as it was. The new
  // look is merged into a copy, so the captured line stays unchanged.
  m_room.api().call(op::inviteResponse, {{"activity_id", who["activity_id"]}, {"rekanuid", who["rekanuid"]}}, m_life,
                    [this, line](const ApiReply& reply) {
                      if (reply.ok)
                        m_room.events().post(ChatSyncMessageDataMessage{line.copy().merge(lookOf(Answer::Accepted))});
                    });
}

// ---- Two gifts for somebody

// Messages of a run count from 1. Who has closed the panel sees it again in the next run.
void KXWolfRoomActivityPresenter::dealWithSweetIMMessage(const SweetGiftPush& sweet) {
  TextStore& kept = m_room.host().preferences;
  // Drops repeated and late messages: after 100, another 100 or a 90 is ignored and 101 is taken.
  if (sweet.timestamp <= m_lastTimestamp) return;
  // With the panel closed, message 2 of a run stops here while message 1 goes on and marks the
  // panel as shown again. A message that stops here leaves m_lastTimestamp as it was.
  if (kept.get(SweetPanelState, "0") == SweetPanelClosed && sweet.index > 1) return;
  kept.set(SweetPanelState, SweetPanelShown);
  m_lastTimestamp = sweet.timestamp;
  if (!sweet.isShown) {
    if (m_gifts) m_gifts->hideGiftView();
    return;
  }
  if (!m_gifts || m_gifts->isLeaving()) {  // new gifts need a panel that stays
    m_gifts = std::make_unique<KXRoomGiftAddEffectView>(m_room, *m_layer, [this] {
      m_room.page().loop().retire(std::move(m_gifts));  // it is the one who speaks
    });
  }
  // Reached with a new panel and with one already open, so later messages of a run refresh the
  // same panel.
  m_gifts->updateData(sweet.gifts, sweet.receiver);
}

}  // namespace kx::room
