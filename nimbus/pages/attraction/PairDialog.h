#pragma once
#include <functional>
#include <string>

#include "nimbus/core/InPageViews.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// Somebody who suits the user: a card with both, which stays until it is answered, or a slim banner that goes by itself
// and leaves the page usable. The view tree owns it.
class PairDialog : public Chained<PairDialog, HostView> {
 public:
  PairDialog(NimbusContext& nimbus, InPageViews::Pair pair);
  void show();
  void dismiss();

 private:
  void buildCard();
  void buildFaces();
  void buildWords();
  void buildBanner();
  void entered();
  void meet();
  void reveal();
  void accept();
  void close();
  std::string text(std::string_view key, std::string_view otherwise) const;
  Value about() const;

  NimbusContext& m_nimbus;
  const InPageViews::Pair m_pair;
  const double m_height;
  bool m_isClosing = false;
  Ref<HostView> m_card, m_strip, m_mine, m_other, m_heart, m_rate, m_title, m_name, m_subtitle, m_tag, m_progress;
  Lifetime m_life;
};

// Gives what dismisses it.
std::function<void()> openPairDialog(NimbusContext& nimbus, InPageViews::Pair pair);

}  // namespace kx::nimbus
