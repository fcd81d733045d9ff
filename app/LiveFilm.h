#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace kx {

// A short film that begins again and again while its clock goes on, as the picture of a live room never ends. It is of
// the form (FLV) in which such pictures are sent: after a head there come pieces, each with its time.
class LiveFilm {
 public:
  explicit LiveFilm(std::string film);

  // What has come of it until then and was not handed out before, with a little ahead to begin with.
  std::string until(double seconds);

 private:
  struct Piece {
    std::uint32_t time = 0;  // in milliseconds
    std::string_view bytes;
  };
  const std::string m_film;
  std::string m_head;
  std::vector<Piece> m_pieces;
  std::size_t m_next = 0;
  std::uint32_t m_round = 0, m_length = 0;
};

}  // namespace kx
