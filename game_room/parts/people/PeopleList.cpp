/*
 * Shows one list of people, or of pairs, page by page in a table. open() starts the loading; the
 * PagedList works with the Ask it was given, which askPages can make from a server operation, and
 * holds the people whom the table callbacks turn into cells. Table rows aren't indexes into that
 * data: a ranked list of more than three has a divider at row 3, so a row goes through isDivider,
 * placeOf or userAt first.
 */
#include "game_room/parts/people/PeopleList.h"

#include <optional>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/ranks/PlaceMark.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr Color Red{255, 61, 124};
constexpr int PageSize = 20;

// Two people who belong together, with what they have earned.
class PairRow {
 public:
  PairRow(HostView& cell, RoomContext& room, const PeopleLook& look)
      : m_room(room), m_look(look), m_place(cell, Quiet, 18, 50) {
    // The right head is added first so that the left one lies over it: the left spans 50 to 98 and
    // covers the first 14 points of the right, which starts at 84.
    m_right = addHead(cell, 84);
    m_left = addHead(cell, 50);
    m_first = cell.add<HostLabel>().font(15).color(Ink).left(146).centerY(-11);
    cell.add<HostImageView>().image(look.pairPicture).size(12, 12).left(146).centerY(11);
    m_second = cell.add<HostLabel>().font(15).color(Ink).left(162).centerY(11);
    m_value = cell.add<HostLabel>().font(12).color(Red).right(15).centerY();
  }
  void show(const Value& pair, int place) {
    const KXWolfBridge& app = m_room.bridge();
    m_place.show(std::to_string(place));
    m_left->image(app.pictureUrl(pair["left"]["avatar"].text()));
    m_right->image(app.pictureUrl(pair["right"]["avatar"].text()));
    m_first->text(app.substringToIndex(5, pair["left"]["name"].text()));
    m_second->text(app.substringToIndex(5, pair["right"]["name"].text()));
    m_value->text(pair["value"].text() + std::string(m_look.pairUnit));
  }

 private:
  static HostImageView& addHead(HostView& cell, double left) {
    return cell.add<HostImageView>().size(48, 48).left(left).centerY().corner(24).border(2, white());
  }
  RoomContext& m_room;
  const PeopleLook& m_look;
  PlaceMark m_place;
  Ref<HostImageView> m_left, m_right;
  Ref<HostLabel> m_first, m_second, m_value;
};

}  // namespace

// The callback given to m_list uses m_view, which is set only in the body, so nothing may be
// loaded before that. open() asks for the first page.
PeopleList::PeopleList(HostView& parent, RoomContext& room, PeopleLook look, Ask ask, Chosen chosen, Chosen pressed)
    : m_room(room),
      m_look(std::move(look)),
      m_chosen(std::move(chosen)),
      m_pressed(std::move(pressed)),
      m_list("kanuid", std::move(ask), [this] { showEmpty(m_list.isEmpty()); }) {
  m_view = parent.add<HostView>().fill();
  m_table = m_view->add<HostTableView>().fill().adapter(m_life, *this);
  m_list.showIn(*m_table);
  m_table->sayEnd(m_look.saysEnd);
}

// Made when it is needed: then the page has its height.
void PeopleList::showEmpty(bool empty) {
  if (empty && !m_empty) {
    // With an emptyAt of 0.25 and a page 400 high the notice stands at 100. An emptyAt of 0, or a
    // page without height, passes nullopt instead.
    const double top = m_look.emptyAt * m_view->size().height;
    m_empty = m_view->add<KXWolfNoDataView>(top > 0 ? std::optional(top) : std::nullopt);
    m_empty->setNoDataIconAndText(m_look.emptyPicture, m_look.emptyTitle, m_look.emptyLine);
  }
  if (m_empty) m_empty->gone(!empty);
}

// A filled pairUnit is what marks a list of pairs, here as in create.
void PeopleList::open() {
  if (m_look.pairUnit.empty()) return m_list.loadMore();
  m_list.reload();
}

std::string PeopleList::reuseId(RowAt at) { return isDivider(at.row) ? "divider" : "row"; }

void PeopleList::create(HostCell& cell) {
  if (cell.reuseId() == "divider") {
    cell.add<HostLabel>().text("所有用户").font(12, Weight::Medium).color(Quiet).left(20).centerY();
  } else if (!m_look.pairUnit.empty()) {
    cell.make<PairRow>(m_room, m_look);
  } else {
    cell.make<UserRow>(m_room, m_look);
  }
}

// Five people in a ranked list make six rows: row 2 shows place 3, row 3 is the divider, and row 4
// shows the person at index 3 as place 4. Cells are reused, so handlers are set again at each
// fill. They take their own copy of user, since the reference points into the rows of m_list,
// which may change before the tap.
void PeopleList::fill(HostCell& cell, RowAt at) {
  if (isDivider(at.row)) return;
  const Value& user = userAt(at.row);
  const int place = placeOf(at.row) + 1;
  if (auto* pair = cell.find<PairRow>()) return pair->show(user, place);
  UserRow& row = cell.as<UserRow>();
  row.show(ListedUser::from(user), place);
  if (m_look.byAvatar) row.avatar().onTap([this, user] { m_chosen(user); });
  if (!m_pressed) return;
  row.button().onTap([this, user] { m_pressed(user); });
  // Keyed by the person and not by the cell, whose button stands for somebody else once it is
  // reused.
  m_room.host().lastTap.guard(row.button(), "person " + user["kanuid"].text());
}

void PeopleList::willAppear(HostCell& cell, RowAt) {
  if (auto* row = cell.find<UserRow>()) row->playFrame();
}

void PeopleList::selected(HostCell& cell, RowAt at) {
  // The look for a UserRow must come before userAt: the divider has none, and userAt(3) would give
  // the fourth person for it. Pairs have none either, so tapping them chooses nobody.
  if (!m_look.byAvatar && cell.find<UserRow>() && !userAt(at.row)["kanuid"].text().empty()) m_chosen(userAt(at.row));
}

// room and operation are captured by reference and must outlive the Ask. fields is copied for each
// page, so that index and count are never written into the kept original.
PeopleList::Ask askPages(RoomContext& room, const Operation& operation, Value fields, const LifeSign& owner) {
  return [&room, &operation, fields = std::move(fields), owner](std::int64_t index, PagedList::Done done) {
    Record all = fields.copy();
    all.set("index", index).set("count", PageSize);
    const bool isTold = operation.toast > Toast::Lost;  // by the row itself
    room.api().call(operation, all, owner, [&room, index, isTold, done = std::move(done)](const ApiReply& reply) {
      if (!reply.ok && !isTold) room.toast(reply.error["errmsg"].text(), 1);
      // done is called after a failure too, with ok false. A reply without an index counts as the
      // one asked for: asking at 20 then gives 40 as the next. A remain of 0 ends the list.
      done({.ok = reply.ok,
            .rows = reply.data["lists"],
            .next = reply.data["index"].whole(index) + PageSize,
            .more = reply.data["remain"].num() != 0,
            .reply = reply.data});
    });
  };
}

}  // namespace kx::room
