/*
 * Draws the user's card: a framed picture over the panel's upper edge, then name, tags and a row
 * of chips with red dots. updateView handles the profile before the chips, because showProfile
 * sets m_level and addChip takes its colours from it. m_dots pairs each chip with its dot, so
 * showRedDots can judge them again without building the chips anew. It reads m_news, which belongs
 * to the cell's owner and must outlive the cell.
 */
#include "game_hall/pages/person/KXWolfGamePersonTopCell.h"

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/widgets/NobleLevel.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/person/chipStyle.h"
#include "game_hall/pages/person/personItems.h"
#include "platform/Host.h"
#include "platform/PageHost.h"

namespace kx::hall {
namespace {

// A frame of 97 around a picture of 85 leaves 6 on each side, room for the border of 3.
constexpr double PanelMargin = 15, PanelTop = 56, Picture = 85, Frame = 97;
constexpr int MostChips = 4;
constexpr double ChipGap = 25;

// What the row of tags reads, from what the server says of a user.
Record tagsOf(const Value& profile) {
  const Value vip = profile["vip"];
  // Works on a copy, as the caller's profile is also used elsewhere. A user without an age gets
  // "1".
  Record tags = profile.copy().set("giftMedalInfo", profile["medal"]).set("age", profile["age"].text("1"));
  // Blanks the server's own vip record, so that a user who isn't a VIP passes none on; showProfile
  // sets length afterwards.
  tags.set("vip", Value()).set("length", Value());
  if (profile["is_vip"].num() != 1 || vip.empty()) return tags;
  return tags.set("vipLevel", vip["level"])
      .set("vip", Value::map({{"isYearVip", vip["year"].num() == 1}, {"isSvip", profile["is_svip"].num() == 1}}));
}

}  // namespace

KXWolfGamePersonTopCell::KXWolfGamePersonTopCell(HallContext& hall, const RedDotNews& news)
    : m_hall(hall), m_news(news) {
  width(Dim::match());
  m_panel = add<HostView>().left(PanelMargin).right(PanelMargin).top(PanelTop).bottom(PanelMargin).corner(15).clip();
  m_panel->add<HostImageView>().image("hall_card").width(Dim::match()).height(120).top(0);
  m_name =
      m_panel->add<HostLabel>().font(17, Weight::Medium).color(Ink).align(Align::Center).left(25).right(25).top(56);
  m_tags = m_panel->add<KXWolfFullTagLayout>(hall.page()).top(84).centerX();
  m_chips = m_panel->add<HostView>().left(25).right(25).bottom(18);
  // Needs m_chips, whose height it sets.
  fit();

  // A child of the cell, not of the panel, whose clip would cut off the upper half. Its middle
  // lies on the panel's edge: 56 - 48.5 = 7.5.
  HostView& head = add<HostView>().size(Frame, Frame).top(PanelTop - Frame / 2).centerX();
  m_frame = head.add<HostView>().fill().corner(Frame / 2);
  m_avatar = head.add<HostImageView>().size(Picture, Picture).corner(Picture / 2).background({243, 243, 243}).center();
  m_badge = head.add<HostImageView>().size(24, 24).centerX().bottom(-6);
}

// Four chips take the whole line.
void KXWolfGamePersonTopCell::fit() {
  // The 155 are two panel margins of 15, two insets of 25 and three gaps of 25. A width of 375
  // gives chips of 55: 4 * 55 + 3 * 25 = 295, which is 375 - 30 - 50.
  m_chipWidth = (m_hall.width() - 155) / MostChips;
  height(218 + m_chipWidth + 20);
  m_chips->height(m_chipWidth + 20);
}

void KXWolfGamePersonTopCell::updateView(const Value& profile, const Value& chips) {
  // The width may have changed since the last call, and addChip reads m_chipWidth.
  fit();
  if (profile) showProfile(profile);
  if (chips.empty()) return;
  m_chips->removeAll();
  // Cleared along with the views it refers to. Its size also limits and places the new chips, so
  // it has to start from zero.
  m_dots.clear();
  for (const Value& chip : chips.items()) {
    if (m_dots.size() < MostChips) addChip(chip);
  }
  // A new dot is visible until this hides it for want of news.
  showRedDots();
}

void KXWolfGamePersonTopCell::showProfile(const Value& profile) {
  // Two scales are in use: the tags get noble, while colours, frame and badge follow the older
  // level mapped from it.
  const int noble = GetRealNobilityLevel(int(profile["nobility_level"].num()), int(profile["super_level"].num()));
  m_level = NewLevelMapToOldLevel(noble);
  m_name->text(profile["name"].text());
  m_avatar->image(profile["avatar"].text());
  const LevelColors colors = colorsOfLevel(m_level);
  m_panel->background(Gradient{{colors.ground.withAlpha(0.7), colors.ground.withAlpha(0.1)}, Gradient::TopToBottom});
  m_frame->border(3, colors.text.withAlpha(0.7)).hidden(m_level == 0);
  m_badge->image(GetNobilityLevelMiniIcon(m_level + NobleLevel::level_0).path);
  m_tags->update(tagsOf(profile).set("nobility_level", noble).set("length", m_hall.width() - 60));
}

void KXWolfGamePersonTopCell::addChip(const Value& chip) {
  const std::string name = chip["name"].text();
  const auto style = getNobilityConfiger(name, m_level);
  HostView& view = m_chips->add<HostView>().size(m_chipWidth, m_chipWidth + 20);
  // m_dots.size() is this chip's index, so the push_back must come later. With chips of 55 the
  // second starts at 80.
  view.left(double(m_dots.size()) * (m_chipWidth + ChipGap)).top(0);
  HostLabel& title = view.add<HostLabel>().text(name).font(12).color(Ink).bottom(0).centerX();
  if (style) {
    HostImageView& icon = view.add<HostImageView>().image(style->icon).size(m_chipWidth, m_chipWidth).top(0);
    // A quarter on each side leaves the icon half the width, 27.5 of 55.
    icon.padding(Insets::all(m_chipWidth * 0.25))
        .corner(m_chipWidth / 2)
        .background(style->colors.ground.withAlpha(0.36));
    title.color(style->colors.text);
  }
  HostView& dot = view.add<HostView>().size(10, 10).corner(5).background({255, 59, 48}).right(0).top(2);
  m_dots.push_back({chip, Ref<HostView>(dot)});
  view.onTap([this, chip, &view] {
    constexpr int Levels = 12;
    safeClick(m_hall.page(), view);
    openPersonItem(m_hall, chip);
    if (chip["type"].num() == Levels) recordClick(m_hall.host(), {"13810", " wolf.home", "check_level_button"});
  });
}

void KXWolfGamePersonTopCell::showRedDots() const {
  for (const Dot& dot : m_dots) dot.view->hidden(!hasChipNews(dot.chip, m_news, m_hall.host().preferences));
}

void KXWolfGamePersonTopCell::showSanAnimation() {
  // Inside the panel, so its clip keeps the light within the rounded corners. The panel is 30
  // narrower than m_hall.width(), so a shift by that width starts and ends outside it.
  HostView& light = m_panel->add<HostView>().fill();
  light.background(Gradient{{white(0), white(0.7), white(0)}, Gradient::TopLeftToBottomRight});
  m_hall.page()
      .animate(light)
      .x(-m_hall.width(), m_hall.width())
      .seconds(0.6)
      .onEnd(light, [&light](bool) { silence(light); })
      .start();
}

}  // namespace kx::hall
