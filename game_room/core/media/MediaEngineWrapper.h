#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>

#include "game_room/core/defs/GameType.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// The voice and video channel of one room, as the join reply and the running game describe it.
struct MediaChannel {
  std::string channelId;
  std::string channelKey, userSign;
  int serverType = 1;  // the engine's maker
  std::string appId;   // the game's id at that maker
  std::string logAppId, logSecret;
  HostMediaEngine::Uid uid = 0;
  int role = HostMediaEngine::Listener;
  bool video = false;
  GameType gameMode{};
  RoomId parentRoomId;  // of a small room
};

// Asks an engine for something. Nothing happens without an engine, and when it can't do that.
template <class Operation, class... Given>
void tell(HostMediaEngine* engine, Operation HostMediaEngine::*operation, Given&&... given) {
  if (engine && engine->*operation) (engine->*operation)(std::forward<Given>(given)...);
}

// An engine with what its generation needs around a channel. What both generations do alike is asked of the engine
// itself.
class MediaEngineWrapper {
 public:
  MediaEngineWrapper(RoomContext& room, std::shared_ptr<HostMediaEngine> engine)
      : m_room(room), m_engine(std::move(engine)) {}
  virtual ~MediaEngineWrapper() = default;

  const std::shared_ptr<HostMediaEngine>& getRTCEngine() const { return m_engine; }
  virtual int getRTCEngineVersionType() const = 0;

  void joinChannel(const MediaChannel& channel);
  void reJoinChannel();  // leaves, then joins with the key that the store has by then
  virtual void leaveChannel();
  virtual void changeRole(int role);
  void muteLocal(HostMediaEngine::Stream stream, bool mute);
  bool isOpen(HostMediaEngine::Stream stream) const {
    return stream == HostMediaEngine::Stream::Audio ? m_micOpen : m_cameraOpen;
  }

  // ---- What the engine has told
  virtual void noteOwnJoin() {}
  virtual void noteKeyNeeded() {}
  // False: the room need not hear of it.
  virtual bool isError(int code, int detail, const std::string& message) { return true; }

 protected:
  virtual void prepare() = 0;  // the settings that only this generation has

  RoomContext& m_room;
  const std::shared_ptr<HostMediaEngine> m_engine;

 private:
  void enter();

  bool m_micOpen = false, m_cameraOpen = false;
  Lifetime m_rejoin;

 public:
  // Owns the callbacks of this engine. The last member, so that it ends first.
  const Lifetime life;
};

// The newer generation where the phone has it, else the older one; nothing on a phone without engines.
std::unique_ptr<MediaEngineWrapper> makeMediaEngineWrapper(RoomContext& room, const MediaChannel& channel);

}  // namespace kx::room
