/*
 * Draws the target's seat: his name, the ring that pulses behind his head and the pill that stands
 * for his choice. What the pill offers is not stored. pill() derives it from the heart stage and
 * the viewer's role, showPill() paints the result, and tapPill() and tapChosen() derive it again
 * at the tap, so they follow the present stage even if the seat was painted earlier.
 */
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeatCenter.h"

#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr int TargetNameLength = 3;

// The presenter's Target point rests on these sizes: 130 + 115 / 2 = 187.5 across and 30 + 90 / 2
// = 75 down. Whoever changes the seat's width or the ring has to move that point too.
const KXWolfRoomModeFLWRSeat::Form Center{
    {115, 230},
    90,
    {14, 67, 15, 15},
    {69, 9},
    24,
    {.width = 88,
     .height = 88,
     .corner = 44,
     .emoji = Point{52, 52},
     .badge = Point{9, 6},
     .pinned = HeadLook::Pinned{.side = 35, .top = {26.5, -16}, .down = {64, 34.5}, .takesAllKinds = true}}};

constexpr KeyFrame wave[] = {{0, 0.7, 0.8}, {1000, 1.25, 0}};

}  // namespace

KXWolfRoomModeFLWRSeatCenter::KXWolfRoomModeFLWRSeatCenter(KXWolfRoomModeFLWRPresenter& mode, HostView& seat)
    : KXWolfRoomModeFLWRSeat(mode, seat, Center),
      m_beat(room().page(), ground(), {130, 130}, SeatAnimation::WhileShown) {
  HostView& beat = m_beat.contentView().center().touchable(false);
  // The content is sent to the back so that the ring does not cover the head. Its corner of 65 is
  // half of the 130 given to m_beat, which makes the border a circle.
  beat.sendToBack();
  m_beat.add(beat.add<HostView>().fill().corner(65).border(3, {255, 82, 185}), wave);

  HostLinearLayout& names = seat.add<HostLinearLayout>().across().height(14).centerX().top(98).touchable(false);
  m_name = names.add<HostLabel>().font(11, Weight::Bold).centerY();
  m_sex = names.add<HostImageView>().size(12, 12).centerY().marginLeft(2);

  HostLinearLayout& pill =
      seat.add<HostLinearLayout>().across().height(30).corner(15).padding({10, 0, 0, 0}).centerX().top(120);
  pill.background(Gradient{{{255, 105, 180}, {214, 66, 220}}, Gradient::LeftToRight});
  m_chosen = pill.add<HostImageView>().size(19, 19).corner(9.5).centerY().marginRight(4);
  m_pillText = pill.add<HostLabel>().font(12, Weight::Bold).color(white()).centerY();
  // The picture has a tap of its own inside the pill: it opens the card of the chosen one, while
  // the pill around it publishes, selects or explains.
  m_chosen->onTap([this] { tapChosen(); });
  pill.onTap([this, &pill] {
    safeClick(room().page(), pill);
    tapPill();
  });
  m_pill = pill;
}

void KXWolfRoomModeFLWRSeatCenter::updateUI(const KXModeFLWRGameGuestMode& guest) {
  KXWolfRoomModeFLWRSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  m_name->text(seated ? room().bridge().substringToIndex(TargetNameLength, guest.name) : "虚位以待");
  m_name->color(seated ? Color{255, 232, 213} : white(0.5));
  // The sex is left out with OpenMask and when it is empty; otherwise everything but "F" shows the
  // male sign.
  m_sex->image(guest.sex == "F" ? "sex_f" : "sex_m").gone(!seated || guest.maskState == OpenMask || guest.sex.empty());
  // The ring pulses from the choice until its announcement. No role is asked, so every viewer sees
  // that a choice was made, but not whom it fell on.
  m_beat.show(mode().pool().heartStage() == HeartUnAnnounce);
  showPill();
}

// The target sees his own choice at once, the host until he makes it known, all others from then on.
KXWolfRoomModeFLWRSeatCenter::Pill KXWolfRoomModeFLWRSeatCenter::pill() const {
  const int stage = mode().pool().heartStage();
  if (!guest().isHaveSeatUser()) return Pill::None;
  // The order of these tests matters, as the target is settled before the host. At HeartUnAnnounce
  // the target gets Chosen, a host without a seat Publish and the others None; at HeartAnnounce it
  // is Chosen, None and Chosen.
  if (mode().isTarget()) return stage == HeartInit ? Pill::Select : Pill::Chosen;
  // A host who sits among the guests has an ownGuest and falls through to the last line, so he
  // learns the choice no sooner than they do.
  if (mode().isHost() && !mode().ownGuest()) {
    return stage == HeartAnnounce ? Pill::None : stage == HeartUnAnnounce ? Pill::Publish : Pill::Waits;
  }
  return stage == HeartAnnounce ? Pill::Chosen : Pill::None;
}

void KXWolfRoomModeFLWRSeatCenter::showPill() {
  // Indexed by Pill, so the order has to follow the enum. Waits and Publish share their words, and
  // Waits is dimmed to 0.6.
  static constexpr std::string_view words[] = {"", "公布心动", "公布心动", "选择心动", "心动对象"};
  const Pill shown = pill();
  m_pill->hidden(shown == Pill::None).alpha(shown == Pill::Waits ? 0.6 : 1);
  // Select goes without the picture, so the pill is 18 narrower and its words get a margin of 5
  // instead.
  m_pill->width(shown == Pill::Select ? 78 : 96);
  m_pillText->text(words[std::size_t(shown)]).marginLeft(shown == Pill::Select ? 5 : 0);
  const KXModeFLWRGameGuestMode* chosen = mode().pool().chosen();
  // The white heart fills the place both when nobody is chosen and when the chosen one has no
  // avatar.
  const bool hasFace = chosen && !chosen->avatar.empty();
  m_chosen->gone(shown == Pill::Select).image(hasFace ? room().bridge().pictureUrl(chosen->avatar) : "heart_white");
}

void KXWolfRoomModeFLWRSeatCenter::tapPill() {
  switch (pill()) {
    case Pill::Waits: return room().toast("游戏对象选择了心动后，才能公布给所有人看哦", 1);
    case Pill::Publish: return mode().announceHeart();
    case Pill::Select: return mode().selectHeart();
    case Pill::Chosen:
      // Other viewers reach Chosen too once the choice is announced; for them this tap does
      // nothing.
      if (mode().isTarget()) room().toast("心动嘉宾选择后，不能再修改哦", 1);
      return;
    case Pill::None: return;
  }
}

void KXWolfRoomModeFLWRSeatCenter::tapChosen() {
  // A waiting host gets the pill's hint from the picture too, not a card.
  if (pill() == Pill::Waits) return tapPill();
  if (const KXModeFLWRGameGuestMode* chosen = mode().pool().chosen()) mode().openCard(*chosen);
}

}  // namespace kx::room
