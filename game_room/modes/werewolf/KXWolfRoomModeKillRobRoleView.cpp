/*
 * Builds the screen where a player may take a role before the deal, and sends the choice off to be
 * paid. The constructor lays a title, a two-column grid of offers and a line about remaining cards
 * around the middle of the screen, then starts the countdown if the message gives it time. A tap
 * on an offer's button runs grab(), which reads the same entry of m_offers again by its index.
 * Both the card's look and the request ask paymentFor(), so they agree on how the offer is paid.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillRobRoleView.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillAlertPresenter.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double CardGap = 15, TitleHeight = 108;
constexpr int LastSeconds = 5;
constexpr Color Dark{51, 51, 51};

// How an offer is paid, as the server numbers it.
enum Payment : int { Plate = 1, GrabCard, Coins };
// A plate wins over a card, and a card over coins: boardNum 0 with cardNum 2 gives GrabCard, both
// at 0 give Coins. grab() sends the number itself as "type", so the order of the enum must stay.
Payment paymentFor(const Value& offer) {
  return offer["boardNum"].num() > 0 ? Plate : offer["cardNum"].num() > 0 ? GrabCard : Coins;
}

}  // namespace

KXWolfRoomModeKillRobRoleView::KXWolfRoomModeKillRobRoleView(RoomContext& room, HostView& cover,
                                                             const KXWolfRoomModeKillDataPool& game,
                                                             const Value& message, std::function<void()> timeOver)
    : m_room(room),
      m_game(game),
      m_offers(message["robRoles"]),
      m_countdown(room.page(), Countdown::StandsStill),  // the next stage closes it, too
      m_role(room.page()) {
  const double scale = room.screen().column / 375, middle = room.screen().height / 2;
  const Size card{std::min(160., std::floor(160 * scale)), std::min(202., std::floor(202 * scale))};
  // The gap between the two rows lies on the middle of the screen. With a height of 800 and cards
  // 202 high, the grid begins at 400 - 7.5 - 202 = 190.5 and the tips at 624.5.
  const double top = middle - CardGap / 2 - card.height;
  addTitle(cover, top - CardGap - TitleHeight);
  HostView& cards = cover.add<HostView>().size(2 * card.width + CardGap, 2 * card.height + CardGap).centerX().top(top);
  for (int i = 0; i < m_offers.size(); ++i) addOffer(cards, i, card);
  const int left = asInt(m_offers[0]["cardNum"]);
  HostLabel& tips = cover.add<HostLabel>().text(left > 0 ? "当前剩余抢身份卡: " + std::to_string(left) : "");
  tips.font(13).color(white()).height(20).centerX().top(middle + CardGap / 2 + card.height + CardGap);

  const int seconds = asInt(message["countDown"]);
  // Without a positive time no countdown starts: the digit stays empty and timeOver isn't called
  // from here.
  if (seconds <= 0) return;
  m_countdown.start(seconds, [this, timeOver = std::move(timeOver)](int now) {
    m_digit->text(now >= 1 && now <= LastSeconds ? std::to_string(now) : "");
    if (now == 0) timeOver();
  });
}

void KXWolfRoomModeKillRobRoleView::addTitle(HostView& cover, double above) {
  HostLinearLayout& title = cover.add<HostLinearLayout>().height(TitleHeight).centerX().top(above);
  title.contentGravity({Align::Center, Align::End});
  m_digit = title.add<HostLabel>().font(40, Weight::Bold).color(PaleGold).align(Align::Center).height(48);
  title.add<HostLabel>().text("抢身份").font(30, Weight::Bold).gradientText({{255, 240, 190}, {255, 196, 84}});
  title.add<HostLabel>().text("选择你想要的身份").font(12).color(white(0.7)).marginTop(2).marginBottom(4);
}

void KXWolfRoomModeKillRobRoleView::addOffer(HostView& cards, int index, Size size) {
  const Value offer = m_offers[index];
  HostView& card = cards.add<HostView>().size(size.width, size.height).corner(16).clip();
  // Even indexes go left, odd ones right. With cards of 160 by 202, index 3 lands at left 175, top
  // 217.
  card.left(index % 2 * (size.width + CardGap)).top(index / 2 * (size.height + CardGap));
  const RoleType type = roleType(offer["role"]);
  // An unknown role leaves its card blank but still in its place, so the other offers keep their
  // index and position.
  if (type == RoleType::None) return;
  const KillRole& role = killRole(type);
  card.background(Gradient{{role.color, Color{34, 30, 82}}, Gradient::TopToBottom}).border(1, white(0.3));
  card.add<HostImageView>().image("werewolf_role_" + std::to_string(int(type))).size(72, 72).centerX().top(14);
  card.add<HostLabel>().text(role.name).font(17, Weight::Bold).color(white()).centerX().top(88);
  card.add<HostLabel>().text(role.shortAim).font(11).color(white(0.6)).centerX().top(111);

  const Payment payment = paymentFor(offer);
  const std::string price = payment == Coins ? "(" + std::to_string(asInt(offer["price"])) + "缇币)" : "";
  HostView& block = card.add<HostView>().size(size.width, 34).left(0).bottom(payment == Coins ? 28 : 35);
  HostLabel& button =
      block.add<HostLabel>().text("抢身份" + price).font(13, Weight::Semibold).color(role.color).align(Align::Center);
  button.size(120, 32).center().corner(16).background(payment == Plate ? Dark : white());
  button.onTap([this, index] { grab(index); });
  if (payment == Plate) {
    HostLabel& count = block.add<HostLabel>().text("x" + std::to_string(asInt(offer["boardNum"])));
    // The badge lies over the button's upper right corner, so it takes no touches itself.
    count.font(9, Weight::Bold).color(white()).align(Align::Center).height(15).minWidth(22).right(14).top(-4);
    count.corner(7.5).border(1, white()).background(Color{255, 70, 38}).touchable(false);
  }
  const std::string_view cost = payment == Plate ? "消耗1张身份牌" : payment == GrabCard ? "消耗1张身份卡" : "";
  card.add<HostLabel>().text(cost).font(10).color(white(0.6)).centerX().bottom(14);
}

void KXWolfRoomModeKillRobRoleView::grab(int index) {
  if (!m_game.own()) return m_room.toast("只有游戏嘉宾才能抢身份", 2);
  const Value offer = m_offers[index];
  // The id counts from 1: the first card, index 0, is sent as 1.
  const Value fields = Value::map({{"id", index + 1},
                                   {"type", int(paymentFor(offer))},
                                   {"gameid", m_game.gameStartTime ? m_game.gameStartTime : Value(0)},
                                   {"role", offer["role"]}});
  constexpr double UntilItCloses = std::numeric_limits<double>::infinity();  // nobody can have two roles
  // The payment holds a copy of the fields and the room, not this view.
  m_role.buy({.pay = [&room = m_room,
                      fields](const Sale::Ended& ended) { useGameCard(room, op::useIdentityCard, fields, ended); },
              .newsWithin = UntilItCloses});
}

}  // namespace kx::room
