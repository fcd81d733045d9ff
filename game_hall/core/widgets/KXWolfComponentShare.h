#pragma once
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx::hall {

class HallContext;

// Shares an activity of the hall over the app's panel.
class KXWolfComponentShare {
 public:
  explicit KXWolfComponentShare(HallContext& hall) : m_hall(hall) {}
  bool showBuninessShareView(std::string_view activityId);  // false: an earlier one is still being prepared

 private:
  void showOlderPanel(const std::string& activityId);
  void sendTo(const std::string& activityId, const std::string& id, int kind);

  HallContext& m_hall;
  bool m_asking = false;
  Lifetime m_life;
};

}  // namespace kx::hall
