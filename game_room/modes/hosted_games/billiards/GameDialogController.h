#pragma once
#include <array>
#include <functional>
#include <memory>

#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class GameDialog;
class RoomContext;

// What becomes of a game: its result, the own user's new level, and what a season has brought. The next news of a kind
// takes the place of those that still stand, and of what would have followed them.
class GameDialogController {
 public:
  GameDialogController(RoomContext& room, HostView& layer);
  ~GameDialogController();

  void openOneResultDialog(const Value& push);
  void openSessionLevelResultDialog(const Value& push);

 private:
  enum Kind : std::size_t { Result, Season, Kinds };
  GameDialog& open(Kind kind, double dim, std::function<void()> closed = {});
  void clear(Kind kind);
  void showOneResult(const Value& result);
  bool isOwn(const Value& player) const;

  RoomContext& m_room;
  HostView& m_layer;
  std::array<std::unique_ptr<GameDialog>, Kinds> m_dialogs;
};

}  // namespace kx::room
