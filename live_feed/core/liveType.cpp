/*
 * Turns the number in a row into a LiveType and shows that as a coloured badge. The type is the
 * index into Words, so the table must keep the order of the enum.
 */
#include "live_feed/core/liveType.h"

#include <string_view>

namespace kx::live {
namespace {

struct Word {
  std::string_view text;
  Color start, end;
};
constexpr Word Words[] = {
    {},
    {"官方", {255, 176, 32}, {255, 122, 24}},
    {"直播", {255, 53, 147}, {255, 12, 91}},
    {},
    {"电台", {150, 117, 255}, {112, 76, 245}},
    {"连麦", {64, 186, 255}, {46, 130, 250}},
    {"聊天", {52, 211, 172}, {22, 178, 140}},
    {"表演", {255, 121, 198}, {207, 72, 232}},
};

}  // namespace

LiveType liveTypeOf(const Value& row) {
  const auto type = row["type"].whole();
  // Zero, negative numbers and those from 8 up become Unknown, which keeps the index inside Words.
  return type > 0 && type < std::int64_t(std::size(Words)) ? LiveType(type) : LiveType::Unknown;
}

LiveBadge::LiveBadge() {
  font(10, Weight::Semibold)
      .color(white())
      .align(Align::Center)
      .height(Height)
      .corner(Height / 2)
      .padding({6, 0, 6, 0})
      .gone();
}

void LiveBadge::show(LiveType type) {
  const Word& word = Words[int(type)];
  // Unknown and NotLive have no text, which hides the badge.
  text(word.text).background(Gradient{{word.start, word.end}}).gone(word.text.empty());
}

}  // namespace kx::live
