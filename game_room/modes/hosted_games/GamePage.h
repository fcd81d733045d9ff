#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game_room/modes/hosted_games/GameLoggerController.h"
#include "game_room/modes/hosted_games/centre/GameConfig.h"
#include "platform/services/HostWebView.h"
#include "platform/time/Lifetime.h"

namespace kx {
struct ApiReply;
}

namespace kx::room {

class RoomContext;

// A hosted game that is a web page, in a web view over the place that a mode gives it. It asks where the page lies,
// throws its offline copy away when that is too old, loads it, and hands on what the page wants of the room. Its end is
// the page's: the page hears of it, and its music stops.
//
// Every mode with such a game uses this class, on its own or through the centre for hosted games.
class GamePage {
 public:
  struct Kind {
    std::string_view versionKey;  // under which the phone keeps the version that the page tells
    bool versionByPage = true;    // with the page's package and base version at the key's end; else the service names
                                  // the package
    double retry = 0;             // seconds after a configuration that failed; 0: that was all
    bool keepsView = false;       // also when the page asks to be loaded again; made when its address is known
  };
  struct Owner {
    // Asks the games' service; the answer names the "url".
    std::function<void(const LifeSign& owner, std::function<void(const ApiReply& reply)> done)> askConfiguration;
    Value addressParams;                                                  // added to the address
    std::function<void(const Value& configuration)> configured = {};      // and the page is about to be loaded
    std::function<void(bool ok, const std::string& error)> arrived = {};  // the host has it, or can't get it
    std::function<void()> loaded = {};                                    // the page says that it can be played
    std::function<void(std::string_view state, bool on)> played =
        {};  // "game_join", "game_ready", "game_playing", "game_end"
  };
  // The callbacks stay the owner's.
  GamePage(RoomContext& room, HostView& place, const Kind& kind, Owner owner,
           const game_centre::IBizCallback& callbacks);
  ~GamePage();

  void load(bool renewsPackage = false);                    // once more: everything starts over
  const std::string& address() const { return m_address; }  // the last one

  // ---- To all web pages
  static void tellAppChange(RoomContext& room, bool toForeground);
  static void tellJoinedChannel(RoomContext& room);  // the own user is in the voice channel
  static void tellEnd(RoomContext& room);            // of the game; a page of this class hears of its own

 private:
  void start(bool renewsPackage);
  void ask(bool renewsPackage);
  void makeView();
  void configured(const ApiReply& reply, bool renewsPackage);
  void removePackage(const std::string& package, std::function<void()> then);
  void show(const Value& configuration);
  void stopMusic();
  void clear();

  void called(const std::string& method, const std::string& json);
  void reload(bool renewsPackage);
  void statusChanged(const Value& status);
  std::string versionKey() const;

  RoomContext& m_room;
  const LifeSign m_roomStands;
  const Ref<HostView> m_place;
  const Kind m_kind;
  const Owner m_owner;
  const game_centre::IBizCallback& m_callbacks;
  Owned<HostWebView> m_view;
  bool m_needsView = false;
  std::string m_address;
  bool m_plays = false;  // music
  GameLoggerController m_loads;
  Lifetime m_loading;  // of one attempt
  Lifetime m_life;
};

}  // namespace kx::room
