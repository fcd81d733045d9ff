#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
class PageHost;
}

namespace kx::hall {

// All tags of a user, in a row beside the name: sex and age, nobility, wealth, medal, clan, charm, membership. Tags
// that don't fit are left out, the last first.
class KXWolfFullTagLayout : public Chained<KXWolfFullTagLayout, HostLinearLayout> {
 public:
  explicit KXWolfFullTagLayout(PageHost& page);
  // "length": the room for it. The rest as the server says it: "sex", "age", "nobility_level", "super_level",
  // "fortune_level", "fortune_icon", "flush_level", "flush_icon", "giftMedalInfo", "badge", "charm_level", "vip",
  // "vipLevel".
  void update(const Value& user);

 private:
  void addTags(const Value& user);
  PageHost& m_page;
};

}  // namespace kx::hall
