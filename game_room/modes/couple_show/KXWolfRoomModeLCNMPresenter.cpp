/*
 * Follows the stages of the couple game as the server announces them; the host's button only asks
 * the server for the next one. The state found on joining and a pushed stage both go through
 * enter(), which stores the stage, refills the seats, rebuilds the stage's view where needed and
 * starts films and messages. Smaller pushes change guests, hearts, crown or MVP in place. init()
 * has to come first, because the methods use the views it creates directly.
 */
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/toast/KZToast.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/KXRoomInstructionView.h"
#include "game_room/modes/StepButton.h"
#include "game_room/modes/SupportList.h"
#include "game_room/modes/couple_show/KXRoomLCNMCouplePresenter.h"
#include "game_room/modes/couple_show/KXRoomLCNMSendGiftEffecView.h"
#include "game_room/modes/couple_show/KXRoomLCNMStepMainPresenter.h"
#include "game_room/modes/couple_show/KXRoomLCNMmvpSeat.h"
#include "game_room/modes/couple_show/coupleEffects.h"
#include "game_room/modes/couple_show/coupleLook.h"

namespace kx::room {
namespace {

constexpr double DrawnWidth = 375, RulesHeightByWidth = 3.66;
constexpr int FewestGuests = 2;
constexpr Color Plate = black(0.15);

constexpr SeatRefusal Refusals[] = {
    {.reason = SeatRefusal::Waits, .toApply = "已申请过游戏嘉宾，请等待主持人抱上座位", .seconds = 2},
    {.reason = SeatRefusal::NoHost, .toApply = "没有主持人时无法申请成为游戏嘉宾", .seconds = 2},
    {.reason = SeatRefusal::BesideHost, .toApply = "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试", .seconds = 2},
};

// By stage: its name in the seat bar, what the host's button says, and what everybody hears when it begins.
constexpr struct {
  // The rows are indexed by CoupleStage and must keep its order. A row with an empty name is left
  // out of the seat bar.
  std::string_view name, button, toast;
} stages[] = {{"", "开始游戏", ""},
              {"邂逅", "下一阶段", "开始游戏\n嘉宾互相表达爱意"},
              {"倾心", "下一阶段", "嘉宾选择心仪对象"},
              {"示爱", "结束游戏", "公布心仪对象"}};

// The values count up from 1001, so Guests is 1005. A new one put in between would shift those
// behind it away from the server's numbers.
enum Push : int { StageBegins = 1001, GuestsAndCrown, CrownAndHearts, Mvp, Guests };

}  // namespace

KXWolfRoomModeLCNMPresenter::KXWolfRoomModeLCNMPresenter(const ModeServices& given)
    : SeatModePresenter(
          given, {.refusals = Refusals, .applied = "游戏嘉宾申请成功", .logsReturn = true, .sparesGuest = false}),
      m_seats(addSeats<KXWolfRoomModeLCNMDataPool>()) {}
KXWolfRoomModeLCNMPresenter::~KXWolfRoomModeLCNMPresenter() = default;

void KXWolfRoomModeLCNMPresenter::init() {
  m_surface = addSurface(CoupleBoard, room().screen().column / DrawnWidth);
  m_mvpSeat = std::make_unique<KXRoomLCNMmvpSeat>(room(), *m_area, [this](const Value& mvp) { openMvpCard(mvp); });
  m_stepButton = std::make_unique<StepButton>(room(), *services.gameControlView, [this] { return step(); });
  m_gifts = std::make_unique<KXRoomLCNMSendGiftEffecView>(room(), *services.beforeGameContainerView);
}

void KXWolfRoomModeLCNMPresenter::destroy() {
  SeatModePresenter::destroy();
  if (m_couples) services.hostAndGameViewColor(Plate);  // the couples' sky is not for the next game
  m_question.reset();
  m_stageEffect.reset();
  m_finish.reset();
  // An effect that is cut off still has to give back its turn, or the room's next effect would go
  // on waiting. The exchange empties the member before the call, so the turn is given back once.
  if (m_finished) std::exchange(m_finished, {})();
  m_gifts.reset();
  m_stepButton.reset();
  m_mvpSeat.reset();
}

std::vector<std::string> KXWolfRoomModeLCNMPresenter::getGameStepList() const {
  std::vector<std::string> names;
  for (const auto& stage : stages) {
    if (!stage.name.empty()) names.emplace_back(stage.name);
  }
  return names;
}

void KXWolfRoomModeLCNMPresenter::gameIntroduceClick() {
  room().api().DDStatistic("lcnmhelp");
  showInstruction(room(), "couple_rules", RulesHeightByWidth);
}

void KXWolfRoomModeLCNMPresenter::setChatViewMarginTop(double top) { m_stepButton->setTop(top); }

// ---- What the server says

void KXWolfRoomModeLCNMPresenter::setupGameUserData(const RoomSync& sync) {
  setApplied(false);  // the room says at once if the own user still waits
  // The stage is used as an index into `stages`, so a number outside is drawn to the nearest one:
  // 7 becomes Couples.
  const int found = std::clamp(room().store().getGameStage(), int(Gathering), int(Couples));
  // With Found as the cause, enter() plays no film, shows no message and leaves the microphones as
  // the list gives them.
  enter({stage(), found, StageChange::Found, sync.roomInfo});
}

void KXWolfRoomModeLCNMPresenter::receivePushEventIMData(int eventId, const Value& push) {
  switch (eventId) {
    case StageBegins:
      // The old stage is taken along here, because enter() overwrites it and still has to compare
      // the two.
      enter({stage(), std::clamp(asInt(push["stage"]), int(Gathering), int(Couples)), StageChange::Begun, push});
      return room().events().post(UpdateCurrentOnMicUsers{});
    case GuestsAndCrown:
    case Guests: m_seats.updateEterGame(push["dating_info"]); break;
    case CrownAndHearts:
      // Hearts and crown move only in the two middle stages. News of them that comes in another
      // stage is dropped.
      if (stage() != Meeting && stage() != Choosing) return;
      // An empty crownId leaves the crown where it is; it does not take it away.
      if (const std::string crowned = push["crownId"].text(); !crowned.empty()) m_seats.wearCrown(crowned);
      if (KXWolfRoomUserModel* guest = userOf(push["kanuid"].text()))
        guest->like_value = push["heartBeatValue"].whole();
      break;
    case Mvp:
      // The record is kept in every stage but shown here only while a round runs.
      m_mvp = push.copy();
      if (roundRuns()) m_mvpSeat->changeMVP(m_mvp);
      return;
    default: return;
  }
  redraw();
}

// The one that the server has pushed wins over what it says later.
void KXWolfRoomModeLCNMPresenter::refreshExtraInfo(const Value& info) {
  if (info["mvp"].empty()) return;
  if (!m_mvp) m_mvp = info["mvp"].copy();
  m_mvpSeat->changeMVP(m_mvp);
}

// ---- Stages

void KXWolfRoomModeLCNMPresenter::enter(const StageChange& change) {
  const bool begins = change.cause == StageChange::Begun;
  // Without a preStage, or when the stage was merely found, this is None, and none of the films
  // that depend on the stage before will play.
  const int before = begins ? asInt(change.info["preStage"], StageChange::None) : StageChange::None;
  if (change.to == Gathering && before == Choosing) playFailure();
  if (change.to == Gathering && before == Couples) playFinishes();  // while they still sit side by side

  // The stage must be set before the list is applied, because the pool chooses between seat number
  // and place in the list by it.
  m_seats.currentGameStep = change.to;
  room().store().setGameStage(change.to);
  m_seats.updateEterGame(change.info["dating_info"]);
  if (begins) followChannel();

  const bool changes = change.to != change.from;
  // If the same stage is announced again, an open question stays.
  if (changes) m_question.reset();
  // A new view is needed on the way into Gathering and on the way into or out of Couples. From
  // Gathering to Meeting and on to Choosing the same one stays and is only redrawn.
  if (changes && (change.to == Gathering || change.to == Couples || change.from == Couples)) m_board.reset();
  if (!m_board) buildStage();
  // The last stage sets a picture of its own through the callback given in buildStage(), which the
  // plain colour would replace.
  if (change.to != Couples) services.hostAndGameViewColor(Plate);
  redraw();
  room().events().post(RefreshMicStatus{});

  // After Choosing the film comes first, and endStageEffect() shows the tip when it is over.
  // Whoever joins in the last stage sees no film and gets the tip at once.
  if (change.to == Couples && before == Choosing) {
    playCouplesFound();
  } else {
    showLoveTip();
  }
  if (begins) announce(change.to);
}

void KXWolfRoomModeLCNMPresenter::buildStage() {
  services.menuContainerView->removeAll();
  m_gifts->clearAnimations();
  m_surface->removeAll();
  // The pointer does not own its stage. It is cleared at each rebuild and set again only for the
  // last stage, so the other methods can use it as the test for that stage.
  m_couples = nullptr;
  if (stage() != Couples) {
    addStage<KXRoomLCNMStepMainPresenter>(*this, *m_surface);
    return;
  }
  m_couples = &addStage<KXRoomLCNMCouplePresenter>(
      *this, *m_surface, [this](std::string_view movie) { services.hostAndGameViewImage(std::string(movie)); });
}

void KXWolfRoomModeLCNMPresenter::announce(int stage) {
  if (stage == Meeting) services.menuContainerView->removeAll();  // it offers what is not allowed any more
  if (isOnTop(room().page()))
    KZToast(room().page(), stages[stage].toast, {.seconds = 1, .background = {24, 12, 6, 0.88}, .width = 200});
  // Back at the start the MVP of the past game is dropped. With m_mvp empty, refreshExtraInfo()
  // accepts one from the server's info again.
  if (stage != Gathering) return;
  m_mvp = {};
  m_mvpSeat->changeMVP({});
}

// A stage's list does not know how the microphones stand; the voice channel does, of the others.
void KXWolfRoomModeLCNMPresenter::followChannel() {
  for (const auto& guest : m_seats.seats) {
    // MuteSound and the own microphone are left alone. For the others an entry of true in
    // audioMute closes the microphone, while false or no entry opens it.
    if (guest->mic_status == MuteSound || guest->kanuid == ownId()) continue;
    const auto muted = media.audioMute.find(guest->uid);
    guest->mic_status = muted != media.audioMute.end() && muted->second ? CloseSound : OpenSound;
  }
}

void KXWolfRoomModeLCNMPresenter::redraw() {
  // None has no row in `stages`, so nothing may be drawn before a stage has been entered.
  if (stage() == StageChange::None) return;
  SeatModePresenter::redraw();
  // A host who loses the role loses the open question too, and so cannot confirm it any more.
  if (!isHost()) m_question.reset();
  if (m_question) m_question->message(StyledText(question()));  // couples find each other while the host thinks
  // With one guest the button gets an empty label, with two it offers to start. Later stages keep
  // their button even if guests leave.
  const bool waits = stage() == Gathering && m_seats.getGameGuestCount() < FewestGuests;
  m_stepButton->show(waits ? "" : stages[stage()].button, stage());
}

// ---- The host leads

double KXWolfRoomModeLCNMPresenter::step() {
  // The same limit is checked once more at the press. The number returned is how long the button
  // rests, here 2 instead of the usual time.
  if (stage() == Gathering && m_seats.getGameGuestCount() < FewestGuests) {
    room().toast("游戏嘉宾至少需要两人哦", 1);
    return 2;
  }
  // Gathering and Meeting have no question and go on at once. Choosing and Couples wait for the
  // host to confirm.
  if (const std::string message = question(); message.empty()) {
    sendStep(stage());
  } else {
    // The stage is fixed when the question is put, so the answer sends the step that its text
    // speaks of, even if stage() has changed since.
    const auto go = life.guard([this, from = stage()] { sendStep(from); });
    m_question = ask(room().page(), {.title = "提示",
                                     .message = StyledText(message),
                                     .answers = {{"取消", {}}, {"确认", go, QuestionCard::Confirm}}});
  }
  return StepButton::UsualRest;
}

// Besides step(), redraw() calls this for an open question, so the number of pairs in the text
// follows the seats.
std::string KXWolfRoomModeLCNMPresenter::question() const {
  if (stage() == Couples) return "点击确定将结束此轮游戏，同时清空人气情缘值和心动值，是否结束游戏";
  if (stage() != Choosing) return "";
  return "没配对成功的用户将无法进入下一阶段，是否确定进入下一阶段,当前成功配对数:" +
         std::to_string(m_seats.getMacthCount()) + "对";
}

void KXWolfRoomModeLCNMPresenter::sendStep(int from) {
  // The server gets the stage being left plus one: 1 from Gathering, 4 from Couples, which ends
  // the game. Nothing changes locally until its StageBegins push arrives.
  room().api().call(op::lcnmStepNotice, {{"noticeid", from + 1}});
}

// ---- Guests

bool KXWolfRoomModeLCNMPresenter::isHost() const { return room().store().roles.checkSelfIsHost(); }

int KXWolfRoomModeLCNMPresenter::numberOf(const UserId& kanuid) const {
  const KXWolfRoomUserModel* guest = userOf(kanuid);
  // This is the number the guest has held, not the present place: in the last stage whoever sits
  // in seat 1 may still be number 5.
  return guest ? guest->position : 0;
}

// One choice is sent at a time. Who has thought better of it meanwhile sends the last one when the answer has come.
void KXWolfRoomModeLCNMPresenter::choose(const KXWolfRoomUserModel& guest) {
  // If A is sent and the user then picks B and C before the answer, m_wish ends as C. Only C is
  // sent afterwards, and B is passed over.
  m_wish = guest.kanuid;
  if (std::exchange(m_isChoosing, true)) return;
  room().api().call(op::lcnmHeartSelect, {{"like_kanuid", m_wish}}, life, [this, sent = m_wish](const ApiReply&) {
    m_isChoosing = false;
    // The guest is looked up anew because he may have left his seat during the wait. A wish that
    // came too late for the stage is dropped as well.
    const KXWolfRoomUserModel* const wished = userOf(m_wish);
    if (m_wish != sent && wished && stage() == Choosing) choose(*wished);
  });
}

void KXWolfRoomModeLCNMPresenter::openSupportList(const KXWolfRoomUserModel& guest) const {
  room().api().DDStatistic("lcnmheart");
  showSupportList(room(), *services.beforeGameContainerView, {.kanuid = guest.kanuid, .name = guest.name},
                  services.avatarViewAction);
}

void KXWolfRoomModeLCNMPresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                        const Value& record) {
  // The own seat is read before the base class handles the news, as the leaving user may not be
  // found in it afterwards.
  const KXWolfRoomUserModel* own = ownSeat();
  if (!isOn && !roundRuns() && own && own->kanuid == kanuid && room().running.sound)
    room().running.sound->closePreviewView();
  SeatModePresenter::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record);
}

// Nobody comes between the two of a couple.
void KXWolfRoomModeLCNMPresenter::changeSeatInfo(const UserId& kanuid, int from, int to) {
  if (!m_couples) SeatModePresenter::changeSeatInfo(kanuid, from, to);
}

void KXWolfRoomModeLCNMPresenter::syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                                                     const std::string& avatar) {
  SeatModePresenter::syncMaskedUserInfo(kanuid, maskState, name, avatar);
  // The MVP is a record apart from the seats, so a changed mask has to be written into it as well.
  if (!sameId(m_mvp["kanuid"], kanuid)) return;
  m_mvp.set("name", name).set("avatar", avatar).set("maskState", maskState);
  m_mvpSeat->changeMVP(m_mvp);
}

void KXWolfRoomModeLCNMPresenter::openMvpCard(const Value& mvp) const {
  services.avatarViewAction({.user = Person::from(mvp), .giftListId = GiftListAppID::GiftAppID_LCNM});
}

// ---- Effects

void KXWolfRoomModeLCNMPresenter::playFailure() {
  m_stageEffect = showCoupleFailed(room(), *services.frontContainerView, [this] { endStageEffect(); });
}

void KXWolfRoomModeLCNMPresenter::playCouplesFound() {
  // enter() has already refilled the seats in the order of the server's list, so this shows the
  // new couples and not the old seating.
  m_stageEffect =
      showCouplesFound(room(), *services.frontContainerView, m_seats.couplesFromFirst(), [this] { endStageEffect(); });
}

void KXWolfRoomModeLCNMPresenter::endStageEffect() {
  // The film has to be dropped first, since showLoveTip() does nothing while one is held.
  m_stageEffect.reset();
  showLoveTip();
}

// Under a film nobody would see it pop up.
void KXWolfRoomModeLCNMPresenter::showLoveTip() {
  if (m_couples && !m_stageEffect) m_couples->showFirstLoveTipAnimationIfNeed();
}

// Each couple has its moment, in turn with all other large effects of the room.
void KXWolfRoomModeLCNMPresenter::playFinishes() {
  constexpr double Pause = 0.5;
  // The couples are copied into their start functions, because the seats are refilled before a
  // queued film begins.
  for (const Couple& couple : m_seats.couples()) {
    room().events().post(
        AddRoomEffect{.owner = life, .start = [this, couple](std::function<void()> finished) {
                        // The callback is kept in a member so that destroy() can give back the
                        // turn if the film does not reach its end.
                        m_finished = std::move(finished);
                        m_finish = showCoupleFinish(room(), *services.frontContainerView, couple, [this] {
                          // The film goes at once, but the next effect may begin only half a
                          // second later. The reset stays last because it can destroy the very
                          // callback that is running here.
                          room().page().after(Pause, life, [this] { std::exchange(m_finished, {})(); });
                          m_finish.reset();
                        });
                      }});
  }
}

void KXWolfRoomModeLCNMPresenter::dealGiftEffectMessage(const UserId& sender, const UserId& receiver) {
  const SeatPoint from = getGameUserPosition(sender, 0), to = getGameUserPosition(receiver, 0);
  // Both ends need a position with a level, and a gift to oneself does not fly.
  const bool flies = stage() == Meeting || stage() == Choosing;
  if (flies && sender != receiver && from.level && to.level)
    m_gifts->showEffect({sender, receiver}, from.point, to.point);
}

// Between large heads there is room beside them for the number of a gift that all receive.
std::vector<GiftTarget> KXWolfRoomModeLCNMPresenter::getAllPositionGiftInfo() {
  std::vector<GiftTarget> targets = SeatModePresenter::getAllPositionGiftInfo();
  if (!m_couples) return targets;
  // On a column of 375 points a single couple moves the targets by 24.5 to the left and down,
  // several couples by 16. On a column of 750 these become 49 and 32.
  const double away = (m_couples->coupleCount() == 1 ? 24.5 : 16) * room().screen().column / DrawnWidth;
  // Only the first two targets are moved; the minimum keeps the loop inside a shorter list.
  for (std::size_t i = 0; i < std::min<std::size_t>(targets.size(), 2); ++i) {
    targets[i].point = targets[i].point + Point{-away, away};
    targets[i].type = 2;
  }
  return targets;
}

void KXWolfRoomModeLCNMPresenter::showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) {
  SeatModePresenter::showSeatAllMicGiftView(
      kanuid, {1, gift.num, gift.gift_icon_url});  // all heads are too small for the wide form
}

}  // namespace kx::room
