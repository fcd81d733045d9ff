#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/people/Person.h"
#include "game_room/core/actions/userCards.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

// Whose card is opened, and from where.
struct MiniCardRequest {
  enum Scene : int {
    HallScene = 1,
    AudioRoom = 37,
    VideoRoom = 40,
    SmallRoom = 42
  };  // where a report says it happened
  static constexpr std::string_view HallRoom = "1";

  UserId kanuid;
  int type = TYPE_ROOM;  // a KXUserMiniCardType
  int roomtype = AudioRoom;
  std::string roomid;
  int giftPanelMaskFlag = 0;              // 1: a gift panel that opens from here stands on a dim ground
  int clientRole = 0;                     // what the user is in this room: 1 a manager, 2 its owner
  std::optional<int> leaveSeatFlag = {};  // of the viewer's own seat, which he may leave from here
};

// Who looks at whom, by their roles in the room.
enum ManageCase : int {
  UnknownCase = 0,
  NobodyOnSelf = 1,
  NobodyOnUser,
  ManagingSelf,
  OwnerOnManager,
  OwnerOnUser,
  ManagerOnOwner,
  ManagerOnManager,
  ManagerOnUser
};

// What a card shows. Without a profile it stands there with its defaults.
struct MiniCardData {
  MiniCardRequest opened;
  bool isSelf = false;
  int type = 0;  // as opened; 0: the profile did not come
  int subtype = UnknownCase;
  Person person;
  Value reply;                         // the profile, with "goto" as "gotoStr"
  std::vector<std::string> labelList;  // the small cards under the badges, in their order

  Value user() const { return reply["user_info"]; }
};

int manageCase(const Value& roleInfo, bool isSelf);

// The user "is host" when the room names him so; "in room": wishes are granted only there. "In the hall" nobody sees
// what belongs to rooms alone.
struct MiniCardFacts {
  bool isSelf = false, isHost = false, inRoom = false, inHall = false;
};
MiniCardData readMiniCard(const MiniCardRequest& opened, const Value& reply, const MiniCardFacts& facts);

// "12人标准局数：10     胜率：70%     逃跑：1"; empty: he has not played, or in no game that counts.
std::string recordText(const Value& record);

// How far charm goes up: 9999, 1.2万, 2万, 123万, 999+万. What is no number is empty.
std::string formatCharmValue(const Value& value);

}  // namespace kx::room
