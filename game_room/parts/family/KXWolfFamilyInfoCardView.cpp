/*
 * Shows the clan that holds the room's seat and, below it, what the user's own clan can do about
 * it. The frame is built once; each reply empties its three parts and fills them again, so the two
 * halves are chosen independently. A new holder in the store starts a new request. Taps on
 * members, calling and joining go out through the actions that the owner of the card supplied.
 */
#include "game_room/parts/family/KXWolfFamilyInfoCardView.h"

#include <algorithm>
#include <string>

#include "foundation/color/palette.h"
#include "foundation/logs/reportCheckError.h"
#include "foundation/widgets/KXWolfFamilyBadgeTagView.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/boardParts.h"

namespace kx::room {
namespace {

constexpr double SeatSide = 104, IconSide = 84, MemberSide = 28, BelowHeight = 140;
constexpr int LeastLevel = 2, LeastMembers = 5, ShownMembers = 3;

}  // namespace

// A free seat takes 5 members: with 2 there, 3 are missing. A held one takes one more than the
// holder has: against 8, a clan of 6 lacks 9 - 6 = 3. A clan of 12 would get a negative number, so
// the result is at least 1.
std::int64_t missingMembers(const Value& first, const Value& own) {
  const std::int64_t there = first["num"].whole();
  return std::max<std::int64_t>((there > 0 ? there + 1 : LeastMembers) - own["num"].whole(), 1);
}

KXWolfFamilyInfoCardView::KXWolfFamilyInfoCardView(HostView& body, PopoverContainerView&, RoomContext& room,
                                                   const FamilyCardActions& actions)
    : m_room(room), m_actions(actions) {
  body.background(Gradient{{{74, 52, 150}, {34, 28, 88}}, Gradient::TopToBottom});
  addIconButton(body, "help", actions.help).right(4).top(4);
  HostView& frame = body.add<HostView>().size(SeatSide, SeatSide).centerX().top(34).corner(SeatSide / 2);
  frame.background(white(0.12)).border(3, Gold);
  m_icon = frame.add<HostView>().size(IconSide, IconSide).corner(IconSide / 2).background({122, 70, 230}).center();
  // Fills the frame until the first reply, and stays if that fails.
  m_icon->add<HostImageView>().image("wolf_white").size(50, 50).center();
  m_seat = body.add<HostLinearLayout>().left(0).right(0).top(34 + SeatSide + 9).gap(9);
  m_seat->contentGravity({Align::Center, Align::Start});
  m_below = body.add<HostView>().left(15).right(15).height(BelowHeight).bottom(14);
  m_binder.watch([&room] { return room.store().getWolfFamilyInfo()["wolfFamilyId"].text(); }, [this] { load(); });
  load();
}

void KXWolfFamilyInfoCardView::load() {
  // Ends the wait for an earlier request. Otherwise a slow reply about the former holder could
  // overwrite the card of the new one.
  m_asking.restart();
  const std::string clan = m_room.store().getWolfFamilyInfo()["wolfFamilyId"].text();
  m_room.api().call(op::getOccupyFamilyInfo, {{"family_id", clan}}, m_asking, [this](const ApiReply& reply) {
    checkColors(m_room.page(), m_room.trace(), reply.data);
    // A failed reply leaves the card as it was instead of emptying it.
    if (reply.ok) refreshFamilyInfo(reply.data["first_family"], reply.data["self_family"]);
  });
}

void KXWolfFamilyInfoCardView::refreshFamilyInfo(const Value& first, const Value& own) {
  const double holder = first["id"].num(), mine = own["id"].num();
  // The methods below only add views, so the old ones have to go first, or each reply would stack
  // another set on top.
  for (const Ref<HostView>& part : {m_icon, Ref<HostView>(*m_seat), m_below}) part->removeAll();
  if (holder > 0) {
    showHolder(first);
  } else {
    showFree();
  }
  // This has to come before the comparison with the holder: on a free seat both ids are 0, and a
  // user without a clan would be told that his clan holds it.
  if (mine == 0) return showJoin();
  if (mine == holder) return showOwn(own, StyledText("你的狼族已经占领狼座"), true);
  // A clan below level 2 gets the reason and no call button, as more people would not help it yet.
  if (own["level"].num() < LeastLevel) return showOwn(own, StyledText("狼族等级需≥2才能占领狼座,送礼可升等级"), false);
  const std::string missing = std::to_string(missingMembers(first, own));
  showOwn(own, StyledText("还需").add(missing, Gold).add("人即可占领此房间"), true);
}

// ---- The seat

void KXWolfFamilyInfoCardView::showFree() {
  m_icon->add<HostImageView>().image("wolf_white").size(50, 50).center();
  m_seat->add<HostLabel>().text("等你来占领").font(16, Weight::Semibold).color(white(0.9));
  m_seat->add<HostView>().size(60, 2).corner(1).background(Gold);
}

void KXWolfFamilyInfoCardView::showHolder(const Value& clan) {
  m_icon->add<HostImageView>().image(clan["icon"].text()).fill().corner(IconSide / 2);
  m_seat->add<HostLabel>().text(clan["name"].text()).font(17, Weight::Semibold).color(white()).maxWidth(240);
  m_seat->add<KXWolfFamilyBadgeTagView>().update(clan["badge"]);

  HostLinearLayout& members =
      m_seat->add<HostLinearLayout>().gap(5).marginTop(4).contentGravity({Align::Center, Align::Start});
  // The clan is copied, since the tap comes long after the reply has been dropped. The row itself
  // can be held by reference because the handler belongs to it.
  members.onTap([this, &members, clan] {
    safeClick(m_room.page(), members);
    m_actions.members(clan);
  });
  const int count = std::min(clan["list"].size(), ShownMembers);
  // Faces of 28 overlap at steps of 20, so three need 28 + 2 * 20 = 68. Without members the width
  // is 0 and the loop below does not run.
  HostView& faces = members.add<HostView>().size(count ? MemberSide + (count - 1) * 20 : 0, MemberSide);
  for (int i = count; i-- > 0;) {  // the first one on top
    HostImageView& face = addFace(faces, MemberSide).border(1.5, white()).left(i * 20).top(0);
    showFace(m_room, face, clan["list"][i]);
  }
  members.add<HostLabel>().text("- " + clan["num"].text("0") + "人 -").font(12).color(white(0.7));
}

// ---- The own clan

HostView& KXWolfFamilyInfoCardView::addButton(HostView& to, std::string_view text, std::function<void()> tapped) const {
  HostLabel& button = to.add<HostLabel>().text(text).font(15, Weight::Semibold).color(white()).align(Align::Center);
  button.size(76, 34).corner(17).background(Gradient{{{255, 96, 150}, Magenta}}).right(12).centerY();
  return button.onTap([&page = m_room.page(), &button, tapped = std::move(tapped)] {
    safeClick(page, button);
    tapped();
  });
}

void KXWolfFamilyInfoCardView::showOwn(const Value& clan, const StyledText& tip, bool calls) {
  constexpr double Side = 50;
  m_below->add<HostLabel>().text("我的狼族").font(15, Weight::Semibold).color(white()).left(2).top(8);
  HostView& panel = m_below->add<HostView>().left(0).right(0).top(38).bottom(8).corner(12).background(white(0.1));
  panel.add<HostImageView>().image(clan["icon"].text()).size(Side, Side).corner(Side / 2).left(14).centerY();
  // With a button the texts keep 98 free at the right: its width of 76, its distance of 12 from
  // the edge and 10 between them.
  HostLinearLayout& texts = panel.add<HostLinearLayout>().gap(5).left(Side + 26).marginRight(calls ? 98 : 14).centerY();
  texts.add<HostLabel>().text(clan["name"].text()).font(15, Weight::Medium).color(white());
  texts.add<HostLabel>().text(tip).font(12).color(white(0.7)).lines(2);
  if (!calls) return;
  // The clan passed on is the user's own, not the holder's, and is copied for the later tap.
  addButton(panel, "叫人", [this, clan] {
    m_room.api().DDStatistic("langzu0030");
    m_actions.call(clan);
  });
}

void KXWolfFamilyInfoCardView::showJoin() {
  HostLinearLayout& title = m_below->add<HostLinearLayout>().across().gap(10).centerX().top(22);
  title.add<HostView>().size(24, 0.5).background(white(0.5)).centerY();
  title.add<HostLabel>().text("快加入狼族一起占领吧").font(15, Weight::Medium).color(white());
  title.add<HostView>().size(24, 0.5).background(white(0.5)).centerY();
  // The place and width given by addButton suit a narrow button in a panel. Here they are
  // replaced, so that a wide one stands centred at the bottom.
  addButton(*m_below, "加入狼族", m_actions.join).width(220).gravity({Align::Center, Align::End}).margin({0, 0, 0, 28});
}

}  // namespace kx::room
