#include "local_service/feed/Viewers.h"

#include "local_service/feed/Streams.h"

namespace kx::service {
namespace {

constexpr int Watching = 10, Greetings = 5;
constexpr int StreamerEvery = 4;  // lines
constexpr double ShortestPause = 1.5, LongestPause = 8;

Value someOf(const Value& names, unsigned draw) {
  SmallTalk all(names, draw);
  Record some = Value::list();
  for (int i = 0; i < Watching; ++i) some.add(all.next());
  return some;
}

}  // namespace

Viewers::Viewers(const Value& talk, std::string_view about, std::string_view streamer, unsigned draw)
    : m_streamer(streamer),
      m_chance(draw + 1),
      m_names(someOf(talk["names"], draw), draw),
      m_chat(joined(talk["any"]["viewers"], talk[about]["viewers"]), draw),
      m_ownWords(joined(talk["any"]["streamer"], talk[about]["streamer"]), draw) {}

Value Viewers::next(SmallTalk& greetings) {
  const double share = double(m_chance() % 100) / 100, pause = ShortestPause + share * (LongestPause - ShortestPause);
  if (++m_lines % StreamerEvery == 0)
    return Value::map({{"from", m_streamer}, {"isStreamer", 1}, {"text", m_ownWords.next()}, {"pause", pause}});
  // In the first round nobody speaks twice.
  const bool greets = m_viewersLines % 2 == 0 && m_viewersLines < 2 * Greetings;
  ++m_viewersLines;
  return Value::map({{"from", m_names.next()}, {"text", (greets ? greetings : m_chat).next()}, {"pause", pause}});
}

}  // namespace kx::service
