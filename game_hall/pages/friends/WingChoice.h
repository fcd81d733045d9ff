#pragma once
#include <string>
#include <vector>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::hall {

class HallContext;

// The wings of a close friend, of which one is chosen and shown large. The friend's own record stays as it is.
class WingChoice {
 public:
  struct Preview {
    Ref<HostImageView> picture;
    Ref<HostSvgaPlayer> movie;  // plays three times
    Ref<HostLabel> name;
  };
  WingChoice(HallContext& hall, const Value& friend_, Preview preview);

  int count() const { return m_wings.size(); }
  Value chosen() const { return m_chosen < 0 ? Value() : m_wings[m_chosen]; }
  void showWing(HostView& cell, int wing);  // in place of what the cell has shown

 private:
  void preview(int wing) const;
  void choose(int wing);

  HallContext& m_hall;
  const Value m_wings;
  const Preview m_preview;
  int m_chosen = -1;
  std::vector<Ref<HostView>> m_cells;  // by wing; none for those that are not on the screen
};

// All of them in one row, which can be pushed sideways. `width`: of what the row lies in.
HostView& addWingRow(HostView& parent, WingChoice& wings, double width);

// Until when one may be worn.
std::string wingExpiry(const Value& milliseconds, int secondsEastOfUtc);

}  // namespace kx::hall
