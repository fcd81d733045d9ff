/*
 * Builds the shared parts of the gallery pages: scrolling column, cards, texts, pills and round
 * faces. Each add function puts its view into the given parent and returns a reference to it, so
 * that callers can style it further or fill it.
 */
#include "app/gallery/look.h"

#include "platform/values/Text.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::gallery {

HostLinearLayout& addWall(HostView& page) {
  HostScrollView& scroll = page.add<HostScrollView>().fill().contentInset({0, 4, 0, 24});
  return scroll.add<HostLinearLayout>().width(Dim::match()).gap(12).padding({Side, 0, Side, 0});
}

HostLinearLayout& addCard(HostView& column, std::string_view heading) {
  HostLinearLayout& card = column.add<HostLinearLayout>().width(Dim::match()).gap(12).padding(Insets::all(16));
  card.background(Faint).corner(16);
  // The heading is the first child, so whatever callers add later comes below it.
  addText(card, heading, 12, Gold);
  return card;
}

HostLabel& addText(HostView& parent, std::string_view text, double size, Color color) {
  return parent.add<HostLabel>().text(text).font(size).color(color);
}

HostView& addPill(HostView& parent, std::string_view text, Color ground) {
  // The radius is half the height, which makes the ends round. No width is set: it comes from the
  // text and 20 on both sides.
  HostView& pill = parent.add<HostView>().height(38).padding({20, 0, 20, 0}).background(ground).corner(19);
  pill.add<HostLabel>().text(text).font(15, Weight::Medium).color(white()).center();
  return pill;
}

// Gives only the circle and an empty label, with a letter sized to fit: 23.5 for a face of 56.
// Colour and letter come from showFace().
HostView& addFace(HostView& parent, double size) {
  HostView& face = parent.add<HostView>().size(size, size).corner(size / 2);
  face.add<HostLabel>().font(size * 0.42, Weight::Semibold).color(white()).center();
  return face;
}

void showFace(HostView& face, std::string_view name, int number) {
  constexpr Color Colors[][2] = {{{255, 138, 128}, {243, 28, 121}},
                                 {{255, 209, 102}, {239, 131, 84}},
                                 {{128, 222, 234}, {86, 126, 255}},
                                 {{165, 214, 167}, {38, 166, 154}},
                                 {{206, 147, 216}, {116, 97, 238}}};
  // The same number gives the same colours each time: 2 and 7 both take the third pair. std::size
  // makes the sum unsigned, so even a negative number stays within the table.
  const auto& [from, to] = Colors[number % std::size(Colors)];
  face.background(Gradient{{from, to}, Gradient::TopLeftToBottomRight});
  // Relies on the label being the first child, as addFace() leaves it. The cast is not checked, so
  // pass only faces made there.
  static_cast<HostLabel&>(*face.children().front()).text(firstCharacters(name, 1));
}

}  // namespace kx::gallery
