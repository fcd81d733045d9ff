#pragma once
#include "platform/views/HostView.h"

namespace kx::hall {

// The home page, from the ground up. What is empty lets touches through.
struct HomeLayers {
  explicit HomeLayers(HostView& window)
      : before(window.add<HostView>().fill()),
        activity(window.add<HostView>().fill()),
        middle(window.add<HostView>().fill()),
        four(window.add<HostView>().fill()),
        high(window.add<HostView>().fill()),
        news(window.add<HostView>().fill()),
        menu(window.add<HostView>().fill()) {}

  HostView& before;    // the page itself
  HostView& activity;  // what is going on, to be tapped
  HostView& middle;    // hints and news of the user's nobility
  HostView& four;      // popups, one after another, and calls
  HostView& high;      // invitations
  HostView& news;      // banners and tips that cross the page
  HostView& menu;      // the page's own, whatever comes meanwhile
};

}  // namespace kx::hall
