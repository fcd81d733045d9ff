/*
 * Runs the dating show for the own user: it takes the server's news into the seat pool, redraws,
 * and sends what he decides as calls. Switching a lamp, giving the turn to confess or pairing
 * changes no seat here by itself; the seats change when the matching push or record comes in. Most
 * news ends in redraw, which also takes away questions that no longer fit the seats. After a
 * pairing, the card's time and the address of the hut may be ready in either order, and the jump
 * waits for both.
 */
#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"

#include <algorithm>

#include "foundation/page/Gotos.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/SupportList.h"
#include "game_room/modes/dating/HutList.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeatPresenter.h"
#include "game_room/modes/dating/datingLayers.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/Goto.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

using Pool = KXWolfRoomModeFLWRDataPool;

constexpr Size Board{375, 313};
constexpr double DrawnHeight = 667, CardSeconds = 5;
constexpr std::string_view MatchSound = "flwr/matchSuccess.mp3";

constexpr std::string_view NoHostText = "没有主持人时房间处于未激活状态，无法申请成为游戏嘉宾",
                           BesideHostText = "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试";
constexpr SeatRefusal Refusals[] = {{SeatRefusal::NoHost, NoHostText, NoHostText, false, 1},
                                    {SeatRefusal::BesideHost, BesideHostText, BesideHostText, false, 1}};

// It waits for the film, and comes in with a beat.
constexpr KeyFrame headOfAnnouncement[] = {{0, 0.3, 0},   {800, 0.3, 0}, {0, 0.3, 1}, {200, 1.2, 1},
                                           {150, 0.8, 1}, {150, 1.2, 1}, {150, 1, 1}};

// The numbers run on from 801 without a gap, so the order of the names is part of the protocol:
// Paired is 807, HeartStage 813. A name put in between would shift all that follow.
enum Push : int {
  LightStatus = 801,
  BurstGift,
  GoodManGift,
  NotYouGift,
  LoveGift,
  Court,
  Paired,
  LightSwitch,
  TopHut,
  Support,
  SupportSwitch,
  GoToHut,
  HeartStage,
};

// The hut's page shall know that he has not tapped on this way.
std::string ledToOwnHut(const std::string& gotoText) {
  // A text that can't be read, or whose parameters are no map, goes back unchanged. Otherwise the
  // mark is set on a copy of the parameters and the text is built anew.
  const auto way = readGoto(gotoText);
  return way && way->params.isMap() ? gotos::action(way->action, way->params.copy().set(LedToOwnHut, 1)) : gotoText;
}

}  // namespace

// What a guest pays for, and gives to the target.
struct KXWolfRoomModeFLWRPresenter::SpecialGift {
  std::string_view key, silenced;  // in the room's gifts, and where the answer is remembered
  std::string_view noTarget, noGift, question;
  // The condition under which the offer stands. It is handed on to OfferedGift and asked again at
  // each redraw.
  bool (KXWolfRoomModeFLWRPresenter::*mayGive)() const;
};

// It was asked about last for this receiver, and stands while he is the target and it may be given.
struct KXWolfRoomModeFLWRPresenter::OfferedGift {
  explicit OfferedGift(PageHost& page) : sale(page) {}
  UserId receiver;
  // Null means that nothing is on offer, either not yet or because it was withdrawn.
  bool (KXWolfRoomModeFLWRPresenter::*mayGive)() const = nullptr;
  Sale sale;
};

KXWolfRoomModeFLWRPresenter::KXWolfRoomModeFLWRPresenter(const ModeServices& given)
    : SeatModePresenter(given, {.guests = "friend_info", .refusals = {}}), m_seats(addSeats<Pool>()) {}
KXWolfRoomModeFLWRPresenter::~KXWolfRoomModeFLWRPresenter() = default;

// The stage comes first, since the shadow asks it for the places of the seats. The closing redraw
// uses shadow and buttons without a check, so both must exist by then.
void KXWolfRoomModeFLWRPresenter::init() {
  const ScreenMetrics& screen = room().screen();
  // The smaller of the two scales wins, so that the board fits both ways. A column of 414 on a
  // height of 896 gives 414 / 375 = 1.104 and 896 / 667 = 1.343, and the board is drawn at 1.104.
  HostView& surface = addSurface(Board, std::min(screen.column / Board.width, screen.height / DrawnHeight));
  m_stage = &addStage<KXWolfRoomModeFLWRSeatPresenter>(*this, surface);
  m_shadow = std::make_unique<KXWolfRoomModeFLWRShadow>(room(), *services.beforeGameContainerView,
                                                        [this](int position) { return m_stage->placeOf(position); });
  m_buttons = std::make_unique<KXWolfRoomModeFLWRControllerButton>(room(), *this, *services.gameControlView);
  redraw();
}

void KXWolfRoomModeFLWRPresenter::destroy() {
  SeatModePresenter::destroy();
  if (m_huts) m_huts->dismiss();
  m_card.reset();
  m_pairQuestion.reset();
  // The player goes before the announcement, because it moves a head that lives in the
  // announcement's view.
  m_announced.reset();
  m_announcement.reset();
  m_selectHeart.reset();
  m_shadow.reset();
  m_buttons.reset();
}

void KXWolfRoomModeFLWRPresenter::redraw() {
  SeatModePresenter::redraw();
  m_buttons->refresh();
  // Comes before the refresh of the heart selection, which is dropped here if the own user is no
  // longer the target.
  dropVainQuestions();
  if (m_selectHeart) m_selectHeart->refresh();
  const KXModeFLWRGameGuestMode* confessing = m_seats.confessing();
  // Position 0 stands for nobody confessing.
  m_shadow->show(confessing ? confessing->position : 0);
}

// Those about somebody who has left, or about what can't be done any more.
void KXWolfRoomModeFLWRPresenter::dropVainQuestions() {
  // With the centre seat free the id is empty, which matches no receiver or pair that was named.
  const UserId target = m_seats.target() ? m_seats.target()->kanuid : "";
  const KXModeFLWRGameGuestMode* guest = m_seats.getItemByKanuId(m_pair.second);
  // The question goes as soon as one of its grounds is gone: the own user no longer hosts, another
  // target sits there, the guest has left, or his lamp is off.
  if (!isHost() || target != m_pair.first || !guest || guest->light_status == LightOff) m_pairQuestion.reset();
  for (auto& [key, gift] : m_gifts) {
    // Skips what was withdrawn before and what still holds. The rest is marked with null first, so
    // that the next redraw doesn't withdraw it a second time.
    if (!gift.mayGive || (target == gift.receiver && (this->*gift.mayGive)())) continue;
    gift.mayGive = nullptr;
    gift.sale.withdraw();
  }
  if (!isTarget()) m_selectHeart.reset();
}

void KXWolfRoomModeFLWRPresenter::setChatViewMarginTop(double top) { m_buttons->setTop(top); }

std::string KXWolfRoomModeFLWRPresenter::getWillChangeGameAlertData() const {
  // An empty text when no hut is open, as there is then nothing to warn about.
  if (m_seats.huts <= 0) return "";
  return "当前有" + std::to_string(m_seats.huts) + "个小屋在线,切换游戏模式,将自动解散zire,是否确认切换?";
}

bool KXWolfRoomModeFLWRPresenter::checkSeatIsFull(int role) {
  const bool full = m_seats.checkSeatIsFull(role);
  if (full && role == Pool::Guest) room().toast("游戏嘉宾位置已经满了", 2);
  if (full && role == Pool::Target) room().toast("游戏对象位置已经满了", 2);
  return full;
}

bool KXWolfRoomModeFLWRPresenter::checkInGameGuest(const UserId& kanuid) {
  const KXWolfRoomUserModel* user = userOf(kanuid);
  // A user without a seat gets no toast and isn't held back; a seated one is told which kind of
  // seat he has.
  if (!user) return false;
  const bool isTarget = user->position == Pool::Center;
  room().toast(isTarget ? "已在游戏对象游戏位 无法申请排麦队列" : "已在游戏嘉宾游戏位 无法申请排麦队列", 3);
  return true;
}

// ---- What the room says

void KXWolfRoomModeFLWRPresenter::refreshGuestInfoData(const Value&) { redraw(); }

void KXWolfRoomModeFLWRPresenter::refreshExtraInfo(const Value&) {
  const Value info = room().store().getRoomInfo();  // what arrives late holds only a part of it
  m_seats.hutSwitch = asInt(info["dating_cabin_switch"]) != 0;
  if (m_seats.hutSwitch) showHuts(info["cabin_top1"]);
  m_seats.supportSwitch = asInt(info["support_switch"]) == 1;
  redraw();
}

// The first whole record after a change of game says what the room beside the show is like.
void KXWolfRoomModeFLWRPresenter::setupGameUserData(const RoomSync& sync) {
  // The argument is ignored there: the store is read, so an empty value will do.
  refreshExtraInfo({});
  SeatModePresenter::setupGameUserData(sync);
}

void KXWolfRoomModeFLWRPresenter::showHuts(const Value& huts) {
  // News without a record leaves the last number standing, though the store is still told.
  if (huts) m_seats.huts = asInt(huts["total"]);
  room().store().setRomanticRoom(huts);
}

void KXWolfRoomModeFLWRPresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                        const Value& record) {
  // Taking a seat counts only under this mode's own flag. Leaving is let through whatever the
  // flag, so that nobody stays behind on a seat.
  if (isOn && flag != m_flag) return;
  // Once the own user sits, his application is settled; otherwise faceOf would go on treating him
  // as waiting.
  if (isOn && kanuid == room().store().self.getKanuId()) m_seats.applied = Pool::NoRole;
  // Nobody brings pinned gifts to his new seat.
  const Value news = isOn ? record.copy().set("stick_gift", Value::list()) : record;
  SeatModePresenter::refreshUserSeatStatus(kanuid, isOn, flag, seatId, news);
}

void KXWolfRoomModeFLWRPresenter::changeSeatInfo(const UserId& kanuid, int from, int to) {
  // The move goes on only if clearSeatFor agrees.
  if (clearSeatFor(kanuid, from, to)) SeatModePresenter::changeSeatInfo(kanuid, from, to);
}

void KXWolfRoomModeFLWRPresenter::refreshSeatApplyStatus(int status, int flagRole) {
  // Any status but 1 ends the waiting. The role decides which empty seats show as applied and
  // which are locked.
  m_seats.applied = status == 1 ? Pool::Role(flagRole) : Pool::NoRole;
  redraw();
}

void KXWolfRoomModeFLWRPresenter::receivePushEventIMData(int eventId, const Value& push) {
  // News for another room is dropped; news that names no room is taken as meant for this one.
  if (!push || (push["cid"] && !sameId(push["cid"], room().store().getRoomId()))) return;
  KXModeFLWRGameGuestMode* guest = m_seats.getItemByKanuId(push["kanuid"].text());
  // Cases that break out are followed by a redraw. Those that return have either done what they
  // need themselves or touched nothing that is drawn from the seats here.
  switch (eventId) {
    case LightStatus:
    case BurstGift:
      if (guest) guest->light_status = asInt(push["newLightStatus"]);
      break;
    case NotYouGift:
      // The comma keeps both changes under the one condition, so neither is tried without a guest.
      if (guest) guest->light_status = asInt(push["newLightStatus"]), guest->loved = false;
      break;
    case GoodManGift:
    case LoveGift:
      if (guest) guest->loved = asInt(push["loveStatus"]) == 1;
      break;
    case Court:
      if (guest) guest->court = asInt(push["action"]) == 1;
      break;
    case Paired: return onPaired(push["kanuid"].text());
    case LightSwitch: room().store().setAllLightStatus(push["action"]); break;
    case TopHut:
      if (m_seats.hutSwitch) showHuts(push);
      return;
    case Support: m_seats.updateSupport(push); break;
    case SupportSwitch:
      m_seats.supportSwitch = asInt(push["open"]) == 1;
      // Only a stated 0 wipes the amounts. The fallback of -1 keeps a push without the field from
      // passing for one.
      if (asInt(push["open"], -1) == 0) m_seats.clearSupport();
      break;
    case GoToHut: m_hut = push["gotoStr"].text(); return goToHutIfReady();
    case HeartStage:
      // The first test is needed too: with an unknown user and a free centre seat both pointers
      // are null and would compare equal.
      if (!guest || guest != m_seats.target()) return;
      guest->heartKanuid = push["datingHeartBeatKanuid"].text();
      guest->heartStage = asInt(push["datingStage"]);
      // Choice and stage are written before this, since the announcement looks up the chosen guest
      // through the target's record.
      if (guest->heartStage == HeartAnnounce) showAnnouncement();
      break;
    default: return;
  }
  redraw();
}

// ---- A pair

void KXWolfRoomModeFLWRPresenter::onPaired(const UserId& kanuid) {
  // All that needs the two is done before peiDuiSuccess, which empties their seats. The card gets
  // copies of them as persons; if one isn't known here, the list stays empty and only the time of
  // the card runs.
  const KXModeFLWRGameGuestMode *target = m_seats.target(), *guest = m_seats.getItemByKanuId(kanuid);
  std::vector<Person> pair;
  if (target && guest) {
    services.singleGameOver(target->kanuid, kanuid, "配对");
    pair = {*target, *guest};
  }
  showPair(pair);
  m_seats.peiDuiSuccess(kanuid);
  if (room().running.sound) room().running.sound->playSound(room().resource(MatchSound));
  redraw();
}

// One card at a time: the next pair takes the place of the last. The card has its time also where somebody has closed
// it, and where there is none, since this phone doesn't know both: the hut waits for it.
void KXWolfRoomModeFLWRPresenter::showPair(const std::vector<Person>& pair) {
  // The timer starts only with a new card. A second pair that comes after 3 of the 5 seconds
  // replaces the first and is shown for the 2 that are left.
  if (!m_card) {
    m_card = services.frontContainerView->add<HostView>().fill();
    room().page().after(CardSeconds, life, [this] {
      m_card.reset();
      m_wasCardShown = true;
      goToHutIfReady();
    });
  }
  m_card->removeAll();
  // Holds back the jump until this card's time is over, even if the hut is already known.
  m_wasCardShown = false;
  if (!pair.empty()) showPairCard(room(), *m_card, pair);
}

// It waits for whoever is on another page, or on the phone.
void KXWolfRoomModeFLWRPresenter::goToHutIfReady() {
  constexpr double LookAgain = 0.5;
  // Called both when the card's time ends and when the hut's address arrives. Whichever comes
  // first stops here, and the later one goes on.
  if (!m_wasCardShown || m_hut.empty()) return;
  if (!isOnTop(room().page()) || isCalling(room())) {
    // Looks again every half second, and starts from the top, so that all conditions are tested
    // anew.
    return room().page().after(LookAgain, life, [this] { goToHutIfReady(); });
  }
  m_wasCardShown = false;
  // The address is taken out as it is used, so a further look that is still pending finds it empty
  // and doesn't jump again.
  jumptoOtherRoom(room(), {.gotoText = ledToOwnHut(std::exchange(m_hut, ""))});
}

void KXWolfRoomModeFLWRPresenter::showAnnouncement() {
  const KXModeFLWRGameGuestMode* chosen = m_seats.chosen();
  if (!chosen) return;
  constexpr double HeadShare = 70. / 375;
  const Rect place = StageEffect::covering(room());
  // The head keeps its share of the column: at a width of 375 it is 70 across, and its box with
  // the 20 for the name is 90 high.
  const double side = room().screen().column * HeadShare;
  m_announcement = std::make_unique<StageEffect>(room(), *services.frontContainerView,
                                                 StageEffect::Look{"couple_found_1", place, black(0.5)},
                                                 [this] { m_announcement.reset(); });
  HostView& head =
      m_announcement->view().add<HostView>().size(180, side + 20).centerX().top(place.y + place.height * 0.4);
  head.add<HostImageView>()
      .image(room().bridge().pictureUrl(chosen->avatar))
      .size(side, side)
      .corner(side / 2)
      .centerX();
  HostLabel& name =
      head.add<HostLabel>().text(room().bridge().substringToIndex(8, chosen->name)).size(180, 20).top(side);
  name.font(12, Weight::Semibold).color(white()).align(Align::Center);
  m_announced = std::make_unique<KeyFramePlayer>(room().page());
  m_announced->add(Ref<HostView>(head), headOfAnnouncement);
  m_announced->play({});
}

void KXWolfRoomModeFLWRPresenter::showLoveRoomList() { m_huts = showHutList(room(), services.jump); }

// ---- Seats

bool KXWolfRoomModeFLWRPresenter::isHost() const { return room().store().roles.checkSelfIsHost(); }

KXWolfRoomModeFLWRPresenter::Face KXWolfRoomModeFLWRPresenter::faceOf(int position) const {
  const Pool::Role role = Pool::roleOf(position), applied = m_seats.applied;
  const bool hasOtherRole = ownGuest() && Pool::roleOf(ownGuest()->position) != role;
  // Locks come first, since they hold whatever else is true. Somebody on seat 3 finds seat 1
  // locked, because its role differs, while the other free guest seats offer a change. NoRole is
  // 0, so without an application the last test falls away.
  if (room().store().roles.checkSelfIsGuest() || hasOtherRole || (applied && applied != role)) return Face::Locked;
  // Tested before the host's face: whoever sits is offered a change of seat.
  if (ownGuest()) return Face::Change;
  if (isHost()) return Face::Invite;
  return applied ? Face::Applied : Face::Apply;
}

void KXWolfRoomModeFLWRPresenter::tapSeat(int position) {
  const Pool::Role role = Pool::roleOf(position);
  // The host is served before the refusals, which are meant for those who want a seat themselves.
  if (isHost()) return services.openRoomFunction(KXRoomFunction::InviteList, role);
  if (isRefused(Refusals) || m_seats.applied) return;
  // Somebody already seated moves and needs no new application.
  if (ownGuest()) return tapEmptySeat(position);
  applyFor(role);
}

void KXWolfRoomModeFLWRPresenter::applyFor(Pool::Role role) {
  // Further taps are swallowed until the answer clears the flag, so one application is under way
  // at a time. That it was accepted as waiting is noted in refreshSeatApplyStatus, not here.
  if (std::exchange(m_isApplying, true)) return;
  room().api().call(op::micApply, {{"flag", m_flag}, {"flag_role", int(role)}}, life, [this](const ApiReply& reply) {
    m_isApplying = false;
    if (reply.ok) sayApplied(room(), "申请成功，等待主持人操作");
  });
  services.openRoomFunction(KXRoomFunction::UpperSeatRemind, 0);
}

std::vector<menuItem> KXWolfRoomModeFLWRPresenter::menuItems(const KXWolfRoomUserModel& user) const {
  std::vector<menuItem> items = SeatModePresenter::menuItems(user);
  std::ranges::reverse(items);
  return items;
}

void KXWolfRoomModeFLWRPresenter::openSupportList(const KXModeFLWRGameGuestMode& guest) const {
  room().api().DDStatistic("zc001");
  showSupportList(room(), *services.menuContainerView,
                  {.kanuid = guest.kanuid,
                   .name = guest.name,
                   .title = "的支持榜",
                   .unit = "支持",
                   .ask = op::flwrsupportList,
                   .isPaged = false,
                   .valueKey = "support",
                   .value = m_seats.supportOf(guest.kanuid)},
                  services.avatarViewAction);
}

// ---- The host and the target lead

void KXWolfRoomModeFLWRPresenter::pair(const KXModeFLWRGameGuestMode& guest) {
  const KXModeFLWRGameGuestMode* target = m_seats.target();
  // The same conditions under which dropVainQuestions lets the question stand.
  if (!isHost() || !target || guest.light_status == LightOff) return;
  const auto cut = [this](const std::string& name) { return room().bridge().substringToIndex(6, name); };
  // Remembered so that each redraw can compare the named two with those who sit there.
  m_pair = {target->kanuid, guest.kanuid};
  m_pairQuestion = ask(room().page(), {.title = "配对后,双方将进入zire，确定要将 " + cut(target->name) + " 与 " +
                                                cut(guest.name) + "配对吗？",
                                       .answers = {{"取消", {}},
                                                   {"确定", life.guard([this, id = guest.kanuid] {
                                                      // The id was copied when the question was put,
                                                      // because the guest's seat may have changed hands by
                                                      // the time of the answer.
                                                      room().api().call(op::flwrPeiDui, {{"guestid", id}});
                                                    }),
                                                    QuestionCard::Confirm}}});
}

void KXWolfRoomModeFLWRPresenter::court(const KXModeFLWRGameGuestMode& guest) {
  // Sends the opposite of the present state: 0 to a guest who has the turn, 1 to one who hasn't.
  // His field changes with the Court push.
  if (isHost()) room().api().call(op::flwrGaoBai, {{"guestid", guest.kanuid}, {"status", int(!guest.court)}});
}

void KXWolfRoomModeFLWRPresenter::openDecidingGifts(const KXModeFLWRGameGuestMode& guest) const {
  services.avatarViewAction(
      {.user = guest, .showGift = true, .giftListId = GiftListAppID::GiftAppID_FLWR_Deciding, .showCard = false});
}

void KXWolfRoomModeFLWRPresenter::selectHeart() {
  room().api().DDStatistic("xiangqinxindong001");
  const auto seated = std::ranges::count_if(m_seats.seats, [](const auto& seat) { return seat->isHaveSeatUser(); });
  // The count includes the target's own seat, so 1 means that he sits alone and 2 that there is a
  // guest to choose.
  if (seated < 2) return room().toast("暂无游戏嘉宾，请有游戏嘉宾时再选择", 1);
  room().api().call(op::selectHeartBeat);
  m_selectHeart = std::make_unique<KXWolfRoomModeFLWRSelectHeart>(
      room(), m_seats, *services.frontContainerView, [this](int position) { return m_stage->placeOf(position); },
      [this](const UserId& kanuid) {
        // An empty id closes the selection without a choice. The id is used before the reset,
        // which destroys the selection that handed it over.
        if (!kanuid.empty()) confirmHeart(kanuid);
        m_selectHeart.reset();
      });
}

void KXWolfRoomModeFLWRPresenter::confirmHeart(const UserId& kanuid) const {
  room().api().call(op::confirmHeartBeat, {{"kanuid", kanuid}}, life, [this](const ApiReply& reply) {
    // The text is taken from "em", and from "errmsg" where that is lacking.
    if (!reply.ok) room().toast(reply.error["em"].text(reply.error["errmsg"].text()), 2);
  });
}

void KXWolfRoomModeFLWRPresenter::announceHeart() const {
  room().api().call(op::announceHeartBeat);
  room().api().DDStatistic("xiangqinxindong004");
}

// ---- A guest answers

bool KXWolfRoomModeFLWRPresenter::maySwitchLight() const {
  // Only lamps that are off (0) or on (1) can be switched; burst (2) and out (3) are final for the
  // guest. The room's common switch must not be at 0 either.
  return ownGuest() && ownGuest()->light_status <= LightOn && room().store().getAllLightStatus() != 0;
}

void KXWolfRoomModeFLWRPresenter::toggleLight() {
  if (!m_seats.target()) return room().toast("没有游戏嘉宾");
  if (!maySwitchLight()) return;
  // Asks for 1 when the lamp is off and for 0 when it is on. The lamp itself follows with the
  // LightStatus push.
  room().api().call(op::flwrLightChange, {{"action", int(ownGuest()->light_status == LightOff)}});
}

void KXWolfRoomModeFLWRPresenter::burstLight() {
  if (!maySwitchLight()) return;
  // The condition just tested goes along with the offer, so it is withdrawn if the lamp can't be
  // switched any more.
  offer({"explode_light", "KXWolfRoomFLWR_BaoDeng_Flag", "没有游戏嘉宾，不能赠送爆灯礼物", "礼物数据为空 爆灯失败",
         "赠送爆灯礼物需要支付", &KXWolfRoomModeFLWRPresenter::maySwitchLight});
}

void KXWolfRoomModeFLWRPresenter::sendGoodCard() {
  offer({"dating_good_card", "KXWolfRoomFLWR_GoodMan_Flag", "没有游戏嘉宾，不能赠送你是好人礼物",
         "礼物数据为空 你是好人没有送出", "赠送你是好人礼物需要支付", &KXWolfRoomModeFLWRPresenter::mayDecline});
}

// The price is asked for each time, until the user has had enough of the question. Each is given once: the news puts
// the button out.
void KXWolfRoomModeFLWRPresenter::offer(const SpecialGift& kind) {
  if (!m_seats.target()) return room().toast(kind.noTarget, 2);
  const UserId target = m_seats.target()->kanuid;
  const Value gift = m_seats.stickGiftData[kind.key];
  if (gift.empty()) return room().toast(kind.noGift, 2);
  // One entry for each kind of gift, made at the first offer and used again later. The map keeps
  // only a view of the key, which holds because the keys are literals.
  OfferedGift& offered = m_gifts.try_emplace(kind.key, room().page()).first->second;
  offered.receiver = target;
  offered.mayGive = kind.mayGive;
  Sale::Terms terms = termsOf(
      room(),
      {.giftId = gift["id"], .appId = gift["category"], .receiver = target, .refused = "网络请求失败，请稍后重试"}, "");
  terms.question.clear();
  terms.newsWithin = 3;
  // Only a stored "1" skips the question and buys at once; nothing stored, or "0", leads to it.
  if (room().host().preferences.get(kind.silenced) != "1") {
    // The kind is captured by value: the callers pass a temporary that is gone once offer returns,
    // while the question may come later.
    terms.ask = [this, kind, price = gift["pricelabel"].text()](const std::function<void()>& yes) -> HostView& {
      const auto answer = [&](std::string_view silence) {
        // The choice is stored first and the purchase goes on after it. Cancelling does neither,
        // so the question comes again next time.
        return [&kept = room().host().preferences, key = kind.silenced, silence, yes] {
          kept.set(key, std::string(silence));
          yes();
        };
      };
      return ask(room().page(),
                 {.message = StyledText(std::string(kind.question) + price + ",确认支付吗？"),
                  .answers = {{"确认，以后不再提醒", answer("1")}, {"确认，每次消费提醒", answer("0")}, {"取消", {}}},
                  .stacked = true});
    };
  }
  offered.sale.buy(terms);
}

}  // namespace kx::room
