/*
 * Builds what lies over the seats in the dating mode: a guest's answer buttons, the darkness with
 * two beams during a confession, the view in which the target chooses, and the card for a new
 * pair. The beams and the choosing view ask PlaceOf for the heads in window coordinates and
 * subtract their own origin before they draw. State is read anew from the presenter or the pool at
 * each refresh, so the owner has to call refresh() or show() when something changes. The target's
 * answer leaves only through the callback he was given.
 */
#include "game_room/modes/dating/datingLayers.h"

#include <algorithm>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/KXWolfComponenSexAndAgeView.h"
#include "foundation/widgets/coverPage.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"
#include "platform/Host.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx::room {
namespace {

constexpr Color LightOrange{255, 161, 39}, BurstPink{255, 69, 213}, Grey{205, 205, 205}, Rose{254, 94, 169};
constexpr double ButtonHeight = 55, ButtonsTop = 515;

HostLabel& addButton(HostView& row, std::string_view text, Color color, Color background, double width) {
  HostLabel& button = row.add<HostLabel>().text(text).font(14, Weight::Bold).color(color).align(Align::Center);
  return button.size(width, ButtonHeight).corner(ButtonHeight / 2).background(background);
}

}  // namespace

// ---- A guest's answers

KXWolfRoomModeFLWRControllerButton::KXWolfRoomModeFLWRControllerButton(RoomContext& room,
                                                                       KXWolfRoomModeFLWRPresenter& mode,
                                                                       HostView& layer)
    : m_mode(mode), m_lastTap(room.host().lastTap), m_row(layer.add<HostView>().height(ButtonHeight).centerX()) {
  setTop(ButtonsTop + room.screen().statusBarHeight);
  m_row->swallow();  // a grey button leads to nothing that lies below it
  HostLinearLayout& row = m_row->add<HostLinearLayout>().across().gap(12.5);
  // Three buttons and two gaps of 12.5 leave 10 free on each side: a column of 375 gives 110 for
  // each button, and 3 * 110 + 25 = 355.
  const double width = (room.screen().column - 45) / 3;
  m_light = addButton(row, "亮灯", white(), LightOrange, width);
  m_burst = addButton(row, "爆灯", white(), BurstPink, width);
  m_good = addButton(row, "你是好人", BurstPink, white(), width);
  // The action is moved into the button's own handler, because the parameter is gone as soon as
  // this helper returns.
  const auto onTap = [&room](HostLabel& button, std::function<void()> action) {
    button.onTap([&room, &button, action = std::move(action)] {
      safeClick(room.page(), button);
      action();
    });
  };
  onTap(*m_light, [&mode] { mode.toggleLight(); });
  onTap(*m_burst, [&mode] { mode.burstLight(); });
  onTap(*m_good, [&mode] { mode.sendGoodCard(); });
}

void KXWolfRoomModeFLWRControllerButton::refresh() {
  const KXModeFLWRGameGuestMode* own = m_mode.ownGuest();
  // A viewer without a seat has no ownGuest, and the target has nobody to answer, so the row is
  // hidden for both.
  const bool answers = own && !m_mode.isTarget();
  m_row->hidden(!answers);
  if (!answers) return;
  const KXModeFLWRGameGuestMode* target = m_mode.pool().target();
  m_light->text(own->light_status == LightOn ? "熄灯" : "亮灯");
  // This has to follow the change of text, since the keys are made from shownText(). It stands
  // before the return below so that the keys also change when the target leaves.
  guard(target);
  // The good card is offered only to a guest whom the target loves.
  m_good->gone(!target || !own->loved);
  if (!target) return;
  const bool enabled = m_mode.maySwitchLight();
  m_light->background(enabled ? LightOrange : Grey).touchable(enabled);
  m_burst->background(enabled ? BurstPink : Grey).touchable(enabled);
}

// The target may change, and on a slow line the lamp does when its guest is about to tap once more.
void KXWolfRoomModeFLWRControllerButton::guard(const KXModeFLWRGameGuestMode* target) {
  const UserId whom = target ? target->kanuid : "";
  // For a target 8 the key of the lamp's button goes from "亮灯 8" to "熄灯 8" when the lamp comes on.
  // Without a target the part after the blank is empty.
  for (const Ref<HostLabel>& button : {m_light, m_burst, m_good})
    m_lastTap.guard(*button, button->shownText() + " " + whom);
}

// ---- The confession

KXWolfRoomModeFLWRShadow::KXWolfRoomModeFLWRShadow(RoomContext& room, HostView& layer, PlaceOf placeOf)
    : m_placeOf(std::move(placeOf)), m_canvas(layer.add<HostCanvasView>().touchable(false).hidden()) {
  coverPage(*m_canvas);
  m_canvas->onDraw([this](Painter& painter, Rect) { draw(painter); });
}

void KXWolfRoomModeFLWRShadow::draw(Painter& painter) const {
  if (!m_position) return;
  constexpr double GuestRadius = 60, TargetRadius = 55, HalfTop = 15, Lean = 10;
  // The light starts from nothing at the top edge, jumps to half white and then fades to 0.1. It
  // is static, so repeated drawing does not build it again.
  static const Gradient light{{white(0), white(0.5), white(0.45), white(0.4), white(0.35), white(0.3), white(0.25),
                               white(0.2), white(0.15), white(0.1)},
                              Gradient::TopToBottom};
  // The origin and the heads are measured at each draw and not kept, so a redraw finds seats that
  // have moved.
  const Rect window = m_canvas->frameInWindow();
  const auto middle = [&](int position) {
    const Point center = m_placeOf(position).center();
    return Point{center.x - window.x, center.y - window.y};
  };
  // Positions 2 to 4 are on the left half of the board, the higher ones on the right.
  const double side = m_position <= 4 ? Lean : -Lean;  // beams come from the other side
  Point guest = middle(m_position);
  guest.y += 9;  // his name stands in the light too
  // These two sit nearest to the edges. By the board's numbers the middle at x = 64 with a radius
  // of 60 would leave only 4 beside the circle; moved inwards by 10, it leaves 14.
  if (m_position == 2 || m_position == KXWolfRoomModeFLWRDataPool::Seats) guest.x += side;
  const Point target = middle(KXWolfRoomModeFLWRDataPool::Center);

  // The box and both circles share one path, which keeps the circles out of the dark.
  painter.fill(Path().box({0, 0, window.width, window.height}).circle(guest, GuestRadius).circle(target, TargetRadius),
               black(0.5));
  // from is the middle of a beam's upper end. For position 2 on a canvas 375 wide the guest's beam
  // falls from 64 + 10 + 10 = 84 and the target's from 187.5 + 40 = 227.5.
  const struct {
    Point to;
    double radius, from;
  } beams[] = {{guest, GuestRadius, guest.x + side}, {target, TargetRadius, window.width / 2 + 4 * side}};
  for (const auto& [to, radius, from] : beams) {
    Path beam;
    // A beam is 30 wide at the top and as wide as its circle at the head's middle. The half circle
    // leads from the right end to the left, and close() goes back up to the first point.
    beam.moveTo({from - HalfTop, 0}).lineTo({from + HalfTop, 0}).lineTo({to.x + radius, to.y});
    beam.arc(to, radius, 0, -180).close();
    // The gradient's box ends at to.y, so each beam spreads the whole fading over its own length.
    painter.fill(beam, light, {to.x - radius, 0, 2 * radius, to.y});
  }
}

// ---- The choice

KXWolfRoomModeFLWRSelectHeart::KXWolfRoomModeFLWRSelectHeart(RoomContext& room, const KXWolfRoomModeFLWRDataPool& pool,
                                                             HostView& layer, PlaceOf placeOf,
                                                             std::function<void(const UserId&)> chosen)
    : m_room(room),
      m_pool(pool),
      m_placeOf(std::move(placeOf)),
      m_chosen(std::move(chosen)),
      m_view(layer.add<HostView>().background(black(0.6)).swallow()) {
  coverPage(*m_view);
  m_view->layoutNow();  // the heads' places are measured from its corner
  room.page().window().onSizeChanged(*m_view, [this](Size) {
    m_room.page().post(*m_view, [this] { refresh(); });  // when the seats have moved
  });
  // The guests have a view of their own, so that refresh() can empty it without touching the
  // buttons and the title. As it is added before them, it also lies below them.
  m_guests = m_view->add<HostView>().fill();
  addButtons();
  HostView& title = m_view->add<HostView>().size(180, 40).centerX().top(140).touchable(false);
  title.add<HostLabel>().text("选择心动").font(17, Weight::Bold).color(Rose).centerX().top(0);
  title.add<HostView>().size(22, 1).left(24.5).top(12).background(Rose);
  title.add<HostView>().size(22, 1).right(24.5).top(12).background(Rose);
  title.add<HostLabel>().text("点击桃心，选择你的心动嘉宾").font(12).color(white()).centerX().bottom(0);
  refresh();
}

// On a wide phone the seats are larger and reach further down.
void KXWolfRoomModeFLWRSelectHeart::addButtons() {
  constexpr int LowestSeat = 4;
  const Rect head = m_placeOf(LowestSeat);
  // The 0.7 makes room for the name: under a head 60 high it gives 42, while the seat drawn by
  // addGuest reaches only 26 below the head. The view's own y is taken off because row.top counts
  // from there.
  const double belowNames = head.bottom() + 0.7 * head.height - m_view->frameInWindow().y;
  HostLinearLayout& row = m_view->add<HostLinearLayout>().across().gap(12.5).centerX();
  row.top(std::max(ButtonsTop + m_room.screen().statusBarHeight, belowNames));
  addButton(row, "确认心动", white(), BurstPink, 110).onTap([this] { confirm(); });
  addButton(row, "等下再选", BurstPink, white(), 110).onTap([this] {
    m_room.api().DDStatistic("xiangqinxindong003");
    // The empty id is sent even if a heart is marked, so a mark that was not confirmed is dropped.
    m_chosen("");
  });
}

void KXWolfRoomModeFLWRSelectHeart::refresh() {
  // Whoever was marked may have left meanwhile. This comes before the list is built, as isChosen
  // below depends on it.
  if (!m_pool.getItemByKanuId(m_choice)) m_choice.clear();
  std::vector<Shown> now;
  for (const auto& guest : m_pool.seats) {
    if (!guest->isHaveSeatUser()) continue;
    const Point at = m_placeOf(guest->position).origin() - m_view->frameInWindow().origin();
    // The target is listed too, so a change of his name or picture also leads to a new drawing.
    now.push_back({guest->kanuid, guest->name, guest->avatar, at, guest->kanuid == m_choice});
  }
  // Drawing anew removes the views, and with them one that is just being touched. An update that
  // changes nothing listed in Shown therefore ends here.
  if (now == m_shown) return;  // a finger may lie on a heart
  m_shown = std::move(now);
  m_guests->removeAll();
  for (const auto& guest : m_pool.seats) {
    if (guest->isHaveSeatUser()) addGuest(*guest);
  }
}

// Drawn as large as the seat below the veil, and its name over the one there.
void KXWolfRoomModeFLWRSelectHeart::addGuest(const KXModeFLWRGameGuestMode& guest) {
  const bool isTarget = guest.position == KXWolfRoomModeFLWRDataPool::Center;
  // The same head sizes as in the forms of the two kinds of seat.
  const double side = isTarget ? 88 : 60;
  const Rect head = m_placeOf(guest.position), window = m_view->frameInWindow();
  // Everything is laid out at the basic size and then scaled: a head 72 wide on the screen gives
  // 72 / 60 = 1.2. The anchor in the upper left corner keeps that corner where left and top put
  // it.
  HostView& seat = m_guests->add<HostView>().size(side, side + 26).anchor(0, 0).scale(head.width / side);
  seat.left(head.x - window.x).top(head.y - window.y);
  HostImageView& avatar = seat.add<HostImageView>().image(m_room.bridge().pictureUrl(guest.avatar)).top(0).left(0);
  avatar.size(side, side).corner(side / 2);
  // For the target this is 88 + 9 = 97 below the head's top. The head lies 1 inside its ring,
  // which makes 98, where his own seat has the name.
  HostLinearLayout& names = seat.add<HostLinearLayout>().across().gap(2).centerX().top(side + (isTarget ? 9 : 7));
  HostLabel& name = names.add<HostLabel>()
                        .text(m_room.bridge().substringToIndex(KXWolfRoomModeFLWRDataPool::NameLength, guest.name))
                        .centerY();
  name.font(isTarget ? 11 : 10, Weight::Bold).color(white());
  if (isTarget) {
    names.height(14);
    names.add<HostImageView>().image(guest.sex == "F" ? "sex_f" : "sex_m").size(12, 12).centerY();
    // The target gets neither heart nor tap, so he cannot choose himself.
    return;
  }
  const bool isChosen = guest.kanuid == m_choice;
  avatar.border(2, isChosen ? Rose : white(0.4));
  // The heart is 26 high and starts 17 above the head's lower end, so it lies across the rim.
  seat.add<HostImageView>().image(isChosen ? "love_heart" : "heart_empty").size(26, 26).centerX().top(side - 17);
  // The id is copied, as the entry in the pool may belong to somebody else by the time of the tap.
  // A second tap on the same guest takes the mark away.
  seat.onTap([this, kanuid = guest.kanuid, isChosen] {
    m_choice = isChosen ? "" : kanuid;
    // This removes the tapped seat as well, so it stands last and nothing of the seat is used
    // after it.
    refresh();
  });
}

void KXWolfRoomModeFLWRSelectHeart::confirm() {
  // Without a mark the view stays open and the callback hears nothing.
  if (m_choice.empty()) return m_room.toast("没有选择心动对象哦");
  m_room.api().DDStatistic("xiangqinxindong002");
  // The callback takes a reference. A copy keeps the id valid even if the callback destroys this
  // object and m_choice with it.
  m_chosen(std::string(m_choice));
}

// ---- The pair

// One head lies a little over the other.
void showPairCard(RoomContext& room, HostView& layer, const std::vector<Person>& pair) {
  constexpr double Head = 85, Glow = 211.5;
  HostView& cover = layer.add<HostView>().background(black(0.5));
  coverPage(cover);
  cover.onLeave([&cover] { silence(cover); });
  // The card swallows its taps, so that only those beside it reach the cover.
  HostView& card = cover.add<HostView>().size(305, 316).center().corner(10).background({250, 250, 250}).swallow();
  card.add<HostImageView>().image("love_glow").size(Glow, Glow).centerX().top(47).touchable(false);
  card.add<HostLabel>().text("恭喜").font(14).color(black()).centerX().top(36);
  card.add<HostLabel>().text("配对成功").font(18, Weight::Bold).color(black()).centerX().top(58);
  double left = 70;
  for (const Person& user : pair) {
    HostView& column = card.add<HostView>().size(Head, 130).left(left).top(120);
    column.add<HostImageView>().image(room.bridge().pictureUrl(user.avatar)).size(Head, Head).corner(Head / 2);
    column.add<KXWolfComponenSexAndAgeView>().centerX().top(76.5).setData(user.sex == "M", user.age, user.maskState);
    column.add<HostLabel>().text(user.name).font(12).color(black()).maxWidth(80).centerX().top(110);
    // The step is 10 less than a head: the first reaches from 70 to 155, the second from 145 to
    // 230. The later one is added last and lies on top.
    left += Head - 10;
  }
  room.page().animate(card).scale(0.8, 1).alpha(0, 1).seconds(0.25).start();
}

}  // namespace kx::room
