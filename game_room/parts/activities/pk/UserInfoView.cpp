/*
 * Builds and fills the corner of one player: picture, name, streak, score and the two props that
 * may be at work. The constructor makes all views once, with streak, bonus, mvp and smoke hidden,
 * and loadData fills them anew from each record. Both sides use the same measures, which place
 * turns round for the lower player. Prop countdowns belong to the panel, so their callbacks hold
 * the views they change and not this object.
 */
#include "game_room/parts/activities/pk/UserInfoView.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/CardEvents.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr double RowHeight = 15, ValueEdge = 71;

// How long a prop still works, by the server's own clock; below 0: no more.
int secondsOf(const Value& prop) { return prop["endTime"] ? int(prop["endTime"].num() - prop["curTime"].num()) : -1; }

}  // namespace

UserInfoView::UserInfoView(HostView& area, Side side, const PKStageContext& in)
    : m_room(in.room), m_countdowns(in.countdowns), m_side(side), m_view(area.add<HostView>()) {
  m_view->width(Dim::match()).height(81);
  if (side == Ours) {
    m_view->top(20);
  } else {
    m_view->bottom(0);
  }
  addHead();
  addRow(*m_view, 38, "总分", m_score);
  m_mvp = m_view->add<HostImageView>().size(RowHeight, RowHeight).corner(RowHeight / 2).gone();
  place(*m_mvp, ValueEdge, 38);
  addBlood();
  // From 37 down to 71 it covers both rows, which start at 38 and 55 and are 15 high.
  m_smoke = m_view->add<HostSvgaPlayer>(m_room.page()).size(86, 34).gone();
  place(*m_smoke, 2, 37);
}

// Measures from the upper left for Ours and from the lower right for Theirs. The avatar at 4, 4
// stands in one corner or the other, and for Theirs a larger `down` means higher up.
void UserInfoView::place(HostView& view, double across, double down) const {
  if (m_side == Ours) {
    view.left(across).top(down);
  } else {
    view.right(across).bottom(down);
  }
}

void UserInfoView::addHead() {
  HostView& head = m_view->add<HostView>().width(Dim::match()).height(34);
  place(head, 0, 0);
  m_avatar = head.add<HostImageView>().size(30, 30).corner(15).border(1, white());
  place(*m_avatar, 4, 4);
  m_avatar->onTap([this] {
    // Until loadData has brought an id, a tap does nothing.
    if (!m_kanuid.empty()) m_room.events().post(ShowProfilePanel{.kanuid = m_kanuid, .showsRole = false});
  });
  HostLinearLayout& texts = head.add<HostLinearLayout>().gap(1);
  place(texts, 38, 4);
  texts.contentGravity({m_side == Ours ? Align::Start : Align::End, Align::Start});
  m_name = texts.add<HostLabel>().font(10, Weight::Medium).color(white()).maxWidth(44);
  m_streak = texts.add<HostLabel>().font(10).color(Color::rgb(0xA25C2C)).background(Color::rgb(0xFFE671));
  m_streak->height(13).corner(6.5).padding({4, 0, 4, 0}).gone();
}

HostLinearLayout& UserInfoView::addRow(HostView& to, double down, std::string_view title, Ref<HostLabel>& value) {
  const double size = m_room.host().system.isIos() ? 10 : 8;
  HostLinearLayout& row = to.add<HostLinearLayout>().across().gap(3).height(RowHeight);
  row.contentGravity({Align::Unset, Align::Center});
  place(row, 6, down);
  value = row.add<HostLabel>().font(size, Weight::Bold).color(white());
  const Ref<HostLabel> caption = makeRef<HostLabel>();
  caption->text(title).font(size).color(white(0.8));
  // The value is in the row already, so Ours needs index 0 to get the caption ahead of it.
  row.insert(caption, m_side == Ours ? 0 : -1);
  return row;
}

// More points for a while; the ring says how long.
void UserInfoView::addBlood() {
  m_bonus = m_view->add<HostView>().width(Dim::match()).height(RowHeight).gone();
  place(*m_bonus, 0, 55);
  addRow(*m_bonus, 0, "加成", m_addition);
  const Color ground = Color::rgb(m_side == Ours ? 0x0028C0 : 0x960000);
  HostView& blood = m_bonus->add<HostView>().size(15, 15).corner(7.5).background(ground);
  place(blood, ValueEdge, 0);
  m_blood = blood.add<KXWolfRoomCircleProgressView>(16, Color::rgb(0xFFD738), 270).center();
  // In the colour of the ground, it covers the middle of the progress view and leaves a rim of (15
  // - 11) / 2 = 2.
  blood.add<HostView>().size(11, 11).corner(5.5).background(ground).center();
  blood.add<HostImageView>().image("pk_blood").size(9, 9).center();
}

void UserInfoView::loadData(const Value& player) {
  if (!player) return;
  m_kanuid = player["kanuid"].text();
  m_avatar->image(m_room.bridge().pictureUrl(player["avatar"].text()));
  m_name->text(player["nickName"].text());
  const double wins = player["winNum"].num(), score = player["score"].num();
  m_streak->text(Value(wins).text() + "连胜").gone(wins == 0);
  m_addition->text("x" + Value(player["addition"].num()).text() + "%");
  m_mvp->image(m_room.bridge().pictureUrl(player["mvpAvatar"].text())).gone(score == 0);
  m_score->text(player["score"].text("0"));
  for (const Value& prop : player["propList"].items()) {
    if (prop["type"].text() == "1") useBlood(prop);
    if (prop["type"].text() == "2") useSmoke(prop);
  }
}

// What it touches outlives this view: a countdown goes on when another stage has come.
void UserInfoView::useBlood(const Value& prop) {
  const int seconds = secondsOf(prop);
  // The whole span of the prop, begun at 100 and ending at 160, is 60; with 15 seconds left the
  // ring stands at 15 / 60 = 0.25.
  const double all = prop["endTime"].num() - prop["beginTime"].num();
  if (seconds < 0) return;
  m_bonus->gone(false);
  // The name ends in the side, blood1 or blood2, so both players' countdowns can run at once and a
  // newer record replaces only its own.
  m_countdowns.run(
      countdown("blood"), seconds, [ring = m_blood, all](int left) { ring->setProgress(all > 0 ? left / all : 0); },
      [bonus = m_bonus] { bonus->gone(); });
}

// It hides the score from everybody but the one whose it is.
void UserInfoView::useSmoke(const Value& prop) {
  const int seconds = secondsOf(prop);
  if (seconds >= 0) {
    // Every record with a smoke comes through here; one that plays already is not started again.
    if (!m_smoke->playing()) m_smoke->gone(false).play("pk_smoke");
    m_countdowns.run(
        countdown("smoke"), seconds, [](int) {},
        [smoke = m_smoke] {
          smoke->stop();
          // The owner's smoke may have been made faint below, and the next one has to start
          // opaque.
          smoke->gone().alpha(1);
        });
  }
  // This one does use the object, so it is bound to m_life, unlike the countdown above.
  m_room.page().after(0.3, m_life, [this] {
    if (m_kanuid == m_room.bridge().getCurrentKanuId() && m_smoke->playing()) m_smoke->alpha(0.3);
  });
}

}  // namespace kx::room
