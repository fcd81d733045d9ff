#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "foundation/reactive/Cell.h"
#include "platform/values/Value.h"

// State that views follow: who reads a cell inside a watch is told of each change, before the write returns.
//   m_binder.watch([&] { return store.topViewInfo.data()->online_num(); }, [this](int online) { show(online); });
namespace kx::room {

struct TopBarData {
  explicit TopBarData(const Value& roomInfo = {});

  Cell<std::string> room_name, show_roomid;
  Cell<bool> is_good;  // the shown number is a pretty one
  Cell<int> favorite;  // 1: the user follows the room
  Cell<std::int64_t> hot_num;
  Cell<int> online_num;
  Cell<std::string> especial_icon;
};

struct RoomGrades {
  explicit RoomGrades(const Value& grades = {});  // "roomLevel", "roomReward", "hierarchyUrl", "levelInfo"

  int roomLevel;
  std::string roomReward, hierarchyUrl;
  Cell<Value> levelInfo;  // a new one alone: the room has just reached that level
};

struct TopViewInfo {
  Cell<std::shared_ptr<TopBarData>> data{std::make_shared<TopBarData>()};
  Cell<std::shared_ptr<RoomGrades>> roomGrades{std::make_shared<RoomGrades>()};
  Cell<Value> showFollowArrow;  // any new map asks for the arrow
  Cell<Value> headlineEntrance, flow_card, RomanticRoom, controlSwitch, rank_data, rank_list;
};

struct WolfFamilyInfo {
  Cell<Value> data;  // the clan that occupies the room
};

struct TodayWelfareData {
  Cell<Value> show_dialog, has_send_gift;  // {"activityIdStr"}
};

struct TaiQiuBollData {
  Cell<int> chatMarginTop, gameStatus, webVersion;
};

}  // namespace kx::room
