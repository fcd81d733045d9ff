/*
 * Draws a guest's seat in the dating mode and passes taps on it to the presenter. The constructor
 * builds the marks once; updateUI afterwards only changes their text, colour and visibility from
 * the guest's data, the pool and the viewer's role. The host gets buttons to pair and to court,
 * the target a gift button. Their handlers set no state of the seat themselves and ask for guest()
 * at the tap, so a new state shows at the next updateUI.
 */
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeatAround.h"

#include <string>

#include "foundation/color/palette.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"
#include "game_room/modes/dating/seatEffects.h"
#include "game_room/modes/seatTag.h"
#include "platform/Host.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr Color PairOrange{255, 161, 62}, Purple{142, 84, 233}, FirstGold{251, 227, 91};
constexpr double ButtonTop = 44, MarkHeight = 20;

// The ring of 62 leaves a rim of 1 around the head of 60. The presenter's lineTo counts on this
// form: it takes 35 and 31, half the seat's width and half the ring, for the middle of the head,
// so both have to change together.
const KXWolfRoomModeFLWRSeat::Form Around{
    {70, 100},
    62,
    {5, 33, 13, 13},
    {48, 9},
    11,
    {.width = 60,
     .height = 60,
     .corner = 30,
     .emoji = Point{30, 30},
     .badge = Point{-5, -8},
     .pinned = HeadLook::Pinned{.side = 35, .top = {12.5, -21}, .down = {51.5, 34.5}, .takesAllKinds = true}}};

HostLabel& addMarkButton(HostView& marks, std::string_view text, Color color) {
  HostLabel& button = marks.add<HostLabel>().text(text).font(11, Weight::Bold).color(white()).align(Align::Center);
  return button.size(36, MarkHeight).corner(MarkHeight / 2).background(color).top(ButtonTop);
}

}  // namespace

KXWolfRoomModeFLWRSeatAround::KXWolfRoomModeFLWRSeatAround(KXWolfRoomModeFLWRPresenter& mode, HostView& seat)
    : KXWolfRoomModeFLWRSeat(mode, seat, Around) {
  m_lamp = marks().add<HostImageView>().image("dating_lamp").size(27, 27).left(-5).top(-1).touchable(false);
  m_number =
      marks().add<HostLabel>().font(10, Weight::Bold).align(Align::Center).size(19, 14).corner(7).background(white());
  // The number reaches from 47 to 61 and the gift button from 44 to 64, both centred, so
  // showButtons hides the number whenever the target sees that button.
  m_number->centerX().top(47).touchable(false);
  m_name = marks().add<HostLabel>().font(10, Weight::Bold).centerX().top(67).touchable(false);
  buildButtons();
  m_burst = burstLight(room().page(), marks(), {5, 9});
  buildSupport();
}

// They reach beyond the head on both sides.
void KXWolfRoomModeFLWRSeatAround::buildButtons() {
  m_pair = addMarkButton(marks(), "配对", PairOrange).left(-5).onTap([this] { mode().pair(guest()); });
  // The button before it ends at -5 + 36 = 31, so starting at 33 leaves a gap of 2.
  m_court = addMarkButton(marks(), "告白", Orchid).left(33).onTap([this] { mode().court(guest()); });
  HostLinearLayout& gifts = marks().add<HostLinearLayout>().across().size(70, MarkHeight).centerX().top(ButtonTop);
  gifts.corner(MarkHeight / 2).background(Purple).contentGravity({Align::Center, Align::Center});
  gifts.add<HostImageView>().image("gift").size(14, 14).marginRight(2);
  gifts.add<HostLabel>().text("特殊礼物").font(11, Weight::Bold).color(white());
  m_deciding = gifts.onTap([this] { mode().openDecidingGifts(guest()); });
}

void KXWolfRoomModeFLWRSeatAround::buildSupport() {
  HostLinearLayout& row = marks().add<HostLinearLayout>().across().height(14).centerX().top(81.5);
  m_supportIcon = row.add<HostImageView>().image("heart").size(8, 8).centerY().marginRight(2);
  m_support = row.add<HostLabel>().font(10).centerY();
  m_supportRow = row;
  row.onTap([this, &row] {
    safeClick(room().page(), row);
    // The support is read at the tap and not when the row was drawn; with 0 there is no list to
    // open.
    if (mode().pool().supportOf(guest().kanuid) > 0) mode().openSupportList(guest());
  });
}

void KXWolfRoomModeFLWRSeatAround::updateUI(const KXModeFLWRGameGuestMode& guest) {
  KXWolfRoomModeFLWRSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  // LightOn shows the still lamp and LightBurst the animation, never both. An empty seat shows
  // neither, whatever its status says.
  m_lamp->hidden(!seated || guest.light_status != LightOn);
  m_burst->show(seated && guest.light_status == LightBurst);
  showButtons(seated);
  // With OpenMask the number gets the same neutral "" as on an empty seat, so that its colour does
  // not tell the sex.
  const bool hasSex = seated && guest.maskState != OpenMask;
  // The target has position 1, so the guest at position 2 bears the number 1. A known sex other
  // than "M" counts as "F".
  m_number->text(std::to_string(guest.position - 1)).color(guestColor(!hasSex ? "" : guest.sex == "M" ? "M" : "F"));
  showName(seated);
}

// The host leads only those whose lamps are on, while there is somebody whom they are on for.
void KXWolfRoomModeFLWRSeatAround::showButtons(bool seated) {
  const bool shines = guest().light_status == LightOn || guest().light_status == LightBurst;
  const bool leads = seated && shines && mode().isHost() && mode().pool().target();
  // This compares objects, not ids: confessing() has to point to the very seat entry that guest()
  // refers to.
  const bool confesses = mode().pool().confessing() == &guest();
  LastTap& lastTap = room().host().lastTap;
  lastTap.guard(*m_pair, "pair " + guest().kanuid);
  // This button has two meanings, and its key changes with them: for a guest 7 from "court 7" to
  // "end court 7". The id also tells apart two guests who take the seat one after the other.
  lastTap.guard(*m_court, (confesses ? "end court " : "court ") + guest().kanuid);
  m_pair->hidden(!leads);
  m_court->hidden(!leads).text(confesses ? "取消" : "告白");
  m_deciding->hidden(!seated || !mode().isTarget());
  m_number->hidden((leads && !confesses) || (seated && mode().isTarget()));
}

void KXWolfRoomModeFLWRSeatAround::showName(bool seated) {
  const KXWolfRoomModeFLWRDataPool& pool = mode().pool();
  // Without the test for seated, an empty firstSupported would match a free seat whose kanuid is
  // empty too, and crown it.
  const bool isFirst = seated && pool.firstSupported == guest().kanuid;
  m_name->text(seated ? room().bridge().substringToIndex(KXWolfRoomModeFLWRDataPool::NameLength, guest().name)
                      : "虚位以待");
  m_name->color(isFirst ? FirstGold : white(seated ? 0.8 : 0.5));
  // Only the pool's switch decides here, so an empty seat keeps its row as well.
  m_supportRow->hidden(!pool.supportSwitch);
  m_supportIcon->image(isFirst ? "crown_1" : "heart");
  m_support->text(shortNumber(pool.supportOf(guest().kanuid))).color(isFirst ? FirstGold.withAlpha(0.5) : white(0.5));
}

}  // namespace kx::room
