#pragma once
#include <functional>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// What the bars of the full feed ask for.
namespace TopBarAction {
inline constexpr std::string_view close = "close", noti = "notification", self = "self", title = "title";
}
using BarAct = std::function<void(std::string_view action)>;

// The right end of a bar: a bell with what is new, and the user.
class BarEnd {
 public:
  BarEnd(HostView& bar, NimbusContext& nimbus, BarAct act, double side, bool showsNumber);

  void setUserAvatar(std::string_view photo);
  void setBadge(int count);
  void playAnimation();  // nothing while it runs, or while the page is hidden
  void setAlpha(double alpha);

 private:
  NimbusContext& m_nimbus;
  const bool m_showsNumber;
  bool m_isRinging = false;
  Ref<HostView> m_bell, m_user;
  Ref<HostImageView> m_bellIcon, m_photo;
  Ref<HostLabel> m_badge;
  Lifetime m_life;
};

// The low bar at the top of the page, which comes when the high one has been scrolled away.
class FeedNavBar {
 public:
  static constexpr double Height = 44;
  FeedNavBar(HostView& parent, NimbusContext& nimbus, BarAct act);

  BarEnd& end() { return m_end; }
  void setAlpha(double alpha);  // nothing while it is forced
  void forceShowEnable(bool forced);

 private:
  void fade(double alpha);

  Ref<HostView> m_view;
  Ref<HostLinearLayout> m_title;
  BarEnd m_end;
  double m_alpha = -1;
  bool m_isForced = false;
};

// The first row of the list: the feature's name and what it is for.
class FeedTopBar {
 public:
  FeedTopBar(HostView& cell, NimbusContext& nimbus, BarAct act);
  BarEnd& end() { return m_end; }
  void setAlpha(double alpha) { m_content->alpha(alpha); }

 private:
  Ref<HostView> m_content;
  BarEnd m_end;
};

}  // namespace kx::nimbus
