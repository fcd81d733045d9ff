/*
 * Turns a user's card data into the row of small cards and draws them. sectionsOf walks the labels
 * of the card, finds the maker for a label in the Sections table and lets it read its own part of
 * the reply; entries sent by the server follow. The makers touch no views: they return a
 * CardSection, from which addSection builds the layout. Fields a maker leaves out stay empty, and
 * addSection reads that emptiness as a choice of layout.
 */
#include "game_room/parts/card/cardSections.h"

#include <algorithm>
#include <array>
#include <optional>

#include "foundation/text/ShortNumber.h"
#include "game_room/parts/card/KXCardAutoScrollView.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

using Colors = std::vector<Color>;

struct HunterLevel {
  std::string_view name;
  Color from, to;
};
constexpr HunterLevel NoLevel{"暂无等级", {143, 152, 178}, {112, 120, 150}};
// Level 1 stands at index 0, so level 5 is the last; 0, 6 and anything else outside falls to
// NoLevel.
constexpr std::array<HunterLevel, 5> HunterLevels{{{"初级猎人", {106, 196, 168}, {64, 156, 140}},
                                                   {"中级猎人", {92, 170, 240}, {64, 120, 214}},
                                                   {"高级猎人", {150, 124, 240}, {108, 84, 206}},
                                                   {"超级猎人", {240, 122, 160}, {214, 70, 124}},
                                                   {"超级猎王", {236, 178, 74}, {206, 132, 40}}}};

CardSection hunter(const MiniCardData& card) {
  const int level = int(card.user()["hunter"]["level"].num());
  const bool known = level >= 1 && level <= int(HunterLevels.size());
  const HunterLevel& is = known ? HunterLevels[std::size_t(level - 1)] : NoLevel;
  return {.colors = {is.from, is.to},
          .icon = "wolf_white",
          .title = "猎人等级",
          .line = StyledText(is.name),
          .closes = true,
          .relations = card.type != TYPE_HALL};
}

CardSection host(const MiniCardData& card) {
  // Level 2 gives 铜牌主持. The first title serves 0 and whatever else lies outside 1 to 4.
  constexpr std::string_view Titles[] = {"主持", "见习主持", "铜牌主持", "银牌主持", "金牌主持"};
  const Value host = card.reply["host"];
  const int level = int(host["level"].num());
  // With a picture as the background the crown is left out, so that the two do not lie over each
  // other.
  const std::string picture = host["icon"].text();
  return {.colors = {{126, 134, 240}, {92, 90, 210}},
          .background = picture,
          .icon = picture.empty() ? "crown_1" : "",
          .title = std::string(Titles[level >= 1 && level <= 4 ? level : 0]),
          .line = StyledText("查看详情"),
          .gotoText = host["goto_url"].text(),
          .statistic = "host006"};
}

CardSection wall(const MiniCardData& card) {
  const Value wall = card.reply["gift_wall"];
  StyledText count;
  // A total of 12345 reads 1.2万种礼物. The number is a run with a size of its own, 11, which scaled()
  // has to adapt.
  count.add(shortCount(wall["total"]), clear(), 11).add("种礼物");
  return {.colors = {{255, 138, 170}, {243, 84, 136}},
          .icon = "gift",
          .title = "礼物藏馆",
          .line = count,
          .gotoText = wall["goto_url"].text(),
          .statistic = "liwuqiang1"};
}

CardSection wish(const MiniCardData& card) {
  const Value wish = card.reply["wish_info"];
  // No icon and no line, because addSection puts the turning wishes in those two places.
  return {.colors = {{120, 190, 250}, {92, 140, 240}},
          .title = "礼物心愿",
          .wishes = wish["wishList"],
          .gotoText = wish["gotoUrl"].text()};
}

CardSection car(const MiniCardData& card) {
  const Value car = card.reply["nobility_infos"]["car"];
  const int kind = int(car["sub_type"].num());
  // Kind 1 shows LV. and the level, kind 2 the first four characters of the name: 一二三四五 becomes
  // 一二三四. Another kind has no line.
  const std::string line = kind == 1   ? "LV." + car["level"].text()
                           : kind == 2 ? firstCharacters(car["name"].text(), 4)
                                       : "";
  return {.colors = {{84, 96, 150}, {52, 60, 108}},
          .icon = car["show_pic"].text(),
          .title = kind == 2 ? "座驾" : "座驾等级",
          .line = StyledText(line),
          .gotoText = car["gotoStr"].text(),
          .closes = true};
}

CardSection weekGift(const MiniCardData&) {
  return {.colors = {{72, 178, 190}, {44, 128, 160}}, .icon = "trophy", .title = "本周礼王"};
}
CardSection weekStar(const MiniCardData&) {
  return {.colors = {{178, 140, 250}, {134, 98, 230}}, .icon = "star", .title = "本周之星"};
}

CardSection datePlan(const MiniCardData& card) {
  const Value plan = card.user()["dating_travel"];
  // A picture alone, without colours or title. If it is missing there is nothing to show, which is
  // why sectionsOf drops the section then.
  return {.background = plan["icon"].text(), .gotoText = plan["goto_url"].text(), .statistic = "dateplan001"};
}

// The order of these rows has no effect on the screen; that comes from labelList. A label placed
// there needs a row here, since sectionsOf uses the row it finds without a test.
constexpr struct {
  std::string_view label;
  CardSection (*make)(const MiniCardData& card);
} Sections[] = {{"wall", wall}, {"wish", wish},     {"hunter", hunter}, {"car", car},
                {"host", host}, {"gift", weekGift}, {"star", weekStar}, {"dateMeet", datePlan}};

// What the server thought of later.
CardSection fromServer(const Value& entry) {
  return {.colors = {{150, 160, 196}, {112, 122, 164}},
          .background = entry["bg_url_v2"].text(),
          .icon = entry["icon"].text(),
          .title = entry["title"].text(),
          .line = StyledText(entry["sub_title"].text()),
          .gotoText = entry["gotoStr"].text(),
          .isServers = true};
}

// Runs carry sizes of their own, so each is multiplied: 11 becomes 22 at scale 2.
StyledText scaled(const StyledText& text, double scale) {
  StyledText all;
  for (const StyledText::Run& run : text.runs()) all.add(run.text, run.color, run.size * scale);
  return all;
}

}  // namespace

std::vector<CardSection> sectionsOf(const MiniCardData& card) {
  std::vector<CardSection> sections;
  for (const std::string& label : card.labelList) {
    const CardSection section =
        std::ranges::find(Sections, label, [](const auto& row) { return row.label; })->make(card);
    if (label != "dateMeet" || !section.background.empty()) sections.push_back(section);
  }
  // Asks for labels, not sections: without labels the server's entries are dropped as well,
  // whereas a lone dateMeet that was left out still lets them follow.
  if (card.labelList.empty()) return sections;
  for (const Value& entry : card.reply["btn_list"].items()) sections.push_back(fromServer(entry));
  return sections;
}

HostView& addSection(HostView& row, PageHost& page, const CardSection& section, double scale) {
  HostView& card = row.add<HostView>().size(102.5 * scale, 45 * scale).corner(6 * scale).clip();
  if (!section.colors.empty()) card.background(Gradient{section.colors, Gradient::TopLeftToBottomRight});
  card.add<HostImageView>().image(section.background).fill();
  const bool isServers = section.isServers;
  // At scale 1 the icon covers 9 to 36 from the left and the text begins at 39.5, or at 40.5 on
  // the server's cards.
  const double side = 27 * scale, left = (isServers ? 40.5 : 39.5) * scale;
  card.add<HostImageView>().image(section.icon).fit(PictureFit::Fit).size(side, side).left(9 * scale).centerY();

  HostLabel& title = card.add<HostLabel>().text(section.title).color(white()).left(left);
  title.font((isServers ? 11 : 10.8) * scale, Weight::Medium);
  // Wishes count as a second row although their line is empty; otherwise the title would be
  // centred and run into the progress below it.
  const bool alone = section.line.empty() && section.wishes.empty();
  if (alone) {
    title.centerY();
  } else {
    title.top(7 * scale);
  }
  HostLabel& line = card.add<HostLabel>().text(scaled(section.line, scale)).left(left);
  if (isServers) {
    line.font(10 * scale, Weight::Semibold).color(white(0.8)).bottom(9.5 * scale);
  } else {
    line.font(9.9 * scale).color(white()).bottom(8 * scale);
  }
  if (section.wishes.empty()) return card;

  const auto icon = [](HostView& place, const Value& wish) {
    place.add<HostImageView>().image(wish["giftIcon"].text()).fit(PictureFit::Fit).fill();
  };
  const auto progress = [](HostView& place, const Value& wish) {
    place.add<HostLabel>()
        .text(wish["currentNum"].text() + '/' + wish["maxNum"].text())
        .font(12, Weight::Semibold)
        .color(white())
        .centerY();
  };
  // Both views turn through the same list, one in the icon's place and one under the title. At
  // scale 1 the progress fills 23 to 37 of the card's 45 points in height.
  card.add<KXCardAutoScrollView>(page, section.wishes, icon).size(side, side).left(9 * scale).centerY();
  card.add<KXCardAutoScrollView>(page, section.wishes, progress)
      .size(50 * scale, 14 * scale)
      .left(left)
      .top(23 * scale);
  return card;
}

}  // namespace kx::room
