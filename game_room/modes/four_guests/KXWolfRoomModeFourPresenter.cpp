/*
 * Leads the four-guest room in its audio or its video form, which is fixed at construction. News
 * of the room goes into the pool first, and then videos, seats and menu are brought up to date
 * from there. Taps are checked by position and role before they become requests, and the large
 * seat and the game change only when news of them arrives. Such news needs init() before it and
 * may not follow destroy(), since m_menu is used without a test.
 */
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"

#include <span>
#include <string_view>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/freeSeatBeside.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/four_guests/KXWolfRoomFourAudioGamePresenter.h"
#include "game_room/modes/four_guests/KXWolfRoomFourMenuLayout.h"
#include "game_room/modes/four_guests/KXWolfRoomFourVideoGamePresenter.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"

namespace kx::room {
namespace {

using Pool = KXWolfRoomModeFourDataPool;

constexpr double BoardWidth = 375, AudioHeight = 368.5, VideoHeight = 354, Top = 5, MenuRoom = 39;
constexpr double Heard = 0.001, FollowDelay = 0.5;
constexpr int PointsToPixels = 2, Kilo = 1000;

constexpr std::string_view SitsBeside = "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试",
                           NobodyToAsk = "没有主持人时无法申请成为游戏嘉宾";
constexpr SeatRefusal AudioRefusals[] = {{SeatRefusal::BesideHost, SitsBeside},
                                         {SeatRefusal::NoHost, NobodyToAsk, "没有主持人时无法换座"}};
// NoHost has to stay first: tapHostSeat() skips the first entry by its place.
constexpr SeatRefusal VideoRefusals[] = {{SeatRefusal::NoHost, NobodyToAsk, NobodyToAsk},
                                         {SeatRefusal::BesideHost, SitsBeside},
                                         {SeatRefusal::Always, "", "你已经是游戏嘉宾了"}};

constexpr SeatRules AudioRules{.refusals = AudioRefusals, .changeRest = 2};
constexpr SeatRules VideoRules{.giftAppId = int(GiftListAppID::GiftAppID_XL),
                               .refusals = VideoRefusals,
                               .applied = "申请成功，等待主持人操作!",
                               .appliedFor = 1.5,
                               .menu = MenuPlace::FromArrow};

bool isVideo(const ModeServices& services) { return services.room.store().getGameMode() == GameType::FourMediaVideo; }

}  // namespace

// The mode is asked for again instead of using m_isVideo, because the base is built before that
// member has a value.
KXWolfRoomModeFourPresenter::KXWolfRoomModeFourPresenter(const ModeServices& given)
    : VideoSeats(given, isVideo(given) ? VideoRules : AudioRules),
      m_isVideo(isVideo(given)),
      m_seats(addSeats<Pool>()) {}
KXWolfRoomModeFourPresenter::~KXWolfRoomModeFourPresenter() = default;

void KXWolfRoomModeFourPresenter::init() {
  const double seatsHeight = m_isVideo ? VideoHeight : AudioHeight;
  // Audio comes to 368.5 + 5 + 39 = 412.5, video to 398. The last 39 leave room for the menu's
  // row, which is 34 high.
  const Size board{BoardWidth, seatsHeight + Top + MenuRoom};
  HostView& surface = addSurface(board);
  HostView& seats = surface.add<HostView>().size(BoardWidth, seatsHeight).top(Top);
  m_menu = std::make_unique<KXWolfRoomFourMenuLayout>(services, m_seats, surface);
  if (m_isVideo) {
    // m_video stays null in the audio room, and its users test for that.
    m_video = &addStage<KXWolfRoomFourVideoGamePresenter>(*this, seats);
  } else {
    addStage<KXWolfRoomFourAudioGamePresenter>(*this, seats);
  }
  m_board->effects = SeatStage::Text | SeatStage::Follow | SeatStage::Badge;
}

void KXWolfRoomModeFourPresenter::destroy() {
  VideoSeats::destroy();
  m_menu.reset();
  // The pointer does not own the board. Once it is null, cameraOf() answers with an empty camera
  // and no seats are moved.
  m_video = nullptr;
}

// The answer is the base's. Asking is not silent, though: each call that finds the seats full
// shows the toast.
bool KXWolfRoomModeFourPresenter::checkSeatIsFull(int seatType) {
  const bool full = KXWolfRoomModeBasePresenter::checkSeatIsFull(seatType);
  if (full) room().toast("四人麦: 当前没有空闲的游戏嘉宾位啦", 2);
  return full;
}

// ---- Who sits

void KXWolfRoomModeFourPresenter::setupGameUserData(const RoomSync& sync) {
  const Value& info = sync.roomInfo;
  m_seats.updateGameGuestInfoList(info["chatting_info"], info["host_info"], info["guest_info"], sync.seatsOnly);
  setApplied(false);  // the room says at once if the own user still waits
  // Videos and seats are drawn from the pool, so this has to come after the pool's update.
  syncVideos();
  redraw();
  // A full sync has just cleared the large seat and the game in the pool, so both are read again
  // here. A sync of the seats alone left them as they were.
  if (!sync.seatsOnly) {
    // `true` keeps the cameras in sight while the seats move.
    syncBigShowModeStatus(asInt(info["isBigShow"]), true);
    syncPluginGameCode(asInt(info["pluginGame"]["code"]));
  }
  // Needed after a sync of the seats alone, or when the code was negative. Otherwise the menu is
  // already up to date and the call returns early.
  m_menu->fillData();
}

// Nobody has two of the six seats: the news that he has left the one beside the four may have been lost.
void KXWolfRoomModeFourPresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                        const Value& record) {
  if (isOn) freeSeatBeside(room(), kanuid);
  VideoSeats::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record);
}

void KXWolfRoomModeFourPresenter::refreshHostInfoData(const Value& record) {
  setupBeside(Pool::const_host_position, record);
  m_menu->fillData();
}

void KXWolfRoomModeFourPresenter::refreshGuestInfoData(const Value& record) {
  setupBeside(Pool::const_guest_position, record);
}

void KXWolfRoomModeFourPresenter::setupBeside(int position, const Value& record) {
  // A copy, because the pool's update below overwrites the seat's own id.
  const std::string before = m_seats.seat(position)->kanuid;
  // If the record names somebody else or nobody, the one who sat here is first reported as gone,
  // while the pool still has him in the seat. News of the same person just updates him.
  if (!before.empty() && !sameId(record["kanuid"], before)) refreshUserSeatStatus(before, false, 0, -1, {});
  m_seats.setupBeside(position, record);
  syncVideos();
  redraw();
  room().events().post(RefreshMicStatus{});
}

KXWolfRoomUserModel* KXWolfRoomModeFourPresenter::ownSeat() const {
  KXWolfRoomUserModel* own = VideoSeats::ownSeat();
  // Null therefore does not mean that the own user has no seat: he may be the host or the honoured
  // guest.
  return own && Pool::isGameGuest(own->position) ? own : nullptr;
}

// ---- Taps

int KXWolfRoomModeFourPresenter::seatFlag(const KXWolfRoomUserModel& user) const {
  if (user.position == Pool::const_host_position) return HostSeat;
  return user.position == Pool::const_guest_position ? int(GuestSeat) : VideoSeats::seatFlag(user);
}

void KXWolfRoomModeFourPresenter::tapFreeSeat(int position) {
  if (position == Pool::const_host_position) return tapHostSeat();
  if (position != Pool::const_guest_position) return tapEmptySeat(position);
  // In the video room anybody's tap goes on to clickGuestApply(). In the audio room it takes
  // somebody who runs the room, and others are told that they need an invitation.
  const bool mayInvite = m_isVideo || room().store().roles.runsRoom();
  if (mayInvite) return services.clickGuestApply();
  room().page().toast("获得管理员的邀请才能上座");
}

void KXWolfRoomModeFourPresenter::tapHostSeat() {
  if (m_isVideo) {
    if (isRefused(std::span(VideoRefusals).subspan(1))) return;  // a host is what is wanted
  } else if (!room().store().roles.runsRoom()) {
    return room().page().toast("您不是房主或管理员，无法成为主持人\u200B");
  }
  // Seat id 1 is the host's, the same that seatIdOf() gives for position 10.
  room().api().call(op::micStart, {{"flag", HostSeat}, {"seatid", 1}});
}

// The order of the tests matters. Nobody manages himself, and the rule for game guests of the
// audio room stands before the owner's, so it binds him too. After that the owner may manage
// everyone. A manager, or the host of a video room, may manage those who do not run the room
// themselves.
bool KXWolfRoomModeFourPresenter::canManage(const KXWolfRoomUserModel& user) const {
  const RoomRoles& roles = room().store().roles;
  if (user.kanuid == room().store().self.getKanuId()) return false;
  if (!m_isVideo && Pool::isGameGuest(user.position) && roles.checkIsGuestByKanuId(user.kanuid)) return false;
  if (roles.checkIsRoomOwnerById()) return true;
  const bool leads = roles.checkIsRoomManagerByKanuId() || (m_isVideo && roles.checkSelfIsHost());
  return leads && !roles.runsRoom(user.kanuid);
}

std::vector<menuItem> KXWolfRoomModeFourPresenter::menuItems(const KXWolfRoomUserModel& user) const {
  using enum menuItem;
  std::vector<menuItem> items;
  const bool isGameGuest = Pool::isGameGuest(user.position);
  // The entry offers the opposite of the present state: a muted guest gets Item_MicOn. The host
  // and the honoured guest are offered Item_SitOff alone.
  if (isGameGuest) items.push_back(user.mic_status == MuteSound ? Item_MicOn : Item_MicOff);
  if (isGameGuest && m_isVideo) items.push_back(user.video_status == ForbidVideo ? Item_VideoOn : Item_VideoOff);
  items.push_back(Item_SitOff);
  return items;
}

// ---- Cameras

KXWolfRoomModeFourPresenter::Camera KXWolfRoomModeFourPresenter::cameraOf(const KXWolfRoomUserModel& user) const {
  if (!m_video) return {};
  const bool isBig = m_seats.bigShowPosition == user.position;
  // The picture is asked for as a square: 2 * 236 = 472 pixels for the large seat and 236 for any
  // other, even when that one is 177 points high.
  const int side = PointsToPixels * int(isBig ? FourVideo::Big : FourVideo::Small);
  const RoomSwitches& switches = room().store().switches;
  // The switches count in thousands, so 500 there becomes a rate of 500000.
  const int kilobits = isBig ? switches.getFourVideoBigBitRate() : switches.getFourVideoNormalBitRate();
  return {
      .view = &m_video->getSeatItemVideoView(user.position), .width = side, .height = side, .rate = kilobits * Kilo};
}

void KXWolfRoomModeFourPresenter::syncBigShowModeStatus(int seatId, bool isJoin) {
  // The pool comes first, because the board reads the large seat from it. An id outside 1 to 6
  // makes all seats equal.
  m_seats.setBigShowPosition(seatId);
  if (m_video) m_video->updateShowModeType(isJoin);
}

// Asked for the large seat, it makes all of them equal again.
void KXWolfRoomModeFourPresenter::scaleSeat(int position) const {
  const bool isBig = m_seats.bigShowPosition == position;
  // Id 0 stands for no large seat, as setBigShowPosition() reads it. Nothing moves until
  // syncBigShowModeStatus() is called.
  room().api().call(op::fourVideoScaleSeat, {{"seatid", isBig ? 0 : Pool::seatIdOf(position)}});
}

// ---- The rest

void KXWolfRoomModeFourPresenter::syncPluginGameCode(int code) {
  // A negative code leaves the present game as it is, while 0 ends it and takes the host's button
  // for closing it away.
  if (code < 0) return;
  m_seats.pluginGameCode = code;
  m_menu->fillData();
}

void KXWolfRoomModeFourPresenter::displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {
  std::map<std::int64_t, double> heard = volumes;
  // A volume below 0.001 becomes 0, but its user stays in the map, so the base still gets an entry
  // for him.
  for (auto& [uid, volume] : heard) volume = volume < Heard ? 0 : volume;
  VideoSeats::displayVoiceEffect(heard);
}

// Over a picture the arrow is enough.
void KXWolfRoomModeFourPresenter::playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool) {
  // Id and text are copied, since they are used half a second later, when the caller's own may be
  // gone.
  room().page().after(FollowDelay, life, [this, kanuid, tips] {
    VideoSeats::playFollowRoomAlertTips(kanuid, m_isVideo ? "" : tips, false);
  });
}

}  // namespace kx::room
