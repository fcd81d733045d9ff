/*
 * Draws the hut's two seats and keeps their shades in step with their guests. Each seat lays name,
 * microphone and shade over the common head; updateUI decides who may be heard, and the voice
 * effect obeys that. The pair places the seats, passes on taps with their place, and remembers the
 * closing countdown so that a later refresh shows it again.
 */
#include "game_room/modes/love_hut/HutSeat.h"

#include <string>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWDataPool.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double Corner = 13, CoinSide = 60;
constexpr Size Area{375, 199.5}, Icon{20, 20};
constexpr double AreaTop = 105, SeatTop = 6.5, Lefts[] = {19.25, 192};
const Gradient Ground{{{88, 56, 140}, {44, 34, 92}}, Gradient::TopToBottom};

// Three bars that dance while somebody is heard.
constexpr KeyFrame First[] = {{0, 0.5}, {150, 1}, {150, 0.5}, {200, 0.5}};
// The steps of each bar add up to 500, here 100 + 200 + 200, so the three stay in phase when they
// repeat.
constexpr KeyFrame Second[] = {{0, 0.8}, {100, 0.5}, {200, 1.1}, {200, 0.8}};
constexpr KeyFrame Third[] = {{0, 0.6}, {200, 0.6}, {150, 1}, {150, 0.6}};

}  // namespace

HutSeat::HutSeat(RoomContext& given, HostView& seat, std::function<void()> tapped)
    : KXModeCommonBaseHead(given, seat,
                           {.width = Side,
                            .height = Side,
                            .corner = Corner,
                            .films = true,
                            .picture = "400",
                            .coin = {(Side - CoinSide) / 2, (Side - CoinSide) / 2},
                            .coinBox = {CoinSide, CoinSide},
                            .badge = Point{9, 115.5}}),
      m_voice(given.page(), marks(), Icon, SeatAnimation::WhileShown) {
  seat.size(Side, Side).corner(Corner).background(Ground).border(0.5, white(0.2)).onTap(std::move(tapped));
  marks()
      .add<HostView>()
      .left(0)
      .right(0)
      .bottom(0)
      .height(85.5)
      .corner(Corner, Corners::Bottom)
      .background(Gradient{{clear(), black(0.5)}, Gradient::TopToBottom});
  buildVoice();
  buildInfo();
  // Comes last so that the shade covers the name and the microphone.
  buildShade();
}

void HutSeat::buildVoice() {
  // The bars' view exists before the dark gradient at the seat's foot is added, so it must be
  // raised above it.
  m_voice.contentView().left(10).top(112).bringToFront();
  // The bars start at 3, 8.5 and 14 and the last ends at 17, which leaves 3 on either side of the
  // 20 wide box.
  double left = 3;
  for (const std::span<const KeyFrame> frames : {std::span(First), std::span(Second), std::span(Third)}) {
    m_voice.add(m_voice.contentView().add<HostView>().size(3, 14).left(left).centerY().corner(1.5).background(white()),
                frames);
    left += 5.5;
  }
  m_muted = marks().add<HostImageView>().image("mic_off").size(Icon.width, Icon.height).left(10).top(112).hidden();
}

void HutSeat::buildInfo() {
  HostLinearLayout& row = marks().add<HostLinearLayout>().across().gap(4).left(10).top(134).height(17);
  row.contentGravity({Align::Start, Align::Center});
  m_name = row.add<HostLabel>().font(12).color(white());
  m_sex = row.add<HostImageView>().size(12, 12);
}

void HutSeat::buildShade() {
  m_shade = marks().add<HostView>().fill().corner(Corner).background(Color{40, 40, 48, 0.75}).hidden();
  HostLinearLayout& words = m_shade->add<HostLinearLayout>().gap(4).center();
  m_description = words.add<HostLabel>().font(13).color(white()).centerX();
  m_time = words.add<HostLabel>().font(13).color(white()).centerX();
}

void HutSeat::updateUI(const KXWolfRoomUserModel& guest) {
  KXModeCommonBaseHead::updateUI(guest);
  m_name->text(room().bridge().substringToIndex(6, guest.name));
  // A missing sex counts as a woman; a value other than F or M gets no picture.
  const bool isWoman = guest.sex.empty() || guest.sex == "F";
  m_sex->image(isWoman ? "sex_f" : guest.sex == "M" ? "sex_m" : "");
  m_sex->gone(!guest.isHaveSeatUser() || guest.maskState == OpenMask);
  m_muted->hidden(guest.mic_status == OpenSound);

  m_maySpeak = guest.mic_status == OpenSound && guest.user_status == Here;
  // Only ends the bars, at once when the microphone closes or the guest is no longer here.
  // Starting them is left to updateSeatVoiceEffect.
  if (!m_maySpeak) m_voice.show(false);
  if (guest.user_status == Here) m_shade->hidden();
  // Other states, Gone among them, leave the shade as it is; its text for Gone comes from
  // showLeaving.
  if (guest.user_status != Expected) return;
  m_shade->hidden(false);
  m_description->text("待入座");
  m_time->gone();
}

void HutSeat::updateSeatVoiceEffect(bool speaking) { m_voice.show(speaking && m_maySpeak); }

void HutSeat::showLeaving(int secondsLeft) {
  m_shade->hidden(false);
  m_description->text("嘉宾已离开");
  // The time line has to be brought back, because a guest who was Expected before had it removed.
  m_time->text("小屋" + std::to_string(secondsLeft) + "s后解散").gone(false);
}

// ---- Both

HutSeats::HutSeats(RoomContext& room, const KXWolfRoomModeLMXWDataPool& pool, HostView& board,
                   std::function<void(int place)> tapped)
    : SeatBoard(pool), m_pool(pool) {
  HostView& area = board.add<HostView>().size(Area.width, Area.height).centerX().top(AreaTop);
  // Places count from 1, as the tap callback gets them, while Lefts counts from 0.
  for (int place = 1; place <= KXWolfRoomModeLMXWDataPool::Seats; ++place) {
    HostView& seat = area.add<HostView>().left(Lefts[place - 1]).top(SeatTop);
    add(room, seat, [tapped, place] { tapped(place); });
  }
}

void HutSeats::updateUI() {
  SeatBoard::updateUI();
  // Follows the refresh so that a guest who became Gone after the last countdown message gets the
  // shade too. m_left is never cleared here.
  if (m_left) showLeaving(*m_left);
}

void HutSeats::showLeaving(int secondsLeft) {
  // Kept even when nobody is Gone yet. For the shade to appear at once, the guest's presence must
  // be set before this call.
  m_left = secondsLeft;
  for (const auto& guest : m_pool.seats) {
    if (guest->user_status == Gone) at(guest->seatIndex).showLeaving(secondsLeft);
  }
}

}  // namespace kx::room
