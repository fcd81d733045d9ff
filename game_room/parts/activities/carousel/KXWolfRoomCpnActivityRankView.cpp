/*
 * Draws a contest between rooms on one carousel page. The constructor builds all views once, with
 * the match and the final rank hidden, and updateUI() then chooses between them by stage and
 * status, over a picture that stays. onTick() renews just the clock, and updateUI() ends with it
 * so that a new match shows its time at once.
 */
#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityRankView.h"

#include <climits>
#include <utility>

#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/parts/activities/activityLook.h"

namespace kx::room {
namespace {

enum Stage : int { GroupStage = 3, Knockout = 4, Over = 5 };
constexpr double SideWidth = 33, CoverSize = 24;
constexpr double Middle = CarouselWidth - 2 * SideWidth;
constexpr double DotsHeight = 8;  // of the carousel, at the foot of each page
constexpr std::string_view TextFont = "PingFangSC-Semibold", ClockFont = "DINAlternate-Bold";

}  // namespace

KXWolfRoomCpnActivityRankView::KXWolfRoomCpnActivityRankView(HostView& page, CarouselJump jump)
    : m_jump(std::move(jump)) {
  m_picture = page.add<HostImageView>().fill();
  m_match = page.add<HostView>().left(0).right(0).top(0).bottom(DotsHeight).gone();
  m_self = addSide(true);
  m_target = addSide(false);
  m_stage = m_match->add<HostLabel>().size(Middle, 8).corner(4).background(white(0.9)).centerX().top(10);
  m_stage->font(6.5, Weight::Semibold, TextFont).color(Color::rgb(0x0a67cd)).align(Align::Center);
  m_match->add<HostImageView>().image("pk").fit(PictureFit::Fit).size(11, 11).centerX().top(16);
  m_clock = m_match->add<HostLabel>().font(7, Weight::Bold, ClockFont).color(white()).align(Align::Center);
  m_clock->background(black()).corner(5).padding({2, 0, 2, 0}).minWidth(22).centerX().bottom(0);
  // An empty view over the right half that takes the taps meant for the other room. The rest of
  // the page is left to the carousel's own tap.
  m_opponent = m_match->add<HostView>().width(CarouselWidth / 2).height(Dim::match()).right(0);
  m_finalRank = page.add<HostLabel>().font(13, Weight::Semibold, TextFont).color(Color::rgb(0xf64d6a));
  // Moved up by 4, half the height of the dots, to stand in the middle of the space above them.
  m_finalRank->align(Align::Center).height(20).background(black(0.1)).left(0).right(0).centerY(-DotsHeight / 2).gone();
}

// A room's picture between its name and its score. The names share the first line, the rest stands beside the middle.
KXWolfRoomCpnActivityRankView::Side KXWolfRoomCpnActivityRankView::addSide(bool left) {
  HostView& column = m_match->add<HostView>().width(SideWidth).height(Dim::match());
  if (left) {
    column.left(0);
  } else {
    column.right(0);
  }
  const auto addText = [](HostView& parent, double size) -> HostLabel& {
    return parent.add<HostLabel>().font(size, Weight::Semibold, TextFont).color(white()).align(Align::Center);
  };
  Side side;
  side.cover = column.add<HostImageView>().size(CoverSize, CoverSize).corner(CoverSize / 2).background(white());
  side.cover->border(1, Color::rgb(left ? 0xf64d6a : 0x00b4ff)).centerX().bottom(1);
  // Hangs in the match and not in the column, because half the carousel is wider than a column of
  // 33.
  side.name = addText(*m_match, 8).width(CarouselWidth / 2).top(0);
  if (left) {
    side.name->left(0);
  } else {
    side.name->right(0);
  }
  side.score = addText(column, 9).background(black(0.5)).corner(5).padding({3, 0, 3, 0}).centerX().bottom(0);
  side.crown = column.add<HostImageView>().image("crown").fit(PictureFit::Fit).size(13, 8).top(9);
  if (left) {
    side.crown->left(0);
  } else {
    side.crown->right(0);
  }
  return side;
}

void KXWolfRoomCpnActivityRankView::show(const Side& side, const Value& room, const Value& score, bool leads) {
  side.name->text(room["name"].text());
  side.cover->image(room["cover"].text());
  // Taken as a number first, so a score sent as text is shortened too.
  side.score->text(shortNum(Value(score.num())));
  side.crown->gone(!leads);
}

void KXWolfRoomCpnActivityRankView::updateUI(const Value& entry) {
  const int stage = asInt(entry["stage"]), rank = asInt(entry["final_rank"]);
  // A match is shown only in stage 3 or 4 with status 1. In other cases the picture stands alone,
  // or with the rank in stage 5.
  const bool plays = (stage == GroupStage || stage == Knockout) && entry["status"].num() == 1;
  // An update without an icon keeps the former picture.
  if (const std::string icon = entry["icon"].text(); !icon.empty()) m_picture->image(icon);
  m_match->gone(!plays);
  m_finalRank->text("当前排名第" + std::to_string(rank)).gone(stage != Over || rank <= 0);
  // The sides keep their old content here, which is out of sight until the next running match
  // fills them.
  if (!plays) return;
  m_stage->text(stage == GroupStage ? "小组赛" : "淘汰赛");
  // Crown 1 puts the crown on the own side, 2 on the other; any other value leaves both without.
  show(m_self, entry["self"], entry["self_score"], entry["crown"].num() == 1);
  show(m_target, entry["target"], entry["target_score"], entry["crown"].num() == 2);
  // Set at each update with its own copy of the address, so a tap leads to the opponent shown
  // last.
  m_opponent->onTap([jump = m_jump, there = entry["target"]["goto_url"].text()] { jump(there); });
  onTick(entry);
}

void KXWolfRoomCpnActivityRankView::onTick(const Value& entry) {
  // Also runs while the match is hidden; the label then changes unseen.
  m_clock->text(minutesText(asInt(entry["remain_time"]), INT_MAX));
}

}  // namespace kx::room
