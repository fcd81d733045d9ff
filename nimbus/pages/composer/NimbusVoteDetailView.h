#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// The vote of a wave that is being written. A tap opens its editor again.
class NimbusVoteDetailView : public Chained<NimbusVoteDetailView, HostView> {
 public:
  NimbusVoteDetailView(NimbusContext& nimbus, std::function<void()> closed);
  void bindData(const Value& setup);

 private:
  void addLine(const Value& option);
  void showPictures();
  void addTile(const Value& option, int tiles);
  void edit() const;

  NimbusContext& m_nimbus;
  Value m_setup;
  Ref<HostLabel> m_title;
  Ref<HostLinearLayout> m_texts, m_pictures;
};

}  // namespace kx::nimbus
