/*
 * Listens to sounds instead of looking inside them: WAV files are written into a temporary folder,
 * played through `addTo` or `read`, and the samples that come out are compared with what loudness,
 * fades, pauses and repeats must give. Time is the number of samples asked for, so half a second
 * of sound takes no half second of waiting; only the sound of a film is waited for. A sound keeps
 * its state from one `hear` to the next, so the order of the steps within a test matters.
 */
#include "desktop/PlayedSound.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>
#include <QtEndian>
#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>
#include <vector>

#include "desktop/FilmSound.h"
#include "desktop/QtPlayer.h"
#include "desktop/QtTest.h"
#include "desktop/SoundFile.h"
#include "desktop/isUsualSound.h"

namespace kx {
namespace {

constexpr int Ms = SoundFile::Rate / 1000;
constexpr float Wavelength = 50;

struct PlayedSoundTest : testing::Test {
  // All of it as loud as can be, so that what is heard shows how loud it is played.
  std::string loud(int ms) const {
    return write(std::to_string(ms) + ".wav", std::vector<float>(std::size_t(2 * ms * Ms), 1), SoundFile::Rate, 2);
  }
  std::string tone(int waves) const {
    std::vector<float> samples;
    for (int i = 0; i < waves * int(Wavelength); ++i)
      samples.push_back(std::sin(float(i) / Wavelength * 2 * std::numbers::pi_v<float>));
    return write("tone.wav", samples, 24'000, 1);
  }
  std::string write(const std::string& name, const std::vector<float>& samples, int rate, int channels) const {
    const std::string path = folder.path().toStdString() + '/' + name;
    SndfileHandle file(path, SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_FLOAT, channels, rate);
    // The file is complete only when `file` is destroyed at the return, before a caller can open
    // the path.
    EXPECT_EQ(file.write(samples.data(), sf_count_t(samples.size())), sf_count_t(samples.size()));
    return path;
  }

  // What the left ear hears next.
  static std::vector<float> hear(const std::vector<PlayedSound*>& sounds, int ms) {
    // It must begin as zeros, because `addTo` adds to what it finds. Left and right alternate, so
    // the left ear has the even places.
    std::vector<float> mix(std::size_t(2 * ms * Ms)), left;
    for (PlayedSound* sound : sounds) sound->addTo(mix);
    for (std::size_t i = 0; i < mix.size(); i += 2) left.push_back(mix[i]);
    return left;
  }
  // A click is a jump between two neighbours, so the greatest difference tells whether there was
  // one.
  static float highestStep(const std::vector<float>& heard) {
    float step = 0;
    for (std::size_t i = 1; i < heard.size(); ++i) step = std::max(step, std::abs(heard[i] - heard[i - 1]));
    return step;
  }

  QTemporaryDir folder;
};

TEST_F(PlayedSoundTest, fadesWhereverItIsCut) {
  // From 0 to 1 a fade takes `Fade` samples, so one step is at most 1 / Fade. The hundredth on top
  // is for rounding.
  constexpr float Gentle = 1.01F / float(Loudness::Fade);
  PlayedSound sound(std::make_unique<SoundFile>(loud(1000), 1));
  sound.volume(0.5);
  EXPECT_THAT(hear({&sound}, 10), testing::Each(0)) << "it waits until it is told to play";
  sound.play();
  EXPECT_THAT(hear({&sound}, 50), testing::Each(0.5F)) << "its first tone is whole";

  // One sound goes through all of them in turn: each case begins at the loudness that the one
  // before has reached, so they can't be reordered without changing `after`.
  const struct {
    const char* name;
    std::function<void()> act;
    float after;
  } cases[] = {
      {"a pause", [&] { sound.pause(); }, 0},
      {"and on", [&] { sound.play(); }, 0.5},
      {"softer", [&] { sound.volume(0.2F); }, 0.2F},
      {"softer while it pauses", [&] { sound.pause(), sound.volume(0.1F); }, 0},
      {"on again", [&] { sound.play(); }, 0.1F},
      {"silenced", [&] { sound.volume(0); }, 0},
      {"louder", [&] { sound.volume(1); }, 1},
      {"its player has gone", [&] { sound.drop(); }, 0},
  };
  float before = 0.5;
  for (const auto& [name, act, after] : cases) {
    SCOPED_TRACE(name);
    act();
    const std::vector<float> heard = hear({&sound}, 40);
    // `highestStep` sees only what lies within one piece. This is the seam between it and the
    // piece before.
    EXPECT_LE(std::abs(heard.front() - before), Gentle);
    EXPECT_LE(highestStep(heard), Gentle);
    // Half of the 20 ms have passed: from 0.5 to 0.2 it is at 0.35 here. At 21 ms it must have
    // arrived.
    EXPECT_NEAR(heard[10 * Ms], (before + after) / 2, 0.01);
    EXPECT_NEAR(heard[21 * Ms], after, 1e-6);
    before = after;
  }
  // No more than 50 + 8 * 40 = 370 of its 1000 ms have been heard, so it is over because it was
  // dropped and has faded, not because the file has ended.
  EXPECT_TRUE(sound.isOver());
}

TEST_F(PlayedSoundTest, aPauseLosesNothing) {
  PlayedSound sound(std::make_unique<SoundFile>(loud(300), 1));
  sound.play();
  hear({&sound}, 100);
  sound.pause();
  hear({&sound}, 500);
  // 100 ms of playing and the 20 ms of the fade. The other 480 ms of the pause must not move it.
  EXPECT_NEAR(sound.position(), 0.12, 0.001);
  sound.play();
  EXPECT_EQ(hear({&sound}, 100).back(), 1);
  EXPECT_FALSE(sound.isOver());
  // It went on at 120 ms and is at 220 after the last piece, so the 300 ms of the file end within
  // this one and silence follows.
  EXPECT_EQ(hear({&sound}, 100).back(), 0);
  EXPECT_TRUE(sound.isOver());
}

// Nothing is decoded before its time: what people hear is where the sound says that it is.
TEST_F(PlayedSoundTest, knowsWhereItIsHoweverLongItPlays) {
  constexpr int Seconds = 10;
  for (const int rate : {8000, 44'100, SoundFile::Rate}) {
    SoundFile file(write("long.wav", std::vector<float>(std::size_t(rate * Seconds)), rate, 1), 0);
    std::vector<float> piece(2 * 5 * Ms);
    // At 44'100 a piece of 5 ms is 220.5 samples of the file. If the half were lost each time, the
    // 1900 pieces would be 950 samples off, about 21 ms, twice what is allowed below.
    for (int ms = 0; ms < 1000 * Seconds - 500; ms += 5) file.read(piece);
    EXPECT_NEAR(file.position(), Seconds - 0.5, 0.01) << rate;
  }
}

TEST_F(PlayedSoundTest, severalAreHeardTogether) {
  PlayedSound music(std::make_unique<SoundFile>(loud(300), 1));
  PlayedSound knock(std::make_unique<SoundFile>(loud(100), 1));
  music.volume(0.25);
  knock.volume(0.5);
  music.play();
  knock.play();
  // 0.25 and 0.5 have exact sums as floats, so no tolerance is needed. The knock lasts just as
  // long as this piece.
  EXPECT_THAT(hear({&music, &knock}, 100), testing::Each(0.75F));
  EXPECT_THAT(hear({&music, &knock}, 100), testing::Each(0.25F));
  EXPECT_TRUE(knock.isOver());
  EXPECT_FALSE(music.isOver());
}

// Waves that fit into the file go on at its end as if it had none.
TEST_F(PlayedSoundTest, repeatsWithoutAGap) {
  // A wave lasts 50 / 24 ms, cut to 2 here. Twice the length of all runs is listened to, so that
  // silence follows the last one and its end can be found.
  constexpr int Waves = 100, Runs = 3, WaveMs = int(Wavelength) / 24;
  PlayedSound sound(std::make_unique<SoundFile>(tone(Waves), Runs));
  sound.play();
  const std::vector<float> heard = hear({&sound}, 2 * Runs * Waves * WaveMs);
  // Searched from the back; `base()` turns the reverse place into the one just after the last
  // sample that is heard.
  const auto end = std::find_if(heard.rbegin(), heard.rend(), [](float each) { return std::abs(each) > 0.01F; }).base();
  EXPECT_NEAR(double(end - heard.begin()), 2. * Wavelength * Waves * Runs, Wavelength);
  // Played at twice its rate, a wave has 100 samples and its steepest step is 2π / 100, about
  // 0.063. A sample lost or doubled at a seam would show as another step or another length. The
  // very beginning and end are left out.
  EXPECT_LT(highestStep({heard.begin() + Ms, end - Ms}), 2 * std::numbers::pi / (2 * Wavelength) * 1.02);
  EXPECT_TRUE(sound.isOver());

  PlayedSound endless(std::make_unique<SoundFile>(tone(1), 0));
  endless.play();
  hear({&endless}, 1000);
  EXPECT_FALSE(endless.isOver());
}

// It comes from other threads. What plays it doesn't wait for them.
TEST_F(PlayedSoundTest, theSoundOfAFilmComesWholeAndLater) {
  QtPlayer::prepare();
  FilmSound film(QUrl::fromLocalFile(QString::fromStdString(loud(1500))));
  std::vector<float> piece(960);
  // A full count with silence in it means "not yet". Only a count below what was asked for means
  // that the film has ended, which the loop below relies on.
  EXPECT_EQ(film.read(piece), piece.size());
  EXPECT_THAT(piece, testing::Each(0));
  std::size_t loudOnes = 0;
  EXPECT_TRUE(waitFor([&] {
    const std::size_t got = film.read(piece);
    loudOnes += std::size_t(std::count(piece.begin(), piece.begin() + std::ptrdiff_t(got), 1.F));
    return got < piece.size();
  }));
  EXPECT_NEAR(double(loudOnes), 2 * 1500 * Ms, 2 * 5 * Ms);
  EXPECT_NEAR(film.position(), 1.5, 0.005);
}

TEST_F(PlayedSoundTest, onlySoundsCanBePlayed) {
  EXPECT_FALSE(SoundFile(folder.filePath("missing.mp3").toStdString(), 1).canPlay());
  EXPECT_FALSE(SoundFile(write("empty.wav", {}, 8000, 1), 0).canPlay());
  EXPECT_FALSE(SoundFile(folder.path().toStdString(), 1).canPlay());
}

// Its few bytes would take gigabytes and half a minute to sound.
TEST_F(PlayedSoundTest, noSoundNamesARateThatNoneHas) {
  // Both files are the same but for the rate, so a refusal of the second can have no other reason.
  const std::string usual = write("usual.wav", {0}, 8000, 1), odd = write("odd.wav", {0}, 8000, 1);
  QFile file(QString::fromStdString(odd));
  // The rate stands at byte 24 of a WAV header, lowest byte first. ReadWrite keeps the rest of the
  // file, which WriteOnly would cut off.
  ASSERT_TRUE(file.open(QIODevice::ReadWrite) && file.seek(24));
  const quint32 rate = qToLittleEndian(1'996'554'368U);
  file.write(reinterpret_cast<const char*>(&rate), sizeof rate);
  file.close();
  for (const std::string& path : {usual, odd}) {
    EXPECT_EQ(SoundFile(path, 1).canPlay(), path == usual);
    EXPECT_EQ(isUsualFilm(path), path == usual) << "what the engine would play, too";
  }
  QFile list(folder.filePath("list.wav"));
  ASSERT_TRUE(list.open(QIODevice::WriteOnly));
  // A list for FFmpeg under the name of a sound. The file that it names passes by itself, as seen
  // above, so it is the list that is refused.
  list.write("ffconcat version 1.0\nfile usual.wav\n");
  list.close();
  EXPECT_FALSE(isUsualFilm(list.fileName().toStdString())) << "it names other files";
}

}  // namespace
}  // namespace kx
