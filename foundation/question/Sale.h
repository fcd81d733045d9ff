#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;
struct ApiReply;

// Something that can be bought: a gift, goods, a place in a queue. The object that offers it keeps one sale for each
// thing; cards and buttons only show it. So one tap pays once, however slow the line is, even if the card has been
// closed and opened again meanwhile.
//
//   void Shop::show(const Goods& goods) {
//     Card& card = ...;
//     m_sale.offerOn(card, [&card] { card.dismiss(); });
//     card.button().onTap([this, goods] {
//       m_sale.buy({.pay = [this, goods](const Sale::Ended& ended) {
//                     m_api.call(op::buy, {{"id", goods.id}}, m_host.life(), tellsOfIt, m_life, ended);
//                   },
//                   .question = "需要支付" + goods.price + "缇缇币", .silence = "shop_asks_no_more"});
//     });
//   }
//
// If each tap counts, as with gifts in a run, use a `TapCount` instead of a sale.
class Sale {
 public:
  enum class End : std::uint8_t {
    Sold,
    Refused,  // the buyer may try again at once
    Perhaps,  // no answer came; further taps count when the buyer has had time to read that
  };
  // Tells how a payment has ended: call it once, with the answer, and after `Perhaps` again if it is seen to be sold.
  // If it is dropped without a call, nothing was bought.
  class Ended {
   public:
    void operator()(End end) const;
    void operator()(const ApiReply& reply) const;

   private:
    friend class Sale;
    struct Payment;
    std::shared_ptr<Payment> m_payment;
  };
  struct Terms {
    std::function<void(const Ended& ended)> pay;  // for what the buyer has seen: capture that by value
    std::string question = {};                    // names the price; empty where the button shows it
    std::string silence = {};                     // the key by which the user has silenced the question
    // Shows a question of the caller's own in place of `question`.
    std::function<HostView&(const std::function<void()>& yes)> ask = {};
    // What is bought, where that is the buyer's choice, such as a new name. Another one is another wish: the latest is
    // paid when the payment under way has ended.
    std::string wish = {};
    // Where only the news shows that it is sold: until `withdraw`, or for so many seconds, a second one would be bought
    // for nothing.
    double newsWithin = 0;
  };

  explicit Sale(PageHost& page) : m_page(page) {}
  ~Sale();

  // Closes the card when the thing has been sold, on this card or another, or is withdrawn.
  void offerOn(const HostView& card, std::function<void()> close);
  // Call it at each tap. The tap is ignored while a payment is under way, and after a sale or a new price until the
  // user has had time to read of it.
  void buy(const Terms& terms);
  // The thing has gone, is seen to be sold, or has another price: closes the question and the cards, as the destructor
  // does. A payment that is under way goes on.
  void withdraw();

 private:
  struct Card {
    LifeSign isOpen;
    std::function<void()> close;
  };
  void start(const Terms& terms);
  void end(End end);
  void closeCards();

  PageHost& m_page;
  bool m_isPaying = false;
  double m_newsWithin = 0;      // of the payment under way
  std::string m_wish;           // the last that was paid
  std::optional<Terms> m_next;  // another wish that waits
  double m_restsUntil = 0;
  std::vector<Card> m_cards;
  Owned<HostView> m_question;
  Lifetime m_life;
};

}  // namespace kx
