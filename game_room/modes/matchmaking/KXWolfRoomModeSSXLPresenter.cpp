/*
 * Runs a matchmaking round: it turns the server's pushes into stages, keeps the seat pool and the
 * views in step with them, and offers the host the next step. Stage changes go through enter,
 * whether found on joining or begun by a push; it swaps guests and views in a fixed order, then
 * redraws. The host's button only asks the server through sendStep, and the stage moves when the
 * push comes back. MarryForm holds what differs between the modes built on this class, such as
 * push numbers, requests and gifts.
 */
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLPresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/question/QuestionCard.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/ResultCard.h"
#include "game_room/modes/SupportList.h"
#include "game_room/modes/matchmaking/KXWolfRoomSSXLDialogLabel.h"
#include "game_room/modes/matchmaking/voiceStages.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/values/Json.h"

namespace kx::room {

using namespace Game_Process_SSXL;

namespace {

constexpr SeatRefusal VoiceRefusals[] = {
    {SeatRefusal::NoHost, WithoutHost, WithoutHost},
    {SeatRefusal::BesideHost, "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试"},
    {SeatRefusal::Waits, "你已经申请过了", {}, true},
};

constexpr MarryForm Voice{.seats = {.refusals = VoiceRefusals,
                                    .changeRest = SeatRules::NoRest,
                                    .endsCompany = SeatRules::GettingUp,
                                    .mayHideArrow = true},
                          .firstPush = 701,
                          .mostInChoice = 5,
                          .area = {375, 274.5},
                          .notice = op::marryApiNotice,
                          .accept = op::marryApiAccept,
                          .tagList = op::marryTagList,
                          .tagSave = op::marryTagSave,
                          .likeList = op::marryLikeList,
                          .datingGifts = GiftListAppID::GiftAppID_SSXL_Dating,
                          .marriageGifts = GiftListAppID::GiftAppID_SSXL_Marring,
                          .goodCards = {.giftAppId = GiftListAppID::GiftAppID_SSXL_GoodPersonCard,
                                        .gift = "marry_good_card",
                                        .asksInOneSentence = true,
                                        .logsFailures = true,
                                        .card = {43, 53},
                                        .dialogHeight = 0,
                                        .cardTop = 0,
                                        .scale = 1,
                                        .degrees = 360,
                                        .seconds = 1.2,
                                        .changeSeats = 1.2,
                                        .gone = 1.3},
                          .start = StepButton::Look::HighGold,
                          .laterSteps = StepButton::Look::HighGold,
                          .choiceFilm = "marry_enter",
                          .loveFilm = "marry_enter_love",
                          .choiceLeavesPins = true,
                          .pairIsHeardLong = true,
                          .mayStartAgain = true};

// By the server's number of the step.
constexpr std::string_view buttons[] = {"", "开始游戏", "下一阶段", "流局", "下一阶段", "下一阶段", "流局", "喜结良缘"};

constexpr std::string_view LogKind = "SSXL_INFO";
constexpr double ResultSeconds = 2.6, ButtonRest = 2;

// Where a stage begins: its sound, and what its guests are told.
constexpr struct {
  // Indexed by stage, with nothing for Ready; a new stage needs its entry at the same place.
  std::string_view sound, result;
} entries[] = {{},
               {"2019/08/12/1565592317727-yq_Marriage_zhuanchang_0812.mp3", ""},
               {"2019/08/05/1564978617451-sg_yuanlaishini.mp3", "交友成功!"},
               {"2019/08/05/1564978617458-sg_zhenqingbiaobai.mp3", "结缘成功!"}};
constexpr std::string_view CountdownSound = "2019/08/05/1564978617453-sg_xintiao.mp3",
                           PairSound = "2019/08/05/1564978617431-yq_Marriage_xijieliangyuan.mp3";

void play(const RoomContext& room, std::string_view sound) {
  // Without a sound manager the stage goes on silently.
  if (room.running.sound) room.running.sound->playSound(room.resource(sound));
}

}  // namespace

KXWolfRoomModeSSXLPresenter::KXWolfRoomModeSSXLPresenter(const ModeServices& given)
    : KXWolfRoomModeSSXLPresenter(given, Voice) {}
KXWolfRoomModeSSXLPresenter::KXWolfRoomModeSSXLPresenter(const ModeServices& given, const MarryForm& form)
    : VideoSeats(given, form.seats), m_form(form), m_seats(addSeats<Pool>(form.mostInChoice)) {}
KXWolfRoomModeSSXLPresenter::~KXWolfRoomModeSSXLPresenter() = default;

void KXWolfRoomModeSSXLPresenter::init() {
  const ScreenMetrics& screen = room().screen();
  // The smaller ratio wins, so the area fits both ways: 750 by 667 gives min(2, 1) = 1.
  m_scale = std::min(screen.column / 375, screen.height / 667);
  m_surface = addSurface(m_form.area, m_scale);
  m_stepButton = std::make_unique<StepButton>(room(), *services.gameControlView, [this] { return step(); });
}

void KXWolfRoomModeSSXLPresenter::destroy() {
  VideoSeats::destroy();
  m_question.reset();
  m_tagDialog.reset();
  m_cards.reset();
  m_title.reset();
  m_finish.reset();
  m_digits.reset();
  m_rising.clear();
  m_broken.clear();
  m_stepButton.reset();
}

// May be called between init and destroy only, since the button exists just then.
void KXWolfRoomModeSSXLPresenter::setChatViewMarginTop(double top) { m_stepButton->setTop(top); }

// ---- What the server says

void KXWolfRoomModeSSXLPresenter::setupGameUserData(const RoomSync& sync) {
  setApplied(false);  // the room says at once if the own user still waits
  // Whoever has closed his dialog without a choice tells nobody.
  for (const auto& guest : m_seats.seats) guest->isSettingTags = false;
  // A stored number outside the stages is pulled to the nearest one, so 7 becomes Confession.
  const int found = std::clamp(room().store().getGameStage(), int(Ready), int(Confession));
  // Marked as Found, so enter shows the stage without the sound, film and result card of one that
  // has just begun.
  enter({stage(), found, StageChange::Found, sync.roomInfo});
}

void KXWolfRoomModeSSXLPresenter::receivePushEventIMData(int eventId, const Value& push) {
  // Pushes are numbered from firstPush: with 701 there, event 703 arrives as 2.
  pushed(eventId - m_form.firstPush, push);
}

// Cases that break have changed the pool and share the redraw at the end. Those that return have
// either gone through enter, which redraws itself, or changed nothing. guest is null when the push
// names nobody in the pool, so the cases that use it test it first.
void KXWolfRoomModeSSXLPresenter::pushed(int push, const Value& info) {
  Guest* guest = m_seats.getItemByKanuId(info["kanuid"].text());
  switch (push) {
    case StartOne: return enter({stage(), Engagement, StageChange::Begun, info});
    case StartTwo: return enter({stage(), Choose, StageChange::Begun, info});
    case StartThree: return enter({stage(), Confession, StageChange::Begun, info});
    case RegretEnd: return enter({stage(), Ready, StageChange::Begun, info});
    case PerfectEnd: return finish(info);
    case CountDown: countDown(); break;
    case StartLabel:
      if (guest) guest->isSettingTags = true;
      break;
    case EndLabel:
      if (!guest) return;
      guest->isSettingTags = false;
      guest->tags = asWords(info["tags"]);
      break;
    case HearBeatListChanged:
      if (guest) guest->setContributeList(info["contribute_list"]);
      break;
    case CrownChanged: m_seats.wearCrown(info["kanuid"].text()); break;
    case LikeValueChanged:
    case LikeValueInChoice:
      if (guest) guest->like_value = info["like_value"].whole();
      break;
    case AcceptPlayer:
      if (stage() != Choose || !guest) return;
      m_seats.choice = Pool::Accepted;
      // A guest counts as chosen when choseKanuid is his own id; this is what isChosen looks for.
      guest->choseKanuid = guest->kanuid;
      break;
    case RefuseAllPlayer:
      if (stage() != Choose) return;
      m_seats.choice = Pool::RefusedAll;
      // The choice is stored at once, so the host's next step already follows it, but the refusal
      // is shown only when the flying cards call back.
      m_cards->fly(heads(), [this] {
        m_showsRefusal = true;
        redraw();
      });
      break;
    case GuestsChanged: takeGuests(info["marry_infos"]); break;
    default: return;
  }
  redraw();
  showHearts();
}

void KXWolfRoomModeSSXLPresenter::takeGuests(const Value& list) {
  for (const Value& record : list.items()) logIncomplete(record);
  m_seats.updateEterGame(list);
}

void KXWolfRoomModeSSXLPresenter::logIncomplete(const Value& record) const {
  for (const std::string_view field : {"name", "kanuid", "avatar"}) {
    // Ends at the first empty field, so a record with several gaps is logged once.
    if (record[field].text().empty()) return room().api().log2Kibana(LogKind, toJson(record), "update--fail-");
  }
}

// ---- Stages

void KXWolfRoomModeSSXLPresenter::enter(const StageChange& change) {
  const bool changes = change.to != change.from, begins = change.cause == StageChange::Begun;
  const bool talkBegins = change.from == Ready && change.to == Engagement;  // on the seats that stand there
  // The talk keeps the views of Ready because setCurGameStep keeps the guests in the same case;
  // the two conditions have to stay alike.
  if (changes && !talkBegins) dropStage();
  if (talkBegins) endCompanyGifts();
  m_seats.setCurGameStep(change.to);
  // Without a number from the server a new stage starts with an open choice, while a repeated one
  // keeps what is known.
  m_seats.choice = asInt(change.info["choose_stage"], changes ? Pool::Open : m_seats.choice);
  // Has to run before takeGuests, which leaves in place whoever the list does not name.
  m_seats.keepOnly(change.info["marry_infos"]);  // a stage names all of its guests
  takeGuests(change.info["marry_infos"]);
  room().store().setGameStage(change.to);
  if (changes) {
    m_isCountedDown = false;
    m_question.reset();
  }
  // Joining after a refusal shows it at once. A stage that is merely told again leaves the flag
  // alone, as the cards may still be flying.
  if (changes || !begins) m_showsRefusal = m_seats.choice == Pool::RefusedAll;
  if (changes && !talkBegins) buildStage();
  if (change.to == Ready && (changes || m_form.mayStartAgain)) m_stepButton->rest(0);  // nothing is left to wait for
  redraw();
  showHearts();
  syncVideos();
  room().events().post(RefreshMicStatus{});
  if (begins) announce(change.to);
}

// Its seats point at guests whom the pool is about to free.
void KXWolfRoomModeSSXLPresenter::dropStage() {
  hideVideos();
  services.menuContainerView->removeAll();
  m_cards.reset();
  m_rising.clear();
  m_broken.clear();
  m_hearts.clear();
  m_board.reset();
  m_surface->removeAll();
}

void KXWolfRoomModeSSXLPresenter::buildStage() {
  m_cards = std::make_unique<GoodCards>(room(), m_seats, m_form.goodCards, *services.frontContainerView);
  m_board = makeStage(*m_surface);
}

std::unique_ptr<SeatStage> KXWolfRoomModeSSXLPresenter::makeStage(HostView& area) {
  return makeVoiceStage(*this, area);
}

// Engagement gets its title right away. The two later stages first show a film, if the form has
// one, and a card with the guests; the title follows from the card's callback.
void KXWolfRoomModeSSXLPresenter::announce(int stage) {
  if (stage == Ready) return;
  play(room(), entries[stage].sound);
  if (stage == Engagement) return showTitle(stage);
  const std::string_view film = stage == Choose ? m_form.choiceFilm : m_form.loveFilm;
  if (!film.empty()) services.backImageView(std::string(film));
  // m_resultShown names the stage whose card is up. A second push for it stops here, so sound and
  // film may run twice but the card is not doubled.
  if (std::exchange(m_resultShown, stage) == stage) return;  // told twice
  ResultCard result{.title = entries[stage].result,
                    .seconds = ResultSeconds,
                    .hasHearts = stage == Choose,
                    .firstAbove = stage == Choose};
  for (const auto& guest : m_seats.seats) {
    ResultCard::User& user = result.users.emplace_back(ResultCard::User{*guest, guest->like_value});
    if (user.name.empty()) user.name = "玩家名";
  }
  showResultCard(room(), *services.frontContainerView, result, life.guard([this, stage] {
    // Reset only if still about this stage: when Confession has begun meanwhile, its mark must
    // stay.
    if (m_resultShown == stage) m_resultShown = StageChange::None;
    showTitle(stage);
  }));
}

void KXWolfRoomModeSSXLPresenter::showTitle(int stage) {
  m_title = showStageTitle(room(), *services.beforeGameContainerView, stage, [this] { m_title.reset(); });
}

void KXWolfRoomModeSSXLPresenter::countDown() {
  // Set before the early return, since nextStep needs it even when the digits are already running
  // or no stage is built.
  m_isCountedDown = true;
  if (m_digits || !m_board) return;
  for (KXModeCommonBaseHead* head : heads()) {
    head->clearup();
    head->clearTips();
  }
  // The badges are cleared in the pool as well, or the redraw after this push would bring them
  // back.
  for (const auto& guest : m_seats.seats) guest->mic_gift_message = {};
  services.menuContainerView->removeAll();
  m_stepButton->rest(DaojishiSeconds);
  play(room(), CountdownSound);
  m_digits = showDaojishi(room().page(), *services.beforeGameContainerView);
  // m_digits also tells that a countdown is running; freeing it one second after the end lets the
  // next one start.
  room().page().after(DaojishiSeconds + 1, life, [this] { m_digits.reset(); });
}

void KXWolfRoomModeSSXLPresenter::finish(const Value& info) {
  // The closing film needs exactly two seats of Confession. It comes before enter, which clears
  // the pool that one and other refer to.
  if (stage() == Confession && m_seats.seats.size() == Pool::PairCount) {
    const Guest &one = *m_seats.seat(1), &other = *m_seats.seat(2);
    m_finish = showMerryFinish(room(), *services.frontContainerView, one, other, [this] { m_finish.reset(); });
    services.singleGameOver(one.kanuid, other.kanuid, "配对");
    play(room(), PairSound);
  }
  enter({stage(), Ready, StageChange::Begun, info});
}

void KXWolfRoomModeSSXLPresenter::redraw() {
  if (stage() == StageChange::None) return;
  VideoSeats::redraw();
  if (m_cards) m_cards->choiceChanged();
  const Step next = nextStep();
  // The question is closed when its step no longer fits or the own user has stopped being host. If
  // somebody gets the crown while the host is asked about breaking off, a late yes would end a
  // round that can go on.
  if (next != m_asked || !room().store().roles.checkSelfIsHost()) m_question.reset();
  // The tag dialog belongs to the seat it was opened for, so it closes when the own guest leaves
  // or moves.
  if (!ownGuest() || ownGuest()->position != m_tagSeat) m_tagDialog.reset();
  m_stepButton->show(buttons[next], next, next == Start ? m_form.start : m_form.laterSteps);
}

// ---- The host leads

KXWolfRoomModeSSXLPresenter::Step KXWolfRoomModeSSXLPresenter::nextStep() const {
  switch (stage()) {
    case Engagement: return !m_seats.crowned() ? FailXiang : m_isCountedDown ? EndCountdown : ToZeYuan;
    case Choose: return m_seats.choice == Pool::RefusedAll ? FailZeYuan : ToLove;
    case Confession: return Perfect;
    default: return Start;
  }
}

// Returns how long the button rests after a press. Only the start has conditions; the other steps
// count as MayStart. A start that was sent returns 0 where the form lets the host start again,
// while a refused one rests 2 like the others.
double KXWolfRoomModeSSXLPresenter::step() {
  const Step next = nextStep();
  pressed(next);
  const Pool::StartCheck check = next == Start ? m_seats.getStartGame() : Pool::MayStart;
  if (check == Pool::MayStart) {
    sendStep(next);
    if (next == Start && m_form.mayStartAgain) return 0;
  } else {
    room().toast(check == Pool::NobodySits ? "没有游戏嘉宾，无法开始游戏" : "游戏嘉宾标签未设置完毕", 1);
  }
  return ButtonRest;
}

void KXWolfRoomModeSSXLPresenter::sendStep(Step step) {
  const auto send = [this, step] {
    // A good reply needs no work here, as the new stage arrives as a push.
    room().api().call(m_form.notice, {{"noticeid", int(step)}, {"source", 0}}, life,
                      [this, step](const ApiReply& reply) {
                        if (!reply.ok) stepFailed(step, reply);
                      });
  };
  const bool endsGame = step == FailXiang || step == FailZeYuan;
  if (!endsGame) return send();
  // Remembered so that redraw can tell whether the open question still fits the round.
  m_asked = step;
  m_question = askYesOrNo(room().page(), "流局后，所有人踢为观众，确定要这么做吗", life, send);
}

void KXWolfRoomModeSSXLPresenter::stepFailed(Step step, const ApiReply& reply) {
  // Just the two steps that break off a round show the server's message; a failure of the others
  // passes without a word here.
  if (step == FailXiang || step == FailZeYuan) room().api().showFailure({.toast = Toast::Message}, reply);
}

// ---- Guests

void KXWolfRoomModeSSXLPresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                        const Value& record) {
  KXWolfRoomApiManager& api = room().api();
  api.log2Kibana(LogKind, toJson(record), "通知某人上下座2");
  if (roundRuns() && !userOf(kanuid)) return;  // no guest of this round
  if (isOn) logIncomplete(record);
  if (!isOn) {
    api.log2Kibana(LogKind, "_stage=" + std::to_string(stage()) + ",_kanuid=" + kanuid, "underSeatByKanuId");
    if (roundRuns() && flag == HostSeat) return;  // the seat beside the game, not the one in it
  }
  VideoSeats::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record);
  // Looked up after the base class has done its part, since the change of seat may have altered
  // who is found under this id.
  KXWolfRoomUserModel* user = userOf(kanuid);
  if (isOn || stage() < Choose || !user) return;
  // Else pinned gifts go along with who leads the room now.
  const RoomRoles& roles = room().store().roles;
  const bool leads = roles.checkIsHostByKanuId(kanuid) || roles.checkIsGuestByKanuId(kanuid);
  // Who loses pinned gifts is turned round in Choose if the form says so: there a plain guest who
  // gets up loses them and a host keeps them. In Confession the host loses them and the guest
  // keeps them.
  const bool losesPins = m_form.choiceLeavesPins && stage() == Choose ? !leads : leads;
  if (!losesPins) return;
  user->stick_gift.clear();
  redraw();
}

void KXWolfRoomModeSSXLPresenter::refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) {
  // A status of 0 or less is dropped, so the seat keeps the last one that was above 0.
  if (status > 0) VideoSeats::refreshUserMicStatus(kanuid, status, enteredAgain);
}

// Between two rounds nobody keeps a seat that he could come back to.
void KXWolfRoomModeSSXLPresenter::refreshSpecialSeatStatus(const Value& push) {
  if (roundRuns()) VideoSeats::refreshSpecialSeatStatus(push);
}

void KXWolfRoomModeSSXLPresenter::syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                                                     const std::string& avatar) {
  for (const auto& seat : m_seats.seats) {
    // Supporters hold their own copy of the avatar, and one person may support several guests, so
    // all lists are searched to the end.
    for (Guest::Supporter& supporter : seat->contribute_list) {
      if (supporter.kanuid == kanuid) supporter.avatar = avatar;
    }
  }
  VideoSeats::syncMaskedUserInfo(kanuid, maskState, name, avatar);
}

// A gift may go on when its badge has gone: then it gets a new one.
void KXWolfRoomModeSSXLPresenter::updateMicGiftNumber(const UserId& kanuid, const MicGift& gift) {
  const KXWolfRoomUserModel* user = userOf(kanuid);
  const bool hasBadge = user && user->mic_gift_message.giftNumType;
  if (hasBadge) return VideoSeats::updateMicGiftNumber(kanuid, gift);
  showSeatAllMicGiftView(kanuid, gift);
}

void KXWolfRoomModeSSXLPresenter::chooseTags(const Guest& guest) {
  // redraw compares this seat with the own guest's to decide whether the dialog may stay.
  m_tagSeat = guest.position;
  m_tagDialog = showTagDialog(room(), m_tagSeat, m_form.tagList, m_form.tagSave);
}

void KXWolfRoomModeSSXLPresenter::openLikeList(const Guest& guest) const {
  showSupportList(room(), *services.beforeGameContainerView,
                  {.kanuid = guest.kanuid,
                   .name = guest.name,
                   .ask = m_form.likeList,
                   .isPaged = false,
                   .guestKey = "profile",
                   .valueKey = "value"});
}

// ---- Love

bool KXWolfRoomModeSSXLPresenter::mayAccept() const {
  // Just the guest on the first seat chooses, and only until he has accepted somebody or refused
  // all.
  return stage() == Choose && m_seats.choice == Pool::Open && ownGuest() && ownGuest() == m_seats.seat(1);
}

void KXWolfRoomModeSSXLPresenter::accept(const Guest& guest) const {
  // The reply is not used: the choice is taken over when AcceptPlayer is pushed.
  room().api().call(m_form.accept, {{"remoteid", guest.kanuid}});
}

// Gives the label and the action of the own guest's button, or nothing. In Confession both may
// give love, in Choose those who court. The one who chooses may refuse all while the choice is
// open, and has no button afterwards.
KXWolfRoomModeSSXLPresenter::Wish KXWolfRoomModeSSXLPresenter::ownWish() const {
  using This = KXWolfRoomModeSSXLPresenter;
  if (stage() < Choose || !ownGuest()) return {};
  if (stage() == Confession || ownGuest() != m_seats.seat(1)) return {"表达爱意", &This::giveLove};
  return mayAccept() ? Wish{"好人卡", &This::refuseAll} : Wish{};
}

void KXWolfRoomModeSSXLPresenter::giveLove() {
  // Love goes to the other side: in Confession the first seat gives to the second, in all other
  // cases the gift is for the first. If that seat is missing, nothing opens.
  const bool toSecond = stage() == Confession && ownGuest() == m_seats.seat(1);
  if (const Guest* loved = m_seats.seat(toSecond ? 2 : 1))
    openCards(*loved, stage() == Confession ? m_form.marriageGifts : m_form.datingGifts);
}

void KXWolfRoomModeSSXLPresenter::openCards(const Guest& guest, int giftAppId) const {
  services.avatarViewAction({.user = guest, .showGift = true, .giftListId = giftAppId, .showCard = false});
}

KXWolfRoomModeSSXLPresenter::HeartSpot KXWolfRoomModeSSXLPresenter::heartAt(const KXModeCommonBaseHead& head,
                                                                            bool isBroken) const {
  const Size size = head.size();
  // For a head of 60 by 60 a rising heart sits at (90, -30), above and to the right, and a broken
  // one at the upper right corner, (60, 0).
  return {isBroken ? Point{size.width, 0} : Point{size.width * 1.5, -size.height / 2}};
}

// Whoever has found somebody floats on hearts; those who were passed over have a broken one.
void KXWolfRoomModeSSXLPresenter::showHearts() {
  const Guest* chosen = m_seats.chosen();
  // A key for what should be seen: both of the pair, the id of the chosen guest, or nothing.
  const std::string whose = stage() == Confession ? "both" : chosen ? chosen->kanuid : "";
  // Runs after most pushes, so an unchanged key leaves the running animations alone instead of
  // starting them again.
  if (whose == m_hearts || !m_board) return;
  m_hearts = whose;
  m_rising.clear();
  m_broken.clear();
  if (whose.empty()) return;
  const auto all = heads();
  for (const KXModeCommonBaseHead* head : all) {
    if (head->kanuid().empty()) continue;
    // The first head belongs to the one who chose, so he is lucky too: with five guests and the
    // third chosen, 1 and 3 get rising hearts, and 2, 4 and 5 broken ones.
    const bool isLucky = stage() == Confession || head == all.front() || head->kanuid() == whose;
    HostView& over = head->getEffectPlayView();
    const auto [at, scale, mark] = heartAt(*head, !isLucky);
    PageHost& page = room().page();
    if (isLucky) {
      m_rising.push_back(showAixin(page, over, at, scale));
    } else {
      m_broken.push_back(std::make_unique<KXWolfRoomModeSSXLAnimationXinsui>(page, over, at, scale, mark));
    }
  }
}

}  // namespace kx::room
