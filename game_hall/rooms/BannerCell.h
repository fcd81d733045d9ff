#pragma once
#include "game_hall/rooms/RowCell.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostViewPager.h"

namespace kx::hall {

// Pictures that turn by themselves. A tap opens what a picture leads to, or a larger picture.
class BannerCell final : public RowCell {
 public:
  BannerCell(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

  static double heightIn(const HallContext& hall) { return (hall.width() - 30) * 110 / 345; }

 private:
  struct Picture;
  void tapped(const Value& picture);
  void dialogueShow(std::string_view picture);

  HallContext& m_hall;
  Ref<HostViewPager> m_pager;
  Value m_list;
  Lifetime m_life;
};

}  // namespace kx::hall
