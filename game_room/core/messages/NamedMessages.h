#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/time/Listeners.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Pushes that carry a name in their "messageID", such as "room_pk_data". Only the listeners of that name get them. The
// names have a space of their own: none of them reaches an event of the page.
class NamedMessages {
 public:
  explicit NamedMessages(RoomContext& room) : m_room(room) {}

  using Handler = std::function<void(const Value& push)>;
  // A name has at least three parts, and only the first three count: "room_pk_data" also hears "room_pk_data_more".
  void on(std::string_view name, const LifeSign& owner, Handler handler);

  // Sends named pushes to the pages that their last part names.
  void preHandleMessage(int eventId, const Value& push) const;
  // True: a listener took the packet, or it is for other pages only. It goes no further.
  bool take(int eventId, const Value& packet) const;

 private:
  void repost(std::string_view event, unsigned side, const std::string& name, const Value& push) const;
  bool deliver(const std::string& key, int eventId, const Value& packet) const;

  RoomContext& m_room;
  std::map<std::string, Listeners<const Value&>> m_listeners;  // by the first three parts of their names
};

}  // namespace kx::room
