/*
 * Turns rows of operations into requests, sends them, and brings the answers to those who asked.
 * `prepare` gathers what a request needs, `ask` lets it join a like one or sends it, and
 * `answered` reads the reply, has the askers told and decides whether to ask again. Callbacks and
 * timers share the `Request`, which can therefore outlast its page; the functions that handle it
 * then are static and look at `page` before they use `client`. Wishes under way and the times of
 * the latest ones stand in the `Line`, by which a repeated question finds out that its answer may
 * be outdated.
 */
#include "foundation/api/ServiceClient.h"

#include <algorithm>
#include <any>
#include <cassert>
#include <cmath>
#include <cstdio>
#include <random>
#include <utility>
#include <vector>

#include "foundation/api/Operation.h"
#include "foundation/logs/watchErrors.h"
#include "foundation/page/leadOn.h"
#include "foundation/text/Tables.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HttpStore.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

// Two rows that undo each other count as one.
std::string_view pairOf(const Operation& operation) {
  // For a row made by `undoing(ready, ...)` this is the path of `ready`, as it is for `ready`
  // itself.
  return operation.undoes.empty() ? operation.path : operation.undoes;
}

// Returns one of its arguments by reference, so the result must be copied or used before
// temporaries given to it end.
const Value& first(const Value& a, const Value& b) { return a ? a : b; }

// Says what to mend before an assertion ends the program.
[[maybe_unused]] bool nameUnknown(const Operation& operation, const Value& known, const Value& given) {
  for (const auto& [key, value] : given.entries()) {
    const std::string fault = std::string(operation.path) + ": its row lacks \"" + std::string(key) + "\"\n";
    if (!known.has(key)) std::fputs(fault.c_str(), stderr);
  }
  // False, so that the assertion in `paramsOf`, where this is the last operand, fails after the
  // names have been printed.
  return false;
}

bool isTold(const Operation& operation, const ApiReply& reply) {
  if (reply.ok || operation.toast == Toast::None) return false;
  // A row with both rules is something the phone wishes, not a question.
  const bool isQuestion = (operation.rules & (Needed | Once)) == Needed;
  if (reply.isLost() && isQuestion && operation.toast == Toast::Message) return !operation.otherwise.empty();
  // A refusal found by `NeedsEc0` comes with an answer, so without an `error` beside it only
  // `ToastsRefusal` brings it to the user.
  return reply.isLost() || reply.error || (operation.rules & ToastsRefusal);
}

}  // namespace

// Somebody who waits for the answer. `keeps` marks the handler that stores the result of a change;
// it also keeps apart two handlers that have the same owner.
struct ServiceClient::Asker {
  LifeSign owner;
  Done done;
  bool keeps = false;
  bool isLike(const Asker& other) const { return owner == other.owner && keeps == other.keeps; }
};

// It takes along what its page would say of it, as that may go before the answer comes.
struct ServiceClient::Request {
  Operation operation;
  Value params;
  std::vector<Asker> askers;
  std::string path;  // some come from the service itself, and their text doesn't last
  // Valid only while `page` is on; everything else that is needed later is held or copied here.
  const ServiceClient& client;
  LifeSign page;
  const Host& host;
  std::shared_ptr<HostHttpClient> http;
  std::shared_ptr<Line> line;
  Words words;
  std::string address;
  Value sent;  // its own fields and the common ones

  enum : std::uint8_t { UnderWay, Waits, Ended } phase = UnderWay;  // it waits for its next try
  bool isOvertaken = false;                                         // its owner has asked or wished anew
  bool isRepeated = false;                                          // by itself, so nothing is said of it
  bool isShown = false;                                             // the page has an earlier answer
  int losses = 0, lonelyLosses = 0;                                 // in a row; the latter while others were answered
  // All by `host.now()`. `due` also tells the valid timer from older ones; see `sendLater`.
  double sentAt = 0, othersSince = 0, due = 0;

  // True only if all the given bits are set. So `is(StaysTrue)` isn't met by `Needed` alone,
  // whereas a plain `rules & StaysTrue` would be.
  bool is(unsigned rules) const { return (operation.rules & rules) == rules; }
  // Compares the row's fields, not `sent`: common parameters that have changed meanwhile don't
  // make it another request.
  bool asksLike(const Request& other) const {
    return path == other.path && operation.rules == other.operation.rules && toJson(params) == toJson(other.params);
  }
  bool isAwaited() const {
    return std::ranges::any_of(askers, [](const Asker& asker) { return asker.owner.on(); });
  }
  // Somebody's, who believes that it was granted until he hears otherwise.
  bool isWish() const {
    // What the phone wishes by itself has `Needed` and is no wish here: it is repeated instead of
    // being given up as lost.
    return !is(Needed) && (is(Once) || std::ranges::any_of(askers, [](const Asker& asker) { return asker.keeps; }));
  }
  // Of two wishes about one user the later one counts. A question gives way only to the same one of its owner.
  bool isOvertakenBy(const Request& later) const {
    // Other fields don't matter: a change to seat 5 overtakes one to seat 3.
    if (is(Once))
      return pairOf(operation) == pairOf(later.operation) &&
             params["remoteid"].text() == later.params["remoteid"].text();
    return asksLike(later) && askers.front().isLike(later.askers.front());
  }
};

// What the clients of all pages know of each other's requests.
struct ServiceClient::Line {
  // Weak, because each request holds the line: strong pointers would keep both alive for good.
  std::vector<std::weak_ptr<Request>> requests;  // of rows with `Once` or `Needed`
  std::vector<std::pair<LifeSign, const ServiceClient*>> clients;
  // Raised in `send` and lowered in `answered`, so `isWish` must give the same result at both
  // times.
  int wishes = 0;  // on their way
  double wishedAt = 0, wishLostAt = 0, answeredAt = 0;
  std::minstd_rand chance;

  static std::shared_ptr<Line> of(const Host& host, const HostHttpClient* http) {
    const auto make = [&host] {
      auto line = std::make_shared<Line>();
      // Microseconds, cut to below 1e9 so that they fit into 32 bits; a double beyond that range
      // must not be converted.
      line->chance.seed(std::uint32_t(std::fmod(host.unixTime() * 1e6, 1e9)));
      return line;
    };
    // Without a client there is no store to share, so this page gets a line of its own.
    if (!http) return make();
    std::any& kept = http->store().underWay;
    if (!kept.has_value()) kept = make();
    return std::any_cast<std::shared_ptr<Line>>(kept);
  }

  // Enters a request and drops those that have gone or are overtaken by it. The flag stays on the
  // dropped request, where its timer and `answered` still look at it.
  void add(const RequestPtr& request) {
    std::erase_if(requests, [&](const std::weak_ptr<Request>& each) {
      const RequestPtr earlier = each.lock();
      if (earlier) earlier->isOvertaken = earlier->isOvertakenBy(*request);
      return !earlier || earlier->isOvertaken;
    });
    requests.push_back(request);
  }
  // The same wish, whose answer hasn't come.
  RequestPtr findSame(const Request& wish) const {
    for (auto each = requests.rbegin(); each != requests.rend(); ++each) {
      const RequestPtr latest = each->lock();
      if (!latest || !latest->is(Once) || pairOf(latest->operation) != pairOf(wish.operation)) continue;
      // The newest request of the pair decides alone. After ready and cancel, another ready meets
      // the cancel and is sent, instead of joining the first ready.
      return latest->phase == Request::UnderWay && latest->asksLike(wish) ? latest : nullptr;
    }
    return nullptr;
  }
  // Whether an answer to something sent at `since` may lack the effect of a wish.
  bool mayHaveChanged(double since) const { return wishes > 0 || std::max(wishedAt, wishLostAt) > since; }

  double pause(int losses) {
    constexpr double First = 5, Longest = 60;
    // Doubles from 5 seconds: 5, 10, 20, 40, then 60 at most. The random factor makes the first
    // pause 2.5 to 5 seconds long. `losses` counts from 1.
    return std::min(First * std::exp2(losses - 1), Longest) * std::uniform_real_distribution(0.5, 1.)(chance);
  }
  // An answer has come through, so the others are asked for, too. But what was lost twice while others were answered
  // isn't asked faster because the rest works: its own service is out of order.
  void wakeOthers(double now) {
    constexpr double Soon = 2;
    answeredAt = now;
    for (const std::weak_ptr<Request>& each : requests) {
      const RequestPtr request = each.lock();
      if (!request || request->phase != Request::Waits || request->lonelyLosses >= 2) continue;
      // What is due within 2 seconds anyway keeps its time. For the rest the new `due` disarms the
      // timer that is already running.
      if (request->due > now + Soon) sendLater(request, std::uniform_real_distribution(0., Soon)(chance));
    }
  }
};

ServiceClient::ServiceClient(PageHost& page, std::unique_ptr<HostHttpClient> http)
    : m_page(page), m_http(std::move(http)), m_line(Line::of(page.host(), m_http.get())) {
  // The destructor leaves its entry behind with a `LifeSign` that is off; the next client to be
  // made sweeps it out.
  std::erase_if(m_line->clients, [](const auto& client) { return !client.first.on(); });
  m_line->clients.emplace_back(m_life, this);
}
ServiceClient::~ServiceClient() = default;

Value ServiceClient::codeOf(const ApiReply& reply) { return first(reply.error["errcode"], reply.error["ec"]); }

std::string ServiceClient::messageOf(const ApiReply& reply, bool emFirst) {
  const Value errmsg = reply.error["errmsg"], em = reply.error["em"];
  return (emFirst ? first(em, errmsg) : first(errmsg, em)).text();
}

// The row decides which fields there are, and their order; see Operation.h for its words.
Value ServiceClient::paramsOf(const Operation& operation, const Value& fields) const {
  Record params = Value::map();
  std::string_view rest = operation.fields;
  int taken = 0;
  while (!rest.empty()) {
    const std::string_view word = rest.substr(0, rest.find(' '));
    // The blank goes with the word. The last word has none after it, which `min` allows for: "to"
    // takes away 2 characters, not 3.
    rest.remove_prefix(std::min(rest.size(), word.size() + 1));
    // Only the first mark splits the word, so the text behind it may contain others.
    const std::size_t mark = word.find_first_of("=|?");
    const std::string_view key = word.substr(0, mark), more = mark == word.npos ? "" : word.substr(mark + 1);
    const Value given = fields[key];
    taken += fields.has(key);
    if (mark == word.npos) {
      params.set(key, given);
    } else if (word[mark] == '|') {
      params.set(key, given ? given : Value(more));
    } else if (word[mark] == '?') {
      const std::size_t colon = more.find(':');
      // With "sex?1:2" a true value sends "1" and a false one "2", both as text.
      params.set(key, given.flag() ? more.substr(0, colon) : more.substr(colon + 1));
    } else if (given) {
      // A value from the caller that counts as true comes before whatever the row has after "=".
      params.set(key, given);
    } else if (more.starts_with('$')) {
      params.set(key, known(more.substr(1)));
    } else if (more.starts_with('#')) {
      params.set(key, Value(more.substr(1)).whole());
    } else {
      params.set(key, more);
    }
  }
  // `taken` counts the row's keys that the caller gave. If he gives three fields and the row knows
  // two of them, 2 is not 3, and a build with assertions stops here.
  assert((operation.rules & AsIs) || taken == fields.size() || nameUnknown(operation, params, fields));
  if (operation.rules & AsIs) params.merge(fields);
  return params;
}

// ---- The road of a request

void ServiceClient::post(std::string_view path, const Value& params, const LifeSign& owner,
                         std::function<void(const HttpReply&)> done, unsigned rules) const {
  // Without a client there is still an answer: whoever waits for it must go on.
  if (!m_http) {
    // Handed to the page instead of being called on the spot, so that `done` comes after this
    // call, as a real answer would.
    m_page.post(owner, [done = std::move(done)] { done({false, {}, {}}); });
    return;
  }
  m_http->post(path, withCommon(params, rules), owner, std::move(done));
}

Value ServiceClient::withCommon(const Value& params, unsigned rules) const {
  Record all = rules & Bare ? Value::map() : baseParams();
  if (rules & Unmarked) all.remove("is_test_env");
  // The map given to `merge` wins. If both sides have "uid", the operation's own value is sent, or
  // with `PageWins` the common one. The copy leaves the caller's map as it was.
  return rules & PageWins ? params.copy().merge(all) : all.merge(params);
}

ApiReply ServiceClient::read(const Operation& operation, const HttpReply& reply) {
  ApiReply out{reply.ok, 0, "", toTable(reply.data["data"]), reply.data, reply.error, reply.data["timesec"].num()};
  if (!reply.ok) {
    // `codeOf` and `messageOf` read `out.error`, so `out` must have been filled before.
    out.code = int(codeOf(out).whole());
    out.message = messageOf(out, operation.toast == Toast::EmFirst);
  } else if ((operation.rules & NeedsEc0) && reply.data["ec"].num() != 0) {
    // `reply` stays, so `isLost` is false: the server has answered, and has said no.
    out.ok = false;
    out.code = int(reply.data["ec"].whole());
    out.message = reply.data["em"].text();
  }
  return out;
}

ServiceClient::RequestPtr ServiceClient::prepare(const Operation& operation, const Value& fields,
                                                 std::vector<Asker> askers) const {
  const Value params = paramsOf(operation, fields);
  // Fields, address and wording are settled here, while the client lives. A repeated request
  // therefore sends the same `sent` again, even after the page has gone.
  auto request = std::make_shared<Request>(Request{operation, params, std::move(askers), std::string(operation.path),
                                                   *this, m_life, m_page.host(), m_http, m_line, wording(),
                                                   addressOf(operation), withCommon(params, operation.rules)});
  // Only now, as the string has reached its final place: moving a short string moves its
  // characters too, and a view taken earlier would dangle.
  request->operation.path = request->path;
  return request;
}

void ServiceClient::ask(const RequestPtr& request) const {
  if (!joins(request)) send(request);
}

// True when another request has taken over these askers, and this one must not be sent. Otherwise
// it has been entered in the line, if its row has `Once` or `Needed`.
bool ServiceClient::joins(const RequestPtr& request) const {
  if (!(request->operation.rules & (Once | Needed))) return false;
  const RequestPtr same = request->is(Once) ? m_line->findSame(*request) : nullptr;
  if (!same) {
    m_line->add(request);
    // Questions that nobody waits for any more would otherwise be kept until the next lost wish.
    std::erase_if(m_shown, [](const RequestPtr& known) { return known->isOvertaken || !known->isAwaited(); });
    return false;
  }
  for (Asker& asker : request->askers) {
    // An owner who taps twice remains one asker, with the handler of the second tap. A call
    // without a handler leaves the earlier one in place.
    const auto known = std::ranges::find_if(same->askers, [&](const Asker& each) { return each.isLike(asker); });
    if (known == same->askers.end())
      same->askers.push_back(std::move(asker));
    else if (asker.done)
      known->done = std::move(asker.done);
  }
  return true;
}

void ServiceClient::send(const RequestPtr& request) {
  const Host& host = request->host;
  request->phase = Request::UnderWay;
  request->sentAt = host.now();
  // A new row of losses begins, so answers to others count from this moment.
  if (request->losses == 0) request->othersSince = host.now(), request->lonelyLosses = 0;
  if (request->isWish()) ++request->line->wishes, request->line->wishedAt = host.now();
  const auto came = [request](const HttpReply& http) {
    // With the page gone, `client` must not be touched, not even to run something for its page.
    if (!request->page.on()) return answered(request, http);
    runFor(request->client.m_page, [&] { answered(request, http); });
  };
  // Without a client there is still an answer: whoever waits for it must go on.
  if (!request->http) return host.loop.post(host.life(), [came] { came({false, {}, {}}); });
  // The host's life, not the page's, is the owner: a wish whose page has closed must still be
  // answered, or `wishes` would stay raised.
  request->http->post(request->address, request->sent, host.life(), came);
}

void ServiceClient::answered(const RequestPtr& request, const HttpReply& http) {
  ApiReply reply = read(request->operation, http);
  reply.isLate = request->isRepeated;
  // The server's own answer is still to come, so the request remains under way and no count
  // changes.
  if (reply.isKept()) {
    if (!request->isRepeated) tell(*request, reply);
    return;
  }
  Line& line = *request->line;
  const bool isLost = reply.isLost(), isWish = request->isWish();
  if (isWish) --line.wishes;
  // Also a refusal shows that the line works.
  if (!isLost) line.wakeOthers(request->host.now());
  const bool isQuestionAgain = request->isRepeated && !request->is(Once);
  if (isQuestionAgain && request->isOvertaken) return;  // whoever has asked anew hears that answer
  // Sent at 100, with a wish sent at 101 and answered at 102: an answer at 103 may be older than
  // the wish, so it is dropped and the question asked again at once. While a wish is still under
  // way, it waits 2.5 to 5 seconds.
  if (!isLost && isQuestionAgain && line.mayHaveChanged(request->sentAt))
    return sendLater(request, line.wishes > 0 ? line.pause(1) : 0);

  // Must come before the handlers run: one that makes the same call again would otherwise join
  // this request, whose answer has already been given out.
  request->phase = Request::Ended;
  // A failure stays silent when the page already has an answer, or when a repeated try is merely
  // lost again.
  const bool isNews = reply.ok || !(request->isShown || (isLost && request->isRepeated));
  if (isNews) end(request, reply);
  if (isLost && isWish) lookAnew(*request);
  // Looked at after `end`, since a handler may have asked anew or ended the last owner.
  if (request->is(Needed) && !request->isOvertaken && request->isAwaited()) goOn(request, reply);
}

// The page hears, and says what failed. Of a wish people hear wherever they are, unless its caller needs no answer.
void ServiceClient::end(const RequestPtr& request, const ApiReply& reply) {
  const Operation& operation = request->operation;
  const bool isWish = request->isWish(), isOpen = request->page.on();
  const ServiceClient& client = request->client;
  const auto hears = [isWish](const Asker& asker) { return isWish ? bool(asker.done) : asker.owner.on(); };
  // Decided before the handlers run, as they may change which page is on top. A question's failure
  // is shown only by the page on top; for a closed page `isTold` must do, as `isShown` needs the
  // client.
  const bool shows = isOpen ? (isWish || isOnTop(client.m_page)) && client.isShown(operation, reply)
                            : std::ranges::any_of(request->askers, hears) && isTold(operation, reply);
  tell(*request, reply);
  if (!isOpen && shows) request->host.navigator.toast(request->words(request->host, operation, reply));
  // A handler may have closed the page, and then `client` is gone.
  if (!isOpen || !request->page.on()) return;
  if (shows) client.showFailure(operation, reply);
  const bool hasFailed = reply.isLost() || reply.error;  // an answer with a code of its own has not
  if (hasFailed && (operation.rules & (Traced | LampTraced))) client.trace(operation, request->params, reply);
}

void ServiceClient::tell(const Request& request, const ApiReply& reply) {
  // Works on a copy: during an answer from the cache the request is still under way, and a handler
  // that calls again may add to `askers`. `owner` is checked at each step because an earlier
  // handler may have ended it.
  for (const Asker& asker : std::vector(request.askers)) {
    if (asker.done && asker.owner.on()) asker.done(reply);
  }
}

// ---- What is asked again

void ServiceClient::goOn(const RequestPtr& request, const ApiReply& reply) {
  Line& line = *request->line;
  if (reply.isLost()) {
    // Sent at 0, another request answered at 3, this one lost at 10: 3 is later than 0, so it was
    // lost alone. If nothing else was answered either, the line is to blame and the count starts
    // over.
    request->lonelyLosses = line.answeredAt > request->othersSince ? request->lonelyLosses + 1 : 0;
    request->othersSince = request->host.now();
    request->isRepeated = true;
    return sendLater(request, line.pause(++request->losses));
  }
  request->losses = 0;
  // Once set it stays, so a later refusal doesn't end the watch over what the page shows.
  request->isShown |= reply.ok && request->is(StaysTrue);
  if (!request->isShown || !request->page.on()) return;
  request->isRepeated = true;
  // A wish was lost while this question was under way, when it wasn't yet in `m_shown` for
  // `lookAnew` to find.
  if (line.wishLostAt > request->sentAt) return sendLater(request, 0);
  request->client.m_shown.push_back(request);
}

void ServiceClient::sendLater(const RequestPtr& request, double seconds) {
  const Host& host = request->host;
  request->phase = Request::Waits;
  request->due = host.now() + seconds;
  // If `wakeOthers` moves a request from 40 to 12, the timer for 40 finds another `due` or phase
  // and does nothing. The timer hangs on the host, so that what the phone wishes goes on without
  // the page.
  host.loop.after(seconds, host.life(), [request, due = request->due] {
    const bool isDue = request->phase == Request::Waits && request->due == due;
    if (isDue && !request->isOvertaken && request->isAwaited()) send(request);
  });
}

// The service may have done what was wished, although no answer came.
void ServiceClient::lookAnew(const Request& lost) {
  // Set first, for the questions that are under way now: `answered` and `goOn` compare it with
  // their `sentAt`.
  lost.line->wishLostAt = lost.host.now();
  for (const auto& [life, client] : lost.line->clients) {
    if (!life.on()) continue;
    // The list is emptied here; `goOn` enters each question again when its new answer has come.
    for (const RequestPtr& known : std::exchange(client->m_shown, {})) sendLater(known, 0);
    client->wishWasLost(lost.params);
  }
}

// Without a connection many requests fail at once: one word about it is enough.
bool ServiceClient::isShown(const Operation& operation, const ApiReply& reply) const {
  // Not a mere query: a true result for a lost request starts the silent time. With 2 seconds, a
  // loss at 10 is shown, one at 11 is not, and one at 12 is again.
  if (!isTold(operation, reply)) return false;
  if (!reply.isLost()) return true;
  const double now = m_page.now();
  if (now < m_toldUntil) return false;
  m_toldUntil = now + toastSeconds();
  return true;
}

void ServiceClient::call(const Operation& operation, const Value& fields, const LifeSign& owner, Done done) const {
  ask(prepare(operation, fields, {{owner, std::move(done)}}));
}

void ServiceClient::call(const Operation& operation, Fields fields, const LifeSign& owner, Done done) const {
  ask(prepare(operation, Value::map(fields), {{owner, std::move(done)}}));
}

void ServiceClient::call(const Operation& operation, const Value& fields, const LifeSign& keeper, Done keeps,
                         const LifeSign& view, Done shows) const {
  // The keeper stands first because `tell` goes through the askers in order. Its `true` makes the
  // request a wish, also without `Once`, unless the row has `Needed`.
  ask(prepare(operation, fields, {{keeper, std::move(keeps), true}, {view, std::move(shows)}}));
}

void ServiceClient::call(const Operation& operation, Fields fields, const LifeSign& keeper, Done keeps,
                         const LifeSign& view, Done shows) const {
  call(operation, Value::map(fields), keeper, std::move(keeps), view, std::move(shows));
}

void ServiceClient::callChecked(const Checked& wish, const LifeSign& keeper, Done keeps, const LifeSign& view,
                                Done shows) const {
  const RequestPtr change =
      prepare(wish.change, wish.fields, {{keeper, std::move(keeps), true}, {view, std::move(shows)}});
  // Entered before the check is sent. As its phase is `UnderWay` from the start, a second tap on a
  // `Once` row joins it while the check is still running.
  if (joins(change)) return;
  // Each wish hears of its own check, also where another one asks the same.
  const auto own = std::make_shared<Lifetime>();
  // Holding `own` keeps the check's owner alive as long as this handler, whether or not the page
  // is.
  const auto checked = [own, change](const ApiReply& reply) {
    // Sent directly, as `joins` has already entered it; asking again would make it find itself.
    if (reply.ok) return send(change);
    // The next tap then starts afresh instead of joining a change that was never sent. The failure
    // is shown by the check's own row.
    change->phase = Request::Ended;
    tell(*change, reply);
  };
  ask(prepare(wish.check, wish.asked, {{*own, checked, true}}));
}

// What the phone wishes by itself doesn't end with the page.
void ServiceClient::call(const Operation& operation, Fields fields) const {
  // `goOn` repeats only while an owner lives, so a `Needed` row without a handler belongs to the
  // host.
  const LifeSign owner = operation.rules & Needed ? LifeSign(m_page.host().life()) : LifeSign(m_life);
  call(operation, Value::map(fields), owner, nullptr);
}

// ---- Failures

std::string ServiceClient::standardWords(const ApiReply& reply) {
  const std::string message = messageOf(reply);
  // A message without a code is not shown; the general text takes its place.
  return codeOf(reply) && !message.empty() ? message : std::string(NetworkFailed);
}

std::string ServiceClient::wordsOf(const Host&, const Operation& operation, const ApiReply& reply) {
  switch (operation.toast) {
    case Toast::None: return "";
    case Toast::Lost:
      // The server has answered, so this kind has nothing to say.
      if (!reply.isLost()) return "";
      [[fallthrough]];
    case Toast::Host:
    case Toast::Message:
    case Toast::EmFirst: break;
    default: return standardWords(reply);
  }
  if (!reply.message.empty()) return reply.message;
  // Without any words, a refusal gives an empty text, which `showFailure` leaves unshown; a lost
  // request still gets the general one.
  return std::string(operation.otherwise.empty() && reply.isLost() ? NetworkFailed : operation.otherwise);
}

void ServiceClient::say(Toast kind, std::string_view words) const {
  if (kind == Toast::Lost || kind == Toast::Host) return m_page.toast(words, m_page.host().system.isIos() ? 1.5 : 1);
  ToastLook look = toastLook();
  look.seconds = toastSeconds();
  KZToast(m_page, words, look);
}

void ServiceClient::showFailure(const Operation& operation, const ApiReply& reply) const {
  const std::string words = wording()(m_page.host(), operation, reply);
  if (!words.empty()) say(operation.toast, words);
}

void ServiceClient::handleServerError(const ApiReply& reply) const { say(Toast::Standard, standardWords(reply)); }

}  // namespace kx
