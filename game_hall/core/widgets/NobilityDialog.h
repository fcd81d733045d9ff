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
  std::string gotoUrl = {};     // where the news of a higher level lead
  std::string before = {};      // name of the level that is lost
};

void showNobilityRise(const HallContext& hall, HostView& layer, const NobilityNews& news);
// Tells the user that his level has fallen, or that he has none left. The dialog stands as long as the result lives.
std::unique_ptr<HostDialog> showNobilityLoss(const HallContext& hall, const NobilityNews& news);

}  // namespace kx::hall
