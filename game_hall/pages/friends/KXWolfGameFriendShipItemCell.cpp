/*
 * Draws one friend card in two types: Friend, with follow or chat, and Summon, with call or meet.
 * The constructor builds the views for a fixed type, scaled to the column's width, and
 * updateCell() fills them for each friend. Bond turns level and relation into words and colours
 * once, for both the card and its button. Taps read m_friend, so they act on the friend shown
 * last.
 */
#include "game_hall/pages/friends/KXWolfGameFriendShipItemCell.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/page/AppBridge.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/text/timeAgo.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/KXHallDefine.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::hall {
namespace {

// BodyTop is half of Head, so the upper half of the head stands out above the body.
constexpr double Height = 251, BodyTop = 33, Head = 66;

// As they are drawn on the usual phone.
constexpr double widthOf(KXWolfGameFriendShipItemCell::Type type) {
  return type == KXWolfGameFriendShipItemCell::Friend ? 168 : 165;
}

// By the relation of those who may have one, and by the level of the others.
const Gradient Bound[] = {{{{255, 170, 198}, {250, 129, 167}}, Gradient::TopToBottom},
                          {{{232, 178, 252}, {203, 130, 245}}, Gradient::TopToBottom},
                          {{{156, 182, 252}, {111, 142, 230}}, Gradient::TopToBottom}};
const Gradient ByLevel[] = {{{{172, 220, 246}, {118, 192, 232}}, Gradient::TopToBottom},
                            {{{150, 210, 246}, {91, 181, 229}}, Gradient::TopToBottom},
                            {{{130, 196, 246}, {72, 158, 226}}, Gradient::TopToBottom}};

// Numbers outside the table take its nearest end: in a table of three, -1 gives the first ground
// and 7 the last.
template <std::size_t Count>
const Gradient& groundAt(const Gradient (&grounds)[Count], std::int64_t at) {
  return grounds[std::size_t(std::clamp<std::int64_t>(at, 0, Count - 1))];
}

}  // namespace

std::string getLoginTime(std::int64_t seconds) {
  const std::string ago = timeAgo(double(seconds), "1分钟前");
  // The words before the time are left out once `seconds` is above LongAgo; at exactly LongAgo
  // they are still there.
  return double(seconds) > LongAgo ? ago : "最近上线 · " + ago;
}

// What two friends are to each other, and how the card shows it.
struct KXWolfGameFriendShipItemCell::Bond {
  explicit Bond(const Value& friend_) {
    const std::int64_t level = friend_["hot_level"].whole(), relation = friend_["relation"].whole();
    // Set before the early return, as `ground` has no default. With a level of BindsFrom or more,
    // relations 1 to 3 take Bound[0] to Bound[2], and 0 takes Bound[0] too. A lower level takes
    // its ground from the level alone and keeps the default text, colour and ring.
    ground = level >= BindsFrom && relation >= 0 ? &groundAt(Bound, relation - 1) : &groundAt(ByLevel, level);
    if (level < BindsFrom) return;
    const bool isNamed = !relationName(relation).empty();
    text = isNamed ? relationName(relation) : "密友";
    // A relation without a name isn't looked up in Relations, where relation - 1 might lie
    // outside.
    color = isNamed ? Relations[std::size_t(relation - 1)].color : Color{196, 103, 253};
    if (isNamed) ring = color;
  }
  std::string_view text = "暂无";
  Color color{91, 181, 229}, ring = white();
  const Gradient* ground;
};

Size KXWolfGameFriendShipItemCell::sizeOn(const HallContext& hall, Type type) {
  // The 2 * 15 is for the page's side margins. With a page 375 wide and a gap of 9, a Friend card
  // is (375 - 30 - 9) / 2 = 168 wide, which is scale 1, and 251 high.
  const double width = (hall.width() - 2 * 15 - gapOf(type)) / 2;
  return {width, std::floor(Height * width / widthOf(type))};
}

KXWolfGameFriendShipItemCell::KXWolfGameFriendShipItemCell(HostView& cell, const HallContext& hall, Type type,
                                                           Taps taps)
    : m_hall(hall), m_type(type), m_taps(std::move(taps)), m_scale(sizeOn(hall, type).width / widthOf(type)) {
  m_body = cell.add<HostView>().left(0).right(0).top(BodyTop * m_scale).bottom(0).corner(14).clip();
  m_body->add<HostImageView>().image("hall_card").fill();
  // The head goes into the cell, not into the body, which would clip its upper half. The body has
  // to exist first, for the labels.
  addPerson(cell);
  addPanel();
  addButton();
  // m_taps.menu is used by this button alone, so callers with Summon cards may leave it unset.
  if (m_type == Summon) return;
  HostView& menu = m_body->add<HostView>().size(36, 36).right(0).top(0);
  menu.add<HostImageView>().image("set").size(18, 18).center();
  menu.onTap([this] { m_taps.menu(m_friend, m_body->toWindow({m_body->size().width / 2, 20 * m_scale})); });
}

void KXWolfGameFriendShipItemCell::addPerson(HostView& cell) {
  const double s = m_scale;
  HostView& head = cell.add<HostView>().size(Head * s, Head * s).centerX().top(0);
  m_face = head.add<HostImageView>().fill().corner(Head * s / 2).background(white());
  m_online = head.add<OnlineMark>(m_hall.page());
  head.onTap([this] { m_taps.head(m_friend); });
  m_name = m_body->add<HostLabel>().font(15 * s, Weight::Semibold).color(white()).centerX().top(38 * s);
  m_tags = m_body->add<KXWolfRankTagLayout>().centerX().top(58 * s);
  m_state = m_body->add<HostLabel>().font((m_type == Friend ? 11 : 10) * s).color(white(0.9)).centerX().top(81 * s);
  m_new = m_body->add<HostLabel>().text("NEW").font(10, Weight::Bold).color(white()).align(Align::Center);
  m_new->size(36, 17).corner(8.5, Corners::BottomRight).background({255, 75, 96}).left(0).top(0).gone();
}

void KXWolfGameFriendShipItemCell::addPanel() {
  const double s = m_scale;
  HostLinearLayout& panel = m_body->add<HostLinearLayout>().across().left(10 * s).right(10 * s).top(101 * s);
  panel.height(50 * s).corner(10).background(white(0.2));
  const auto addPart = [&](std::string_view title) -> HostLabel& {
    HostView& part = panel.add<HostView>().weight(1).height(Dim::match());
    part.add<HostLabel>().text(title).font(10 * s).color(white(0.85)).centerX().centerY(-11 * s);
    return part.add<HostLabel>().font(14 * s, Weight::Semibold).color(white()).centerX().centerY(8 * s);
  };
  m_heat = addPart("火爆值");
  m_bond = addPart("亲密关系");
}

void KXWolfGameFriendShipItemCell::addButton() {
  const double s = m_scale, side = 32 * s;
  // The tap area holds the button, 32 high, and 17 below it for the note, so a tap on the note
  // counts as well.
  m_action =
      m_body->add<HostView>().size(124 * s, side + 17 * s).centerX().top(162 * s).onTap([this] { buttonTapped(); });
  m_button = m_action->add<HostLabel>().font(14 * s, Weight::Medium).align(Align::Center).left(0).right(0).top(0);
  m_button->height(side).corner(side / 2);
  m_note = m_action->add<HostLabel>().text("10分钟座驾时长").font(10 * s).color(white(0.9)).centerX().bottom(0).gone();
}

void KXWolfGameFriendShipItemCell::buttonTapped() const {
  // On a Friend card a masked person's tap ends here, followed or not, and doesn't reach the
  // caller.
  if (m_type == Friend && m_friend["maskState"].num() == 1) return m_hall.toast("对方已隐藏身份，无法关注");
  m_taps.button(m_friend);
}

void KXWolfGameFriendShipItemCell::updateCell(const Value& friend_, double lastLook) {
  // showState() and showButton() read m_friend, so it is set first.
  m_friend = friend_;
  const Bond bond(friend_);
  const bool isOnline = friend_["online"].num() == 1, isMasked = friend_["maskState"].num() == 1;
  const std::int64_t level = friend_["hot_level"].whole();
  m_body->background(*bond.ground);
  m_face->image(m_hall.app().pictureUrl(friend_["avatar"].text())).border(2.5, bond.ring);
  m_online->show(isOnline);
  m_name->text(m_hall.app().substringToIndex(FriendNameLength, friend_["name"].text()));
  // Strictly later than the last look: with lastLook 1000, 1001 is new and 1000 is not.
  m_new->gone(m_type == Summon || friend_["create_time"].num() <= lastLook);
  m_heat->text(shortCount(friend_["hot"].whole(), HallForm));
  m_bond->text(std::string(bond.text) + (m_type == Friend && level >= BindsFrom ? " lv" + std::to_string(level) : ""));
  showState(isOnline);
  showButton(bond, isMasked);
  m_tags->gone(isMasked);
  if (!isMasked) m_tags->update(RankedPerson::from(friend_, 19), 160);
}

void KXWolfGameFriendShipItemCell::showState(bool isOnline) const {
  if (m_type == Friend) {
    m_state->text(isOnline ? std::string(doingIn(m_friend["mode"].whole()))
                           : getLoginTime(m_friend["last_time"].whole()));
    return;
  }
  const std::string time = m_friend["car_time"].text("0");
  m_state->text(StyledText().add("召唤成功将获得").add(time, Color{255, 236, 120}).add("座驾时长"));
  // On Summon cards the line about the car time appears once the friend has been called.
  m_state->gone(m_friend["is_call"].num() != 1);
}

void KXWolfGameFriendShipItemCell::showButton(const Bond& bond, bool isMasked) const {
  const bool isDone = m_friend[m_type == Friend ? "follow" : "is_call"].num() == 1;
  // The key holds the state too: for id 7 it goes from "friend 7" to "meet 7" once the friend is
  // followed or called.
  m_hall.host().lastTap.guard(*m_action, (isDone ? "meet " : "friend ") + m_friend["kanuid"].text());
  if (m_type == Summon) {
    // A masked friend is 他 whatever the record's sex; otherwise everything but "M" is 她.
    m_button->text(!isDone ? "点击召唤" : isMasked || m_friend["sex"].text() == "M" ? "去找他" : "去找她");
  } else {
    m_button->text(!isDone ? "关注" : isMasked ? "已关注" : "对话");
  }
  m_button->color(isDone ? white() : bond.color).background(isDone ? white(m_type == Friend ? 0.2 : 0.4) : white());
  m_note->gone(m_type == Friend || isDone);
}

}  // namespace kx::hall
