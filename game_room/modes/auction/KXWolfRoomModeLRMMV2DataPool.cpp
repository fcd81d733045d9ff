/*
 * Holds the auction's state: its step, the seller, the ranking, the pair of the second step, the
 * honor guests and the data of the offer. initGameInfo fills it from a room sync, the update
 * methods from single records, and clearData empties what belongs to one auction. Each new offer
 * makes the pool ask for the gift's skin, and giftSkinChanged tells listeners when one has been
 * put on or taken off. The remaining methods derive answers from this state, such as who takes
 * part and what is still missing for the next stage.
 */
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2DataPool.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/GiftRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGifts.h"

namespace kx::room {
namespace {

// The id may stand in "baseInfo" or in the record itself, but the player is built from the whole
// record. Without an id the result is null, which stands for nobody throughout the pool.
AuctionPlayer playerOf(const Value& record) {
  const Value person = record.has("baseInfo") ? record["baseInfo"] : record;
  return asUser(person["kanuid"]).empty() ? nullptr : std::make_shared<KXRoomLRMMV2PlayerInfo>(record);
}

// The last level of a list by growing numbers that this number reaches.
std::optional<int> levelIn(const Value& list, std::int64_t number) {
  // The last match wins, not the largest, so the order of the list matters. With steps at 10, 50
  // and 100, a number of 60 gets the level of 50, and 5 gets none.
  std::optional<int> level;
  for (const Value& step : list.items()) {
    if (step["num"].num() <= double(number)) level = asInt(step["effectLv"]);
  }
  return level;
}

}  // namespace

KXWolfRoomModeLRMMV2DataPool::KXWolfRoomModeLRMMV2DataPool(RoomContext& room) : m_room(room) {
  currentGameStep = AuctionSetting;
  room.events().on<UpdateGiftSkin>(m_life, [this](const auto&) { updateGiftSkin(); });
}

// ---- Filling

void KXWolfRoomModeLRMMV2DataPool::initGameInfo(const RoomSync& sync) {
  const Value& info = sync.roomInfo;
  const Value seller = info["seller_info"], bidders = info["bidder_info"];
  // The seller is replaced in any case, by nobody if the sync names none. The ranking, the guests
  // and the offer are touched only if the sync has them.
  sellerInfo = playerOf(seller);
  if (bidders) updateRankInfo(bidders);
  // An empty list counts as well and clears all the seats; a missing one leaves them.
  if (info["vip_info"].isList()) updateHonorGuests(info["vip_info"]);
  if (seller["auction_info"]) updateAuctionInfo(seller["auction_info"]);
  // The step isn't set here, so currentGameStep must already be right when this runs.
  if (currentGameStep != AuctionStepTwo) {
    auctioneer = bidder = nullptr;  // of an auction whose end was missed
  } else {
    // The pair gets objects of its own, built from the seller's record and the first bidder's, so
    // a later change to sellerInfo or rankInfo doesn't reach it.
    if (sellerInfo) auctioneer = playerOf(seller);
    if (!bidders.empty()) bidder = playerOf(bidders[0]);
  }
  if (info["auctions_level"]) relationInfo = info["auctions_level"];
  isSynced = sync.messageType != RoomSync::Setup;
}

// The data is replaced as a whole and loses the skin it wore, so the skin is asked for again.
// askGiftSkin reads auctionData unchecked and has to come second.
void KXWolfRoomModeLRMMV2DataPool::updateAuctionInfo(const Value& record) {
  auctionData = AuctionData::from(record);
  askGiftSkin();
}

// A ranking may say nothing of microphones: whoever was in the last one keeps his.
void KXWolfRoomModeLRMMV2DataPool::updateRankInfo(const Value& list) {
  const std::vector<AuctionPlayer> before = std::exchange(rankInfo, {});
  for (const Value& record : list.items()) {
    AuctionPlayer& player = rankInfo.emplace_back(std::make_shared<KXRoomLRMMV2PlayerInfo>(record));
    const auto old = std::ranges::find(before, player->kanuid, [](const AuctionPlayer& each) { return each->kanuid; });
    if (old == before.end()) continue;
    // A known bidder starts as a copy of his former self and takes the new record over it. Whoever
    // still holds the old pointer sees no change.
    player = std::make_shared<KXRoomLRMMV2PlayerInfo>(**old);
    player->update(record);
  }
}

// Somebody the push doesn't mention stays as he is; somebody mentioned without an id becomes null.
void KXWolfRoomModeLRMMV2DataPool::initStepTwoInfo(const Value& push) {
  if (push["auctioneer"]) auctioneer = playerOf(push["auctioneer"]);
  if (push["bidder"]) bidder = playerOf(push["bidder"]);
}

// Whoever isn't named has left while the connection was lost.
void KXWolfRoomModeLRMMV2DataPool::updateHonorGuests(const Value& list) {
  for (AuctionPlayer& guest : honorGuestInfo) {
    // An empty seat matches no record and is simply set to null once more.
    const auto isHis = [&guest](const Value& record) { return guest && sameId(record["kanuid"], guest->kanuid); };
    if (std::ranges::none_of(list.items(), isHis)) guest = nullptr;
  }
  for (const Value& record : list.items()) updateHonorGuest(record);
}

void KXWolfRoomModeLRMMV2DataPool::updateHonorGuest(const Value& record) {
  const int position = asInt(record["position"]);
  // Positions count from 1 and the array from 0; a position without a seat is ignored.
  if (position < 1 || position > int(honorGuestInfo.size())) return;
  AuctionPlayer& guest = honorGuestInfo[std::size_t(position - 1)];
  const UserId kanuid = asUser(record["kanuid"]);
  if (guest && guest->kanuid == kanuid) return guest->update(record);  // what the record lacks stays
  removeHonorGuest(kanuid);                                            // nobody sits twice
  // Somebody who moves from seat 2 to seat 4 has just been taken off seat 2. A record without an
  // id empties the seat.
  guest = playerOf(record);
}

void KXWolfRoomModeLRMMV2DataPool::removeHonorGuest(const UserId& kanuid) {
  if (const int seat = honorSeatOf(kanuid)) honorGuestInfo[std::size_t(seat - 1)] = nullptr;
}

// The honor guests, relationInfo and isSynced stay, as they don't belong to a single auction.
void KXWolfRoomModeLRMMV2DataPool::clearData() {
  currentGameStep = AuctionSetting;
  sellerInfo = auctioneer = bidder = nullptr;
  rankInfo.clear();
  auctionData.reset();
}

// ---- The gift's skin: a name and a picture that the own user has chosen for it

void KXWolfRoomModeLRMMV2DataPool::askGiftSkin() {
  if (!auctionData->giftId) return;
  // A copy, because auctionData may be replaced or reset before the reply comes.
  const AuctionData asked = *auctionData;
  m_room.api().call(op::getSelectedSkinByGiftid, {{"giftid", asked.giftId}}, m_life,
                    [this, asked](const ApiReply& reply) {
                      if (!reply.ok) return;
                      // The gift's own name and icon go in first, and a skin's name or picture is
                      // added where it isn't empty.
                      Record skin = Value::map({{"giftName", asked.giftName}, {"giftIcon", asked.giftIcon}});
                      for (const auto key : {"skinName", "skinIcon"}) {
                        if (!reply.data[key].text().empty()) skin.set(key, reply.data[key]);
                      }
                      // Stored even if the auction has changed, since the skin belongs to the
                      // gift. The check below goes by gift too, so a new auction of the same gift
                      // wears it as well.
                      m_room.store().gifts.skinInfo.set(asked.giftId.text(), skin);
                      if (!auctionData || !sameId(auctionData->giftId, asked.giftId))
                        return;  // another auction runs by now
                      auctionData->wear(skin);
                      giftSkinChanged.tell();
                    });
}

// The user has changed his choice: a skin has both a name and a picture.
void KXWolfRoomModeLRMMV2DataPool::updateGiftSkin() {
  // Without an auction or a stored skin nothing changes. A stored skin that lacks its name or
  // picture is replaced by an absent Value, and listeners are told in both cases.
  const Value skin = auctionData ? m_room.store().gifts.skinInfo[auctionData->giftId.text()] : Value();
  if (!skin) return;
  const bool isWhole = !skin["skinName"].text().empty() && !skin["skinIcon"].text().empty();
  auctionData->wear(isWhole ? skin : Value());
  giftSkinChanged.tell();
}

// ---- Who is where

std::vector<AuctionPlayer> KXWolfRoomModeLRMMV2DataPool::auctionPlayers() const {
  // One person can be in here twice, for instance as seller and as auctioneer, and as separate
  // objects. Only the nulls are removed.
  std::vector<AuctionPlayer> players{sellerInfo};
  players.insert(players.end(), rankInfo.begin(), rankInfo.end());
  players.insert(players.end(), {auctioneer, bidder});
  std::erase(players, nullptr);
  return players;
}

std::vector<AuctionPlayer> KXWolfRoomModeLRMMV2DataPool::everybody() const {
  std::vector<AuctionPlayer> players = auctionPlayers();
  players.insert(players.end(), honorGuestInfo.begin(), honorGuestInfo.end());
  std::erase(players, nullptr);
  return players;
}

// Ranked bidders count up to SeatedBidders. The raw pointers belong to the pool's shared ones, so
// don't keep them across an update: updateRankInfo, for one, replaces its players.
std::vector<KXWolfRoomUserModel*> KXWolfRoomModeLRMMV2DataPool::users() const {
  std::vector<KXWolfRoomUserModel*> seated{sellerInfo.get()};
  const auto bidders = std::min<std::size_t>(rankInfo.size(), KXRoomLRMMV2Define::SeatedBidders);
  for (std::size_t i = 0; i < bidders; ++i) seated.push_back(rankInfo[i].get());
  for (const AuctionPlayer& guest : honorGuestInfo) seated.push_back(guest.get());
  seated.insert(seated.end(), {auctioneer.get(), bidder.get()});
  std::erase(seated, nullptr);
  return seated;
}

bool KXWolfRoomModeLRMMV2DataPool::isGameGuest(const UserId& kanuid) const {
  return std::ranges::any_of(std::array{sellerInfo, auctioneer, bidder},
                             [&](const AuctionPlayer& player) { return player && player->kanuid == kanuid; });
}

// Seats count from 1, which leaves 0 for nobody; removeHonorGuest relies on that.
int KXWolfRoomModeLRMMV2DataPool::honorSeatOf(const UserId& kanuid) const {
  for (std::size_t i = 0; i < honorGuestInfo.size(); ++i) {
    if (honorGuestInfo[i] && honorGuestInfo[i]->kanuid == kanuid) return int(i) + 1;
  }
  return 0;
}

// ---- What has been reached

bool KXWolfRoomModeLRMMV2DataPool::hasGift() const {
  return std::ranges::any_of(rankInfo, [](const AuctionPlayer& player) { return player->value() > 0; });
}

std::optional<KXWolfRoomModeLRMMV2DataPool::Missing> KXWolfRoomModeLRMMV2DataPool::getUnLockStep2GiftNumDiff() const {
  if (rankInfo.empty() || !auctionData) return {};
  // Takes the first of the ranking as the best and doesn't search for him, so the list must come
  // sorted.
  const KXRoomLRMMV2PlayerInfo& best = *rankInfo.front();
  const auto missing = [](double threshold, std::int64_t reached) { return std::max(threshold - double(reached), 0.); };
  // A heat threshold goes before one in gifts, and the flag says which it was. With a threshold of
  // 100, a heat of 70 leaves 30 missing and 130 leaves 0, not -30.
  if (const auto heat = auctionData->likeValueThreshold) return Missing{missing(*heat, best.like_value), true};
  if (const auto gifts = auctionData->auctionThreshold) return Missing{missing(*gifts, best.num), false};
  return {};
}

bool KXWolfRoomModeLRMMV2DataPool::hasUnLockStep2() const {
  // No ranking, no auction or no threshold means not unlocked. Comparing with 0 is exact, because
  // the amount is cut off there.
  const auto missing = getUnLockStep2GiftNumDiff();
  return missing && missing->amount == 0;
}

std::optional<std::int64_t> KXWolfRoomModeLRMMV2DataPool::totalRelationNum() const {
  if (!auctioneer || !bidder) return {};
  // Heat of 300 and 200 makes 500, but if both are the same person his 300 count once.
  return auctioneer->like_value + (auctioneer->kanuid == bidder->kanuid ? 0 : bidder->like_value);
}

bool KXWolfRoomModeLRMMV2DataPool::hasUnLockRelation7() const {
  // In the second step the pair's heat together decides, before it the first bidder's alone. An
  // incomplete pair hasn't reached it.
  if (currentGameStep == AuctionStepTwo) {
    const auto total = totalRelationNum();
    return total && double(*total) >= getRelationNum7();
  }
  return !rankInfo.empty() && double(rankInfo.front()->like_value) >= getRelationNum7();
}

std::optional<int> KXWolfRoomModeLRMMV2DataPool::getGiftEffectType(const KXRoomLRMMV2PlayerInfo& player) const {
  // Without a bid there is no effect, even if the list had a level starting at 0.
  if (player.value() <= 0 || !auctionData) return {};
  return levelIn(m_room.store().getRoomInfo()["light_config"], player.value());
}

}  // namespace kx::room
