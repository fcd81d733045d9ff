/*
 * Reads an icon and a title from the query of an address and shows them on a card that fills the
 * given view.
 */
#include "desktop/games/WebCard.h"

#include <string>

#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
namespace {

std::string fieldOf(std::string_view url, const std::string& name) {
  const std::size_t query = url.find('?');
  if (query == url.npos) return "";
  for (const std::string& field : split(url.substr(query + 1), "&")) {
    // The "=" belongs to the comparison, so that "title" does not match a field like "titleColor".
    // The value is returned as it stands in the address, without decoding.
    if (field.starts_with(name + "=")) return field.substr(name.size() + 1);
  }
  return "";
}

}  // namespace

void showWebCard(HostView& place, std::string_view url) {
  // Without an address the place stays empty.
  if (url.empty()) return;
  HostView& card = place.add<HostView>().fill().corner(10).border(1, white(0.35));
  card.background(Gradient{{{108, 84, 206, 0.92}, {52, 60, 108, 0.92}}, Gradient::TopToBottom});
  const std::string icon = fieldOf(url, "icon"), title = fieldOf(url, "title");
  HostLinearLayout& parts = card.add<HostLinearLayout>().gap(4).center();
  parts.contentGravity({Align::Center, Align::Start});
  // A missing icon gives a star, while a missing title gives no label.
  parts.add<HostImageView>().image(icon.empty() ? "star" : icon).fit(PictureFit::Fit).size(32, 32);
  if (!title.empty()) parts.add<HostLabel>().text(title).font(11, Weight::Medium).color(white()).maxWidth(86);
}

}  // namespace kx
