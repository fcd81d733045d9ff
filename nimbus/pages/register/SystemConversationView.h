#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// What the assistant says: a bubble that grows around each text. New words take the place of the old ones.
class SystemConversationView : public Chained<SystemConversationView, HostLinearLayout> {
 public:
  using Then = std::function<void()>;
  static constexpr double Inset = 67;  // from the page's edge to the bubble, beside the face

  SystemConversationView(PageHost& page, bool hasFace);

  void think(Then then);                            // the dots of somebody who writes, for a moment
  void say(std::string_view text, Then then = {});  // `then` comes when it can be read
  void offer(std::string_view text, Then tapped);   // words to tap on

 private:
  void show(HostView& view, double seconds);
  void hide(HostView& view, double seconds);
  HostLabel& addWords(std::string_view text);
  void grow(HostLabel& words, Then then);
  double widest() const;
  void fit();

  PageHost& m_page;
  Size m_size;  // of the frame
  Ref<HostImageView> m_face;
  Ref<HostView> m_area, m_frame;
  Ref<HostSvgaPlayer> m_dots;
  Ref<HostLabel> m_words;
  Lifetime m_growth, m_life;
};

}  // namespace kx::nimbus
