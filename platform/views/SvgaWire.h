#pragma once
#include <cmath>
#include <cstdint>
#include <protozero/pbf_reader.hpp>
#include <string_view>

namespace kx {

// Walks over the fields of one protobuf message:
//   for (SvgaWire wire(bytes); wire.next();) if (wire.field() == 2) name = wire.bytes();
// A value of another kind than the caller asks for reads as nothing. After the walk `broken` is false at the end of the
// message, and true when the bytes are no message.
class SvgaWire {
 public:
  explicit SvgaWire(std::string_view message) : m_reader(message.data(), message.size()) {}

  bool next() {
    if (m_broken) return false;
    m_number = 0;
    m_real = 0;
    m_bytes = {};
    try {
      if (!m_reader.next()) return false;
      m_field = m_reader.tag();  // which the reader forgets with the value
      read();
      return true;
    } catch (const protozero::exception&) {
      m_broken = true;
      return false;
    }
  }
  bool broken() const { return m_broken; }

  std::uint32_t field() const { return m_field; }
  std::string_view bytes() const { return m_bytes; }
  std::int32_t whole() const { return std::int32_t(m_number); }
  // NaN, and numbers larger than any place on a screen, count as 0, so that they can't spread.
  double real() const { return std::abs(m_real) < 1e6f ? m_real : 0; }

 private:
  void read() {
    switch (m_reader.wire_type()) {
      case protozero::pbf_wire_type::varint: m_number = m_reader.get_uint64(); break;
      case protozero::pbf_wire_type::fixed32: m_real = m_reader.get_float(); break;
      case protozero::pbf_wire_type::length_delimited: {
        const protozero::data_view view = m_reader.get_view();
        m_bytes = {view.data(), view.size()};
        break;
      }
      default: m_reader.skip();
    }
  }

  protozero::pbf_reader m_reader;
  std::string_view m_bytes;
  std::uint64_t m_number = 0;
  std::uint32_t m_field = 0;
  float m_real = 0;
  bool m_broken = false;
};

}  // namespace kx
