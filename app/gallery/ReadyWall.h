#pragma once
#include <memory>

#include "game_hall/core/HallContext.h"
#include "game_room/core/widgets/KXWolfBubblePopupView.h"

namespace kx::gallery {

// Pieces that work and that no page uses yet.
class ReadyWall {
 public:
  ReadyWall(HostView& in, PageHost& page);

 private:
  void addRelationEntries(HostView& card);
  void addSearch(HostView& card);
  void addTips(HostView& card);

  PageHost& m_page;

  const hall::HallSettings m_settings;
  hall::HallContext m_hall;
  std::unique_ptr<room::KXWolfBubblePopupView> m_guide;
  Lifetime m_life;
};

}  // namespace kx::gallery
