/*
 * Runs the store against a simulated phone, whose shared texts and clock the tests set and read.
 * They check how records merge, who is told of a change, what the app receives, and how values of
 * odd types are read. The fixture starts in room 100, which is why that id turns up in expected
 * records.
 */
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

#include <utility>

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Store = StoreFixture;

TEST_F(Store, mergesKeyByKeyAndNeverTakesAKeyAway) {
  store.setRoomInfo(parseJson(R"({"room_name": "a", "user_info": {"kanuid": "7", "badge": {"name": "old"}}})"));
  // Taken before the later merges and yet compared after them: it is the live record, so it shows
  // them. The badge is gone because user_info was replaced as a whole.
  const Value known = store.getRoomInfo();
  store.setRoomInfo(parseJson(R"({"user_info": {"kanuid": "7"}, "hot_num": 5})"));
  store.setRoomInfo({});
  EXPECT_EQ(toJson(known), R"({"roomid":"100","room_name":"a","user_info":{"kanuid":"7"},"hot_num":5})");
}

TEST_F(Store, tellsWhoeverReadsAKeyOfItsChangesWhicheverWayTheyCome) {
  Binder binder;
  std::string told;
  const auto note = [&told](const std::string& what) { told += what + " "; };
  // Reads the count inside the callback for the name, which shows whether the merge had finished
  // by then.
  binder.watch([&] { return store.getRoomName(); },
               [&](const std::string& name) { note(name + "=" + std::to_string(store.getOnlineNum())); });
  binder.watch([&] { return store.getOnlineNum(); }, [&](int count) { note(std::to_string(count)); });
  binder.watch([&] { return store.roles.getHostInfo(); }, [&](const Value& host) { note(toJson(host)); });
  binder.watch([&] { return store.dock.getBottomGiftInfo(); }, [&](const Value& gift) { note(toJson(gift)); });
  const auto heard = [&] { return std::exchange(told, ""); };

  store.setRoomInfo(parseJson(R"({"room_name": "星", "online_num": "12"})"));
  EXPECT_EQ(heard(), "星=12 12 ") << "all keys are there when the first is told";
  // The record held the text "12" and now holds a number, but the getter gives 12 both times, so
  // nobody is told.
  store.setOnlineNum(12);
  store.setRoomInfo(parseJson(R"({"room_name": "星", "hot_num": 5})"));
  store.setRoomInfo({});
  EXPECT_EQ(heard(), "");
  store.setRoomName("月");
  EXPECT_EQ(heard(), "月=12 ");

  store.roles.setHostInfoMicStatus(1);
  EXPECT_EQ(heard(), "") << "there is no host to write it to";
  store.setHostInfo(parseJson(R"({"kanuid": "8"})"));
  store.roles.setHostInfoMicStatus(1);
  // User 9 is not the host, so the host's record stays as it is and its watcher silent.
  store.roles.setHeadFrame("9", "another's");
  EXPECT_EQ(heard(), R"({"kanuid":"8"} {"kanuid":"8","mic_status":1} )");

  store.setRoomInfo(parseJson(R"({"bottom_gift": {"id": 1}})"));
  store.dock.setBottomGiftInfo(parseJson(R"({"id": 2})"));
  // The gift's watcher reads other keys than hot_num. The new gift hides the old one, so only ids
  // 1 and 2 are heard.
  store.setRoomInfo(parseJson(R"({"hot_num": 3})"));
  EXPECT_EQ(heard(), R"({"id":1} {"id":2} )");
}

TEST_F(Store, takesWhatAJoinLeavesOutForNobodyAndNotFollowed) {
  // Stands for a text that the app still holds from an earlier room; joining without a host must
  // overwrite it with an empty map.
  phone.host.wolf.set("kxwolf_host_info", "of the room before");
  EXPECT_FALSE(store.offersFollowing()) << "nothing is known yet";
  store.enterRoom(parseJson(R"({"room_name": "星"})"));
  EXPECT_TRUE(store.offersFollowing());
  EXPECT_FALSE(store.roles.isHasHost());
  EXPECT_EQ(phone.host.wolf.get("kxwolf_host_info"), "{}");
  store.enterRoom(parseJson(R"({"favorite": "1", "host_info": {"kanuid": 5}})"));
  EXPECT_FALSE(store.offersFollowing());
  EXPECT_EQ(phone.host.wolf.get("kxwolf_host_info"), R"({"kanuid":5})");
  // A text that is no number reads as 0 in getRoomFavorite, but offersFollowing falls back to 1
  // and so offers nothing.
  store.setRoomFavorite("x");
  EXPECT_EQ(store.getRoomFavorite(), 0);
  EXPECT_FALSE(store.offersFollowing()) << "that said nothing";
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
  // The default notice is for a missing key only; a room may have an empty one.
  EXPECT_EQ(store.getRoomNotice(), "");
}

TEST_F(Store, givesTheAppItsCopies) {
  const auto shared = [&](const char* key) { return phone.host.wolf.get(key).value_or("-"); };
  store.setRoomInfo(
      parseJson(R"({"owner_info": {"kanuid": "5", "tags": ["a", {"b": 1}]}, "host_info": {"kanuid": "6"}})"));
  // A list inside the record becomes a map with keys from "1", so "a" lies under "1" and the
  // nested map under "2".
  EXPECT_EQ(shared("kxwolf_owner_info"), R"({"kanuid":"5","tags":{"1":"a","2":{"b":1}}})");
  EXPECT_EQ(shared("kxwolf_host_info"), R"({"kanuid":"6"})");
  store.setHostInfo(Value::map({{"kanuid", "8"}}));
  EXPECT_EQ(shared("kxwolf_host_info"), R"({"kanuid":"8"})");
  // Changes the host inside the record instead of replacing it, and the app's copy must follow all
  // the same.
  store.roles.setHostInfoMaskState(1, "狐狸", "fox");
  EXPECT_EQ(shared("kxwolf_host_info"), R"({"kanuid":"8","maskState":1,"name":"狐狸","avatar":"fox"})");
  store.clearHostInfo();
  EXPECT_EQ(shared("kxwolf_host_info"), "{}");
  EXPECT_TRUE(store.getRoomInfo()["host_info"].isMap());
  store.setOralRedStatus(1);
  EXPECT_EQ(shared("kxwolf_bag_command_status"), "1");

  // Without the app's function the record must still take the new host.
  phone.host.wolf.set = nullptr;  // an app without the shared texts
  store.setHostInfo(Value::map({{"kanuid", "9"}}));
  EXPECT_EQ(store.getRoomInfo()["host_info"]["kanuid"].text(), "9");
}

TEST_F(Store, forgetsTheGameThatWasPlayedAndNothingElse) {
  store.setRoomInfo(
      parseJson(R"({"model_type": 3, "host_info": {"kanuid": "1"}, "guest_info": {"kanuid": "2"}, "stage": 2,
      "marry_infos": [1], "chatting_info": [2], "vip_info": 1, "bridegroom_list": [3], "teamModeType": 1,
      "mvp": {"kanuid": 3}})"));
  // Keys that were there keep their place, so stage turns from 2 to 0 where it stood and
  // marry_infos from a list to an empty map. Keys that were absent, such as all_light_status,
  // follow at the end, and vip_info, bridegroom_list, teamModeType and mvp vanish.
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
  // With no way to ask the app, the id that this page set itself is the answer, though the app's
  // had replaced it before.
  phone.host.wolf.get = nullptr;
  EXPECT_EQ(store.getRoomTraceId(), "own");

  // In UTC this is 01:05:07, so the expected text relies on a phone whose local time is eight
  // hours ahead.
  phone.host.setUnixTime(1'706'922'307);  // 3 February 2024, 09:05:07
  store.setUUID(123);
  EXPECT_EQ(store.getUUID(), "123-0203090507");
  store.setUUID({});
  EXPECT_EQ(store.getUUID(), "unknown");
}

}  // namespace
}  // namespace kx::room
