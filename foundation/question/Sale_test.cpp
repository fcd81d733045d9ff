/*
 * Checks the sale's timing, its cards and its question. `buy` stores each `Ended` in `payments`,
 * so a payment stays open until a test calls it through `end` or drops it.
 */
#include "foundation/question/Sale.h"

#include <gtest/gtest.h>

#include "foundation/api/ServiceClient.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostLabel.h"

namespace kx {
namespace {

struct SaleTest : testing::Test {
  HostView& offer(std::string_view price) {
    HostLabel& card = phone.window().add<HostLabel>().text(price);
    sale->offerOn(card, [&card] { card.removeFromParent(); });
    phone.turn();
    return card;
  }
  void buy(std::string question = "") {
    sale->buy({.pay = [this](const Sale::Ended& ended) { payments.push_back(ended); }, .question = question});
  }
  void end(Sale::End end) { payments.back()(end); }

  TestHost phone;
  PageHost& page = phone.openEmpty();
  std::vector<Sale::Ended> payments;
  std::unique_ptr<Sale> sale = std::make_unique<Sale>(page);
};

TEST_F(SaleTest, paysOnceForEachWish) {
  struct Case {
    Sale::End end;
    double after;
    std::size_t paid;
  };
  // 0.7 and 0.9 seconds lie on either side of the reading time; a refusal needs no wait.
  for (const auto& [how, after, paid] : {Case{Sale::End::Sold, 0.7, 1},
                                         {Sale::End::Sold, 0.9, 2},
                                         {Sale::End::Perhaps, 0.7, 1},
                                         {Sale::End::Refused, 0, 2}}) {
    payments.clear();
    buy();
    phone.advance(5);
    buy();
    EXPECT_EQ(payments.size(), 1u) << "it is still under way";
    end(how);
    phone.advance(after);
    buy();
    EXPECT_EQ(payments.size(), paid) << int(how) << " " << after;
    // Ends the second payment if there was one; a first one that has ended ignores it.
    end(Sale::End::Refused);
    phone.advance(1);
  }
}

// What only the news shows as sold: a place in a queue.
TEST_F(SaleTest, restsUntilTheNewsComes) {
  const auto buyAgain = [this](double after) {
    phone.advance(after);
    sale->buy({.pay = [this](const Sale::Ended& ended) { payments.push_back(ended); }, .newsWithin = 3});
    return payments.size();
  };
  buyAgain(0);
  end(Sale::End::Sold);
  // 2.9 seconds are within the 3 of `newsWithin`; 0.2 more make 3.1.
  EXPECT_EQ(buyAgain(2.9), 1u);
  EXPECT_EQ(buyAgain(0.2), 2u) << "it must have been lost";
  end(Sale::End::Sold);
  // Cuts the 3 seconds down to the reading time: 0.7 is too soon, 0.9 is enough.
  sale->withdraw();
  EXPECT_EQ(buyAgain(0.7), 2u) << "he is about to read it";
  EXPECT_EQ(buyAgain(0.2), 3u);
  // Withdrawn during the third payment, so its sale no longer rests for 3 seconds.
  sale->withdraw();
  end(Sale::End::Sold);
  EXPECT_EQ(buyAgain(0.9), 4u) << "the news was faster than the answer";
}

TEST_F(SaleTest, closesEachCardOnceTheThingIsSold) {
  HostView& first = offer("10");
  buy();
  // Its entry is dropped by the next `offerOn`, so its `close` never touches the removed card.
  first.removeFromParent();
  offer("10 again");
  end(Sale::End::Refused);
  EXPECT_TRUE(phone.shows("10 again"));
  buy();
  end(Sale::End::Sold);
  phone.turn();
  EXPECT_FALSE(phone.shows("10 again"));

  phone.advance(1);
  offer("20");
  buy();
  end(Sale::End::Perhaps);
  EXPECT_TRUE(phone.shows("20"));
  // The same payment may turn from `Perhaps` to `Sold`, which closes the card through `withdraw`.
  end(Sale::End::Sold);
  phone.turn();
  EXPECT_FALSE(phone.shows("20")) << "the news has come after all";
}

TEST_F(SaleTest, takesItsQuestionAndCardsAlong) {
  for (const bool isOver : {false, true}) {
    HostView& card = offer("10");
    buy("10?");
    phone.advance(0.3);
    card.removeFromParent();
    EXPECT_TRUE(phone.shows("10?")) << "its card alone has gone";
    offer("10");
    if (isOver) {
      sale.reset();
    } else {
      sale->withdraw();
    }
    phone.turn();
    // Both the new card and the question contain "10", so one check covers them.
    EXPECT_FALSE(phone.shows("10"));
    if (isOver) break;
    buy();
    EXPECT_TRUE(payments.empty()) << "he has not read the new price yet";
    phone.advance(1);
  }
}

// The payment went on by itself, or was given up without a word.
TEST_F(SaleTest, hearsTheEndOfEachPayment) {
  buy("10?");
  phone.advance(0.3);
  phone.tap("今日");
  ASSERT_EQ(payments.size(), 1u);
  // Dropping the last copy ends the payment as refused, so the next purchase starts without a
  // rest.
  payments.clear();
  buy("10?");
  EXPECT_EQ(payments.size(), 1u) << "nothing was bought, and he has silenced the question";
  sale.reset();
  // The sale is gone; its life sign keeps the payment from reaching it.
  end(Sale::End::Sold);
}

}  // namespace
}  // namespace kx
