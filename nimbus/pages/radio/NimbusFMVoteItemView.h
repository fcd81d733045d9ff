#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// An option of a radio vote: first something to tap, then the share of those who chose it.
class NimbusFMVoteItemView : public Chained<NimbusFMVoteItemView, HostView> {
 public:
  NimbusFMVoteItemView(std::string_view text, std::function<void()> tapped);

  void showResult(int chosenCount, int totalCount, bool isOwnChoice);

 private:
  Ref<HostLinearLayout> m_bar;
  Ref<HostLabel> m_text, m_count;
  Ref<HostImageView> m_check;
};

}  // namespace kx::nimbus
