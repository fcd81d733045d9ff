#pragma once
#include <memory>
#include <random>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class HostDialog;
struct Person;
}  // namespace kx

namespace kx::room {

class RoomContext;
struct PageState;
struct RoomComponents;

// Small things that the page does for the join, for pushes and for its components.
class RoomFeatures {
 public:
  RoomFeatures(RoomContext& room, PageState& state, const std::unique_ptr<RoomComponents>& components);
  ~RoomFeatures();

  std::string gotoRelationUrl;  // where chat lines about friends lead

  // ---- After the join
  void updateShowRoomInfo();
  void setupMaqueeData(const Value& joinReply);
  void checkNextPageGoto();        // what the link that led here opens besides
  void preloadFriendEffectData();  // so that the first friend who enters need not wait for his effect
  void showRoomRelation(const Value& extraInfo);

  // ---- The clan
  void createFamilyChatEnter(const Value& userInfo);
  void familyBattleGuidePage(const Value& extraInfo);

  // ---- Asked for by web pages and other components
  void dealRoomWeb2Vela(int type);
  void openHunterLevelTableView(const UserId& kanuid);
  void showWolfBabyView();

 private:
  void sendGiftMethod();
  void showBattleGuide(const std::string& target);
  void showGiftsFor(const Person& user, bool ignoresOwnGifts);

  RoomContext& m_room;
  PageState& m_state;
  const std::unique_ptr<RoomComponents>& m_components;
  std::unique_ptr<HostDialog> m_guide;
  std::minstd_rand m_random{std::random_device()()};
  Lifetime m_life;
};

}  // namespace kx::room
