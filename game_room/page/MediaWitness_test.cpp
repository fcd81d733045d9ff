/*
 * Feeds room events as JSON, and his own taps, to a witness for user "7" and compares the reason
 * it gives why a microphone or camera should be shut. An empty string means that nothing speaks
 * against the device. Each test starts from a new witness, seats him with SitsDown and adds its
 * news in order, since the answer depends on what came last and, for the camera, on when it was
 * sent.
 */
#include "game_room/page/MediaWitness.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx::room {
namespace {

using enum MediaWitness::Device;

// With the same SitsDown packet and nothing after it, ChatSeats lets him be heard while Undercover
// still wants the button held.
constexpr int ChatSeats = 15, Undercover = 105;
constexpr std::string_view SitsDown = R"({"eventid": 516, "kanuid": "7", "flag": 14, "seatId": 2, "voiceState": 1})";

// The random visits can't find what the witness doesn't see: each of these is wrong if the microphone is open.
TEST(MediaWitness, knowsWhoIsNotToBeHeard) {
  const struct {
    std::string_view against;
    std::vector<std::string_view> packets;  // after he has sat down
    int game = ChatSeats;
  } cases[] = {
      {"", {}},
      {"", {R"({"eventid": 520, "kanuids": ["5"], "status": 3})"}},
      {"he has got up", {R"({"eventid": 518, "kanuid": 7, "flag": 14})"}},
      {"the server has cut him off", {R"({"eventid": 527})"}},
      {"somebody else has his seat", {R"({"eventid": 516, "kanuid": "5", "flag": 14, "seatId": 2})"}},
      {"", {R"({"eventid": 516, "kanuid": "5", "flag": 14, "seatId": 3})"}},
      {"he has lost his seat", {R"({"eventid": 526, "chatting_info": [{"kanuid": "5", "position": 2}]})"}},
      {"others have closed it", {R"({"eventid": 520, "kanuids": ["5", "7"], "status": 3})"}},
      {"others have closed it, and he hasn't opened it since",
       {R"({"eventid": 520, "kanuids": ["7"], "status": 3})", R"({"eventid": 520, "kanuids": ["7"], "status": 1})"}},
      {"the room plays something else", {R"({"eventid": 521, "mode": 14})"}},
      {"he doesn't hold the button", {}, Undercover},
  };
  for (const auto& [against, packets, game] : cases) {
    MediaWitness witness("7", game);
    // Asked before the first packet, so an empty answer further down can't come from a witness
    // that simply knows nothing.
    EXPECT_EQ(witness.against(Microphone), "he has never sat down");
    witness.told(parseJson(SitsDown));
    for (const std::string_view packet : packets) witness.told(parseJson(packet));
    EXPECT_EQ(witness.against(Microphone), against) << (packets.empty() ? "" : packets.back());
    // No case taps the camera, so news about seats and microphones must never count as opening it.
    EXPECT_NE(witness.against(Camera), "") << "nobody has opened it";
  }
}

TEST(MediaWitness, knowsWhatTheFingerHasDone) {
  MediaWitness witness("7", ChatSeats);
  witness.told(parseJson(SitsDown));
  // His own closing outlasts the server's status 1, which lifts only what others have closed; it
  // takes his own tap to open it again.
  witness.tapped(Microphone, false, true);
  witness.told(parseJson(R"({"eventid": 520, "kanuids": ["7"], "status": 1})"));
  EXPECT_EQ(witness.against(Microphone), "he has closed it") << "though all may speak again";
  witness.tapped(Microphone, true, true);
  EXPECT_EQ(witness.against(Microphone), "");
  witness.told(parseJson(R"({"eventid": 526, "model_type": 18, "chatting_info": [{"kanuid": 7, "mic_status": 2}]})"));
  EXPECT_EQ(witness.against(Microphone), "") << "the record of the new game is older than his tap";
  witness.isCalling = true;
  EXPECT_EQ(witness.against(Microphone), "he is on the phone");
  // isCalling is still true here, so this also shows that having left outranks the phone call.
  witness.hasLeft = true;
  EXPECT_EQ(witness.against(Microphone), "he has left the room");
}

// He has changed his seat, and opened the camera there before his phone heard of it.
TEST(MediaWitness, knowsWhichNewsAreOlderThanTheCamera) {
  // He sits down at 1 and opens the camera at 5. News sent at 4 is older than the tap, so the
  // camera counts as open once he sits again; news sent at 6 is newer and closes it.
  for (const auto& [sentAt, against] : {std::pair{4, ""}, {6, "he hasn't opened it"}}) {
    MediaWitness witness("7", ChatSeats);
    witness.told(parseJson(SitsDown), 1);
    witness.tapped(Camera, true, true, 5);
    witness.told(parseJson(R"({"eventid": 518, "kanuid": 7, "flag": 14})"), sentAt);
    EXPECT_EQ(witness.against(Camera), "he has got up");
    witness.told(parseJson(SitsDown), sentAt);
    EXPECT_EQ(witness.against(Camera), against);
  }
}

}  // namespace
}  // namespace kx::room
