#pragma once
#include <functional>
#include <string>

#include "game_hall/core/HallContext.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/HomeRedDots.h"
#include "platform/time/Lifetime.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// What reaches the home page: the game's pushes, and what the lists' replies bring besides rooms. It keeps the red dot
// and tells popups and notices when their time has come.
class HomeNews {
 public:
  struct Actions {
    std::function<void(bool shown)> showDot;
  };
  HomeNews(HallContext& hall, const HomeLayers& layers, Actions actions);

  void appeared();
  void listCame(const ApiReply& reply);
  void requestExtraInfo();
  bool hasDot() const { return m_dots.isShown(); }
  const std::string& honourGoto() const { return m_honour; }

 private:
  void received(const Value& message);
  void pushed(int id, const Value& data);
  void rewarded(const Value& info) const;
  void tipCame(const Value& tip);
  void checkFriends();
  void refreshDot() { m_actions.showDot(m_dots.isShown()); }

  void openNews(const Value& data);
  void hintAtNobility();
  void tellNobilityLevel(const Value& nobility);
  void tellHostLevel(const Value& host);
  void guideToFamilyBattle(const Value& family);

  HallContext& m_hall;
  const HomeLayers& m_layers;
  const Actions m_actions;
  HomeRedDots m_dots;
  std::string m_mallTask, m_familyTask, m_honour;
  bool m_toldLevel = false, m_toldHostLevel = false, m_hasList = false;
  Lifetime m_life;
};

}  // namespace kx::hall
