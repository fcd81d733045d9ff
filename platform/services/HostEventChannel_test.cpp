/*
 * Tests who hears an event, when, and in what state. The fixture's handlers append to one log, and
 * heard() runs the loop and returns what was added, so each test posts first and then compares the
 * log.
 */
#include "platform/services/HostEventChannel.h"

#include <gtest/gtest.h>

#include <optional>

#include "platform/time/Loop.h"
#include "platform/values/Json.h"

using namespace kx;

namespace {

struct HostEventChannelTest : testing::Test {
  // The order matters: members end in reverse, so the owner goes first and the loop, which the
  // channel refers to, last.
  Loop loop;
  HostEventChannel channel{loop};
  Lifetime life;
  std::string log;

  HostEventChannel::Handler say(std::string who) {
    // A message without a payload under "event_msg" leaves the part after the colon empty.
    return [this, who](const Value& message) { log += who + ":" + message["event_msg"]["n"].text() + " "; };
  }
  std::string heard() {
    loop.runUntil(loop.now());
    return std::exchange(log, "");
  }
};

TEST_F(HostEventChannelTest, thoseWhoListenAtThePostHearItLater) {
  std::optional<Lifetime> page(std::in_place);
  channel.on("a", life, say("first"));
  channel.on("a", *page, say("page"));
  channel.on("b", life, say("other"));
  // Registers another listener in the middle of a delivery and then throws; neither may disturb
  // the other listeners.
  channel.on("a", life, [this](const Value&) {
    channel.on("a", life, say("late"));
    throw std::runtime_error("x");
  });
  loop.onError = [](std::string_view) {};

  channel.post("a", eventMessage(Value::map({{"n", 1}})));
  channel.post("b", eventMessage(Value::map({{"n", 2}})));
  EXPECT_EQ(log, "");
  EXPECT_EQ(heard(), "first:1 page:1 other:2 ");
  channel.post("a", eventMessage(Value::map({{"n", 3}})));
  page.reset();
  // The page ended between post and delivery, so it hears nothing. The "late" of the first round
  // hears this event; the one added during this round doesn't.
  EXPECT_EQ(heard(), "first:3 late:3 ");
}

TEST_F(HostEventChannelTest, onlyScriptPagesHearWhatIsForThem) {
  channel.on("a", life, say("page"));
  int posted = 0;
  channel.onPost = [&](std::string_view name, const Value&) { posted += name == "a"; };
  struct Case {
    Value message;
    std::string heard;
  };
  for (const Case& c : {Case{Value(), "page: "},
                        {Value::map({{"n", 1}}), "page: "},
                        {eventMessage({}, WebSide), ""},
                        {eventMessage({}, NativeSide | ScriptSide), "page: "},
                        {eventMessage(Value::map({{"n", 1}}), ScriptSide, NativeSide), "page:1 "}}) {
    channel.post("a", c.message);
    EXPECT_EQ(heard(), c.heard) << c.message.show();
  }
  // onPost counts all five, also the event for the web side that no listener heard.
  EXPECT_EQ(posted, 5);
}

TEST_F(HostEventChannelTest, aMessageStaysAsItWasPosted) {
  Record payload = Value::map({{"list", Value::list({1})}});
  std::string seen;
  channel.on("a", life, [&](const Value& message) { seen += toJson(message) + " "; });
  channel.post("a", payload);
  channel.post("a", eventMessage(payload));
  // Changes a list inside the payload after both posts: a copy of the top level alone would show
  // [1,2].
  payload.part("list").add(2);
  heard();
  const std::string bare = R"({"list":[1],"event_name":"a"} )";
  const std::string wrapped = R"({"l_evn":1,"dst_l_evn":1,"event_msg":{"list":[1]},"event_name":"a"} )";
  EXPECT_EQ(seen, bare + wrapped);
}

}  // namespace
