#pragma once
#include <functional>
#include <vector>

#include "foundation/people/Person.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;
struct SeatEntry;

// A user on a seat, to be chosen: picture, name, and his role.
class KXWolfActivityMicUserCell {
 public:
  KXWolfActivityMicUserCell(HostView& cell, RoomContext& room);
  void updateInfo(const SeatEntry& entry);

 private:
  RoomContext& m_room;
  Ref<HostImageView> m_avatar;
  Ref<HostView> m_badge;
  Ref<HostLabel> m_name;
};

// Lets the user choose one of these users, or of all who sit now; later changes of the seats don't show. The list lies
// above the children of `layer`, by default above the whole page.
void chooseMicUser(RoomContext& room, const std::vector<SeatEntry>& users,
                   std::function<void(const Person& user)> chosen, HostView* layer = nullptr, double height = 401);
void chooseMicUser(RoomContext& room, std::function<void(const Person& user)> chosen);

}  // namespace kx::room
