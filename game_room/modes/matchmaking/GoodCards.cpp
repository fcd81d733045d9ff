/*
 * Lets the one who chooses send a paid card to everybody who courts him. offer notes the receivers
 * and prices and opens a question; its consent leads through askForBalance and pay to send, while
 * choiceChanged calls the question off when the stage no longer matches it. m_served remembers who
 * has a card or will soon have one, and so keeps later offers from asking for them again. fly is
 * separate and only moves pictures.
 */
#include "game_room/modes/matchmaking/GoodCards.h"

#include <string>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "game_room/modes/matchmaking/KXWolfRoomSSXLDialogRefuse.h"
#include "game_room/parts/gifts/flyingPicture.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"

namespace kx::room {
namespace {

constexpr std::string_view Priced = "marry_good_card";

}  // namespace

GoodCards::GoodCards(RoomContext& room, const KXWolfRoomModeSSXLDataPool& pool, const GoodCardForm& form,
                     HostView& layer)
    : m_room(room), m_pool(pool), m_form(form), m_layer(layer) {}
GoodCards::~GoodCards() = default;

std::vector<UserId> GoodCards::lackingCards() const {
  std::vector<UserId> users;
  // Starts behind the seat of the one who chooses and ends at the first position without a guest.
  for (int i = 2; const KXWolfRoomModeSSXLGuestMode* guest = m_pool.seat(i); ++i) {
    if (!m_served->contains(guest->kanuid)) users.push_back(guest->kanuid);
  }
  return users;
}

void GoodCards::offer() {
  if (m_pool.seats.size() < 2) return;
  // Drops the balance answer of an earlier question, which would otherwise act on the new one.
  m_asking.restart();
  const Value& gifts = m_pool.stickGiftData;
  m_offer = {m_pool.getArrayKanuId(), lackingCards(), gifts[Priced]["price"], gifts[m_form.gift]["id"]};
  if (m_offer.receivers.empty()) return m_room.toast("好人卡已送出", 2);
  m_question =
      std::make_unique<KXWolfRoomSSXLDialogRefuse>(m_room, *m_layer, int(m_offer.receivers.size()), gifts[Priced],
                                                   m_form.asksInOneSentence, [this] { askForBalance(); });
}

void GoodCards::choiceChanged() {
  // The server's list is compared as a whole, so one suitor coming or going is enough to end the
  // question.
  const bool stands = m_pool.choice == KXWolfRoomModeSSXLDataPool::Open && m_pool.getArrayKanuId() == m_offer.suitors;
  if (!m_question || stands) return;
  // Before the question goes, because the waiting answer would look at m_question without checking
  // it for null.
  m_asking.restart();
  m_question.reset();
}

void GoodCards::askForBalance() {
  std::string ids;
  for (const UserId& user : m_offer.receivers) ids += (ids.empty() ? "" : ",") + user;
  m_room.api().call(op::marryGetBalance, {{"kanuids", ids}}, m_asking, [this](const ApiReply& reply) {
    if (!m_question->isOpen()) return;  // cancelled meanwhile
    if (reply.ok) return pay(reply.data);
    // The question stays open with its button working again, so he can try once more.
    m_question->setSureViewEnabled();
  });
}

void GoodCards::pay(const Value& account) {
  const Value &price = m_offer.price, &card = m_offer.card;
  const Value status = account["status"];
  // A missing "is_spam" reads as 1 and refuses; only a plain 0 lets the payment go on. Without a
  // price or a card nothing can be bought either.
  if (status["is_spam"].num(1) != 0 || !price || !card) {
    m_question.reset();
    return m_room.toast(status["message"].text(), 1);
  }
  // The sum is for all receivers: three cards at 10 cost 30. If the balance falls short the
  // question stays, ready for another try after the recharge.
  if (account["balance"].num() <= price.num() * double(m_offer.receivers.size())) {
    m_question->setSureViewEnabled();
    return offerRecharge(m_room);
  }
  m_question.reset();
  send();
}

// The log is written when all have been answered, also when the stage has changed by then.
void GoodCards::send() const {
  struct Answers {
    std::string receivers;
    int waiting = 0, received = 0, failed = 0;
  };
  const auto answers = std::make_shared<Answers>();
  for (const UserId& user : m_offer.receivers) {
    answers->receivers += user + ",";
    ++answers->waiting;
    // Entered before the answer comes, so that an offer made meanwhile leaves him out. A failure
    // takes him off the list again.
    m_served->insert(user);
    const GiftSender::Gift gift{.appId = m_form.giftAppId, .receiver = user, .giftId = m_offer.card, .isCombo = false};
    // Bound to the life of the room and not of this object, which may end first. The callback
    // therefore holds the shared list and the counters and does not touch `this`.
    m_room.gifts().send(
        gift, m_room.life(),
        [&room = m_room, user, served = m_served, answers, logsFailures = m_form.logsFailures](const ApiReply& reply) {
          ++(reply.ok ? answers->received : answers->failed);
          if (!reply.ok) served->erase(user);
          if (reply.lacksCoins()) offerRecharge(room);
          // The last answer writes the log. With three cards and one failure the count is 1 if
          // failures are logged, else 2; with no failure the first form writes nothing and the
          // second writes 3.
          if (--answers->waiting || (logsFailures && !answers->failed)) return;
          const int count = logsFailures ? answers->failed : answers->received;
          room.api().log2Kibana("SSXL_INFO_CARD",
                                "sendKanuidList=" + answers->receivers + "recKanuidCount=" + std::to_string(count),
                                "好人卡接收者成功", answers->failed > 0);
        },
        true);
  }
}

void GoodCards::fly(const std::vector<KXModeCommonBaseHead*>& heads, std::function<void()> landed) {
  const Size card = m_form.card;
  // From the middle of a head to the upper left corner of a card lying over it.
  const auto around = [&card](Point center) { return center - Point{card.width / 2, card.height / 2}; };
  const ScreenMetrics& screen = m_room.screen();
  // `heads` must not be empty here. With a question of height 267 on a screen of 667, the card
  // starts 200 plus cardTop from the top.
  const Point from = m_form.dialogHeight == 0 ? around(heads.front()->headView().frameInWindow().center())
                                              : Point{(screen.width - card.width) / 2,
                                                      (screen.height - m_form.dialogHeight) / 2 + m_form.cardTop};
  for (const KXModeCommonBaseHead* head : heads) {
    if (head == heads.front() || head->kanuid().empty()) continue;
    const Point to = around(head->headView().frameInWindow().center());
    showFlyingPicture(m_room, "marry_good_card",
                      {.x = {{from.x, to.x}},
                       .y = {{from.y, to.y}},
                       .scaleX = {{1, m_form.scale}},
                       .scaleY = {{1, m_form.scale}},
                       .degrees = {{0, m_form.degrees}},
                       .seconds = m_form.seconds,
                       .pictureSeconds = m_form.gone},
                      card);
  }
  // Runs once, however many cards fly, and even if none does. It is tied to m_life, so it falls
  // away if this object ends before.
  m_room.page().after(m_form.changeSeats, m_life, std::move(landed));
}

}  // namespace kx::room
