#pragma once
#include "game_hall/core/widgets/ListPage.h"

namespace kx::hall {

// What has happened between the user and his close friends.
class KXWolfFriendShipMessageListView final : public ListPage {
 public:
  KXWolfFriendShipMessageListView(PageHost& page, const HallSettings& settings);

 private:
  struct Row;
};

}  // namespace kx::hall
