/*
 * Holds the views of a letter sheet without being a view itself: the owner places it through
 * contentView and may call fillData repeatedly.
 */
#pragma once
#include <memory>

#include "nimbus/cards/InfoView.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/questions/WorryText.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

// A stranger's worry on a sheet of letter paper.
class NimbusHelpUserContentView {
 public:
  NimbusHelpUserContentView(HostView& parent, NimbusContext& nimbus, double partOfScreen = 0.6, Color paper = Panel);

  void fillData(const Value& worry);
  HostView& contentView() const { return *m_view; }

 private:
  void fit(Size screen);

  // Share of the screen height for the scrolling part alone; the edge comes on top of it.
  const double m_partOfScreen;
  Ref<HostLinearLayout> m_view;
  Ref<HostImageView> m_edge;
  Ref<HostScrollView> m_scroll;
  std::unique_ptr<InfoView> m_author;
  std::unique_ptr<WorryText> m_text;
  Lifetime m_life;
};

}  // namespace kx::nimbus
