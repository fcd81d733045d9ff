/*
 * Opens a sheet with a list of supporters and, below it, a row for the guest they support.
 * `showSupportList` makes the sheet and puts a `SupportListView` in it, which gives a `PeopleList`
 * the function it asks for rows with. Each answer passes through `withGuest`, which reshapes the
 * rows and takes the guest's own record from the first page. Taps on people lead back to the
 * caller's `openCard`.
 */
#include "game_room/modes/SupportList.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/parts/people/PeopleList.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color NameInk{51, 51, 51}, Amount{132, 127, 128};
constexpr double SheetHeight = 500, HeadHeight = 60, GuestHeight = 80;

// Lists show a contribution; here it is the heart value.
Record asContributor(const Value& supporter, std::string_view valueKey) {
  // Works on a copy, so that the answer itself keeps its fields. With the key "like_value", a
  // supporter with 120 there gets 120 as "contribute" too.
  Record row = supporter.copy();
  row.set("contribute", supporter[valueKey]);
  return row;
}

// Reads `guest` while it is built, but keeps references into it: the operation and the texts
// behind the two keys must outlive the view.
class SupportListView : public Chained<SupportListView, HostView> {
 public:
  SupportListView(RoomContext& room, const SupportedGuest& guest, std::function<void(const UserId& kanuid)> openCard)
      : m_kanuid(guest.kanuid),
        m_guestKey(guest.guestKey),
        m_valueKey(guest.valueKey),
        m_value(guest.value),
        m_openCard(std::move(openCard)) {
    const double homeBar = room.bridge().windowBottomMargin();
    size(Dim::match(), SheetHeight);
    HostLinearLayout& title = add<HostLinearLayout>().across().height(HeadHeight).centerX().top(0);
    title.add<HostLabel>().text(guest.name).font(15).color(NameInk).maxWidth(90).centerY();
    title.add<HostLabel>().text(guest.title).font(15).color(NameInk).centerY();
    add<HostView>().size(room.screen().column - 30, 0.5).centerX().top(HeadHeight - 0.5).background(black(0.05));

    PeopleLook look;
    look.ranked = look.valued = look.unitAlone = look.byAvatar = true;
    look.valueUnit = guest.unit;
    look.nameWidth = 130;
    look.valueColor = Amount;
    // Ends where the guest's bar begins, so the last supporters aren't covered by it.
    HostView& middle = add<HostView>().width(Dim::match()).top(HeadHeight).bottom(GuestHeight + homeBar);
    const Value fields = Value::map({{"remoteid", guest.kanuid}});
    // Both kinds take an index and give a page, so `withGuest` needn't know which one it wraps.
    const auto ask = guest.isPaged ? askPages(room, guest.ask, fields, m_life) : askOnce(room, guest.ask, fields);
    m_people = std::make_unique<PeopleList>(middle, room, look, withGuest(ask),
                                            [this](const Value& user) { m_openCard(user["kanuid"].text()); });

    m_bar = add<HostView>().size(Dim::match(), GuestHeight + homeBar).bottom(0).background(white());
    m_bar->shadow({.color = black(0.1), .offset = {0, -2}, .blur = 6}).swallow();
    HostView& row = m_bar->add<HostView>().size(Dim::match(), GuestHeight).top(0);
    UserRowLook below;
    below.valued = below.unitAlone = true;
    below.valueUnit = guest.unit;
    below.valueColor = Amount;
    m_guest = std::make_unique<UserRow>(row, room, below);
    // Only the row is hidden until the guest is known. The bar stands from the start, so nothing
    // moves when he appears.
    row.hidden();
    // Comes last, because an answer may lead to `showGuest`, which needs `m_guest` and `m_bar`.
    m_people->open();
  }

 private:
  // Ignores the index, since one answer holds the whole list. `operation` is kept by reference
  // until the request is made.
  PeopleList::Ask askOnce(RoomContext& room, const Operation& operation, const Value& fields) {
    return [this, &room, &operation, fields](std::int64_t, PagedList::Done done) {
      room.api().call(operation, fields, m_life, [done = std::move(done)](const ApiReply& reply) {
        done({.ok = reply.ok, .rows = reply.data["lists"], .reply = reply.data});
      });
    };
  }
  // The first answer brings the guest too. Pages are counted, not rows.
  PeopleList::Ask withGuest(PeopleList::Ask ask) {
    return [this, ask = std::move(ask)](std::int64_t index, PagedList::Done done) {
      ask(index, [this, index, done = std::move(done)](PagedList::Page page) {
        // `next` stays at the index that failed, so a further request asks for the same page
        // again.
        if (!page.ok) return done({.ok = true, .next = index});  // ends the list, unless an answer comes later
        if (page.reply[m_guestKey] && index == 0) showGuest(page.reply[m_guestKey]);
        Record rows = Value::list();
        for (const Value& user : page.rows.items()) rows.add(asContributor(user, m_valueKey));
        page.rows = rows;
        // The server's own index counts where the answer has one. If page 2 was asked for and the
        // answer names none, the next is 3.
        page.next = page.reply["index"].whole(index) + 1;
        done(page);
      });
    };
  }

  void showGuest(const Value& guest) {
    Record row = asContributor(guest, m_valueKey);
    // Tests whether a value was given, not whether it is above zero: a given 0 also replaces what
    // the answer says.
    if (m_value) row.set("contribute", *m_value);
    m_guest->show(ListedUser::from(row), 0);
    m_guest->avatar().onTap([this] { m_openCard(m_kanuid); });
    // Relies on the row being the bar's first child; the constructor adds it before anything else.
    m_bar->children().front()->hidden(false);
  }

  const UserId m_kanuid;
  // Views of the caller's text, not copies. String literals, as in the defaults of
  // `SupportedGuest`, last long enough.
  const std::string_view m_guestKey, m_valueKey;
  const std::optional<std::int64_t> m_value;
  const std::function<void(const std::string&)> m_openCard;
  std::unique_ptr<PeopleList> m_people;
  std::unique_ptr<UserRow> m_guest;
  Ref<HostView> m_bar;
  // Declared last and so destroyed first: requests bound to it end before the members that their
  // answers use.
  Lifetime m_life;
};

}  // namespace

void showSupportList(RoomContext& room, HostView& layer, const SupportedGuest& guest,
                     std::function<void(const AvatarAction&)> openCard) {
  HostLinearLayout& panel = openSheet(room.page(), &layer).ground(clear()).panel();
  panel.corner(10, Corners::Top).clip();
  // The view calls its callback without a check, so a missing `openCard` is caught here, where the
  // bare id also becomes an `AvatarAction`.
  panel.add<SupportListView>(room, guest, [openCard = std::move(openCard)](const UserId& kanuid) {
    if (openCard) openCard({.user = {.kanuid = kanuid}});
  });
}

}  // namespace kx::room
