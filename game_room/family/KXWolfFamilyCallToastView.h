#pragma once
#include <cstdint>
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

enum class CallAnswer : std::uint8_t {
  Agree,
  Refuse,  // also by waiting
  Ignore,  // no calls for an hour; the question stays
  Listen,  // takes that back
};

// Somebody of the clan calls the user into another room. It refuses by itself when nobody answers.
class KXWolfFamilyCallToastView {
 public:
  KXWolfFamilyCallToastView(RoomContext& room, const Value& call, std::function<void(CallAnswer answer)> answered);
  bool isShowing() const { return bool(m_mask); }

 private:
  void fill(HostView& card, const Value& call);
  void count(int left);
  void ignore();
  void close(CallAnswer answer);
  void close();

  RoomContext& m_room;
  const std::function<void(CallAnswer)> m_answered;
  Owned<HostView> m_mask;
  Ref<HostImageView> m_box;
  Ref<HostLabel> m_refuse;
  bool m_ignores = false;
  Lifetime m_life;
};

}  // namespace kx::room
