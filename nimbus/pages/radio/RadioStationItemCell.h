#pragma once
#include <optional>
#include <string>

#include "nimbus/pages/radio/StationTicker.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

inline constexpr double StationHeight = 168.5;  // of both cards

// A show that is heard now. A tap leads into its room.
class RadioStationItemCell {
 public:
  RadioStationItemCell(HostView& cell, NimbusContext& nimbus);

  void bindData(const Value& station, int position, int count);
  void play(bool plays);

 private:
  void buildHead();
  void buildFoot();
  void open() const;

  NimbusContext& m_nimbus;
  Value m_station;
  Ref<HostView> m_card;
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_title, m_name;
  std::optional<StationTicker> m_ticker;
  Ref<HostLinearLayout> m_bars;  // they dance while it is heard
  Lifetime m_dance;
};

// An invitation to begin a show.
class RadioStationDirectItemCell {
 public:
  RadioStationDirectItemCell(HostView& cell, NimbusContext& nimbus);
  void bindData(const Value& station, int position, int count);

 private:
  void startHosting();
  void openEditor() const;

  NimbusContext& m_nimbus;
  Value m_station;
  Ref<HostView> m_card;
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_title;
  bool m_isAsking = false;
  Lifetime m_life;
};

// What records say of a station.
Value stationRecord(const Value& station);

}  // namespace kx::nimbus
