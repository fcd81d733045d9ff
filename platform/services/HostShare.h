#pragma once
#include <functional>
#include <string>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

// The app's panels for sharing.
struct HostShare {
  // The united panel; answers with JSON text when it closes.
  std::function<void(const Value& params, const LifeSign& owner, std::function<void(const std::string& json)>)> open;

  // The older panel.
  Value params;
  std::function<void()> show;
  std::function<void()> closeContacts;
  Slot<> onFeedShared;
  Slot<> onFans;
  Slot<const Value&> onConfirm;
  Slot<> onCancel;
};

}  // namespace kx
