#pragma once
#include <string_view>

#include "nimbus/core/look.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// A short text that rolls away when the next one comes.
class RollingText {
 public:
  struct Roll {
    double from, to;  // below its place: where the new text begins, and where the old one ends
  };
  static constexpr Roll Up{25, -25}, Down{-25, 15}, Drop{-5, 0};

  RollingText(PageHost& page, HostView& parent, double size, Weight weight);

  void show(std::string_view text, Color color);
  void roll(std::string_view text, Color color, Roll roll);
  void color(Color color) { m_now->color(color); }

 private:
  PageHost& m_page;
  Ref<HostView> m_view;
  Ref<HostLabel> m_now, m_next;
};

}  // namespace kx::nimbus
