#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "platform/services/HttpTransport.h"
#include "platform/time/Callback.h"
#include "platform/values/Value.h"

namespace kx {

class Host;
class HttpStore;

// Either map may be absent. A refusal carries both; when no answer came there is no data, and the error holds nothing
// but a negative code.
struct HttpReply {
  bool ok = false;
  Value data;
  Value error;  // "errcode" and "ec" always agree; if "errmsg" or "em" is missing, it gets the other's text
};

// Sends requests to the app's services. They run side by side and are answered in the order in which the answers
// arrive, each exactly once, after at most `Patience` seconds of silence. A request goes on when its client has gone.
class HostHttpClient {
 public:
  using Done = std::function<void(const HttpReply& reply)>;
  using Progress = std::function<void(std::int64_t received, std::int64_t total)>;
  static constexpr double Patience = 15;
  static constexpr int NoAnswer = -1;

  // Values of the parameter "cachePolicy", which is taken out before sending.
  enum CachePolicy : std::uint8_t {
    NetworkOnly = 0,
    CacheThenNetwork = 1,  // a stored reply first, marked "__isCache"; then the service's own: `done` runs twice
    Refresh = 2,           // the service's reply, stored for the next time
  };

  explicit HostHttpClient(Host& host) : m_host(host) {}

  void setBaseUrl(std::string url) { m_baseUrl = std::move(url); }
  const std::string& baseUrl() const { return m_baseUrl; }

  // A whole address is used as it is. Absent parameters are not sent; maps and lists travel as JSON text.
  void post(std::string_view path, const Value& params, const LifeSign& owner, Done done);
  // Sends one file and no other fields: one of the app's folder ("file://"), or any that the user has picked.
  void upload(std::string_view path, const std::string& file, std::string_view field, const LifeSign& owner, Done done);
  // Writes to the given file of the app's folder; it exists only when the whole answer has come.
  void download(std::string_view url, const std::string& file, const LifeSign& owner, Progress progress, Done done);

  // Called for each answer to a `post`, with the request, for debug logs. Secrets stand in both as they were sent.
  using Log = std::function<void(const std::string& url, const Value& params, const HttpReply& reply)>;
  void log(const LifeSign& owner, Log log);

  HttpStore& store() const;  // of the phone

 private:
  std::string address(std::string_view path) const;
  void start(HttpExchange exchange, HttpTransport::Listener listener);

  Host& m_host;
  std::string m_baseUrl;
  Callback<const std::string&, const Value&, const HttpReply&> m_log;
};

}  // namespace kx
