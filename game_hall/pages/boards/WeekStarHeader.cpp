/*
 * Builds the head of the week-star page once and fills it again at each call of show. The
 * constructor lays out an upper part with the picture, the two boards and last week's winners, and
 * a coloured ground below for the four gifts and the first three. A tap leads out through the
 * actions: choosing a board or gift changes nothing here until show is called with the new choice.
 * m_board and m_chosen hold what was last shown, and the tap handlers compare with them.
 */
#include "game_hall/pages/boards/WeekStarHeader.h"

#include <algorithm>
#include <utility>

#include "foundation/page/AppBridge.h"
#include "game_hall/core/HallContext.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {
namespace {

constexpr int WinnerNameLength = 5;
constexpr double PictureShape = 200. / 375;
constexpr Color Cream{255, 246, 226}, PaleYellow{254, 254, 194};
constexpr std::string_view Nobody = "暂无数据";

// Goes on beside the picture on an unfolded phone.
const Gradient PictureGround{{{255, 122, 76}, {255, 172, 92}}, Gradient::TopToBottom};
// Behind the gifts and the first three, by board.
const Gradient Grounds[] = {{{{255, 142, 84}, {255, 178, 102}}, Gradient::TopToBottom},
                            {{{236, 96, 128}, {255, 160, 120}}, Gradient::TopToBottom}};

}  // namespace

WeekStarHeader::WeekStarHeader(HostView& cell, const HallContext& hall, Actions actions)
    : m_hall(hall), m_actions(std::move(actions)) {
  // On a column of 375 the upper part is 450 high and the picture 200. The winners' panel starts
  // at 256 and ends 14 above the edge, so it is 180 high; below its first 42 there remain 138,
  // just the WinnerHeight of addWinners. Changing one of these numbers upsets the others.
  const double top = 1.2 * hall.column(), picture = PictureShape * hall.column();
  HostView& upper = cell.add<HostView>().left(0).right(0).top(0).height(top);
  upper.add<HostView>().left(0).right(0).height(picture).background(PictureGround);
  upper.add<HostImageView>().image("week_star").size(hall.column(), picture).top(0).centerX();
  HostLabel& rules = upper.add<HostLabel>().text("规则").font(12, Weight::Medium).color(StarBrown).align(Align::Center);
  rules.size(52, 26).corner(13, Corners::Left).background(Cream).right(0).top(18).onTap([this] {
    m_actions.showRules();
  });
  // The ground takes what the cell has left: with the 751.75 that heightOn gives for a width of
  // 375, that is 301.75.
  m_ground = cell.add<HostView>().left(0).right(0).top(top).bottom(0);
  addBoards(upper, picture);
  addWinners(upper, picture + 56);
  addGifts(*m_ground);
  constexpr PodiumPlace::Look Looks[] = {{0, 152, 78, {255, 226, 120}, "crown_1"},
                                         {-118, 172, 62, {236, 240, 248}, "crown_2"},
                                         {118, 172, 62, {244, 206, 170}, "crown_3"}};
  // A place needs m_ground, so it can't be built with the other members. Looks go by rank: the
  // first in the middle, the second 118 to the left, the third 118 to the right.
  for (std::size_t place = 0; place < m_best.size(); ++place)
    m_best[place].emplace(*m_ground, hall.page(), Looks[place]);
}

void WeekStarHeader::show(int board, const std::array<int, 2>& chosen, const Value& last, const Value& gifts,
                          const Value& ranking) {
  // The board must be 0 or 1, as it is used below as an index without a check.
  m_board = board;
  m_chosen = chosen;
  m_ground->background(Grounds[board]);
  m_panelTitle->text(WeekBoards[board].last);
  for (int each = 0; each < int(m_boards.size()); ++each) {
    m_boards[std::size_t(each)]
        ->color(each == board ? white() : StarBrown)
        .background(each == board ? Color{240, 110, 60} : Color{});
  }
  showWinners(last);
  showGifts(gifts, chosen[std::size_t(board)]);
  showBest(ranking);
}

void WeekStarHeader::addBoards(HostView& upper, double top) {
  HostLinearLayout& boards = upper.add<HostLinearLayout>().across().size(240, 40).corner(20).background(Cream);
  boards.centerX().top(top);
  for (int board = 0; board < int(m_boards.size()); ++board) {
    HostLabel& half = boards.add<HostLabel>().text(WeekBoards[board].title).font(16, Weight::Semibold);
    // Each board keeps its own gift. With {2, 0} chosen, a tap on the second board calls choose(1,
    // 0), and going back calls choose(0, 2). A tap on the board already shown does nothing.
    m_boards[std::size_t(board)] = half.align(Align::Center).size(120, 40).corner(20).onTap([this, board] {
      if (board != m_board) m_actions.choose(board, m_chosen[std::size_t(board)]);
    });
  }
}

// ---- Last week

void WeekStarHeader::addWinners(HostView& upper, double top) {
  constexpr double WinnerHeight = 138;
  m_panel = upper.add<HostView>().left(15).right(15).top(top).bottom(14).corner(14).background(Cream);
  m_panelTitle = m_panel->add<HostLabel>().font(14, Weight::Semibold).color(StarBrown).centerX().top(12);
  HostLinearLayout& row = m_panel->add<HostLinearLayout>().across().left(5).right(5).top(42).bottom(0);
  for (Winner& winner : m_winners) {
    HostView& cell = row.add<HostView>().weight(1).height(Dim::match()).maxHeight(WinnerHeight).centerY();
    winner.cell = cell;
    HostLinearLayout& gift = cell.add<HostLinearLayout>().across().gap(2).centerX().top(0);
    winner.gift = gift.add<HostImageView>().size(20, 20).centerY();
    winner.giftName = gift.add<HostLabel>().font(11).color(StarAmber).centerY().maxWidth(60);
    HostView& head = cell.add<HostView>().size(64, 64).centerX().top(32);
    winner.face = head.add<HostImageView>().fill().corner(32).border(2, {255, 205, 110}).background({255, 232, 196});
    winner.online = head.add<OnlineMark>(m_hall.page());
    winner.name = cell.add<HostLabel>().font(12, Weight::Medium).color(StarBrown).centerX().top(104).maxWidth(78);
  }
}

void WeekStarHeader::showWinners(const Value& last) {
  // The four winners appear together or not at all: unless the list has exactly WeekGifts entries,
  // the cells are hidden with whatever they held before.
  const bool isWhole = last.size() == WeekGifts;
  for (int at = 0; at < WeekGifts; ++at) {
    const Winner& winner = m_winners[std::size_t(at)];
    winner.cell->hidden(!isWhole);
    if (!isWhole) continue;
    const Value user = last[at];
    // A gift that nobody won still has an entry with its icon and name, but an empty kanuid.
    const bool isSomebody = !user["kanuid"].text().empty();
    winner.gift->image(user["gift_icon"].text());
    winner.giftName->text(m_hall.app().substringToIndex(WinnerNameLength, user["gift_name"].text()));
    winner.face->image(isSomebody ? m_hall.app().pictureUrl(user["avatar"].text()) : "");
    winner.name->text(isSomebody ? m_hall.app().substringToIndex(WinnerNameLength, user["name"].text()) : Nobody);
    winner.online->show(isSomebody && user["status"].num() == 1);
    // The handler keeps the user of this call and is set anew each time, so a tap meets the winner
    // now displayed.
    winner.cell->onTap([this, user, isSomebody] {
      if (isSomebody) m_actions.meet(user);
    });
  }
}

// ---- This week

void WeekStarHeader::addGifts(HostView& middle) {
  HostLinearLayout& row = middle.add<HostLinearLayout>().across().gap(8).left(15).right(15).top(12).height(92);
  for (int at = 0; at < WeekGifts; ++at) {
    Gift& gift = m_gifts[std::size_t(at)];
    gift.cell = row.add<HostView>().weight(1).height(Dim::match()).corner(10).onTap([this, at] {
      if (at != m_chosen[std::size_t(m_board)]) m_actions.choose(m_board, at);
    });
    gift.icon = gift.cell->add<HostImageView>().size(50, 50).centerX().top(8);
    gift.name = gift.cell->add<HostLabel>().font(12, Weight::Medium).centerX().bottom(9).maxWidth(76);
  }
}

void WeekStarHeader::showGifts(const Value& gifts, int chosen) {
  for (int at = 0; at < WeekGifts; ++at) {
    const Gift& gift = m_gifts[std::size_t(at)];
    // The colours come before the check of the size, so the mark follows the choice even while the
    // gifts are not there. Until four arrive, icons and names stay as they were.
    gift.cell->background(at == chosen ? Color{226, 84, 52} : Cream);
    gift.name->color(at == chosen ? PaleYellow : StarAmber);
    if (gifts.size() != WeekGifts) continue;
    gift.icon->image(gifts[at]["gift_icon"].text());
    gift.name->text(m_hall.app().substringToIndex(WinnerNameLength, gifts[at]["gift_name"].text()));
  }
}

void WeekStarHeader::showBest(const Value& ranking) {
  for (int place = 0; place < int(m_best.size()); ++place) {
    PodiumPlace& shown = *m_best[std::size_t(place)];
    const Value user = ranking[place];
    // A ranking of fewer than three leaves places empty. The tap of whoever stood there before has
    // to go, or it would still meet that user.
    if (user.empty()) {
      shown.show("", std::string(Nobody));
      shown.view().onTap(nullptr);
      continue;
    }
    shown.show(m_hall.app().pictureUrl(user["avatar"].text()),
               m_hall.app().substringToIndex(WinnerNameLength, user["name"].text()),
               std::string(WeekBoards[m_board].verb) + starCount(user["value"]), user["status"].num() == 1);
    shown.view().onTap([this, user] { m_actions.meet(user); });
  }
}

}  // namespace kx::hall
