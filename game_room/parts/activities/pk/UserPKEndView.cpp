/*
 * Shows how a contest ended on a card with two sides. Each record rebuilds the result side with
 * grade, score bar and score lines, and unless it was a draw also the hidden side with the mvp.
 * Five seconds later the card turns over, once in the life of the view. Both sides fill the same
 * area, so turning is a matter of hiding one and showing the other during the animation.
 */
#include <algorithm>
#include <string>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/pk/stageViews.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double BarWidth = 80;
const Gradient Ground{{{96, 52, 220}, {44, 20, 112}}, Gradient::TopToBottom};

struct Look {
  std::string_view icon, title;
  Color color;
};
const Look& lookOf(PKResult result) {
  // These are static because the caller gets a reference to one of them.
  static constexpr Look victory{"pk_victory", "胜利", Color::rgb(0xFFFE8F)}, draw{"pk_draw", "平局", white()},
      fail{"pk_fail", "失败", Color::rgb(0xC7B8E7)};
  // Everything but Victory and Draw ends here, also None and a number outside the enum.
  return result == PKResult::Victory ? victory : result == PKResult::Draw ? draw : fail;
}

void addResult(HostView& card, RoomContext& room, const Value& result) {
  // The server's number is taken as the enum's own: 1 is Victory, 2 Fail and 3 Draw.
  const auto outcome = PKResult(int(result["result"].num()));
  const Look& look = lookOf(outcome);
  HostLinearLayout& column =
      card.add<HostLinearLayout>().fill().background(Ground).contentGravity({Align::Center, Align::Start});
  HostLinearLayout& head =
      column.add<HostLinearLayout>().across().gap(3).marginTop(8).contentGravity({Align::Unset, Align::Center});
  head.add<HostImageView>().image(look.icon).fit(PictureFit::Fit).size(30, 30);
  addCardText(head, look.title, 15, look.color, Weight::Bold);
  addCardText(column, result["grad"].text(), 11, white()).marginTop(4);

  const double most = result["totalScore"].num(1), got = result["gradScore"].num();
  HostView& bar =
      column.add<HostView>().size(BarWidth, 14).corner(7).clip().background(Color::rgb(0x4518A3)).marginTop(5);
  // With 30 of 120 the part is 0.25 and the filling 80 * 0.25 = 20 wide. The clamp keeps 150 of
  // 120 at the full 80, while the label still reads 150/120. A total of 0 or less gives a full bar
  // instead of a division by it.
  const double part = most > 0 ? std::clamp(got / most, 0., 1.) : 1;
  bar.add<HostView>().width(BarWidth * part).height(14).left(0).background(Color::rgb(0xF435FF));
  bar.add<HostLabel>().text(Value(got).text() + "/" + result["totalScore"].text("0")).font(9).color(white()).center();

  HostLinearLayout& scores = column.add<HostLinearLayout>().width(BarWidth).marginTop(7);
  for (const Value& line : result["scoreInfo"].items()) {
    HostView& row = scores.add<HostView>().width(Dim::match()).height(16);
    // At most 44 for the text and 32 for the score leave 4 of the 80 free, so the two cannot run
    // into each other.
    row.add<HostLabel>().text(line["text"].text()).font(10).color(Color::rgb(0x6FF6FF)).maxWidth(44).left(0).centerY();
    row.add<HostLabel>()
        .text(line["score"].text("0"))
        .font(10)
        .color(Color::rgb(0x6FF6FF))
        .maxWidth(32)
        .right(0)
        .centerY();
  }
  if (outcome == PKResult::Victory) card.add<HostSvgaPlayer>(room.page()).fill().play("pk_cheers");
}

void addMvp(HostView& card, const RoomContext& room, const Value& mvp) {
  HostLinearLayout& column = card.add<HostLinearLayout>().fill().background(Ground).gap(7);
  column.contentGravity({Align::Center, Align::Center});
  column.add<HostImageView>().image("pk_victory").fit(PictureFit::Fit).size(30, 30);
  addCardText(column, "本场MVP", 15, Color::rgb(0xFFFE8F), Weight::Semibold);
  // Without an mvp the side still has its picture and title.
  if (!mvp) return;
  column.add<HostImageView>()
      .image(room.bridge().pictureUrl(mvp["avatar"].text()))
      .size(40, 40)
      .corner(20)
      .border(1, white());
  addCardText(column, mvp["nickName"].text(), 11, white()).lines(1).maxWidth(BarWidth);
  addCardText(column, "贡献 " + mvp["contribute"].text("0"), 11, white()).lines(1);
}

// The result, then its other side: who has done most.
class UserPKEndView final : public PKStageView {
 public:
  UserPKEndView(HostView& area, const PKStageContext& in)
      : m_room(in.room), m_mvp(area.add<HostView>()), m_result(area.add<HostView>()) {
    m_mvp->fill().gone();
    m_result->fill();
  }

  void bindModel(const Value& record) override {
    const Value result = record["resultInfo"];
    m_result->removeAll();
    if (result) addResult(*m_result, m_room, result);
    // A draw stops here: no mvp side is built and no turn is asked for.
    if (PKResult(int(result["result"].num())) == PKResult::Draw) return;
    m_mvp->removeAll();
    addMvp(*m_mvp, m_room, result["mvp"]);
    // Each record asks for a turn of its own, and showRotatingAnimation lets only the first one
    // through. Bound to m_life, the call does not reach a view that has been replaced.
    m_room.page().after(5, m_life, [this] { showRotatingAnimation(); });
  }

 private:
  void showRotatingAnimation() {
    if (std::exchange(m_hasTurned, true)) return;
    m_room.page().animate(*m_mvp).flip(180, 360).seconds(1).start();
    // The sides change places 0.3 seconds into the turn of one second, so the mvp side, hidden
    // until then, comes into view while still moving.
    m_room.page().after(0.3, m_life, [this] {
      m_result->gone();
      m_mvp->gone(false);
    });
  }

  RoomContext& m_room;
  const Ref<HostView> m_mvp, m_result;
  bool m_hasTurned = false;
  Lifetime m_life;
};

}  // namespace

std::shared_ptr<PKStageView> makePKEndView(HostView& area, const PKStageContext& context) {
  return std::make_shared<UserPKEndView>(area, context);
}

}  // namespace kx::room
