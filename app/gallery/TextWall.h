#pragma once
#include "platform/views/HostLabel.h"

namespace kx {
class PageHost;
}  // namespace kx

namespace kx::gallery {

// Labels in all their forms, and buttons.
class TextWall {
 public:
  TextWall(HostView& in, PageHost& page);

 private:
  void buildStory(HostView& card);
  void buildButtons(HostView& card);

  Ref<HostLabel> m_story, m_count;
  bool m_unfolded = false;
  int m_hearts = 128;
};

}  // namespace kx::gallery
