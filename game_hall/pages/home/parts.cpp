/*
 * Builds all the parts of the home page from one table of makers and defines two small parts
 * itself. One shows a rise in nobility as soon as it is heard. The other collects the popups
 * offered by other parts in a queue, shows each on layers.four once the page is clear, and tells
 * the queue when it is over. Both keep references to hall and layers, which must outlive the
 * parts.
 */
#include "game_hall/pages/home/parts.h"

#include "foundation/events/EventBus.h"
#include "foundation/lists/ShowQueue.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/widgets/NobilityDialog.h"
#include "game_hall/pages/home/FriendCallRewardPart.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"

namespace kx::hall {
namespace {

// Congratulates on a new level of nobility.
struct NobilityUpLevelDialog final : HomePart {
  NobilityUpLevelDialog(HallContext& hall, const HomeLayers& layers) {
    hall.events().on<NobilityLevelRose>(m_life, [&hall, &layers](const NobilityLevelRose& rose) {
      showNobilityRise(hall, layers.middle, {rose.levelName, rose.icon, rose.gotoUrl});
    });
  }
  Lifetime m_life;
};

struct PopupQueue final : HomePart {
  PopupQueue(HallContext& hall, const HomeLayers& layers)
      : m_popups(
            [this, &hall, &layers](const PopupOffered& popup) {
              whenInSight(hall.page(), m_life,
                          [this, &layers, popup] { popup.show(layers.four, [this] { m_popups.over(); }); });
            },
            MostPopups) {
    hall.events().on<PopupOffered>(m_life, [this](const PopupOffered& popup) { m_popups.add(popup); });
  }
  static constexpr std::size_t MostPopups = 50;  // each kind comes once
  // The queue's callback uses m_life, which is constructed after it. That works because the
  // callback has nothing to show until a PopupOffered arrives, and the listening starts in the
  // constructor's body.
  ShowQueue<PopupOffered> m_popups;
  Lifetime m_life;
};

// Gives a constructor the same signature as the make...Part functions, so that both kinds fit into
// one table.
template <class Part>
std::unique_ptr<HomePart> make(HallContext& hall, const HomeLayers& layers) {
  return std::make_unique<Part>(hall, layers);
}

// Each is made from the page's context and layers. Of those that hear the same event the first acts first.
constexpr std::unique_ptr<HomePart> (*Parts[])(HallContext& hall, const HomeLayers& layers) = {
    make<FriendCallRewardPart>,
    make<NobilityUpLevelDialog>,
    make<PopupQueue>,
    makeMessageBoxPart,
    makeRecommendPart,
    makeNewsPart,
    makeActivityPart,
    makeNearbyPart,
    makeHandPart,
    makeSectPart,
};

}  // namespace

std::vector<std::unique_ptr<HomePart>> makeHomeParts(HallContext& hall, const HomeLayers& layers) {
  std::vector<std::unique_ptr<HomePart>> parts;
  // Keeps the order of the table, which is also the order in which the parts begin to listen.
  for (const auto make : Parts) parts.push_back(make(hall, layers));
  return parts;
}

}  // namespace kx::hall
