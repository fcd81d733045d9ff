/*
 * Plays small films and sounds, built byte by byte in memory, through a real player, and checks
 * how each play ends. The fixture holds the clock, loop and sources that a player needs, and turns
 * its ends into words in one log. The player posts its ends to the clock instead of telling them
 * from within a call, so a test starts a play, waits while the loop turns, and then compares the
 * log. What comes over the network is served by small servers on this computer.
 */
#include "desktop/QtPlayer.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <QDataStream>
#include <QFile>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTimer>
#include <string>
#include <utility>
#include <vector>

#include "desktop/PhoneClock.h"
#include "desktop/QtPicture.h"
#include "desktop/QtTest.h"
#include "desktop/ServiceSockets.h"
#include "desktop/Sources.h"
#include "desktop/Speaker.h"
#include "desktop/isUsualSound.h"
#include "platform/services/HostFiles.h"

namespace kx {
namespace {

// A piece of a RIFF file: four letters, the length of the body in little-endian order, then the
// body. RIFF wants a padding byte after an odd body; none is written here, so bodies must have an
// even length, as those built below do.
QByteArray chunk(const char* name, const QByteArray& body) {
  QByteArray out;
  QDataStream stream(&out, QIODevice::WriteOnly);
  stream.setByteOrder(QDataStream::LittleEndian);
  stream.writeRawData(name, 4);
  stream << quint32(body.size());
  return out + body;
}

// The type of a number decides its width: a quint16 takes two bytes and a quint32 four. Hence the
// casts at the calls, without which the fields behind would shift.
template <class... Numbers>
QByteArray numbers(Numbers... each) {
  QByteArray out;
  QDataStream stream(&out, QIODevice::WriteOnly);
  stream.setByteOrder(QDataStream::LittleEndian);
  (stream << ... << each);
  return out;
}

// A film of green frames as cameras store them, but without compression, so that it needs no codec.
QByteArray greenFrame() {
  // Brightness takes one byte per pixel, each of the two colour planes a quarter of that: 512 +
  // 128 + 128 = 768 bytes, which must equal Bytes in greenFilm.
  constexpr int Pixels = 32 * 16;
  return chunk("00dc",
               QByteArray(Pixels, char(145)) + QByteArray(Pixels / 4, char(54)) + QByteArray(Pixels / 4, char(34)));
}
// Each frame lasts slower / framesPerSecond seconds. The headers tell of `frames` pictures, but
// `untold` more follow them. So greenFilm(1, 5, 8, 20) claims one picture of 1.6 s and holds 21.
QByteArray greenFilm(int frames, int framesPerSecond, int slower = 1, int untold = 0) {
  constexpr int Width = 32, Height = 16, Bytes = Width * Height * 3 / 2;
  const auto u = [](int n) { return quint32(n); };
  // The first number is the length of a frame in microseconds: 50,000 at 20 frames per second. The
  // division comes first and drops any remainder, so the rate should divide a million.
  const QByteArray head =
      chunk("avih", numbers(u(1'000'000 / framesPerSecond * slower), u(Bytes * framesPerSecond), u(0), u(0), u(frames),
                            u(0), u(1), u(Bytes), u(Width), u(Height), u(0), u(0), u(0), u(0)));
  const QByteArray track =
      chunk("strh", "vidsI420" + numbers(u(0), u(0), u(0), u(slower), u(framesPerSecond), u(0), u(frames), u(Bytes),
                                         u(-1), u(0), quint16(0), quint16(0), quint16(Width), quint16(Height)));
  // The leading 40 is the size of this very body: 12 + 4 + 4 + 20 bytes. It must change with the
  // fields.
  const QByteArray format = chunk("strf", numbers(u(40), u(Width), u(Height), quint16(1), quint16(12)) + "I420" +
                                              numbers(u(Bytes), u(0), u(0), u(0), u(0)));
  QByteArray movie = "movi";
  for (int i = 0; i < frames + untold; ++i) movie += greenFrame();
  return chunk("RIFF",
               "AVI " + chunk("LIST", "hdrl" + head + chunk("LIST", "strl" + track + format)) + chunk("LIST", movie));
}

struct QtPlayerTest : testing::Test {
  QtPlayerTest() {
    clock.drive(loop);
    sources.files = &files;
  }
  // The loop is declared after the clock and so destroyed before it; the clock is stopped here
  // while both still exist.
  ~QtPlayerTest() override { clock.stop(); }

  // The file is closed on return, so its bytes are on disk before the caller hands the path to a
  // player. Writing to a name again replaces what was there.
  std::string write(const char* name, const QByteArray& bytes) {
    QFile file(folder.filePath(name));
    EXPECT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(bytes);
    return file.fileName().toStdString();
  }
  // A play that was stopped or replaced also counts as "failed ", since the player gives a reason
  // for it; "silent " would be a failure without one. The blank after each word lets several ends
  // be compared as one string.
  void listen(MediaPlayer& player) {
    player.onEnd(life, [this](bool ran, const std::string& why) {
      log += ran ? "ran " : why.empty() ? "silent " : "failed ";
    });
  }
  // Waits for the length, not the text, so a longer wrong word fails at once instead of using up
  // the time. An end that comes later goes unnoticed; tests that care wait on and look at the log
  // again.
  bool ended(const std::string& expected) {
    return waitFor([&] { return log.size() >= expected.size(); }) && log == expected;
  }

  QTemporaryDir folder;
  PhoneClock clock;
  Loop loop;
  HostFiles files{loop, folder.path().toStdString()};
  Sources sources{clock, ""};
  Speaker speaker;
  std::string log;
  Lifetime life;
};

TEST_F(QtPlayerTest, playsAFilmOnceToItsEnd) {
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  std::string statuses;
  int frames = 0;
  QColor seen;
  player.onStatus(life, [&](MediaPlayer::Status status) { statuses += std::to_string(status); });
  player.onFrame(life, [&] {
    ++frames;
    const auto frame = std::static_pointer_cast<QtPicture>(player.frame());
    if (frame && frame->state == Picture::Ready) seen = frame->copy({.size = {8, 8}}).pixelColor(4, 4);
  });
  player.play(write("green.avi", greenFilm(10, 20)));
  // Even a play that is over at once must not call its listener from within play().
  EXPECT_EQ(log, "");
  EXPECT_TRUE(ended("ran ")) << log;
  // The numbers of Started and Completed, in this order.
  EXPECT_EQ(statuses, "15");
  EXPECT_GT(frames, 2);
  EXPECT_GT(seen.green(), 240);
  EXPECT_LT(seen.red() + seen.blue(), 20);
  // Time for a second end to show up, which would add another word.
  waitFor([] { return false; }, 200);
  EXPECT_EQ(log, "ran ");
}

TEST_F(QtPlayerTest, playsAsOftenAsAsked) {
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  const std::string film = write("green.avi", greenFilm(10, 20));
  int frames = 0, once = 0;
  player.onFrame(life, [&] { ++frames; });
  player.play(film);
  ASSERT_TRUE(ended("ran "));
  once = std::exchange(frames, 0);

  log.clear();
  // Has to come before play(), which copies the number of runs when it starts.
  player.loops(3);
  player.play(film);
  ASSERT_TRUE(ended("ran ")) << log;
  // With 10 frames counted for one run, three runs give about 30. More than 20 can't come from two
  // runs, and there is room for some lost frames.
  EXPECT_GT(frames, 2 * once);

  log.clear();
  frames = 0;
  player.loops(MediaPlayer::Forever);
  player.play(film);
  EXPECT_TRUE(waitFor([&] { return frames > 3 * once; }));
  // The end is told after the last run, not between runs, so a film that repeats for ever stays
  // silent until it is stopped.
  EXPECT_EQ(log, "");
  player.stop();
  EXPECT_TRUE(ended("failed ")) << log;
}

// The page lives on meanwhile, and nothing is left of what was stopped.
TEST_F(QtPlayerTest, aServerThatNeverAnswersHoldsNobodyUp) {
  QTcpServer silent;
  ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
  const std::string address = "http://127.0.0.1:" + std::to_string(silent.serverPort()) + "/film.mp4";
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  player.play(address);
  EXPECT_TRUE(waitFor([&] { return silent.hasPendingConnections(); }));
  // There is neither engine source nor stream yet, so both calls just change the paused state and
  // must not end the play.
  player.pause();
  player.resume();
  EXPECT_EQ(log, "");
  // Ends the waiting play first, hence "failed " before "ran ". It also restarts the lifetime that
  // the fetch was bound to, so a late answer could not disturb the new film.
  player.play(write("green.avi", greenFilm(10, 20)));
  EXPECT_TRUE(ended("failed ran ")) << log;
}

TEST_F(QtPlayerTest, aServerThatStopsInTheMiddleFails) {
  QTcpServer server;
  ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
  QObject::connect(&server, &QTcpServer::newConnection, &server, [&server] {
    // Promises 9000 bytes, sends four and keeps the connection open, so neither an end nor an
    // error comes from this side.
    server.nextPendingConnection()->write("HTTP/1.1 200 OK\r\nContent-Length: 9000\r\n\r\nRIFF");
  });
  // The player's own timer does not run while a film is fetched; the 300 ms reach the fetch as the
  // last argument of load().
  QtPlayer player(clock, sources, speaker, MediaKind::Video, 300);
  listen(player);
  player.play("http://127.0.0.1:" + std::to_string(server.serverPort()) + "/film.avi");
  EXPECT_TRUE(ended("failed ")) << log;
}

TEST_F(QtPlayerTest, countsFromTheBeginningAfterAPauseWhileItWasFetched) {
  HttpServer server;
  server.onGet = [film = greenFilm(20, 20).toStdString()](std::string_view) { return HttpAnswer{200, film}; };
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  double first = 0;
  player.onProgress(life, [&](double seconds, double) {
    if (first == 0) first = seconds;
  });
  // Leaves the engine at the end of a film of one second. If that position survived, the next
  // progress would begin near 1 s instead of below 0.5 s.
  player.play(write("green.avi", greenFilm(20, 20)));
  ASSERT_TRUE(ended("ran ")) << log;
  player.play("http://127.0.0.1:" + std::to_string(server.port()) + "/green.avi");
  player.pause();
  // Long enough for the film to arrive while paused, so that it is loaded but not begun.
  waitFor([] { return false; }, 300);
  first = 0;
  player.resume();
  EXPECT_TRUE(ended("ran ran ")) << log;
  EXPECT_GT(first, 0);
  EXPECT_LT(first, 0.5);
}

TEST_F(QtPlayerTest, playsFromTheNetwork) {
  HttpServer server;
  server.onGet = [film = greenFilm(10, 20).toStdString()](std::string_view path) {
    return path == "/green.avi" ? HttpAnswer{200, film} : HttpAnswer{404, ""};
  };
  const std::string address = "http://127.0.0.1:" + std::to_string(server.port());
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  player.loops(2);
  player.play(address + "/green.avi");
  // Two runs, one end. The second run takes the film from the temporary file and does not ask the
  // server again.
  EXPECT_TRUE(ended("ran ")) << log;
  player.play(address + "/missing.avi");
  EXPECT_TRUE(ended("ran failed ")) << log;
}

TEST_F(QtPlayerTest, everyPlayHasOneEnd) {
  QtPlayer player(clock, sources, speaker, MediaKind::VideoEffect);
  listen(player);
  // Ten seconds long, so it can't run out by itself before it is stopped.
  const std::string film = write("long.avi", greenFilm(200, 20));
  player.play(film);
  player.play(film);
  player.stop();
  // Finds nothing playing and must add no third end.
  player.stop();
  EXPECT_EQ(log, "");
  EXPECT_TRUE(ended("failed failed ")) << log;

  log.clear();
  for (const std::string& source : {folder.filePath("missing.mp4").toStdString(), write("broken.mp4", "no film at all"),
                                    std::string(), std::string("http://127.0.0.1:1/film.mp4")}) {
    log.clear();
    player.play(source);
    EXPECT_TRUE(ended("failed ")) << source << ": " << log;
    // One bad film can make the engine report both an error and an invalid medium. The second
    // report must not become a second end.
    waitFor([] { return false; }, 50);
    EXPECT_EQ(log, "failed ") << source;
  }
}

// Sends a film that never ends, as live rooms do, until it is told to hold on.
struct LiveServer : QTcpServer {
  LiveServer() {
    const QByteArray endless = numbers(quint32(0x7ffffff0));
    // Bytes 4 to 7 hold the length of the whole file, and the four before "movi" that of the list
    // of frames. With both made huge, frames sent later still belong to the film. Four bytes
    // replace four, so nothing moves.
    film.replace(4, 4, endless);
    film.replace(film.indexOf("movi") - 4, 4, endless);
    listen(QHostAddress::LocalHost);
    QObject::connect(this, &QTcpServer::newConnection, this, [this] {
      viewer = nextPendingConnection();
      QObject::connect(viewer, &QTcpSocket::readyRead, this, [this] {
        if (!viewer->readAll().contains("GET ")) return;
        // Without a Content-Length the answer lasts as long as the connection.
        viewer->write("HTTP/1.1 200 OK\r\nContent-Type: video/x-msvideo\r\n\r\n" + film);
        // One frame every 50 ms is the film's own rate of 20 per second.
        frames.start(50);
      });
      // There is one timer for all viewers: a late goodbye of an earlier one would stop the frames
      // of the next. So wait until isWatched() is false before playing again.
      QObject::connect(viewer, &QTcpSocket::disconnected, &frames, &QTimer::stop);
    });
    frames.callOnTimeout([this] { viewer->write(greenFrame()); });
  }
  std::string address() const { return "http://127.0.0.1:" + std::to_string(serverPort()) + "/live.avi"; }
  bool isWatched() const { return viewer && viewer->state() == QAbstractSocket::ConnectedState; }

  QByteArray film = greenFilm(20, 20);
  QPointer<QTcpSocket> viewer;
  QTimer frames;
};

TEST_F(QtPlayerTest, playsALiveStreamWhileItComes) {
  LiveServer server;
  QtPlayer player(clock, sources, speaker, MediaKind::Video, 3000);
  listen(player);
  int frames = 0;
  double played = 0;
  player.onFrame(life, [&] { ++frames; });
  player.onProgress(life, [&](double seconds, double) { played = seconds; });
  player.loops(MediaPlayer::Forever);
  player.play(server.address());
  // The film that is sent at first has 20 frames and lasts one second; going beyond both shows
  // that later frames are played as they come.
  EXPECT_TRUE(waitFor([&] { return frames > 30 && played > 1.5; })) << frames << " frames, " << played << " s";
  EXPECT_EQ(log, "");

  server.frames.stop();  // it has not gone, but nothing comes any more
  EXPECT_TRUE(ended("failed ")) << log;
  // The end of the play has to drop the connection too, or the server would go on sending to
  // nobody.
  EXPECT_TRUE(waitFor([&] { return !server.isWatched(); }));

  player.play(server.address());
  frames = 0;
  EXPECT_TRUE(waitFor([&] { return frames > 10; }));
  player.stop();
  EXPECT_TRUE(ended("failed failed ")) << log;
  EXPECT_TRUE(waitFor([&] { return !server.isWatched(); }));
}

// The engine would ask for what a playlist names, for ever where that is the playlist itself.
TEST(LiveFilms, areNoPlaylists) {
  const QByteArray list = "#EXTM3U\n#EXT-X-STREAM-INF:BANDWIDTH=1\nhttp://127.0.0.1/self.m3u8\n";
  EXPECT_TRUE(beginsAsFilm(greenFilm(20, 20)));
  // Some servers write their name into the streams that they pass on.
  for (const QByteArray& server : {QByteArray(), QByteArray("NGINX RTMP")}) {
    QByteArray stream = QByteArray::fromHex("464c5601050000000900000000").leftJustified(FilmStart, '\0');
    // Replaces as many bytes as it puts in, so the length stays the same; the empty name leaves
    // the stream as it was.
    stream.replace(49, server.size(), server);
    EXPECT_TRUE(beginsAsFilm(stream)) << server.toStdString();
  }
  // The list comes once as it is and once filled up beyond FilmStart, so that it is not refused
  // merely for being short.
  for (const QByteArray& bytes :
       {list, list + QByteArray(FilmStart, '\n'), QByteArray("ffconcat version 1.0\nfile x\n"), QByteArray()})
    EXPECT_FALSE(beginsAsFilm(bytes)) << bytes.left(20).toStdString();
}

// The engine goes on reading until it is sure what comes.
TEST(LiveFilms, areNoPlaylistsThatBeginLikeASound) {
  const QByteArray soundPiece = QByteArray::fromHex("fffb9064").leftJustified(417, 'x');
  // The sound lies behind a "#", in a line that a playlist reader skips as a comment, so the whole
  // is still a playlist.
  EXPECT_FALSE(beginsAsFilm("#EXTM3U\n#" + soundPiece + QByteArray(FilmStart, '\n')));
}

// Unlike chunk(), this writes the length first, in big-endian order, and counts its own eight
// bytes of length and name: an empty body gives 8.
QByteArray box(const char* name, const QByteArray& body) {
  QByteArray out;
  QDataStream(&out, QIODevice::WriteOnly) << quint32(body.size() + 8);
  return out + name + body;
}

QByteArray bigNumbers(std::initializer_list<quint32> each) {
  QByteArray out;
  QDataStream stream(&out, QIODevice::WriteOnly);
  for (const quint32 number : each) stream << number;
  return out;
}

// Says that it has so many pictures, and has none.
QByteArray filmThatClaims(quint32 pictures, int tracks) {
  // Width and height share one number: 32 << 16 | 16 means 32 by 16.
  const QByteArray format = bigNumbers({0, 1}) + QByteArray(16, 0) +
                            bigNumbers({32 << 16 | 16, 72 << 16, 72 << 16, 0}) +
                            QByteArray::fromHex("0001").leftJustified(34, 0) + QByteArray::fromHex("0018ffff");
  // One entry speaks for all pictures: the same duration, one common piece, one byte each. So the
  // tables are as small for 40,000,000 pictures as for one, while a list with an entry per picture
  // would be huge.
  const QByteArray table = box("stsd", bigNumbers({0, 1}) + box("raw ", format)) +
                           box("stts", bigNumbers({0, 1, pictures, 1})) +
                           box("stsc", bigNumbers({0, 1, 1, pictures, 1})) + box("stsz", bigNumbers({0, 1, pictures})) +
                           box("stco", bigNumbers({0, 1, 8}));
  const QByteArray track =
      box("mdia", box("mdhd", bigNumbers({0, 0, 0, 1000, pictures, 0})) +
                      box("hdlr", bigNumbers({0, 0}) + "vide" + QByteArray(13, 0)) + box("minf", box("stbl", table)));
  return box("ftyp", "qt  " + QByteArray(4, 0)) + box("moov", box("trak", track).repeated(tracks));
}

TEST_F(QtPlayerTest, aFilmTakesNoMemoryForPicturesThatItOnlyClaimsToHave) {
  const auto megabytesUsed = [] {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives the peak in kilobytes, so this is megabytes. A peak never falls: memory that was
    // taken and given back still counts.
    return usage.ru_maxrss >> 10;
  };
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  const auto before = megabytesUsed();
  // Both films claim 40,000,000 pictures, the second spread over 20 tracks, so a limit per track
  // alone would not do.
  for (const auto& [pictures, tracks] : {std::pair{40'000'000, 1}, {2'000'000, 20}}) {
    log.clear();
    player.play(write("liar.mov", filmThatClaims(quint32(pictures), tracks)));
    EXPECT_TRUE(waitFor([&] { return !log.empty(); }));
  }
  // Just 16 bytes for each claimed picture would come to about 610 MB.
  EXPECT_LT(megabytesUsed() - before, 600);
}

// A picture that lasts for twenty seconds looks like a film that hangs. One that is paused may take its time.
TEST_F(QtPlayerTest, aFilmThatDoesNotGoOnFails) {
  QtPlayer player(clock, sources, speaker, MediaKind::Video, 300);
  listen(player);
  // Lasts 0.8 s, longer than the 300 ms allowed, but its frames are 50 ms apart and each starts
  // the timer anew.
  player.play(write("moves.avi", greenFilm(16, 20)));
  ASSERT_TRUE(ended("ran ")) << log;

  player.play(write("hangs.avi", greenFilm(2, 1, 20)));
  player.pause();
  // Twice the time allowed: the pause has to stop the timer, and resume() to start it again.
  waitFor([] { return false; }, 600);
  EXPECT_EQ(log, "ran ");
  player.resume();
  EXPECT_TRUE(ended("ran failed ")) << log;
}

// Here it lies far behind the length that the film tells.
TEST_F(QtPlayerTest, aFilmWhoseEndIsMissedHasRun) {
  QtPlayer player(clock, sources, speaker, MediaKind::Video);
  listen(player);
  // The headers tell of 1.6 s, but pictures follow 1.6 s apart for much longer. Once the position
  // is over a second past the told length and the last picture over a second old, the player takes
  // the film as complete.
  player.play(write("long.avi", greenFilm(1, 5, 8, 20)));
  EXPECT_TRUE(ended("ran ")) << log;
}

// Silence is a sound, too.
QByteArray silence(double seconds = 1) {
  constexpr int Rate = 8000;
  // One channel with two bytes per sample: silence(0.1) has 800 samples in 1600 bytes.
  return chunk("RIFF", "WAVE" +
                           chunk("fmt ", numbers(quint16(1), quint16(1), quint32(Rate), quint32(2 * Rate), quint16(2),
                                                 quint16(16))) +
                           chunk("data", QByteArray(int(seconds * Rate) * 2, 0)));
}

TEST_F(QtPlayerTest, playsSounds) {
  if (!Speaker::isThere()) GTEST_SKIP() << "this computer has no loudspeaker";
  QtPlayer player(clock, sources, speaker, MediaKind::Sound);
  listen(player);
  std::string statuses;
  std::vector<double> played;
  player.onStatus(life, [&](MediaPlayer::Status status) { statuses += std::to_string(status); });
  player.onProgress(life, [&](double seconds, double whole) {
    played.push_back(seconds);
    EXPECT_EQ(whole, 1);
  });
  const std::string sound = write("silence.wav", silence());
  player.loops(2);
  player.play(sound);
  ASSERT_TRUE(waitFor([&] { return played.size() == 2; }));
  player.pause();
  waitFor([] { return false; }, 1000);
  EXPECT_EQ(played.size(), 2);
  player.resume();
  EXPECT_TRUE(ended("ran ")) << log;
  // Started, Paused, Resumed, Completed: the second run does not tell of a new start.
  EXPECT_EQ(statuses, "1325");
  EXPECT_GE(played.size(), 6);
  // Progress counts within one run, so it stays within the one second of the sound although it is
  // played twice.
  EXPECT_LE(played.back(), 1);

  player.play(sound);
  player.play(sound);
  player.stop();
  EXPECT_TRUE(ended("ran failed failed ")) << log;
  player.play(write("broken.mp3", "no sound at all"));
  EXPECT_TRUE(ended("ran failed failed failed ")) << log;
}

TEST_F(QtPlayerTest, aShortSoundGoesOnAsLongAsItRepeats) {
  if (!Speaker::isThere()) GTEST_SKIP() << "this computer has no loudspeaker";
  QtPlayer player(clock, sources, speaker, MediaKind::Sound, 2500);
  listen(player);
  player.loops(MediaPlayer::Forever);
  player.play(write("tick.wav", silence(0.1)));
  // A second longer than the player waits for progress, so the sound must keep reporting through
  // its repeats.
  waitFor([] { return false; }, 3500);
  EXPECT_EQ(log, "");
}

// Where there is no loudspeaker, as on most servers.
TEST_F(QtPlayerTest, aSoundWithoutALoudspeakerFails) {
  if (Speaker::isThere()) GTEST_SKIP() << "this computer has one";
  QtPlayer player(clock, sources, speaker, MediaKind::Sound);
  listen(player);
  // A film will do here: the player looks for a loudspeaker before it looks at the file.
  player.play(write("green.avi", greenFilm(2, 20)));
  EXPECT_EQ(log, "");
  EXPECT_TRUE(ended("failed ")) << log;
}

}  // namespace
}  // namespace kx
