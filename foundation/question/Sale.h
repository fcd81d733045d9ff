#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;
struct ApiReply;

// Something that can be bought: a gift, goods, a place in a queue. Whoever offers it keeps the sale, one for each
// thing, beyond the cards and buttons that show it. So one tap pays once, however slow the line is, and whatever has
// been closed and opened again meanwhile.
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
// Where each tap is meant, as with gifts in a run, there is no sale: count the taps under the finger instead.
class Sale {
 public:
  enum class End : std::uint8_t {
    Sold,
    Refused,  // the buyer may try again at once
    Perhaps,  // no answer came; the buyer reads that before another tap counts
  };
  // Tells once how a payment has ended; an answer says so by itself. When it is dropped, nothing was bought.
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
    std::function<void(const Ended& ended)> pay;  // for what the buyer has seen: keep it by value
    std::string question = {};                    // names the price, where the button has not
    std::string silence = {};                     // the key by which the user has silenced the question
    // A question of its own in place of that one.
    std::function<HostView&(const std::function<void()>& yes)> ask = {};
  };

  explicit Sale(PageHost& page) : m_page(page) {}
  ~Sale();

  // Closes a card that offers the thing once it is sold, on whichever card, or withdrawn.
  void offerOn(const HostView& card, std::function<void()> close);
  // A tap. It means nothing while the last payment is under way, nor until people can have read that the thing is sold
  // or has another price.
  void buy(const Terms& terms);
  // It has gone, or has another price: question and cards go, as they do with this object. What is being paid for goes
  // on.
  void withdraw();

 private:
  struct Card {
    LifeSign isOpen;
    std::function<void()> close;
  };
  void start(const std::function<void(const Ended& ended)>& pay);
  void end(End end);
  void closeCards();

  PageHost& m_page;
  bool m_isPaying = false;
  double m_restsUntil = 0;
  std::vector<Card> m_cards;
  Owned<HostView> m_question;
  Lifetime m_life;
};

}  // namespace kx
