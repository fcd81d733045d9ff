#pragma once
#include <vector>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/radio/NimbusFMVoteItemView.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// A running vote, shown to a listener. It goes by itself when nobody touches it, and soon after the result is seen. Who
// has given his vote already, "mine", finds the result.
class NimbusFMVotePage final : public Page {
 public:
  NimbusFMVotePage(PageHost& page, const NimbusSettings& settings);

 private:
  void build();
  void buildFoot();
  void handleItemClick(int option);
  void voted(int option, const Value& vote);
  void updateItemWhenFinishVote(int option, const Value& vote);
  Value record(std::string_view option) const;
  std::string textOf(int option) const;
  void dismissDialog();

  NimbusContext m_nimbus;
  const Value m_vote;
  bool m_isTouched = false, m_isSending = false, m_isLeaving = false;
  Ref<HostLinearLayout> m_card;
  std::vector<Ref<NimbusFMVoteItemView>> m_items;
  Ref<HostImageView> m_tipIcon;
  Ref<HostLabel> m_tip, m_total;
  Lifetime m_life;
};

}  // namespace kx::nimbus
