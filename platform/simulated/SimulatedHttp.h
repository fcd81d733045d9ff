#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/services/HttpTransport.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

class Loop;

// Servers as a test sees them: every request is kept, and answered by rules or by hand.
//
//   http.on("v2/wolf/room/join", Value::map({{"ec", 0}, {"data", join}}));
//   http.on("v2/wolf/mic/apply", [&](const Request& request) { return request.params["flag"].num() == 14 ? ok : full;
//   }); http.hold("v2/wolf/room/quit");  ...  http.answer("v2/wolf/room/quit", reply);
class SimulatedHttp : public HttpTransport {
 public:
  struct Request {
    std::string path;  // the address without its server and query
    std::string url;
    Value params;
    std::string body;
    int id = 0;
    bool answered = false;
  };
  using Rule = std::function<Value(const Request& request)>;

  void answerOn(Loop& loop);

  // The latest rule whose path is the request's wins; a path is compared without the slash at its start. A rule that
  // gives an absent value stands for a server that never answers.
  void on(std::string_view path, Value reply);
  void on(std::string_view path, Rule rule);
  void fail(std::string_view path, int status = 0);        // 0: no connection
  void hold(std::string_view path);                        // answered by hand
  bool answer(std::string_view path, const Value& reply);  // the oldest request that waits; false: there is none
  void otherwise(Rule rule);                               // all other paths; by default {"ec": 0, "data": {}}
  double delay = 0;                                        // seconds until an answer comes

  std::vector<Request> requests;
  int count(std::string_view path) const;
  const Request& last(std::string_view path) const;  // a request without a path when there was none
  std::vector<std::string> paths() const;            // in order, for whole roads

  void send(HttpExchange exchange, Listener listener) override;
  void drop(int id) override;

 private:
  struct Waiting {
    int id;
    std::string path;
    Listener listener;
    std::string saveTo;
  };
  struct Answering {
    std::string path;
    Rule rule;
    int status = 200;
    bool held = false;
  };
  void answer(const Answering& by, const Request& request);
  void finish(int id, HttpAnswer answer);

  Loop* m_loop = nullptr;
  std::vector<Answering> m_rules;
  Rule m_otherwise;
  std::vector<Waiting> m_waiting;
  Lifetime m_life;
};

}  // namespace kx
