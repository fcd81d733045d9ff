/*
 * Declares the receiver of the room's extra data: the request and two display calls are public,
 * while the steps that spread a reply stay private.
 */
#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
class RoomEntrances;
class RoomFeatures;
struct RoomComponents;

// The second reply after the join: what the room's entrances, dialogs and reminders need.
class ExtraInfo {
 public:
  // What it works with.
  struct Uses {
    RoomContext& room;
    // A reference to the owning pointer, not to the components, so their later release shows up
    // here as null.
    const std::unique_ptr<RoomComponents>& components;
    RoomFeatures& features;
    RoomEntrances& entrances;
  };
  explicit ExtraInfo(const Uses& uses) : m_uses(uses) {}

  void networkRoomExtraInfo();
  void showRoomInfo(const Value& showId, const Value& isGood);
  void openNoNobilityUpLevelDialog(const std::string& levelName, const std::string& icon, const std::string& gotoText);

 private:
  void spread(const Value& data);
  void tellFailure(const Value& error) const;
  void whenFree(std::function<void()> show);
  void keepTimes(const Value& data);
  void dealNobility(const Value& nobility);
  void showFollowRoomCompanyGiftAnimation();
  void tellUnlockedGifts(const Value& rooms);
  void showNewPlayerGift();
  void dealWithBubble();
  void openMoneyTree();
  void showActivities(const Value& data);

  const Uses m_uses;
  // Requests, timers and waits are tied to it because their callbacks hold this object's address.
  // Declared last, it is destroyed first.
  Lifetime m_life;
};

}  // namespace kx::room
