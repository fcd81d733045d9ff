/*
 * Shows yesterday's best person with up to two guards above two lists of people, one for today and
 * one for yesterday. Each day has its own PagedList but both share one table: switchListData sets
 * the day and puts its list into the table, and the row callbacks reach their people through
 * list(), which follows that day. The best person comes from a separate request for a single
 * entry. A tap on a person leads into the room they are in, or else to their card.
 */
#include <array>
#include <memory>
#include <optional>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/lists/PagedList.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/ranks/PodiumPlace.h"
#include "foundation/ranks/RankedUserRow.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/parts/ranks/ModeRankPages.h"
#include "platform/views/HostTableView.h"

namespace kx::room {
namespace {

constexpr double CharmRowHeight = 78;

// Today and Yesterday index days, m_tabs and m_lists. DayCount is their size and also stands for
// no day chosen yet.
enum Day : int { Today, Yesterday, DayCount };
struct DayLook {
  std::string_view title, value;
  int flag;  // as the server counts them
};
constexpr DayLook days[] = {{"今日实时榜", "今日人气魅力值：", 1}, {"昨日魅力榜", "昨日人气魅力值：", 2}};

// The board lists people of all rooms.
void openCard(const RoomContext& room, const UserId& kanuid) {
  // Somebody without an id has no card to open, so the tap does nothing.
  if (!kanuid.empty())
    room.events().post(ShowProfilePanel{.kanuid = kanuid, .source = TYPE_ROOM_RANK, .isFromHall = true});
}

// Into the room of somebody who is in one, else to his card.
void meet(const RoomContext& room, const Value& user) {
  const std::string target = user["gotoStr"].text();
  if (user["online"].num() == 1 && !target.empty()) return followInto(room, target);
  openCard(room, user["kanuid"].text());
}

// The best of yesterday between the first two who guard him.
class Champion {
 public:
  Champion(HostView& area, RoomContext& room) : m_room(room) {
    for (std::size_t at = 0; at < m_people.size(); ++at) m_people[at].emplace(area, room.page(), Looks[at]);
  }
  void show(const Value& user) {
    // The callback holds its own Value and the room, not the reference passed in, as it runs long
    // after show has returned.
    fill(0, user, "avatar", "人气魅力值", [&room = m_room, user] { meet(room, user); });
    for (int guard = 0; guard < 2; ++guard) {
      const Value who = user["guards"][guard];
      // A guard missing from the answer is passed over and his place is not filled.
      if (!who) continue;
      fill(std::size_t(guard) + 1, who, "icon", "守护值",
           [&room = m_room, id = who["kanuid"].text()] { openCard(room, id); });
    }
  }

 private:
  // The order is that of m_people: the best person at 0, then the two guards, which show reaches
  // as guard + 1.
  static constexpr PodiumPlace::Look Looks[] = {{0, 35, 70, Gold, "", "魅力冠军"},
                                                {-118, 57, 48, {255, 178, 82}, "", "金守护"},
                                                {118, 57, 48, {190, 198, 212}, "", "银守护"}};
  void fill(std::size_t at, const Value& who, std::string_view picture, std::string_view unit,
            std::function<void()> tapped) {
    const std::string face = m_room.bridge().pictureUrl(who[picture].text());
    m_people[at]->show(face, who["name"].text(), who["value"].text() + std::string(unit));
    m_people[at]->face().onTap(std::move(tapped));
  }

  RoomContext& m_room;
  std::array<std::optional<PodiumPlace>, 3> m_people;
};

class KXWolfRoomRankCharmView {
 public:
  KXWolfRoomRankCharmView(HostView& body, PopoverContainerView&, RoomContext& room, double height) : m_room(room) {
    constexpr double Title = 48, Area = 158, Tabs = 46;
    body.add<HostLabel>().text("魅力之星评选").font(17, Weight::Semibold).color(Ink).centerX().top(13);
    addIconButton(body, "help_gray", [&room, height] { gotoRulePage(room, "user_charm", height); }).right(0).top(0);
    HostView& area = body.add<HostView>().left(12).right(12).top(Title).height(Area).corner(12).clip();
    area.background(Gradient{{{122, 84, 240}, {243, 84, 150}}, Gradient::TopLeftToBottomRight});
    m_champion = std::make_unique<Champion>(area, room);

    HostLinearLayout& tabs =
        body.add<HostLinearLayout>().across().gap(10).left(12).right(12).top(Title + Area + 8).height(Tabs - 16);
    for (const Day day : {Today, Yesterday}) {
      m_tabs[day] = tabs.add<HostLabel>().text(days[day].title).font(14, Weight::Medium).align(Align::Center);
      m_tabs[day]->weight(1).height(Dim::match()).corner(15).onTap([this, day] { switchListData(day); });
      // The day is bound into each list's request, so an answer can be compared with the day that
      // is seen when it arrives.
      m_lists[day] = std::make_unique<PagedList>(
          "kanuid", [this, day](std::int64_t index, auto done) { ask(day, index, done); }, [this] { showEmpty(); });
    }
    const double top = Title + Area + Tabs;
    // Centred in what is left under the tabs. The table starts at 48 + 158 + 46 = 252, so a height
    // of 560 puts the label at 252 + 154 - 10 = 396.
    m_empty = body.add<HostLabel>().text("暂无数据").font(14).color(Muted).centerX().top(top + (height - top) / 2 - 10);
    m_table = body.add<HostTableView>().left(0).right(0).top(top).bottom(0).indicator(false);
    // Both callbacks look up list() when they run, so one binding of the table serves both days.
    const auto count = [this] { return int(list().rows().size()); };
    const auto show = [this](Row& row, int at) {
      row.show(userAt(at), at + 1, std::string(days[m_day].value) + userAt(at)["value"].text());
    };
    m_table->rows<Row>(m_life, count, show, std::ref(room));
    m_table->onRowTap(m_life, [this](int at) { meet(m_room, userAt(at)); });
    // Has to come last, since it uses the tabs, lists, table and empty label. It passes the check
    // for the same day because m_day still is DayCount.
    switchListData(Today);
  }

 private:
  struct Row : RankedUserRow {
    Row(HostView& row, RoomContext& room)
        : RankedUserRow(row.height(CharmRowHeight), room.page(), room.bridge(),
                        {RankedUserLook::Compact, 52, 32, 204.5, onlineMovie(room)}) {}
  };
  // Usable only after switchListData has set a day, as DayCount lies one past the end of m_lists.
  PagedList& list() const { return *m_lists[m_day]; }
  const Value& userAt(int row) const { return list().rows()[std::size_t(row)]; }

  // The tabs rest for a moment after each change.
  void switchListData(Day day) {
    constexpr double Rest = 0.5;
    const double now = m_room.page().now();
    // A tap on the open day does not start a new rest. After a change at 10.0, taps are ignored
    // until 10.5; opening the board counts as a change too.
    if (day == m_day || now < m_restsUntil) return;
    m_restsUntil = now + Rest;
    // Set before the list is shown and loaded, because list(), showEmpty and the check in ask all
    // go by it.
    m_day = day;
    for (const Day each : {Today, Yesterday}) {
      m_tabs[each]->color(each == day ? white() : Muted).background(each == day ? Rose : Color{244, 244, 246});
    }
    list().showIn(*m_table);
    m_table->scrollToTop();
    // Worked out before loadFirst, which can change isLoaded. The best person is asked for on
    // opening today's list, and again on coming back only if neither that list nor the person has
    // arrived.
    const bool asksBest = day == Today && !list().isLoaded() && !m_hasChampion;
    list().loadFirst();
    showEmpty();
    if (asksBest) askChampion();
  }

  void showEmpty() { m_empty->hidden(!list().rows().empty()); }

  static Value fields(Day day, std::int64_t start, int limit) {
    return Value::map({{"type", 4}, {"flag", days[day].flag}, {"start", start}, {"limit", limit}, {"scene", 2}});
  }
  // What comes for a day that is not seen any more is asked for again when it is.
  void ask(Day day, std::int64_t index, const PagedList::Done& done) {
    m_room.api().call(op::getPersonRankData, fields(day, index, 20), m_life, [=, this](const ApiReply& reply) {
      const std::int64_t next = reply.data["index"].whole(-1);
      // Rows are accepted only if their day is still open. If today is asked for and yesterday is
      // chosen before the answer, today's list is told that the request failed.
      done({.ok = reply.ok && reply.reply["data"] && day == m_day,
            .rows = reply.data["lists"],
            .next = next < 0 ? index : next,
            .more = reply.data["remain"].num() > 0});
    });
  }
  void askChampion() {
    // Start 0 and limit 1 ask for just the first of yesterday, apart from the pages of 20 that
    // fill the list.
    m_room.api().call(op::getPersonRankData, fields(Yesterday, 0, 1), m_life, [this](const ApiReply& reply) {
      const Value best = reply.data["lists"][0];
      // Without a first entry the flag stays false and the places above are left as they are.
      m_hasChampion = bool(best);
      if (best) m_champion->show(best);
    });
  }

  RoomContext& m_room;
  Day m_day = DayCount;
  double m_restsUntil = 0;
  bool m_hasChampion = false;
  std::unique_ptr<Champion> m_champion;
  std::array<Ref<HostLabel>, DayCount> m_tabs;
  std::array<std::unique_ptr<PagedList>, DayCount> m_lists;
  Ref<HostLabel> m_empty;
  Ref<HostTableView> m_table;
  // Declared last and so destroyed first, while the lists, labels and table that its callbacks use
  // still exist.
  Lifetime m_life;
};

}  // namespace

PopoverContainerView& showCharmView(RoomContext& room) {
  // The height is passed twice: once for the board itself and once for the view, which needs it to
  // place the empty label and to open the rule page.
  const double height = 0.7 * room.screen().height;
  return openBoard<KXWolfRoomRankCharmView>(room, height, height);
}

}  // namespace kx::room
