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

// Whether the own user wants to be heard and seen.
struct OwnWishes {
  bool microphone = false, camera = false;
  bool operator==(const OwnWishes&) const = default;
};
// What is left of the wishes when the seat has changed. On a new seat the microphone opens if the seat's is open, and
// the camera stays closed. What the server closes stays closed until the user opens it; only for host and guest of
// honour the server also opens the microphone.
OwnWishes followSeat(OwnWishes wishes, const OwnSeat& before, const OwnSeat& now);

struct OwnMediaFacts {
  OwnSeat seat;
  OwnWishes wishes;
  bool isTalking = false;  // holds the game's button
  bool isPaused = false;   // for a phone call, or another app that needs the microphone
};
OwnWishes decideOwnMedia(const OwnMediaFacts& facts);  // what the voice channel gets

// The own microphone, camera and role in the voice channel. Nothing else switches them: buttons and dialogs tell this
// object what the user wants, and it reads the rest from the room and its game.
class OwnMedia {
 public:
  OwnMedia(RoomContext& room, KXWolfRoomSoundManager& sound);

  void wantMicrophone(bool on);  // Android asks for the permission first; a refusal ends the wish
  void wantCamera(bool on);
  bool hasClosedMicrophone() const { return m_hasClosedMicrophone; }  // his last wish on this seat
  // Call these when the server says that the own user has sat down or got up. Other news may have been lost, so the
  // room may still show him on a seat that he has left.
  void sitDown();
  void getUp();

  // Brings the channel in line with the seat and the wishes. It costs little and mostly does nothing, so it runs after
  // each packet, whatever that was about.
  void look();
  void joined();         // an engine that has just joined knows nothing, and its camera is closed
  void cameraStarted();  // the engine has opened the camera by itself

 private:
  void follow();
  OwnWishes decide() const;
  void tell(const OwnWishes& open);
  void openMicrophone();
  void muteMicrophone(bool mute);

  RoomContext& m_room;
  KXWolfRoomSoundManager& m_sound;
  OwnSeat m_seat;
  OwnWishes m_wishes;
  bool m_hasClosedMicrophone = false;
  std::optional<OwnSeat> m_left;  // the seat that he has left, while the room still shows him there
  struct Told {
    int role = 0;
    std::optional<bool> microphone, camera;
    bool operator==(const Told&) const = default;
  } m_told;                  // to the engine
  bool m_isLooking = false;  // closing the microphone is told to the game, which may call `look` again
  bool m_asksPermission = false, m_refused = false;  // refused: for as long as the microphone should be open
  Lifetime m_life;
};

}  // namespace kx::room
