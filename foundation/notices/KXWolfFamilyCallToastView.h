#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

class PageHost;

// The question that appears when a member of the user's clan calls him into a room. Without an answer it refuses by
// itself. Calls that come meanwhile are ignored, and the user may ignore all calls for an hour.
class KXWolfFamilyCallToastView {
 public:
  struct Look {
    Size card;
    double cover = 0, coverTop = 0, coverCorner = 0;
    Color accent;
    Gradient ground{{white(), white()}, Gradient::TopToBottom};
    Size button{220, 44};
    Color buttonColor = accent;
  };
  struct Buttons {  // as statistics name them
    std::string_view agree, refuse, ignore;
  };
  struct Actions {
    std::function<void(std::string_view button)> pressed;
    std::function<void(const Value& call)> agreed;
  };
  KXWolfFamilyCallToastView(PageHost& page, HostView& layer, const Look& look, const Buttons& buttons, Actions actions);

  void showFamilyCallToastView(const Value& call);

 private:
  bool ignoresCalls() const;
  void fill(HostView& card, const Value& call);
  void count(int left);
  void ignore();
  void agree(const Value& call);
  void refuse();
  void close();

  PageHost& m_page;
  const Ref<HostView> m_layer;
  const Look m_look;
  const Buttons m_buttons;
  const Actions m_actions;
  Owned<HostView> m_mask;
  Ref<HostImageView> m_box;
  Ref<HostLabel> m_refuse;
  bool m_ignores = false;
  Lifetime m_life;
};

}  // namespace kx
