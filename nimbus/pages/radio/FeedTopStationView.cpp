/*
 * Shows the radio stations of a feed row as cards in a table that scrolls sideways. makeStations
 * builds the table once for a cell and returns a function that puts the stations of one feed row
 * into it and reloads it. The adapter chooses between two kinds of card, sets their widths, plays
 * the live ones as they appear and reports each appearance.
 */
#include "nimbus/pages/radio/FeedTopStationView.h"

#include <memory>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/radio/RadioShow.h"
#include "nimbus/pages/radio/RadioStationItemCell.h"
#include "platform/Host.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double RowHeight = 185, IosSide = 15, IosGap = 10;
constexpr int Live = 2, ExposureId = 16871;

// The reuse id ties the methods together: reuseId chooses it, create builds the card that belongs
// to it, and fill finds out which card it was given. A new kind of card has to be added to all
// three.
class FeedTopStationView final : public HostListAdapter {
 public:
  explicit FeedTopStationView(NimbusContext& nimbus) : m_nimbus(nimbus) {}
  // The table learns nothing from this, so the caller has to reload it.
  void fillData(const Value& row) { m_stations = row["source"]["list"]; }

 private:
  // The type must be a number: the text "2" is not live.
  bool isLive(RowAt at) const {
    return m_stations[at.row]["type"].isNumber() && m_stations[at.row]["type"].num() == Live;
  }

  int rows(int) override { return m_stations.size(); }
  std::string reuseId(RowAt at) override { return isLive(at) ? "RadioStationItemCell" : "RadioStationDirectItemCell"; }
  Dim width(RowAt at) override {
    // Positions are counted from 1 here and in fill, so the first of three stations is 1 of 3.
    return stationWidth(m_nimbus.host().system, m_nimbus.page().window().size(), at.row + 1, m_stations.size());
  }
  void create(HostCell& cell) override {
    if (cell.reuseId() == "RadioStationItemCell")
      cell.make<RadioStationItemCell>(m_nimbus);
    else
      cell.make<RadioStationDirectItemCell>(m_nimbus);
  }
  void fill(HostCell& cell, RowAt at) override {
    const auto bind = [&](auto& card) { card.bindData(m_stations[at.row], at.row + 1, m_stations.size()); };
    if (auto* live = cell.find<RadioStationItemCell>())
      bind(*live);
    else
      bind(cell.as<RadioStationDirectItemCell>());
  }
  void willAppear(HostCell& cell, RowAt at) override {
    if (auto* live = cell.find<RadioStationItemCell>()) live->play(true);
    // Those who count these know the id as a number.
    if (const auto& send = m_nimbus.host().statistics.exposure)
      send(Value::map({{"require_id", ExposureId},
                       {"page", "orbelle.home"},
                       {"action", "content.radio"},
                       {"logid", ""},
                       {"args", stationRecord(m_stations[at.row])}}));
  }
  void didDisappear(HostCell& cell, RowAt) override {
    auto* live = cell.find<RadioStationItemCell>();
    // Only Android stops the card here. On other systems it is left as it is.
    if (live && m_nimbus.host().system.isAndroid()) live->play(false);
  }

  NimbusContext& m_nimbus;
  Value m_stations;
};

}  // namespace

std::function<void(const Value& row)> makeStations(HostView& cell, NimbusContext& nimbus) {
  HostView& row = cell.add<HostView>().width(Dim::match()).height(RowHeight);
  HostTableView& table = row.add<HostTableView>().across().width(Dim::match()).height(StationHeight).centerY();
  table.indicator(false);
  if (nimbus.host().system.isIos()) table.rowGap(IosGap).contentInset({IosSide, 0, IosSide, 0});
  const auto stations = std::make_shared<FeedTopStationView>(nimbus);
  table.adapter(stations);
  // The adapter is shared with this function, but the table is held by reference. The function
  // must not be called once the cell has gone.
  return [stations, &table](const Value& item) {
    stations->fillData(item);
    table.reload();
  };
}

}  // namespace kx::nimbus
