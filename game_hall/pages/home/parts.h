#pragma once
#include <memory>
#include <vector>

namespace kx::hall {

class HallContext;
struct HomeLayers;

// A popup or notice that lives as long as the home page. It listens to "game_hall/core/HallEvents.h" and shows itself
// on one of the layers.
struct HomePart {
  HomePart() = default;
  HomePart(const HomePart&) = delete;
  HomePart& operator=(const HomePart&) = delete;
  virtual ~HomePart() = default;
};

std::vector<std::unique_ptr<HomePart>> makeHomeParts(HallContext& hall, const HomeLayers& layers);

}  // namespace kx::hall
