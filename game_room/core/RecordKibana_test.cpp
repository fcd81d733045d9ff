/*
 * Checks what a log line sends, when a build counts as unreported, and the delay before the
 * version check. Replies are set up on the fixture's phone, and its clock is moved by hand.
 */
#include "game_room/core/RecordKibana.h"

#include "game_room/core/state/StoreFixture.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

struct Records : StoreFixture {
  static constexpr const char* Path = "v2/wolf/data/clientLog";
  const RecordKibana records{room};
};

TEST_F(Records, linesNameTheirPackageUnlessToldOtherwise) {
  int heard = 0;
  // Adds 1 for each good reply, so the final count also shows that the empty line never called
  // back.
  const auto done = [&](const HttpReply& reply) { heard += reply.ok; };
  phone.http.on(Path, parseJson(R"({"ec":0})"));
  records.upload({""}, done);
  EXPECT_EQ(phone.http.count(Path), 0);
  records.upload({"x"}, done);
  const Value sent = phone.http.last(Path).params;
  EXPECT_EQ(toJson(sent), R"({"category":"WolfGameRoomVela_android","url":"2","msg":"x"})");
  phone.turn();
  EXPECT_EQ(heard, 1);
}

TEST_F(Records, eachVersionIsToldOfOnce) {
  EXPECT_TRUE(records.checkNeedRecord(0)) << "nothing was told yet";
  records.saveVersionRecord(120);
  EXPECT_FALSE(records.checkNeedRecord(120));
  EXPECT_TRUE(records.checkNeedRecord(121));
}

TEST_F(Records, versionsAreAskedForHalfASecondLater) {
  constexpr const char* Check = "v1/qp/version/checkupdate";
  // This room is opened with a package version of its own, which must come back in
  // `found.package`.
  RoomContext packed{phone.host.openPage({"x.vela", Value::map(), "1.456.0"}), settings};
  const RecordKibana its(packed);
  phone.http.on(Check, parseJson(R"({"ec":0,"data":{"version":"104560000","newest_version":"104570000"}})"));
  RecordKibana::Versions found;
  its.logCheckVelaVersion([&](const RecordKibana::Versions& versions) { found = versions; });
  // 0.4 seconds is short of the 0.5 second delay; the next 0.2 bring the total to 0.6 and let the
  // check run.
  phone.advance(0.4);
  EXPECT_EQ(phone.http.count(Check), 0);
  phone.advance(0.2);
  EXPECT_EQ(found.current, 104560000);
  EXPECT_EQ(found.newest, 104570000);
  EXPECT_EQ(found.package, "1.456.0");
}

}  // namespace
}  // namespace kx::room
