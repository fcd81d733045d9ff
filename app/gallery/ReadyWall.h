#pragma once
#include "game_hall/core/HallContext.h"

namespace kx::gallery {

// Pieces that work and that no page uses yet.
class ReadyWall {
 public:
  ReadyWall(HostView& in, PageHost& page);

 private:
  void addRelationEntries(HostView& card);

  const hall::HallSettings m_settings;
  hall::HallContext m_hall;
  Lifetime m_life;
};

}  // namespace kx::gallery
