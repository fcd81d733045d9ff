#include "game_hall/home/parts.h"

#include "foundation/events/EventBus.h"
#include "foundation/widgets/NobilityCard.h"
#include "game_hall/HallContext.h"
#include "game_hall/events/HallEvents.h"
#include "game_hall/home/HomeLayers.h"

namespace kx::hall {
namespace {

// Congratulates on a new level of nobility.
struct NobilityUpLevelDialog final : HomePart {
  NobilityUpLevelDialog(HallContext& hall, const HomeLayers& layers) {
    hall.events().on<NobilityLevelRose>(m_life, [&hall, &layers](const NobilityLevelRose& rose) {
      showNobilityCard(layers.middle, rose.levelName, rose.icon, [&hall, gotoUrl = rose.gotoUrl] {
        hall.appLogClick("click_levelup_oyalButton");
        hall.open(gotoUrl);
      });
    });
  }
  Lifetime m_life;
};

template <class Part>
std::unique_ptr<HomePart> make(HallContext& hall, const HomeLayers& layers) {
  return std::make_unique<Part>(hall, layers);
}

// Each is made from the page's context and layers. Of those that hear the same event the first acts first.
constexpr std::unique_ptr<HomePart> (*Parts[])(HallContext& hall, const HomeLayers& layers) = {
    make<NobilityUpLevelDialog>,
};

}  // namespace

std::vector<std::unique_ptr<HomePart>> makeHomeParts(HallContext& hall, const HomeLayers& layers) {
  std::vector<std::unique_ptr<HomePart>> parts;
  for (const auto make : Parts) parts.push_back(make(hall, layers));
  return parts;
}

}  // namespace kx::hall
