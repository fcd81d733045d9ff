#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "platform/values/Value.h"

namespace kx {

// One exchange as it goes over the wire.
struct HttpExchange {
  int id = 0;  // names the exchange for `drop`
  std::string method = "POST";
  std::string url;
  std::string contentType;
  std::string body;
  std::string saveTo;  // a file that takes the answer's body as it comes; empty: the body is handed over
  Value params;        // the fields of the body before they were encoded, for logs and tests
};

struct HttpAnswer {
  int status = 0;  // 0: no answer came
  std::string body;
};

// Carries bytes to a server and back. The two kinds of hosts differ only here: HostHttpClient does addresses, encoding,
// time-outs, the check for success and the cache.
class HttpTransport {
 public:
  virtual ~HttpTransport() = default;

  struct Listener {
    std::function<void(std::int64_t received, std::int64_t total)> progress;  // total -1: unknown
    std::function<void(HttpAnswer answer)> done;
  };
  // Reports from the phone's loop, never inside this call, and ends with exactly one `done`.
  virtual void send(HttpExchange exchange, Listener listener) = 0;
  // Stops an exchange whose answer isn't needed any more; it reports nothing. Unknown ids are ignored.
  virtual void drop(int id) = 0;
};

}  // namespace kx
