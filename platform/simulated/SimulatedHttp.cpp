/*
 * Plays the server for code that sends requests. `send` records the request, puts its listener
 * among the waiting, picks a rule by path and posts the answer to the loop. Every answer, from a
 * rule or by hand, ends in `finish`, which looks the request up by id, so one that was dropped or
 * already answered is passed over. `answerOn` must come before the first `send`, since the loop is
 * used without a check.
 */
#include "platform/simulated/SimulatedHttp.h"

#include <algorithm>
#include <fstream>
#include <utility>

#include "platform/time/Loop.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

std::string_view withoutSlash(std::string_view path) {
  // Without the limit, a path that is empty or all slashes would give `npos`, and `substr` would
  // throw.
  return path.substr(std::min(path.find_first_not_of('/'), path.size()));
}

std::string pathOf(std::string_view url) {
  if (const auto scheme = url.find("://"); scheme != url.npos)
    url = url.substr(std::min(url.find('/', scheme + 3), url.size()));
  // The search above starts behind "://", so the slash it finds ends the server's name; without
  // one the path is empty.
  return std::string(withoutSlash(url.substr(0, url.find_first_of("?#"))));
}

// Texts go out as they are, so that a rule can also answer with what is no JSON.
std::string bodyOf(const Value& reply) { return reply.isText() ? reply.text() : toJson(reply); }

// A server answers when it is asked, and knows nothing of what happens while its answer is on the way.
SimulatedHttp::Rule saying(const Value& reply) {
  // An absent reply stays absent: as text it would become an answer, though it stands for a server
  // that gives none.
  return [said = reply.isNone() ? reply : Value(bodyOf(reply))](const SimulatedHttp::Request&) { return said; };
}

}  // namespace

void SimulatedHttp::answerOn(Loop& loop) { m_loop = &loop; }

void SimulatedHttp::on(std::string_view path, Value reply) {
  on(path, Rule([reply = std::move(reply)](const Request&) { return reply; }));
}
void SimulatedHttp::on(std::string_view path, Rule rule) {
  m_rules.push_back({std::string(withoutSlash(path)), std::move(rule)});
}
void SimulatedHttp::fail(std::string_view path, int status) {
  m_rules.push_back({std::string(withoutSlash(path)), {}, status});
}
void SimulatedHttp::hold(std::string_view path) { m_rules.push_back({std::string(withoutSlash(path)), {}, 200, true}); }
void SimulatedHttp::otherwise(Rule rule) { m_otherwise = std::move(rule); }

bool SimulatedHttp::answer(std::string_view path, const Value& reply) {
  path = withoutSlash(path);
  const auto found =
      std::find_if(m_waiting.begin(), m_waiting.end(), [&](const Waiting& each) { return each.path == path; });
  if (found == m_waiting.end()) return false;
  // Only the id is kept, because `m_waiting` may change before the next turn. The body is made
  // now, so later changes to the reply don't reach it.
  m_loop->post(m_life, [this, id = found->id, body = bodyOf(reply)] { finish(id, {200, body}); });
  return true;
}

int SimulatedHttp::count(std::string_view path) const {
  return int(std::count_if(requests.begin(), requests.end(),
                           [path = withoutSlash(path)](const Request& each) { return each.path == path; }));
}

// The reference points into `requests`, so the next `send` may make it invalid.
const SimulatedHttp::Request& SimulatedHttp::last(std::string_view path) const {
  static const Request none;
  const auto found = std::find_if(requests.rbegin(), requests.rend(),
                                  [path = withoutSlash(path)](const Request& each) { return each.path == path; });
  return found == requests.rend() ? none : *found;
}

std::vector<std::string> SimulatedHttp::paths() const {
  std::vector<std::string> all;
  for (const Request& request : requests) all.push_back(request.path);
  return all;
}

void SimulatedHttp::send(HttpExchange exchange, Listener listener) {
  const std::string path = pathOf(exchange.url);
  requests.push_back({path, exchange.url, exchange.params, exchange.body, exchange.id});
  m_waiting.push_back({exchange.id, path, std::move(listener), exchange.saveTo});
  const auto rule =
      std::find_if(m_rules.rbegin(), m_rules.rend(), [&](const Answering& each) { return each.path == path; });
  if (rule != m_rules.rend() && rule->held) return;
  // A copy, so rules added after this request don't change its answer.
  Answering answering = rule != m_rules.rend() ? *rule : Answering{path, m_otherwise};
  m_loop->post(m_life, [this, answering, request = requests.back(), wait = delay]() mutable {
    if (wait <= 0) return answer(answering, request);
    // With a delay the rule runs now, a turn after sending, and its reply is frozen until the wait
    // is over. With a delay of 2 a change made after 1 second doesn't show in the answer.
    if (answering.rule) answering.rule = saying(answering.rule(request));
    m_loop->after(wait, m_life, [this, answering, request] { answer(answering, request); });
  });
}

void SimulatedHttp::answer(const Answering& by, const Request& request) {
  // Any other status goes out with an empty body, and no rule is asked.
  if (by.status != 200) return finish(request.id, {by.status, ""});
  static const std::string Fine = R"({"ec":0,"data":{}})";
  const Value reply = by.rule ? by.rule(request) : Value(Fine);
  // After an absent reply the request goes on waiting, so `answer` can still settle it by hand.
  if (!reply.isNone()) finish(request.id, {200, bodyOf(reply)});
}

// The request stays in `requests`, not answered. A rule already posted still runs, but `finish`
// finds nobody to tell.
void SimulatedHttp::drop(int id) {
  std::erase_if(m_waiting, [id](const Waiting& each) { return each.id == id; });
}

void SimulatedHttp::finish(int id, HttpAnswer answer) {
  const auto found =
      std::find_if(m_waiting.begin(), m_waiting.end(), [id](const Waiting& each) { return each.id == id; });
  if (found == m_waiting.end()) return;
  // Taken out before the listener is called, as the listener may send or drop requests and so
  // change `m_waiting`.
  const Waiting waiting = std::move(*found);
  m_waiting.erase(found);
  const auto request =
      std::find_if(requests.rbegin(), requests.rend(), [id](const Request& each) { return each.id == id; });
  if (request != requests.rend()) request->answered = true;
  if (!waiting.saveTo.empty() && answer.status == 200) {
    std::ofstream(waiting.saveTo, std::ios::binary) << answer.body;
    // The body comes in one piece, so there is a single report, with all bytes done.
    if (waiting.listener.progress)
      waiting.listener.progress(std::int64_t(answer.body.size()), std::int64_t(answer.body.size()));
  }
  if (waiting.listener.done) waiting.listener.done(std::move(answer));
}

}  // namespace kx
