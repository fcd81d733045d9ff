#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "nimbus/pages/profile/ProfileHeaderParts.h"
#include "platform/values/Ids.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// Somebody in short: how much he glows and takes part, and a button to talk to him. His picture rises above the card,
// which stands at the bottom of its parent.
class MiniProfileCard {
 public:
  // `full`: with his own words, and whether he is a machine.
  MiniProfileCard(HostView& parent, NimbusContext& nimbus, bool full, std::function<void()> talk);

  void fillData(const Value& profile);
  HostView& view() const { return *m_view; }
  double height() const { return m_height; }

 private:
  void addBody();
  void addTalk(std::function<void()> talk);
  void setHeight(double more);

  NimbusContext& m_nimbus;
  const bool m_isFull;
  double m_height = 0;
  Ref<HostView> m_view, m_explain;
  Ref<HostLinearLayout> m_body;
  Ref<HostImageView> m_photo;
  Ref<HostLabel> m_name, m_desc, m_glow, m_ai, m_note;
  std::vector<ProfileTile> m_tiles;
  GlowTip m_tip;
};

// Over the page that asks. The card shows at once, and what the service knows when it comes.
void showMiniProfile(NimbusContext& nimbus, UserId userId, std::function<void()> dismissed = {});

// Both are told who it is about, and nothing when the service does not say.
void requestProfile(const NimbusContext& nimbus, const UserId& userId, const LifeSign& owner,
                    std::function<void(const Value* profile)> done);
void recordTalk(const NimbusContext& nimbus, const UserId& userId);

}  // namespace kx::nimbus
