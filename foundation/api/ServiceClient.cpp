#include "foundation/api/ServiceClient.h"

#include <algorithm>
#include <any>
#include <array>
#include <cassert>
#include <cstdio>
#include <map>
#include <utility>
#include <vector>

#include "foundation/api/Operation.h"
#include "foundation/logs/watchErrors.h"
#include "foundation/page/leadOn.h"
#include "foundation/text/Tables.h"
#include "foundation/toast/KZToast.h"
#include "foundation/widgets/TryAgainView.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HttpStore.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double AskAgainAfter = 5;

// Two rows that undo each other count as one.
std::string_view pairOf(const Operation& operation) {
  return operation.undoes.empty() ? operation.path : operation.undoes;
}

const Value& first(const Value& a, const Value& b) { return a ? a : b; }

// Says what to mend before an assertion ends the program.
[[maybe_unused]] bool nameUnknown(const Operation& operation, const Value& known, const Value& given) {
  for (const auto& [key, value] : given.entries()) {
    const std::string fault = std::string(operation.path) + ": its row lacks \"" + std::string(key) + "\"\n";
    if (!known.has(key)) std::fputs(fault.c_str(), stderr);
  }
  return false;
}

bool isTold(const Operation& operation, const ApiReply& reply) {
  if (reply.ok || operation.toast == Toast::None) return false;
  return reply.isLost() || reply.error || (operation.rules & ToastsRefusal);
}

}  // namespace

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
  std::vector<Asker> askers;  // none once it is answered
  std::string path;           // some come from the service itself, and their text doesn't last
  const ServiceClient& client;
  LifeSign page;
  const Host& host;
  std::shared_ptr<HostHttpClient> http;
  std::shared_ptr<Wishes> wishes;
  Words words;
  std::string address;
  Value sent;                // its own fields and the common ones
  bool isLook = false;       // the page shows an earlier answer, and asks whether that is still true
  bool wasLost = false;      // and is asked again
  bool isOvertaken = false;  // by a later wish about the same thing
  enum : std::uint8_t { Made, UnderWay, Waits, Ended } phase = Made;  // it waits for its next try
  double sentAt = 0;

  bool asksLike(const Request& other) const {  // and hears as much of a lost answer
    return path == other.path && operation.rules == other.operation.rules && toJson(wish()) == toJson(other.wish());
  }
  Value wish() const {
    if (!(operation.rules & OnPhone)) return params;
    Record named = Value::map();
    for (const std::string& field : split(operation.fields, " ")) named.set(field, params[field]);
    return named;
  }
  bool isAskedBy(const Asker& other) const {
    return std::ranges::any_of(askers, [&](const Asker& asker) { return asker.isLike(other); });
  }
  bool isAwaited() const {
    return std::ranges::any_of(askers, [](const Asker& asker) { return asker.owner.on(); });
  }
  // Whoever made it believes that it was granted, until he hears otherwise. What is `Needed` only reads, unless it says
  // `Once`, too.
  bool isWish() const {
    return std::ranges::any_of(askers, [rules = operation.rules](const Asker& asker) {
      return asker.done && ((rules & Once) || (asker.keeps && !(rules & Needed)));
    });
  }
  // One word about a lost answer is enough.
  bool isToldByOtherTry(const ApiReply& reply) const {
    return reply.isLost() && (operation.rules & TwoTries ? !wasLost : wasLost);
  }
  // A wish about a user, a room, a post or a comment names it by one of these.
  bool isAbout(const Request& other) const {
    return pairOf(operation) == pairOf(other.operation) &&
           std::ranges::all_of(std::array{"remoteid", "roomid", "feedid", "commentid"},
                               [&](const char* thing) { return params[thing].text() == other.params[thing].text(); });
  }
};

// What the clients of all pages know of each other's wishes.
struct ServiceClient::Wishes {
  Latest latest;                                // of rows with `OnPhone`
  std::vector<std::weak_ptr<Request>> lasting;  // those that are sent again until their answer comes
  int underWay = 0;
  double madeAt = 0, lostAt = 0;  // the last ones
  std::vector<std::pair<LifeSign, const ServiceClient*>> clients;

  bool mayHaveChanged(double since) const { return std::max(madeAt, lostAt) > since; }
  static std::shared_ptr<Wishes> onPhone(const HostHttpClient* http) {
    if (!http) return std::make_shared<Wishes>();
    std::any& kept = http->store().underWay;
    if (!kept.has_value()) kept = std::make_shared<Wishes>();
    return std::any_cast<std::shared_ptr<Wishes>>(kept);
  }
};

struct ServiceClient::Pending {
  Latest latest;                                      // of rows with `Once`, `AskOnce` or `Needed`
  std::vector<RequestPtr> shown;                      // of rows with `StaysTrue`, and answered
  std::map<std::string, double, std::less<>> filled;  // paths of rows with `Fills`, and when they came first
  std::vector<RequestPtr> lost;                       // of those that have not
  Owned<TryAgainView> tryAgain;
  double toldUntil = 0;  // that no answer came

  // Those for which the page has asked again by itself, and got an answer.
  std::vector<RequestPtr> takeLost(std::string_view path) {
    std::vector<RequestPtr> taken;
    std::erase_if(lost, [&](const RequestPtr& request) {
      if (request->operation.path != path) return false;
      taken.push_back(request);
      return true;
    });
    if (lost.empty()) tryAgain.reset();
    return taken;
  }
};

ServiceClient::ServiceClient(PageHost& page, std::unique_ptr<HostHttpClient> http)
    : m_page(page),
      m_http(std::move(http)),
      m_wishes(Wishes::onPhone(m_http.get())),
      m_pending(std::make_unique<Pending>()) {
  std::erase_if(m_wishes->clients, [](const auto& client) { return !client.first.on(); });
  m_wishes->clients.emplace_back(m_life, this);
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
    rest.remove_prefix(std::min(rest.size(), word.size() + 1));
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
      params.set(key, given.flag() ? more.substr(0, colon) : more.substr(colon + 1));
    } else if (given) {
      params.set(key, given);
    } else if (more.starts_with('$')) {
      params.set(key, known(more.substr(1)));
    } else if (more.starts_with('#')) {
      params.set(key, Value(more.substr(1)).whole());
    } else {
      params.set(key, more);
    }
  }
  assert((operation.rules & AsIs) || taken == fields.size() || nameUnknown(operation, params, fields));
  if (operation.rules & AsIs) params.merge(fields);
  return params;
}

// ---- The road of a request

void ServiceClient::post(std::string_view path, const Value& params, const LifeSign& owner,
                         std::function<void(const HttpReply&)> done, unsigned rules) const {
  // Without a client there is still an answer: whoever waits for it must go on.
  if (!m_http) {
    m_page.post(owner, [done = std::move(done)] { done({false, {}, {}}); });
    return;
  }
  m_http->post(path, withCommon(params, rules), owner, std::move(done));
}

Value ServiceClient::withCommon(const Value& params, unsigned rules) const {
  Record all = rules & Bare ? Value::map() : baseParams();
  if (rules & Unmarked) all.remove("is_test_env");
  return rules & PageWins ? params.copy().merge(all) : all.merge(params);
}

ApiReply ServiceClient::read(const Operation& operation, const HttpReply& reply) {
  ApiReply out{reply.ok, 0, "", toTable(reply.data["data"]), reply.data, reply.error, reply.data["timesec"].num()};
  if (!reply.ok) {
    out.code = int(codeOf(out).whole());
    out.message = messageOf(out, operation.toast == Toast::EmFirst);
  } else if ((operation.rules & NeedsEc0) && reply.data["ec"].num() != 0) {
    out.ok = false;
    out.code = int(reply.data["ec"].whole());
    out.message = reply.data["em"].text();
  }
  return out;
}

ServiceClient::RequestPtr ServiceClient::prepare(const Operation& operation, const Value& fields,
                                                 std::vector<Asker> askers) const {
  const Value params = paramsOf(operation, fields);
  auto request = std::make_shared<Request>(Request{operation, params, std::move(askers), std::string(operation.path),
                                                   *this, m_life, m_page.host(), m_http, m_wishes, wording(),
                                                   addressOf(operation), withCommon(params, operation.rules)});
  request->operation.path = request->path;
  return request;
}

void ServiceClient::ask(const RequestPtr& request) const {
  if (joins(request)) return;
  overtake(request);
  send(request);
}

bool ServiceClient::joins(const RequestPtr& request) const {
  const Operation& operation = request->operation;
  if (!(operation.rules & (Once | AskOnce | Needed))) return false;
  Latest& all = operation.rules & OnPhone ? m_wishes->latest : m_pending->latest;
  std::weak_ptr<Request>& known = all[std::string(pairOf(operation))];
  const RequestPtr latest = known.lock();
  const bool isOfOther = latest && (operation.rules & Needed) && !latest->isAskedBy(request->askers.front());
  if (!latest || isOfOther || latest->isOvertaken || latest->askers.empty() || !latest->asksLike(*request)) {
    known = request;
    return false;
  }
  for (Asker& asker : request->askers) {
    const auto same = std::ranges::find_if(latest->askers, [&](const Asker& each) { return each.isLike(asker); });
    if (same == latest->askers.end())
      latest->askers.push_back(std::move(asker));
    else if (asker.done)
      same->done = std::move(asker.done);
  }
  // What has been wished since, the answer on its way may not know.
  if (latest->phase == Request::UnderWay && !latest->isWish() && m_wishes->mayHaveChanged(latest->sentAt)) {
    request->askers = std::exchange(latest->askers, {});
    known = request;
    return false;
  }
  if (latest->phase != Request::Waits) return true;
  latest->wasLost = false;  // whoever asks himself waits for the answer, and hears when it is lost
  std::erase(m_pending->lost, latest);
  send(latest);
  return true;
}

// What is sent until its answer comes must not take back what was wished, or asked, later.
void ServiceClient::overtake(const RequestPtr& request) const {
  std::erase_if(m_pending->shown, [&](const RequestPtr& known) {
    return known->path == request->path && known->isAskedBy(request->askers.front());
  });
  if (!request->isWish() && !(request->operation.rules & Once)) return;  // some wait for no answer
  std::erase_if(m_wishes->lasting, [&](const std::weak_ptr<Request>& each) {
    const RequestPtr earlier = each.lock();
    if (earlier) earlier->isOvertaken = earlier->isAbout(*request);
    return !earlier || earlier->isOvertaken;
  });
  if (request->operation.rules & Needed) m_wishes->lasting.push_back(request);
}

// The toast and the trace belong to the page: they come also when the caller has gone.
void ServiceClient::send(const RequestPtr& request) {
  const Host& host = request->host;
  const bool isWish = request->isWish();
  request->phase = Request::UnderWay;
  request->sentAt = host.now();
  if (isWish) ++request->wishes->underWay, request->wishes->madeAt = host.now();
  const auto answered = [request, isWish](const HttpReply& http) {
    request->phase = Request::Ended;
    if (isWish) --request->wishes->underWay;
    if (!request->page.on()) return answerLate(request, http);
    runFor(request->client.m_page, [&] { request->client.answer(request, http); });
  };
  // Without a client there is still an answer: whoever waits for it must go on.
  if (!request->http) return host.loop.post(host.life(), [answered] { answered({false, {}, {}}); });
  request->http->post(request->address, request->sent, host.life(), answered);
}

// The page has gone. Those who belong to the phone hear all the same, and a refusal is said on the page that people see
// now. That of a wish also where the page alone had waited.
void ServiceClient::answerLate(const RequestPtr& request, const HttpReply& http) {
  if (!request->isWish() && !request->isAwaited()) return;
  const ApiReply reply = read(request->operation, http);
  const bool shows = isTold(request->operation, reply) && !request->isToldByOtherTry(reply);
  end(request, reply);
  if (shows) request->host.navigator.toast(request->words(request->host, request->operation, reply));
}

void ServiceClient::answer(const RequestPtr& request, const HttpReply& http) const {
  const Operation& operation = request->operation;
  ApiReply reply = read(operation, http);
  reply.isLate = request->wasLost;
  if (request->isLook) return looked(request, reply);
  if (operation.rules & Fills) {
    auto& filled = m_pending->filled;
    if (reply.ok && request->isAwaited())
      filled.try_emplace(request->path, reply.isKept() ? request->sentAt : m_page.now());
    if (reply.isLost() && request->isAwaited()) {
      const auto first = filled.find(operation.path);
      if (first == filled.end()) return offerAgain(request);
      if (request->sentAt < first->second) return send(request);  // it fills another part, which is still empty
    }
  }

  const LifeSign self = m_life;
  const bool isRepeated = request->isToldByOtherTry(reply);
  const bool shows = !isRepeated && (request->isWish() || isOnTop(m_page)) && isShown(operation, reply);
  end(request, reply);
  if (!self.on()) return;
  if (shows) showFailure(operation, reply);
  if (!http.ok && !isRepeated && (operation.rules & (Traced | LampTraced))) trace(operation, request->params, reply);
  if (!reply.ok) return;
  for (const RequestPtr& lost : m_pending->takeLost(operation.path)) {
    if (!self.on()) return;
    if (lost->asksLike(*request)) {
      tell(*lost, reply);
    } else {
      send(lost);
    }
  }
}

void ServiceClient::end(const RequestPtr& request, const ApiReply& reply) {
  const unsigned rules = request->operation.rules;
  const bool isWish = request->isWish() && !(rules & (AskOnce | Needed));
  const bool hasTries = (rules & Needed) || ((rules & TwoTries) && !request->wasLost);
  if (reply.isLost() && hasTries && request->isAwaited()) return askAgain(request);
  if ((rules & StaysTrue) == StaysTrue && reply.ok && request->page.on()) return request->client.show(request, reply);
  tell(*request, reply);
  if (reply.isLost() && isWish) lookAnew(*request);
}

void ServiceClient::tell(Request& request, const ApiReply& reply) {
  const auto askers = reply.isKept() ? request.askers : std::exchange(request.askers, {});
  for (const Asker& asker : askers) {
    if (asker.done && asker.owner.on()) asker.done(reply);
  }
}

void ServiceClient::askAgain(const RequestPtr& request) {
  request->wasLost = true;
  request->phase = Request::Waits;
  request->host.loop.after(AskAgainAfter, request->host.life(), [request, sentAt = request->sentAt] {
    const bool isOver = request->phase != Request::Waits || request->sentAt != sentAt;  // he has asked meanwhile
    if (!isOver && !request->isOvertaken && request->isAwaited()) send(request);
  });
}

// ---- What a page shows stays true

// Those who asked get further answers, too.
void ServiceClient::show(const RequestPtr& request, const ApiReply& reply) const {
  if (!reply.isKept()) {
    const auto look = std::make_shared<Request>(*request);
    look->operation.path = look->path;
    look->isLook = look->wasLost = true;
    m_pending->shown.push_back(look);
    if (m_wishes->lostAt > request->sentAt) send(look);
  }
  tell(*request, reply);
}

// The service may have done what was wished, although no answer came.
void ServiceClient::lookAnew(const Request& lost) {
  lost.wishes->lostAt = lost.host.now();
  for (const auto& [life, client] : lost.wishes->clients) {
    if (!life.on()) continue;
    std::erase_if(client->m_pending->shown, [](const RequestPtr& known) { return !known->isAwaited(); });
    for (const RequestPtr& known : client->m_pending->shown) {
      if (known->phase != Request::UnderWay) send(known);
    }
    client->wishWasLost(lost.params);
  }
}

// An answer that may not know of a later wish says nothing.
void ServiceClient::looked(const RequestPtr& request, const ApiReply& reply) const {
  std::vector<RequestPtr>& shown = m_pending->shown;
  if (std::ranges::find(shown, request) == shown.end()) return;
  if (reply.isLost() || m_wishes->underWay > 0) return askAgain(request);
  if (m_wishes->mayHaveChanged(request->sentAt)) return send(request);
  if (!reply.ok) return;
  std::erase(shown, request);
  show(request, reply);
}

// Without a connection many requests fail at once: one word about it is enough.
bool ServiceClient::isShown(const Operation& operation, const ApiReply& reply) const {
  if (!isTold(operation, reply)) return false;
  if (!reply.isLost()) return true;
  const double now = m_page.now();
  if (now < m_pending->toldUntil) return false;
  m_pending->toldUntil = now + toastSeconds();
  return true;
}

void ServiceClient::offerAgain(const RequestPtr& request) const {
  assert(!m_page.window().isCard() && "it would hide the page below, and lie under the card's sheet");
  request->phase = Request::Waits;
  m_pending->lost.push_back(request);
  m_page.hideLoading();
  if (m_pending->tryAgain) return;
  m_pending->tryAgain = m_page.window().add<TryAgainView>(m_page).onAgain([this] {
    m_pending->tryAgain.reset();
    for (const RequestPtr& lost : std::exchange(m_pending->lost, {})) send(lost);
  });
}

void ServiceClient::call(const Operation& operation, const Value& fields, const LifeSign& owner, Done done) const {
  ask(prepare(operation, fields, {{owner, std::move(done)}}));
}

void ServiceClient::call(const Operation& operation, Fields fields, const LifeSign& owner, Done done) const {
  ask(prepare(operation, Value::map(fields), {{owner, std::move(done)}}));
}

void ServiceClient::call(const Operation& operation, const Value& fields, const LifeSign& keeper, Done keeps,
                         const LifeSign& view, Done shows) const {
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
  if (joins(change)) return;
  // Each wish hears of its own check, also where another one asks the same.
  const auto own = std::make_shared<Lifetime>();
  const auto checked = [own, change](const ApiReply& reply) {
    if (reply.ok) return send(change);
    tell(*change, reply);
  };
  ask(prepare(wish.check, wish.asked, {{*own, checked, true}}));
}

// What is sent until its answer comes doesn't end with the page.
void ServiceClient::call(const Operation& operation, Fields fields) const {
  const LifeSign owner = operation.rules & Needed ? LifeSign(m_page.host().life()) : LifeSign(m_life);
  call(operation, Value::map(fields), owner, nullptr);
}

// ---- Failures

std::string ServiceClient::standardWords(const ApiReply& reply) {
  const std::string message = messageOf(reply);
  return codeOf(reply) && !message.empty() ? message : std::string(NetworkFailed);
}

std::string ServiceClient::wordsOf(const Host&, const Operation& operation, const ApiReply& reply) {
  switch (operation.toast) {
    case Toast::None: return "";
    case Toast::Lost:
      if (!reply.isLost()) return "";
      [[fallthrough]];
    case Toast::Host:
    case Toast::Message:
    case Toast::EmFirst: break;
    default: return standardWords(reply);
  }
  if (!reply.message.empty()) return reply.message;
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
