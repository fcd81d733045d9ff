#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::nimbus {

// Fills the place of a list that has nothing to show, or could not be loaded.
class NoResultView : public Chained<NoResultView, HostView> {
 public:
  NoResultView();

  // Runs at a tap anywhere on it. Without a handler the button is hidden.
  NoResultView& blockClickRefresh(std::function<void()> refresh);
  NoResultView& refreshNetError(bool isError);  // true: with the button; false: a quiet place
  NoResultView& title(std::string_view text);
  NoResultView& description(std::string_view text);

 private:
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_title, m_words, m_button;
};

}  // namespace kx::nimbus
