/*
 * Shows a contest from the matched pair to the last second, with one player above, one below and
 * the clock between them. The same view serves PKMatchSuccessCountDown and PKIng, and each record
 * fills both players again and sets the clock anew.
 */
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/parts/activities/pk/UserInfoView.h"

namespace kx::room {
namespace {

class UserPKingView final : public PKStageView {
 public:
  UserPKingView(HostView& area, const PKStageContext& in)
      : m_in(in), m_ours(addGround(area), UserInfoView::Ours, in), m_theirs(area, UserInfoView::Theirs, in) {
    addOtherPKs(area, in.actions, 4);
    m_watching = area.add<HostLabel>().text("观战中…").font(10).color(white()).left(4).top(4).gone();
    HostView& box = area.add<HostView>().size(56, 20).corner(10).background({255, 230, 113}).centerX().top(88);
    m_time = box.add<HostLabel>().width(50).align(Align::Center).color(black()).center();
    setCountDown(*m_time, 0);
  }

  // Whoever plays stands at the top.
  void bindModel(const Value& record) override {
    const std::string self = m_in.room.bridge().getCurrentKanuId();
    const Value first = record["pkPlayer1"], second = record["pkPlayer2"];
    // If the user is pkPlayer2, the two change places. A viewer is neither of them and sees
    // pkPlayer1 at the top.
    const bool isSecond = sameId(second["kanuid"], self) && !sameId(first["kanuid"], self);
    const bool isViewer = !isSecond && !sameId(first["kanuid"], self);
    m_watching->gone(!isViewer);
    m_ours.loadData(isSecond ? second : first);
    m_theirs.loadData(isSecond ? first : second);
    if (asInt(record["stage"]) == PKMatchSuccessCountDown) return void(m_time->text("即将开始").font(8));
    const int seconds = asInt(record["countDown"]);
    // Without seconds left to count, a clock that is running goes on.
    if (seconds <= 0) return;
    // One name for all records, so the newest count replaces the running one.
    m_in.countdowns.run(
        "pking", seconds, [time = m_time](int left) { setCountDown(*time, left); },
        [isViewer, leave = m_in.actions.returnInit] {
          // Only a viewer leaves by the clock; a player stays until another stage is dealt.
          if (isViewer) leave();
        });
  }

 private:
  static HostView& addGround(HostView& area) {
    area.background(black());
    area.add<HostView>().left(0).right(0).top(0).height(98).background(
        Gradient{{{22, 66, 214}, {10, 26, 96}}, Gradient::TopToBottom});
    area.add<HostView>().left(0).right(0).bottom(0).height(81).background(
        Gradient{{{110, 10, 30}, {200, 30, 60}}, Gradient::TopToBottom});
    return area;
  }
  static void setCountDown(HostLabel& label, int seconds) {
    StyledText text;
    label.text(text.add(std::to_string(seconds), clear(), 10.5).add("s", clear(), 8));
  }

  const PKStageContext m_in;
  UserInfoView m_ours, m_theirs;
  Ref<HostLabel> m_watching, m_time;
};

}  // namespace

std::shared_ptr<PKStageView> makePKingView(HostView& area, const PKStageContext& context) {
  return std::make_shared<UserPKingView>(area, context);
}

}  // namespace kx::room
