/*
 * Tests how loud the sounds of the simulated engines are, and that a voice which cannot be played
 * brings up a message. HeardPlayer takes the place of the host's audio player and writes the
 * loudness of its source into a map that the first test compares.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/simulated/SimulatedPlayer.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Tells how loud each sound is that plays.
struct HeardPlayer : SimulatedPlayer {
  HeardPlayer(Loop& loop, std::map<std::string, double>& heard) : SimulatedPlayer(loop), m_heard(heard) {}
  // A destroyed player is no longer heard, so its source leaves the map.
  ~HeardPlayer() override { m_heard.erase(m_source); }

  void play(const std::string& source) override {
    m_source = source;
    m_heard[source] = m_volume;
    SimulatedPlayer::play(source);
  }
  void volume(double volume) override {
    m_volume = volume;
    // Before the first play there is no source to enter; the volume is kept until play writes it.
    if (!m_source.empty()) m_heard[m_source] = volume;
  }

 private:
  std::map<std::string, double>& m_heard;
  std::string m_source;
  double m_volume = 1;
};

TEST(simulateMedia, soundsAreAsLoudAsAsked) {
  // Declared before the phone and the engines, so that it still exists when their players erase
  // their entries.
  std::map<std::string, double> heard;
  TestHost phone;
  phone.host.makeAudioPlayer = [&] { return std::make_unique<HeardPlayer>(phone.host.loop, heard); };

  const auto older = phone.host.makeMediaEngine(1, "app");
  older->musicVolume(0.5);
  older->playMusic("song", false, 1);
  older->playEffect(1, "bell", false, false);
  EXPECT_THAT(heard, ElementsAre(Pair("bell", 1), Pair("song", 0.5)));
  older->effectsVolume(0.25);
  older->musicVolume(0);
  older->playEffect(2, "drum", false, false);
  // The drum began after the common volume was set and still gets 1 * 0.25. Muted music goes on
  // playing, so it stays in the map at 0.
  EXPECT_THAT(heard, ElementsAre(Pair("bell", 0.25), Pair("drum", 0.25), Pair("song", 0)));

  const auto newer = phone.host.makeLiveEngine("room");
  newer->playEffect(1, "clap", false, false);
  newer->playEffect(2, "laugh", false, false);
  newer->effectVolume(2, 0.75);
  // The 0.25 of the older engine doesn't reach this one.
  EXPECT_EQ(heard["clap"], 1);
  EXPECT_EQ(heard["laugh"], 0.75);
}

TEST(simulateMedia, aVoiceThatCannotBeHeardIsTold) {
  TestHost phone;
  phone.openEmpty();
  for (const std::string_view voice : {"hello.mp3", ""}) {
    phone.host.nimbus.playAudio(Value::map({{"audioUrl", voice}}));
    // The message is asked for 1.5 seconds, so it is still in sight after 0.5. The good voice goes
    // first, or a message left from the other would be seen with it.
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("放不出声音"), voice.empty());
  }
}

}  // namespace
}  // namespace kx
