/*
 * Makes up the talk of a live stream line by line, as somebody asks for it. Each Viewers has ten
 * names and turn counters of its own, while the StreamTalk that they share hands out names,
 * greetings and texts. Therefore what one stream says depends on what the others have taken
 * before.
 */
#include "local_service/feed/Viewers.h"

namespace kx::service {
namespace {

constexpr int Watching = 10, Greetings = 5;
constexpr int StreamerEvery = 4;  // lines
constexpr double ShortestPause = 1.5, LongestPause = 8;

Value someOf(SmallTalk& names) {
  Record some = Value::list();
  for (int i = 0; i < Watching; ++i) some.add(names.next());
  return some;
}

}  // namespace

StreamTalk::StreamTalk(const Value& talk, unsigned draw)
    : names(talk["names"], draw),
      greetings(talk["greetings"], draw),
      farewells(talk["farewells"], draw),
      m_talk(talk),
      m_chance(draw + 1) {}

// References into a std::map outlive later insertions, so next() may hold two of them at once. A
// seed is drawn only for a new key, in the order in which these are first asked for.
StreamTalk::Words& StreamTalk::wordsOf(Speaker who, std::string_view about) {
  const std::string_view list = who == Viewer ? "viewers" : "streamer";
  const Value texts = m_talk[about][list];
  const auto make = [&] { return Words{texts.size(), SmallTalk(texts, unsigned(m_chance()))}; };
  const std::string key = std::string(about) + ' ' + std::string(list);
  const auto known = m_words.find(key);
  return known == m_words.end() ? m_words.emplace(key, make()).first->second : known->second;
}

// Each text is as likely as any other.
std::string StreamTalk::next(Speaker who, std::string_view about) {
  Words &any = wordsOf(who, "any"), &own = wordsOf(who, about);
  const unsigned all = unsigned(any.count + own.count);
  // With 30 texts for any stream and 10 of its own, a draw below 10 out of 40 takes an own one.
  return (all > 0 && m_chance() % all < unsigned(own.count) ? own : any).texts.next();
}

std::string StreamTalk::answerTo(std::string_view question) const { return m_talk["answers"][question].text(); }

Viewers::Viewers(StreamTalk& talk, std::string_view about, std::string_view streamer, unsigned draw)
    : m_talk(talk), m_about(about), m_streamer(streamer), m_chance(draw + 1), m_names(someOf(talk.names), draw) {}

Value Viewers::farewell() {
  return Value::map({{"from", m_streamer}, {"isStreamer", 1}, {"text", m_talk.farewells.next()}});
}

// Who is asked something answers at once.
Value Viewers::next() {
  const double share = double(m_chance() % 100) / 100, pause = ShortestPause + share * (LongestPause - ShortestPause);
  const std::string answer = m_talk.answerTo(m_last["text"].text());
  // A pending answer turns the speaker round without counting the line; otherwise the fourth line
  // since the streamer spoke is his.
  const bool isStreamers = answer.empty() ? ++m_lines == StreamerEvery : !m_last["isStreamer"];
  if (isStreamers) m_lines = 0;
  m_last = isStreamers ? Value::map({{"from", m_streamer}, {"isStreamer", 1}}) : Value::map({{"from", m_names.next()}});
  m_last.set("text", answer.empty() ? wordsOf(isStreamers) : answer).set("pause", pause);
  return m_last;
}

std::string Viewers::wordsOf(bool isStreamer) {
  if (isStreamer) return m_talk.next(StreamTalk::Streamer, m_about);
  // In the first round nobody speaks twice.
  const bool greets = m_viewersLines % 2 == 0 && m_viewersLines < 2 * Greetings;
  // Counts 0, 2, 4, 6 and 8 greet; answers don't pass here and so leave the count alone.
  ++m_viewersLines;
  return greets ? m_talk.greetings.next() : m_talk.next(StreamTalk::Viewer, m_about);
}

}  // namespace kx::service
