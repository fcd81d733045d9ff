#pragma once
#include <functional>
#include <string>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// The small room's bar: the way out, what the room is, and how many are in it.
class KXWolfSmallRoomTopInfo {
 public:
  KXWolfSmallRoomTopInfo(HostView& bar, std::function<void()> close);

  // An absent value leaves name, id and count as they are.
  void updateRoomName(const Value& name);
  void refreshRoomId(const Value& id);
  void refreshHot(const Value& hot);
  void refreshOnlineNum(const Value& count);

 private:
  void addInfo(HostView& bar);
  void addOnline(HostView& bar);

  Ref<HostLabel> m_name, m_id, m_hot, m_online;
};

}  // namespace kx::room
