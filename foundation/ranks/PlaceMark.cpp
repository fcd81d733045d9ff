/*
 * Keeps a medal and a number in the same strip of a row and shows one of them at a time.
 */
#include "foundation/ranks/PlaceMark.h"

namespace kx {

PlaceMark::PlaceMark(HostView& row, Color number, double textSize, double width) : m_textSize(textSize) {
  m_medal = row.add<HostImageView>().size(26, 30).fit(PictureFit::Fit).left((width - 26) / 2).centerY();
  m_number = row.add<HostLabel>().font(textSize, Weight::Semibold).color(number).align(Align::Center);
  m_number->width(width).left(0).centerY();
}

void PlaceMark::show(const std::string& place, bool medals) {
  const bool medal = medals && (place == "1" || place == "2" || place == "3");
  m_medal->gone(!medal).image(medal ? "rank_" + place : "");
  // The size counts bytes: "1000" keeps the normal font, while two Chinese characters in UTF-8
  // take 6 and get 11.
  m_number->gone(medal).text(place).font(place.size() > 4 ? 11 : m_textSize, Weight::Semibold);  // words are smaller
}

}  // namespace kx
