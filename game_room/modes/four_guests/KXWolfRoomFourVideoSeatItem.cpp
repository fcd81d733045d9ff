/*
 * Shows one seat of the video room and moves it between its frames. The constructor builds the
 * parts once, and updateUI() fills, shows or hides them for the guest it is given. Taps go on to
 * the presenter, which decides what they lead to. changeTypeAnimation() slides the seat to a new
 * frame, and arrived() notes that frame and has the video shown again.
 */
#include "game_room/modes/four_guests/KXWolfRoomFourVideoSeatItem.h"

#include <string>
#include <string_view>

#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/four_guests/KXWolfRoomFourVideoGamePresenter.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

using Pool = KXWolfRoomModeFourDataPool;

constexpr double ZoomPause = 2, MovePause = 0.35, BandHeight = 50;
const Gradient SeatGround{{{52, 44, 104}, {28, 26, 68}}, Gradient::TopToBottom};

// The badge is centred across, with its top 38 above the middle: y 50.5 on a seat 177 high, y 21
// on one of 118.
HeadLook videoLook(Size size) {
  return {.width = size.width,
          .height = size.height,
          .films = true,
          .picture = "400",
          .badge = Point{(size.width - HeadLook::BadgeWidth) / 2, size.height / 2 - 38}};
}

struct Title {
  std::string seat, tag;  // on the free seat, and beside a name
};
// A game guest has just his number: position 3 gives "3" on the free seat and "3号" beside the
// name.
Title titleOf(int position) {
  if (position == Pool::const_host_position) return {"主持位", "主持人"};
  if (position == Pool::const_guest_position) return {"嘉宾位", "嘉宾"};
  return {std::to_string(position), std::to_string(position) + "号"};
}

}  // namespace

KXWolfRoomFourVideoSeatItem::KXWolfRoomFourVideoSeatItem(KXWolfRoomModeFourPresenter& mode, HostView& seat,
                                                         int position, Rect frame)
    : ModeSeat(mode, seat, videoLook(frame.size())), m_seat(seat), m_position(position), m_frame(frame) {
  seat.placeAt(frame).background(SeatGround).border(0.5, white(0.1)).onTap([this] { tapped(); });
  headView().fill();
  buildFreeSeat();
  buildMarks();
  buildBand();
  buildZoom();
}

bool KXWolfRoomFourVideoSeatItem::isGameGuest() const { return Pool::isGameGuest(m_position); }

void KXWolfRoomFourVideoSeatItem::buildFreeSeat() {
  HostLinearLayout& column = m_seat->add<HostLinearLayout>().gap(3).center();
  column.add<HostLabel>()
      .text(titleOf(m_position).seat)
      .font(isGameGuest() ? 40 : 20, Weight::Semibold)
      .color(white(0.3))
      .centerX();
  m_caption = column.add<HostLabel>().font(12).color(white(0.3)).centerX();
  m_free = column;
}

// Two round buttons lie one above the other: the first ends at 29, the second starts at 34.
void KXWolfRoomFourVideoSeatItem::buildMarks() {
  const auto button = [this](double top) -> HostView& {
    return marks().add<HostView>().size(24, 24).left(6).top(top).corner(12).background(black(0.35));
  };
  m_mic = button(5).add<HostImageView>().size(16, 16).center();
  m_more = button(34);
  m_more->add<HostImageView>().image("more").size(16, 16).center();
  m_more->onTap([this] {
    safeClick(room().page(), *m_more);
    mode().openMenu(guest(), *m_more);
  });
  m_crown = marks().add<HostImageView>().size(30, 30).centerX().top(6).fit(PictureFit::Fit);
}

void KXWolfRoomFourVideoSeatItem::buildBand() {
  HostView& band = marks().add<HostView>().left(0).right(0).bottom(0).height(BandHeight).touchable(false);
  band.background(Gradient{{clear(), black(0.6)}, Gradient::TopToBottom});
  HostLabel& tag = band.add<HostLabel>().text(titleOf(m_position).tag).font(12, Weight::Medium).color(white());
  tag.padding({6, 1, 6, 1}).corner(15).background(black(0.3)).left(6).bottom(24);
  HostLinearLayout& row = band.add<HostLinearLayout>().across().height(14).left(6).right(6).bottom(5.5);
  m_name = row.add<HostLabel>().font(9, Weight::Medium).color(white()).centerY();
  // The host and the honoured guest have no value, so m_value stays null for them and updateUI()
  // tests it.
  if (!isGameGuest()) return;
  row.add<HostLabel>().text(" · ").font(9).color(white(0.8)).centerY().priority(1);
  row.add<HostImageView>().image("hot").size(10, 10).centerY().marginRight(1).priority(1);
  m_value = row.add<HostLabel>().font(9).color({255, 214, 120}).centerY().priority(1);
}

// The area for the finger is 48 wide, twice the visible circle. Circle and icon are both set from
// its upper right corner: 3 for the circle and half of 24 - 16 make the icon's 7.
void KXWolfRoomFourVideoSeatItem::buildZoom() {
  m_zoom = m_seat->add<HostView>().size(48, 48).right(3).top(3);
  m_zoom->add<HostView>().size(24, 24).right(3).top(3).corner(12).background(black(0.35));
  m_zoomIcon = m_zoom->add<HostImageView>().image("video_enlarge").size(16, 16).right(7).top(7);
  // The tap moves nothing by itself. scaleSeat() sends a request, and the seat changes when the
  // presenter is told which one is large.
  m_zoom->onTap([this] {
    safeClick(room().page(), *m_zoom, ZoomPause);
    mode().scaleSeat(m_position);
  });
}

// ---- Who sits there

void KXWolfRoomFourVideoSeatItem::updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) {
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  headView().hidden(!seated);
  m_free->hidden(seated);
  // This asks about the mode and not about this seat, so all free seats bear the same caption.
  const EmptySeat offer = mode().emptySeat();
  m_caption->text(offer == EmptySeat::Invite ? "邀请" : offer == EmptySeat::Applied ? "已申请" : "等待连线");
  m_mic->image(mode().isSilent(guest) ? "mic_off" : "mic_on");
  // canManage() judges by the guest's id and position, so an empty seat has to be ruled out here.
  m_more->hidden(!seated || !mode().canManage(guest));
  m_crown->image(guest.crownUrl).hidden(!guest.crownGame);
  m_name->text(guest.name);
  if (m_value) m_value->text(shortNumber(guest.like_value));
  m_zoom->hidden(!room().store().roles.checkSelfIsHost());
}

void KXWolfRoomFourVideoSeatItem::tapped() {
  safeClick(room().page(), *m_seat, KXWolfRoomModeFourPresenter::SeatPause);
  if (guest().isHaveSeatUser()) return mode().openCard(guest());
  mode().tapFreeSeat(m_position);
}

// ---- Large and small

void KXWolfRoomFourVideoSeatItem::changeTypeAnimation(Rect frame, bool isJoin) {
  // m_frame is where the seat last arrived, so a call with that same frame does not blank the
  // picture.
  if (!isJoin && frame != m_frame) {  // a camera's picture does not grow along
    getVideoView().hidden();
    clearTips();  // they point at where he was
    // The picture comes back by the clock and not at the end of the move, so a move that is broken
    // off cannot leave it hidden.
    room().page().after(MovePause, m_reveal, [this] { getVideoView().hidden(false); });
  }
  // The look changes before the move starts, so picture and badge already fit the new size on the
  // way.
  look() = videoLook(frame.size());
  // The exact comparison holds because frameOf() hands over the constant Big itself.
  m_zoomIcon->image(frame.width == FourVideo::Big ? "video_reduce" : "video_enlarge");
  room()
      .page()
      .animate(*m_seat)
      .frame({frame.x, frame.y, frame.width, frame.height})
      .onEnd(m_life,
             [this, frame](bool finished) {
               // A move that was broken off leaves m_frame as it was, and the next call compares
               // with the last place really reached.
               if (finished) arrived(frame);
             })
      .start();
}

// Also runs when the frame stayed the same. The video is asked for again because cameraOf() gives
// the large seat another size and rate.
void KXWolfRoomFourVideoSeatItem::arrived(Rect frame) {
  m_frame = frame;
  mode().showVideo(guest());
}

}  // namespace kx::room
