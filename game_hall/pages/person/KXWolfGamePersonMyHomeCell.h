#pragma once
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

class HallContext;

// The user's own room and those that he manages, as cards side by side. Who has none finds the way to one.
class KXWolfGamePersonMyHomeCell : public Chained<KXWolfGamePersonMyHomeCell, HostView> {
 public:
  explicit KXWolfGamePersonMyHomeCell(HallContext& hall);
  void updateView(const Value& own, const Value& managed, const Value& profile);

 private:
  HostView& addCard(std::string_view tag, std::string_view picture);
  void addRoom(std::string_view tag, const Value& room, bool showsIcon, bool isAudited);
  void addHint(HostView& card, std::string_view title, std::string_view words) const;
  void addCreateCard();

  HallContext& m_hall;
  Ref<HostLinearLayout> m_cards;
  Value m_profile;
};

}  // namespace kx::hall
