/*
 * Shows a card over a mask that blocks the room beneath, asks the user to follow a call, and
 * reports his choice through one callback. The constructor builds the views, starts the countdown
 * and slides the card in. Agreeing, refusing and running out of time take the card away and then
 * answer; the corner icon takes it away without an answer, and the checkbox answers while the card
 * stays. The callback may thus run several times or not at all.
 */
#include "game_room/family/KXWolfFamilyCallToastView.h"

#include <utility>

#include "game_room/RoomContext.h"
#include "game_room/layers/LayerManager.h"
#include "game_room/ranks/boardParts.h"

namespace kx::room {
namespace {

constexpr int Patience = 15;  // seconds
constexpr double Width = 290, Height = 324;

}  // namespace

KXWolfFamilyCallToastView::KXWolfFamilyCallToastView(RoomContext& room, const Value& call,
                                                     std::function<void(CallAnswer)> answered)
    : m_room(room), m_answered(std::move(answered)) {
  m_mask = room.layers().getLayerView(LAYER::MIDDLE_LEVEL).add<HostView>().fill().background(black(0.4)).swallow();
  HostView& card = m_mask->add<HostView>().size(Width, Height).center().corner(16).background(white()).swallow();
  fill(card, call);
  // Must follow fill(), which makes the refuse label that the countdown writes to.
  count(Patience);
  room.page().animate(card).y(Height, 0).start();
}

void KXWolfFamilyCallToastView::fill(HostView& card, const Value& call) {
  addIconButton(card, "close_gray", [this] { close(); }).right(0).top(0);
  HostImageView& cover = addFace(card, 72).centerX().top(28);
  showFace(m_room, cover, call, "cover");

  HostLinearLayout& column =
      card.add<HostLinearLayout>().left(20).right(20).top(112).gap(8).contentGravity({Align::Center, Align::Start});
  const StyledText from = StyledText("来自").add("[" + call["name"].text() + "]", Rose).add("的召唤");
  column.add<HostLabel>().text(from).font(16, Weight::Semibold).color(Ink);
  const std::string what = call["senderName"].text() + "召唤你一起去占领" + call["gotoRoomName"].text();
  column.add<HostLabel>().text(what).font(13).color(Quiet).align(Align::Center).lines(2).lineSpacing(3);

  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(6).centerX().bottom(110);
  m_box = row.add<HostImageView>().image("check_empty").size(18, 18).centerY().onTap([this] { ignore(); });
  row.add<HostLabel>().text("一个小时不再接收邀请").font(12).color(Quiet).centerY();

  HostLabel& agree = card.add<HostLabel>().text("同意").font(16, Weight::Semibold).color(white()).align(Align::Center);
  agree.size(220, 44).corner(22).background(Rose).centerX().bottom(54).onTap([this] { close(CallAnswer::Agree); });
  m_refuse = card.add<HostLabel>().font(14).color(Quiet).align(Align::Center).size(160, 40).centerX().bottom(8);
  m_refuse->onTap([this] { close(CallAnswer::Refuse); });
}

void KXWolfFamilyCallToastView::count(int left) {
  m_refuse->text("拒绝(" + std::to_string(left) + "s)");
  // Each second plans the next, tied to m_life. The label starts at 15; when it has shown 1 for a
  // second the call counts as refused, 15 seconds after opening.
  m_room.page().after(1, m_life, [this, left] { left > 1 ? count(left - 1) : close(CallAnswer::Refuse); });
}

void KXWolfFamilyCallToastView::ignore() {
  m_ignores = !m_ignores;
  m_box->image(m_ignores ? "check" : "check_empty");
  // Two taps report Ignore and then Listen. The countdown runs on, so a Refuse can still follow.
  m_answered(m_ignores ? CallAnswer::Ignore : CallAnswer::Listen);
}

void KXWolfFamilyCallToastView::close(CallAnswer answer) {
  // The card goes first, so isShowing() is already false when the callback runs.
  close();
  m_answered(answer);
}

void KXWolfFamilyCallToastView::close() {
  // Drops the pending second. Otherwise it would write to a label that is gone, or refuse after
  // the user has answered.
  m_life.restart();
  m_mask.reset();
}

}  // namespace kx::room
