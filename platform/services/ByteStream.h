#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace kx {

// A connection that carries bytes both ways. The two kinds of hosts differ here; HostImChannel makes packets of the
// bytes. Reports come from the phone's loop, never inside a call, and none comes after `close`.
class ByteStream {
 public:
  virtual ~ByteStream() = default;
  virtual void open(const std::string& host, int port) = 0;  // ends an earlier connection without a report
  virtual void write(std::string_view bytes) = 0;
  virtual void close() = 0;

  std::function<void()> onOpen;
  std::function<void(std::string_view bytes)> onBytes;
  std::function<void(std::string_view why)> onEnd;  // could not be opened, or broke
};

}  // namespace kx
