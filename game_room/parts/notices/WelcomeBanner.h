#pragma once
#include <functional>

#include "foundation/lists/ShowQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}  // namespace kx

namespace kx::room {

class RoomContext;
struct AddUserToWelcomeQueue;

// A strip at the lower left that greets somebody: it slides in, rests and leaves to the left.
class WelcomeBanner : public Chained<WelcomeBanner, HostView> {
 public:
  struct Way {
    double from = 0, to = 0;  // shifts from its place
    double in = 0.3;          // seconds
    double leaveAfter = 2.4;  // since the beginning
    double out = 0.15;
  };
  WelcomeBanner(PageHost& page, const Rect& place, const Way& way);

  void slide(std::function<void()> end);

 protected:
  virtual void arrived();  // it bounces a little
  PageHost& page;

 private:
  const Way m_way;
  Lifetime m_life;
};

// Shows banners one after another.
class BannerLine {
 public:
  // Asked when its turn has come; nothing: the next one follows at once.
  using Make = std::function<Ref<WelcomeBanner>()>;
  explicit BannerLine(HostView& layer) : m_layer(layer) {}
  void add(Make make) { m_waiting.add(std::move(make)); }

 private:
  void show(const Make& make);

  const Ref<HostView> m_layer;
  ShowQueue<Make> m_waiting{[this](const Make& make) { show(make); }};
  Owned<WelcomeBanner> m_banner;
};

}  // namespace kx::room
