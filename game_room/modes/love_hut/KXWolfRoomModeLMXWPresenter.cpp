/*
 * Runs a room with two camera seats, a heart that gifts fill and a clock. A sync fills the data
 * pool, which then feeds the heart, the clock and the stage that init builds; pushes move the
 * heart, and answers to a ping correct the clock and the closing countdown. A voice or a picture
 * in the channel turns an expected guest into a present one, through arrived and enterRoom. init
 * has to come before the first sync, because the views are used without a check, and destroy takes
 * the heart and the clock away again.
 */
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWPresenter.h"

#include <algorithm>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/love_hut/HutClock.h"
#include "game_room/modes/love_hut/HutHeart.h"
#include "game_room/modes/love_hut/HutSeat.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr Size Board{375, 306};
constexpr double DrawnHeight = 667;
constexpr int IntimacyChanged = 5001, HutCloses = 4, SecondsToStay = 29, CardInHut = 4;
constexpr double BadgeSide = 53;  // from the middle of a seat to where its badge stands
const Gradient Sunset{{{255, 43, 48, 0.76}, {89, 101, 254, 0.76}}, Gradient::TopToBottom};

}  // namespace

KXWolfRoomModeLMXWPresenter::KXWolfRoomModeLMXWPresenter(const ModeServices& given)
    : VideoSeats(given, {}), m_seats(addSeats<KXWolfRoomModeLMXWDataPool>()), m_leaving(given.room.page()) {}
// Defaulted here and not in the header, because the unique_ptrs need the full HutClock and
// HutHeart to delete them.
KXWolfRoomModeLMXWPresenter::~KXWolfRoomModeLMXWPresenter() = default;

void KXWolfRoomModeLMXWPresenter::init() {
  const ScreenMetrics& screen = room().screen();
  // The tighter side decides, so the whole board fits: a column of 750 and a height of 1000 allow
  // 2 and about 1.5, and 1.5 is taken.
  m_scale = std::min(screen.column / Board.width, screen.height / DrawnHeight);
  HostView& surface = addSurface(Board, m_scale);
  m_heart = std::make_unique<HutHeart>(room(), surface);
  m_clock = std::make_unique<HutClock>(room(), surface);
  m_stage = &addStage<HutSeats>(room(), m_seats, surface, [this](int place) { tapSeat(place); });
}

void KXWolfRoomModeLMXWPresenter::destroy() {
  VideoSeats::destroy();
  // Each tick of the countdown draws on m_stage, so it must not run on after the mode has ended.
  m_leaving.stop();
  m_celebration.reset();
  m_heart.reset();
  m_clock.reset();
}

std::string KXWolfRoomModeLMXWPresenter::player(int position) const {
  const KXWolfRoomUserModel* guest = m_seats.seat(position);
  return guest ? guest->kanuid : "";
}

std::vector<GiftTarget> KXWolfRoomModeLMXWPresenter::getAllPositionGiftInfo() {
  constexpr int BesideNumber = 2;
  std::vector<GiftTarget> targets = VideoSeats::getAllPositionGiftInfo();
  for (GiftTarget& target : targets) {
    // Left and down from the middle of the seat, by 53 design units each way: at scale 1 a middle
    // at x 100.5 gives 47.5.
    target.point = target.point + Point{-BadgeSide * m_scale, BadgeSide * m_scale};
    target.type = BesideNumber;
  }
  return targets;
}

// ---- What the room says

void KXWolfRoomModeLMXWPresenter::setupGameUserData(const RoomSync& sync) {
  m_seats.setupGameData(sync.roomInfo["player_info"], sync.roomInfo["duration_second"]);
  m_clock->show(m_seats.stay);
  m_heart->show(m_seats.value, m_seats.threshold);
  redraw();
  room().events().post(RefreshMicStatus{});
  syncVideos();
  // The sync may still call a guest expected whose picture is already up. This comes after
  // syncVideos, so that pictures it has just put up count too.
  for (const auto& guest : m_seats.seats) {
    if (isShown(guest->uid)) arrived(guest->uid);
  }
}

void KXWolfRoomModeLMXWPresenter::receivePushEventIMData(int eventId, const Value& push) {
  if (eventId != IntimacyChanged || !sameId(push["cid"], room().store().getRoomId())) return;
  // Before the values are checked, so a push that brings only "play" celebrates as well.
  if (push["play"].num() == 1) celebrate();
  const Value value = push["currentIntimateValue"], threshold = push["thresholdIntimateValue"];
  // Value and threshold change together or not at all, else the heart would measure a new value by
  // an old threshold.
  if (!value || !threshold) return;
  m_seats.value = value.whole();
  m_seats.threshold = threshold.whole();
  m_heart->show(m_seats.value, m_seats.threshold);
}

void KXWolfRoomModeLMXWPresenter::celebrate() {
  // A celebration that runs is neither restarted nor doubled. Its own end empties m_celebration
  // and lets the next one in.
  if (m_celebration) return;
  const double width = Board.width * m_scale;
  // Centred in the column: 800 wide and 1000 high give a scale of about 1.5, a width of 562 and a
  // left edge at 119.
  const Rect place{(room().screen().column - width) / 2, 0, width, DrawnHeight * m_scale};
  m_celebration =
      std::make_unique<StageEffect>(room(), *services.beforeGameContainerView, StageEffect::Look{"hut_full", place},
                                    [this] { m_celebration.reset(); });
  m_celebration->ground().background(Sunset);
}

void KXWolfRoomModeLMXWPresenter::tapSeat(int place) {
  const auto second = std::int64_t(room().host().unixTime());
  const KXWolfRoomUserModel& guest = *m_seats.seat(place);
  // Whole seconds are compared, for both seats together: after a card at second 10, a tap at 11 is
  // dropped and one at 12 opens. Dropped taps do not prolong the wait.
  if (!guest.isHaveSeatUser() || (m_lastTap && second - *m_lastTap <= 1)) return;
  m_lastTap = second;
  services.avatarViewAction(
      {.user = guest, .giftListId = GiftListAppID::GiftAppID_FLWR_SMALL_ROOM, .source = CardInHut});
}

// ---- Who is here

void KXWolfRoomModeLMXWPresenter::enterRoom(const Value& push) {
  if (m_seats.setPresence(push["kanuid"].text(), Here)) redraw();
}

void KXWolfRoomModeLMXWPresenter::exitRoom(const Value& push) {
  if (!m_seats.setPresence(push["kanuid"].text(), Gone)) return;
  redraw();
  // The second to leave joins the countdown of the first and does not start it anew.
  if (!m_leaving.isRunning()) startLeaving(SecondsToStay);
}

void KXWolfRoomModeLMXWPresenter::dealPoModeWithGame(const Value& answer) {
  if (const Value stay = asNumber(answer["durationSecond"])) {
    m_seats.stay = stay.whole();
    m_clock->resetTime(m_seats.stay);
  }
  const Value status = asNumber(answer["status"]);
  // An answer without a status leaves the countdown alone, while any status other than HutCloses
  // stops it.
  if (!status) return;
  if (asInt(status) != HutCloses) return m_leaving.stop();
  for (const Value& user : answer["leaveSeatUsers"].items()) {
    if (!m_seats.setPresence(user.text(), Gone)) continue;
    redraw();
    // Unlike exitRoom this restarts a running countdown, since the server's remaining time goes
    // before the own 29 seconds.
    startLeaving(asInt(answer["remainingTimeSecond"]));
  }
}

void KXWolfRoomModeLMXWPresenter::startLeaving(int seconds) {
  m_leaving.start(std::max(seconds, 0), [this](int left) { m_stage->showLeaving(left); });
}

void KXWolfRoomModeLMXWPresenter::arrived(std::int64_t uid) {
  const KXWolfRoomUserModel* guest = whoIs(uid);
  // Only the expected come in this way; a voice or picture does not bring back someone marked as
  // gone. The made-up push lets both ways in share enterRoom.
  if (guest && guest->user_status == Expected) enterRoom(Value::map({{"kanuid", guest->kanuid}}));
}

// ---- The channel

void KXWolfRoomModeLMXWPresenter::displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {
  for (const auto& [uid, volume] : volumes) {
    if (volume > 0) arrived(uid);
  }
  VideoSeats::displayVoiceEffect(volumes);
}

VideoSeats::Camera KXWolfRoomModeLMXWPresenter::cameraOf(const KXWolfRoomUserModel& user) const {
  constexpr int Side = 320, Rate = 300'000;
  constexpr double Corner = 10;
  return {&m_stage->at(user.seatIndex).getVideoView(), Side, Side, Rate, Corner};
}

// The picture of the other comes when the channel has it, whatever his seat says.
bool KXWolfRoomModeLMXWPresenter::isCameraOn(const KXWolfRoomUserModel& user) const {
  // A ban goes before everything. After it the own camera follows the phone's setting, and
  // another's needs an entry in videoMute that says false: a uid the channel has not told of
  // counts as off.
  if (user.video_status == ForbidVideo) return false;
  if (isSelf(user.kanuid)) return room().store().media.getCurrentVideoStatus();
  const auto muted = media.videoMute.find(user.uid);
  return muted != media.videoMute.end() && !muted->second;
}

// An open camera is seen when the channel has its picture, which may lie on its seat already.
void KXWolfRoomModeLMXWPresenter::refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) {
  if (status == OpenVideo) {
    // Passes over the version in VideoSeats; syncVideos then decides by isCameraOn.
    SeatModePresenter::refreshUserVideoStatus(kanuid, status, byHost);
    syncVideos();
  } else {
    VideoSeats::refreshUserVideoStatus(kanuid, status, byHost);
  }
  if (const KXWolfRoomUserModel* guest = userOf(kanuid); guest && isShown(guest->uid)) arrived(guest->uid);
}

void KXWolfRoomModeLMXWPresenter::onVideoMute(bool mute, std::int64_t uid) {
  // News of an open camera stops here when its picture is up, so it is not shown twice; a mute is
  // passed on in any case.
  if (mute || !isShown(uid)) VideoSeats::onVideoMute(mute, uid);
  if (!mute) arrived(uid);
}

// Android loses the picture when the channel tells of it once more.
void KXWolfRoomModeLMXWPresenter::onVideoChannelAdded(std::int64_t uid) {
  // Calls the base directly, past the check for a shown picture, so that the picture is laid anew.
  if (room().host().system.isAndroid()) VideoSeats::onVideoMute(false, uid);
  onVideoMute(false, uid);
}

}  // namespace kx::room
