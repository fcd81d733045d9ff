/*
 * Builds the top bar as two rows and keeps the upper one up to date. The upper row is filled from
 * left to right in the order of the add calls: dock, clan seat, people, online number, close
 * button. Taps leave through the actions given at construction, while news comes in through the
 * refresh and show methods. m_people is what they share: the table draws from it, refreshTop20
 * replaces it and refreshMaskState changes pictures in it.
 */
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewNew.h"

#include <algorithm>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/parts/top_bar/KXWolfFamilyOccupiedSeatView.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr double UpperHeight = 45, LowerHeight = 30, OnlineWidth = 40, OnlineHeight = 35;
constexpr int MostPeople = 10;

// Gold, silver and bronze for the first three.
struct RankLook {
  Gradient ground;
  Color text;
};
// Places count from 0: 0 to 2 have a look of their own, and from 3 on they share the last.
const RankLook& rankLook(int at) {
  static const RankLook looks[] = {
      {{{{255, 232, 140}, {255, 190, 70}}}, {155, 65, 11}},
      {{{{232, 242, 250}, {176, 200, 218}}}, {62, 96, 116}},
      {{{{255, 214, 160}, {226, 160, 98}}}, {148, 79, 0}},
      {{{{122, 108, 214}, {96, 84, 190}}}, white()},
  };
  return looks[std::min(at, 3)];
}

// One of those who have given most. A gift may put another in his place while a finger lies on him.
struct AudienceCell {
  AudienceCell(HostView& cell, const RoomContext* room, std::function<void(const Value& kanuid)> open) : room(*room) {
    constexpr double Side = 29;
    // The person is fixed when the finger goes down: if A is pressed and show puts B in the cell
    // before the finger lifts, the tap still opens A.
    cell.width(33).onTap([this, open = std::move(open)] { open(pressed); });
    cell.onTouch([this](const Touch& touch) {
      if (touch.phase == Touch::Begin) pressed = shown;
    });
    avatar = cell.add<HostImageView>().size(Side, Side).corner(Side / 2).centerX().top(0);
    score =
        cell.add<HostLabel>().font(8, Weight::Medium).align(Align::Center).size(30, 12).corner(6).centerX().bottom(0);
  }
  void show(const Value& person, int at) {
    shown = person["kanuid"];
    const std::string picture = person["avatar"].text();
    // A contribute that is there wins even when it is 0; score is used when it is missing. A zero
    // hides the label.
    const Value given = person.has("contribute") ? person["contribute"] : person["score"];
    avatar->image(picture.empty() ? "avatar_placeholder"
                                  : replaced(room.bridge().pictureUrl(picture), "_250x250", "_S"));
    score->text(shortNum(given)).color(rankLook(at).text).background(rankLook(at).ground).hidden(!given);
  }
  const RoomContext& room;
  Value shown, pressed;  // who
  Ref<HostImageView> avatar;
  Ref<HostLabel> score;
};

}  // namespace

KXWolfRoomCpnTopViewNew::KXWolfRoomCpnTopViewNew(RoomContext& room, double height, const Actions& actions)
    : m_room(room), m_view(makeRef<HostView>()) {
  m_view->width(Dim::match()).height(height).top(0);
  addUpperRow(actions);
  HostView& lower = m_view->add<HostView>().width(Dim::match()).height(LowerHeight).bottom(0);
  m_lowerRow = std::make_unique<TopBarLowerRow>(room, lower, actions.clicked, actions.boards);
}

KXWolfRoomCpnTopViewNew::~KXWolfRoomCpnTopViewNew() = default;

// The people take what the others leave.
void KXWolfRoomCpnTopViewNew::addUpperRow(const Actions& actions) {
  const TopBar::Clicked& clicked = actions.clicked;
  HostLinearLayout& row =
      m_view->add<HostLinearLayout>().across().width(Dim::match()).height(UpperHeight).bottom(LowerHeight);
  row.padding({10, 0, 0, 0});
  const auto openRoomCard = [clicked] { clicked(TopBar::RoomCardAction, Value::map()); };
  m_dock = row.add<RoomInfoDock>(m_room, RoomInfoDock::Actions{actions.follow, openRoomCard, actions.openRoomLevel});
  m_familySeat = row.add<KXWolfFamilyOccupiedSeatView>(m_room, [clicked] { clicked(TopBar::Family, Value::map()); });
  m_familySeat->marginLeft(5).centerY();
  addAudience(row, clicked);
  addOnlineNum(row, clicked);
  addClose(row, actions);
}

void KXWolfRoomCpnTopViewNew::addAudience(HostView& row, const TopBar::Clicked& clicked) {
  m_audience = row.add<HostTableView>();
  m_audience->across().weight(1).height(32).marginLeft(1.5).marginRight(5).centerY();
  const auto open = [clicked](const Value& kanuid) {
    // The id is empty when the pressed person came without one, and then there is no card to ask
    // for.
    if (!kanuid) return;
    clicked(TopBar::Audience, Value::map({{"kanuid", kanuid},
                                          {"showGift", false},
                                          {"userInfo", Value::map()},
                                          {"showInfo", true},
                                          {"source", int(TYPE_ROOM)}}));
  };
  // Both callbacks read m_people when they run, so the list has to be changed before the table is
  // told to reload.
  m_audience->rowGap(4).rows<AudienceCell>([this] { return std::min(m_people.size(), MostPeople); },
                                           [this](AudienceCell& cell, int at) { cell.show(m_people[at], at); }, &m_room,
                                           open);
}

// Its right edge stays where it is when the number grows.
void KXWolfRoomCpnTopViewNew::addOnlineNum(HostView& row, const TopBar::Clicked& clicked) {
  m_online = row.add<HostView>().size(OnlineWidth, OnlineHeight).centerY();
  m_flowCard = std::make_unique<KXWolfRoomCpnSVGAView>(m_room, *m_online, Size{80, 70}, KXWolfRoomCpnSVGAView::Endless);
  HostView& pill = m_online->add<HostView>().fill().corner(OnlineHeight / 2).background(Color(12, 12, 12, 0.2));
  pill.border(0.5, white(0.06)).onTap([this, clicked, &pill] {
    safeClick(m_room.page(), pill);
    m_room.api().DDStatistic("room003");
    clicked(TopBar::OnlineUsers, Value::map());
  });
  m_onlineNum = pill.add<HostLabel>().text("0").font(10, Weight::Semibold).color(white()).height(14).top(7).centerX();
  pill.add<HostImageView>().image("arrow_down").size(9, 9).top(21).centerX();
}

void KXWolfRoomCpnTopViewNew::addClose(HostView& row, const Actions& actions) const {
  constexpr double Place = 36;
  // The tap area may differ in size, but it takes the same 34 of the row: a side of 16 gives
  // margins of 8 and 10, a side of 36 gives -2 and 0. So the people beside it keep their width.
  const double around = (Place - actions.closeSide) / 2;
  HostView& area = row.add<HostView>().size(actions.closeSide, actions.closeSide).centerY();
  area.marginLeft(around - 2).marginRight(around);
  area.add<HostImageView>().image("close").size(20, 20).center();
  area.onTap([&page = m_room.page(), &area, clicked = actions.clicked] {
    safeClick(page, area);
    clicked(TopBar::Close, Value::map());
  });
}

// ---- Feeding it

void KXWolfRoomCpnTopViewNew::refreshOnlineNum(int count) const {
  // Counts below 0 show as 0. A label 25 wide makes the view 47 wide; up to 18 it stays at 40.
  m_onlineNum->text(count >= 1000 ? "999+" : std::to_string(std::max(count, 0)));
  m_online->width(std::max(OnlineWidth, m_onlineNum->naturalWidth() + 22));
}

void KXWolfRoomCpnTopViewNew::refreshFamilySeat(const Value& family) const {
  m_familySeat->refreshFamilySeatInfo(family);
}

void KXWolfRoomCpnTopViewNew::refreshTop20(const Value& list) {
  // What matters is the number shown, not the number sent: going from 12 people to 15 leaves ten
  // cells, which are filled again in place, while 9 to 10 needs a reload. It has to be read before
  // m_people is replaced.
  const int before = std::min(m_people.size(), MostPeople);
  // A copy, since refreshMaskState writes into this list; anything but a list empties it.
  m_people = list.isList() ? list.clone() : Value::list();
  if (std::min(m_people.size(), MostPeople) != before) return m_audience->reload();
  for (HostCell* cell : m_audience->visibleCells()) {  // in place: a finger may lie on one
    if (auto* person = cell->find<AudienceCell>()) person->show(m_people[cell->at().row], cell->at().row);
  }
}

void KXWolfRoomCpnTopViewNew::refreshMaskState(const UserId& kanuid, const std::string& avatar) {
  // People past the ten shown are changed too, and so is a person who is listed twice.
  for (Record& person : m_people.parts()) {
    if (sameId(person["kanuid"], kanuid)) person.set("avatar", avatar);
  }
  m_audience->reload();
}

void KXWolfRoomCpnTopViewNew::showFollowArrow() {
  HostView& layer = m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL);
  // Measured at each call, since the online number may have moved or grown since the arrow was
  // made.
  const Point at = m_online->toWindow() + Point{-30, 20};
  if (!m_arrow) {
    m_arrow = std::make_unique<KXWolfRoomCpnSVGAView>(m_room, layer, Size{55.2, 70.4}, KXWolfRoomCpnSVGAView::Endless);
  }
  m_arrow->playView().rotate(70).left(at.x).top(at.y);
  m_arrow->show(m_room.resource("2020/06/23/1592908023769-wolf_ani_arrow.svga"));
  // Ends the timer of an earlier call: shown at 0 and again at 2 seconds, the arrow goes at 5 and
  // not at 3.
  m_arrowLife.restart();
  m_room.page().after(3, m_arrowLife, [this] { m_arrow->dismiss(); });
}

// Behind the number.
void KXWolfRoomCpnTopViewNew::showFlowCardAnim(bool shown) const {
  // Stopping first means that a second call starts the animation anew, and false just ends it.
  m_flowCard->dismiss();
  if (!shown) return;
  m_online->insert(Ref<HostView>(m_flowCard->playView()), 0);
  m_flowCard->show(gradeFile(m_room, "online.svga"));
}

}  // namespace kx::room
