/*
 * Checks the role questions and the writes into the host's record, with 7 as the own user. The
 * first test gives explicit ids and compares all three sets of codes, the second leaves the id
 * out, and the third covers empty ids and seats. Records are set through the store and questions
 * go to store.roles, which reads the same room info.
 */
#include "game_room/core/state/RoomRoles.h"

#include "game_room/core/RunningMode.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Roles = StoreFixture;

// A game that has 4 and 6 in its seats. As 4 is also the host below, the order of the checks in
// getUserGameRole shows.
struct PlayedByFourAndSix : RunningMode {
  SeatStatus getInSeatStatus(const UserId& id) const override { return {.inSeat = id == "4" || id == "6"}; }
};

TEST_F(Roles, haveThreeSetsOfCodes) {
  // Ids come as numbers and as texts. Owner 1 and guest 5 are found by "1" and "5", while the
  // manager given as the number 3 is not found by "3".
  store.setRoomInfo(parseJson(R"({"owner": 1, "manager_lists": ["1", "2", 3], "host_info": {"kanuid": "4"},
                                  "guest_info": {"kanuid": 5}})"));
  PlayedByFourAndSix game;
  // The room gets a pointer to a local, so the game must live as long as the questions are asked.
  room.running.mode = &game;
  struct Case {
    const char* who;
    Value id;
    int room, game, chat;
  };
  // The three numbers are the codes for room, game and chat, in this order.
  const Case cases[] = {{"the owner, who is a manager too", "1", 1, 5, 2},
                        {"a manager", 2, 2, 5, 1},
                        {"managers are listed by texts", "3", -1, 5, 0},
                        {"the host, who plays too", "4", -1, 7, 0},
                        {"the guest", "5", -1, 3, 0},
                        {"a player", "6", -1, 4, 0},
                        {"somebody", "7", -1, 5, 0},
                        {"nobody", "", -1, -1, 0}};
  for (const auto& [who, id, inRoom, inGame, inChat] : cases) {
    EXPECT_EQ(store.roles.getUserRoomRole(id), inRoom) << who;
    EXPECT_EQ(store.roles.getUserGameRole(id), inGame) << who;
    EXPECT_EQ(store.roles.getUserRole(id), inChat) << who;
  }
}

TEST_F(Roles, areAskedOfTheOwnUserWithoutAnId) {
  EXPECT_FALSE(store.roles.checkIsRoomManager());
  struct Case {
    const char* info;
    bool host, manager, owner;
  };
  // Each record gives user 7 one role. All three let him manage, but runsRoom leaves out the host.
  for (const auto& [info, host, manager, owner] :
       {Case{R"({"host_info": {"kanuid": 7}})", true, false, false},
        Case{R"({"host_info": {}, "manager_lists": ["7"]})", false, true, false},
        Case{R"({"manager_lists": [], "owner": "7"})", false, false, true}}) {
    store.setRoomInfo(parseJson(info));
    EXPECT_EQ(store.roles.checkSelfIsHost(), host) << info;
    EXPECT_EQ(store.roles.checkIsRoomManagerByKanuId(), manager) << info;
    EXPECT_EQ(store.roles.checkIsRoomOwnerById(), owner) << info;
    EXPECT_EQ(store.roles.runsRoom(), manager || owner) << info;
    EXPECT_TRUE(store.roles.checkIsRoomManager()) << info;
  }
}

TEST_F(Roles, anEmptySeatIsNobodys) {
  // An empty text is not replaced by the own id, and it must not match a seat whose id is missing
  // either.
  EXPECT_FALSE(store.roles.checkIsHostByKanuId(""));
  EXPECT_FALSE(store.roles.checkIsGuestByKanuId(""));
  EXPECT_FALSE(store.roles.checkIsRoomOwnerById(""));
  EXPECT_FALSE(store.roles.isHasHost());
  store.roles.setHostInfoMicStatus(2);  // without a record there is nothing to write into
  EXPECT_FALSE(store.getRoomInfo().has("host_info"));

  store.setHostInfo(Value::map({{"kanuid", "4"}}));
  // Taken before the writes: it shares the stored record, so the changes below show in it.
  const Value seat = store.getRoomInfo()["host_info"];
  store.roles.setHostInfoMicStatus(2);
  store.roles.setHostInfoMaskState(1, "面具", "mask.png");
  EXPECT_EQ(toJson(seat), R"({"kanuid":"4","mic_status":2,"maskState":1,"name":"面具","avatar":"mask.png"})");
}

}  // namespace
}  // namespace kx::room
