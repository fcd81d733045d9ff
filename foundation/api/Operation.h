#pragma once
#include <cstdint>
#include <string_view>

namespace kx {

// What the user sees when a request fails. When no answer came at all, each kind but `None` says so; `Message` is
// silent about a question whose row has no words of its own.
enum class Toast : std::uint8_t {
  None,
  Lost,      // says only that no answer came
  Standard,  // the server's message, else "网络请求失败，请稍后重试"
  Message,   // the server's message, if there is one: "errmsg" before "em"
  EmFirst,   // the server's message, if there is one: "em" before "errmsg"
  Host,      // the message, if there is one, as a toast of the app

  // ---- Of single games
  Except602,  // the standard one, unless the code is 602 or missing
  Only407,    // the message, else "网络异常，请稍后重试", for the code 407 alone
  Shake,      // one text for all codes; 300 also closes the shake game on all pages
};

enum class Service : std::uint8_t { Game, Gift, Union };

// clang-format off
// One operation of a server, as a row:
//   constexpr Operation changeSeat{"/v2/wolf/mic/change", "roomid=$room flag from to", Toast::Message, NeedsEc0 | Once};
//   api.call(op::changeSeat, {{"flag", 14}, {"from", 1}, {"to", 3}}, m_life, [this](const ApiReply& reply) { ... });
//
// The fields, in their order:
//   key          what the caller gives; left out when he gives nothing
//   key|text     the same, with a default
//   key?a:b      a for a true value, else b
//   key=text     always this text; key=#5 this number
//   key=$name    what the package knows by that name. In a room: $room its id ($room0: "0" when there is none yet),
//                $self the own user's, $mode the game's, $uid the own id in the voice channel, $parent the room beside
//                which a small room lies, $show the room's id for people
// clang-format on
struct Operation {
  std::string_view path;
  std::string_view fields;
  Toast toast = Toast::None;
  unsigned rules = 0;
  std::string_view otherwise;  // shown when the server gives no message
  Service service = Service::Game;
  std::string_view undoes = {};  // the path of the row that this one takes back; see `undoing`
};

enum OperationRule : unsigned {
  NeedsEc0 = 1,       // an answer with any other "ec" is a refusal, though a silent one
  Traced = 2,         // failures leave a trace
  LampTraced = 4,     // failures leave a trace among those of lamps
  ToastsRefusal = 8,  // an answer with another "ec" is shown too
  Bare = 16,          // without the common parameters
  AsIs = 32,          // any further fields that the caller gives are sent too
  Unmarked = 64,      // without the mark of test pages
  PageWins = 128,     // the common parameters replace fields of the same name
  // What follows when no answer comes is told in ServiceClient.h.
  Once = 256,    // a second tap means the same wish: it is not sent again before the answer has come
  Needed = 512,  // for what a page lives on: asked again, silently, until an answer comes. With `Once`, for what the
                 // phone wishes by itself, so that nobody could tap again
  StaysTrue = 1024 | Needed,  // for what a page shows: also asked again when the answer to somebody's wish was lost
};

// Marks the second of two `Once` rows that undo each other. Ready, cancel, ready are then three requests, also while
// the first still waits for its answer:
//   constexpr Operation cancelReady = undoing(ready, {"/game/cancel", "roomid=$room", Toast::Lost, Once});
constexpr Operation undoing(const Operation& first, Operation row) {
  row.undoes = first.path;
  return row;
}

}  // namespace kx
