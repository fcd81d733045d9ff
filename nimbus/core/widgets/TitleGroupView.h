#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

// Titles in a row, each a pill; the chosen one stands out and is brought into sight.
class TitleGroupView : public Chained<TitleGroupView, HostView> {
 public:
  static constexpr double Height = 50;
  explicit TitleGroupView(const std::vector<std::string>& titles);

  TitleGroupView& onClick(std::function<void(int title)> handler);  // called for each choice, by a tap or by code
  void scrollToIndex(int title);                                    // from 0

 private:
  void show(int title, bool chosen);

  Ref<HostScrollView> m_scroll;
  Ref<HostLinearLayout> m_row;
  std::vector<Ref<HostLabel>> m_titles;
  int m_chosen = 0;
  std::function<void(int)> m_onClick;
};

}  // namespace kx::nimbus
