#pragma once
#include "game_hall/core/HallContext.h"
#include "platform/services/HostNavigator.h"

namespace kx::hall {

// Says that whoever opens a room must have proved who they are, and leads there.
class WolfCreateRoomBeforePage final : public Page {
 public:
  WolfCreateRoomBeforePage(PageHost& page, const HallSettings& settings);

 private:
  HallContext m_hall;
};

}  // namespace kx::hall
