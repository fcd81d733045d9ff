#pragma once
#include "engine_script_support/host/Host3DEngine.h"

namespace kx::engine {

// Who wants to hear of gestures. The engine tells it of clicks alone; entries of the other types are only kept. They
// lie in the table `xui.GestureManager`, a list for each type, which scripts see too.
class GestureManager {
 public:
  static constexpr const char *CLICK = "click_action", *TOUCH_MOVE = "touchMove_action",
                              *TOUCH_PINCH = "touchPinch_action", *DOUBLE_TOUCH_MOVE = "doubleTouchMove_action",
                              *TOUCH_ROTATE_EVENT = "touchRotateEvent_action";

  explicit GestureManager(Host3DEngine& engine);

  // The callback gets the owner, then what the gesture brings.
  void On(const std::string& type, const Any& callback, const Any& owner = {});
  void Off(const std::string& type, const Any& callback);  // the entry that came last, alone
  void Off(const Any& owner);                              // from all five types
  void Clear();                                            // the same five

 private:
  Host3DEngine& m_engine;
  const TableRef m_registry;
};

}  // namespace kx::engine
