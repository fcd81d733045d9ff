#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class Loop;

// The sides that send and receive events; a sum for several.
enum EventSide : unsigned { ScriptSide = 1, WebSide = 2, NativeSide = 4 };

// A GlobalEventMessage: the payload under "event_msg", the receivers under "dst_l_evn", the sender under "l_evn".
Record eventMessage(Value payload = {}, unsigned to = ScriptSide, unsigned from = ScriptSide);
// The payload, whether it came under "event_msg" or bare, as native code sends it on one of the systems.
Value payloadOf(const Value& message);

// Events between the pages of a phone, its web pages and its native code.
//
// The receivers of an event are those registered when it is posted, if they still live when it is delivered, on a
// later turn. They hear a copy of the message as it was posted, with the event's name under "event_name".
class HostEventChannel {
 public:
  using Handler = std::function<void(const Value& message)>;
  explicit HostEventChannel(Loop& loop);
  ~HostEventChannel();

  void on(std::string_view name, const LifeSign& owner, Handler handler, EventSide side = ScriptSide);
  // A message that names no receivers goes to all script pages, also to the sender's own.
  void post(std::string_view name, const Value& message = {});

  // Called at once for every posted event: for the web and native sides, logs and tests.
  std::function<void(std::string_view name, const Value& message)> onPost;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
