#pragma once
#include <functional>
#include <string>

#include "foundation/toast/KZToast.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class PageHost;

// The app's panel for sharing on phones that have no united one: to the feed, or to a receiver whom the user picks.
struct OlderSharePanel {
  enum Receiver : int { Friend = 1, Group, Discussion };

  Value info;                    // of the server: "content", "titleString", "subtitleString", "iconString", "gotov2"
  std::function<void()> shared;  // to the feed; not every phone tells
  std::function<void(const std::string& id, Receiver kind)> sendTo;
  std::function<void()> fans;  // to all who follow the user
  ToastLook toast = {.seconds = 1};

  // An answer opens it, so it does nothing when the user has gone to another page meanwhile.
  void show(PageHost& page, const LifeSign& owner) const;
};

}  // namespace kx
