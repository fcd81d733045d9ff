#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Store = StoreFixture;

TEST_F(Store, mergesKeyByKeyAndNeverTakesAKeyAway) {
  store.setRoomInfo(parseJson(R"({"room_name": "a", "user_info": {"kanuid": "7", "badge": {"name": "old"}}})"));
  const Value known = store.getRoomInfo();
  store.setRoomInfo(parseJson(R"({"user_info": {"kanuid": "7"}, "hot_num": 5})"));
  store.setRoomInfo({});
  EXPECT_EQ(toJson(known), R"({"roomid":"100","room_name":"a","user_info":{"kanuid":"7"},"hot_num":5})");
}

TEST_F(Store, tellsTheDockOfItsGiftAtEachMerge) {
  Binder binder;
  std::string told;
  binder.watch([&] { return store.dock.residentGiftInfo(); }, [&](const Value& gift) { told += toJson(gift); });
  store.setRoomInfo(Value::map({{"bottom_gift", Value::map({{"id", 1}})}}));
  store.setRoomInfo(Value::map({{"new_bottom_gift", Value::map({{"id", 2}})}}));
  store.setRoomInfo(Value::map({{"hot_num", 3}}));  // the same gift: nothing to tell
  store.setRoomInfo({});
  EXPECT_EQ(told, R"({"id":1}{"id":2})");
}

TEST_F(Store, showsInTheTopBarWhatSettersWriteAlsoAfterTheBarHasNewData) {
  Binder binder;
  std::string told;
  binder.watch(
      [&] { return store.topViewInfo.data()->hot_num(); },
      [&](std::int64_t hot) { told += std::to_string(hot) + "=" + std::to_string(store.getRoomHotNum()) + " "; });
  store.setRoomHotNum("12");
  store.setRoomInfo(Value::map({{"hot_num", 30}, {"room_name", "星"}, {"is_good", 1}, {"favorite", 0}}));
  store.setupTopInfoData();
  store.setRoomHotNum(31);
  store.setRoomHotNum({});
  EXPECT_EQ(told, "12=12 30=30 31=31 0=0 ");
  EXPECT_FALSE(store.getRoomInfo().has("hot_num"));

  const auto data = store.topViewInfo.data();
  EXPECT_EQ(data->room_name(), "星");
  EXPECT_TRUE(data->is_good());
  EXPECT_EQ(data->favorite(), 0);
  store.setRoomFavorite("1");
  EXPECT_EQ(data->favorite(), 1);
  store.setRoomFavorite("x");
  EXPECT_EQ(store.getRoomFavorite(), 0);
}

TEST_F(Store, aWatcherMayReplaceTheBarsDataWhileASetterWritesIt) {
  Binder binder;
  binder.watch([&] { return store.topViewInfo.data()->room_name(); },
               [&] {
                 if (store.getRoomName() != "b") store.setupTopInfoData(), store.setRoomName("b");
               });
  store.setRoomName("a");
  EXPECT_EQ(store.topViewInfo.data()->room_name(), "b");
}

TEST_F(Store, readsWhateverFormTheServerGave) {
  EXPECT_EQ(store.getRoomNotice(), "欢迎来到本房间!");
  EXPECT_EQ(store.getGameMode(), GameType::None);
  EXPECT_FALSE(store.roomStatus);
  store.setRoomInfo(parseJson(R"({"roomid": 1001, "model_type": "105", "stage": "2", "all_light_status": "x",
                                  "is_good": "1", "hot_num": [], "room_notice": ""})"));
  EXPECT_EQ(store.getRoomId(), "1001");
  EXPECT_EQ(store.getGameMode(), GameType::Spy);
  EXPECT_EQ(store.getGameStage(), 2);
  EXPECT_EQ(store.getAllLightStatus(), 0);
  EXPECT_TRUE(store.getIsGoodNum());
  EXPECT_EQ(store.getRoomHotNum(), 0);
  EXPECT_EQ(store.getRoomNotice(), "");
}

TEST_F(Store, givesTheAppItsCopies) {
  const auto shared = [&](const char* key) { return phone.host.wolf.get(key).value_or("-"); };
  store.setRoomInfo(
      parseJson(R"({"owner_info": {"kanuid": "5", "tags": ["a", {"b": 1}]}, "host_info": {"kanuid": "6"}})"));
  EXPECT_EQ(shared("kxwolf_owner_info"), R"({"kanuid":"5","tags":{"1":"a","2":{"b":1}}})");
  EXPECT_EQ(shared("kxwolf_host_info"), "-");
  store.setHostInfo(Value::map({{"kanuid", "8"}}));
  EXPECT_EQ(shared("kxwolf_host_info"), R"({"kanuid":"8"})");
  store.clearHostInfo();
  EXPECT_EQ(shared("kxwolf_host_info"), "{}");
  EXPECT_TRUE(store.getRoomInfo()["host_info"].isMap());
  store.setOralRedStatus(1);
  EXPECT_EQ(shared("kxwolf_bag_command_status"), "1");

  phone.host.wolf.set = nullptr;  // an app without the shared texts
  store.setHostInfo(Value::map({{"kanuid", "9"}}));
  EXPECT_EQ(store.getRoomInfo()["host_info"]["kanuid"].text(), "9");
}

TEST_F(Store, forgetsTheGameThatWasPlayedAndNothingElse) {
  store.setRoomInfo(
      parseJson(R"({"model_type": 3, "host_info": {"kanuid": "1"}, "guest_info": {"kanuid": "2"}, "stage": 2,
      "marry_infos": [1], "chatting_info": [2], "vip_info": 1, "bridegroom_list": [3], "teamModeType": 1})"));
  store.clearGameData();
  EXPECT_EQ(toJson(store.getRoomInfo()),
            R"({"roomid":"100","model_type":3,"host_info":{"kanuid":"1"},"guest_info":{"kanuid":"2"},"stage":0,)"
            R"("marry_infos":{},"chatting_info":{},"all_light_status":1,"friend_info":{},"love_info":{},)"
            R"("cabin_top1":{},"dating_info":{}})");
}

TEST_F(Store, tracesTheVisitByTheAppsIdFirst) {
  EXPECT_EQ(store.getRoomTraceId(), "");
  store.setRoomTraceId("own");
  EXPECT_EQ(store.getRoomTraceId(), "own");
  phone.host.wolf.set("kx_wolf_room_trace_id", "the app's");
  EXPECT_EQ(store.getRoomTraceId(), "the app's");
  phone.host.wolf.get = nullptr;
  EXPECT_EQ(store.getRoomTraceId(), "own");

  phone.host.setUnixTime(1'706'922'307);  // 3 February 2024, 09:05:07
  store.setUUID(123);
  EXPECT_EQ(store.getUUID(), "123-0203090507");
  store.setUUID({});
  EXPECT_EQ(store.getUUID(), "unknown");
}

}  // namespace
}  // namespace kx::room
