#pragma once
#include <deque>
#include <string>

#include "platform/services/HostGiftPlayer.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class Host;
class HostLabel;

// The app's gift player on this computer. Each gift rises over the page, with a line that says who gives what to whom;
// when it is given again at once, the line stays and counts.
class GiftStage : public HostGiftPlayer {
 public:
  GiftStage(Host& host, HostView& in);
  ~GiftStage();

 private:
  struct Gift {
    std::string message;  // what its start and end tell
    std::string run;      // gifts of one run count on
    std::string avatar, sender, text, icon;
    int times = 1;
    bool rises = true;  // alone over the page; others fly to their seats
    bool isDear = false;
  };
  static Gift toOne(const Value& gift);
  Gift toSeveral(const Value& message) const;

  void add(Gift gift);
  void next();
  void end();
  void skipWaiting();
  void begin(const Gift& gift);
  void showLine(const Gift& gift);
  void raise(const Gift& gift);
  void scatter(HostView& around);
  void goDark();

  Host& m_host;
  const Owned<HostView> m_view;
  std::deque<Gift> m_waiting;
  Gift m_now;
  bool m_plays = false;
  Owned<HostView> m_line, m_raised;
  Ref<HostLabel> m_times;
  Lifetime m_turn, m_life;
};

}  // namespace kx
