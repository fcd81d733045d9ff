#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// A packet of the message socket. On the wire: the length of what follows in 4 bytes, the highest first, then the JSON
// text {"type": ..., "body": {...}}.
struct PacketFrame {
  static constexpr std::size_t LongestText = 1 << 20;

  int type = 0;
  Value body;

  std::string write() const;  // "" when the text would be longer than allowed
};

// Cuts a stream of bytes into packets, however the network has split it.
class PacketReader {
 public:
  void add(std::string_view bytes);
  // The next whole packet, if it has come. A packet whose text is no such JSON is skipped.
  std::optional<PacketFrame> next();
  // A packet longer than allowed: nothing after it can be read.
  bool broken() const { return m_broken; }

 private:
  std::string m_bytes;
  std::size_t m_done = 0;
  bool m_broken = false;
};

}  // namespace kx
