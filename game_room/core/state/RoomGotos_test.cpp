/*
 * Checks that the getters of RoomGotos read the right places in the room's info, and that the
 * super pet's text is put together properly. Each test writes a record through the store and reads
 * it back through store.gotos, which holds a reference to that same info and copies nothing.
 */
#include "game_room/core/state/RoomGotos.h"

#include "game_room/core/state/StoreFixture.h"
#include "platform/services/Goto.h"

namespace kx::room {
namespace {

using Gotos = StoreFixture;

TEST_F(Gotos, areReadFromTheirRecords) {
  using Read = std::string (RoomGotos::*)() const;
  // Each row is a getter, its record and the key inside. A null key means that the text lies
  // directly under the record's name.
  constexpr std::tuple<Read, const char*, const char*> cases[] = {
      {&RoomGotos::getVipGotoUrl, "special_man", "goto_url"},
      {&RoomGotos::getNobilityGotoUrl, "nobility", "nobility_goto"},
      {&RoomGotos::getChatGotoUrl, "nobility", "bubble_goto"},
      {&RoomGotos::getCard_SkinGotoUrl, "nobility", "card_skin_goto"},
      {&RoomGotos::getChatSpecialEffectGotoUrl, "nobility", "special_effect_goto"},
      {&RoomGotos::getCostumeGotoUrl, "nobility", "my_dress_goto"},
      {&RoomGotos::getCarGotoUrl, "nobility", "car_goto"},
      {&RoomGotos::getScoreMallGotoUrl, "mall", "goto_url"},
      {&RoomGotos::getScoreTaskGotoUrl, "mall", "welfare_goto"},
      {&RoomGotos::getWelfareCenterGotoUrl, "mall", "welfare_goto"},
      {&RoomGotos::getGiftWallGoto, "gift_wall", nullptr},
      {&RoomGotos::getFamilyGotoUrl, "family", "goto_url"},
      {&RoomGotos::getFamilyIMGotoUrl, "family", "im_goto"},
      {&RoomGotos::getFamilyTaskGotoUrl, "family", "task_goto"},
      {&RoomGotos::getSectGotoUrl, "teacher", "goto_url"},
      {&RoomGotos::getSectMasterGotoUrl, "teacher", "sect_master_url"},
      {&RoomGotos::getHonorHallsGotoUrl, "honor_goto", nullptr},
      {&RoomGotos::getRoomFriendGotoUrl, "room_friend", "goto_url"},
      {&RoomGotos::getWolfBabyGoto, "wolf_baby_goto", nullptr},
      {&RoomGotos::getRedPacketGoto, "red_packet_goto", nullptr},
      {&RoomGotos::getMyRelationGoto, "relation_goto", nullptr},
  };
  for (const auto& [read, record, key] : cases) {
    // Serves as the stored text too, so "mall" with "goto_url" expects "mallgoto_url", and a
    // getter that reads a neighbouring key fails.
    const std::string name = std::string(record) + (key ? key : "");
    // First a record that lacks the key, which must read as empty. A row without a key gets the
    // number 0.5 instead, which must come out as text.
    store.setRoomInfo(Value::map({{record, key ? Value::map({{"other", "x"}}) : Value(0.5)}}));
    EXPECT_EQ((store.gotos.*read)(), key ? "" : "0.5") << name;
    store.setRoomInfo(Value::map({{record, key ? Value::map({{key, name}}) : Value(name)}}));
    EXPECT_EQ((store.gotos.*read)(), name);
  }
}

TEST_F(Gotos, ofTheMoneyTreeNeedATree) {
  // The address is there in all three cases, so the status alone decides. The text "1" counts like
  // the number 1, while 0 and an absent status hide the entrance.
  for (const auto& [status, shown] : {std::pair<Value, const char*>{0, ""}, {"1", "tree"}, {{}, ""}}) {
    store.setRoomInfo(Value::map({{"tree", Value::map({{"status", status}, {"goto_url", "tree"}})}}));
    EXPECT_EQ(store.gotos.getTreeGotoUrl(), shown) << status.show();
  }
}

TEST_F(Gotos, ofTheSuperPetNameUserAndRoom) {
  // Parsing the text back unpacks the nested parameters as well.
  const auto pet = readGoto(store.gotos.getSuperPetGotoUrl());
  ASSERT_TRUE(pet);
  EXPECT_EQ(pet->action, "goto_show_web_panel");
  EXPECT_EQ(pet->params["web_url"].text(),
            settings.superPet.address + "?_bid=1002795&_ui=256&_wk=1&inroom=1&kanuid=7&roomid=100");
}

}  // namespace
}  // namespace kx::room
