/*
 * Feeds JSON records to a seat and checks what stays, what falls back to a default and what is
 * dropped. The cases cover a user who stays and then leaves, ids and numbers in several forms,
 * places shared by gifts and company, and masks meant for somebody else.
 */
#include "game_room/core/state/KXWolfRoomUserModel.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx::room {
namespace {

TEST(SeatUser, leavesASeatThatAnotherCanTake) {
  KXWolfRoomUserModel seat;
  seat.seatIndex = 3;
  seat.update(parseJson(R"({"kanuid": 5, "position": 3, "mic_status": "3", "video_status": 1, "maskState": 1,
                            "choose_kanuid": "6", "stick_gift": [{"stick": 0, "gift_info": {"id": 1}}]})"));
  EXPECT_TRUE(seat.isHaveSeatUser());
  EXPECT_EQ(seat.mic_status, MuteSound);
  EXPECT_EQ(seat.choseKanuid, "6");
  ASSERT_EQ(seat.stick_gift.size(), 1u);
  // The id was a number before and is a text now, yet the user counts as the same, so the gift
  // stays although this record has no list.
  seat.update(parseJson(R"({"kanuid": "5"})"));
  EXPECT_EQ(seat.stick_gift.size(), 1u) << "still his";

  seat.recycleData();
  EXPECT_FALSE(seat.isHaveSeatUser());
  EXPECT_EQ(seat.mic_status, OpenSound);
  EXPECT_EQ(seat.video_status, CloseVideo);
  EXPECT_EQ(seat.maskState, CloseMask);
  // update never touches seatIndex, and position falls back on its present value: 3 * 10 + 3 = 33.
  EXPECT_EQ(seat.seatIndex * 10 + seat.position, 33) << "the seat itself stays in its place";
  EXPECT_TRUE(seat.stick_gift.empty());
}

TEST(SeatUser, isReadInWhateverFormTheServerGave) {
  KXWolfRoomUserModel seat;
  seat.update(parseJson(R"({"kanuid": 5, "tags": ["爱笑", "声控"]})"));
  EXPECT_EQ(seat.tags, "爱笑,声控");
  seat.update(parseJson(R"({"kanuid": 0, "tags": "爱笑"})"));
  EXPECT_FALSE(seat.isHaveSeatUser()) << "the id 0 is nobody's";
}

TEST(SeatUser, pinsGiftsOrCompany) {
  KXWolfRoomUserModel seat;
  // The entry without a place and the one with nothing to pin are skipped. Place 1 takes gift a in
  // spite of its company, place 0 takes b because its company is empty, and place "2" takes
  // company 2 instead of c. The last entry adds d beside it.
  seat.setStickGift(parseJson(R"([
      {"gift_info": {"id": "no place"}}, {"stick": 1}, {"stick": 1, "gift_info": {"id": "a"}, "companyInfo": {"kanuid": 1}},
      {"stick": 0, "gift_info": {"id": "b"}, "companyInfo": {}}, {"stick": "2", "gift_info": {"id": "c"}, "companyInfo": {"kanuid": 2}},
      {"stick": 2, "gift_info": {"id": "d"}}])"));
  std::string pinned;
  for (const auto& [stick, gift, company] : seat.stick_gift) {
    pinned += std::to_string(stick) + gift["id"].text() + company["kanuid"].text() + " ";
  }
  EXPECT_EQ(pinned, "1a 0b 22 2d ") << "company sits where a gift is pinned too";
  seat.setStickGift(Value::list());
  EXPECT_TRUE(seat.stick_gift.empty());
}

TEST(SeatUser, wearsHisOwnMaskOnly) {
  KXWolfRoomUserModel seat;
  // A free seat has an empty id, but an empty id given here still doesn't match it.
  EXPECT_FALSE(seat.updateMaskInfo("", OpenMask, "x", "x"));
  seat.update(Value::map({{"kanuid", "123"}}));
  EXPECT_FALSE(seat.updateMaskInfo(124, OpenMask, "x", "x"));
  EXPECT_TRUE(seat.updateMaskInfo(123, OpenMask, "狐狸", "fox"));
  EXPECT_EQ(seat.name, "狐狸");
}

}  // namespace
}  // namespace kx::room
