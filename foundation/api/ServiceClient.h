#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/api/Operation.h"
#include "foundation/toast/KZToast.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class Host;
class HostHttpClient;
class PageHost;
struct HttpReply;

// How a request ends: an answer, a refusal, or nothing when the line is gone.
struct ApiReply {
  bool ok = false;
  int code = 0;         // the server's code for a refusal
  std::string message;  // the server's message for a refusal; may be empty
  Value data;           // the answer's "data", with "goto" as "gotoStr"; an empty map when there is none
  Value reply, error;   // both maps as they came; either may be absent
  double timesec = 0;   // the server's time
  bool isLate = false;  // of a row with `Needed`, which was asked again: the user has gone on since
  bool isLost() const { return !ok && !reply; }  // no answer came: the server may or may not have done it
  bool lacksCoins() const { return code == 416 || code == 508; }
  bool isKept() const { return bool(reply["__isCache"]); }  // from the cache; the server's own answer follows
};

// A package's one way to the game's servers. Each request carries the common parameters; an operation's own fields win
// unless its row says otherwise. Packages derive from it and say what they know.
//
// Each request is answered once, and from the cache before if there is something. When no answer came, nobody knows
// whether the server has done it. Then:
// 1. The page hears so at once, as of any failure, with the word of the row.
// 2. A wish is never sent again: only its user knows whether he still means it. But it may have been granted, so all
//    pages ask silently how things stand: by their rows with `StaysTrue`, and in `wishWasLost`.
// 3. A question that a page lives on (`Needed`) is asked again, silently, as long as its owner lives. Its handler runs
//    once more, with an answer that `isLate`: it fills the page, but opens nothing.
// 4. Such a late answer may not know of a wish that was made while it was on its way. Then it is dropped, and the
//    question asked once more.
// 5. What the phone wishes by itself (`Once | Needed`) is sent until an answer comes, its owner has gone, or a later
//    wish of the same kind is made. So is what others see of him, such as an open microphone (`Needed`).
//
// Who asks again does so ever more seldom, and not in step with other phones. As soon as any answer comes through, the
// others follow.
class ServiceClient {
 public:
  using Done = std::function<void(const ApiReply& reply)>;
  using Fields = std::initializer_list<std::pair<std::string_view, Value>>;

  virtual ~ServiceClient();

  // A request whose row says `Once` is not sent again while it is under way, also not from another page: the same call
  // joins it and gets its answer. When one owner calls several times, only the `done` of the latest call runs, since
  // the card of the first may have been closed and opened again. Other fields make a new request, and so does a call
  // after the undoing one.
  void call(const Operation& operation, Fields fields, const LifeSign& owner, Done done) const;
  void call(const Operation& operation, const Value& fields, const LifeSign& owner, Done done) const;
  void call(const Operation& operation, Fields fields = {}) const;  // for a caller that needs no answer

  // For a change that is made on a card or sheet, whose result counts also when the card has been closed. `keeps` runs
  // first, as long as `keeper` lives: it stores the result and tells other views, so it carries copies of what it
  // needs. `shows` runs if `view` still lives, and changes only that view. Where other pages need the result,
  // `host.life()` is the keeper: it outlives this page.
  //
  // `view` may also be a `Lifetime` that newer news restart: an outdated answer then shows nothing.
  void call(const Operation& operation, Fields fields, const LifeSign& keeper, Done keeps, const LifeSign& view,
            Done shows) const;
  void call(const Operation& operation, const Value& fields, const LifeSign& keeper, Done keeps, const LifeSign& view,
            Done shows) const;

  // For a change that the server must allow first. When `check` is granted, `change` is sent at once, also when the
  // page has gone meanwhile. Both handlers hear only the end: why the check was refused, or the answer to the change.
  struct Checked {
    const Operation& check;
    Value asked;
    const Operation& change;
    Value fields;
  };
  void callChecked(const Checked& wish, const LifeSign& keeper, Done keeps, const LifeSign& view, Done shows) const;

  // For paths that no row names.
  void post(std::string_view path, const Value& params, const LifeSign& owner,
            std::function<void(const HttpReply&)> done, unsigned rules = 0) const;
  virtual Record baseParams() const = 0;

  // Shows a failure as the operation's row says.
  void showFailure(const Operation& operation, const ApiReply& reply) const;
  void handleServerError(const ApiReply& reply) const;

 protected:
  static constexpr std::string_view NetworkFailed = "网络请求失败，请稍后重试";

  // Without a client every request is answered as if the network were down.
  ServiceClient(PageHost& page, std::unique_ptr<HostHttpClient> http);

  virtual Value known(std::string_view name) const = 0;  // what rows call "$name"
  virtual std::string addressOf(const Operation& operation) const { return std::string(operation.path); }
  virtual ToastLook toastLook() const { return {}; }  // of the package's messages
  virtual double toastSeconds() const { return 2; }   // until then no second toast says that the network failed
  // The text of a failure; empty: nothing is shown. A plain function, as the client's page may have gone by then.
  using Words = std::string (*)(const Host& host, const Operation& operation, const ApiReply& reply);
  virtual Words wording() const { return wordsOf; }
  static std::string wordsOf(const Host&, const Operation& operation, const ApiReply& reply);
  static std::string standardWords(const ApiReply& reply);
  virtual void say(Toast kind, std::string_view words) const;
  virtual void trace(const Operation& operation, const Value& params, const ApiReply& reply) const {}
  // The answer to a wish was lost, on this page or another. For what no row with `StaysTrue` brings.
  virtual void wishWasLost(const Value& params) const {}

  static Value codeOf(const ApiReply& reply);  // absent when the answer had none
  static std::string messageOf(const ApiReply& reply, bool emFirst = false);

 private:
  Value paramsOf(const Operation& operation, const Value& fields) const;
  Value withCommon(const Value& params, unsigned rules) const;
  static ApiReply read(const Operation& operation, const HttpReply& reply);

  struct Asker;
  struct Request;
  struct Line;
  using RequestPtr = std::shared_ptr<Request>;
  RequestPtr prepare(const Operation& operation, const Value& fields, std::vector<Asker> askers) const;
  void ask(const RequestPtr& request) const;
  bool joins(const RequestPtr& request) const;
  static void send(const RequestPtr& request);
  static void answered(const RequestPtr& request, const HttpReply& http);
  static void end(const RequestPtr& request, const ApiReply& reply);
  static void tell(const Request& request, const ApiReply& reply);
  static void goOn(const RequestPtr& request, const ApiReply& reply);
  static void sendLater(const RequestPtr& request, double seconds);
  static void lookAnew(const Request& lost);
  bool isShown(const Operation& operation, const ApiReply& reply) const;

  PageHost& m_page;
  const std::shared_ptr<HostHttpClient> m_http;
  const std::shared_ptr<Line> m_line;       // of the phone
  mutable std::vector<RequestPtr> m_shown;  // of rows with `StaysTrue`, and answered
  mutable double m_toldUntil = 0;           // that no answer came
  Lifetime m_life;
};

}  // namespace kx
