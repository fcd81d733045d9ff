/*
 * Draws the head on a seat and what comes and goes around it: emojis and dice, coins, tips, a gift
 * badge, pinned gifts and the offer to keep somebody company. The look given to the constructor
 * sets sizes and places, and pinned gifts or a badge without a place are left out. `updateUI`
 * first clears what belonged to the previous user, then draws picture, frame and pinned gifts.
 * Emojis, tips and the badge each pair a view with a timer that drops it; restarting the timer
 * cancels the pending end.
 */
#include "game_room/parts/seats/KXModeCommonBaseHead.h"

#include <algorithm>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/TipArrow.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/widgets/KXDiceView.h"
#include "game_room/core/widgets/KXWolfCompanyGiftAnimationView.h"
#include "game_room/core/widgets/KXWolfRoomCpnMicRewardGiftView.h"
#include "game_room/parts/seats/FollowTips.h"
#include "platform/Host.h"
#include "platform/views/HostLabel.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr double EmojiTime = 2, DiceTime = 3.5, ExpressionTime = 3.5, ExpressionRest = 1.5;
constexpr double RelationTime = 3, BadgeTime = 2, CompanyDelay = 0.2;
constexpr Color RelationColor{255, 82, 185};
constexpr std::string_view CompanyQuestion = "whereIsMyHusbandLastAlertTime_1";

bool isEmpty(const Value& content) { return content.isText() ? content.text().empty() : !content; }

HostView& tipsLayer(const RoomContext& room) { return room.layers().getLayerView(LAYER::BEFORE); }

}  // namespace

struct KXModeCommonBaseHead::Coin {
  Coin(RoomContext& room, HostView& effects, Point at, Size size)
      : box(effects.add<HostView>().left(at.x).top(at.y).size(size.width, size.height).touchable(false)),
        movie(room, *box, size, KXWolfRoomCpnSVGAView::Once) {}
  // Stands before `movie`, which is built inside it and has to go first.
  Owned<HostView> box;
  KXWolfRoomCpnSVGAView movie;
};

// Somebody may be kept company for the price of a gift, which waits for a minute at most.
struct KXModeCommonBaseHead::CompanyGift {
  explicit CompanyGift(PageHost& page) : sale(page) {}
  Value gift;
  Owned<HostView> place;
  Ref<KXWolfCompanyGiftAnimationView> view;
  // Set once the offer has a sender. From then on taps do nothing and the turn cannot start again.
  bool turns = false;
  Sale sale;
  // Belongs to this one offer and not to the head, so a purchase that finishes after the offer has
  // ended turns nothing.
  Lifetime life;
};

KXModeCommonBaseHead::KXModeCommonBaseHead(RoomContext& room, HostView& seat, HeadLook look)
    : m_room(room),
      m_look(std::move(look)),
      m_seat(seat),
      m_head(seat.add<HostView>().size(m_look.width, m_look.height)),
      m_ground(m_head->add<HostView>().fill()),
      m_avatar(m_head->add<HostImageView>().fill().corner(m_look.corner)),
      m_video(m_head->add<HostView>().fill().corner(m_look.corner).clip()),
      m_covers(m_head->add<HostView>().fill()),
      m_frame(room.page(), m_head->add<HostView>().fill(), m_look.width) {
  // Views added later lie on top, so the pinned gifts must come before the marks, where the
  // company offer is put, and before the effects.
  if (m_look.pinned) placePinned();
  m_marks = m_head->add<HostView>().fill();
  m_effects = m_head->add<HostView>().fill().touchable(false);
  guardFreeSeat();
}

KXModeCommonBaseHead::~KXModeCommonBaseHead() = default;

// His user may have just left it, or it came with another game, maybe at the same place.
void KXModeCommonBaseHead::guardFreeSeat() {
  const std::string game = std::to_string(idOf(m_room.store().getGameMode()));
  // The game's id is part of the name, so the same free seat in another game counts as a different
  // one. `m_kanuid` has to be up to date before this is called.
  m_room.host().lastTap.guard(*m_seat, m_kanuid.empty() ? "a free seat of game " + game : "");
}

void KXModeCommonBaseHead::updateUI(const KXWolfRoomUserModel& user) {
  // Only another user clears the effects. Drawing the same one again leaves a running emoji, tip
  // or offer alone.
  if (user.kanuid != m_kanuid) {
    clearup();
    clearTips();
    m_kanuid = user.kanuid;
    guardFreeSeat();
  }
  m_avatar->image(user.avatar.empty() ? "" : m_room.bridge().pictureUrl(user.avatar, m_look.picture))
      .hidden(!user.isHaveSeatUser());
  if (const Value frame = frameOf(user); !Value::sameContent(frame, m_frameShown))
    m_frame.show(m_frameShown = frame);  // a film goes on
  // The pictures it fills exist only if the look has places for them.
  if (m_look.pinned) showStickGift(user);
}

// ---- What the user says and throws

void KXModeCommonBaseHead::showEmoji(const Value& content, int type) {
  // Checked before anything is cleared, so a line without content leaves the current emoji
  // standing.
  if (type == None || isEmpty(content)) return;
  clearEffectEmoji();
  double seconds = EmojiTime;
  if (type == Dice || type == Expression) {
    seconds = showDice(content, type);
  } else {
    showText(content.text());
  }
  m_room.page().after(seconds, m_emojiTime, [this] { clearEffectEmoji(); });
}

double KXModeCommonBaseHead::showDice(const Value& content, int type) {
  const bool isDice = type == Dice;
  const std::string movie = content["svga_url"].text(), face = content["icon_url"].text();
  // Nothing has been put up yet, so a time of 0 merely lets the caller's timer clear again.
  if (!isDice && face.empty()) return 0;
  // A die is at most 60 wide: a head of 80 gives 60, one of 50 gives 50. An expression takes the
  // whole width, or 0.8 of it where the look has films.
  const double side = isDice ? std::min(m_look.width, 60.) : m_look.width * (m_look.films ? 0.8 : 1);
  m_emoji = m_effects->add<HostView>().fill();
  if (!isDice) m_emoji->background(black(0.4)).corner(m_look.corner);
  HostView& middle = m_emoji->add<HostView>().size(side, side).center();
  m_dice = std::make_unique<KXDiceView>(m_room, middle, Size{side, side});
  const double playTime = isDice ? KXDiceView::RollTime : content["time"].num(ExpressionTime);
  // A film needs the face on which it ends. A die that lacks either is rolled from its number, 1
  // if there is none; an expression without a film shows its face, which the check above has made
  // sure of.
  if (!movie.empty() && !face.empty()) {
    m_dice->updateImage(movie, face, playTime);
  } else if (isDice) {
    m_dice->update(asInt(content["dice_num"], 1));
  } else {
    m_dice->showImage(face);
  }
  // An expression rests 1.5 seconds after its film, so without a time of its own it stays 3.5 +
  // 1.5 = 5 seconds. A die stays 3.5 in either case.
  return isDice ? DiceTime : playTime + ExpressionRest;
}

void KXModeCommonBaseHead::showText(const std::string& text) {
  HostLabel& label = m_effects->add<HostLabel>().text(text).emotes().font(m_look.emojiSize).align(Align::Center);
  if (m_look.emoji) {                            // maybe beside the head
    // At a size of 30 this is 6: the label becomes 42 wide and moves 6 to the left, so the face
    // stays centred on its place.
    const double beside = m_look.emojiSize / 5;  // faces are wider than letters
    label.width(m_look.emojiSize + 2 * beside).left(m_look.emoji->x - beside).top(m_look.emoji->y);
  } else {
    label.center();
  }
  m_emoji = Ref<HostView>(label);
}

void KXModeCommonBaseHead::clearEffectEmoji() {
  m_emojiTime.restart();
  // It draws into a view inside `m_emoji`, so it goes before its holder.
  m_dice.reset();
  m_emoji.reset();
}

void KXModeCommonBaseHead::playItemGoldEffect(int level) {
  // A new throw replaces one that still runs. The film plays once, and its box stays until the
  // next throw or `clearup`.
  m_coin = std::make_unique<Coin>(m_room, *m_effects, m_look.coin, m_look.coinBox);
  m_coin->movie.show(level == 1 ? "coins_few" : "coins_many");
}

// ---- Tips. One that shows is not replaced. Seats stand at places of their own, so that this one can come to the
// front.

void KXModeCommonBaseHead::playSeatRelationshipTips(const std::string& tip) {
  if (m_relationTip) return;
  m_seat->bringToFront();
  HostView& box = m_effects->add<HostView>().size(88, 32).left(m_look.relation.x).top(m_look.relation.y);
  box.add<TipArrow>(TipArrow::Up, RelationColor).size(14, 7).centerX().top(0);
  HostLabel& words = box.add<HostLabel>().text("我的" + tip).font(12, Weight::Bold).color(white()).align(Align::Center);
  // The words begin at 6 and the arrow above ends at 7, so the two overlap by one and no gap
  // shows.
  words.size(88, 22).top(6).corner(11).background(RelationColor);
  m_relationTip = box;
  m_room.page().after(RelationTime, m_relationTime, [this] { m_relationTip.reset(); });
}

void KXModeCommonBaseHead::playFollowRoomAlertTips(const std::string& tips, bool hideArrow) {
  if (m_followTip) return;
  if (!tips.empty()) showFollowTip(tips);
  if (!hideArrow) showFollowArrow();
}

// With its arrow it lies over all that surrounds the seat.
void KXModeCommonBaseHead::showFollowTip(const std::string& tips) {
  constexpr double Beside = 10;
  HostView& over = tipsLayer(m_room);
  // The layer need not begin at the window's corner, so the head's corner is converted before
  // anything is placed by it.
  const Point corner = over.fromWindow(m_effects->toWindow());
  Point at = corner + m_look.follow - Point{0, Beside};
  // On a layer of 375 the box begins at 157 at most, which leaves 10 free at the right.
  at.x = std::min(at.x, over.size().width - FollowBox.width - Beside);
  // Counts from the box's left edge. A head at 300 with a width of 50 and a box at 157 give 158,
  // so the pointer, 15 wide, runs from 315 to 330 around the head's middle at 325.
  const double pointer = corner.x + m_look.width / 2 - at.x - Beside;
  m_followTip = addFollowBox(over, tips, pointer).left(at.x).top(at.y);
  m_room.page().after(FollowTips::Seconds, m_followTime, [this] { m_followTip.reset(); });
}

void KXModeCommonBaseHead::showFollowArrow() {
  constexpr Size FollowArrow{55.2, 70.4};
  // Checked apart from the box, as the arrow can stand alone when there are no words.
  if (m_arrow) return;
  HostView& over = tipsLayer(m_room);
  const Point corner = over.fromWindow(m_effects->toWindow());
  HostView& holder = addFollowArrow(m_room, over, FollowArrow).top(corner.y + m_look.height * 0.7);
  // In the right half the arrow is turned and begins 55.2 / 2 + 10 = 37.6 to the left of the head,
  // where the layer has room for it.
  const bool atRight = corner.x > over.size().width / 2;
  if (atRight) holder.rotate(70);
  holder.left(corner.x + (atRight ? -FollowArrow.width / 2 - 10 : m_look.width * 0.7));
  m_arrow = holder;
  // Uses the same timer life as the box, so the one restart in `clearTips` cancels both ends.
  m_room.page().after(FollowTips::Seconds, m_followTime, [this] { m_arrow.reset(); });
}

void KXModeCommonBaseHead::clearTips() {
  m_relationTime.restart();
  m_followTime.restart();
  m_relationTip.reset();
  m_followTip.reset();
  m_arrow.reset();
}

// ---- The gift that went to everybody

void KXModeCommonBaseHead::showSeatAllMicGiftView(const MicGift& gift, std::function<void()> gone) {
  // Without a place for the badge nothing is shown, and `gone` is not called.
  if (!m_look.badge) return;
  // A number type of 0 is taken as 1.
  m_badge =
      m_effects
          ->add<KXWolfRoomCpnMicRewardGiftView>(m_room, gift.giftNumType ? gift.giftNumType : 1, gift.gift_icon_url)
          .left(m_look.badge->x)
          .top(m_look.badge->y);
  m_badge->refreshNum(gift.num);
  keepBadge(std::move(gone));
}

void KXModeCommonBaseHead::updateMicGiftNumber(int number, std::function<void()> gone) {
  if (!m_badge) return;
  m_badge->refreshNum(number);
  keepBadge(std::move(gone));
}

void KXModeCommonBaseHead::keepBadge(std::function<void()> gone) {
  // A new number starts the two seconds again. The earlier `gone` is dropped with its timer and
  // not called, which is also what happens in `clearMicGiftAnimation`.
  m_badgeTime.restart();
  // The badge is dropped before `gone` runs. It is called without a check, so callers must pass a
  // real function, if only one that does nothing.
  m_room.page().after(BadgeTime, m_badgeTime, [this, gone = std::move(gone)] {
    m_badge.reset();
    gone();
  });
}

void KXModeCommonBaseHead::clearMicGiftAnimation() {
  m_badgeTime.restart();
  m_badge.reset();
}

// ---- Pinned gifts, and company for a price

void KXModeCommonBaseHead::placePinned() {
  const auto add = [this](Point at, std::optional<double> own = {}) {
    const double side = own.value_or(m_look.pinned->side);
    return Ref<HostImageView>(
        m_head->add<HostImageView>().size(side, side).left(at.x).top(at.y).fit(PictureFit::Fit).hidden());
  };
  m_topGift = add(m_look.pinned->top, m_look.pinned->topSide);
  m_downGift = add(m_look.pinned->down);
  // Stays unset where the look has no place at the left, so its users check it first.
  if (m_look.pinned->left) m_leftGift = add(*m_look.pinned->left);
  // Shares its place with the lower gift; `showStickGift` shows at most one of the two.
  m_companyHead = add(m_look.pinned->down);
  m_companyHead->corner(m_look.pinned->side / 2).border(1, white()).fit(PictureFit::Fill);
}

void KXModeCommonBaseHead::showStickGift(const KXWolfRoomUserModel& user) {
  enum Place : int { Above = 1, Below, AtLeft };  // as the server numbers them
  const HeadLook::Pinned& places = *m_look.pinned;
  std::string top, down, left, companion;
  // The loop only gathers, and the views are set once after it, so of several gifts for one place
  // the later replaces the earlier.
  m_companion.clear();
  for (const StickGift& pinned : user.stick_gift) {
    const std::string picture = pinned.gift_info["img"].text();
    if (pinned.stick == Above) {
      top = picture;
    } else if (pinned.stick == AtLeft && m_leftGift) {
      left = picture;
    } else if (pinned.stick != Below && !places.takesAllKinds) {
      // Reached by a gift that is neither above nor below, also by a left one where the look has
      // no left place. Looks that take all kinds show such a gift below instead.
      continue;
    } else if (pinned.companyInfo.empty()) {
      down = picture;
      // Decides what a plain gift after a companion does: with `laterWins` the gift shows,
      // otherwise the face stays and keeps the gift hidden.
      if (places.laterWins) companion.clear();
    } else {
      // Kept even where the look shows no face, because ending the offer and `levelRoom` depend on
      // the id.
      m_companion = pinned.companyInfo["kanuid"].text();
      down.clear();
      if (places.showsCompany) companion = m_room.bridge().pictureUrl(pinned.companyInfo["avatar"].text());
    }
  }
  if (m_leftGift) m_leftGift->image(left).hidden(left.empty());
  m_topGift->image(top).hidden(top.empty());
  // While an offer runs it occupies this place, so the gift and the face get their pictures but
  // stay hidden until `endCompanyGift`.
  m_downGift->image(down).hidden(down.empty() || !companion.empty() || m_company);
  m_companyHead->image(companion).hidden(companion.empty() || m_company);
  if (!m_company) return;
  if (!companion.empty()) m_company->view->updateHeadView(companion);
  // The own user now being the companion means that the gift has arrived, so the offer turns even
  // if the sale has not reported back yet.
  if (!m_companion.empty() && m_companion == m_room.bridge().getCurrentKanuId()) turnCompanyGift();
}

void KXModeCommonBaseHead::showFollowRoomCompanyGiftAnimation(const Value& gift) {
  if (gift.empty() || !m_look.pinned) return;
  // The user is compared only after the wait, since somebody else may have taken the seat in those
  // 0.2 seconds.
  m_room.page().after(CompanyDelay, m_life, [this, gift] {
    if (sameId(gift["kanuid"], m_kanuid) && gift["switch"].num() == 1) startCompanyGift(gift);
  });
}

void KXModeCommonBaseHead::startCompanyGift(const Value& gift) {
  // There is one offer at a time, and a new one takes the place of the old.
  endCompanyGift();
  const double side = m_look.pinned->side;
  m_company = std::make_unique<CompanyGift>(m_room.page());
  m_company->gift = gift;
  m_company->place = m_marks->add<HostView>().size(side, side).left(m_look.pinned->down.x).top(m_look.pinned->down.y);
  m_company->view =
      m_company->place->add<KXWolfCompanyGiftAnimationView>(m_room, side, gift["icon"].text(), gift["avatar"].text());
  m_company->place->onTap([this] { sendCompanyGift(); });
  m_room.host().lastTap.guard(*m_company->place, "company " + gift["gift_id"].text());
  m_company->view->startCountdown(m_life, [this] { endCompanyGift(); });
  // The offer covers the place that these two share.
  m_downGift->hidden();
  m_companyHead->hidden();
}

void KXModeCommonBaseHead::sendCompanyGift() {
  if (m_company->turns) return;
  const Value gift = m_company->gift;
  // A gift without a price counts as 10.
  const PaidGift paid{.giftId = gift["gift_id"],
                      .appId = gift["category"],
                      .receiver = gift["kanuid"].text(),
                      .price = gift["price"].num(10)};
  m_company->sale.buy(termsOf(m_room, paid, CompanyQuestion, m_company->life.guard([this] { turnCompanyGift(); })));
}

// Once it has a sender, it shows him and goes.
void KXModeCommonBaseHead::turnCompanyGift() {
  // Both the sale and a new record of the seat can call this. The exchange lets only the first
  // start the animation, whose end also ends the offer.
  if (m_company && !std::exchange(m_company->turns, true))
    m_company->view->showRotatingAnimation(m_life, [this] { endCompanyGift(); });
}

void KXModeCommonBaseHead::endCompanyGift() {
  if (!m_company) return;
  // Its own countdown or tap may be what ends it.
  m_room.page().loop().retire(std::move(m_company));
  // Brings back what the offer covered: the companion's face if it has an address, otherwise the
  // lower gift if that has one. The addresses are current, as `showStickGift` sets them while the
  // pictures are hidden.
  m_companyHead->hidden(m_companyHead->address().empty());
  m_downGift->hidden(m_downGift->address().empty() || !m_companyHead->address().empty());
}

void KXModeCommonBaseHead::levelRoom(const UserId& kanuid) {
  // An empty id would equal an empty `m_companion`.
  if (kanuid.empty()) return;
  if (m_companion == kanuid) {
    m_companion.clear();
    m_companyHead->image("").hidden();
  }
  // The offer also ends when the person to be kept company leaves, and not only with the countdown
  // or a sender.
  if (m_company && m_company->gift["kanuid"].text() == kanuid) endCompanyGift();
}

void KXModeCommonBaseHead::clearup() {
  // Leaves the tips alone; `updateUI` clears them separately.
  m_coin.reset();
  clearEffectEmoji();
  clearMicGiftAnimation();
  endCompanyGift();
}

}  // namespace kx::room
