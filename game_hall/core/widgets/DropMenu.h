#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

class HallContext;

// The menu that a button at the right of a page's bar opens: rows with an icon and, for news, a red dot. A tap or the
// back key closes it.
class DropMenu {
 public:
  struct Look {
    double width = 148, gap = 0;  // between the bar and the menu
    double right = 15;
    bool grows = false;  // as wide as drawn on a phone of 375 points
  };
  struct Row {
    Ref<HostImageView> icon;
    Ref<HostView> dot;
  };
  DropMenu(HallContext& hall, HostView& layer, Look look);

  Row add(std::string_view icon, std::string_view title, std::function<void()> action);
  void show();

 private:
  void hide();

  HallContext& m_hall;
  Owned<> m_overlay;
  Ref<HostLinearLayout> m_panel;
};

}  // namespace kx::hall
