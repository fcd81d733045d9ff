/*
 * Declares the handler for taps in the chat, with tapped() as the one way in.
 */
#pragma once
#include <string>

#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;
class RoomFeatures;
struct ChatCell;
struct PageState;

// What a tapped thing in a chat line does.
class ChatActions {
 public:
  ChatActions(RoomContext& room, const PageState& state, RoomFeatures& features)
      : m_room(room), m_state(state), m_features(features) {}
  void tapped(const ChatCell& cell);

 private:
  void jump(const std::string& gotoText) const;
  void openLink(int action, const std::string& gotoText) const;
  void joinSubgame() const;
  void playNewGame(int action) const;
  void offerOwnRoom(const std::string& mode) const;

  RoomContext& m_room;
  // Read again when a server's answer arrives, so the state has to outlive this object.
  const PageState& m_state;
  RoomFeatures& m_features;
  // Ends waiting answers together with this object, which they capture.
  Lifetime m_life;
};

}  // namespace kx::room
