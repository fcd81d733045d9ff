#pragma once
#include <cstdint>
#include <optional>

#include "platform/time/Lifetime.h"

namespace kx::room {

class KXWolfRoomSoundManager;
class RoomContext;

// Where the own user sits, by the server's latest news. A user who got up during a round keeps his place, but has no
// seat.
struct OwnSeat {
  enum Kind : std::uint8_t { None, InGame, Beside } kind = None;  // beside the game: host or guest of honour
  int microphone = 0, camera = 0;                                 // MIC_STATUS, VIDEO_STATUS
  bool isInGame = false;                                          // also while he leads; only there is a camera
  bool hasButton = false;  // he speaks while he holds a button of the game, also when he leads
  bool operator==(const OwnSeat&) const = default;
};
OwnSeat ownSeat(const RoomContext& room);

// What the own user's finger has last asked of his microphone and camera on this seat. Until then the microphone is as
// the seat's, and the camera is closed.
enum class Wish : std::uint8_t { None, Open, Closed };
struct OwnWishes {
  Wish microphone = Wish::None, camera = Wish::None;
  bool operator==(const OwnWishes&) const = default;
};
// What is left of the wishes when there is news of the seat. What its user has closed stays closed until he opens it
// himself. What he has opened stays open until others close it: news that he himself has closed it are older.
OwnWishes followSeat(OwnWishes wishes, const OwnSeat& before, const OwnSeat& now);

struct OwnMediaFacts {
  OwnSeat seat;
  OwnWishes wishes;
  bool isTalking = false;  // holds the game's button
  bool isPaused = false;   // for a phone call, or another app that needs the microphone
};
struct OpenMedia {
  bool microphone = false, camera = false;
  bool operator==(const OpenMedia&) const = default;
};
OpenMedia decideOwnMedia(const OwnMediaFacts& facts);  // what the voice channel gets

// What others get of the own user, or will get when he has joined the channel, or after his phone call. Buttons show
// this, so that a tap always ends it.
OpenMedia ownMedia(const RoomContext& room);

// The own microphone, camera and role in the voice channel. Nothing else switches them: this object is told what the
// user wants (by `switchOwnMicrophone` and `switchOwnCamera`, which also tell the server), and it reads the rest from
// the room and its game.
class OwnMedia {
 public:
  OwnMedia(RoomContext& room, KXWolfRoomSoundManager& sound);

  // What they return ends with the next wish, or with the seat: then the server's answer to this one is outdated.
  LifeSign wantMicrophone(bool on);  // Android asks for the permission first; a refusal ends the wish
  LifeSign wantCamera(bool on);
  // He asks the server to close all microphones of the room. From now on his own is as his seat shows it. If he is
  // heard now, it opens again with all others, unless he has used its own button since.
  LifeSign closesAll();
  LifeSign cameraWish() const { return m_cameraWish; }  // ends when he switches his camera again
  bool hasClosedMicrophone() const { return m_wishes.microphone == Wish::Closed; }
  bool opensWithAll() const { return m_opensWithAll && m_seat.kind != OwnSeat::None; }
  // Call these when the server says that the own user has sat down or got up. Other news may have been lost, so the
  // room may still show him on a seat that he has left.
  void satDown();
  void gotUp();

  // Brings the channel in line with the seat and the wishes. It costs little and mostly does nothing, so it runs after
  // each packet, whatever that was about.
  void update();
  void joined();         // an engine that has just joined knows nothing, and its camera is closed
  void cameraStarted();  // the engine has opened the camera by itself

 private:
  void follow();
  void endWishes(const OwnSeat& before);
  friend OpenMedia ownMedia(const RoomContext& room);
  OpenMedia decide(bool isPaused) const;
  void tell(const OpenMedia& open);
  void openMicrophone();
  void muteMicrophone(bool mute);

  RoomContext& m_room;
  KXWolfRoomSoundManager& m_sound;
  OwnSeat m_seat;
  OwnWishes m_wishes;
  bool m_opensWithAll = false;
  std::optional<OwnSeat> m_left;  // the seat that he has left, while the room still shows him there
  struct Told {
    int role = 0;
    std::optional<bool> microphone, camera;
    bool operator==(const Told&) const = default;
  } m_told;  // to the engine
  struct State {
    OwnSeat seat;
    OwnWishes wishes;
    Told told;
    bool operator==(const State&) const = default;
  } m_shown;                  // what buttons and seats have heard of
  bool m_isUpdating = false;  // closing the microphone is told to the game, which may call `update` again
  bool m_asksPermission = false, m_refused = false;  // refused: for as long as the microphone should be open
  // News of his seat may still be on their way from before he opened the camera: the server has opened it on his new
  // seat, so they don't end his wish.
  bool m_hasNewestCamera = false;
  Lifetime m_microphoneWish, m_cameraWish, m_life;
};

}  // namespace kx::room
