/*
 * Builds the large effects of the couple game, each a film in a StageEffect that the caller owns.
 * For couples, heads, names and heart values are laid over the film as children of the effect's
 * own view. Sizes are written for a fixed drawing width and mostly multiplied by a scale, so they
 * have to change together with the width they were drawn for. The end of a film is reported
 * through `over`.
 */
#include "game_room/modes/couple_show/coupleEffects.h"

#include <algorithm>
#include <string>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/coupleLevels.h"
#include "game_room/modes/couple_show/coupleLook.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color HeartRed{231, 93, 76};

// A round picture in its frame.
HostView& addHead(RoomContext& room, HostView& parent, const std::string& avatar, double frame, double side) {
  HostView& head = parent.add<HostView>().size(frame, frame);
  head.add<HostImageView>().image(room.bridge().pictureUrl(avatar)).size(side, side).corner(side / 2).center();
  // The frame is added after the picture and so covers its edge: in a frame of 84.5 the picture is
  // 78.8 wide.
  head.add<HostImageView>().image("couple_frame").fill();
  return head;
}

// ---- The couples are made known

void addPartner(HostView& column, const Couple::Partner& partner, double scale) {
  HostLinearLayout& lines = column.add<HostLinearLayout>().width(84.5 * scale);
  lines.add<HostLabel>()
      .text(partner.name)
      .font(13 * scale, Weight::Bold)
      .color(white())
      .maxWidth(52 * scale)
      .centerX();
  HostLinearLayout& hearts = lines.add<HostLinearLayout>().across().gap(2).centerX();
  hearts.add<HostImageView>().image("heart").size(8 * scale, 8 * scale).centerY();
  hearts.add<HostLabel>().text(shortNumber(partner.hearts)).font(10 * scale).color(white()).centerY();
}

// The two numbers belong together: 265 - 2 * 55 leaves 155 for two heads of 84.5, which make 169
// and so overlap by 14.
constexpr double HeadsLeft = 55, HeadsOverlap = 14;  // in an item drawn 265 points wide
HostView& addCouple(RoomContext& room, HostView& view, const Couple& couple, double scale, double rightFlagTop) {
  HostLinearLayout& column = view.add<HostLinearLayout>().width(265 * scale);
  column.add<HostLabel>().text("人气情缘值").font(11 * scale, Weight::Bold).color(CoupleGold).centerX();
  column.add<HostLabel>()
      .text(shortNumber(couple.hearts()))
      .font(22 * scale, Weight::Semibold)
      .color(CoupleGold)
      .centerX();
  HostView& heads = column.add<HostView>().size(265 * scale, 84.5 * scale).marginTop(10);
  heads.add<HostImageView>().image("couple_flag_left").size(59.5 * scale, 9.5 * scale).left(0).top(61.5 * scale);
  heads.add<HostImageView>()
      .image("couple_flag_right")
      .size(85.5 * scale, 11 * scale)
      .right(0)
      .top(rightFlagTop * scale);
  addHead(room, heads, couple.first.avatar, 84.5 * scale, 78.8 * scale).left(HeadsLeft * scale);
  addHead(room, heads, couple.second.avatar, 84.5 * scale, 78.8 * scale).right(HeadsLeft * scale);
  // The negative gap repeats the overlap of the heads, so that each name column stands under its
  // own head.
  HostLinearLayout& names = column.add<HostLinearLayout>().across().gap(-HeadsOverlap * scale).centerX().marginTop(10);
  for (const auto& partner : {couple.first, couple.second}) addPartner(names, partner, scale);
  return column;
}

// ---- The end of a game

constexpr double SlideDelay = 0.06, SlideSeconds = 0.24;

void slideIn(RoomContext& room, HostView& view, double from, double to) {
  // The view is placed at its goal and the animation shifts it from there, starting at from - to
  // and ending at 0. It stays hidden through the delay, or it would be seen at the goal before it
  // slides in.
  view.left(to).hidden();
  room.page()
      .animate(view)
      .x(from - to, 0)
      .after(SlideDelay)
      .seconds(SlideSeconds)
      .curve(Curve::Accel)
      .onStart(view, [&view] { view.hidden(false); })
      .start();
}

// Two levels of love have one effect, all above have the last.
constexpr struct {
  std::string_view movie, sound;
} finishes[] = {{"couple_finish_1", "lcnm/couple_finish_1.mp3"},
                {"couple_finish_2", "lcnm/couple_finish_2.mp3"},
                {"couple_finish_3", "lcnm/couple_finish_3.mp3"}};
constexpr Color RichValue{255, 122, 0};

void addValue(HostView& view, std::int64_t hearts, double bottom) {
  const ShortNumber parts = shortNumberParts(hearts);
  // A unit means that the number has been shortened, and such a value gets the colour of its own.
  const bool isRich = !parts.unit.empty();
  // `bottom` is the lower edge of the whole group, arrow included, so callers can set it just
  // above the heads.
  HostView& group = view.add<HostView>().height(42.5).centerX().top(bottom - 42.5);
  HostLabel& value =
      group.add<HostLabel>().font(20, Weight::Semibold).color(isRich ? RichValue : HeartRed).height(36.5);
  value.text(StyledText(parts.number).add(parts.unit, clear(), parts.unit == "万" ? 18 : 17, Weight::Bold));
  // The side padding of 34 keeps the digits clear of the hearts, which reach in to 10.5 + 16 =
  // 26.5.
  value.padding({34, 0, 34, 0})
      .corner(18)
      .background(Gradient{{{255, 250, 240}, {255, 222, 190}}, Gradient::TopToBottom});
  // The group is 6 points higher than the plate. The arrow of 11.5 stands at its foot and so
  // reaches 5.5 into the plate.
  group.add<HostImageView>().image("love_arrow").size(20, 11.5).centerX().bottom(0);
  group.add<HostImageView>().image("heart").size(16, 16).left(10.5).top(10);
  group.add<HostImageView>().image("heart").size(16, 16).right(10.5).top(10);
}

}  // namespace

std::unique_ptr<StageEffect> showCoupleFailed(RoomContext& room, HostView& layer, std::function<void()> over) {
  // The film is drawn for a width of 375. On a column of 750 it starts at 362 and is 500 high.
  const double width = room.screen().column, scale = width / 375;
  const StageEffect::Look look{"couple_failed", {0, 181 * scale, width, 250 * scale}, black(0.5)};
  return std::make_unique<StageEffect>(room, layer, look, std::move(over));
}

std::unique_ptr<StageEffect> showCouplesFound(RoomContext& room, HostView& layer, const std::vector<Couple>& couples,
                                              std::function<void()> over) {
  const Rect place = StageEffect::covering(room);
  // The later couples are shrunk so that their heads measure 70 instead of 84.5 before scaling.
  const double scale = place.width / 360, smaller = scale * 70 / 84.5;
  // An empty list takes the film for one couple too, and the loop below then adds nothing to it.
  const StageEffect::Look look = couples.size() < 2
                                     ? StageEffect::Look{"couple_found_1", place, clear(), "lcnm/couple_found_1.mp3"}
                                     : StageEffect::Look{"couple_found_2", place, clear(), "lcnm/couple_found_2.mp3"};
  auto effect = std::make_unique<StageEffect>(room, layer, look, std::move(over));
  // Added before the couples, so that the dark layer lies behind them.
  coverPage(effect->view().add<HostView>().background(black(0.1)));
  int number = 0;
  for (const Couple& couple : couples) {
    const bool isFirst = ++number == 1;
    HostView& view = addCouple(room, effect->view(), couple, isFirst ? scale : smaller, isFirst ? 13 : 2);
    // A single couple stands at 220. With several, the first moves up to 150 to make room for the
    // others at 332.
    view.top(place.y + scale * (!isFirst ? 332 : couples.size() == 1 ? 220 : 150)).centerX();
    // An item may reach past the screen with its empty margin. At scale 1 the margin is 55 * 70 /
    // 84.5, about 45.6, so the limit is -37.6 and leaves the head 8 points from the edge.
    const double edge =
        std::max(place.x - 19 * scale, 8 - HeadsLeft * smaller);  // on narrow screens the heads stay whole
    // Of three couples the second and third share the lower row, one at each side. With two, the
    // second stays in the middle.
    if (couples.size() == 3 && number == 2) view.left(edge);
    if (couples.size() == 3 && number == 3) view.right(edge);
    if (isFirst) {
      room.page().animate(view.alpha(0)).alpha(0, 1).seconds(0.5).start();
    } else {
      // The first couple fades in at once, the others appear after 1.2 seconds. The view is handed
      // over with the timer because the function holds only a reference to it.
      room.page().after(1.2, view.hidden(), [&view] { view.hidden(false); });
    }
  }
  return effect;
}

std::unique_ptr<StageEffect> showCoupleFinish(RoomContext& room, HostView& layer, const Couple& couple,
                                              std::function<void()> over) {
  const Rect place = StageEffect::covering(room);
  const double scale = place.width / 360, frame = 86 * scale, side = 80 * scale, screen = room.screen().column;
  // The picture is centred in its frame: at scale 1 it begins (86 - 80) / 2 = 3 points below the
  // top of the frame.
  const double top = place.y + place.height * 427 / 1280, pictureTop = top + (frame - side) / 2;
  // Level 1 gives the first film, 2 and 3 the second, 4 and 5 the third. The minimum keeps higher
  // levels on the third.
  const auto& [movie, sound] = finishes[std::min(getLCNMLevelWithNum(couple.hearts()).level / 2, 2)];
  auto effect =
      std::make_unique<StageEffect>(room, layer, StageEffect::Look{movie, place, clear(), sound}, std::move(over));

  // The first partner starts outside the left edge and the second outside the right. On a place
  // 360 wide they stop 105 and 170 points from its left side, so frames of 86 overlap by 21.
  const struct {
    const Couple::Partner& partner;
    double from, to;
  } partners[] = {{couple.first, -frame, place.x + place.width * 210 / 720},
                  {couple.second, screen + frame, place.x + place.width * 340 / 720}};
  for (const auto& [partner, from, to] : partners) {
    slideIn(room, addHead(room, effect->view(), partner.avatar, frame, side).top(top), from, to);
  }
  addValue(effect->view(), couple.hearts(), pictureTop - 4.5);
  // The names come in a second pass, so that they lie above both heads and the value.
  for (const auto& [partner, from, to] : partners) {
    HostLabel& name = effect->view().add<HostLabel>().text(partner.name).font(12 * scale, Weight::Bold).color(white());
    // Each name is as wide as the frame and slides along the same way, so it stays under its head.
    // At scale 1 the padding of (86 - 47) / 2 = 19.5 on both sides leaves 47 for the text.
    slideIn(room,
            name.width(frame)
                .padding({(frame - 47 * scale) / 2, 0, (frame - 47 * scale) / 2, 0})
                .align(Align::Center)
                .top(pictureTop + side + 14),
            from, to);
  }
  return effect;
}

}  // namespace kx::room
