/*
 * Drives the service through a simulated phone's HTTP client, message socket and media engine, as
 * an app would. Replies are gathered by callbacks into local variables, so each test advances the
 * phone before it looks at them. The address of the socket comes from the answer to the join,
 * which therefore comes first.
 */
#include "local_service/attach.h"

#include <gtest/gtest.h>

#include "local_service/Visitor.h"
#include "local_service/room/Room.h"
#include "local_service/room/Voices.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostImChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"

namespace kx::service {
namespace {

// The same service through a phone's own client, socket and voice channel.
TEST(serve, givesAPhoneItsService) {
  TestHost phone;
  const auto service = serve(phone, {.crowd = true});
  Lifetime life;

  const auto http = phone.host.makeHttp();
  http->setBaseUrl("https://wolf.starnight.example/");
  const Value common = Value::map({{"parentTraceId", "1"},
                                   {"roomTraceId", ""},
                                   {"source", ""},
                                   {"ext", ""},
                                   {"osType", "android"},
                                   {"innerVersion", 6000},
                                   {"bv", 1},
                                   {"bm", 2},
                                   {"roomid", "1001"}});
  Value joined;
  http->post("v2/wolf/room/join", common, life, [&](const HttpReply& reply) { joined = reply.data["data"]; });
  // Begins as a good reply, so that the check below fails if no answer arrives.
  HttpReply unsignedReply{true};
  http->post("v2/wolf/room/join", {}, life, [&](const HttpReply& reply) { unsignedReply = reply; });
  phone.advance(0.1);
  EXPECT_EQ(joined["user_info"]["name"].text(), phone.host.user.nickname);
  EXPECT_FALSE(unsignedReply.ok);
  EXPECT_EQ(unsignedReply.error["errcode"].num(), 400);

  const auto socket = phone.host.makeIm();
  Value answer;
  socket->onReceive(life, [&](const Value& packet) { answer = packet; });
  socket->setAddress(joined["im"]["addr_host"].text(), static_cast<int>(joined["im"]["addr_port"].whole()));
  socket->connect();
  phone.advance(0.1);
  // Kind and error code are compared as one text, so "auth400" proves both that the login was
  // answered and that it was refused.
  socket->send(HostImChannel::Login, Value::map({{"_", "auth"}, {"busi", "WOLF"}, {"roomid", "1001"}}));
  phone.advance(0.1);
  EXPECT_EQ(answer["_"].text() + answer["ec"].text(), "auth400");
}

TEST(serve, hearsThatAPhoneHasClosedItsSocket) {
  TestHost phone;
  const auto service = serve(phone);
  Visitor visitor;  // knows what a phone sends
  // Joins at the service directly, while the socket goes through the phone; both reach the same
  // room.
  const Value joined = service->answer("v2/wolf/room/join", visitor.common())["data"];
  const auto socket = phone.host.makeIm();
  socket->setAddress(joined["im"]["addr_host"].text(), int(joined["im"]["addr_port"].whole()));
  socket->connect();
  phone.advance(0.1);
  socket->send(HostImChannel::Login, visitor.packet("auth", Value::map({{"sid", joined["im"]["sid"]}})));
  // Longer than the 31 seconds waited after the disconnect. So it is the closed socket that
  // removes him, not the time alone.
  phone.advance(40);
  EXPECT_TRUE(service->room("1001")->find(phone.host.user.id));
  socket->disconnect();
  phone.advance(31);
  EXPECT_FALSE(service->room("1001")->find(phone.host.user.id));
}

TEST(attachVoices, letsThePhoneHearWhoSpeaks) {
  TestHost phone;
  const auto service = serve(phone);
  Lifetime life;
  // Made after serve, since only the wrapped factory puts an engine on the list, and kept in a
  // variable, since the list holds it weakly.
  const auto engine = phone.host.makeMediaEngine(1, "media-app-1");
  std::size_t heard = 0;
  engine->onVolumes(life, [&](const std::vector<HostMediaEngine::Speaking>& voices) { heard = voices.size(); });
  // The second voice has volume 0 and still counts: silent people are passed on too.
  service->onVoices.fire(std::vector<Voice>{{12, 80}, {13, 0}});
  EXPECT_EQ(heard, 2u);
}

}  // namespace
}  // namespace kx::service
