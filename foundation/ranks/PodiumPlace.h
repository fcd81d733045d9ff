#pragma once
#include <string>
#include <string_view>

#include "foundation/ranks/OnlineMark.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// One of the best users of a board, who stand apart from its rows: a ringed picture with a name and a value below.
class PodiumPlace {
 public:
  struct Look {
    double x = 0, top = 0, side = 64;  // of the picture, from the middle of the area and from its top
    Color ring;
    std::string_view crown = "", tag = "";  // above the picture, and over its lower edge
  };
  PodiumPlace(HostView& area, PageHost& page, const Look& look);

  // Without arguments the place is still free.
  void show(const std::string& picture = "", const std::string& name = "", const std::string& value = "",
            bool online = false);
  HostView& view() const { return *m_view; }  // picture, name and value
  HostView& face() const { return *m_face; }

 private:
  Ref<HostView> m_view;
  Ref<HostImageView> m_face;
  Ref<OnlineMark> m_online;
  Ref<HostLabel> m_name, m_value;
};

}  // namespace kx
