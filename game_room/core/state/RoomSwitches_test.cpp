/*
 * Checks the switches through a whole store: room info, mode and stage are set, and the getters
 * are asked for what follows. Tables of cases run through one store, so what an earlier case left
 * stays unless the next one overwrites it. The last two tests use the setters and also look at the
 * event, the toast and the stored field.
 */
#include "game_room/core/state/RoomSwitches.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Switches = StoreFixture;

TEST_F(Switches, areReadFromAnyFormAndHaveDefaults) {
  // Puts the switches into one list so that a single text compares them; the order here is the
  // order of the expected values.
  const auto read = [&](const char* info) {
    store.setRoomInfo(parseJson(info));
    const RoomSwitches& s = store.switches;
    return Value::list({s.getIMClientSwitch(), s.showSocketGame(), s.isSudLoadByGameCenter(), s.getSocketEnv(),
                        s.getSimpleScreen(), s.getPromotionBroadcastSwitch(), s.getFourVideoNormalBitRate(),
                        s.getFourVideoBigBitRate(), s.getRoomBagOpen(), s.getSupportNumSwitch(), s.getFlowCardUsing()});
  };
  // With nothing stored the socket environment is true, as its fallback is 1, while the simple
  // screen and the support switch give -1.
  EXPECT_EQ(toJson(read("{}")), "[0,false,false,true,-1,0,400,800,1,-1,false]");
  EXPECT_EQ(toJson(read(R"({"client_switch": {"wolfIM": "1"}, "taiqiuChangeSwitch": "1", "isSudLoadByGameCenter": 1,
      "env": "0", "simpleScreen": "0", "broadcast": "2", "normalBitRate": "500", "bigBitRate": 900, "bag_open": 0,
      "support_switch": "1", "flow_card": {"state": "1"}})")),
            "[1,true,true,false,0,2,500,900,0,1,true]");
  // Names the same fields again, since setRoomInfo keeps those that a new map leaves out. Wrong
  // forms fall back like missing ones, and isSudLoadByGameCenter 2 is false because isOn accepts
  // exactly 1.
  EXPECT_EQ(toJson(read(R"({"client_switch": 5, "taiqiuChangeSwitch": "yes", "isSudLoadByGameCenter": 2, "env": "x",
      "simpleScreen": "x", "broadcast": [], "normalBitRate": "", "bigBitRate": "x", "bag_open": "x",
      "support_switch": "x", "flow_card": []})")),
            "[0,false,false,true,-1,0,400,800,1,-1,false]");
}

TEST_F(Switches, nameTheModeToOtherServices) {
  // The second entry has no price and so shows the fallback: LRMMV2 expects "5/9", while Spy with
  // the full entry expects "g/20".
  store.gifts.specailGiftData = parseJson(R"({"chatting_barrage": {"category": 2, "id": "g", "price": 20},
                                        "auction_barrage": {"id": 5}})");
  struct Case {
    GameType type;
    int flag, gifts, queueGift;
    std::string barrage;
    bool giftsToSelf;
  };
  using enum GameType;
  // Modes without an entry above expect "/0", an empty id and price 0. GameType{4} has flag and
  // gift 0 but still gets 2002 from the default branch of getGiftAppId.
  const Case cases[] = {{FLWR, 6, 2003, 2003, "/0", true},          {LRMMV2, 17, 2001, 2002, "5/9", true},
                        {SSXL, 7, 2002, 2002, "/0", false},         {SSXL_Video, 9, 2017, 2002, "/0", false},
                        {FLWR_SMALL_ROOM, 0, 0, 2002, "/0", true},  {FourMediaVideo, 20, 2072, 2072, "/0", true},
                        {Kill12, 1001, 2046, 2002, "/0", true},     {Spy, 1001, 2058, 2002, "g/20", true},
                        {SudGame, 1001, 3000003, 2002, "/0", true}, {GameType{4}, 0, 0, 2002, "/0", true}};
  for (const auto& [type, flag, gifts, queueGift, barrage, giftsToSelf] : cases) {
    store.setGameMode(type);
    const auto gift = store.switches.getCurrentBarrageGiftInfo();
    EXPECT_EQ(store.switches.getRoomFlag(), flag) << idOf(type);
    EXPECT_EQ(store.switches.getCurrentGameGiftAppid(), gifts) << idOf(type);
    EXPECT_EQ(store.switches.getGiftAppId(), queueGift) << idOf(type);
    EXPECT_EQ(gift.id + "/" + Value(gift.price).text(), barrage) << idOf(type);
    EXPECT_EQ(store.switches.getGameIgnoreSelfGiftState(), giftsToSelf) << idOf(type);
  }
}

TEST_F(Switches, allowByMode) {
  EXPECT_TRUE(store.switches.isRankTypeOpened(KXModeRankType::BEAUTY_GEEK));
  store.setRoomInfo(parseJson(R"({"model_rank_type_list": [], "high_quality": 0, "high_quality_models": [15, "18"]})"));
  EXPECT_FALSE(store.switches.isRankTypeOpened(KXModeRankType::BEAUTY_GEEK));
  // Replaces the rank list alone; high_quality_models from the call before must survive for the
  // checks below.
  store.setRoomInfo(parseJson(R"({"model_rank_type_list": [1, "3"]})"));
  EXPECT_TRUE(store.switches.isRankTypeOpened(KXModeRankType::BEAUTY_GEEK));
  EXPECT_FALSE(store.switches.isRankTypeOpened(KXModeRankType::MARRY));

  EXPECT_EQ(store.switches.getGameModeHighQuality(GameType::XL), 1);
  EXPECT_EQ(store.switches.getGameModeHighQuality(GameType::FourMediaAudio), 1);
  EXPECT_EQ(store.switches.getGameModeHighQuality(GameType::FLWR), 0);

  struct Case {
    GameType type;
    int stage;
    bool mayLeave;
  };
  // Kill6 is held in stage 2 and free in stage 0, while the small room refuses even in stage 0.
  for (const auto& [type, stage, mayLeave] :
       {Case{GameType::Kill6, 2, false}, Case{GameType::Kill6, 0, true}, Case{GameType::FLWR_SMALL_ROOM, 0, false}}) {
    store.setGameMode(type);
    store.setGameStage(stage);
    EXPECT_EQ(store.switches.canLeaveSeat(), mayLeave) << idOf(type) << " in stage " << stage;
  }
}

TEST_F(Switches, saySoWhenTheScreenBecomesSimple) {
  Lifetime life;
  int closed = 0;
  room.events().on<CloseEffect>(life, [&](const CloseEffect&) { ++closed; });
  struct Case {
    Value value;
    int kept, closed;
    const char* said;
  };
  for (const auto& [value, kept, closes, said] : {Case{"0", 0, 1, "已关闭 礼物特效和入场动效!"},
                                                  Case{1, 1, 0, "已开启 礼物特效和入场动效!"}, Case{"x", -1, 0, ""}}) {
    closed = 0;
    store.switches.setSimpleScreen(value);
    // Gives the toast time to appear; the longer wait at the end lets it go, or the "x" round
    // would still find it.
    phone.advance(0.5);
    EXPECT_EQ(store.switches.getSimpleScreen(), kept);
    EXPECT_EQ(closed, closes);
    // Both messages contain this text, so its absence proves that "x" showed neither; the next
    // check passes by itself when nothing is expected.
    EXPECT_EQ(phone.shows("入场动效"), *said != 0);
    EXPECT_TRUE(phone.shows(said) || !*said);
    phone.advance(3);
  }
}

TEST_F(Switches, keepAFlowCardOnlyWhileItWorks) {
  store.switches.setRoomFlowCard(Value::map({{"state", 1}, {"name", "人气卡"}}));
  EXPECT_EQ(store.switches.getFlowCardName(), "人气卡");
  // State 0 must remove the field, and not leave the card from the first call in place.
  store.switches.setRoomFlowCard(Value::map({{"state", 0}, {"name", "人气卡"}}));
  EXPECT_FALSE(store.getRoomInfo().has("flow_card"));
}

}  // namespace
}  // namespace kx::room
