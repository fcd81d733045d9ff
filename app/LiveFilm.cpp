#include "app/LiveFilm.h"

#include <utility>

namespace kx {
namespace {

constexpr std::size_t FileHead = 13, PieceHead = 11, SizeBehind = 4;
constexpr std::uint32_t Ahead = 1000, Moment = 50;  // milliseconds; the last picture stays for a moment

std::uint32_t number(std::string_view bytes, std::size_t at) {
  std::uint32_t value = 0;
  for (const char byte : bytes.substr(at, 3)) value = value << 8 | std::uint8_t(byte);
  return value;
}

// The lowest three bytes of a time come first, then the highest.
std::uint32_t timeOf(std::string_view piece) { return number(piece, 4) | std::uint32_t(std::uint8_t(piece[7])) << 24; }
std::string at(std::uint32_t time, std::string_view piece) {
  std::string moved(piece);
  for (const auto& [place, shift] : {std::pair{4, 16}, {5, 8}, {6, 0}, {7, 24}})
    moved[std::size_t(place)] = char(time >> shift);
  return moved;
}

// Of the picture or the sound. Other pieces say how these are packed, or that they end.
bool isShown(std::string_view piece) {
  constexpr char Sound = 8, Video = 9, Data = 1;
  return piece.size() > PieceHead + 1 && (piece[0] == Sound || piece[0] == Video) && piece[PieceHead + 1] == Data;
}

}  // namespace

LiveFilm::LiveFilm(std::string film) : m_film(std::move(film)), m_head(m_film.substr(0, FileHead)) {
  std::string_view rest(m_film);
  rest.remove_prefix(m_head.size());
  while (rest.size() >= PieceHead) {
    const std::string_view piece = rest.substr(0, PieceHead + number(rest, 1) + SizeBehind);
    rest.remove_prefix(piece.size());
    if (isShown(piece)) {
      m_pieces.push_back({timeOf(piece), piece});
    } else if (m_pieces.empty()) {
      m_head += piece;
    }
  }
  if (!m_pieces.empty()) m_length = m_pieces.back().time + Moment;
}

std::string LiveFilm::until(double seconds) {
  std::string come = std::exchange(m_head, "");
  const auto now = std::uint32_t(seconds * 1000) + Ahead;
  while (m_length > 0 && m_round + m_pieces[m_next].time <= now) {
    const Piece& next = m_pieces[m_next];
    come += at(m_round + next.time, next.bytes);
    if (++m_next < m_pieces.size()) continue;
    m_next = 0;
    m_round += m_length;
  }
  return come;
}

}  // namespace kx
