#pragma once
#include <functional>
#include <string_view>

#include "game_room/core/widgets/PanelMoves.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx {
struct Operation;
}

namespace kx::room {

class RoomContext;
struct RoomSettingSaved;

// Where the pages of the room's settings appear: above their sheet, which has gone to the left and comes back when they
// close.
struct SettingsPlace {
  RoomContext& room;
  HostView& container;
  std::function<void()> closeFunc;
};

// A second page of the room's settings. It comes from the right and ends by a tap beside it, by the back key or by
// `closeSelf`. The view tree owns it.
class SettingsPage : public Chained<SettingsPage, HostView> {
 public:
  static constexpr double RoomSetHeight = 510, BarHeight = 50, Margin = 15;
  SettingsPage(const SettingsPlace& place, std::string_view title);

 protected:
  enum class Leave : std::uint8_t { Cancel, Back };
  void addLeave(Leave how);
  // At the right of the title. It does nothing until it is enabled.
  void addAction(std::string_view text, std::function<void()> action);
  void enableAction(bool enabled);
  // Closes the page when the change is saved, unless the user has gone on writing. A page that has gone by then changes
  // nothing: `saved` and `toast` are told all the same.
  void sendChange(const Operation& operation, const Value& fields, const RoomSettingSaved& saved,
                  const std::string& toast = "");
  // What was sent takes effect when people have looked at it. The room says so; the page that sent it ends with that
  // notice.
  static void tellOfReview(RoomContext& room);
  void closeAfterReview();

  RoomContext& room() const { return m_room; }
  HostView& sheet() const { return *m_sheet; }
  HostView& body() const { return *m_body; }  // below the bar
  const Lifetime& life() const { return m_life; }
  void closeSelf();
  virtual void closed() {}  // out of sight; its last moment
  // Whether the user has written something else since he sent this.
  virtual bool hasGoneOn(const std::string& sent) const { return false; }

 private:
  RoomContext& m_room;
  const std::function<void()> m_closeFunc;
  Ref<HostView> m_sheet, m_body;
  Ref<HostLabel> m_action;
  PanelMoves m_moves;
  bool m_settled = false;  // neither coming nor going
  Lifetime m_life;
};

}  // namespace kx::room
