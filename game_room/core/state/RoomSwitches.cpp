/*
 * Answers what the room allows from two sources: fields of the room info, and the GameMode entry
 * that mode() finds for the stored model_type. That entry is looked up anew at each call, so a
 * changed type counts at once. setRoomFlowCard and setSimpleScreen store first and tell others
 * afterwards, so a listener that asks back gets the new state.
 */
#include "game_room/core/state/RoomSwitches.h"

#include <algorithm>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGifts.h"

namespace kx::room {
namespace {

using enum GameType;
// Counts for a gift whose entry has no readable price; a mode without an entry gets price 0.
constexpr double UsualBarragePrice = 9;

bool listed(const Value& list, auto&& wanted) {
  const auto items = list.items();
  return std::any_of(items.begin(), items.end(), wanted);
}

}  // namespace

const GameMode& RoomSwitches::mode() const { return gameMode(gameType(m_info["model_type"])); }

int RoomSwitches::getRoomFlag() const { return mode().roomFlag; }

int RoomSwitches::getCurrentGameGiftAppid() const {
  return mode().type == FLWR_SMALL_ROOM ? 0 : mode().giftAppId;  // the small room names its gifts itself
}

// Modes outside the list share one gift, whatever their own giftAppId is: LRMMV2 has 2001 but gets
// 2002 here.
int RoomSwitches::getGiftAppId() const {
  switch (mode().type) {
    case FLWR:
    case LRMM:
    case FourMediaAudio:
    case FourMediaVideo: return mode().giftAppId;
    default: return GiftListAppID::GiftAppID_SSXL;
  }
}

RoomSwitches::BarrageGift RoomSwitches::getCurrentBarrageGiftInfo() const {
  const Value gift = m_room.store().gifts.specailGiftData[mode().barrageGift];
  if (!gift) return {};
  return {gift["category"].text(), gift["id"].text(), gift["price"].num(UsualBarragePrice)};
}

bool RoomSwitches::getGameIgnoreSelfGiftState() const { return mode().type != SSXL && mode().type != SSXL_Video; }

bool RoomSwitches::canLeaveSeat() const { return mode().type != FLWR_SMALL_ROOM && m_room.store().getGameStage() <= 0; }

int RoomSwitches::getGameModeHighQuality(GameType type) const {
  const Value id = idOf(type);
  // A listed type wins over the room-wide number: with high_quality 0 and the list [15, "18"],
  // type 18 still gives 1.
  const bool always = listed(m_info["high_quality_models"], [&](const Value& model) { return sameId(model, id); });
  return always ? 1 : number("high_quality");
}

bool RoomSwitches::isRankTypeOpened(KXModeRankType type) const {
  const Value open = m_info["model_rank_type_list"];
  const auto wanted = static_cast<double>(type);
  // No list opens every rank type, an empty list none.
  return open.isNone() || listed(open, [&](const Value& rank) { return rank.num(-1) == wanted; });
}

void RoomSwitches::setRoomFlowCard(const Value& card) {
  // Any state but 1 clears the stored card; the event goes out in both cases.
  m_info.set("flow_card", card["state"].num() == 1 ? card : Value());
  m_room.events().post(FlowCardStatus{});
}

void RoomSwitches::setSimpleScreen(const Value& value) {
  const int state = asInt(value, -1);
  // Unreadable input is kept as -1 and shows no toast.
  m_info.set("simpleScreen", state);
  if (state == 0) {
    m_room.events().post(CloseEffect{});
    m_room.toast("已关闭 礼物特效和入场动效!", 2);
  } else if (state == 1) {
    m_room.toast("已开启 礼物特效和入场动效!", 2);
  }
}

}  // namespace kx::room
