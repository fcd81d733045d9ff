/*
 * Builds the mall's cards: messages about gifts, the two questions before an exchange, and the
 * rewards of a task. The questions return their sheet, so that the caller can tie it to a Sale and
 * close it when that ends; the others close themselves. Nothing here talks to the server: what
 * follows a tap is handed in as a function.
 */
#include "game_hall/pages/mall/mallCards.h"

#include <memory>
#include <utility>

#include "foundation/color/palette.h"
#include "game_hall/pages/mall/Goods.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::hall {
namespace {

constexpr Color Plate{245, 246, 250};

// Centred, with at least 20 free on either side of the card.
HostLabel& addText(const Card& card, std::string_view text, double size, Color color, double top) {
  return card.view.add<HostLabel>().text(text).font(size).color(color).maxWidth(CardWidth - 40).top(top).centerX();
}

enum Paid : int { InPoints = 1, InClaws = 2 };

// One reward, or several.
Value listOf(const Value& reward) { return reward.isList() && !reward.empty() ? reward : Value(Value::list({reward})); }

// Type 1 with an amount of 20 gives "20积分", type 2 with 3 gives "3爪子". An unknown type gives no
// text, since its unit isn't known.
std::string amountText(const Value& reward) {
  const std::int64_t type = reward["type"].whole();
  if (type != InPoints && type != InClaws) return "";
  return reward["amount"].text() + (type == InPoints ? "积分" : "爪子");
}

std::string balanceText(std::int64_t balance) { return "今日还可兑换" + std::to_string(balance) + "个"; }

}  // namespace

// ---- Messages

void showGiftMessage(PageHost& page, const GiftMessage& message, std::function<void()> joinRoom) {
  const Card card = openCard(page, {.height = message.height, .dim = message.dim, .closesOutside = false});
  // Together with closesOutside this leaves the buttons as the user's ways out, so the message
  // can't be brushed away by accident.
  card.sheet.onBack([] {});
  addText(card, message.title, 18, Ink, 28);
  addText(card, message.text, 14, Quiet, 64).align(Align::Center).lines(0).lineSpacing(3);
  // Dismissing comes last, because this handler and the joinRoom it holds belong to a button on
  // that very card.
  addCardButton(card, "去房间送礼", 62, [&sheet = card.sheet, joinRoom = std::move(joinRoom)] {
    joinRoom();
    sheet.dismiss();
  });
  addCancelButton(card, message.cancel, 10);
}

// The times and the daily limit are plain words here. What the counter in askHowMany obeys is the
// balance it is given.
void explainGifts(PageHost& page) {
  constexpr std::string_view Words =
      "星沙夜局会在积分商城定期更换24节气\n礼物，你可在每日首次付费后来进行兑\n换礼物，兑换的礼物将放入你的背包，\n"
      "请及时使用哦。节日礼物将在每日的\n12：00、20：00、22：00、24：00进\n行库存的补充，单个用户每日最大可兑\n换3个礼"
      "物。";
  const Card card = openCard(page, {.height = 250});
  addText(card, "礼物兑换说明", 18, Ink, 28);
  addText(card, Words, 14, Quiet, 66).lines(0).lineSpacing(3);
}

// ---- Gifts

PopoverContainerView& askHowMany(PageHost& page, GiftTake take) {
  const Card card = openCard(page, {.height = 435, .closesOutside = false});
  card.sheet.onBack([] {});
  HostView& picture = card.view.add<HostView>().size(150, 150).corner(15).background(Plate).top(40).centerX();
  picture.add<HostImageView>().image(take.gift["preview_pic"].text()).fit(PictureFit::Fit).size(120, 120).center();
  addText(card, take.gift["name"].text(), 18, Ink, 202);

  // The handlers run long after this function has returned, so the count lives in a shared_ptr
  // that minus, plus and the exchange button hold together.
  const auto count = std::make_shared<int>(1);
  HostView& counter = card.view.add<HostView>().size(150, 36).corner(18).background(Plate).top(240).centerX();
  HostLabel& number = counter.add<HostLabel>().text("1").font(16, Weight::Medium).color(Ink).center();
  // Holds counter by reference, which is enough because it is called only within this function.
  const auto addStep = [&counter](std::string_view sign) -> HostLabel& {
    HostLabel& button = counter.add<HostLabel>().text(sign).font(18).color(Ink).align(Align::Center);
    return button.size(36, 36).corner(18).background(white()).border(0.5, {225, 228, 236}).top(0);
  };
  addStep("−").left(0);
  // Only the sign takes the tap, not the plate around it.
  counter.add<HostView>().size(16, 16).left(10).top(10).onTap([&page, &number, count] {
    // One is the least that can be taken, so the tap at 1 explains itself and changes nothing.
    if (*count <= 1) return page.toast("最少兑换1个");
    number.text(std::to_string(--*count));
  });
  addStep("+").right(0).onTap([&page, &number, count, balance = take.balance] {
    // With a balance of 3 the count climbs from 1 to 3, and the next tap shows the limit instead
    // of 4. The points aren't checked against the count here.
    if (*count >= balance) return page.toast(balanceText(balance));
    number.text(std::to_string(++*count));
  });

  // The count is read at the tap, not when the card is built. Only exchange is moved out of take,
  // so its balance and points can still be used below.
  addCardButton(card, "兑换", 82, [count, exchange = std::move(take.exchange)] { exchange(*count); });
  card.view.add<HostLabel>().text(balanceText(take.balance)).font(12).color(Quiet).bottom(56).centerX();
  HostLinearLayout& rest = card.view.add<HostLinearLayout>().across().left(20).bottom(16);
  rest.contentGravity({.y = Align::Center}).add<HostLabel>().text("剩余积分：").font(14).color(Quiet);
  rest.add<AmountView>("points", 16, 14).show(Value(take.points).text(), Quiet);
  return card.sheet;
}

// ---- Everything else

PopoverContainerView& askToExchange(PageHost& page, const Value& goods, std::function<void()> exchange) {
  // Vehicles show their still picture here, as their film has its own preview from the grid. Other
  // goods with preview_type 2 get a background with the animation on top.
  const bool isPlayed = typeOf(goods) != GoodsType::Vehicle && goods["preview_type"].num() == 2;
  const Card card = openCard(page, {.height = 410});
  HostView& picture = card.view.add<HostView>().size(198, 150).corner(10).background(Plate).top(45).centerX();
  picture.add<HostImageView>().image(goods[isPlayed ? "preview_bg_pic" : "list_pic"].text()).fill().corner(10);
  // Without an address for the animation the background stands alone.
  if (const std::string movie = isPlayed ? previewOf(goods) : ""; !movie.empty())
    picture.add<HostSvgaPlayer>(page).keepLastFrame().size(170, 98).center().play(movie);
  picture.add<StarStrip>().show(goods["star"].whole());
  addText(card, goods["name"].text(), 18, Ink, 207);
  addText(card, kindAndDays(goods), 12, Quiet, 234);
  card.view.add<AmountView>("points", 18, 14).show(priceOf(goods), Quiet).top(256).centerX();
  addCardButton(card, "兑换", 62, std::move(exchange));
  addCancelButton(card, "取消", 10);
  return card.sheet;
}

// Amounts of 0 or less are left out. Rewards of 20 points and 3 claws become "20积分 3爪子", with the
// space put in only once there is text before it.
std::string textOf(const Value& reward) {
  std::string text;
  for (const Value& each : listOf(reward).items()) {
    if (each["amount"].num() > 0) text += (text.empty() ? "" : " ") + amountText(each);
  }
  return text;
}

void showReward(PageHost& page, const Value& reward) {
  // The same test as in listOf, so an empty list is laid out like a single reward.
  const bool isList = reward.isList() && !reward.empty();
  const Card card = openCard(page, {.height = 326.5, .dim = 0.4});
  HostLinearLayout& row = card.view.add<HostLinearLayout>().across().gap(15).top(37.5).centerX();
  for (const Value& each : listOf(reward).items()) {
    if (each["amount"].num() <= 0) continue;
    HostView& column = row.add<HostView>().size(100, 150);
    column.add<HostImageView>().image(each["type"].whole() == InClaws ? "claw" : "points").size(100, 100).top(0);
    column.add<HostLabel>().text(amountText(each)).font(18).color(Ink).top(120).centerX();
  }
  // A list lifts the button from 30 to 48, which makes room for the note placed 18 above the
  // bottom edge.
  addCardButton(card, "确认", isList ? 48 : 30, [&sheet = card.sheet] { sheet.dismiss(); });
  if (!isList) return;
  card.view.add<HostLabel>().text("积分用于商城兑换，小爪子可在房间赠送").font(12).color(Quiet).bottom(18).centerX();
}

}  // namespace kx::hall
