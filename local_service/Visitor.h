/*
 * Plays a phone that talks to the game service directly, in values instead of bytes. Requests go
 * through ask, which returns the reply; packets are signed by packet and handed over by send, and
 * what the service pushes gathers in received. Work that waits on the loop gets its turn in wait,
 * which ask and send call themselves. A visit sets the room, joins it and then authenticates the
 * socket with the sid from the joining.
 */
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "local_service/GameService.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/values/Value.h"

namespace kx::service {

// The room to which a way leads, as pages read it.
inline std::string roomOf(const Value& way) {
  // JSON lies in JSON here: "prm" is itself a text, so {"m": {"prm": "{\"roomid\": \"1001\"}"}}
  // has to be parsed twice to give 1001.
  return parseJson(parseJson(way.text())["m"]["prm"].text())["roomid"].text();
}

// Speaks to the service as the pages of a phone do.
class Visitor {
 public:
  // Each draw gives the same number, so what hangs on chance comes out alike in every run.
  explicit Visitor(bool crowd = false, int draw = 0)
      : service(loop, {.crowd = crowd, .draw = [draw] { return draw; }}) {
    socket = service.open([this](const Value& packet) { received.push_back(packet); });
  }

  // What every request carries.
  Record common() const {
    return Value::map({{"parentTraceId", "1"},
                       {"roomTraceId", ""},
                       {"source", ""},
                       {"ext", ""},
                       {"osType", "android"},
                       {"innerVersion", 6000},
                       {"bv", 20250101000000},
                       {"bm", 2},
                       {"roomid", room}});
  }
  Value ask(std::string_view path, Value fields = Value::map()) {
    // The field is removed last, so it is lacking even when the caller gave it.
    const Value reply = service.answer(path, common().merge(fields).remove(leftOut));
    wait(0.1);
    return reply;
  }
  int code(std::string_view path, Value fields = Value::map()) {
    return static_cast<int>(ask(path, std::move(fields))["errcode"].whole());
  }

  Record packet(std::string_view kind, const Value& fields) {
    Record packet = Value::map({{"id", std::to_string(++packets)},
                                {"roomid", room},
                                {"ct", "android"},
                                {"busi", "WOLF"},
                                {"fr", "10001"},
                                {"cv", 6000},
                                {"t", "1000"},
                                {"et", "1000"},
                                {"taiqiuChangeSwitch", 0},
                                {"bv", 20250101000000},
                                {"roomTraceId", ""},
                                {"ev", 1},
                                {"hostPath", "0"},
                                {"_", kind}});
    // Merged before signing, because the sign depends on the final "id" and "ev".
    packet.merge(fields);
    // The first packet in room 1001 gives 1_&&_1000_&&_1001_&&_10001_&&_ before the last word is
    // added. Room, time and sender come from here, not from the packet, so other values for them
    // in the fields don't reach the sign.
    const std::string text = packet["id"].text() + "_&&_1000_&&_" + room + "_&&_10001_&&_";
    return packet.set("sign", md5Hex(text + (packet["ev"].num() == 2 ? "starnight-app" : "starnight")));
  }
  Value send(std::string_view kind, const Value& fields = Value::map()) { return sendAsItIs(packet(kind, fields)); }
  // Doesn't sign again: a packet changed after packet() goes out with its old sign. What was
  // received before is dropped, so the result is the first thing that came after sending, or
  // absent if nothing did within the short wait.
  Value sendAsItIs(const Value& packet) {
    received.clear();
    service.receive(socket, packet["_"].text() == "auth" ? 2 : 0, packet);
    wait(0.01);
    return received.empty() ? Value() : received.front();
  }

  // What people in the room answer to a line: 小满：在呢.
  std::string answerTo(std::string_view line) {
    send("msg", Value::map({{"text", line}, {"type", 0}}));
    received.clear();  // the line itself
    wait(1.6);
    std::string answer;
    for (const Value& packet : received) {
      if (packet["_"].text() == "msg") answer += packet["name"].text() + "：" + packet["text"].text();
    }
    return answer;
  }

  // The room must be set before. Joining comes first because its answer holds the sid that "auth"
  // needs; what is pushed meanwhile is thrown away, so that later looks begin empty.
  Value enter(std::string_view join = "v2/wolf/room/join") {
    const Value joined = ask(join)["data"];
    send("auth", Value::map({{"sid", joined["im"]["sid"]}}));
    wait(0.1);
    received.clear();
    return joined;
  }
  Room& visit(std::string id) {
    room = std::move(id);
    enter();
    return *service.room(room);
  }
  void wait(double seconds) { loop.runUntil(loop.now() + seconds); }

  // Event ids with what each is about, since the last look.
  std::vector<std::pair<int, std::string>> pushes() {
    std::vector<std::pair<int, std::string>> all;
    for (const Value& push : received) {
      // News with "kanuids" is told by its status, other news by the one person it names.
      const std::string about = push.has("kanuids") ? push["status"].text() : push["kanuid"].text();
      all.emplace_back(push["eventid"].whole(), about);
    }
    received.clear();
    return all;
  }

  std::string room = "1001";
  std::string leftOut;  // a field that requests lack
  // Stands before the service, which is built with it: members are made in this order and
  // destroyed in reverse, so the loop outlives the service.
  Loop loop;
  GameService service;
  std::vector<Value> received;
  int socket = 0;
  int packets = 0;
};

}  // namespace kx::service
