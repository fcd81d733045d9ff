#pragma once
#include "game_hall/pages/mall/Goods.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {

class HallContext;
struct MallActions;

// One of the goods in the mall's grid. Gifts are few: theirs shows how many are left, and when more come.
class KXWolfScoreMallCell {
 public:
  static double widthIn(double window);
  static double pictureHeightIn(double window);
  static double heightIn(double window) { return pictureHeightIn(window) + 100; }

  KXWolfScoreMallCell(HostView& cell, HallContext& hall, const MallActions& actions);
  void updateInfo(const Value& goods, double points);  // the user's

 private:
  HostView& addCorner(HostView& picture, std::string_view icon, std::function<void()> action);
  void updateUI(bool isGift);
  void press() const;

  HallContext& m_hall;
  const MallActions& m_actions;
  Value m_goods;
  Ref<HostImageView> m_picture;
  Ref<HostView> m_veil, m_play, m_help, m_button;
  Ref<HostLabel> m_stock, m_refill, m_name, m_kind, m_gift, m_use;
  Ref<StarStrip> m_stars;
  Ref<AmountView> m_price;
};

}  // namespace kx::hall
