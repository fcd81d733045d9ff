#pragma once
#include "game_hall/rooms/RowCell.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::hall {

// One room in the hall's lists: its game, its picture in a ring, its name, and how many people are there.
class RecommendCellPresent final : public RowCell {
 public:
  RecommendCellPresent(HostView& cell, const ListPlace& place);
  void fillData(const Value& room) override;
  void willAppear(const Value& room) override;

  static double heightIn(const HallContext& hall);

 private:
  void build(HostView& card);
  void addTab(HostView& card);
  void addRing(HostView& card);
  void addTexts(HostView& card);
  void showStyle(const Value& room);
  void showRing(const Value& colors);
  void showReason(const Value& reason);
  bool showTag(const Value& reason);
  void showBottom(const Value& roomInfo, int countType);

  HallContext& m_hall;
  const double m_scale;  // against the size that the card was drawn in
  Ref<HostView> m_card, m_ground, m_tab, m_ring;
  Ref<HostImageView> m_picture, m_mode, m_icon, m_head, m_logo, m_tagIcon, m_video, m_hotIcon;
  Ref<HostSvgaPlayer> m_movie, m_packet;
  Ref<HostLinearLayout> m_tag;
  Ref<HostLabel> m_desc, m_tagText, m_name, m_city, m_hot;
};

}  // namespace kx::hall
