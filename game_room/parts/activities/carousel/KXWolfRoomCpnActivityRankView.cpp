#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityRankView.h"

#include <climits>
#include <utility>

#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/parts/activities/activityLook.h"

namespace kx::room {
namespace {

enum Stage : int { GroupStage = 3, Knockout = 4, Over = 5 };
constexpr double Width = 110, Height = 67.5;
constexpr std::string_view TextFont = "PingFangSC-Semibold", ClockFont = "DINAlternate-Bold";

}  // namespace

KXWolfRoomCpnActivityRankView::KXWolfRoomCpnActivityRankView(HostView& page, CarouselJump jump)
    : m_jump(std::move(jump)) {
  HostView& view = page.add<HostView>().size(Width, Height).left(0).top(0);
  m_picture = view.add<HostImageView>().fill();
  m_match = view.add<HostView>().fill().gone();
  m_self = addSide(true);
  m_target = addSide(false);
  m_match->add<HostImageView>().image("pk").fit(PictureFit::Fit).size(30, 16).centerX().top(32);
  m_stage = m_match->add<HostLabel>().size(40, 12).corner(6).background(white(0.9)).centerX().top(0);
  m_stage->font(9, Weight::Semibold, TextFont).color(Color::rgb(0x0a67cd)).align(Align::Center);
  m_clock = m_match->add<HostLabel>().font(7, Weight::Bold, ClockFont).color(white()).align(Align::Center);
  m_clock->background(black()).corner(5).padding({5, 0, 5, 0}).minWidth(28).centerX().bottom(6);
  m_opponent = m_match->add<HostView>().size(Width / 2, Height).right(0).top(0);
  m_finalRank =
      view.add<HostLabel>().font(13, Weight::Semibold, TextFont).color(Color::rgb(0xf64d6a)).align(Align::Center);
  m_finalRank->size(100, 20).background(black(0.1)).centerX().bottom(8).gone();
}

KXWolfRoomCpnActivityRankView::Side KXWolfRoomCpnActivityRankView::addSide(bool left) {
  const auto place = [left](auto& view, double edge, double top) {
    (left ? view.left(edge) : view.right(edge)).top(top);
  };
  Side side;
  const auto addText = [&](double size, double top) {
    HostLabel& text =
        m_match->add<HostLabel>().font(size, Weight::Semibold, TextFont).color(white()).align(Align::Center).width(45);
    place(text, 0, top);
    return Ref<HostLabel>(text);
  };
  side.name = addText(8, 12);
  side.score = addText(10, 23);
  side.cover = m_match->add<HostImageView>().size(27, 27).corner(13.5).background(white());
  side.cover->border(1, Color::rgb(left ? 0xf64d6a : 0x00b4ff));
  place(*side.cover, 0, Height - 27);
  side.crown = m_match->add<HostImageView>().image("crown").fit(PictureFit::Fit).size(15, 9);
  place(*side.crown, 11, 33);
  return side;
}

void KXWolfRoomCpnActivityRankView::show(const Side& side, const Value& room, const Value& score, bool leads) {
  side.name->text(room["name"].text());
  side.cover->image(room["cover"].text());
  side.score->text(shortNum(Value(score.num())));
  side.crown->gone(!leads);
}

void KXWolfRoomCpnActivityRankView::updateUI(const Value& entry) {
  const int stage = asInt(entry["stage"]), rank = asInt(entry["final_rank"]);
  const bool plays = (stage == GroupStage || stage == Knockout) && entry["status"].num() == 1;
  if (const std::string icon = entry["icon"].text(); !icon.empty()) m_picture->image(icon);
  m_match->gone(!plays);
  m_finalRank->text("当前排名第" + std::to_string(rank)).gone(stage != Over || rank <= 0);
  if (!plays) return;
  m_stage->text(stage == GroupStage ? "小组赛" : "淘汰赛");
  show(m_self, entry["self"], entry["self_score"], entry["crown"].num() == 1);
  show(m_target, entry["target"], entry["target_score"], entry["crown"].num() == 2);
  m_opponent->onTap([jump = m_jump, there = entry["target"]["goto_url"].text()] { jump(there); });
  onTick(entry);
}

void KXWolfRoomCpnActivityRankView::onTick(const Value& entry) {
  m_clock->text(minutesText(asInt(entry["remain_time"]), INT_MAX));
}

}  // namespace kx::room
