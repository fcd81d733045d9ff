/*
 * Runs the matchmaking show with cameras, adding team scores, a large seat, treasure boxes, props
 * and usage records to the show by voice. The constants first set its texts, sizes and server
 * calls, which the base class gets through the constructor. Room syncs and pushes write their
 * numbers into the shared pool before the seats or the base class react. Most overrides do their
 * own small part and leave the rest to the base class, so the order around those calls matters.
 * What belongs to the talk stage is reached through talk(), which is null in the later stages. One
 * sheet and one prop panel can be held at a time, and both are closed when the stage changes or
 * the show is destroyed.
 */
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLVideoPresenter.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/media/realNameAuth.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSendOpenBoxView.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoStepOneItem.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoStepOnePresenter.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoTeamGameStartView.h"
#include "game_room/modes/matchmaking/SSXLSendPropPanel.h"
#include "game_room/modes/matchmaking/videoStages.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/values/Json.h"

namespace kx::room {

using namespace Game_Process_SSXL;

namespace {

constexpr SeatRefusal VideoRefusals[] = {
    {SeatRefusal::BesideHost, "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试"},
    {SeatRefusal::NoHost, WithoutHost, WithoutHost},
    {SeatRefusal::Waits, "你已经申请过了", {}, true},
    {SeatRefusal::Always, "", "你已经是游戏嘉宾了"},
};

// The base class holds its form by reference, so this has to outlive the presenter, which a
// constant at namespace scope does. Designated initializers must keep the order in which MarryForm
// declares its fields.
constexpr MarryForm Video{.seats = {.refusals = VideoRefusals, .menu = MenuPlace::EndsWithArrow},
                          .firstPush = 751,
                          .mostInChoice = 4,
                          .area = {355, 313},
                          .notice = op::marryVideoApiNotice,
                          .accept = op::marryVideoApiAccept,
                          .tagList = op::marryVideoTagList,
                          .tagSave = op::marryVideoTagSave,
                          .likeList = op::marryVideoLikeList,
                          .datingGifts = GiftListAppID::GiftAppID_SSXL_Video_Dating,
                          .marriageGifts = GiftListAppID::GiftAppID_SSXL_Video_Marring,
                          .goodCards = {.giftAppId = GiftListAppID::GiftAppID_SSXL_Video_GoodPersonCard,
                                        .gift = "ssxn_video_good_card",
                                        .asksInOneSentence = false,
                                        .logsFailures = false,
                                        .card = {86.5, 106.5},
                                        .dialogHeight = 351.5,
                                        .cardTop = 79,
                                        .scale = 0.33,
                                        .degrees = 135,
                                        .seconds = 0.8,
                                        .changeSeats = 1.2,
                                        .gone = 1.3},
                          .start = StepButton::Look::DarkOnGold,
                          .laterSteps = StepButton::Look::Pink,
                          .choiceFilm = "",
                          .loveFilm = "",
                          .choiceLeavesPins = false,
                          .pairIsHeardLong = false,
                          .mayStartAgain = false};

// Heads at least this wide get the rising heart at 1.2 times its size.
constexpr double LargeSeat = 170;

// By the server's number of the step.
constexpr std::string_view statistics[] = {"",
                                           "click_startgame",
                                           "click_stage1_next",
                                           "click_stage1_endgame",
                                           "click_stage2_nextstage",
                                           "click_stage2_nextstage",
                                           "click_stage2_endgame",
                                           "click_success"};

// manage() uses the row it finds here without a further check, so an item that menuItems() offers
// needs its row.
constexpr struct {
  menuItem item;
  std::string_view name;
} menuNames[] = {{menuItem::Item_MicOn, "开麦"},       {menuItem::Item_MicOff, "关麦"},
                 {menuItem::Item_VideoOn, "开摄像头"}, {menuItem::Item_VideoOff, "关摄像头"},
                 {menuItem::Item_SitOff, "离座"},      {menuItem::Item_ZoomIn, "放大麦位"},
                 {menuItem::Item_ZoomOut, "恢复麦位"}};

}  // namespace

KXWolfRoomModeSSXLVideoPresenter::KXWolfRoomModeSSXLVideoPresenter(const ModeServices& given)
    : KXWolfRoomModeSSXLPresenter(given, Video) {}
KXWolfRoomModeSSXLVideoPresenter::~KXWolfRoomModeSSXLVideoPresenter() = default;

void KXWolfRoomModeSSXLVideoPresenter::init() {
  KXWolfRoomModeSSXLPresenter::init();
  BottomDock& dock = room().store().dock;
  m_dock.watch([&dock] { return dock.ssxlVideoProp(); }, [this] { showPropPanel(); });
  checkIsHaveRealNameAuthFromServer(room(), life, [](auto) {});  // known before a camera is opened
}

// The watch goes first, so that a change in the dock can't open a new prop panel after the old one
// has been closed.
void KXWolfRoomModeSSXLVideoPresenter::destroy() {
  m_dock.clear();
  closeSheet();
  closeProps();
  KXWolfRoomModeSSXLPresenter::destroy();
}

// ---- What the server says

// The whole room says how all of it stands; news only what has changed.
void KXWolfRoomModeSSXLVideoPresenter::takeExtraData(const Value& info, bool isWhole) {
  // In news a missing key leaves the field alone, while in a whole room it resets the field. News
  // with just redTeamScore 5 changes that one score; a whole room without bigSeatId sets
  // NoBigSeat.
  const auto take = [&](auto& field, std::string_view key, int otherwise) {
    if (isWhole || info.has(key)) field = asInt(info[key], otherwise);
  };
  take(m_seats.redTeamScore, "redTeamScore", 0);
  take(m_seats.blueTeamScore, "blueTeamScore", 0);
  take(m_seats.boxSwitch, "boxSwitch", 0);
  take(m_seats.subMode, "teamModeType", Pool::Normal);
  take(m_seats.bigSeatId, "bigSeatId", Pool::NoBigSeat);
}

void KXWolfRoomModeSSXLVideoPresenter::setupGameUserData(const RoomSync& sync) {
  // Fresh data from the server outdates an earlier refusal for want of a crown, so the host may
  // try the next stage again.
  m_crown = Crown::AsShown;
  // A sync of the seats alone counts as news, since it would otherwise reset scores and modes it
  // doesn't carry. The pool is filled before the base class works with the sync.
  takeExtraData(sync.roomInfo, !sync.seatsOnly);
  KXWolfRoomModeSSXLPresenter::setupGameUserData(sync);
}

void KXWolfRoomModeSSXLVideoPresenter::pushed(int push, const Value& info) {
  // ReceivedProps is the highest number handled; a push above it is dropped before it can touch
  // the pool.
  if (push > ReceivedProps) return;
  // Done ahead of the switch because the refreshes below draw from the pool: BigSeatIdChanged, for
  // one, has nothing else to do than redraw with the new value.
  takeExtraData(info, false);
  switch (push) {
    case BigSeatIdChanged:
      if (talk()) talk()->refreshSeatAndScoreUI();
      return;
    case TeamScoreChanged:
      if (talk()) talk()->teamScoreChangedRefresh();
      return;
    case PropsBoxOpen: {
      const UserId kanuid = info["receiveKanuId"].text();
      treasureOf(kanuid).withdraw();  // it is open
      KXRoomSSXLVideoStepOneItem* seat = talk() ? talk()->seatOf(kanuid) : nullptr;
      // With no such seat in the talk stage, or with boxes switched off, nothing plays, though the
      // sale has been withdrawn all the same.
      if (!seat || !m_seats.boxSwitch) return;
      m_seats.getItemByKanuId(kanuid)->openBox = true;
      return seat->box().playBoxAchievedTipAnimation(info["propsIcon"].text());
    }
    case ReceivedProps: {
      Guest* guest = m_seats.getItemByKanuId(info["kanuid"].text());
      // A seat is looked up only for a guest who was found, so past the next check both pointers
      // are set.
      KXRoomSSXLVideoStepOneItem* seat = talk() && guest ? talk()->seatOf(guest->kanuid) : nullptr;
      if (!seat) return;
      // The two parts of the push are independent. With value 30 and countDown 0 the heart value
      // grows by 30, and an addition that is already running stays as it is.
      if (const std::int64_t change = info["value"].whole()) seat->insertPropHeartValue(change);
      if (info["countDown"].num() > 0) {
        guest->addition = asInt(info["addition"]);
        guest->countDown = asInt(info["countDown"]);
        seat->countAddition();
      }
      return redraw();
    }
    // The crown may have a holder now, so the host's button is no longer held to ending the game.
    case CrownChanged: m_crown = Crown::AsShown; return KXWolfRoomModeSSXLPresenter::pushed(push, info);
    // Only the sheet is closed here; the prop panel stays open, and the base class then handles
    // the countdown.
    case CountDown: closeSheet(); [[fallthrough]];
    default: KXWolfRoomModeSSXLPresenter::pushed(push, info);
  }
}

// ---- Stages

std::unique_ptr<SeatStage> KXWolfRoomModeSSXLVideoPresenter::makeStage(HostView& area) {
  area.add<HostView>().height(0.5).left(10).right(10).top(0).background(white(0.09));
  if (stage() == Choose) return makeVideoChoice(*this, area);
  if (stage() == Confession) return makeVideoConfession(*this, area);
  // Ready and Engagement share this stage. The caller gets the ownership, and m_talk merely
  // remembers where the object is.
  auto talk = std::make_unique<KXRoomSSXLVideoStepOnePresenter>(*this, area);
  m_talk = talk.get();
  return talk;
}

// Use this instead of m_talk, which doesn't own its stage and keeps its old value when another
// stage has been made. Without a board, or past Engagement, the answer is null, and callers have
// to expect that.
KXRoomSSXLVideoStepOnePresenter* KXWolfRoomModeSSXLVideoPresenter::talk() const {
  return m_board && stage() <= Engagement ? m_talk : nullptr;
}

void KXWolfRoomModeSSXLVideoPresenter::enter(const StageChange& change) {
  // Entering the same stage again keeps the open sheet, the props, the sales and what is known of
  // the crown.
  if (change.to != change.from) {
    closeSheet();
    closeProps();
    for (auto& [guest, treasure] : m_treasures) treasure.withdraw();
    m_crown = Crown::AsShown;
    m_stepButton->withdrawOffer();  // that of a new stage takes no taps for a moment
  }
  KXWolfRoomModeSSXLPresenter::enter(change);
  // The choice and the confession have the form's fixed height, so a height set during the talk
  // stage is undone here.
  if (!talk()) return updateBaseViewHeight(m_form.area.height);
  talk()->refreshSeatAndScoreUI();
  // The tips play only when Engagement has just begun with boxes on, not for another cause of the
  // change.
  const bool hasBoxes = change.to == Engagement && change.cause == StageChange::Begun && m_seats.boxSwitch;
  if (hasBoxes) talk()->playGameStartTips();
}

// The height is in the form's own units. The surface takes it as it is and the area around it
// takes it scaled: 313 at a scale of 1.2 makes 375.6. An unchanged height returns early and spares
// the room a new layout.
void KXWolfRoomModeSSXLVideoPresenter::updateBaseViewHeight(double height) {
  if (m_surface->size().height == height) return;
  m_surface->height(height);
  m_area->height(height * m_scale);
  services.refreshGameArea();
}

// Beside the host's button there is one for those who can do something for their luck.
void KXWolfRoomModeSSXLVideoPresenter::redraw() {
  KXWolfRoomModeSSXLPresenter::redraw();
  // The sheet for starting was filled with the guests of that moment. If somebody has come, gone
  // or changed seats since, or the own user no longer hosts, it would start with an outdated
  // division, so it is closed while the game is still Ready.
  const bool mayStart = room().store().roles.checkSelfIsHost() && m_divided == playerIds();
  if (stage() == Ready && m_sheet && !mayStart) closeSheet();
  const Wish wish = ownWish();
  if (wish.text.empty()) return m_stepButton->withdrawOffer();
  m_stepButton->offer(wish.text, [this] { wishCarriedOut(); });
}

void KXWolfRoomModeSSXLVideoPresenter::wishCarriedOut() {
  // Asked again at the tap, because the stage or the guest's part in it may have changed since the
  // button was offered.
  const Wish wish = ownWish();
  if (!wish.act) return;
  const bool isFirst = ownGuest() == m_seats.seat(1);
  // Outside the confession, the guest of seat 1 is counted as refusing and others as giving. The
  // count goes out before the act itself.
  room().api().DDStatistic(stage() == Confession ? isFirst ? "click_stage3_gift1" : "click_stage3_gift2"
                           : isFirst             ? "click_stage2_refuse"
                                                 : "click_stage2_gift2");
  (this->*wish.act)();
}

KXWolfRoomModeSSXLPresenter::HeartSpot KXWolfRoomModeSSXLVideoPresenter::heartAt(const KXModeCommonBaseHead& head,
                                                                                 bool isBroken) const {
  const Size size = head.size();
  const Point middle{size.width / 2, size.height / 2};
  // The small mark is 40 by 40 and keeps 10 from the right edge and 5 from the bottom: on a head
  // of 180 by 180 it begins at 130, 135.
  if (isBroken) return {middle, 1.3, Rect{size.width - 50, size.height - 45, 40, 40}};
  // The offset grows with the heart. A head of 100 by 100 gets it at 60, 32; one of 180 by 180 at
  // 102, 68.4 and 1.2 times as large.
  const double scale = size.width < LargeSeat ? 1 : 1.2;
  return {middle + Point{10 * scale, -18 * scale},
          scale};  // they rise to the left of their film's middle, and fall short
}

// ---- The host leads

void KXWolfRoomModeSSXLVideoPresenter::pressed(Step step) const {
  // The table is indexed by the step itself. Steps count from 1, hence its empty first entry, and
  // a new step needs an entry at its own number.
  room().api().DDStatistic(statistics[step]);
  // Steps that carry a stage through to its end leave a record of it; starting, ending the
  // countdown and breaking off the game don't.
  if (step == ToZeYuan || step == ToLove || step == Perfect) recordStage();
}

// The server may know better than this phone that nobody has won the crown: then the host can only end the game.
KXWolfRoomModeSSXLPresenter::Step KXWolfRoomModeSSXLVideoPresenter::nextStep() const {
  const Step next = KXWolfRoomModeSSXLPresenter::nextStep();
  return next == ToZeYuan && m_crown == Crown::Lacking ? FailXiang : next;
}

// Last part of a small cycle: sendStep() sets Asked, and this refusal turns it into Lacking, which
// makes nextStep() offer FailXiang. If a sync, a crown push or a new stage has set AsShown in the
// meantime, the late refusal no longer counts.
void KXWolfRoomModeSSXLVideoPresenter::stepFailed(Step step, const ApiReply& reply) {
  constexpr int NobodyCrowned = 490;
  KXWolfRoomModeSSXLPresenter::stepFailed(step, reply);
  if (step != ToZeYuan || reply.code != NobodyCrowned || m_crown != Crown::Asked) return;
  m_crown = Crown::Lacking;
  redraw();
}

void KXWolfRoomModeSSXLVideoPresenter::recordStage() const {
  Record users = Value::list();
  std::int64_t revenue = 0;
  for (const auto& guest : m_seats.seats) {
    if (!guest->isHaveSeatUser()) continue;
    // Each guest adds two entries, the bare id and the id with his value: id 7 with 50 gives "7"
    // and "7_50".
    users.add(guest->kanuid).add(guest->kanuid + "_" + std::to_string(guest->like_value));
    revenue += guest->like_value;
  }
  const Value args = Value::map(
      {{"stage_type", stage()}, {"user_info", toJson(users)}, {"stage_revenue", revenue}, {"mode", m_seats.subMode}});
  recordClick(room().host(),
              {.requireId = "19101", .page = "wolf.room", .action = "content.game_stage_end", .args = args});
}

void KXWolfRoomModeSSXLVideoPresenter::sendStep(Step step) {
  // Set before the request leaves, so that a refusal finds Asked when it comes.
  if (step == ToZeYuan) m_crown = Crown::Asked;
  const RoomSwitches& switches = room().store().switches;
  // With the team switch on, a start isn't sent from here; the host first gets a page to set up
  // the mode.
  if (step != Start || switches.getSSXLVideoTeamSwitch() != 1) return KXWolfRoomModeSSXLPresenter::sendStep(step);
  std::vector<Guest> guests;
  for (const auto& guest : m_seats.seats) {
    if (guest->isHaveSeatUser()) guests.push_back(*guest);
  }
  // Remembered for redraw(), which closes the page once the seats differ from this list.
  m_divided = playerIds();
  keep(showStartSetSubModePage(room(), *services.frontContainerView, guests, switches.getSSXLVideoPropsSwitch() == 1));
}

std::vector<UserId> KXWolfRoomModeSSXLVideoPresenter::playerIds() const {
  std::vector<UserId> ids;
  // Empty seats are listed too, so the comparison also notices a guest who merely moves to another
  // seat.
  for (const auto& guest : m_seats.seats) ids.push_back(guest->kanuid);
  return ids;
}

// ---- Cameras

KXWolfRoomModeSSXLVideoPresenter::Camera KXWolfRoomModeSSXLVideoPresenter::cameraOf(
    const KXWolfRoomUserModel& user) const {
  const auto seats = heads();
  const auto found = std::ranges::find(seats, user.kanuid, &KXModeCommonBaseHead::kanuid);
  // Somebody without a head on the stage has no place for his picture and gets an empty camera.
  if (found == seats.end()) return {};
  HostView* view = &(*found)->getVideoView();
  if (stage() == Confession) return {view, 432, 576, 400'000};
  // The first head is the large one in the choice, so it gets the larger picture.
  if (stage() == Choose)
    return found == seats.begin() ? Camera{view, 432, 576, 600'000} : Camera{view, 288, 240, 200'000};
  const Size size = (*found)->size();
  // Twice the shorter side of the head, cut to a whole number before doubling, so the result is
  // always even: 86.5 gives 172.
  const int side = 2 * int(std::min(size.width, size.height));
  return {view, side, side, user.position == m_seats.bigSeatId ? 600'000 : 300'000};
}

void KXWolfRoomModeSSXLVideoPresenter::refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) {
  const KXWolfRoomUserModel* user = userOf(kanuid);
  // A plain "off" must not wipe out a ban: for a user at ForbidVideo a status of 0 stays
  // ForbidVideo, and for others, also unknown ones, it becomes CloseVideo.
  const int closed = user && user->video_status == ForbidVideo ? ForbidVideo : CloseVideo;  // 0: however it was
  KXWolfRoomModeSSXLPresenter::refreshUserVideoStatus(kanuid, status > 0 ? status : closed, byHost);
}

void KXWolfRoomModeSSXLVideoPresenter::closePreview(const UserId& kanuid) {
  // The flag is read and cleared in one go, and only for the own user. A second call finds it
  // false, so the toast shows once for each opened preview.
  if (!isSelf(kanuid) || !std::exchange(media.isOpenShowPrev, false)) return;
  VideoSeats::closePreview(kanuid);
  room().toast("您的视频已关闭");
}

void KXWolfRoomModeSSXLVideoPresenter::onLeaveChannel(std::int64_t uid) {
  // Cleared before the base class acts, so a closePreview() from here on returns without telling
  // the user that his video was closed.
  if (const KXWolfRoomUserModel* user = whoIs(uid); user && isSelf(user->kanuid)) media.isOpenShowPrev = false;
  KXWolfRoomModeSSXLPresenter::onLeaveChannel(uid);
}

// ---- Seats

void KXWolfRoomModeSSXLVideoPresenter::refreshSpecialSeatStatus(const Value& push) {
  // The user is logged as he stands before the base class handles the push; an unknown one leaves
  // the content empty.
  const KXWolfRoomUserModel* user = userOf(push["kanuid"].text());
  room().trace().logTrace({.biz1 = TRACE::BIZ1::ROOM,
                           .biz2 = "refreshSpecialSeatStatus",
                           .content = user ? toJson(recordOf(*user)) : "",
                           .msg = "通知某人回座11"});
  KXWolfRoomModeSSXLPresenter::refreshSpecialSeatStatus(push);
}

std::vector<menuItem> KXWolfRoomModeSSXLVideoPresenter::menuItems(const KXWolfRoomUserModel& user) const {
  using enum menuItem;
  std::vector<menuItem> items;
  const RoomRoles& roles = room().store().roles;
  const bool mayZoom = room().store().switches.getSSXLVideoTeamSwitch() == 1 &&
                       (roles.checkSelfIsHost() || roles.checkIsRoomOwnerById());
  // Zooming needs the talk stage, the team switch, and the host or the room's owner. The user
  // already on the large seat is offered the way back instead.
  if (talk() && mayZoom) items.push_back(user.position == m_seats.bigSeatId ? Item_ZoomOut : Item_ZoomIn);
  items.push_back(user.mic_status == MuteSound ? Item_MicOn : Item_MicOff);
  items.push_back(user.video_status == ForbidVideo ? Item_VideoOn : Item_VideoOff);
  // Guests can be sent from their seats only until the game begins.
  if (stage() == Ready) items.push_back(Item_SitOff);
  return items;
}

void KXWolfRoomModeSSXLVideoPresenter::manage(menuItem chosen, const UserId& kanuid, int flag) {
  const bool zoomsIn = chosen == menuItem::Item_ZoomIn;
  if (zoomsIn || chosen == menuItem::Item_ZoomOut) {
    // This only asks the server. The pool's bigSeatId changes when the server's data comes in
    // through takeExtraData().
    room().api().call(op::zoomSeat, {{"seatId", zoomsIn ? userOf(kanuid)->position : int(Pool::NoBigSeat)}});
  } else {
    KXWolfRoomModeSSXLPresenter::manage(chosen, kanuid, flag);
  }
  const std::string_view name = std::ranges::find(menuNames, chosen, [](const auto& each) { return each.item; })->name;
  recordClick(room().host(), {.requireId = "19099",
                              .page = "wolf.room",
                              .action = "content.zerarozed_onmic_function_area",
                              .args = Value::map({{"button_name", name}})});
}

// Gifts for everybody land beside the faces.
std::vector<GiftTarget> KXWolfRoomModeSSXLVideoPresenter::getAllPositionGiftInfo() {
  std::vector<GiftTarget> targets = KXWolfRoomModeSSXLPresenter::getAllPositionGiftInfo();
  bool isFirst = true;
  for (GiftTarget& target : targets) {
    // Offsets are in unscaled units and depend on the stage. In the choice the first target stands
    // apart: at a scale of 2 it moves by -167, 180 and the others by -42, -20.
    const Point away = stage() == Confession ? Point{-56.5, 54}
                       : stage() != Choose   ? Point{-46, 15}
                       : isFirst             ? Point{-83.5, 90}
                                             : Point{-21, -10};
    target.point = target.point + Point{away.x * m_scale, away.y * m_scale};
    target.type = 2;
    isFirst = false;
  }
  return targets;
}

void KXWolfRoomModeSSXLVideoPresenter::showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) {
  // Replaces the gift's first field with 2, the number the targets above get as their type, and
  // keeps its count and icon.
  KXWolfRoomModeSSXLPresenter::showSeatAllMicGiftView(kanuid, {2, gift.num, gift.gift_icon_url});
}

// ---- Props

Sale& KXWolfRoomModeSSXLVideoPresenter::treasureOf(const UserId& guest) {
  // The first call for a guest makes his sale and later ones return the same, so it outlasts the
  // page that shows it. Entries are withdrawn, not erased, when the stage changes.
  return m_treasures.try_emplace(guest, room().page()).first->second;
}

void KXWolfRoomModeSSXLVideoPresenter::showSendOpenBoxView(const Guest& guest) {
  keep(showOpenBoxPage(room(), guest.kanuid, treasureOf(guest.kanuid)));
}

void KXWolfRoomModeSSXLVideoPresenter::showPropPanel() {
  Person target;
  for (const Person& user : getGameInMicUserData()) {
    // Takes the first person on a seat other than the own user, and only during Engagement.
    // Otherwise the target stays empty, and the panel is told that the stage is another.
    if (target.kanuid.empty() && stage() == Engagement && !isSelf(user.kanuid)) target = user;
  }
  closeProps();
  m_props = openSendPropPanel(room(), *services.frontContainerView, target, stage() == Engagement);
}

// Props count until the stage is over, also while the countdown to the next one runs.
void KXWolfRoomModeSSXLVideoPresenter::closeProps() {
  if (m_props) m_props->dismiss(false);
  m_props = {};
}

void KXWolfRoomModeSSXLVideoPresenter::keep(PopoverContainerView& sheet) {
  // The new sheet is already open when it arrives here as the argument; m_sheet still means the
  // old one until the next line.
  closeSheet();
  m_sheet = sheet;
}

void KXWolfRoomModeSSXLVideoPresenter::closeSheet() {
  if (m_sheet) m_sheet->dismiss(false);
  m_sheet = {};
}

}  // namespace kx::room
