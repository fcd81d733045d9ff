#pragma once
#include <memory>
#include <string>

#include "foundation/reactive/Cell.h"
#include "platform/values/Value.h"

// State that views follow, besides the room's record: who reads a cell inside a watch is told of each change, before
// the write returns.
//   m_binder.watch([&] { return store.topViewInfo.roomGrades(); }, [this](const auto& grades) { show(*grades); });
namespace kx::room {

struct RoomGrades {
  explicit RoomGrades(const Value& grades = {});  // "roomLevel", "roomReward", "hierarchyUrl", "levelInfo"

  int roomLevel;
  std::string roomReward, hierarchyUrl;
  Cell<Value> levelInfo;  // a new one alone: the room has just reached that level
};

struct TopViewInfo {
  Cell<std::shared_ptr<RoomGrades>> roomGrades{std::make_shared<RoomGrades>()};
  Cell<Value> showFollowArrow;  // any new map asks for the arrow
  Cell<Value> headlineEntrance, RomanticRoom;
};

struct WolfFamilyInfo {
  Cell<Value> data;  // the clan that occupies the room
};

struct TaiQiuBollData {
  Cell<int> gameStatus;  // 0: none runs
};

}  // namespace kx::room
