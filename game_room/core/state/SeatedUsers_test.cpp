/*
 * Checks how host, guest and the players of a fake game are merged, filtered by status and sex,
 * and turned into gift receivers. The constructor puts both groups into one store; the tests then
 * change the host, the own user's gender or the mode and ask again.
 */
#include "game_room/core/state/SeatedUsers.h"

#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

struct SeatedGame : RunningMode {
  std::vector<SeatedUser> getGameInMicUserData() const override { return players; }
  std::vector<SeatedUser> players;
};

// Host 1, guest 2, and the game's users: 1 again, 3, an empty seat, 7 (the own user), 4, 3 again.
class Seated : public StoreFixture {
 protected:
  Seated() {
    store.setRoomInfo(
        parseJson(R"({"host_info": {"kanuid": "1", "sex": "M"}, "guest_info": {"kanuid": 2, "sex": "M"}})"));
    const Value players = parseJson(R"([{"kanuid": "1"}, {"kanuid": "3", "user_status": 2, "sex": "F"}, {"kanuid": ""},
        {"kanuid": "7", "sex": "F"}, {"kanuid": "4", "user_status": "2", "sex": "M", "avatar": "x"},
        {"kanuid": "3", "avatar": "again"}])");
    for (const Value& player : players.items()) game.players.push_back(SeatedUser::from(player));
    room.running.mode = &game;
  }
  std::string listed(SeatedUsers::Which which) const { return ids(store.seated.getGameInMicUserData(which)); }
  static std::string ids(const std::vector<SeatedUser>& users) {
    std::string ids;
    for (const SeatedUser& user : users) ids += user.kanuid + " ";
    return ids;
  }

  SeatedGame game;
};

TEST_F(Seated, areListedOnceHostAndGuestFirst) {
  EXPECT_EQ(listed({}), "1 3 7 4 ");
  EXPECT_EQ(listed({.hostAndGuest = true}), "1 2 3 7 4 ");
  EXPECT_EQ(listed({.hostAndGuest = true, .ignoreSelf = true}), "1 2 3 4 ");
  // Status 2 matches whether the game gave a number or a text.
  EXPECT_EQ(listed({.userStatus = 2}), "3 4 ");
  EXPECT_EQ(store.seated.getGameInMicUserKanuids(true), "1,2,3,7,4");
  // The own user is now both host and player, and both records go. User 1, no longer host, falls
  // back to the place among the players.
  store.setHostInfo(Value::map({{"kanuid", "7"}}));
  EXPECT_EQ(listed({.hostAndGuest = true, .ignoreSelf = true}), "2 1 3 4 ");

  room.running.mode = nullptr;
  EXPECT_EQ(store.seated.getGameInMicUserKanuids(false), "");
}

TEST_F(Seated, ofTheOtherSexEndWithTheGuest) {
  // User 1 has no sex in the game's list and so counts as the other sex for either gender.
  EXPECT_EQ(ids(store.seated.getMaiShangDiffSexGuest(true)), "1 4 2 ");
  phone.host.user.gender = "M";
  // The game's record still says F for 7, so the own user shows up here until deleteSelf is set.
  EXPECT_EQ(ids(store.seated.getMaiShangDiffSexGuest(false)), "1 3 7 ");
  EXPECT_EQ(ids(store.seated.getMaiShangDiffSexGuest(true)), "1 3 ");
}

TEST_F(Seated, receiveGiftsExceptOneselfInTheMatchmakingShows) {
  phone.host.system.pictureUrl = [](std::string_view id, std::string_view) { return "picture/" + std::string(id); };
  store.setGameMode(GameType::XL);
  // XL keeps 7 among the five receivers; SSXL drops that user, which moves 4 to index 3.
  EXPECT_EQ(store.seated.getGameInMicUsersWithGift(true).size(), 5);
  store.setGameMode(GameType::SSXL);
  const Value receivers = store.seated.getGameInMicUsersWithGift(true);
  EXPECT_EQ(receivers.size(), 4);
  EXPECT_EQ(toJson(receivers[3]), R"({"avatar":"picture/x","kanuid":"4"})");
  // An avatar that is already a full address isn't given the picture prefix.
  store.setHostInfo(parseJson(R"({"kanuid": "1", "avatar": "https://masks/fox.png"})"));
  EXPECT_EQ(store.seated.getGameInMicUsersWithGift(true)[0]["avatar"], "https://masks/fox.png");
}

}  // namespace
}  // namespace kx::room
