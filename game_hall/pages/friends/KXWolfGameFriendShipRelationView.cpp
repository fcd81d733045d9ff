/*
 * Fills a dialog in which the user picks one of three relations and applies for it, either as a
 * first relation or as a change of the present one. The constructor draws the friend and the
 * button and asks for the quotas; quotaCame then adds the choices, without which apply does
 * nothing. A tap on a choice goes through choose to m_chosen, which, with m_willFollow, decides
 * how the button looks and whether apply sends. The answer may come after the dialog has closed,
 * so send hands its callbacks nothing that belongs to this object.
 */
#include "game_hall/pages/friends/KXWolfGameFriendShipRelationView.h"

#include <utility>

#include "foundation/api/sayLate.h"
#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/cards.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostListAdapter.h"

namespace kx::hall {
namespace {

constexpr double ToastTime = 2;

bool isMan(const Value& friend_) { return friend_["sex"].text() == "M"; }

}  // namespace

// The view is made inside the sheet's own panel, so it goes when the sheet goes.
void changeRelation(HallContext& hall, const Value& friend_, std::function<void()> followed) {
  PopoverContainerView& sheet = openCard(hall.page(), isBound(friend_) ? "修改关系" : "创建关系", false);
  HostCell& body = sheet.panel().add<HostCell>("").width(Dim::match());
  body.make<KXWolfGameFriendShipRelationView>(sheet, hall, friend_, std::move(followed));
}

// A missing or negative relation becomes 0, which isNew takes for none. The row for following
// appears just for a new relation with a friend not yet followed; in the other cases m_willFollow
// stays true and never holds up apply.
KXWolfGameFriendShipRelationView::KXWolfGameFriendShipRelationView(HostView& body, PopoverContainerView& sheet,
                                                                   HallContext& hall, const Value& friend_,
                                                                   std::function<void()> followed)
    : m_hall(hall),
      m_sheet(sheet),
      m_friend(friend_),
      m_followed(std::move(followed)),
      m_relation(int(std::max<std::int64_t>(friend_["relation"].whole(), 0))),
      m_isFollowed(friend_["follow"].num() == 1) {
  HostLinearLayout& column = body.add<HostLinearLayout>().width(Dim::match()).contentGravity({.x = Align::Center});
  addFriend(column);
  m_row = column.add<HostLinearLayout>().across().gap(8).left(15).right(15).height(132).marginTop(14);
  if (isNew() && !m_isFollowed) addFollowing(column);
  m_button = column.add<HostLabel>().text("发出申请").font(16, Weight::Medium).align(Align::Center);
  m_button->size(240, 46).corner(23).marginTop(18).marginBottom(24).onTap([this] { apply(); });
  // Nothing is chosen yet, so this first call gives the button its pale look.
  changeButton();
  hall.api().call(op::requestRelationnumber, {}, m_life, [this](const ApiReply& reply) { quotaCame(reply); });
}

void KXWolfGameFriendShipRelationView::addFriend(HostView& column) const {
  HostImageView& face = column.add<HostImageView>().size(60, 60).corner(30).marginTop(6);
  face.image(m_hall.app().pictureUrl(m_friend["avatar"].text()));
  const std::string name = m_hall.app().substringToIndex(FriendNameLength, m_friend["name"].text());
  column.add<HostLabel>().text(name).font(15, Weight::Medium).color(Ink).marginTop(6);
  column.add<HostView>().height(0.5).left(20).right(20).marginTop(12).background(Hairline);
}

void KXWolfGameFriendShipRelationView::addFollowing(HostView& column) {
  const bool isHe = isMan(m_friend) || m_friend["maskState"].num() == 1;
  HostLinearLayout& row = column.add<HostLinearLayout>().across().gap(6).height(24).marginTop(14);
  HostImageView& mark = row.add<HostImageView>().image("check_round").size(20, 20).centerY();
  row.add<HostLabel>().text(isHe ? "建立关系并关注他" : "建立关系并关注她").font(13).color(Quiet).centerY();
  row.onTap([this, &mark] {
    m_willFollow = !m_willFollow;
    mark.image(m_willFollow ? "check_round" : "check_empty");
    changeButton();
  });
}

// ---- The relations, each with the friends whom the user has so

void KXWolfGameFriendShipRelationView::quotaCame(const ApiReply& reply) {
  const Value quotas = reply.data["list"];
  // The quotas carry no relation of their own here: the first row is taken for relation 1, and so
  // on. With another count, as after a failed answer without data, no choice is added.
  if (quotas.size() != int(m_choices.size())) return;
  for (int relation = 1; relation <= int(m_choices.size()); ++relation) addChoice(relation, quotas[relation - 1]);
  // choose draws the border of all three cells, so it has to wait until the loop has made them.
  // For a new relation nothing is chosen beforehand.
  if (m_relation >= 1 && m_relation <= int(m_choices.size())) choose(m_relation);
}

void KXWolfGameFriendShipRelationView::addChoice(int relation, const Value& quota) {
  constexpr double Face = 22, Step = 10;
  const Relation& look = Relations[std::size_t(relation - 1)];
  Choice& choice = m_choices[std::size_t(relation - 1)];
  choice.limit = quota["limit"].whole(look.limit);
  // A quota without a number counts as used up: it falls back to the relation's own limit. If the
  // limit is missing as well, both are equal and the tap below refuses the choice.
  choice.number = quota["number"].whole(look.limit);
  HostView& cell = m_row->add<HostView>().weight(1).height(Dim::match()).corner(12).background(Color{246, 247, 250});
  cell.add<HostImageView>().image(look.icon).size(40, 40).centerX().top(10);
  cell.add<HostLabel>().text(look.name).font(14, Weight::Medium).color(Ink).centerX().top(52);
  // At least one face is drawn, so an empty list shows the placeholder. The faces overlap, each 10
  // further left than the one before: three take 22 + 10 * 2 = 42 in width.
  const int heads = std::max(quota["avatar"].size(), 1);
  HostView& faces = cell.add<HostView>().size(Face + Step * (heads - 1), Face).centerX().top(76);
  for (int at = 0; at < heads; ++at) {
    const std::string id = quota["avatar"][at].text();
    HostImageView& face = faces.add<HostImageView>().size(Face, Face).corner(Face / 2).border(1, white());
    face.right(Step * at).image(id.empty() ? "avatar_placeholder" : m_hall.app().pictureUrl(id));
  }
  const std::string left = "剩余：" + std::to_string(choice.number) + '/' + std::to_string(choice.limit);
  cell.add<HostLabel>().text(left).font(11).color(Quiet).centerX().bottom(9);
  choice.cell = cell.onTap([this, relation] {
    const Choice& tapped = m_choices[std::size_t(relation - 1)];
    // The order matters: the present relation is named as such even when its places are full. A
    // bound friend starts with it chosen, but after picking another the user can't tap back to it.
    if (relation == m_chosen) return;
    if (relation == m_relation) return sayAlready();
    // With a limit of 3 and 3 friends the choice is refused, with 2 friends it is taken.
    if (tapped.limit <= tapped.number) return m_hall.toast("该关系名额已经满啦", ToastTime);
    choose(relation);
  });
}

void KXWolfGameFriendShipRelationView::choose(int relation) {
  m_chosen = relation;
  for (int each = 1; each <= int(m_choices.size()); ++each)
    m_choices[std::size_t(each - 1)].cell->border(each == relation ? 1.5 : 0, Blue);
  changeButton();
}

void KXWolfGameFriendShipRelationView::sayAlready() const {
  m_hall.toast("您和对方已经是" + std::string(relationName(m_relation)) + "啦", ToastTime);
}

// ---- The application

void KXWolfGameFriendShipRelationView::changeButton() const {
  // This changes the look alone. The button can be tapped while pale, and apply then says what is
  // still missing.
  const bool looksReady = m_chosen != 0 && m_willFollow;
  m_button->color(looksReady ? white() : Color{200, 202, 208}).background(looksReady ? Blue : Color{246, 247, 250});
}

void KXWolfGameFriendShipRelationView::apply() {
  // Before the quotas have come there are no cells, and a tap on the button is passed over without
  // a word.
  if (!m_choices[0].cell) return;
  if (m_chosen == 0) return m_hall.toast("未选择要创建的关系哦", ToastTime);
  if (!m_willFollow) return m_hall.toast("需要先关注才能和密友创建关系哦", ToastTime);
  // The present relation is chosen from the start when the friend is bound, so a tap without
  // another choice ends here.
  if (m_chosen == m_relation) return sayAlready();
  const std::string id = m_friend["kanuid"].text(), chosen = std::to_string(m_chosen);
  if (isNew()) {
    // By now m_willFollow is true, so follow is 1 exactly when the user doesn't follow the friend
    // yet.
    send(op::applySetRelation, Value::map({{"remoteid", id}, {"relation", chosen}, {"follow", m_isFollowed ? 0 : 1}}));
  } else {
    // For a change, relation is the one that binds them now and up_relation the one asked for.
    send(op::applyChangeRelation,
         Value::map({{"remoteid", id}, {"relation", std::to_string(m_relation)}, {"up_relation", chosen}}));
  }
  // This comes last, since send still reads the fields of this object, which lies in the sheet.
  m_sheet.dismiss();
}

// The dialog has gone by then.
void KXWolfGameFriendShipRelationView::send(const Operation& operation, const Value& fields) const {
  const bool isHe = isMan(m_friend) || (isNew() && m_isFollowed && m_friend["maskState"].num() == 1);
  const std::string done =
      std::string(isNew() ? "发出" : "修改") + "关系申请成功，快去告诉" + (isHe ? "他" : "她") + "吧";
  // followed is kept just for an application that also makes the user follow; otherwise it is
  // empty and the test in the callback skips it.
  const auto followed = isNew() && !m_isFollowed ? m_followed : nullptr;
  // Everything is captured by copy except the hall, which belongs to the page, not to the dialog.
  // Capturing this would leave a dangling pointer once the sheet is dismissed.
  const auto told = [&hall = m_hall, done, followed](const ApiReply& reply) {
    if (reply.ok && followed) followed();
    // A failure without a message stays silent.
    if (reply.ok || !reply.message.empty()) hall.toast(reply.ok ? done : reply.message, ToastTime);
  };
  const Host& host = m_hall.host();
  // Neither life passed here is m_life: that one ends with the dialog, and the answer would be
  // lost.
  m_hall.api().call(operation, fields, host.life(), sayLate(host, m_hall.life(), done), m_hall.life(), told);
}

}  // namespace kx::hall
