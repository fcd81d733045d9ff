#pragma once
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <string_view>

namespace kx {

// Walks over the fields of one protobuf message:
//   for (SvgaWire wire(bytes); wire.next();) if (wire.field() == 2) name = wire.bytes();
// A value of another kind than asked for reads as nothing. After the walk `broken` tells whether it met the end or
// something that is no message.
class SvgaWire {
 public:
  explicit SvgaWire(std::string_view message) : m_rest(message) {}

  bool next() {
    if (m_broken || m_rest.empty()) return false;
    const std::uint64_t tag = readVarint();
    m_field = tag >> 3;
    m_number = 0;
    m_bytes = {};
    switch (m_kind = Kind(tag & 7)) {
      case Varint: m_number = readVarint(); break;
      case Fixed64: m_number = readFixed<std::uint64_t>(); break;
      case Fixed32: m_number = readFixed<std::uint32_t>(); break;
      case Bytes: m_bytes = take(readVarint()); break;
      default: m_broken = true;
    }
    return !m_broken;
  }
  bool broken() const { return m_broken; }

  std::uint64_t field() const { return m_field; }
  std::string_view bytes() const { return m_bytes; }
  std::int32_t whole() const { return m_kind == Varint ? std::int32_t(m_number) : 0; }
  // What is no number, or larger than any place on a screen, counts as 0, so that it can't spread.
  double real() const {
    if (m_kind != Fixed32) return 0;
    const float value = std::bit_cast<float>(std::uint32_t(m_number));
    return std::abs(value) < 1e6f ? value : 0;
  }

 private:
  enum Kind : std::uint8_t { Varint = 0, Fixed64 = 1, Bytes = 2, Fixed32 = 5 };

  std::string_view take(std::uint64_t count) {
    if (count > m_rest.size()) {
      m_broken = true;
      return {};
    }
    const std::string_view taken = m_rest.substr(0, count);
    m_rest.remove_prefix(count);
    return taken;
  }
  std::uint64_t readVarint() {
    std::uint64_t value = 0;
    for (int shift = 0; shift < 64; shift += 7) {
      const std::string_view byte = take(1);
      if (byte.empty()) return 0;
      value |= std::uint64_t(byte[0] & 127) << shift;
      if (!(byte[0] & 128)) return value;
    }
    m_broken = true;
    return 0;
  }
  template <class T>
  T readFixed() {  // little endian, as every machine that this runs on
    T value = 0;
    const std::string_view raw = take(sizeof value);
    if (!raw.empty()) std::memcpy(&value, raw.data(), sizeof value);
    return value;
  }

  std::string_view m_rest, m_bytes;
  std::uint64_t m_field = 0, m_number = 0;
  Kind m_kind = Varint;
  bool m_broken = false;
};

}  // namespace kx
