/*
 * Lets one payment at a time run for a thing. `buy` filters the taps and asks, `start` hands the
 * caller an `Ended`, and the `Payment` shared by its copies reports back to `end`. `m_restsUntil`
 * then holds off a repeat of the same wish.
 */
#include "foundation/question/Sale.h"

#include <algorithm>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/question/SpendConfirm.h"
#include "platform/PageHost.h"
#include "platform/views/LastTap.h"

namespace kx {

struct Sale::Ended::Payment {
  Payment(Sale& sale, const LifeSign& life) : m_sale(sale), m_life(life) {}
  // Runs when the last copy of `Ended` is dropped; after an earlier end it changes nothing.
  ~Payment() { end(End::Refused); }
  void end(End end) {
    // The first end counts; only `Perhaps` may still become `Sold`.
    if (m_end && (m_end != End::Perhaps || end != End::Sold)) return;
    const bool isNews = std::exchange(m_end, end).has_value();
    // `m_sale` may be used only while its life is on.
    if (!m_life.on()) return;
    if (!isNews) return m_sale.end(end);
    if (!m_sale.m_isPaying) m_sale.withdraw();  // else it has been bought again, or something else has
  }

 private:
  Sale& m_sale;
  const LifeSign m_life;
  std::optional<End> m_end;
};

void Sale::Ended::operator()(End end) const { m_payment->end(end); }

void Sale::Ended::operator()(const ApiReply& reply) const {
  m_payment->end(reply.ok ? End::Sold : reply.isLost() ? End::Perhaps : End::Refused);
}

Sale::~Sale() { closeCards(); }

void Sale::offerOn(const HostView& card, std::function<void()> close) {
  std::erase_if(m_cards, [](const Card& each) { return !each.isOpen.on(); });
  m_cards.push_back({card, std::move(close)});
}

void Sale::buy(const Terms& terms) {
  const bool isOther = terms.wish != m_wish;
  // While A is being paid, taps for B and then C leave C waiting; another tap for A clears it.
  if (m_isPaying) m_next = isOther ? std::optional(terms) : std::nullopt;
  if (m_isPaying || (!isOther && m_page.now() < m_restsUntil)) return;
  const std::function<void()> yes = m_life.guard([this, terms] { start(terms); });
  if (terms.ask) {
    m_question = terms.ask(yes);
  } else if (terms.question.empty()) {
    yes();
  } else if (QuestionCard* asked = confirmSpend(m_page, terms.silence, terms.question, m_life, yes)) {
    m_question = *asked;
  }
}

void Sale::start(const Terms& terms) {
  if (std::exchange(m_isPaying, true)) return;
  m_wish = terms.wish;
  m_newsWithin = terms.newsWithin;
  Ended ended;
  ended.m_payment = std::make_shared<Ended::Payment>(*this, m_life);
  terms.pay(ended);
}

void Sale::end(End end) {
  const LifeSign self = m_life;  // it may end with the last card
  m_isPaying = false;
  const double news = end == End::Sold ? m_newsWithin : 0;
  // With `newsWithin` 3 a sale rests for 3 seconds, or for the reading time if that is longer; a
  // refusal sets no rest.
  if (end != End::Refused) m_restsUntil = m_page.now() + std::max(news, LastTap::ReadingTime);
  if (end == End::Sold) closeCards();
  if (!self.on()) return;
  // Starts without asking again, and despite the rest.
  if (const auto next = std::exchange(m_next, {})) start(*next);
}

void Sale::withdraw() {
  m_newsWithin = 0;
  m_restsUntil = m_page.now() + LastTap::ReadingTime;
  m_question.reset();
  m_next.reset();
  closeCards();
}

void Sale::closeCards() {
  // The list is emptied first, so a `close` that calls back or ends the sale doesn't disturb the
  // loop.
  for (const Card& card : std::exchange(m_cards, {})) {
    if (card.isOpen.on()) card.close();
  }
}

}  // namespace kx
