#pragma once
#include "game_hall/core/HallContext.h"
#include "game_hall/core/RedDotNews.h"
#include "game_hall/core/widgets/DropMenu.h"
#include "game_hall/pages/person/KXWOlfPeresonMoreCell.h"
#include "game_hall/pages/person/KXWolfGamePersonMyHomeCell.h"
#include "game_hall/pages/person/KXWolfGamePersonTopCell.h"
#include "platform/services/HostNavigator.h"

namespace kx::hall {

// The personal centre: the user's card, his rooms, and further functions. It asks anew each time that it is seen.
class KXWolfPersonMainView final : public Page {
 public:
  KXWolfPersonMainView(PageHost& page, const HallSettings& settings);

 private:
  void addBar();
  void addSections();
  void enter(HostView& section, double from, double seconds, double delay) const;
  void appeared();
  void loadCenter();
  void updateView(const Value& data) const;
  void received(const Value& message);
  void showRedDots() const;

  HallContext m_hall;
  RedDotNews m_news;
  DropMenu m_menu;
  Value m_shown;
  Ref<HostView> m_settings;  // once the server has some
  Ref<KXWolfGamePersonTopCell> m_card;
  Ref<KXWolfGamePersonMyHomeCell> m_rooms;
  Ref<KXWOlfPeresonMoreCell> m_functions;
  Lifetime m_center, m_life;
};

}  // namespace kx::hall
