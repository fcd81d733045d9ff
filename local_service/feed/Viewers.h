#pragma once
#include <map>
#include <random>
#include <string>
#include <string_view>

#include "local_service/core/SmallTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

// Who watches live streams, and what is written there: "talk" of "data/live.json" holds the names, what newcomers say,
// what is said on any stream and what only where it is about a song, a game or a cat, and what whoever is asked
// answers. All streams share it, so that nobody watches two of them, and the next one has something else to say.
class StreamTalk {
 public:
  StreamTalk(const Value& talk, unsigned draw);

  enum Speaker : bool { Viewer, Streamer };
  std::string next(Speaker who, std::string_view about);
  std::string answerTo(std::string_view question) const;  // empty: it is none
  SmallTalk names, greetings, farewells;                  // these are the streamer's

 private:
  struct Words {
    int count;
    SmallTalk texts;
  };
  Words& wordsOf(Speaker who, std::string_view about);

  const Value m_talk;
  std::minstd_rand m_chance;
  std::map<std::string, Words> m_words;  // by who says them, and about what
};

// Those who write in one live stream, and its streamer.
class Viewers {
 public:
  Viewers(StreamTalk& talk, std::string_view about, std::string_view streamer, unsigned draw);

  // The next line, and the "pause" after it in seconds. Newcomers greet once, also when the person comes again.
  Value next();
  bool areAsked() const { return !m_talk.answerTo(m_last["text"].text()).empty(); }  // or the streamer is
  Value farewell();                                                                  // the last one

 private:
  std::string wordsOf(bool isStreamer);

  StreamTalk& m_talk;
  const std::string m_about, m_streamer;
  std::minstd_rand m_chance;
  SmallTalk m_names;
  int m_lines = 0, m_viewersLines = 0;  // since the streamer spoke, and in all
  Record m_last;                        // line
};

}  // namespace kx::service
