/*
 * Shows the people in the room and the room's ranks on a tabbed sheet, and hands whoever is tapped
 * to the caller's callback. showOnlineList() builds a Sheet, whose constructor picks the tabs by
 * game mode. Each tab has a builder that adds its lists through add() and returns the function
 * that opens them. The online people are asked for in pages, the ranks whole through askWhole(). A
 * reply is bound to the Sheet's lifetime, and the Sheet goes to the page's loop once its view has
 * disappeared.
 */
#include "game_room/parts/people/KXWolfRoomCpnOnlineListPresenter.h"

#include <array>
#include <utility>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/parts/people/PeopleList.h"
#include "game_room/parts/people/TabbedPages.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

// Shows that join people have a rank of pairs.
struct PairRank {
  GameType mode;
  std::string_view title;
  // Sent as the request's type, so it must be the number the service expects for that rank.
  int type;
  std::string_view unit, picture;
};
constexpr PairRank pairRanks[] = {
    {GameType::LRMM, "拍卖榜", 2, "人气成交", "trophy"},      {GameType::SSXL, "姻缘榜", 3, "人气姻缘", "heart"},
    {GameType::SSXL_Video, "姻缘榜", 3, "人气姻缘", "heart"}, {GameType::LCNM, "情缘榜", 4, "人气情缘", "heart"},
    {GameType::LRMMV2, "拍卖榜", 2, "人气成交", "trophy"},
};

// Null for a mode without such a rank, which then gets no tab. The result points into a constant
// table, so the tab's builder may keep it after the constructor has ended.
const PairRank* pairRankOf(GameType mode) {
  for (const PairRank& rank : pairRanks) {
    if (rank.mode == mode) return &rank;
  }
  return nullptr;
}

// Both arrays go by the filter's index from 0 to 2, as do m_filters and m_buttons; the request
// counts from 1.
constexpr std::string_view filterTitles[] = {"在线", "财富等级", "贡献值"};
constexpr double filterWidths[] = {58, 86, 72};

}  // namespace

// One opening of the list.
class KXWolfRoomCpnOnlineListPresenter::Sheet {
 public:
  Sheet(RoomContext& room, HostView& parent, std::function<void(const std::string&, int)> chosen)
      : m_room(room), m_chosen(std::move(chosen)), m_sheet(openSheet(room.page(), &parent)) {
    HostLinearLayout& panel = m_sheet->panel();
    panel.corner(10, Corners::Top).height(std::floor(500 * room.screen().scale)).clip();

    const PairRank* pairs = pairRankOf(room.store().getGameMode());
    std::vector<TabbedPages::Tab> tabs;
    // The number is read once, when the sheet opens, and is "0" if the room's data has none.
    tabs.push_back({"在线(" + room.store().getRoomInfo()["online_num"].text("0") + ")",
                    [this](HostView& page) { return addOnline(page); }});
    // This tab stands between the online people and the contributions, so the sheet has four tabs
    // with it and three without.
    if (pairs)
      tabs.push_back({std::string(pairs->title), [this, pairs](HostView& page) { return addPairs(page, *pairs); }});
    tabs.push_back({"贡献日榜", [this](HostView& page) { return addContributions(page, 1); }});
    tabs.push_back({"贡献总榜", [this](HostView& page) { return addContributions(page, 2); }});
    m_pages = std::make_unique<TabbedPages>(panel, std::move(tabs), 16);
    m_pages->strip().indicatorColor(Ink);
  }

  PopoverContainerView& view() const { return *m_sheet; }

 private:
  // Every list of the sheet is made here. The source tells the caller where the person was tapped:
  // TYPE_ROOM_RANK for contributions, TYPE_ROOM for online people and pairs.
  PeopleList& add(HostView& page, PeopleLook look, PeopleList::Ask ask, int source) {
    look.emptyAt = 0.23;
    const auto chosen = [this, source](const Value& user) { m_chosen(user["kanuid"].text(), source); };
    return *m_lists.emplace_back(std::make_unique<PeopleList>(page, m_room, std::move(look), std::move(ask), chosen));
  }

  // Whoever runs the room may sort the people; each way keeps its own list.
  std::function<void()> addOnline(HostView& page) {
    // Read once, when the page is built. Without the right to sort there are no buttons, so
    // m_filter stays 0 and only the first of the three lists is ever opened.
    const bool sorts = m_room.store().roles.runsRoom();
    HostLinearLayout& column = page.add<HostLinearLayout>().fill();
    if (sorts) addFilters(column);
    HostView& lists = column.add<HostView>().width(Dim::match()).weight(1);
    // The three lists share one parent, and showFilter() leaves one of them visible. Index 2, for
    // example, is ranked, shows values and asks with filter 3.
    for (int filter = 0; filter < 3; ++filter) {
      PeopleLook look;
      look.ranked = filter > 0;
      look.valued = filter > 1;
      m_filters[std::size_t(filter)] =
          &add(lists, look, askPages(m_room, op::requestOnlineList, Value::map({{"filter", filter + 1}}), m_life),
               TYPE_ROOM);
    }
    // Uses m_filter and not 0, so opening the tab again keeps the order picked last.
    return [this] { showFilter(m_filter); };
  }

  void addFilters(HostView& column) {
    HostLinearLayout& row = column.add<HostLinearLayout>().across().gap(10).height(42).padding({20, 6, 0, 6});
    for (int filter = 0; filter < 3; ++filter) {
      m_buttons[std::size_t(filter)] = row.add<HostLabel>()
                                           .text(filterTitles[filter])
                                           .align(Align::Center)
                                           .size(filterWidths[filter], 30)
                                           .corner(15)
                                           .border(0.5, {220, 220, 220})
                                           .onTap([this, filter] { showFilter(filter); });
    }
  }

  // Needs all three entries of m_filters, so it may run only after addOnline() has made the lists.
  void showFilter(int filter) {
    m_filter = filter;
    for (int i = 0; i < 3; ++i) {
      const bool on = i == filter;
      m_filters[std::size_t(i)]->view().gone(!on);
      // The buttons are unset for a user who may not sort.
      if (const auto& button = m_buttons[std::size_t(i)]) {
        button->font(14, on ? Weight::Semibold : Weight::Regular).color(on ? Ink : Quiet);
      }
    }
    m_filters[std::size_t(filter)]->open();
  }

  // Type 1 is the daily rank and 2 the total one; the rows are under "lists" in the reply's data.
  std::function<void()> addContributions(HostView& page, int type) {
    PeopleLook look;
    look.ranked = look.valued = true;
    look.saysEnd = false;
    return opens(
        add(page, look, askWhole(op::requestRankContribute, Value::map({{"type", type}}), "lists"), TYPE_ROOM_RANK));
  }

  std::function<void()> addPairs(HostView& page, const PairRank& rank) {
    PeopleLook look;
    look.ranked = true;
    look.pairPicture = rank.picture;
    look.pairUnit = rank.unit;
    // One request for up to 50 pairs from index 0. The empty key makes askWhole() take the data
    // itself as the rows.
    return opens(add(
        page, look, askWhole(op::requestModelRank, Value::map({{"index", 0}, {"offset", 50}, {"type", rank.type}}), ""),
        TYPE_ROOM));
  }

  static std::function<void()> opens(PeopleList& list) {
    // The reference stays good because m_lists holds its lists by pointer and drops none before
    // the Sheet ends.
    return [&list] { list.open(); };
  }

  // A rank comes whole, under that key of the data or as the data itself.
  PeopleList::Ask askWhole(const Operation& operation, Value fields, std::string_view key) {
    // The page position is ignored, as everything comes at once. The operation is kept by
    // reference and the key as a view, so both must outlive the request: pass the constants of op
    // and literals, not temporaries.
    return [this, &operation, fields, key](std::int64_t, PagedList::Done done) {
      m_room.api().call(operation, fields, m_life, [this, key, done](const ApiReply& reply) {
        if (!reply.ok) m_room.toast(reply.error["errmsg"].text(), 1);
        // Called after a failure too, with ok false, so the list learns that its request has
        // ended.
        done({.ok = reply.ok, .rows = key.empty() ? reply.reply["data"] : reply.data[key]});
      });
    };
  }

  RoomContext& m_room;
  // Called without a check, so an empty function would throw at the first tap.
  const std::function<void(const std::string&, int)> m_chosen;
  Owned<PopoverContainerView> m_sheet;
  std::vector<std::unique_ptr<PeopleList>> m_lists;
  // Points into m_lists, which owns the lists; null until the online page is built.
  std::array<PeopleList*, 3> m_filters{};
  std::array<Ref<HostLabel>, 3> m_buttons;
  int m_filter = 0;
  std::unique_ptr<TabbedPages> m_pages;
  // Declared last and so destroyed first, before the lists that its callbacks reach.
  Lifetime m_life;
};

KXWolfRoomCpnOnlineListPresenter::KXWolfRoomCpnOnlineListPresenter(RoomContext& room) : m_room(room) {}
KXWolfRoomCpnOnlineListPresenter::~KXWolfRoomCpnOnlineListPresenter() = default;

void KXWolfRoomCpnOnlineListPresenter::showOnlineList(HostView& parent,
                                                      std::function<void(const UserId& kanuid, int source)> chosen) {
  m_sheet = std::make_unique<Sheet>(m_room, parent, std::move(chosen));
  // The Sheet owns the view that is calling, so it is moved to the loop instead of being destroyed
  // inside that call. m_sheet is null from then on.
  m_sheet->view().didDisappear(m_life, [this] { m_room.page().loop().retire(std::move(m_sheet)); });
}

void KXWolfRoomCpnOnlineListPresenter::hideOnlineList() {
  // Does nothing when no sheet is held; otherwise the Sheet stays until its view has disappeared.
  if (m_sheet) m_sheet->view().dismiss();
}

}  // namespace kx::room
