#pragma once
#include <string>

#include "foundation/reactive/Cell.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/debug/RoomDebugView.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// Three labels that follow data and a button that changes it, without any room.
class DemoPage : public Page {
 public:
  DemoPage(PageHost& page, const RoomSettings& settings);

 private:
  void buildLabels(HostView& column);
  void watch();

  struct DataPool {
    Cell<std::string> name{"lll"}, id{"0101"};
    struct {
      Cell<std::string> name{"xx"};
    } list;
    Value funName() const { return Value::map({{"name", name()}, {"id", id()}}); }
  };

  RoomContext m_room;
  DataPool m_data;
  Ref<HostLabel> m_labels[3];
  Binder m_binder;
  RoomDebugView m_debug;
};

}  // namespace kx::room
