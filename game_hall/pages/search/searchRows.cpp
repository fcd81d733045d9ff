/*
 * Builds the blocks that stand below the search input. The public functions append views to the
 * column they are given; a tap handler copies the text it needs and hands it to the caller's
 * callback, which does the opening, searching or clearing. Cards and pills are sized from the
 * width passed in, so a new width needs the blocks to be built again.
 */
#include "game_hall/pages/search/searchRows.h"

#include <random>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/KXVelaSexTagView.h"
#include "foundation/widgets/userTags.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::hall {
namespace {

constexpr double Edge = 15;

void addRecentRoom(HostView& row, double width, const Value& room, const OpenGoto& open) {
  HostView& card = row.add<HostView>().size(width, 172.5).corner(10).background({250, 250, 250});
  card.onTap([open, to = room["gotoStr"].text()] { open(to); });
  HostImageView& host = card.add<HostImageView>().image(room["host"].text()).size(60, 60).corner(30);
  host.background({243, 243, 243}).top(12).centerX();
  HostLabel& tag = card.add<HostLabel>().text("主持人").font(8, Weight::Bold).color(Blue).align(Align::Center);
  tag.background(white()).size(34, 13).corner(6.5).top(65).centerX();
  HostLabel& name = card.add<HostLabel>().text(cutText(room["name"].text(), 7)).font(13, Weight::Medium).color(Ink);
  name.maxWidth(width - 6).top(84).centerX();
  // The count is shown together with a game or not at all: "闲聊" and 3 give "闲聊·3", and without a
  // game the label stays empty.
  const std::string game = room["gameinfo"]["desc"].text();
  HostLabel& state = card.add<HostLabel>().text(game.empty() ? "" : game + "·" + room["count"].text()).font(11);
  state.color(Quiet).maxWidth(width - 6).top(105).centerX();
  HostLabel& enter = card.add<HostLabel>().text("进入").font(13, Weight::Medium).color(white()).align(Align::Center);
  enter.background(Blue).size(58, 30).corner(15).bottom(12).centerX();
}

// Picks one of two phrases by bit 8 of a random number, drawn anew per call, so a person can get
// other words when the row is built again. The bool is the first index: 0 for her, 1 for him.
std::string_view praiseOf(bool isMan) {
  static constexpr std::string_view Words[2][2] = {{"·她很受欢迎~", "·她魅力迷人~"}, {"·他很受欢迎~", "·他超级会撩~"}};
  static thread_local std::minstd_rand random{std::random_device{}()};
  return Words[isMan][random() >> 8 & 1];
}

void addTags(HostView& row, const Value& person) {
  row.add<KXVelaSexTagView>().centerY().update(person["sex"].text(), person["age"].text());
  const Value vip = person["vip"];
  const auto isSet = [](const Value& mark) { return mark.text() == "1"; };
  // is_vip alone decides whether there is a tag. Somebody with is_vip "0" and is_svip "1" gets
  // none.
  if (isSet(person["is_vip"])) addVipTag(row, isSet(vip["year"]), isSet(person["is_svip"]), vip["active_level"]);
  // Needs a level above 0 and an icon. Level 29 is drawn at 31 by 12, level 30 at 35 by 18.
  const double fortune = person["fortune_level"].num();
  if (fortune > 0 && !person["fortune_icon"].text().empty())
    addPictureTag(row, person["fortune_icon"], fortune >= 30 ? Size{35, 18} : Size{31, 12});
}

}  // namespace

void addHeading(HostView& column, std::string_view text) {
  HostView& line = column.add<HostView>().width(Dim::match()).height(34);
  line.add<HostLabel>().text(text).font(12, Weight::Bold).color(Ink).left(Edge).centerY();
}

void addHistory(HostView& column, double width, const std::vector<std::string>& oldestFirst,
                const std::function<void(const std::string& number)>& chosen, std::function<void()> clear) {
  constexpr int Columns = 3;
  constexpr double Gap = 18, LineGap = 10, Height = 30, Top = 34.5;
  // 66 is both edges and two gaps: 2 × 15 + 2 × 18. At a width of 375 a pill is 103 wide, and the
  // three start at 15, 136 and 257, ending at 360.
  const double each = (width - 66) / Columns;
  // Room for one line of pills or two. Two lines hold the six numbers that SearchHistory keeps; a
  // longer list would run out of the block.
  HostView& block = column.add<HostView>().width(Dim::match()).height(oldestFirst.size() > Columns ? 125 : 85);
  block.add<HostLabel>().text("搜索历史").font(12, Weight::Bold).color(Ink).left(Edge).top(12);
  HostLabel& forget = block.add<HostLabel>().text("清除").font(12, Weight::Bold).color(Quiet).right(Edge).top(12);
  forget.onTap(std::move(clear));
  for (std::size_t at = 0; at < oldestFirst.size(); ++at) {
    const std::string& number = oldestFirst[oldestFirst.size() - 1 - at];
    HostLabel& pill = block.add<HostLabel>().text(number).font(14).color(Ink).align(Align::Center);
    pill.background(Hairline).size(each, Height).corner(15).left(Edge + double(at % Columns) * (each + Gap));
    // The handler copies the number because the list belongs to the caller and may be gone by the
    // time of a tap.
    pill.top(Top + double(at / Columns) * (Height + LineGap)).onTap([chosen, number] { chosen(number); });
  }
}

void addRecentRooms(HostView& column, double width, const Value& rooms, const OpenGoto& open) {
  addHeading(column, "最近去过");
  HostScrollView& scroll = column.add<HostScrollView>().across().indicator(false).width(Dim::match()).height(186);
  scroll.marginTop(10);
  HostLinearLayout& row = scroll.add<HostLinearLayout>().across().gap(6).padding({Edge, 0, Edge, 0});
  // Three cards, their gaps and the left edge leave 17 of the width free, where a fourth card
  // shows its edge: at 375 it starts at 358.
  for (const Value& room : rooms.items()) addRecentRoom(row, (width - 50) / 3, room, open);
}

void addRecommended(HostView& column, const Value& person, const OpenGoto& open) {
  HostView& row =
      column.add<HostView>().width(Dim::match()).height(98).onTap([open, to = person["gotoStr"].text()] { open(to); });
  HostImageView& avatar = row.add<HostImageView>().image(person["avatar"].text()).size(70, 70).corner(35);
  avatar.background({243, 243, 243}).left(18).centerY();
  HostLinearLayout& lines = row.add<HostLinearLayout>().gap(6).left(101).centerY().maxWidth(270);
  lines.add<HostLabel>().text(person["name"].text()).font(16).color(Ink);
  addTags(lines.add<HostLinearLayout>().across().gap(3).height(18), person);
  HostLinearLayout& words = lines.add<HostLinearLayout>().across();
  words.add<HostLabel>().text(person["gameinfo"]["desc"].text()).font(13, Weight::Bold).color(Ink);
  words.add<HostLabel>().text(praiseOf(person["sex"].text() == "M")).font(13).color(Quiet);
}

}  // namespace kx::hall
