#pragma once
#include "game_hall/core/widgets/ListPage.h"

namespace kx::hall {

// Who asks the user for a relation, or for another one than they have.
class KXWolfFriendShipApplyListView final : public ListPage {
 public:
  KXWolfFriendShipApplyListView(PageHost& page, const HallSettings& settings);

 private:
  struct Row;
  void acceptOrRefuseApply(const Value& apply, bool isAccept);
  void remove(const Value& apply);
};

}  // namespace kx::hall
