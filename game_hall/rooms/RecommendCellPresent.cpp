/*
 * Draws a room as a card in a list of two columns. The constructor builds all fixed views once,
 * and `fillData` then sets them for a room, which may be a different one each time, so every part
 * has to be shown or hidden anew. Pictures and films over the whole card wait for `willAppear`.
 * The red packet's player is the one view that comes and goes with the data. Most sizes are
 * multiplied by `m_scale`.
 */
#include "game_hall/rooms/RecommendCellPresent.h"

#include <cmath>
#include <iterator>

#include "foundation/page/AppBridge.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/text/colorText.h"
#include "game_hall/core/KXHallDefine.h"

namespace kx::hall {
namespace {

// Neighbouring cards differ. The tab at the top has the colour in which its card begins.
struct Style {
  Color top, bottom;
};
constexpr Style Styles[] = {
    {Color::rgb(0xA99BFF), Color::rgb(0x6F5DE0)}, {Color::rgb(0xFF9DB9), Color::rgb(0xE8588A)},
    {Color::rgb(0x7CC6FF), Color::rgb(0x3D84E6)}, {Color::rgb(0xFFC17D), Color::rgb(0xEE7F4B)},
    {Color::rgb(0x73D9BF), Color::rgb(0x2A9D97)}, {Color::rgb(0xE79BF2), Color::rgb(0xA855D6)},
};
constexpr int FestiveOrder[] = {3, 4, 1, 2, 6, 5};  // where a wedding is in the list

// What lies over the whole card. Films shine through.
enum Cover : int { NoCover, Picture, Movie };
Cover coverOf(const Value& room) {
  const Value reason = room["recommend_reason"];
  // `host_type` counts only if the recommendation has a type; values other than 1 and 2 mean no
  // cover.
  const int kind = reason["type"].num() != 0 ? int(reason["host_type"].num()) : NoCover;
  return kind == Picture || kind == Movie ? Cover(kind) : NoCover;
}

const Style& styleOf(const Value& room) {
  constexpr int Count = std::size(Styles);
  // Places 1 to 6 take the styles in order, and a remainder of 0 stands for the sixth. Place 7 is
  // position 1 again: the first style, or for a wedding the third, as `FestiveOrder` begins with
  // 3. That table counts from 1 and needs as many entries as `Styles`.
  const int place = int(room["localIndex"].whole()) % Count;
  const int position = place ? place : Count;
  return Styles[(room["isFestive"].flag() ? FestiveOrder[position - 1] : position) - 1];
}

// Colours without their "#"; what is too short to be one counts as missing.
bool isColor(const std::string& text) { return text.size() >= 6 && text != "nil"; }
Color readColor(std::string text, std::string_view otherwise) {
  // Missing, short or "nil" text is replaced before the "#" is added, so the other colour may also
  // come without one.
  if (!isColor(text)) text = otherwise;
  return colorText(text.starts_with('#') ? text : '#' + text);
}

void showGradient(HostView& view, Color top, Color bottom) {
  view.background(Gradient{{top, bottom}, Gradient::TopToBottom});
}

}  // namespace

// Two cards share the width less 38, and each is 16 high for 13 wide. At a width of 390 a card is
// 176 wide and 216 high.
double RecommendCellPresent::heightIn(const HallContext& hall) { return std::floor((hall.width() - 38) / 2 * 16 / 13); }

// The scale is 1 at a width of 375: 334 halved is 167.
RecommendCellPresent::RecommendCellPresent(HostView& cell, const ListPlace& place)
    : m_hall(place.hall), m_scale((place.hall.width() - 41) / 2 / 167) {
  m_card = cell.add<HostView>().size((m_hall.width() - 38) / 2 - 0.1, heightIn(m_hall)).top(10).corner(9).clip();
  build(*m_card);
}

// Views added later lie above earlier ones. Picture and film come after the ground, which they
// cover, and before ring, tab and words, which must stay visible on them.
void RecommendCellPresent::build(HostView& card) {
  // The ground leaves about 17 of the card's height free at the top, where the tab of 18 stands,
  // so the two join into one shape.
  m_ground = card.add<HostView>().width(Dim::match()).height(190 * m_scale).bottom(0).corner(9);
  m_ground->add<HostImageView>().image("hall_card").fill();
  m_picture = card.add<HostImageView>().fill().corner(9);
  m_movie = card.add<HostSvgaPlayer>(m_hall.page())
                .width(Dim::match())
                .height((m_hall.width() - 38) / 2 * 428 / 334)
                .bottom(0);
  addRing(card);
  addTab(card);
  m_logo = card.add<HostImageView>().fit(PictureFit::Fit).centerX();
  m_tag = card.add<HostLinearLayout>().across().gap(3).height(18).corner(9).padding({7, 0, 7, 0}).centerX();
  m_tag->top(124 * m_scale);
  m_tagIcon = m_tag->add<HostImageView>().size(12, 12).centerY();
  m_tagText = m_tag->add<HostLabel>().font(10).centerY();
  addTexts(card);
}

void RecommendCellPresent::addTab(HostView& card) {
  m_tab = card.add<HostView>().size(104 * m_scale, 18 * m_scale).top(0).centerX().corner(12 * m_scale, Corners::Top);
  HostLinearLayout& row = m_tab->add<HostLinearLayout>().across().gap(4).height(24 * m_scale).top(3).centerX();
  m_mode = row.add<HostImageView>().size(18 * m_scale, 18 * m_scale).fit(PictureFit::Fit).centerY();
  // At scale 1 the icon's 18, the gap of 4 and at most 74 of text make 96, which fits the tab's
  // 104.
  m_desc = row.add<HostLabel>().font(11, Weight::Medium).color(white()).maxWidth(74 * m_scale).centerY();
}

void RecommendCellPresent::addRing(HostView& card) {
  // Half of the side as corner makes a circle, and the icon, smaller by 10, leaves 5 of the ring's
  // colour all round.
  const double side = 84 * m_scale, icon = 74 * m_scale;
  m_ring = card.add<HostView>().size(side, side).top(42 * m_scale).centerX().corner(side / 2).border(1.5, white(0.7));
  m_icon = m_ring->add<HostImageView>().size(icon, icon).corner(icon / 2).center();
  // It starts 14 above the ring and ends 12 below its upper edge, so it sits on the ring like a
  // hat.
  m_head = card.add<HostImageView>().size(46 * m_scale, 26 * m_scale).fit(PictureFit::Fit).top(28 * m_scale).centerX();
}

void RecommendCellPresent::addTexts(HostView& card) {
  HostLinearLayout& name = card.add<HostLinearLayout>().across().top(147 * m_scale).centerX();
  // The camera is in the same row as the name, so the name is centred alone when it is gone.
  m_video = name.add<HostImageView>().image("camera_on").size(18, 18).marginRight(3).centerY();
  m_name = name.add<HostLabel>().font(15, Weight::Bold).color(white()).maxWidth(125 * m_scale).centerY();
  HostLinearLayout& line = card.add<HostLinearLayout>().across().top(173 * m_scale).centerX();
  m_city = line.add<HostLabel>().font(11).color(white(0.85)).centerY();
  m_hotIcon = line.add<HostImageView>().image("hot").size(12, 12).centerY();
  m_hot = line.add<HostLabel>().font(11).color(white(0.85)).marginLeft(2).centerY();
}

// ---- Filling

void RecommendCellPresent::fillData(const Value& room) {
  const Value game = room["gameinfo"], info = room["roominfo"], reason = room["recommend_reason"];
  // In cells of half the page's width this gives margins of 15 at the page's edges and about 8
  // between the two cards.
  m_card->left(room["isLeftShow"].flag() ? 15 : 4);
  showStyle(room);
  m_mode->image(modeIcon(game["mode"], game["subMode"]));
  m_desc->text(game["desc"].text());
  m_icon->image(m_hall.app().pictureUrl(info["ricon"].text()));
  m_video->gone(game["mode"].num() != 11);
  m_name->text(info["name"].text());
  showRing(reason["especial_color"]);
  const std::string head = reason["especial_icon"].text();
  m_head->image(head).hidden(head.empty());
  showReason(reason);
  showBottom(info, int(room["countType"].num(2)));

  const bool packet = reason["is_red_bag"].num() == 1;
  // Hidden rather than gone, so that the description stays where it is and the packet can lie in
  // the icon's place.
  m_mode->hidden(packet);
  if (!packet && m_packet) {
    m_packet->removeFromParent();
    // The empty reference tells `willAppear` that there is nothing to play, and lets the next room
    // with a packet make a new player.
    m_packet = {};
  }
  // A player left from the room before is used again if this one has a packet too.
  if (packet && !m_packet) {
    m_packet = m_tab->add<HostSvgaPlayer>(m_hall.page()).size(30 * m_scale, 30 * m_scale).left(4).top(0);
    m_packet->play("red_packet");
  }
}

void RecommendCellPresent::showStyle(const Value& room) {
  const Style& style = styleOf(room);
  showGradient(*m_ground, style.top, style.bottom);
  m_tab->background(coverOf(room) == Picture ? Color{} : style.top);  // it is a part of the card below
}

void RecommendCellPresent::showRing(const Value& colors) {
  const std::string start = colors[0].text(), end = colors[1].text();
  // Without a usable first colour the ring is plain white: fainter when no colours came at all,
  // stronger when some came. With only the first usable, it is that colour throughout.
  if (!isColor(start)) {
    m_ring->background(white(colors.empty() ? 0.24 : 0.45));
    return;
  }
  const Color first = readColor(start, "");
  showGradient(*m_ring, first, isColor(end) ? readColor(end, "") : first);
}

// Weddings cover the card with a picture of their own; other recommendations are a small tag.
void RecommendCellPresent::showReason(const Value& reason) {
  const int type = int(reason["type"].num());
  const bool large = type == 5, small = type == 7;
  m_logo->hidden(!large && !small);
  if (large) m_logo->size(166.5 * m_scale, 214 * m_scale).top(0);
  if (small) m_logo->size(137 * m_scale, 106 * m_scale).top(40 * m_scale);
  if (large || small) m_logo->image(reason["bride_icon"].text());
  // `showTag` stands last because it also fills the tag; it runs only for types that are neither 0
  // nor shown by the logo.
  m_tag->gone(type == 0 || large || small || !showTag(reason));
}

bool RecommendCellPresent::showTag(const Value& reason) {
  const std::string text = reason["reason"].text(), icon = reason["tag_icon"].text();
  // An icon's text of fewer than 4 characters counts as missing. With no words either, the tag is
  // left untouched and reported as not to be shown.
  const bool hasIcon = icon.size() >= 4;
  if (text.empty() && !hasIcon) return false;
  m_tagText->text(text).color(readColor(reason["reason_color"].text(), "000000"));
  m_tagIcon->image(hasIcon ? icon : "").gone(!hasIcon);
  const Color top = readColor(reason["tag_color"].text(), "FFFFFF");
  const std::string second = reason["tag_color2"].text();
  // Without a second colour the first fills the whole tag.
  showGradient(*m_tag, top, second.empty() ? top : readColor(second, "FFFFFF"));
  return true;
}

void RecommendCellPresent::showBottom(const Value& info, int countType) {
  const std::string city = info["city"].text();
  // Kind 1 shows the city with the number of people and no heat; kind 2, also taken when the room
  // names none, shows a shortened city followed by the heat.
  if (countType == 1) m_city->text(city + "·" + info["count"].text("0") + "人").gone(false);
  if (countType == 2) m_city->text(m_hall.app().substringToIndex(5, city) + "·").gone(city.empty());
  // The small distance is only needed when a city stands before the icon.
  m_hotIcon->gone(countType == 1).marginLeft(city.empty() ? 0 : 2.5);
  m_hot->gone(countType == 1).text(shortCount(info["hot"].isNone() ? Value(0) : info["hot"], HallForm));
}

void RecommendCellPresent::willAppear(const Value& room) {
  // The packet may have stopped while the card was out of sight, so it is started again, but not
  // if it is still running.
  if (m_packet && !m_packet->playing()) m_packet->play("red_packet");
  const Cover cover = coverOf(room);
  const std::string source = room["recommend_reason"]["resource_url"].text();
  // A cell used before may still hold another room's picture; the empty source clears it.
  m_picture->gone(cover != Picture).image(cover == Picture ? source : "");
  m_movie->gone(cover != Movie);
  // Stopped in every case, so that a film of the room before does not run on hidden or under the
  // new one.
  m_movie->stop();
  if (cover == Movie) m_movie->play(source);
}

}  // namespace kx::hall
