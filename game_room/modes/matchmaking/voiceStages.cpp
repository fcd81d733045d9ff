/*
 * Builds the seats of the voice show for the stage the mode is in: a grid of cards for guests who
 * get to know each other, a chooser above a row of suitors, or two partners with a heart between
 * them. The layout is chosen once, in makeVoiceStage, so another stage needs another call. After
 * that, updates pass through the step to its items, which show their guest and ask the mode what
 * the own user may do.
 */
#include "game_room/modes/matchmaking/voiceStages.h"

#include <array>
#include <string>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/modes/matchmaking/KXRoomSSXLAvatarItem.h"
#include "game_room/modes/matchmaking/KXRoomSSXLBaseStep.h"
#include "game_room/modes/matchmaking/guestLines.h"
#include "game_room/modes/seatTag.h"

namespace kx::room {
namespace {

using namespace Game_Process_SSXL;
using VoiceMode = KXWolfRoomModeSSXLPresenter;

constexpr double SmallHead = 55, LargeHead = 75;
constexpr int MostSuitors = 4;
constexpr Color Plum{83, 41, 64, 0.48}, Pink{255, 75, 118}, Orange{255, 95, 38}, Green{6, 208, 154};

HostView& addCard(HostView& parent, Size size) {
  return parent.add<HostView>().size(size.width, size.height).corner(10).background(Plum);
}

// A corner of half the height rounds the ends at whatever size is given, such as 15 for a height
// of 30. Text and place are left to the caller, who gets the label back.
HostLabel& addButton(HostView& parent, Size size, std::function<void()> action) {
  HostLabel& button = parent.add<HostLabel>().font(12, Weight::Bold).color(white()).align(Align::Center);
  button.size(size.width, size.height).corner(size.height / 2).background(Pink);
  return button.onTap(std::move(action));
}

// The button that carries out what the own user may wish now.
class WishButton {
 public:
  // The tap asks ownWish() again instead of keeping the wish of the last update, so it carries out
  // what holds at that moment, even if the text shown is older. The handler keeps a reference to
  // the mode, which must outlive the button.
  WishButton(HostView& parent, VoiceMode& mode, Size size)
      : m_mode(mode), m_button(addButton(parent, size, [&mode] { (mode.*mode.ownWish().act)(); })) {}
  void update() {
    // Fetched once, so that text and visibility agree. A wish without text hides the button.
    const VoiceMode::Wish wish = m_mode.ownWish();
    m_button->text(wish.text).hidden(wish.text.empty());
  }
  HostLabel& view() const { return *m_button; }

 private:
  const VoiceMode& m_mode;
  const Ref<HostLabel> m_button;
};

// ---- Guests get to know each other

class KXRoomSSXLStepOneItem : public KXRoomSSXLAvatarItem {
 public:
  static constexpr Size Area{172.5, 118};
  KXRoomSSXLStepOneItem(VoiceMode& mode, HostView& card, int number)
      : KXRoomSSXLAvatarItem(mode, card, SmallHead, {}),
        m_lines(card.add<HostLinearLayout>().left(78).top(12).gap(4)),
        m_name(m_lines->add<HostLabel>().font(13, Weight::Medium).color(white()).maxWidth(88)),
        m_fire(*m_lines),
        m_tagRow(m_lines->add<HostLinearLayout>().across().height(16)),
        m_tags(*m_tagRow, Orange, Green) {
    headView().left(12).top(12);
    m_fire.view().gravity({Align::Start});
    m_setTags = m_tagRow->add<HostLabel>().text("设置标签 ›").font(10, Weight::Medium).color(white()).centerY();
    m_setTags->height(16).corner(8).padding({7, 0, 7, 0}).background(Pink).onTap([this] {
      this->mode().chooseTags(guest());
    });
    m_isSetting = m_tagRow->add<HostLabel>().text("设置中...").font(10).color(white(0.7)).centerY();
    m_number = marks().add<HostLabel>().text(std::to_string(number)).font(12, Weight::Bold).align(Align::Center);
    m_number->size(19, 12).corner(6).background(white()).centerX().bottom(0);
    m_crown = marks().add<HostImageView>().image("crown_1").size(22, 22).left(-7).top(-9).rotate(-20);
    card.add<HostView>().placeAt({10, 80, Area.width - 20, 0.5}).background(white(0.1));
    buildRank(card);
    headView().bringToFront();  // its tips lie over the lines
  }

  void updateUI(const Guest& user) override {
    KXRoomSSXLAvatarItem::updateUI(user);
    m_name->text(user.name.empty() ? "虚位以待" : user.name);
    m_fire.show(guest());
    // The own guest is known by his address, so user must be the very object that ownGuest()
    // points to; an equal copy would count as a stranger. A free seat never counts as the own one.
    const bool isOwn = user.isHaveSeatUser() && &user == mode().ownGuest(), sets = guest().isSettingTags && !isOwn;
    m_tags.show(guest());
    // At most one of the two hints shows, and neither once there are tags. Without tags the own
    // guest gets the button, and another guest who is setting his gets the waiting text.
    m_setTags->gone(!isOwn || !user.tags.empty());
    m_isSetting->gone(!sets || !user.tags.empty());
    m_number->color(guestColor(user.sex));
    // This card also serves any other stage that is neither Choose nor Confession, so a crown of 1
    // alone is not enough to show it.
    m_crown->hidden(user.crown != 1 || mode().stage() != Engagement);
    for (std::size_t i = 0; i < m_rank.size(); ++i) {
      // With two contributors, heads 0 and 1 get pictures while 2 and 3 are set to none, so
      // nothing of a former guest stays there. A fifth contributor finds no head.
      const bool known = i < guest().contribute_list.size();
      m_rank[i]->image(known ? room().bridge().pictureUrl(guest().contribute_list[i].avatar) : "");
    }
  }

 private:
  void buildRank(HostView& card) {
    HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(9).left(12).top(84.5);
    for (auto& head : m_rank)
      head = row.add<HostImageView>().size(29, 29).corner(14.5).background(white(0.08)).border(0.5, white(0.2));
    row.onTap([this] {
      // Checked at the tap, because the row of empty heads stays in place for a guest without
      // contributors.
      if (!guest().contribute_list.empty()) mode().openLikeList(guest());
    });
  }

  // The name, the fire value and the tag row are added to these lines while the members are built,
  // so the order of declaration is also their order from top to bottom.
  const Ref<HostLinearLayout> m_lines;
  const Ref<HostLabel> m_name;
  FireValueItem m_fire;
  const Ref<HostLinearLayout> m_tagRow;
  TagPills m_tags;
  Ref<HostLabel> m_setTags, m_isSetting, m_number;
  Ref<HostImageView> m_crown;
  std::array<Ref<HostImageView>, 4> m_rank;
};

using Seats = KXRoomSSXLBaseStep<KXRoomSSXLAvatarItem>;

std::unique_ptr<Seats> makeInteraction(VoiceMode& mode, HostView& area) {
  auto step = std::make_unique<Seats>(mode.pool());
  constexpr Size Item = KXRoomSSXLStepOneItem::Area;
  for (int i = 0; i < KXWolfRoomModeSSXLDataPool::SeatCount; ++i) {
    // Two columns filled row by row, with i / 2 as a whole number: for i = 3 the card lies at left
    // 10 + 182.5 = 192.5 and top 24.5 + 128 = 152.5.
    HostView& card = addCard(area, Item).left(10 + i % 2 * (Item.width + 10)).top(24.5 + i / 2 * (Item.height + 10));
    step->add<KXRoomSSXLStepOneItem>(mode, card, i + 1);
  }
  return step;
}

// ---- One of them chooses

class KXWolfRoomSSXLSeatTopItem : public KXRoomSSXLAvatarItem {
 public:
  KXWolfRoomSSXLSeatTopItem(VoiceMode& mode, HostView& card)
      : KXRoomSSXLAvatarItem(mode, card, LargeHead, {.relation = {-22, 40}, .follow = {-15, -35}}),
        m_lines(card.add<HostLinearLayout>().left(106).centerY().gap(5)),
        m_name(*m_lines, 15, 110),
        m_fire(*m_lines),
        m_tagRow(m_lines->add<HostLinearLayout>().across().height(16)),
        m_tags(*m_tagRow, Orange, Green),
        m_wish(card, mode, {76, 30}) {
    headView().left(18).centerY();
    m_name.view().gravity({Align::Start});
    m_fire.view().gravity({Align::Start});
    m_wish.view().font(12).right(14).centerY();
    // Raised last, after the lines and the wish button, which would otherwise lie over it.
    headView().bringToFront();
  }
  void updateUI(const Guest& user) override {
    KXRoomSSXLAvatarItem::updateUI(user);
    m_name.show(guest());
    m_fire.show(guest());
    m_tags.show(guest());
    // The button sits on the chooser's card but follows the own user's wish, whoever the chooser
    // is.
    m_wish.update();
  }

 private:
  const Ref<HostLinearLayout> m_lines;
  SexNameItem m_name;
  FireValueItem m_fire;
  const Ref<HostLinearLayout> m_tagRow;
  TagPills m_tags;
  WishButton m_wish;
};

class KXWolfRoomSSXLSeatBottomItem : public KXRoomSSXLAvatarItem {
 public:
  static constexpr Size Area{83.5, 130};
  KXWolfRoomSSXLSeatBottomItem(VoiceMode& mode, HostView& place, HostView& card)
      : KXRoomSSXLAvatarItem(mode, card, SmallHead,
                             {.coins = {-10, -20}, .coinSide = 60, .relation = {-22, 40}, .follow = {-20, -50}}),
        m_place(place),
        m_lines(card.add<HostLinearLayout>().centerX().top(88).gap(3)),
        m_name(*m_lines, 12, 76),
        m_fire(*m_lines) {
    headView().centerX().top(16);
    m_accept = addButton(marks(), {54, 25}, [this] { this->mode().accept(guest()); });
    m_accept->text("接受").centerX().bottom(-14);
    m_goodMan = marks().add<HostImageView>().image("marry_good_card").size(15, 18.5).left(-6).top(-5);
    headView().bringToFront();
  }
  void updateUI(const Guest& user) override {
    KXRoomSSXLAvatarItem::updateUI(user);
    // A free place leaves the row, which closes the gap and stays in the middle: four cards take 4
    // × 83.5 + 3 × 7 = 355, as wide as the chooser's card, and two take 174.
    m_place->gone(!user.isHaveSeatUser());
    m_name.show(guest());
    m_fire.show(guest());
    m_accept->hidden(!mode().mayAccept());
    m_goodMan->hidden(!mode().showsRefusal());
  }

 private:
  const Ref<HostView> m_place;  // in the row: its card may come to the front
  const Ref<HostLinearLayout> m_lines;
  SexNameItem m_name;
  FireValueItem m_fire;
  Ref<HostLabel> m_accept;
  Ref<HostImageView> m_goodMan;
};

std::unique_ptr<Seats> makeChoice(VoiceMode& mode, HostView& area) {
  // The step is typed by the item that both kinds derive from, so the chooser and his suitors can
  // share it.
  auto step = std::make_unique<Seats>(mode.pool());
  HostView& top = addCard(area, {355, 104}).centerX().top(8);
  step->add<KXWolfRoomSSXLSeatTopItem>(mode, top);
  HostLinearLayout& row = area.add<HostLinearLayout>().across().gap(7).centerX().top(122);
  for (int i = 0; i < MostSuitors; ++i) {
    HostView& place = row.add<HostView>();
    step->add<KXWolfRoomSSXLSeatBottomItem>(mode, place, addCard(place, KXWolfRoomSSXLSeatBottomItem::Area));
  }
  return step;
}

// ---- Two confess their love

class ConfessionSeat : public KXRoomSSXLAvatarItem {
 public:
  ConfessionSeat(VoiceMode& mode, HostView& column)
      : KXRoomSSXLAvatarItem(mode, column, LargeHead, {.coins = {-10, -30}, .relation = {-10, 50}}),
        m_lines(column.add<HostLinearLayout>().centerX().top(80).gap(2)),
        m_name(*m_lines, 14, 91),
        m_fire(*m_lines) {
    headView().centerX();
    headView().bringToFront();
  }
  void updateUI(const Guest& user) override {
    KXRoomSSXLAvatarItem::updateUI(user);
    m_name.show(guest());
    m_fire.show(guest());
  }

 private:
  const Ref<HostLinearLayout> m_lines;
  SexNameItem m_name;
  FireValueItem m_fire;
};

class ConfessionStep : public Seats {
 public:
  ConfessionStep(VoiceMode& mode, HostView& card) : Seats(mode.pool()), m_wish(card, mode, {126, 55}) {
    // Both pictures let touches through; the glow spans 82.5 to 272.5 and so overlaps both
    // columns.
    card.add<HostImageView>().image("love_glow").size(190, 190).centerX().top(2).alpha(0.5).touchable(false);
    card.add<HostImageView>().image("love_heart").size(46, 46).centerX().top(62).touchable(false);
    for (int i = 0; i < KXWolfRoomModeSSXLDataPool::PairCount; ++i) {
      // The columns lie evenly in the card of 355: the first starts at 49, the second at 215 and
      // ends at 306, again 49 from the edge.
      add<ConfessionSeat>(mode, card.add<HostView>().size(91, 125).left(49 + i * 166).top(45));
    }
    // The button was built before this body ran, so the pictures and seats added since would cover
    // it if it were not raised.
    m_wish.view().font(14, Weight::Bold).centerX().bottom(25).bringToFront();
  }
  void updateUI() override {
    Seats::updateUI();
    // This button belongs to neither partner, so the step itself keeps it up to date.
    m_wish.update();
  }

 private:
  WishButton m_wish;
};

}  // namespace

std::unique_ptr<SeatStage> makeVoiceStage(VoiceMode& mode, HostView& area) {
  // A stage without a case of its own gets the grid.
  switch (mode.stage()) {
    case Choose: return makeChoice(mode, area);
    case Confession: return std::make_unique<ConfessionStep>(mode, addCard(area, {355, 256.5}).centerX().top(8));
    default: return makeInteraction(mode, area);
  }
}

}  // namespace kx::room
