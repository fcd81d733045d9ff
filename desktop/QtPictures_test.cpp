/*
 * Runs the picture source against a temporary folder, a small server on this machine and bytes
 * handed over directly, and checks the state and size that pictures end in. The fixture's loop
 * drives the clock; as photos settle later, tests wait through `settled` before they look at a
 * size. Some hold on to pictures or let them go, to see what is shared, kept or given back.
 */
#include "desktop/QtPictures.h"

#include <gtest/gtest.h>

#include <QBuffer>
#include <QFile>
#include <QImage>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <string>

#include "desktop/PhoneClock.h"
#include "desktop/QtPicture.h"
#include "desktop/QtTest.h"
#include "desktop/Sources.h"
#include "platform/services/HostFiles.h"

namespace kx {
namespace {

QByteArray photo(int width, int height) {
  QImage image(width, height, QImage::Format_RGB32);
  image.fill(Qt::green);
  QBuffer file;
  image.save(&file, "PNG");
  return file.data();
}

// Gives one answer to each request on a connection of its own.
struct PictureServer : QTcpServer {
  explicit PictureServer(QByteArray file) {
    // With no port given the system picks a free one, which `address` reads back.
    listen(QHostAddress::LocalHost);
    connect(this, &QTcpServer::newConnection, this, [this, file] {
      QTcpSocket* socket = nextPendingConnection();
      connect(socket, &QTcpSocket::readyRead, socket, [this, socket, file] {
        ++requests;
        const bool has = socket->readAll().contains("/photo.png");
        // The connection stays open after the answer, so only the length tells where the picture
        // ends.
        socket->write(has ? "HTTP/1.1 200 OK\r\nContent-Length: " + QByteArray::number(file.size()) + "\r\n\r\n" + file
                          : "HTTP/1.1 404 No\r\nContent-Length: 0\r\n\r\n");
      });
    });
  }
  std::string address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(serverPort()) + path;
  }
  int requests = 0;
};

struct QtPicturesTest : testing::Test {
  QtPicturesTest() {
    clock.drive(loop);
    sources.files = &files;
  }
  // Members go in reverse order, the loop before the clock, so the clock is stopped while both
  // still exist.
  ~QtPicturesTest() override { clock.stop(); }

  std::string write(const char* name, const QByteArray& bytes) {
    QFile file(folder.filePath(name));
    EXPECT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(bytes);
    return file.fileName().toStdString();
  }
  // "ready 30x20" or "missing"
  std::string settled(const PicturePtr& picture) {
    // A picture that has settled already calls nobody, so it counts as told from the start.
    int told = picture->state == Picture::Loading ? 0 : 1;
    if (!told) picture->whenSettled.push_back([&] { ++told; });
    if (!waitFor([&] { return told > 0; })) return "never";
    if (picture->state == Picture::Missing) return "missing";
    return "ready " + std::to_string(int(picture->size.width)) + 'x' + std::to_string(int(picture->size.height));
  }

  QTemporaryDir folder;
  PhoneClock clock;
  Loop loop;
  HostFiles files{loop, folder.path().toStdString()};
  Sources sources{clock, ""};
  QtPictures pictures{clock, sources};
};

TEST_F(QtPicturesTest, findsWhatCanBeHadAndIsQuietAboutTheRest) {
  PictureServer server(photo(30, 20));
  const QByteArray drawing =
      R"(<svg xmlns="http://www.w3.org/2000/svg" width="24" height="16"><rect width="24" height="16"/></svg>)";
  const struct {
    std::string address, result;
  } cases[] = {
      {"back", "ready 24x24"},
      {write("star.svg", drawing), "missing"},  // strangers' drawings may open other files
      {write("star.png", drawing), "missing"},
      {"/dev/zero", "missing"},
      {write("photo.png", photo(12, 34)), "ready 12x34"},
      {server.address("/photo.png"), "ready 30x20"},
      {server.address("/other.png"), "missing"},
      {write("broken.png", "no picture"), "missing"},
      {"no_such_drawing", "missing"},
      {"asset:../desktop/star", "missing"},
      {"file:///photo.png", "ready 12x34"},
      {"http://127.0.0.1:1/photo.png", "missing"},
      {"", "missing"},
  };
  for (const auto& [address, result] : cases) EXPECT_EQ(settled(pictures.find(address)), result) << address;
  EXPECT_EQ(settled(pictures.decode(photo(5, 6).toStdString())), "ready 5x6");
}

// An animation brings its pictures along. Of a drawing one must not even ask the size: that takes for ever where its
// parts repeat each other.
TEST_F(QtPicturesTest, neverOpensADrawingOfAnAnimation) {
  std::string parts = R"(<g id="a0"><path d="M0 0h9v9z"/></g>)";
  // Each group shows the one before it twice, so the last would draw the path 2^30 times, about a
  // thousand million.
  for (int i = 1; i <= 30; ++i) {
    const std::string part = R"(<use xlink:href="#a)" + std::to_string(i - 1) + R"("/>)";
    parts += "<g id=\"a" + std::to_string(i) + "\">" + part + part + "</g>";
  }
  const PicturePtr drawing = pictures.decode(
      R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink">)" + parts + "</svg>");
  EXPECT_EQ(settled(drawing), "missing");
}

TEST_F(QtPicturesTest, asksOnceForWhatManyShow) {
  PictureServer server(photo(30, 20));
  const std::string address = server.address("/photo.png");
  PicturePtr first = pictures.find(address);
  EXPECT_EQ(pictures.find(address), first);
  EXPECT_EQ(settled(first), "ready 30x20");
  first.reset();
  EXPECT_EQ(pictures.find(address)->state, Picture::Ready) << "what was seen lately is still there";
  EXPECT_EQ(server.requests, 1);
}

// A camera's photo has more pixels than any screen; it keeps its shape.
TEST_F(QtPicturesTest, keepsLargePhotosSmallEnough) {
  // 18 million pixels shrink by sqrt(6 / 18), about 0.577 a side, to 3464x1732, just under 6
  // million. The limits below leave room for rounding.
  const PicturePtr large = pictures.decode(photo(6000, 3000).toStdString());
  EXPECT_NE(settled(large), "missing");
  EXPECT_LE(large->size.width * large->size.height, 6.1e6);
  EXPECT_NEAR(large->size.width / large->size.height, 2, 0.01);
}

// A film of a few kilobytes once took all memory.
TEST_F(QtPicturesTest, givesAllFilmsTogetherSoMuchMemory) {
  const std::string file = photo(3000, 1000).toStdString();
  const auto pixelsOf = [this](const std::vector<PicturePtr>& film) {
    double pixels = 0;
    for (const PicturePtr& picture : film) {
      EXPECT_NE(settled(picture), "missing");
      pixels += picture->size.width * picture->size.height;
    }
    return pixels;
  };
  std::vector<PicturePtr> film;
  // Each wants 3 million pixels but gets at most a tenth of what is left of 64 million. The first
  // 12 come whole and leave 28 million; the 13th gets 2.8 million, and each later one a tenth less
  // than the one before, so the sum stays below 64 million.
  for (int i = 0; i < 60; ++i) film.push_back(pictures.decode(file));
  EXPECT_LT(pixelsOf(film), 65e6);
  film.clear();
  // Decoded pictures are not kept among the recent ones, so clearing the film drops their last
  // owner and returns their shares. Were they still held, this one would get fewer than 20,000
  // pixels.
  EXPECT_EQ(settled(pictures.decode(file)), "ready 3000x1000") << "the memory of a film that has gone is free again";
}

}  // namespace
}  // namespace kx
