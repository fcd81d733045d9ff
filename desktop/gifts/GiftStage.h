#pragma once
#include <deque>
#include <string>
#include <vector>

#include "platform/services/HostGiftPlayer.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class Host;
class HostLabel;

// The app's gift player on this computer. Each gift rises over the page, with a line that says who gives what to whom;
// when it is given again at once, the line stays and counts. The dearest have a film, which nobody hurries.
class GiftStage : public HostGiftPlayer {
 public:
  GiftStage(Host& host, HostView& in, double filmLineTop);
  ~GiftStage();

 private:
  struct Gift {
    std::string message;  // what its start and end tell
    std::string run;      // gifts of one run count on
    std::string avatar, sender, text, icon;
    int times = 1;
    bool rises = true;  // alone over the page; others fly to their seats
    bool isDear = false;
    std::string film;
    std::vector<std::string> heads;  // of those whom it shows
  };
  Gift toOne(const Value& gift) const;
  Gift toSeveral(const Value& message) const;

  void add(Gift gift);
  void next();
  void end();
  void skipWaiting();
  void begin(const Gift& gift);
  void showLine(const Gift& gift);
  void raise(const Gift& gift);
  void scatter(HostView& around);
  void playFilm(const Gift& gift);
  void showHeads(const std::vector<std::string>& heads);
  std::string pictureOf(const Value& person) const;
  void goDark();

  Host& m_host;
  const Owned<HostView> m_view;
  const double m_filmLineTop;
  std::deque<Gift> m_waiting;
  Gift m_now;
  bool m_plays = false;
  Owned<HostView> m_line, m_raised, m_film, m_heads;
  Ref<HostLabel> m_times;
  Lifetime m_turn, m_life;
};

}  // namespace kx
