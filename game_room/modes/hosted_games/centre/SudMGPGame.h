#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
struct HostMiniGameBridge;
}

namespace kx::room {

class RoomContext;

// A game of the outside maker, inside a view of the room. Phones without the maker's games show nothing there: all that
// is asked does nothing, and nobody has joined.
class SudMGPGame {
 public:
  using Text = std::string_view;
  explicit SudMGPGame(RoomContext& room);
  ~SudMGPGame();  // the game goes

  // Buttons that were pressed and states that have changed, by the "action" of the message.
  void onAction(std::function<void(const std::string& action, const Value& message)> handler);

  struct Look {
    Ref<HostView> container;
    Insets margins;
    bool isTest = false;  // with the maker's test servers, its version and the delay
  };
  void setGameConfig(const Look& look, Text appId, Text appKey);
  // Again with another game: that one takes its place.
  void initSdk(Text roomId, Text gameId, Text code, Text userId);
  std::string currentGameId() const;                           // empty: none
  std::vector<std::string> getJoinedGamePlayerIdList() const;  // by the maker's ids

  // ---- The own player. What becomes of it comes back as an action.
  void notifyAPPCommonSelfIn(bool in);
  void notifyAPPCommonSelfReady(bool ready);
  void notifyAppCommonSelfPlaying(bool playing);

  // ---- The answer to "codeExpire"; one of them
  void onGetNewCodeSuccess(Text code);
  void onGetNewCodeFail();

 private:
  const std::shared_ptr<HostMiniGameBridge> m_bridge;
  const bool m_clearsPlace;  // on iOS a game leaves only when its place is taken back
  Lifetime m_life;
};

}  // namespace kx::room
