/*
 * Holds the parts that profile headers and cards are put together from: short texts and the glow
 * level worked out from a profile, the star films, the tip on glowing, number tiles and the prompt
 * to publish. The text functions keep no state. GlowStar and ProfileTile make their views once and
 * can be filled again, while GlowTip makes a new bubble each time and uses m_bubble and
 * m_isLeaving to allow one at a time.
 */
#include "nimbus/pages/profile/ProfileHeaderParts.h"

#include <string>
#include <utility>

#include "foundation/widgets/TipArrow.h"
#include "nimbus/core/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

std::string_view genderWord(const Value& profile, std::string_view self) {
  // His own page wins over the sex. Anything but "M", a missing value included, gives the last
  // word.
  return profile["oneself"].flag() ? self : profile["sex"].text() == "M" ? "他" : "她";
}

std::string tagText(const Value& tag) {
  const std::int64_t count = tag["tagCount"].whole();
  // A count of 1 or less adds nothing, so a tag given once shows just its name.
  return tag["tagName"].text() + (count > 1 ? "  x" + std::to_string(count) : "");
}

int glowLevel(const Value& profile) {
  const double lights = profile["lightCount"].num();
  // The threshold is tested first and is 1000 if the profile has none: 1200 lights give 3, 200
  // give 2 and 0 gives 1. A threshold of 0 would give 3 even without lights.
  return lights >= profile["starThreshold"].num(1000) ? 3 : lights > 0 ? 2 : 1;
}

std::string glowText(const Value& lightCount) {
  // Takes a Value and not a number, so that a count that isn't there leaves the caption without a
  // figure.
  return "流光值" + (lightCount ? std::to_string(lightCount.whole()) : std::string());
}

// ---- GlowStar

GlowStar::GlowStar(HostView& parent, PageHost& page) {
  // The layer fills its parent, so it must not take touches meant for the views it covers.
  m_layer = parent.add<HostView>().fill().touchable(false);
  m_halo = m_layer->add<HostSvgaPlayer>(page).width(Dim::match()).height(180).top(-28).fit(PictureFit::Fill).hidden();
  m_star = m_layer->add<HostSvgaPlayer>(page).size(475, 500).centerX().top(-20).hidden();
}

void GlowStar::fillData(const Value& profile) {
  const int level = glowLevel(profile);
  const std::string movie = "nimbus_star_level" + std::to_string(level);
  for (const auto& [player, name] : {std::pair{m_star, movie}, {m_halo, movie + "_halo"}}) {
    player->hidden(level == 1);
    // Level 1 has no film. Stopping matters when a star that was playing is filled again with a
    // lower level, as hiding alone is not a stop.
    if (level == 1) {
      player->stop();
    } else {
      player->play(name);
    }
  }
}

// ---- GlowTip

void GlowTip::show(const HostView& icon) {
  constexpr double Shown = 3;
  // While a bubble stands or fades, further taps do nothing.
  if (m_bubble) return;
  m_isLeaving = false;
  // The icon sits deep in other views, so its place goes through window coordinates into those of
  // m_parent, where the bubble is added.
  const Point at = m_parent.fromWindow(icon.toWindow());
  HostLinearLayout& stack = m_parent.add<HostLinearLayout>().width(Dim::match()).top(at.y + icon.size().height + 10);
  m_bubble = Ref<HostView>(stack);
  // Centres the arrow under the icon: with the icon at 100 and 14 wide, an arrow 10 wide would
  // start at 102.
  stack.add<TipArrow>(TipArrow::Up, Brand).left(at.x + (icon.size().width - TipArrow::Usual.width) / 2);
  addText(stack, "发电波被点亮即可增加流光值", 15, Color::pair(white(), white(0.8)))
      .lines(0)
      .centerX()
      .padding({20, 13, 20, 13})
      .corner(10)
      .background(Brand)
      .onTap([this] { dismiss(); });
  m_page.animate(stack).alpha(0, 1).seconds(0.15).start();
  m_page.after(Shown, m_shown, [this] { dismiss(); });
  // The place was worked out once, so a new size makes it wrong. The restart drops the timer or a
  // running fade's end, and the bubble goes without fading.
  m_page.window().onSizeChanged(stack, [this](Size) {  // the icon has moved
    m_shown.restart();
    m_bubble.reset();
  });
}

void GlowTip::dismiss() {
  // The timer and a tap can both come here; m_isLeaving lets only the first start the fade.
  if (!m_bubble || std::exchange(m_isLeaving, true)) return;
  // Has to come before the animation, which is bound to m_shown as well: restarting afterwards
  // would drop the handler that resets m_bubble, and no later tip could show.
  m_shown.restart();
  m_page.animate(*m_bubble).alpha(1, 0).seconds(0.2).onEnd(m_shown, [this](bool) { m_bubble.reset(); }).start();
}

// ---- ProfileTile

ProfileTile::ProfileTile(HostView& row) {
  HostLinearLayout& tile = row.add<HostLinearLayout>().size(55, 62).corner(7).background(Panel);
  tile.contentGravity({Align::Center, Align::Center});
  m_number = addText(tile, "", 18, Ink).height(25);
  m_caption = addText(tile, "", 10, Quiet);
}

void ProfileTile::show(std::string_view number, std::string_view caption) {
  m_number->text(number);
  m_caption->text(caption);
}

// ---- The prompt

HostView& addPublishPrompt(HostView& parent, std::function<void()> publish) {
  HostLinearLayout& row = parent.add<HostLinearLayout>().across().width(Dim::match()).padding({15, 15, 15, 18});
  addText(row, "此刻", 15, Ink, Weight::Bold).width(45);
  // Only the box takes the tap, not the word beside it. Its weight gives it the width that the 45
  // wide label and the padding leave.
  HostView& box = row.add<HostView>().weight(1).height(72).corner(5).background(Panel).onTap(std::move(publish));
  HostLinearLayout& words = box.add<HostLinearLayout>().across().center();
  words.add<HostImageView>().image("nimbus_add").size(24, 15).fit(PictureFit::Fit).centerY();
  addText(words, "有什么想对云穹说", 15, Brand).centerY();
  return row;
}

}  // namespace kx::nimbus
