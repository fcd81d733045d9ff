/*
 * Writes packets with their length in front and cuts them out of a byte stream again. The reader
 * collects bytes in `add`; `next` is called until it gives nothing, and `m_done` marks how far the
 * bytes are used up.
 */
#include "platform/services/PacketFrame.h"

#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr std::size_t LengthSize = 4;

std::size_t readLength(const char* bytes) {
  std::size_t length = 0;
  // Unsigned, as a negative char would fill the higher bits.
  for (std::size_t i = 0; i < LengthSize; ++i) length = length << 8 | static_cast<unsigned char>(bytes[i]);
  return length;
}

}  // namespace

std::string PacketFrame::write() const {
  const std::string text = toJson(Value::map({{"type", type}, {"body", body}}));
  if (text.size() > LongestText) return "";
  std::string frame;
  for (int shift = 24; shift >= 0; shift -= 8) frame += static_cast<char>(text.size() >> shift & 0xFF);
  return frame + text;
}

void PacketReader::add(std::string_view bytes) {
  if (m_broken) return;
  // Used bytes are removed here, once for all packets read since the last call.
  m_bytes.erase(0, m_done);
  m_done = 0;
  m_bytes += bytes;
}

std::optional<PacketFrame> PacketReader::next() {
  while (!m_broken && m_bytes.size() - m_done >= LengthSize) {
    const std::size_t length = readLength(m_bytes.data() + m_done);
    // Checked before the text has come, so an overlong packet is never collected.
    m_broken = length > PacketFrame::LongestText;
    if (m_broken || m_bytes.size() - m_done < LengthSize + length) break;
    const Value packet = parseJson(std::string_view(m_bytes).substr(m_done + LengthSize, length));
    // Moved on before the body is checked, or a skipped packet would be read again.
    m_done += LengthSize + length;
    if (packet["body"].isMap()) return PacketFrame{static_cast<int>(packet["type"].whole()), packet["body"]};
  }
  return std::nullopt;
}

}  // namespace kx
