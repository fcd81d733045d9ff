#pragma once
#include <string>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

class RoomContext;

// The entrances of the bottom dock, and what its buttons ask the running mode to open.
class BottomDock {
 public:
  BottomDock(RoomContext& room, RoomInfo& info) : m_room(room), m_info(info) {}

  // ---- Followed by views
  struct HandleGame {
    std::string handleGoto, handleDesc;
  };
  Cell<HandleGame> handleGameInfo;
  // Under these keys the phone keeps the room that offered the hand game, and when its countdown ends.
  static constexpr std::string_view HandleGameRoom = "handle_game_room", HandleGameTime = "handle_game_time";
  Cell<Value> sudGameSwitcher, ssxlVideoProp;  // any new map asks the mode to open its games, or its props

  // ---- The gift that has a button of its own
  Value getBottomGiftInfo() const;
  void setBottomGiftInfo(const Value& gift) { m_info.set("new_bottom_gift", gift); }
  std::string getShowSendRedNumber() const;  // how many red packets wait to be sent; empty: none
  bool getShowSendRedEnter() const { return getBottomGiftInfo()["type"].num() == 3; }

  // ---- Other entrances
  Value getBottomInteractionEmojiEntrance() const { return m_info["interactionEmojiEntrance"]; }
  void setBottomInteractionEmojiEntrance(const Value& entrance) { m_info.set("interactionEmojiEntrance", entrance); }
  Value getInteractionEmojiSource() const { return m_info["interactionEmojiSource"]; }
  void setInteractionEmojiSource(const Value& source) { m_info.set("interactionEmojiSource", source); }
  Value getBottomPermanentActivityEntrance() const { return m_info["permanentActivityEntrance"]; }
  void setBottomPermanentActivityEntrance(const Value& entrance) { m_info.set("permanentActivityEntrance", entrance); }
  Value getCabinPlayer() const { return m_info["player_info"]; }  // the two users of a small room
  // The hand game can be opened when its countdown has ended: a minute after this room first offered it.
  void setHandleGameEntrance(const std::string& gotoText, const std::string& description);
  void showSudGameSwitcher(const Value& record) { sudGameSwitcher = orMap(record); }
  void showSSXLVideoPropPanel(const Value& record) { ssxlVideoProp = orMap(record); }

 private:
  RoomContext& m_room;
  RoomInfo& m_info;
};

}  // namespace kx::room
