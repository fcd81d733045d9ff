/*
 * Draws a strip of cards that scrolls sideways: first the user's own room or a card to create one,
 * then the rooms he manages or a card that says there are none. updateView clears the row and
 * builds it anew from the values given. addCard makes the shell with tag and picture; addRoom and
 * addHint put their words below it. Only the profile is kept between updates, for the tap on the
 * create card.
 */
#include "game_hall/pages/person/KXWolfGamePersonMyHomeCell.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/KXHallDefine.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostScrollView.h"

namespace kx::hall {
namespace {

// Stands in for a room without an icon, for a managed room that may not show its own, and on the
// card without rooms.
constexpr std::string_view NoPicture = "avatar_placeholder";

// Its game, and how many are there besides the host.
std::string roomChipText(const Value& room) {
  // A num of 5 reads "4/12"; 0 stays 0, where the subtraction would give -1.
  const std::int64_t count = room["num"].whole();
  return room["gameinfo"]["desc"].text() + "·" + std::to_string(count > 0 ? count - 1 : count) + "/12";
}

}  // namespace

KXWolfGamePersonMyHomeCell::KXWolfGamePersonMyHomeCell(HallContext& hall) : m_hall(hall) {
  width(Dim::match()).height(248.5);
  add<HostLabel>().text("我的房间").font(12, Weight::Bold).color(Ink).left(15).top(0);
  HostScrollView& scroll = add<HostScrollView>().across().indicator(false).left(0).right(0).top(29).height(204.5);
  m_cards = scroll.add<HostLinearLayout>().across().gap(10).padding({15, 0, 15, 0});
}

void KXWolfGamePersonMyHomeCell::updateView(const Value& own, const Value& managed, const Value& profile) {
  constexpr int UnderReview = 3;
  // An absent profile leaves the last one in place, as addCreateCard's tap still needs a name and
  // an avatar.
  if (profile) m_profile = profile;
  m_cards->removeAll();
  if (own.empty())
    addCreateCard();
  else
    addRoom("我的", own, true, own["status"]["type"].num() == UnderReview);
  // A managed room shows its icon only while its flag is set, and its chip doesn't speak of a
  // review.
  for (const Value& room : managed.items()) addRoom("管理", room, room["acitve"].flag(), false);
  if (managed.empty()) addHint(addCard("管理", NoPicture), "暂无管理", "快让你的好友邀请你成为\n房管吧！");
}

// The picture takes 30 to 100 from the top, so what callers add to the returned card starts below
// that, at 108 or 124.
HostView& KXWolfGamePersonMyHomeCell::addCard(std::string_view tag, std::string_view picture) {
  HostView& card =
      m_cards->add<HostView>().size(150, 204.5).corner(15).background(white()).border(0.5, {230, 230, 230});
  HostLabel& label = card.add<HostLabel>().text(tag).font(11, Weight::Bold).color(white()).align(Align::Center);
  label.size(34, 20).corner(7, Corners::Bottom).background({200, 204, 214}).left(12).top(0);
  card.add<HostImageView>().image(picture).size(70, 70).corner(35).background({243, 243, 243}).top(30).centerX();
  return card;
}

void KXWolfGamePersonMyHomeCell::addRoom(std::string_view tag, const Value& room, bool showsIcon, bool isAudited) {
  HostView& card = addCard(tag, showsIcon ? room["icon"].text(NoPicture) : NoPicture);
  card.add<HostLabel>().text(cutText(room["name"].text(), 7)).font(14, Weight::Medium).color(Ink).top(108).centerX();
  // A mode that modeColors doesn't know gets this pair, so the chip has colours in any case.
  const ModeColors colors =
      modeColors(room["gameinfo"]["mode"].whole()).value_or(ModeColors{{255, 98, 172}, {229, 246, 255}});
  HostLabel& chip = card.add<HostLabel>().text(isAudited ? "审核中" : roomChipText(room)).font(10);
  chip.color(isAudited ? Quiet : colors.text).background(isAudited ? white() : colors.ground);
  chip.height(16).corner(8).padding({10, 0, 10, 0}).maxWidth(140).top(132).centerX();
  HostLabel& enter = card.add<HostLabel>().text("进房").font(14, Weight::Bold).color(white()).align(Align::Center);
  enter.size(58, 30).corner(15).background(Blue).bottom(14).centerX();
  // The handler holds its own copy of room, because the reference ends with updateView. The whole
  // card is the target: the label "进房" has no handler.
  card.onTap([this, &card, room] {
    safeClick(m_hall.page(), card);
    m_hall.open(room["gotoStr"].text());
  });
}

void KXWolfGamePersonMyHomeCell::addHint(HostView& card, std::string_view title, std::string_view words) const {
  card.add<HostLabel>().text(title).font(14, Weight::Medium).color(Ink).top(124).centerX();
  card.add<HostLabel>().text(words).font(10).color(Quiet).align(Align::Center).lines(2).top(150).centerX();
}

void KXWolfGamePersonMyHomeCell::addCreateCard() {
  HostView& card = addCard("我的", "hall_home");
  addHint(card, "创建房间", "新猎人买卖");
  // Centred on the picture: 56.5 + 17 / 2 = 65, as is 30 + 70 / 2.
  HostImageView& plus = card.add<HostImageView>().image("add").size(17, 17).top(56.5).centerX();
  card.onTap([this, &card, &plus] {
    safeClick(m_hall.page(), card);
    m_hall.page().animate(plus).rotate(90, 180).seconds(0.5).start();
    openCreateRoom(m_hall, {m_profile["name"].text(), m_profile["avatar"].text()});
  });
}

}  // namespace kx::hall
