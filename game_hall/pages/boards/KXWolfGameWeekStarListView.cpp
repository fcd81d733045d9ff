/*
 * Shows the weekly gift ranking as one table, a header and then the places from the fourth on,
 * with a bar for the user's own place below. A choice in the header goes to chooseBoardGift, which
 * shows the answer kept in m_replies or empties that slot and calls refresh; came files the answer
 * under the choice it was asked for. The table reads through shown(), so m_board and m_gifts must
 * be set before a reload. The gift ids come with the answers, so the first request goes out with
 * an empty one.
 */
#include "game_hall/pages/boards/KXWolfGameWeekStarListView.h"

#include <algorithm>

#include "foundation/api/ServiceClient.h"
#include "foundation/page/AppBridge.h"
#include "foundation/ranks/OnlineMark.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/RankRows.h"
#include "game_hall/pages/boards/WeekStarHeader.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double RowHeight = 70;
constexpr int RankedNameLength = 8, OnPodium = 3;
constexpr Color Ground{255, 172, 92};

}  // namespace

// One place below the header. The views are made once for a cell, and show sets each value anew,
// so a reused cell keeps nothing of the user before.
struct KXWolfGameWeekStarListView::Row {
  Row(HostView& cell, const HallContext& hall) : hall(hall), ground(cell) {
    place =
        cell.add<HostLabel>().font(17, Weight::Bold).color(StarAmber).width(52).align(Align::Center).left(0).centerY();
    HostView& head = cell.add<HostView>().size(50, 50).left(54).centerY();
    face = head.add<HostImageView>().fill().corner(25).border(1.5, white());
    online = head.add<OnlineMark>(hall.page());
    name = cell.add<HostLabel>().font(16, Weight::Bold).color(StarBrown).left(118).centerY(-11);
    amount = cell.add<HostLabel>().font(12).color(StarAmber).left(118).centerY(12);
  }
  void show(const Value& user, int at, std::string_view verb) const {
    // Even and odd places alternate in colour: the fourth gets 0xF9DEBA, the fifth 0xFBEBD4.
    ground.background(Color::rgb(at % 2 == 0 ? 0xF9DEBA : 0xFBEBD4));
    place->text(std::to_string(at));
    face->image(hall.app().pictureUrl(user["avatar"].text()));
    name->text(hall.app().substringToIndex(RankedNameLength, user["name"].text()));
    amount->text(user["value"] ? std::string(verb) + starCount(user["value"]) : "");
    online->show(user["status"].num() == 1);
  }
  const HallContext& hall;
  HostView& ground;
  Ref<HostImageView> face;
  Ref<OnlineMark> online;
  Ref<HostLabel> place, name, amount;
};

KXWolfGameWeekStarListView::KXWolfGameWeekStarListView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings) {
  addBar();
  m_area = page.window().add<HostView>().left(0).right(0).top(NavigationBar::heightOn(page)).bottom(0);
  m_table = m_area->background(Ground).add<HostTableView>().fill().indicator(false).adapter(m_life, *this);
  // The inset equals the height of the user's own bar, so the last row can be scrolled clear of
  // it.
  m_table->contentInset({0, 0, 0, RowHeight + m_hall.app().windowBottomMargin()});
  addOwn();
  // Comes after the table and the own bar are made, because came writes to both.
  refresh();
  m_hall.appLogClick("zhouxingbang1");
}

void KXWolfGameWeekStarListView::addBar() {
  NavigationBar& bar = m_hall.page().window().add<NavigationBar>(m_hall.page(), "礼物周星榜");
  bar.right().add<HostImageView>().image("share_dark").size(36, 36).padding(Insets::all(7)).onTap([this] { share(); });
}

void KXWolfGameWeekStarListView::share() {
  // The activity id comes with an answer of the server, so until then a tap does nothing. The
  // click is logged only if the share view reports that it was shown.
  if (m_activity.empty() || !m_share.showBuninessShareView(m_activity)) return;
  m_hall.appLogClick("zhouxingbang2");
}

// ---- The list

int KXWolfGameWeekStarListView::rows(int) { return 1 + std::max(0, shown()["lists"].size() - OnPodium); }

Dim KXWolfGameWeekStarListView::height(RowAt at) {
  return at.row == 0 ? WeekStarHeader::heightOn(m_hall.column()) : RowHeight;
}

void KXWolfGameWeekStarListView::create(HostCell& cell) {
  // The reuse id tells the two kinds of cell apart; fill relies on row 0 holding the header and
  // the others a Row.
  if (cell.reuseId() != "top") return void(cell.make<Row>(m_hall));
  cell.make<WeekStarHeader>(m_hall,
                            WeekStarHeader::Actions{[this](int board, int gift) { chooseBoardGift(board, gift); },
                                                    [this](const Value& user) { meet(user); },
                                                    [this] { showWeekStarRules(m_hall, *m_area); }});
}

// Row 0 is the header, so row 1 reads index 3 of the list, which is the fourth place. A list of
// ten gives eight rows, the header and seven users; one of three or fewer gives just the header.
Value KXWolfGameWeekStarListView::userAt(int row) const { return shown()["lists"][row + OnPodium - 1]; }

void KXWolfGameWeekStarListView::fill(HostCell& cell, RowAt at) {
  if (at.row > 0) return cell.as<Row>().show(userAt(at.row), at.row + OnPodium, WeekBoards[m_board].verb);
  const std::size_t board = std::size_t(m_board);
  cell.as<WeekStarHeader>().show(m_board, m_gifts, m_lastWinners[board], m_giftRows[board], shown()["lists"]);
}

void KXWolfGameWeekStarListView::selected(HostCell&, RowAt at) {
  if (at.row > 0) meet(userAt(at.row));
}

// ---- Boards

void KXWolfGameWeekStarListView::chooseBoardGift(int board, int gift) {
  // Same sum as in choice(), for a choice not yet made: with four gifts, board 1 and gift 2 use
  // slot 6.
  Value& reply = m_replies[std::size_t(board * WeekGifts + gift)];
  // A slot counts as loaded once its answer holds self. This is read before the slot is emptied
  // below, since the last step still depends on it.
  const bool isLoaded = bool(reply["self"]);
  // Without an id there is nothing to ask for, so the choice stays as it was.
  if (!isLoaded && m_giftIds[std::size_t(gift)].empty()) return m_hall.page().toast("一大波数据正在赶来～", 1);
  m_board = board;
  m_gifts[std::size_t(board)] = gift;
  // The empty map leaves only the header row in the table until the answer comes.
  if (!isLoaded) reply = Value::map();
  m_table->reload();
  if (const Value own = reply["self"]; !own.empty()) {
    m_self = own["kanuid"].text();
    showOwn(own);
  } else {
    clearOwn();
  }
  // refresh reads m_board and m_gifts, so it must follow their change.
  if (!isLoaded) refresh();
}

void KXWolfGameWeekStarListView::refresh() {
  const std::string& gift = m_giftIds[std::size_t(m_gifts[std::size_t(m_board)])];
  // The server counts boards from 1, m_board from 0. The choice is captured when the request
  // leaves, so that came can tell whether the user has moved on since.
  m_hall.api().call(op::weekStarList, {{"rank_type", m_board + 1}, {"gift_id", gift}}, m_life,
                    [this, asked = choice()](const ApiReply& reply) { came(asked, reply); });
}

void KXWolfGameWeekStarListView::came(std::size_t asked, const ApiReply& reply) {
  if (!reply.message.empty()) {
    m_hall.page().toast(reply.message, 2);
    m_hall.page().close();
  }
  const Value& data = reply.data;
  // A failed answer leaves the slot empty, and the next choice of it asks again.
  if (!reply.ok || !reply.reply["data"]) return;
  if (const Value activity = data["activity_id"]) m_activity = activity.text();
  // The ids are taken before the check of the choice, so a late answer still makes the other gifts
  // selectable. A list with fewer than WeekGifts entries changes no id.
  for (int gift = 0; data["gift"].size() >= WeekGifts && gift < WeekGifts; ++gift)
    m_giftIds[std::size_t(gift)] = data["gift"][gift]["gift_id"].text();
  if (asked != choice()) return;  // the user has gone on; he will ask again if he comes back

  m_replies[asked] = data;
  const std::size_t board = std::size_t(m_board);
  if (!m_lastWinners[board]) m_lastWinners[board] = data["last"];
  if (!m_giftRows[board]) m_giftRows[board] = data["gift"];
  m_table->reload();
  if (!data["self"].empty()) showOwn(data["self"]);
}

// ---- The user's own place

void KXWolfGameWeekStarListView::addOwn() {
  // The bar is taller by the bottom margin, while the row inside keeps RowHeight at the top, so
  // its labels stay above that margin.
  HostView& bar =
      m_area->add<HostView>().left(0).right(0).bottom(0).height(RowHeight + m_hall.app().windowBottomMargin());
  bar.background(Color{255, 250, 240}).swallow().shadow({.color = black(0.08), .offset = {0, -2}, .blur = 8});
  HostView& row = bar.add<HostView>().left(0).right(0).top(0).height(RowHeight);
  m_rank = row.add<HostLabel>().color(StarBrown).width(54).align(Align::Center).left(0).centerY();
  m_face = row.add<HostImageView>().size(50, 50).corner(25).border(1.5, {255, 205, 110}).left(54).centerY();
  m_name = row.add<HostLabel>().font(16, Weight::Bold).color(StarBrown).left(118).centerY(-11);
  m_amount = row.add<HostLabel>().font(12).color(StarAmber).left(118).centerY(12);
  m_hint = row.add<HostLabel>().font(12).color(StarBrown).right(15).centerY();
}

void KXWolfGameWeekStarListView::showOwn(const Value& own) {
  const WeekBoard& board = WeekBoards[m_board];
  const std::int64_t rank = own["rank"].whole();
  // A rank of 0 or less gets words in the smaller font; 57 stands as a number, and 100 reads 99+.
  m_rank->text(rank <= 0     ? "未上榜"
               : rank == 100 ? "99+"
                             : std::to_string(rank))
      .font(rank <= 0 ? 13 : 17, Weight::Bold);
  m_face->image(m_hall.app().pictureUrl(own["avatar"].text()));
  m_face->onTap([this, id = own["kanuid"].text()] { m_hall.showMinProfile(id); });
  m_name->text(m_hall.app().substringToIndex(RankedNameLength, own["name"].text()));
  m_amount->text(own["value"].num() > 0 ? std::string(board.verb) + starCount(own["value"])
                                        : std::string(board.nothing));

  // What diff means hangs on the rank: for the first it is the lead over the second, for ranks 2
  // to 20 what is needed to pass the one before, and for -1 or beyond 20 what is needed to enter
  // the list.
  const std::string gap = starCount(own["diff"].whole()), more = std::string(board.more) + gap;
  if (rank == 1) {
    m_hint->text("领先第2名" + gap);
  } else if (rank >= 2 && rank <= 20) {
    m_hint->text(more + "可超过前一名");
  } else if (rank == -1 || rank > 20) {
    m_hint->text(more + "可进入榜单");
  }
}

// Used while a ranking has no own place to show. Face and name stay, but the tap goes, and showOwn
// sets it again.
void KXWolfGameWeekStarListView::clearOwn() const {
  for (const auto& label : {m_rank, m_amount, m_hint}) label->text("");
  m_face->onTap(nullptr);
}

// Where somebody is, else to his card.
void KXWolfGameWeekStarListView::meet(const Value& user) const {
  const UserId kanuid = user["kanuid"].text();
  // Status 1 is also what lights the online mark. The comparison with the user himself counts only
  // once m_self is known.
  if (user["status"].num() != 1 || (!m_self.empty() && kanuid == m_self)) return m_hall.showMinProfile(kanuid);
  m_hall.appLogClick("zhouxingbang4");
  m_hall.leaveFor(user["gotoStr"].text());
}

}  // namespace kx::hall
