/*
 * Lets simulated users reach the service over real HTTP and sockets of this computer. The first
 * tests speak to it directly, through the clients of a phone; the later ones open pages and tap on
 * them as a person would. Answers come at their own time, so each step waits for a sign of its
 * result before the next one relies on it.
 */
#include "app/LocalService.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QKeyEvent>
#include <QTemporaryDir>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "app/hall/visitHall.h"
#include "app/knownPages.h"
#include "app/room/visitRoom.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "desktop/PhoneWindow.h"
#include "desktop/QtTest.h"
#include "game_hall/pages.h"
#include "game_room/pages.h"
#include "local_service/Visitor.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostImChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// The whole way over this computer's network, there and back.
class LocalServiceTest : public testing::Test {
 protected:
  // QApplication keeps referring to the count and the words, so they are members declared before
  // it and outlive it. The phone and the service come after it and go before it.
  int count = 1;
  char name[4] = "app";
  char* words[2] = {name, nullptr};
  const QApplication application{count, words};
  DesktopPhone phone{{}};
  // Nothing is left to chance, so each run meets the same service.
  const LocalService service{phone, false};
  service::Visitor visitor;  // knows what a phone sends
};

// The way in has two parts: joining over HTTP gives the address, port and sid with which the
// socket then logs in.
TEST_F(LocalServiceTest, letsAPhoneEnterARoom) {
  const Lifetime life;
  const auto http = phone.host.makeHttp();
  http->setBaseUrl(service.address());
  Value joined;
  http->post("v2/wolf/room/join", visitor.common(), life, [&](const HttpReply& reply) { joined = reply.data["data"]; });
  ASSERT_TRUE(waitFor([&] { return joined.isMap(); }));
  EXPECT_EQ(joined["host_info"]["kanuid"].text(), "2");

  const auto socket = phone.host.makeIm();
  socket->setAddress(joined["im"]["addr_host"].text(), int(joined["im"]["addr_port"].whole()));
  // The handlers are set before connect() is called, so that neither the connection nor the first
  // packet is missed.
  socket->onConnect(life, [&](int, const std::string&) {
    socket->send(HostImChannel::Login, visitor.packet("auth", Value::map({{"sid", joined["im"]["sid"]}})));
  });
  Value welcome;
  socket->onReceive(life, [&](const Value& packet) {
    if (!welcome) welcome = packet;  // news of the room follow
  });
  socket->connect();
  ASSERT_TRUE(waitFor([&] { return welcome.isMap(); }));
  EXPECT_EQ(welcome["ec"].num(), 200);

  // It begins as ok, so only a reply that refuses can end the wait. The request lacks the common
  // fields that the first one had.
  HttpReply refused{.ok = true};
  http->post("v2/wolf/room/join", Value::map(), life, [&](const HttpReply& reply) { refused = reply; });
  ASSERT_TRUE(waitFor([&] { return !refused.ok; }));
  EXPECT_TRUE(refused.data.isMap()) << "it has answered";
}

TEST_F(LocalServiceTest, keepsAPictureThatIsUploaded) {
  const Lifetime life;
  const auto http = phone.host.makeHttp();
  http->setBaseUrl(service.address());
  const std::string picture = phone.host.files.root() + "/sea.png", bytes = "a sea\r\n--\0of waves";
  std::filesystem::create_directories(phone.host.files.root());
  // The stream is a temporary and closes at the end of this line, so the file is complete before
  // it is uploaded.
  std::ofstream(picture, std::ios::binary) << bytes;
  std::string address;
  http->upload("v2/wolf/upload/cover", picture, "cover", life,
               [&](const HttpReply& reply) { address = reply.data["data"]["guid"].text("refused"); });
  ASSERT_TRUE(waitFor([&] { return !address.empty(); }));
  // What the service gives as guid is a path on this disk, so the kept file can be read back
  // directly.
  std::ifstream kept(address, std::ios::binary);
  EXPECT_EQ(std::string(std::istreambuf_iterator(kept), {}), bytes);

  // A plain file takes the place of the folder. The service can then neither make the folder nor
  // open a file in it, and keep() gives "".
  const std::filesystem::path folder = std::filesystem::path(address).parent_path();
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "in its way";
  // Both begin with the value that would fail the test, so only a reply can make it pass.
  bool hasAddress = true, isAnswered = false;
  http->upload("v2/wolf/upload/cover", picture, "cover", life, [&](const HttpReply& reply) {
    hasAddress = bool(reply.data["data"]["guid"]);
    isAnswered = true;
  });
  ASSERT_TRUE(waitFor([&] { return isAnswered; }));
  EXPECT_FALSE(hasAddress) << "it couldn't be kept";
}

// A whole visit: enter, say something, see it in the room, and leave. Going back only brings a
// question; the page is gone after the answer to it.
TEST_F(LocalServiceTest, letsAPersonVisitARoom) {
  room::addGameRoomPages(phone.host, roomSettings(service.address()));
  phone.clock.act([&] { phone.host.openPage({"KXWolfMain.vela", Value::map({{"roomid", "1001"}}), ""}); });
  PhoneVisit visit(phone, {}, {});
  visit.waitFor("知夏").waitFor("欢迎来到星夜闲聊");
  visit.tap("说点什么").wait(0.3).type("晚上好").tap("发送").wait(0.3).waitFor("晚上好");
  visit.back().waitFor("确定").tap("确定");
  EXPECT_TRUE(waitFor([&] { return !phone.host.navigator.top(); }));
}

// The program ends, and begins anew. The hall then offers to switch the messages on.
TEST_F(LocalServiceTest, leavesAPhoneAsQuietAsItsUserWantsIt) {
  // Both rounds use this folder but each makes a new phone, so the second knows only what the
  // first has left on disk.
  const QTemporaryDir folder;
  const std::string address = service.address();
  for (const bool isNextDay : {false, true}) {
    // A phone of its own, while the service still runs on the clock of the fixture's phone.
    DesktopPhone his{{.folder = folder.path().toStdString()}};
    hall::addGameHallPages(his.host, {.game = address, .unions = address, .app = address, .resources = address});
    his.clock.act([&] { openKnownPage(his.host, "hall"); });
    PhoneVisit visit(his, {}, {});
    if (isNextDay) {
      // One press of the key on the day before has left this volume.
      EXPECT_NEAR(his.host.volume.get(), 0.4, 1e-9);
      EXPECT_NO_THROW(visit.waitFor("开启消息通知"));
      break;
    }
    PhoneWindow window(his);
    QKeyEvent quieter(QEvent::KeyPress, Qt::Key_VolumeDown, {});
    // Sent directly, the key is handled before this line returns, and the event may live on the
    // stack.
    QApplication::sendEvent(&window, &quieter);
    // The first round closes what the hall shows by itself, then reaches the switch for messages
    // through the menu.
    visit.waitFor("进房看看").wait(0.5).back().wait(0.5);
    visit.tapPicture("more_dark").wait(0.5).tap("消息提醒").wait(0.5);
  }
}

TEST_F(LocalServiceTest, letsAPersonSeeHowTheHallGreetsHim) {
  // Declared before the visit, so the folder is still there while pictures are taken.
  const QTemporaryDir pictures;
  const std::string address = service.address();
  hall::addGameHallPages(phone.host, {.game = address, .unions = address, .app = address, .resources = address});
  phone.clock.act([&] { openKnownPage(phone.host, "hall", Value::map({{"source", "friendcall"}})); });
  PhoneVisit visit(phone, pictures.path(), "hall");
  // A step that finds nothing throws. Caught here, it fails the test, and the pictures are still
  // counted.
  EXPECT_NO_THROW(visitHall(visit));
  EXPECT_EQ(visit.pictures(), 2);
}

}  // namespace
}  // namespace kx
