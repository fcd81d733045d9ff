/*
 * Feeds a server table and then pairs from games into the store's relations, and checks after each
 * step which one a lookup shows. The steps build on each other, so their order matters. The own
 * user is 7.
 */
#include "game_room/core/state/Relations.h"

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class RelationsTo : public StoreFixture {
 protected:
  // Joins name and type, so an unknown user reads as "0": an empty name and type 0.
  std::string with(const Value& id) const {
    const auto [name, type] = store.relations.getRelationTip(id);
    return name + std::to_string(type);
  }
};

TEST_F(RelationsTo, othersAreToldByTheServerAndMadeByGames) {
  store.relations.setRelationTable(parseJson(R"({
      "marry": [{"remoteid": 1, "relation": "情侣", "type": 2}, {"remoteid": "2", "relation": "夫妻"}],
      "dating": [{"remoteid": "1"}, {"remoteid": "3", "relation": "恋人", "type": "1"}],
      "auction": [{"remoteid": "3", "relation": "主人", "type": 1}, {"remoteid": "3", "relation": "仆人", "type": 2}]})"));
  EXPECT_EQ(with("1"), "情侣2") << "an entry without a name does not count";
  // The entry has no type, which asInt turns into 0.
  EXPECT_EQ(with(2), "夫妻0");
  EXPECT_EQ(with("3"), "主人1") << "auctions first, and the first of them";
  EXPECT_EQ(with("4"), "0");
  EXPECT_EQ(with({}), "0");

  using enum RelationMode;
  store.relations.updateLocalRelationCache(Dating, "7", "3", "恋人");
  EXPECT_EQ(with("3"), "主人1") << "an auction's relation gives way to another auction's only";
  // The own id comes second, and as a number, hence type 2.
  store.relations.updateLocalRelationCache(Auction, "3", 7, "伙伴");
  EXPECT_EQ(with("3"), "伙伴2");
  // User 1 was told as a marriage, which any mode may replace.
  store.relations.updateLocalRelationCache(Dating, "7", "1", "恋人");
  EXPECT_EQ(with("1"), "恋人1");
  store.relations.updateLocalRelationCache(Dating, "5", "6", "恋人");
  // The missing id leaves the other's id empty, and the call returns early.
  store.relations.updateLocalRelationCache(Dating, "7", {}, "恋人");
  EXPECT_EQ(with("6") + with(""), "00") << "others' pairs are none of ours";
}

}  // namespace
}  // namespace kx::room
