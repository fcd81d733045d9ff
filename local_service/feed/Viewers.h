#pragma once
#include <random>
#include <string>
#include <string_view>

#include "local_service/feed/SmallTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

// Who watches a live stream, and what they and the streamer write there. "talk" of "data/live.json" holds the names,
// what newcomers say, what is said on any stream and what only where it is about a song, a game or a cat.
class Viewers {
 public:
  Viewers(const Value& talk, std::string_view about, std::string_view streamer, unsigned draw);

  // The next line, and the "pause" after it in seconds. Newcomers greet once, also when the person comes again; all
  // streams share the `greetings`, so that two in a row don't begin alike.
  Value next(SmallTalk& greetings);

 private:
  const std::string m_streamer;
  std::minstd_rand m_chance;
  SmallTalk m_names, m_chat, m_ownWords;
  int m_lines = 0, m_viewersLines = 0;
};

}  // namespace kx::service
