/*
 * Holds the state of the queue and carries out what the viewer does with it. Pushes, answers and
 * the own switch write through change(), which compares the queue before and after, takes back
 * questions that no longer fit, tells the game mode, posts QueueChanged and refreshes an open
 * sheet; writing m_queue elsewhere would leave all those behind. Answers about the queue live as
 * long as m_asking, which askAnew() restarts, the others as long as m_life. Applying, leaving and
 * clearing just send a request, and the lists follow with a later push.
 */
#include "game_room/parts/queue/KXWolfRoomCpnMicSequencePresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/queue/KXWolfRoomCpnMicSequenceView2.h"
#include "game_room/parts/queue/KXWolfRoomCpnSelectVIPGiftList.h"

namespace kx::room {
namespace {

constexpr std::string_view Full = "列队已满，请稍后申请";

// Entries are written to when somebody masks himself; what came with a push belongs to all who hear it.
Record ownList(const Value& list) { return list.isList() ? list.clone() : Value::list(); }

// A gift may come without its price.
bool isSameOffer(const Value& gift, const Value& other) {
  // A new price alone makes another offer: the same gift at 20 instead of 10 doesn't match.
  const auto isSame = [&](std::string_view key) { return gift[key].text() == other[key].text(); };
  return isSame("candidateGiftId") && isSame("candidateGiftPrice");
}

}  // namespace

KXWolfRoomCpnMicSequencePresenter::KXWolfRoomCpnMicSequencePresenter(RoomContext& room, MicQueueQuestions questions)
    : m_room(room), m_questions(std::move(questions)), m_front(room.page()) {
  // Listens before it asks, so that a push which overtakes the first answer is noted and wins over
  // it.
  listen();
  loadGifts();
  queryMicInfo();
}
// Defined here, where the types of the sheet and the gift page are complete; the header just
// declares them, and a unique_ptr can't delete an incomplete type.
KXWolfRoomCpnMicSequencePresenter::~KXWolfRoomCpnMicSequencePresenter() = default;

void KXWolfRoomCpnMicSequencePresenter::listen() {
  EventBus& events = m_room.events();
  events.on<ApplyQueueChanged>(m_life, [this](const ApplyQueueChanged& now) {
    change([&now](MicQueue& queue) {
      // A push settles who waits even if the first question is still open. Gift and fans stay as
      // they were.
      queue.known = true;
      queue.common = ownList(now.common);
      queue.priority = ownList(now.priority);
    });
  });
  events.on<ApplyGiftChanged>(m_life, [this](const ApplyGiftChanged& now) {
    // Leaves known as it is: a gift says nothing about who waits, so show() still has to wait for
    // the lists.
    change([&now](MicQueue& queue) { queue.gift = now.gift.clone(); });
    getPriorityVgiftSkin();
  });
  events.on<SeatOrdered>(m_life, [this](const SeatOrdered& order) {
    if (order.kanuid != self()) return;
    getPriorityVgiftSkin();
    redrawSoon();
  });
  events.on<SyncMaskedUserInfo>(m_life, [this](const SyncMaskedUserInfo& user) { syncMaskedUserInfo(user); });
  events.on<UpdateGiftSkin>(m_life, [this](const UpdateGiftSkin&) { getPriorityVgiftSkin(); });
  // What the viewer may do
  events.on<SetupManagerInfo>(m_life, [this](const SetupManagerInfo&) { redrawSoon(); });
  events.on<RefreshHostInfoData>(m_life, [this](const RefreshHostInfoData&) { redrawSoon(); });
  // The room's whole record has drawn the seats anew, and doesn't say who waits for one. Who was refused while this
  // phone was not connected learns it from the queue.
  events.on<SeatsSynced>(m_life, [this](const SeatsSynced&) {
    // An empty write still runs the whole of change(). Here it makes tellGame() repeat to the
    // freshly drawn seats that the own user waits.
    change([](MicQueue&) {});
    // Asks again where a stale list would matter: a sheet is open, nobody has said yet who waits,
    // or the own user believes that he does.
    if (m_sheet || !m_queue.known || m_queue.listOf(self()) != MicQueue::Nowhere) askAnew();
  });
  events.on<MessagesGoOn>(m_life, [this](const MessagesGoOn&) { askAnew(); });
}

// ---- What the server says

void KXWolfRoomCpnMicSequencePresenter::change(const std::function<void(MicQueue&)>& write) {
  const MicQueue before = m_queue;
  write(m_queue);
  // The question's words and its request depend on the list he stands in, so a move from the
  // common to the priority list makes it outdated just as leaving does.
  if (before.listOf(self()) != m_queue.listOf(self())) m_question.reset();
  // Rights can be lost while the question is open. redrawSoon() comes through here too, so that is
  // noticed without any new list.
  if (m_queue.count() == 0 || !isHaveManagerPower()) m_clearing.reset();
  tellGame(before);
  const auto isInFront = [this](const MicQueue& queue) { return queue.listOf(self()) == MicQueue::Priority; };
  // A first gift after none isn't another offer, but taking the gift away is.
  const bool isOtherOffer = before.hasGift() && !isSameOffer(before.gift, m_queue.gift);
  // The sale is for a place in the priority list, so coming into it or dropping out ends the sale.
  // The step from unknown to known is no move.
  const bool hasMoved = before.known && isInFront(before) != isInFront(m_queue);
  if (isOtherOffer || hasMoved) m_front.withdraw();
  // The event holds references, and before ends with this method: a listener that keeps something
  // for later has to copy it.
  m_room.events().post(QueueChanged{before, m_queue});
  if (m_sheet) m_sheet->setData();
}

// Its free seats say whether the own user waits for one.
void KXWolfRoomCpnMicSequencePresenter::tellGame(const MicQueue& before) const {
  enum Application : int { Waits = 1, Ended = 2 };
  // Who has just left has no entry any more, so the role to report with Ended comes from his last
  // one. If he neither waits nor waited, the game hears nothing.
  const Value now = m_queue.entryOf(self()), last = before.entryOf(self());
  if (!m_room.running.mode || (!now && !last)) return;
  m_room.running.mode->refreshSeatApplyStatus(now ? Waits : Ended, asInt((now ? now : last)["flagRole"]));
}

// After the running event, when all who hear of it have written down what it says.
void KXWolfRoomCpnMicSequencePresenter::redrawSoon() {
  // Rights and roles aren't part of MicQueue, so there is nothing to write; the empty change is
  // there for the redraw and the checks on open questions.
  m_room.page().post(m_life, [this] { change([](MicQueue&) {}); });
}

void KXWolfRoomCpnMicSequencePresenter::syncMaskedUserInfo(const SyncMaskedUserInfo& user) {
  // Masks change all over the room. Without this test each of them would redraw the queue, the
  // button and the sheet.
  if (m_queue.listOf(user.kanuid) == MicQueue::Nowhere) return;
  change([&user](MicQueue& queue) {
    for (Record* list : {&queue.priority, &queue.common}) {
      for (Record& entry : list->parts()) {
        // Goes on after a match, so an id that stands in both lists is renewed in both.
        if (!sameId(entry["kanuid"], user.kanuid)) continue;
        entry.set("avatar", user.smallAvatar).set("maskState", user.maskState).set("name", user.nickname);
      }
    }
  });
}

// The answer to an earlier question may be older than what this one is about.
void KXWolfRoomCpnMicSequencePresenter::askAnew() {
  m_asking.restart();
  // The answer that would have cleared this flag has just been dropped; left set, it would make
  // queryMicInfo() return at once from now on. m_opens stays, so a sheet that was wished for opens
  // with the new answer.
  m_asksQueue = false;
  queryMicInfo();
}

// What a push, or his own switch, has told since the question is newer than the answer. A late one comes only when he
// has wished for nothing meanwhile.
void KXWolfRoomCpnMicSequencePresenter::queryMicInfo() {
  // One question at a time: a second call joins the one under way.
  if (std::exchange(m_asksQueue, true)) return;
  m_asked = m_queue;
  m_room.api().call(op::micQueryInfo, {{"flag", m_room.store().switches.getRoomFlag()}}, m_asking,
                    [this](const ApiReply& reply) {
                      // Both flags are cleared before the test for success. A failed answer thus
                      // neither blocks the next question nor lets the sheet pop up much later.
                      m_asksQueue = false;
                      const bool opens = std::exchange(m_opens, false);
                      if (!reply.ok) return;
                      change([&reply, &data = reply.data, &asked = m_asked](MicQueue& queue) {
                        queue.known = true;
                        // If A waited when the question went out and a push has added B since,
                        // queue.common differs from asked.common and the answer's lists are left
                        // out. Both lists are taken or refused together, as somebody may have
                        // moved from one to the other.
                        if (queue.common == asked.common && queue.priority == asked.priority) {
                          queue.common = ownList(data["common_list"]);
                          queue.priority = ownList(data["priority_list"]);
                        }
                        if (queue.gift == asked.gift) queue.gift = data["priority_vgift"];
                        if (reply.isLate || queue.fans.on == asked.fans.on)
                          queue.fans = MicQueue::Fans::from(data["seat"]);
                        // Should a further answer to the same question follow, it is compared with
                        // what this one wrote. Against the old snapshot these lists would look
                        // like a push, and the newer answer would be refused.
                        asked = queue;
                      });
                      // Comes after change(), as the sheet draws itself from the queue while it is
                      // built.
                      if (opens && isUndisturbed(m_room.page())) openQueue();
                      // Asked for after the sheet may have opened, since without one the method
                      // returns at once.
                      getPriorityVgiftSkin();
                    });
}

// Every gift of every tab but the hidden ones.
void KXWolfRoomCpnMicSequencePresenter::loadGifts() {
  m_room.api().call(op::requestGiftList, {{"app_id", m_room.store().switches.getGiftAppId()}}, m_life,
                    [this](const ApiReply& reply) {
                      if (!reply.message.empty()) m_room.page().toast(reply.message);
                      for (const Value& tab : reply.data["gift_list"].items()) {
                        // A tab without an id counts as -1 and is left out as well.
                        if (tab["tab_id"].num(-1) < 0) continue;
                        for (const Value& gift : tab["list"].items()) m_gifts.add(gift);
                      }
                      // The host may have opened the page before the gifts arrived.
                      if (m_giftPage) m_giftPage->giftsCame();
                    });
}

// Only who sees the gift needs to know its skin.
void KXWolfRoomCpnMicSequencePresenter::getPriorityVgiftSkin() {
  if (!m_sheet || !m_queue.hasGift()) return;
  // Kept for the answer: the host may set another gift meanwhile, and the skin has to be stored
  // under the id it was asked for.
  const Value gift = m_queue.gift;
  m_room.api().call(op::getSelectedSkinByGiftid, {{"giftid", gift["candidateGiftId"]}}, m_life,
                    [this, gift](const ApiReply& reply) {
                      if (!reply.ok || !reply.reply["data"]) return;
                      const Value skin = Value::map({{"skinName", reply.data["skinName"].text()},
                                                     {"skinIcon", reply.data["skinIcon"].text()},
                                                     {"giftName", gift["candidateGiftName"]},
                                                     {"giftIcon", gift["candidateGiftIcon"]}});
                      m_room.store().gifts.skinInfo.set(gift["candidateGiftId"].text(), skin);
                      if (m_sheet) m_sheet->updateGiftUI();
                    });
}

// ---- The sheet

void KXWolfRoomCpnMicSequencePresenter::show() {
  // A known queue is shown at once and refreshed by the answer. An unknown one leaves the wish in
  // m_opens, and the answer opens the sheet.
  m_opens = !m_queue.known;
  if (m_queue.known) openQueue();
  queryMicInfo();
}

void KXWolfRoomCpnMicSequencePresenter::openQueue() {
  m_room.api().DDStatistic("room012");
  m_sheet = std::make_unique<KXWolfRoomCpnMicSequenceView2>(m_room, *this);
  // The sheet's own view makes this call, so the sheet is handed to the loop instead of being
  // deleted in the middle of it. From then on m_sheet is empty, which the other methods test for.
  m_sheet->view().didDisappear(m_life, [this] { m_room.page().loop().retire(std::move(m_sheet)); });
}

void KXWolfRoomCpnMicSequencePresenter::close() {
  // Starts the closing; m_sheet stays set until the view has disappeared.
  if (m_sheet) m_sheet->view().dismiss();
}

// ---- The viewer

std::string KXWolfRoomCpnMicSequencePresenter::self() const { return m_room.store().self.getKanuId(); }
bool KXWolfRoomCpnMicSequencePresenter::isHost() const { return m_room.store().roles.checkSelfIsHost(); }
bool KXWolfRoomCpnMicSequencePresenter::isHaveManagerPower() const { return m_room.store().roles.checkIsRoomManager(); }

bool KXWolfRoomCpnMicSequencePresenter::isSingleRoleMode() const {
  // In the two modes named below the chosen tab decides the role. In the others getFlagRole()
  // gives 0, whatever setFlagRole() was told.
  const GameType mode = m_room.store().getGameMode();
  return mode != GameType::FLWR && mode != GameType::LADKW;
}

// ---- His own place

void KXWolfRoomCpnMicSequencePresenter::micApply() {
  if (m_queue.common.size() >= MicQueue::CommonMost) return m_room.toast(Full, 4);
  if (!m_questions.getSelfInGameSeat(self())) return;
  m_room.api().call(op::micApply, {{"flag", m_room.store().switches.getRoomFlag()}, {"flag_role", getFlagRole()}},
                    m_life, [this](const ApiReply& reply) {
                      if (reply.ok) sayApplied(m_room, "申请成功，房主或管理员同意后即可入座", 2);
                    });
}

void KXWolfRoomCpnMicSequencePresenter::micCancel() {
  // The list is fixed when the question is asked. That holds until he confirms, because change()
  // removes the question if he moves.
  const MicQueue::List list = m_queue.listOf(self());
  if (list == MicQueue::Nowhere) return m_room.toast("您当前不在麦序队列");
  const bool paid = list == MicQueue::Priority;
  // Needs an open sheet, as m_sheet is read without a test. The LifeSign ties the closing to the
  // sheet that asked, while the toast hangs on m_life and comes even when that sheet is gone.
  const auto leave = [this, list, paid, sheet = LifeSign(m_sheet->view())] {
    const auto left = [this, paid](const ApiReply& reply) {
      if (reply.ok) m_room.toast(paid ? "已退出优先通道" : "已退出");
    };
    m_room.api().call(op::micCancel, {{"flag", m_room.store().switches.getRoomFlag()}, {"type", int(list)}}, m_life,
                      left, sheet, [this](const ApiReply& reply) {
                        if (reply.ok) close();
                      });
  };
  m_question =
      askYesOrNo(m_room.page(), paid ? "确定退出优先通道？" : "确定退出上麦申请？", m_life, leave, "取消", "确定");
}

void KXWolfRoomCpnMicSequencePresenter::giftPressed() {
  if (m_queue.priority.size() >= MicQueue::PriorityMost) return m_room.toast(Full, 4);
  const auto pay = [this, gift = m_queue.gift, role = getFlagRole()](const Sale::Ended& ended) {
    // The sale's pay step asks the server first, and the gift goes out after a good reply. Time
    // passes in between, so sendGiftRequestWitBidding() checks everything again.
    m_room.api().call(op::queryUserKickStatus, {}, m_life, [this, gift, role, ended](const ApiReply& reply) {
      if (reply.ok) sendGiftRequestWitBidding(gift, role, ended);
    });
  };
  m_front.buy({.pay = pay, .newsWithin = 3});
}

// Gift and role are those of the tap: since then the host may have set another price, and the user looked at the others
// who wait.
void KXWolfRoomCpnMicSequencePresenter::sendGiftRequestWitBidding(const Value& gift, int role,
                                                                  const Sale::Ended& ended) {
  if (!m_questions.getSelfInGameSeat(self())) return;
  if (!isSameOffer(gift, m_queue.gift)) return m_room.toast("插队礼物已更换，请重新选择", 2);
  const Value waitsFor = m_queue.entryOf(self())["flagRole"];
  // Who waits for one kind of seat can't jump the queue for the other; who doesn't wait yet may
  // choose either. Role 0 comes from modes with a single kind, where the test falls away.
  if (role != 0 && waitsFor && asInt(waitsFor) != role)
    return m_room.page().toast("您已排在其他嘉宾队列，请切换后再插队");
  const KXWolfRoomMsgDataPool& store = m_room.store();
  m_room.gifts().send(
      {.appId = store.switches.getGiftAppId(),
       .receiver = store.roles.getRoomOwnerId(),
       .giftId = gift["candidateGiftId"],
       .params = Value::map({{"gift_source", "1"},
                             {"flagRole", std::to_string(role)},
                             {"flag", std::to_string(store.switches.getRoomFlag())}})},
      m_life,
      [this, ended](const ApiReply& reply) {
        // The sale hears of each answer, good or bad, before the recharge is offered.
        ended(reply);
        if (reply.lacksCoins()) offerRecharge(m_room);
      },
      true);
}

void KXWolfRoomCpnMicSequencePresenter::networkUpperSeatNoticeSwitch(bool on) {
  m_room.api().call(op::changeSetSwitch, {{"type", "fans_switch"}, {"status", on}}, m_life,
                    [this, on](const ApiReply& reply) {
                      // Written after a good reply, so a refused switch leaves the tick alone. An
                      // answer to an earlier question then finds fans.on changed and doesn't turn
                      // it back.
                      if (reply.ok) change([on](MicQueue& queue) { queue.fans.on = on; });
                    });
}

// ---- For managers

void KXWolfRoomCpnMicSequencePresenter::micInvite(const UserId& kanuid) {
  const double now = m_room.page().now();
  if (now < m_invitesAgain) return;
  // Set before the checks, so a tap that they refuse counts too: after one at 10.0 the next gets
  // through from 11.0 on, whomever it is for.
  m_invitesAgain = now + 1;
  if (m_questions.getGameSeatFull(getFlagRole()) || !m_questions.getSelfInGameSeat(kanuid)) return;
  m_room.api().call(op::micInvite,
                    {{"flag", m_room.store().switches.getRoomFlag()}, {"remoteid", kanuid}, {"inviteFrom", "queue"}});
}

// Only the common list can be cleared, one by one or whole: nobody loses a place that he has paid for.
void KXWolfRoomCpnMicSequencePresenter::micClear(const UserId& kanuid) {
  const Value whom = kanuid.empty() ? Value() : Value(kanuid);
  m_room.api().call(
      op::micClear,
      {{"flag", m_room.store().switches.getRoomFlag()}, {"remoteid", whom}, {"type", int(MicQueue::Common)}});
}

void KXWolfRoomCpnMicSequencePresenter::micClearAll() {
  const auto clear = [this] { micClear(); };
  m_clearing = askYesOrNo(m_room.page(), "是否清空所有排队人员", m_life, clear, "取消", "确定");
}

void KXWolfRoomCpnMicSequencePresenter::showChangeGiftView() {
  // The sheet shows this entry to all managers, so the narrower right is tested here.
  if (!isHost()) return m_room.toast("主持人才可设置插队礼物");
  m_giftPage.reset();  // the last one gives the status bar back
  const Ref<KXWolfRoomCpnSelectVIPGiftList> page =
      makeRef<KXWolfRoomCpnSelectVIPGiftList>(m_room, m_gifts, m_queue.gift["candidateGiftId"]);
  m_giftPage = Owned<KXWolfRoomCpnSelectVIPGiftList>(page);
  m_room.layers().showWindowView(page);
}

}  // namespace kx::room
