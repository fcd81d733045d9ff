/*
 * Checks readPacket against a table of packets and the JSON expected for each, covering renamed
 * fields, filled defaults and numbers that come as texts.
 */
#include "game_room/core/messages/readPacket.h"

#include <gtest/gtest.h>

#include "game_room/core/defs/MessageID.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

TEST(readPacket, givesEachPushWhatTheServerMeans) {
  using enum MessageID;
  struct Case {
    MessageID id;
    const char *packet, *read;
  };
  for (const auto& [id, packet, read] : {
           // An id without defaults of its own: "goto" is renamed in the list too, and type stays
           // the text "1".
           Case{None, R"({"goto":"a","list":[{"goto":"b"}],"type":"1"})",
                R"({"gotoStr":"a","list":[{"gotoStr":"b"}],"type":"1"})"},
           {KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, R"({"seatId":"","flag":"2"})", R"({"seatId":-1,"flag":2})"},
           {KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, R"({"seatId":"3"})", R"({"seatId":3,"flag":-1})"},
           {KX_WOLF_ROOM_SYNC_NOBLE_UPDATE_EVENTID, R"({"avatarUrl":"me"})", R"({"avatarUrl":"me","nobleLevel":100})"},
           {KX_WOLF_PLUGIN_CHANGE_MSG, "{}", "{}"},
       }) {
    // Compared as text, so the order of the fields counts as well; filled fields come last.
    EXPECT_EQ(toJson(readPacket(int(idOf(id)), parseJson(packet))), read) << packet;
  }
}

}  // namespace
}  // namespace kx::room
