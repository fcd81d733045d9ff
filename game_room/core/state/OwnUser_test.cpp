/*
 * Checks the user's record through the store, before and after a join reply. The first test
 * follows name, picture and gender while a mask goes on and off; the others cover writes that are
 * lost, kept or defaulted, and the fortune needed for fishing.
 */
#include "game_room/core/state/OwnUser.h"

#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Self = StoreFixture;

TEST_F(Self, isWhomOthersSeeWhileHeWearsAMask) {
  phone.host.user.nickname = "小月";
  phone.host.user.avatar = "moon.png";
  EXPECT_EQ(store.self.getKanuId(), "7");
  const auto seen = [&] {
    return store.self.getUserName() + store.self.getUserAvatar() + store.self.getCurrentUserGender();
  };
  EXPECT_EQ(seen(), "小月moon.pngF");

  // The record has a mask's name and picture but no maskState, so he isn't wearing it and the
  // host's name still shows.
  store.setRoomInfo(parseJson(R"({"user_info": {"kanuid": 8, "maskName": "狐狸", "maskSmallIcon": "fox.png"}})"));
  EXPECT_EQ(store.self.getKanuId(), "8");
  EXPECT_EQ(seen(), "小月moon.pngF");
  // An empty map is data all the same: the state changes, and name and picture come from the join
  // reply.
  store.self.updatePrivilegeData(OwnUser::Mask, 1, Value::map());
  EXPECT_EQ(seen(), "狐狸fox.pngM");
  EXPECT_EQ(store.self.getUserGender(), "F");
  store.self.updatePrivilegeData(OwnUser::Mask, 0, {});  // without data nothing changes
  EXPECT_TRUE(store.self.masked());
  // A state of 2 is neither on nor a special case; it takes the mask off.
  store.self.updatePrivilegeData(OwnUser::Mask, 2, Value::map());
  EXPECT_FALSE(store.self.masked());
  store.self.updatePrivilegeData(OwnUser::Mask, 1, parseJson(R"({"mask_name": "猫", "mask_small_avatar": "cat.png"})"));
  EXPECT_EQ(seen(), "猫cat.pngM") << "a mask that was put on during the visit has a name too";
}

TEST_F(Self, keepsWhatPushesGiveAndTake) {
  store.self.setHunterLevel(3);
  EXPECT_EQ(store.self.getHunterLevel(), 0) << "there is no record before the join reply";

  store.setRoomInfo(parseJson(R"({"user_info": {"gift_wall": {"medal_level": 1}}})"));
  store.self.setHeadFrame("lost: nothing to put it into");
  store.self.updatePrivilegeData(OwnUser::Bubble, 1, "b");
  store.self.updatePrivilegeData(OwnUser::ColorName, 1, "c");
  // 15 is none of the three known privileges, so nothing is written.
  store.self.updatePrivilegeData(15, 1, "unknown");
  // This time the frame is kept, because the bubble above has created the privileges map.
  store.self.setHeadFrame("h");
  store.self.setHunterLevel("12");
  store.self.setNobility_level({});
  store.self.updateGiftMedalData({});
  store.self.setSectInfo({});
  // The keys stand in the order in which they were first written. gift_wall keeps its place and
  // value, since the absent medal wrote back the old one.
  EXPECT_EQ(toJson(store.self.getUserInfo()),
            R"({"gift_wall":{"medal_level":1},"privileges":{"bubble":"b","color_name":"c","head_frame":"h"},)"
            R"("hunter_level":12,"nobility_level":0,"teacher":{}})");
}

TEST_F(Self, fishesWithEnoughFortune) {
  EXPECT_TRUE(store.self.getFishingSwitch());
  for (auto [fortune, may] : {std::pair{99, false}, {100, true}}) {
    // The room asks with a text and the user holds a number; both are compared as numbers, so 99
    // fails and 100 passes.
    store.setRoomInfo(Value::map({{"fishing_fortune", "100"}, {"user_info", Value::map({{"fortune", fortune}})}}));
    EXPECT_EQ(store.self.getFishingSwitch(), may) << fortune;
  }
}

}  // namespace
}  // namespace kx::room
