#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/people/Person.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

// The server's own values, as they stand in seat records.
enum MIC_STATUS : int { OpenSound = 1, CloseSound = 2, MuteSound = 3 };      // 3: by a manager, not by the user
enum VIDEO_STATUS : int { OpenVideo = 1, CloseVideo = 2, ForbidVideo = 3 };  // 3: by a manager, not by the user
enum MASK_STATE : int { CloseMask = 0, OpenMask = 1 };
enum USER_STATUS : int { Online = 1, Away = 2 };  // away: left during a round, and keeps the seat

// Pinned to a seat: a gift, or the user who keeps its owner company.
struct StickGift {
  int stick = 0;
  Value gift_info;  // one of them
  Record companyInfo;
};

// The gift that goes to all who sit.
struct MicGift {
  int giftNumType = 0;
  int num = 0;
  std::string gift_icon_url;
};

// A user on a seat, as others see him.
struct SeatedUser : Person {
  std::int64_t uid = 0;  // in the voice channel
  int user_status = Online;
  static SeatedUser from(const Value& record);
};

// One seat and who sits on it; without a user it is free. Modes with more to say derive from it.
struct KXWolfRoomUserModel : SeatedUser {
  int seatIndex = 0;  // in its list, from 1
  MicGift mic_gift_message;

  std::string tags;
  int position = 0;
  int mic_status = OpenSound;
  int video_status = CloseVideo;
  int crown = 0;
  std::int64_t like_value = 0;
  UserId like_kanuid, choseKanuid;  // whom the user likes, and has chosen
  Value headFrame = Value::map();
  std::vector<StickGift> stick_gift;

  virtual ~KXWolfRoomUserModel() = default;

  // Reads a seat record: a missing field returns to its default, except the position. Pinned gifts stay while the same
  // user sits there.
  virtual void update(const Value& record);
  void recycleData() { update({}); }     // the user has left
  void setStickGift(const Value& list);  // all that are pinned to the seat
  void pinGifts(const Value& list);      // each to its place; the other places stay as they are
  // Changes nothing, and gives false, when `id` isn't the user of this seat.
  bool updateMaskInfo(const Value& id, int state, const std::string& nickname, const std::string& picture);
  bool isHaveSeatUser() const { return !kanuid.empty(); }
};

}  // namespace kx::room
