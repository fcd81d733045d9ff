/*
 * Draws the card on which two people may become a couple and opens it for the one who invites. The
 * constructor lays out empty portraits, texts and a gift badge and starts the animation; update()
 * must follow to fill them in for one of the two forms. The view adds no buttons itself: its user
 * puts them into buttons() and passes in what the cross does.
 */
#include "game_room/parts/activities/baby/KXWolfBabyAlertView.h"

#include "foundation/color/palette.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"

namespace kx::room {
namespace {

constexpr double Face = 72, Badge = 56;
constexpr int ShownName = 5;
constexpr Color PaleInk{140, 120, 140};

}  // namespace

KXWolfBabyAlertView::KXWolfBabyAlertView(HostView& body, PopoverContainerView& sheet, RoomContext& room,
                                         const std::function<void()>& crossed)
    : m_room(room) {
  // A tap beside the card must not close it, so the question needs a button, the cross or another
  // way that the caller provides.
  sheet.disableDismissOnTouchOutside();
  sheet.panel()
      .background(Gradient{{{255, 226, 239}, {238, 228, 255}}, Gradient::TopToBottom})
      .padding({16, 6, 16, 24});
  HostLinearLayout& column = addColumn(body);
  addCross(column, crossed);
  m_title = addCardText(column, "", 17, Ink, Weight::Semibold);
  m_line = addCardText(column, "", 12, PaleInk).marginTop(6);

  HostView& pair = column.add<HostView>().width(270).height(118).marginTop(20);
  // The two places take 100 each of the 270, which leaves 70 between them: the badge of 56 fits
  // with 7 free on either side.
  m_left = addPerson(pair.add<HostView>().size(100, 118).left(0));
  m_right = addPerson(pair.add<HostView>().size(100, 118).right(0));
  m_badge = pair.add<HostView>()
                .size(Badge, Badge)
                .corner(Badge / 2)
                .background(white())
                .border(2, Magenta.withAlpha(0.4))
                .centerX()
                .top(22);
  m_gift = m_badge->add<HostImageView>().fit(PictureFit::Fit).size(38, 38).center();
  // The heart is only placed here; it starts to play when the badge's animation has ended.
  m_heart = std::make_unique<KXWolfRoomCpnSVGAView>(room, pair, Size{64, 36}, KXWolfRoomCpnSVGAView::Endless);
  m_heart->playView().centerX().top(-16);
  m_buttons = column.add<HostLinearLayout>().across().gap(12).marginTop(22);
  playGift();
}

KXWolfBabyAlertView::Portrait KXWolfBabyAlertView::addPerson(HostView& place) {
  Portrait person;
  person.avatar = place.add<HostImageView>().size(Face, Face).corner(Face / 2).border(2, white()).centerX().top(6);
  // The face, 72 wide and centred in 100, spans 14 to 86 across and 6 to 78 down. The sign of 18
  // at 68 and 60 thus ends exactly at its lower right corner.
  person.sex = place.add<HostImageView>().size(18, 18).corner(9).left(68).top(60);
  person.name = place.add<HostLabel>().font(13, Weight::Medium).color(Ink).centerX().bottom(6);
  return person;
}

void KXWolfBabyAlertView::Portrait::show(const std::string& picture, bool isWoman, const std::string& called) const {
  avatar->image(picture);
  sex->image(isWoman ? "sex_f" : "sex_m").background(isWoman ? Color{255, 110, 160} : Color{86, 156, 255});
  name->text(called);
}

// The badge waits 0.5 seconds, grows to 1.1 in 0.3 and settles at 1 in 0.2, so the heart starts
// after about one second. Both steps are tied to m_life, as they use members of this view.
void KXWolfBabyAlertView::playGift() {
  m_badge->scale(0);
  HostAnimation grow = m_room.page().animate(*m_badge);
  grow.scale(0, 1.1).after(0.5).seconds(0.3).onEnd(m_life, [this](bool) {
    HostAnimation rest = m_room.page().animate(*m_badge);
    rest.scale(1.1, 1).seconds(0.2).onEnd(m_life, [this](bool) { m_heart->show("couple_heart"); });
    rest.start();
  });
  grow.start();
}

void KXWolfBabyAlertView::update(Form form, const Value& gift, const Person& other) {
  const KXWolfBridge& app = m_room.bridge();
  const OwnUser& self = m_room.store().self;
  // A masked person is shown as a man, whatever the profile says, both in the sign and in the
  // title's wording.
  const bool isWoman = other.isWoman() && !other.isMasked();
  const std::string name = app.substringToIndex(ShownName, other.name);
  const std::string worth = Value(gift["price"].num()).text() + "缇币的" + gift["name"].text();
  // The sender always stands on the left: the own user when inviting, the other one when invited.
  // The own user gets the woman's sign unless the gender is exactly "M".
  const bool isInvited = form == Invited;
  m_title->text(isInvited ? name + "邀请你与" + (isWoman ? "她" : "他") + "成为CP" : "邀请" + name + "成为CP");
  m_line->text(isInvited ? "对方已赠送给你价值" + worth : "并赠送价值" + worth + "吗？");
  m_gift->image(gift["img"].text());
  (isInvited ? m_left : m_right).show(app.pictureUrl(other.avatar), isWoman, name);
  (isInvited ? m_right : m_left)
      .show(app.pictureUrl(self.getUserAvatar()), self.getCurrentUserGender() != "M",
            app.substringToIndex(ShownName, self.getUserName()));
}

void inviteToBeCouple(RoomContext& room, const Value& gift, const Person& user) {
  // The card comes without its usual cross because the view adds one of its own.
  PopoverContainerView& sheet = openCard(room, {.layer = LAYER::WINDOW, .hasCross = false});
  auto& view = fillCard<KXWolfBabyAlertView>(sheet, room, std::function<void()>([&sheet] { sheet.dismiss(); }));
  view.update(KXWolfBabyAlertView::Inviting, gift, user);
  // The button's action shares the sale, which therefore lives on after this function has
  // returned.
  const auto invitation = std::make_shared<Sale>(room.page());
  invitation->offerOn(sheet, [&sheet] { sheet.dismiss(); });
  addCardButton(
      view.buttons(), "确定并邀请",
      [&room, gift, user, invitation] {
        // The tap comes later, so gift and user were captured as copies; the room is only referred
        // to and must outlive the card.
        const PaidGift paid{
            .giftId = gift["id"], .appId = gift["categoryId"], .receiver = user.kanuid, .price = gift["price"].num()};
        invitation->buy(termsOf(room, paid, "KX_WolfBaby"));
      })
      .size(200, 50)
      .corner(25)
      .marginTop(0);
  // Goes into the panel rather than the view's column, and so stands apart from the buttons.
  addCardText(sheet.panel(), "成为CP可一同抚养调皮狼宝", 12, PaleInk).marginTop(12);
}

}  // namespace kx::room
