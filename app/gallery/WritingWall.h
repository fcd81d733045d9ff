#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx {
class PageHost;
}  // namespace kx

namespace kx::gallery {

// A small talk: the field at the bottom grows with its text and stands above the keyboard.
class WritingWall {
 public:
  WritingWall(HostView& in, PageHost& page);

 private:
  void buildBar(HostView& in);
  void say(std::string_view text, bool own);
  void send();

  PageHost& m_page;
  Ref<HostScrollView> m_scroll;
  Ref<HostLinearLayout> m_talk;
  Ref<HostView> m_bar;
  Ref<HostEditText> m_field;
  Ref<HostLabel> m_count;
  Lifetime m_life;
};

}  // namespace kx::gallery
