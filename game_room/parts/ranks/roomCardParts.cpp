/*
 * Builds three pieces of a room's card: a sideways strip of the people who run the room, a row for
 * its chat group, and the button that follows the room. Each constructor lays out its views once
 * and `show` fills them later, so a piece can be filled again with newer values. The strip keeps
 * its own list of people and reloads its table after a change. The button holds only the owner's
 * id; whether the room is followed lives in the room's store, which the button watches, so a
 * change from elsewhere redraws it too.
 */
#include "game_room/parts/ranks/roomCardParts.h"

#include <algorithm>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/core/widgets/looks.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

// One of them, with what the owner is and the others did last.
class ManagerCell {
 public:
  ManagerCell(HostView& cell, const RoomContext& room) : m_room(room) {
    constexpr double Side = 46;
    cell.width(66);
    m_avatar = addFace(cell, Side).centerX().top(4);
    m_owner = cell.add<HostLabel>().text("房主").font(9, Weight::Medium).color(white()).align(Align::Center);
    // The face runs from 4 to 50, so the badge at 40 to 54 lies across its lower edge and the date
    // at 58 stays clear of both.
    m_owner->size(28, 14).corner(7).background(Gold).centerX().top(Side - 6);
    m_date = cell.add<HostLabel>().font(10).color(Muted).centerX().top(Side + 12);
  }
  void show(const Value& person, bool isOwner) {
    const std::int64_t time = person["time"].whole();
    const std::string date = time ? convertSecondToDate(m_room, time) : "";
    showFace(m_room, *m_avatar, person);
    m_owner->gone(!isOwner);
    // A date like 2025-12-22 becomes "12/22操作". Whatever is not ten characters long, such as the
    // empty text for a person without a time, leaves the label blank.
    m_date->text(date.size() == 10 ? date.substr(5, 2) + '/' + date.substr(8) + "操作" : "");
  }

 private:
  const RoomContext& m_room;
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_owner, m_date;
};

}  // namespace

// ---- Who runs the room

ManagerStrip::ManagerStrip(HostView& column, const RoomContext& room, std::function<void(const UserId&)> tapped) {
  m_strip = column.add<HostTableView>().across().indicator(false).width(Dim::match()).height(76);
  // The rows read `m_people` by index when the table asks for them, so a change of the list needs
  // a reload after it. Whoever stands at 0 gets the owner's badge.
  m_strip->rows<ManagerCell>(
      m_life, [this] { return int(m_people.size()); },
      [this](ManagerCell& cell, int at) { cell.show(m_people[std::size_t(at)], at == 0); }, std::cref(room));
  m_strip->onRowTap(m_life,
                    [this, tapped = std::move(tapped)](int at) { tapped(m_people[std::size_t(at)]["kanuid"].text()); });
}

void ManagerStrip::show(std::vector<Value> people) {
  m_people = std::move(people);
  m_strip->reload();
}

void ManagerStrip::update(const Value& manager, bool added) {
  // The known entry goes first and an added one joins at the end, so nobody stands there twice:
  // adding 3 to 2, 3, 4 gives 2, 4, 3. Removing somebody unknown changes nothing.
  const auto known =
      std::ranges::find_if(m_people, [&](const Value& each) { return sameId(each["kanuid"], manager["kanuid"]); });
  if (known != m_people.end()) m_people.erase(known);
  if (added) m_people.push_back(manager);
  m_strip->reload();
}

// ---- Its group

LinkedGroup::LinkedGroup(HostView& column, const RoomContext& room) : m_room(room) {
  constexpr double Side = 44;
  m_view = column.add<HostLinearLayout>().width(Dim::match()).gap(10).marginBottom(18).gone();
  m_view->add<HostLabel>().text("关联群组").font(15, Weight::Semibold).color(Ink);
  HostView& row = m_view->add<HostView>().width(Dim::match()).height(Side);
  m_picture = addFace(row, Side).left(0).centerY();
  // The right margin of 70 keeps long texts 10 clear of the button, which is 60 wide.
  HostLinearLayout& texts = row.add<HostLinearLayout>().gap(3).left(Side + 10).marginRight(70).centerY();
  m_name = texts.add<HostLabel>().font(14, Weight::Medium).color(Ink);
  m_sign = texts.add<HostLabel>().font(12).color(Muted);
  m_join =
      row.add<HostLabel>().font(13, Weight::Medium).align(Align::Center).size(60, 28).corner(14).right(0).centerY();
}

void LinkedGroup::show(const Value& group) {
  const bool joined = group["flag"].num() == 1;
  const std::string sign = group["sign"].text();
  m_view->gone(group["gid"].text().empty());
  showFace(m_room, *m_picture, group);
  m_name->text(group["name"].text());
  m_sign->text(sign).gone(sign.empty());
  m_join->text(joined ? "已加入" : "加入")
      .color(joined ? Muted : white())
      .background(joined ? Color{244, 244, 246} : Rose);
  // The target is copied into the handler, because `group` is only borrowed for this call and the
  // tap comes later.
  m_join->enabled(!joined).onTap(
      [&room = m_room, target = group["gotoStr"].text()] { room.host().navigator.open(target); });
}

// ---- Following it

RoomFollowButton::RoomFollowButton(HostView& body, RoomContext& room) : m_room(room) {
  const double below = 12 + room.bridge().windowBottomMargin();
  m_button = body.add<HostLabel>().font(16, Weight::Semibold).align(Align::Center).height(46).corner(23);
  m_button->left(30).right(30).bottom(below).onTap([this] { tapped(); });
  showState();
  m_binder.watch([&room] { return room.store().getRoomFavorite(); },
                 [this] {
                   showState();
                   safeClick(m_room.page(), *m_button);  // a hasty second tap would take it back
                 });
}

void RoomFollowButton::show(const std::string& owner, const Value& follows) {
  m_owner = owner;
  // An absent flag leaves the store alone, so what is already known about following is not
  // overwritten with 0.
  if (!follows.isNone()) m_room.store().setRoomFavorite(follows.flag() ? 1 : 0);
  // The owner is not among what the binder watches, so the button must be redrawn here even if the
  // store keeps its value.
  showState();
}

void RoomFollowButton::showState() {
  // Without an owner both are false and the button reads 关注房间. The owner sees 已关注, disabled,
  // whatever the store holds.
  const bool owns = !m_owner.empty() && m_owner == m_room.bridge().getCurrentKanuId();
  const bool follows = !m_owner.empty() && m_room.store().getRoomFavorite() == 1;
  m_button->text(owns ? "已关注" : follows ? "取消关注" : "关注房间").color(owns ? Muted : white());
  m_button->background(owns ? Color{240, 240, 244} : Rose).enabled(!owns);
}

void RoomFollowButton::tapped() {
  // Until the owner is known, it cannot be told whether the room is the user's own, so the tap
  // does nothing.
  if (m_owner.empty()) return;
  if (m_room.store().getRoomFavorite() != 1) return atteionAction(m_room, true);
  askYesOrNo(m_room.page(), "取消关注本房间？", m_life, [&room = m_room] { atteionAction(room, false); });
}

}  // namespace kx::room
