#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "game_hall/core/widgets/cards.h"
#include "platform/values/Value.h"

// The cards of the points mall.
namespace kx::hall {

// Tells something about gifts, with a way to a room where one may send some.
struct GiftMessage {
  std::string_view title, text, cancel;
  double height = 270, dim = 0.5;
};
void showGiftMessage(PageHost& page, const GiftMessage& message, std::function<void()> joinRoom);

// When gifts come and how many one may take.
void explainGifts(PageHost& page);

// How many of a gift to take, at most `balance` today. The card stays until it is closed by whoever hears the answer.
struct GiftTake {
  Value gift;
  double points = 0;  // that the user has
  std::int64_t balance = 0;
  std::function<void(int count)> exchange;
};
PopoverContainerView& askHowMany(PageHost& page, GiftTake take);

// Whether to buy for points; likewise.
PopoverContainerView& askToExchange(PageHost& page, const Value& goods, std::function<void()> exchange);

// What a task has paid: one reward or a list of them.
void showReward(PageHost& page, const Value& reward);
std::string textOf(const Value& reward);  // "20积分 1爪子"

}  // namespace kx::hall
