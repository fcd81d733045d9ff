#pragma once
#include <functional>
#include <string>
#include <vector>

#include "foundation/reactive/Cell.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"

// What the card of a room shows, whether the room has a grade or not.
namespace kx::room {

class RoomContext;

// Who runs the room, the owner first, each with the day on which that began.
class ManagerStrip {
 public:
  ManagerStrip(HostView& column, const RoomContext& room, std::function<void(const UserId& kanuid)> tapped);
  void show(std::vector<Value> people);
  void update(const Value& manager, bool added);                                                    // one comes or goes
  std::string count() const { return std::to_string(m_people.empty() ? 0 : m_people.size() - 1); }  // without the owner

 private:
  std::vector<Value> m_people;
  Ref<HostTableView> m_strip;
  Lifetime m_life;
};

// The chat group that belongs to the room, and a way into it. Hidden where there is none, and until that is known.
class LinkedGroup {
 public:
  LinkedGroup(HostView& column, const RoomContext& room);
  void show(const Value& group);

 private:
  const RoomContext& m_room;
  Ref<HostLinearLayout> m_view;
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_name, m_sign, m_join;
};

// Follows the room, or stops after a question. It rests until the people of the room are known, and for its owner.
class RoomFollowButton {
 public:
  RoomFollowButton(HostView& body, RoomContext& room);
  void show(const std::string& owner, const Value& follows);

 private:
  void tapped();
  void showState();

  RoomContext& m_room;
  std::string m_owner;
  Ref<HostLabel> m_button;
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx::room
