/*
 * Lays either a still picture or an SVGA movie over a view, as one server record asks, and holds
 * at most one of the two. `show` clears both owned views before it builds the new one, and
 * `remove` is the same path with an empty record. The address is kept in `m_source`, so a repeated
 * still can be skipped and a movie can be played again.
 */
#include "foundation/widgets/HeadFrame.h"

#include <cmath>
#include <utility>

namespace kx {

// The side is 1.28 times the picture's width, rounded down: a width of 50 gives 64.
HeadFrame::HeadFrame(PageHost& page, HostView& over, double width, Shows shows)
    : m_page(page), m_over(over), m_side(std::floor(256 * width / 200)), m_shows(shows) {}

void HeadFrame::show(const Value& frame) {
  const bool moves = frame["show_type"].num() == 2;
  const std::string source = frame[moves ? "show_svga" : "show_pic"].text();
  // A movie is built anew even for the same address, since its texts and the partner's picture
  // come from the record and may differ.
  if (source == m_source && !moves) return;
  m_source = source;
  m_movie = {};
  m_picture = {};
  if (source.empty()) return;
  if (!moves) {
    m_picture = m_over->add<HostImageView>()
                    .image(source)
                    .fit(PictureFit::Stretch)
                    .size(m_side, m_side)
                    .center()
                    .touchable(false);
    return;
  }
  constexpr Color Ink{17, 17, 194};
  HostSvgaPlayer& movie = m_over->add<HostSvgaPlayer>(m_page).size(m_side, m_side).center();
  m_movie = movie;
  // A pet's number takes the place of the name only with `PetOrName`; each goes to a text key of
  // its own, and an empty one is not set.
  if (const std::string number = frame["pet_number"].text(); m_shows == PetOrName && !number.empty()) {
    movie.textKey({.key = "index", .text = number, .size = 58, .color = Ink, .bold = true});
  } else if (const std::string name = frame["show_nickname"].text(); !name.empty()) {
    movie.textKey({.key = "user1_name", .text = name, .size = 24, .color = Ink, .bold = true});
  }
  if (const std::string partner = frame["cpAvatar"].text(); !partner.empty()) {
    movie.imageKey({.key = "user2_name", .address = partner, .circle = true});
  }
  movie.play(source);
}

void HeadFrame::playAgain() {
  // `m_movie` is empty while a still is shown or nothing is, and then nothing happens.
  if (m_movie) m_movie->play(m_source);
}

}  // namespace kx
