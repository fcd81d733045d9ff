#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

class RoomContext;

// Where the room's entrances lead. The server makes the texts; an empty one means that there is no such entrance.
class RoomGotos {
 public:
  RoomGotos(RoomContext& room, const RoomInfo& info) : m_room(room), m_info(info) {}

  std::string getVipGotoUrl() const { return in("special_man", "goto_url"); }
  std::string getNobilityGotoUrl() const { return in("nobility", "nobility_goto"); }
  std::string getChatGotoUrl() const { return in("nobility", "bubble_goto"); }
  std::string getCard_SkinGotoUrl() const { return in("nobility", "card_skin_goto"); }
  std::string getChatSpecialEffectGotoUrl() const { return in("nobility", "special_effect_goto"); }
  std::string getCostumeGotoUrl() const { return in("nobility", "my_dress_goto"); }
  std::string getCarGotoUrl() const { return in("nobility", "car_goto"); }
  std::string getScoreMallGotoUrl() const { return in("mall", "goto_url"); }
  std::string getScoreTaskGotoUrl() const { return in("mall", "welfare_goto"); }
  std::string getWelfareCenterGotoUrl() const { return getScoreTaskGotoUrl(); }
  std::string getGiftWallGoto() const { return m_info["gift_wall"].text(); }
  std::string getFamilyGotoUrl() const { return in("family", "goto_url"); }
  std::string getFamilyIMGotoUrl() const { return in("family", "im_goto"); }
  std::string getFamilyTaskGotoUrl() const { return in("family", "task_goto"); }
  std::string getSectGotoUrl() const { return in("teacher", "goto_url"); }
  std::string getSectMasterGotoUrl() const { return in("teacher", "sect_master_url"); }
  std::string getHonorHallsGotoUrl() const { return m_info["honor_goto"].text(); }
  std::string getTreeGotoUrl() const { return m_info["tree"]["status"].num() == 1 ? in("tree", "goto_url") : ""; }
  std::string getRoomFriendGotoUrl() const { return in("room_friend", "goto_url"); }
  std::string getWolfBabyGoto() const { return m_info["wolf_baby_goto"].text(); }
  std::string getRedPacketGoto() const { return m_info["red_packet_goto"].text(); }
  std::string getMyRelationGoto() const { return m_info["relation_goto"].text(); }

  // The super pet's web panel, for the own user in this room.
  std::string getSuperPetGotoUrl() const;

  Cell<bool> areComing;            // set with the second answer after the join; until then an empty text means unknown
  bool isJumping = false;          // on the way to another page: a second jump opens nothing
  bool leadsOn = false;            // the user has left, and the next page opens by itself
  std::shared_ptr<void> question;  // whether to leave for another room; it closes when this lets it go

 private:
  std::string in(std::string_view record, std::string_view key) const { return m_info[record][key].text(); }

  RoomContext& m_room;
  const RoomInfo& m_info;
};

}  // namespace kx::room
