#include "platform/services/HttpCall.h"

#include <gtest/gtest.h>

#include "platform/time/Loop.h"

using namespace kx;

namespace {

struct Server : HttpTransport {
  void send(HttpExchange, Listener given) override { listener = given; }
  void drop(int id) override { dropped = id; }
  Listener listener;
  int dropped = 0;
};

// A long download is no silence, and a server that reports twice is heard once.
TEST(HttpCall, onlySilenceEndsAnExchange) {
  Loop loop;
  Server server;
  std::string log;
  const HttpTransport::Listener listener{
      [&](auto received, auto) { log += std::to_string(received) + " "; },
      [&](const HttpAnswer& answer) { log += "end" + std::to_string(answer.status) + " "; }};
  callHttp(loop, server, {.id = 7}, 15, listener);
  for (int i = 1; i <= 3; ++i) {
    loop.runUntil(i * 14);
    server.listener.progress(i, 3);
  }
  loop.runUntil(56.9);
  EXPECT_EQ(log, "1 2 3 ");
  loop.runUntil(57);
  EXPECT_EQ(log, "1 2 3 end0 ");
  EXPECT_EQ(server.dropped, 7);
  server.listener.progress(4, 4);
  server.listener.done({200, ""});
  EXPECT_EQ(log, "1 2 3 end0 ");
  server.listener = {};
  EXPECT_TRUE(loop.idle());
}

// Times are rounded: the timer may run a hair before the silence has lasted long enough.
TEST(HttpCall, endsInTimeWheneverItBegan) {
  for (const double start : {0., 0.1, 0.432099}) {
    Loop loop;
    Server server;
    int ends = 0;
    loop.onError = [](std::string_view what) { FAIL() << what; };
    loop.runUntil(start);
    callHttp(loop, server, {.id = 1}, 15, {.done = [&](const HttpAnswer&) { ++ends; }});
    loop.runUntil(start + 15.001);
    EXPECT_EQ(ends, 1) << start;
  }
}

}  // namespace
