#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::room {

class KXWolfRoomMain;

// The second reply after the join: what the room's entrances, dialogs and reminders need.
class ExtraInfo {
 public:
  explicit ExtraInfo(KXWolfRoomMain& page) : m_page(page) {}

  void networkRoomExtraInfo();
  void showRoomInfo(const Value& showId, const Value& isGood);
  void openNoNobilityUpLevelDialog(const std::string& levelName, const std::string& icon, const std::string& gotoText);

 private:
  void spread(const Value& data);
  void keepTimes(const Value& data);
  void dealNobility(const Value& nobility);
  void showFollowRoomCompanyGiftAnimation();
  void tellUnlockedGifts(const Value& rooms);
  void showNewPlayerGift();
  void dealWithBubble();
  void openMoneyTree();
  void showActivities(const Value& data);

  KXWolfRoomMain& m_page;
};

}  // namespace kx::room
