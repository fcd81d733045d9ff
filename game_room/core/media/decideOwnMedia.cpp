/*
 * Works out from seat, role and latest change what the own user may send, without keeping any
 * state: the player's answer comes first, and a host's or guest's microphone then replaces its
 * audio but leaves its video.
 */
#include "game_room/core/media/decideOwnMedia.h"

namespace kx::room {
namespace {

OwnMedia ofPlayer(const OwnMediaFacts& facts) {
  OwnMedia own{.speaks = true};
  if (facts.isTalking) own.audio = Capture::Untouched;
  if (!facts.autoMic) return own;
  const MicRefresh& change = facts.change;
  const bool gameEnded = change.isFull && change.isGameFinish && facts.videoGame;
  // A flag of 1 alone means open; 0, 2 and 3 all give Muted.
  const auto by = [](int flag, Capture open) { return flag == 1 ? open : Capture::Muted; };
  // With an open flag, a full refresh gives Open, while a pushed change or the end of a video game
  // gives Keep. Without news of the microphone the audio stays Untouched.
  own.audio = change.isFull || change.mic
                  ? by(facts.seat.mic, change.isFull && !gameEnded ? Capture::Open : Capture::Keep)
                  : Capture::Untouched;
  own.video = change.isFull || change.video ? by(facts.seat.video, Capture::Keep) : Capture::Untouched;
  own.gameDeals = gameEnded;
  return own;
}

}  // namespace

OwnMedia decideOwnMedia(const OwnMediaFacts& facts) {
  OwnMedia own = facts.seat.inSeat == 1 ? ofPlayer(facts) : OwnMedia{};
  // Neither host nor guest: the player's answer stands, or for a mere listener the default, which
  // is silent and muted.
  if (!facts.isHost && !facts.isGuest) return own;
  own.speaks = true;
  own.audio = (facts.isHost ? facts.hostMic : facts.guestMic) == 1 ? Capture::Open : Capture::Muted;
  return own;
}

}  // namespace kx::room
