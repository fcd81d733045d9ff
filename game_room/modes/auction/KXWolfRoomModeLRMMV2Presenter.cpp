/*
 * Runs the auction in a room: it turns the server's news into changes of the shared seat data and
 * has the stage draw them. setupGameUserData takes in a whole state, receivePushEventIMData a
 * single move of the auction, and the refresh and sync methods news of one person. They change
 * m_seats first and redraw afterwards, since the stage is drawn from that data. init has to come
 * before such news, because it makes the game presenter and the stage that the handlers use. A new
 * step goes through enter, which notes it in the seat data and in the room's store.
 */
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2Presenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/modes/auction/KXRoomLRMMV2GameMainUI.h"
#include "game_room/modes/auction/KXWolfRoomLRMMV2GiftMenuView.h"
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2Guide.h"
#include "game_room/modes/auction/auctionBanners.h"

namespace kx::room {
namespace {

using Define = KXRoomLRMMV2Define;
using Player = KXRoomLRMMV2PlayerInfo;

// The values run on from 1400, so Started is 1401 and StepTwoValues 1405. They are compared with
// the server's event ids, so a new entry in the middle would shift those after it.
enum Push : int { SettingStatus = 1400, Started, StepTwo, Ended, Ranking, StepTwoValues };
// AnySeat fits each kind of seat: a lookup takes the first one found, and seat news goes to guests
// of honour and auction alike.
enum SeatFlag : int { AnySeat = 0, BidderFlag = 5 };

constexpr std::string_view StartSound = "2019/08/05/1565009511160-Yq_Auction_Start.mp3",
                           DealSound = "2019/08/05/1565009511176-Yq_Auction_Deal.mp3";

}  // namespace

KXWolfRoomModeLRMMV2Presenter::KXWolfRoomModeLRMMV2Presenter(const ModeServices& given)
    : KXWolfRoomModeBasePresenter(given), m_seats(addSeats<KXWolfRoomModeLRMMV2DataPool>(given.room)) {}
KXWolfRoomModeLRMMV2Presenter::~KXWolfRoomModeLRMMV2Presenter() = default;

void KXWolfRoomModeLRMMV2Presenter::init() {
  // Before the stage, which is built on it.
  m_game = std::make_unique<KXRoomLRMMV2GamePresenter>(services, m_seats);
  m_stage = &addStage<KXRoomLRMMV2GameMainUI>(*m_game, addSurface(KXRoomLRMMV2GameMainUI::Board));

  m_seats.giftSkinChanged.add(life, [this] { redraw(); });
  room().events().answer<GetAuctionBar>(life, [this](const auto&) { return makeAuctionBar(*m_game); });
}

// The step is read before the base tears down, and m_game goes last because the stage was built on
// it. Afterwards m_game is null, so no more news may be passed in.
void KXWolfRoomModeLRMMV2Presenter::destroy() {
  if (m_seats.currentGameStep == AuctionStarted) room().events().post(DismissGiftPanel{});
  KXWolfRoomModeBasePresenter::destroy();
  m_dealFilm.reset();
  m_game.reset();
}

void KXWolfRoomModeLRMMV2Presenter::redraw() { m_stage->updateUI(); }

// ---- Asked by others

bool KXWolfRoomModeLRMMV2Presenter::checkSeatIsFull(int seatType) {
  const bool full = KXWolfRoomModeBasePresenter::checkSeatIsFull(seatType);
  // Asking has an effect: a yes also tells the user. It suits an attempt to take the seat, not a
  // silent test; the same holds for checkInGameGuest.
  if (full) room().toast("当前没有空闲的游戏嘉宾位啦", 2);
  return full;
}

bool KXWolfRoomModeLRMMV2Presenter::checkInGameGuest(const UserId& kanuid) {
  const bool isSeated = m_seats.isGameGuest(kanuid);
  if (isSeated) room().toast("已在拍卖嘉宾游戏位 无法申请排麦队列", 3);
  return isSeated;
}

// Somebody may sit on several seats; a flag says which one is meant.
SeatPoint KXWolfRoomModeLRMMV2Presenter::getGameUserPosition(const UserId& kanuid, int flag) {
  using enum KXWolfRoomLRMMV2UserPosition;
  // Each kind of seat that a head can have needs a row here, as the row found below is used
  // without a further check.
  constexpr struct {
    KXWolfRoomLRMMV2UserPosition seat;
    int flag, level;
  } kinds[] = {{Seller, Define::SeatFlag, 1}, {Buyer, BidderFlag, 2}, {HonorGuest, Define::HonorGuestFlag, 3}};
  for (const KXRoomLRMMV2HeadView* head : m_stage->seats()) {
    // Free seats have an empty id too, so an empty kanuid would otherwise match one of them.
    if (kanuid.empty() || head->kanuid() != kanuid) continue;
    const auto& kind = *std::ranges::find(kinds, head->seat(), [](const auto& each) { return each.seat; });
    const Rect place = head->headView().frameInWindow();
    // Somebody who is guest of honour and buyer at once is found twice: flag 5 passes over the
    // guest's seat and gives level 2, while AnySeat gives whichever the stage lists first.
    if (flag == AnySeat || kind.flag == flag) return {kind.level, place.center(), place.width};
  }
  return {};
}

// One target for each taken seat, so a person on two seats is listed twice.
std::vector<GiftTarget> KXWolfRoomModeLRMMV2Presenter::getAllPositionGiftInfo() {
  std::vector<GiftTarget> targets;
  for (const KXRoomLRMMV2HeadView* head : m_stage->seats()) {
    if (!head->kanuid().empty()) targets.push_back({head->kanuid(), head->headView().frameInWindow().center()});
  }
  return targets;
}

// ---- The server moves the auction on

void KXWolfRoomModeLRMMV2Presenter::setupGameUserData(const RoomSync& sync) {
  // Without a stage in the sync the present step stays; a number beyond the second stage is held
  // at the second stage.
  const int step = std::clamp(asInt(sync.roomInfo["stage"], m_seats.currentGameStep), 0, int(AuctionStepTwo));
  // The old seller, offer and step are kept here because the lines below overwrite them and the
  // comparisons need both sides.
  const AuctionPlayer before = m_seats.sellerInfo;
  const std::optional<AuctionData> offer = m_seats.auctionData;
  const int stepBefore = m_seats.currentGameStep;
  if (step != stepBefore) m_game->stageChanged();
  m_game->hostChanged();
  // Before initGameInfo, or it would wipe what the sync has just brought.
  if (step == AuctionSetting) m_seats.clearData();  // the end of an auction may have been missed
  m_seats.currentGameStep = step;
  m_seats.initGameInfo(sync);
  const AuctionPlayer& seller = m_seats.sellerInfo;
  // Counts as another offer only if both are known and differ. The same seller with a new offer is
  // therefore not isSame, and what hung on the old sale is ended as if he had left.
  const bool isOther = offer && m_seats.auctionData && offer->offer() != m_seats.auctionData->offer();
  const bool isSame = before && seller && before->kanuid == seller->kanuid && !isOther;
  // The flag outlives a sync only while the same seller is still before the start.
  if (step != AuctionSetting || !isSame) m_seats.isSetting = false;
  if (before && !isSame) m_game->sellerLeft();
  if (stepBefore != AuctionSetting && (step != stepBefore || (before && !isSame)))
    room().events().post(DismissGiftPanel{});  // the news of it were missed
  m_game->setApplied(false);                   // the room says at once if the own user still waits
  enter(step);
  // showAuctionGuide gives nothing once the guide has been seen. m_guide is then left alone, so
  // that a second sync does not drop a guide that is still open.
  whenUndisturbed(room().page(), life, [this] {
    if (Owned<HostView> guide = showAuctionGuide(room())) m_guide = std::move(guide);
  });
}

// Both places learn the step before the redraw, so the stage is drawn for the new one.
void KXWolfRoomModeLRMMV2Presenter::enter(int step) {
  m_seats.currentGameStep = step;
  room().store().setGameStage(step);
  redraw();
}

void KXWolfRoomModeLRMMV2Presenter::receivePushEventIMData(int eventId, const Value& push) {
  if (!sameId(push["cid"], room().store().getRoomId())) return;
  switch (eventId) {
    case SettingStatus:
      // isSetting is about somebody else, so the own user's news is passed over.
      if (push["kanuid"].text().empty() || m_game->isSelf(push["kanuid"].text())) return;
      m_seats.isSetting = push["status"].num() == 1;
      return redraw();
    case Started: return onAuctionStart(push);
    case StepTwo: onStepChanged(push); break;
    case Ended: onAuctionReset(push); break;
    case Ranking:
      // A push without a list keeps the old ranking.
      if (push["rankingList"]) m_seats.updateRankInfo(push["rankingList"]);
      redraw();
      break;
    case StepTwoValues: return updateStepTwoValue(push);
    default: return;
  }
  // Reached by the cases that break: the second stage, the end and the ranking, which change who
  // takes part. Those that return do not announce it.
  room().events().post(UpdateCurrentOnMicUsers{});
}

void KXWolfRoomModeLRMMV2Presenter::onAuctionStart(const Value& push) {
  m_game->stageChanged();
  // The offer has to be in place before enter draws the stage.
  m_seats.updateAuctionInfo(push["auctionInfo"]);
  m_seats.isSetting = false;
  enter(AuctionStarted);
  playSound(StartSound);
  if (m_seats.sellerInfo && !isAuctionGuideOpen(room()))
    showAuctionBegin(room(), *m_seats.auctionData, *m_seats.sellerInfo);
}

void KXWolfRoomModeLRMMV2Presenter::onStepChanged(const Value& push) {
  room().events().post(DismissGiftPanel{});
  m_game->stageChanged();
  // From here the pair is held in auctioneer and bidder. Emptying the seller's place also makes
  // the data pool report the seat as free.
  m_seats.sellerInfo = nullptr;
  m_seats.rankInfo.clear();
  m_seats.updateAuctionInfo(push["auctionInfo"]);
  m_seats.initStepTwoInfo(push);
  enter(AuctionStepTwo);
  endCompanyGifts();
}

// With a deal or without one.
void KXWolfRoomModeLRMMV2Presenter::onAuctionReset(const Value& push) {
  services.singleGameOver(push["bidder"]["kanuid"].text(), push["auctioneer"]["kanuid"].text(),
                          push["auctionInfo"]["auctionType"].text());
  room().events().post(DismissGiftPanel{});
  m_game->stageChanged();
  // Before clearData and enter, since the test still needs the bids and the step that these two
  // reset.
  if (m_seats.hasGift() || m_seats.currentGameStep == AuctionStepTwo) showDeal(push);
  m_seats.clearData();
  enter(AuctionSetting);
  endCompanyGifts();
}

// Those of the guests of honour too, whose seats outlive the stages.
void KXWolfRoomModeLRMMV2Presenter::endCompanyGifts() const {
  for (KXModeCommonBaseHead* head : m_stage->heads()) head->endCompanyGift();
}

void KXWolfRoomModeLRMMV2Presenter::showDeal(const Value& push) {
  playSound(DealSound);
  // No days means no relation of their own: the banner comes at once. Otherwise the film runs
  // first and the banner follows from its callback.
  if (push["totalDays"].num() == 0) return showAuctionDeal(room(), *services.frontContainerView, push);
  const StageEffect::Look film{"auction_deal", StageEffect::covering(room()), black(0.4)};
  // push is captured by value, as the callback runs long after this call has returned. The film is
  // dropped last, when push has been used.
  m_dealFilm = std::make_unique<StageEffect>(room(), room().layers().getLayerView(LAYER::WINDOW), film, [this, push] {
    showAuctionDeal(room(), *services.frontContainerView, push);
    m_dealFilm.reset();
  });
  // Touches end here and back does nothing, so the film cannot be closed by hand.
  m_dealFilm->view().touchable(true).swallow().onBack([] {});
}

void KXWolfRoomModeLRMMV2Presenter::updateStepTwoValue(const Value& push) {
  const auto heat = [&push](const AuctionPlayer& player, std::string_view id, std::string_view value) {
    // A value counts only if its id is that of the person now in the place, so a late push about
    // an earlier pair changes nothing.
    if (player && sameId(player->kanuid, push[id])) player->like_value = push[value].whole();
  };
  heat(m_seats.auctioneer, "auctionKanuid", "auctionValue");
  heat(m_seats.bidder, "bidderKanuid", "bidderValue");
  redraw();
}

void KXWolfRoomModeLRMMV2Presenter::playSound(std::string_view file) const {
  // A room may have no sound manager running; then it stays silent.
  if (auto* sound = room().running.sound) sound->playSound(room().resource(file));
}

// ---- Somebody has changed

void KXWolfRoomModeLRMMV2Presenter::follow(const Value& news) {
  for (const AuctionPlayer& player : m_seats.everybody()) player->follow(news);
  redraw();
}

// Unlike follow, this leaves the guests of honour out.
void KXWolfRoomModeLRMMV2Presenter::refreshSpecialSeatStatus(const Value& push) {
  for (const AuctionPlayer& player : m_seats.auctionPlayers()) player->follow(push);
  redraw();
}

// Like the two methods below, it packs the change into a small record with the kanuid, the form
// that follow hands to the players.
void KXWolfRoomModeLRMMV2Presenter::refreshUserMicStatus(const UserId& kanuid, int status, bool) {
  follow(Value::map({{"kanuid", kanuid}, {"voiceState", status}}));
}

void KXWolfRoomModeLRMMV2Presenter::syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                                                       const std::string& avatar) {
  follow(Value::map({{"kanuid", kanuid}, {"maskState", maskState}, {"name", name}, {"avatar", avatar}}));
}

void KXWolfRoomModeLRMMV2Presenter::syncUserHeadFrame(const UserId& kanuid, const Value& frame) {
  follow(Value::map({{"kanuid", kanuid}, {"headFrame", orMap(frame)}}));
}

void KXWolfRoomModeLRMMV2Presenter::refreshHostInfoData(const Value& record) {
  m_game->hostChanged();
  // Once the auction has started, a change of host leaves the applying alone.
  if (m_seats.currentGameStep == AuctionSetting) m_game->endApplying();
  follow(record);
}

void KXWolfRoomModeLRMMV2Presenter::refreshGuestInfoData(const Value& record) { follow(record); }

void KXWolfRoomModeLRMMV2Presenter::refreshSeatApplyStatus(int status, int) {
  m_game->endApplying();
  // Only status 1 means that the own user is waiting; any other ends it.
  m_game->setApplied(status == 1);
  redraw();
}

void KXWolfRoomModeLRMMV2Presenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int,
                                                          const Value& record) {
  if (kanuid.empty()) return;
  if (flag == Define::HonorGuestFlag || flag == AnySeat) honorSeatChanged(kanuid, isOn, record);
  if (flag == Define::SeatFlag || flag == AnySeat) auctionSeatChanged(kanuid, isOn, record);
}

void KXWolfRoomModeLRMMV2Presenter::honorSeatChanged(const UserId& kanuid, bool isOn, const Value& record) {
  if (isOn) {
    m_seats.updateHonorGuest(record);
  } else {
    m_stage->guestView().somebodyLeft();
    m_seats.removeHonorGuest(kanuid);
  }
  redraw();
  // After the update and the redraw, because the seat number comes from the new data; 0 means that
  // the guest got no place.
  if (const int seat = m_seats.honorSeatOf(kanuid); seat && isOn) m_stage->guestView().newPeopleSitOn(seat);
}

// Before the start the seat is the seller's. From then on he keeps it, and so do those who bid.
void KXWolfRoomModeLRMMV2Presenter::auctionSeatChanged(const UserId& kanuid, bool isOn, const Value& record) {
  // A reference to the pool's own pointer: assigning to it below seats or removes the seller for
  // all who read the pool.
  AuctionPlayer& seller = m_seats.sellerInfo;
  if (m_seats.currentGameStep >= AuctionStarted) {
    // A copy, so that the caller's record is not changed, with the id added to make sure that the
    // news names its person.
    const Value news = orMap(record).copy().set("kanuid", kanuid);
    for (const AuctionPlayer& player : m_seats.auctionPlayers())
      player->follow(news, isOn ? Player::Seated : Player::Left);
  } else if (isOn) {
    // A seller who is already there keeps his object, and with it what it has gathered.
    if (!seller || seller->kanuid != kanuid) seller = std::make_shared<Player>(record);
    if (m_game->isSelf(kanuid)) m_game->setApplied(false);
  } else if (seller && seller->kanuid == kanuid) {
    // Reached only if the one who left is the seller; anybody else's leaving does not touch the
    // seat.
    seller = nullptr;
    m_seats.isSetting = false;
    m_game->sellerLeft();
  }
  redraw();
}

void KXWolfRoomModeLRMMV2Presenter::levelRoom(const UserId& kanuid) {
  for (const AuctionPlayer& player : m_seats.everybody()) {
    // Gifts shown with the person who left are taken from the data here, and from the heads below.
    std::erase_if(player->stick_gift,
                  [&](const StickGift& gift) { return sameId(gift.companyInfo["kanuid"], kanuid); });
  }
  for (KXModeCommonBaseHead* head : m_stage->heads()) head->levelRoom(kanuid);
}

// ---- What they say and do

void KXWolfRoomModeLRMMV2Presenter::displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {
  for (KXRoomLRMMV2HeadView* head : m_stage->seats()) {
    // A free seat, an unknown uid and a volume of 0 all switch the effect off, so a speaker who
    // drops out of the map stops shining.
    const auto heard = head->info() ? volumes.find(head->info()->uid) : volumes.end();
    head->updateSeatVoiceEffect(heard != volumes.end() && heard->second > 0);
  }
}

void KXWolfRoomModeLRMMV2Presenter::audioDidMute(bool mute, std::int64_t uid) {
  KXWolfRoomModeBasePresenter::audioDidMute(mute, uid);
  for (KXRoomLRMMV2HeadView* head : m_stage->seats()) {
    // Muting ends the effect at once; after unmuting, the next volumes bring it back.
    if (mute && head->info() && head->info()->uid == uid) head->updateSeatVoiceEffect(false);
  }
}

void KXWolfRoomModeLRMMV2Presenter::receiveNormalMsg(const UserId& kanuid, const Value& text, int type) {
  if (type == 0) return m_stage->guestView().showMSG(kanuid, text.text());
  KXWolfRoomModeBasePresenter::receiveNormalMsg(kanuid, text, type);
}

void KXWolfRoomModeLRMMV2Presenter::refreshAction(const Value& push) { m_stage->guestView().refreshAction(push); }

}  // namespace kx::room
