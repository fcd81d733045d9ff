#pragma once
#include <memory>
#include <string>

namespace kx {
class HostDialog;
class HostView;
}  // namespace kx

namespace kx::hall {

class HallContext;

struct NobilityNews {
  std::string levelName, icon;  // of the level that the user has now
  std::string gotoUrl = {};     // where a risen one leads
  std::string before = {};      // name of the level that is lost
};

void showNobilityRise(const HallContext& hall, HostView& layer, const NobilityNews& news);
// Tells that the level has fallen, or that none is left. The dialog stands as long as the result lives.
std::unique_ptr<HostDialog> showNobilityLoss(const HallContext& hall, const NobilityNews& news);

}  // namespace kx::hall
