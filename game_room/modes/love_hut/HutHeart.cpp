/*
 * Draws a heart that fills in steps and changes to a beating one when full. The breathing glow
 * runs from the start, while showLevel switches between the still heart and the pulse, so that
 * just one of them is seen. Numbers come in through show, where heartLevel turns them into a level
 * that also decides between count and badge.
 */
#include "game_room/modes/love_hut/HutHeart.h"

#include <string>

#include "foundation/color/palette.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWDataPool.h"

namespace kx::room {
namespace {

constexpr double Top = 18.5, PillTop = 81, HeartTop = 16;
constexpr Size Meter{217, 91}, Heart{67.5, 54}, Glow{97.7, 97.7};
constexpr Color Pink{255, 77, 149};

// The picture is a square with room around its heart.
constexpr double Picture = 72, PictureTop = -12.6, FillBottom = 6.6, FillHeight = 47.4;
// Must equal the level that heartLevel returns for a full heart, as the switch to pulse and badge
// compares with it.
constexpr int Levels = 9;

constexpr KeyFrame Breath[] = {{0, 0.95, 0.75}, {1200, 1.08, 1}, {1200, 0.95, 0.75}};
// The first numbers are steps from the frame before, not times from the start: 700 and 300 make a
// round of 1000.
constexpr KeyFrame FarRing[] = {{0, 1.1, 1}, {700, 1.9, 0}, {300, 1.1, 0}};
constexpr KeyFrame MiddleRing[] = {{0, 1.1, 1}, {700, 1.7, 0.2}, {300, 1.1, 0}};
constexpr KeyFrame NearRing[] = {{0, 1.1, 1}, {600, 1.5, 0.4}, {300, 1.1, 0}};
constexpr KeyFrame Beat[] = {{0, 0.9}, {500, 1}, {500, 0.9}};

HostImageView& addHeart(HostView& in, std::string_view picture) {
  return in.add<HostImageView>().image(picture).size(Picture, Picture).centerX();
}

}  // namespace

HutHeart::HutHeart(RoomContext& room, HostView& board)
    : m_glow(room.page(), board, Glow, SeatAnimation::WhileShown),
      m_pulse(room.page(), board, Heart, SeatAnimation::WhileShown) {
  // Puts the larger glow on the heart's centre: its top is 12.65, and half of 97.7 below that is
  // 61.5, the same as 34.5 + 27 for the heart.
  m_glow.contentView().centerX().top(Top + HeartTop + (Heart.height - Glow.height) / 2);
  m_glow.add(m_glow.contentView().add<HostImageView>().image("hut_glow").fill(), Breath);
  m_glow.show(true);

  HostView& meter = board.add<HostView>().size(Meter.width, Meter.height).centerX().top(Top).touchable(false);
  m_heart = meter.add<HostView>().size(Heart.width, Heart.height).centerX().top(HeartTop);
  addHeart(*m_heart, "heart_white").top(PictureTop).alpha(0.4);
  m_filled = m_heart->add<HostView>().width(Picture).centerX().bottom(FillBottom).clip();
  // Works out to -12, which lays the coloured picture exactly over the pale one. Both hang from
  // fixed edges, so a growing clip uncovers more of the heart from below without moving it.
  addHeart(*m_filled, "hut_heart").bottom(Heart.height - Picture - PictureTop - FillBottom);

  // The pulse's view was made before the meter, so it has to be raised above it.
  m_pulse.contentView().centerX().top(Top + HeartTop).bringToFront();
  for (const std::span<const KeyFrame> ring : {std::span(FarRing), std::span(MiddleRing), std::span(NearRing)})
    m_pulse.add(addHeart(m_pulse.contentView(), "heart_white").top(PictureTop), ring);
  m_pulse.add(addHeart(m_pulse.contentView(), "hut_heart").top(PictureTop), Beat);

  const auto pill = [&board]() -> HostLabel& {
    return board.add<HostLabel>()
        .align(Align::Center)
        .height(16)
        .padding({8, 0, 8, 0})
        .corner(8)
        .centerX()
        .top(PillTop);
  };
  m_count = pill().text("0/0").font(9, Weight::Bold).color(Pink).background(white(0.72));
  m_badge = pill().text("亲密爱人").font(10, Weight::Semibold).color(white()).minWidth(73).hidden();
  m_badge->background(Gradient{{{255, 122, 180}, Magenta}, Gradient::LeftToRight});
  showLevel(0);
}

void HutHeart::show(std::int64_t value, std::int64_t threshold) {
  const int level = heartLevel(value, threshold);
  showLevel(level);
  m_count->text(std::to_string(value) + "/" + std::to_string(threshold)).hidden(level == Levels);
  m_badge->hidden(level != Levels);
}

void HutHeart::showLevel(int level) {
  // The height is a double, so nothing is lost in the division: level 3 gives 47.4 * 3 / 9 = 15.8.
  m_filled->height(FillHeight * level / Levels);
  m_heart->hidden(level == Levels);
  m_pulse.show(level == Levels);
}

}  // namespace kx::room
