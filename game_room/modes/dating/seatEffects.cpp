/*
 * Builds two small seat films from tables in which a row holds a picture, its size, its place and
 * its key frames. burstLight and risingHearts lay the views of their table into a box of 100 by
 * 100, set that box by a given point, and return the film to the caller, who owns it. The tables
 * point at the key-frame arrays and do not copy them, so the arrays must live as long as the
 * tables.
 */
#include "game_room/modes/dating/seatEffects.h"

#include <string_view>

#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr Size Box{100, 100};

// ---- The burst light

constexpr KeyFrame beat[] = {{0, 1},     {150, 1}, {150, 0.9}, {150, 1}, {150, 0.9}, {150, 1},
                             {150, 0.9}, {150, 1}, {150, 0.9}, {150, 1}, {150, 0.9}, {150, 1}};
// A frame's time counts from the frame before it. The beat above has 11 steps of 150 ms, 1650 in
// all, just as long as this half turn, so a change to one length needs the same change in the
// other.
constexpr KeyFrame turn[] = {{0, 1, 1, {}, {}, 0}, {1650, 1, 1, {}, {}, 180}};
constexpr KeyFrame firstSpark[] = {
    {0, 0, 0, {}, {}, 0}, {350, 1, 1, {}, {}, 0}, {700, 1, 1, {}, {}, 42}, {300, 0, 0, {}, {}, 50}};
// The second frame changes nothing and so holds the spark back, here for 100 ms and in thirdSpark
// for 250.
constexpr KeyFrame secondSpark[] = {
    {0, 0, 0, {}, {}, 0}, {100, 0, 0, {}, {}, 0}, {750, 1, 1, {}, {}, 35.36}, {300, 0, 0, {}, {}, 41.46}};
constexpr KeyFrame thirdSpark[] = {
    {0, 0, 0, {}, {}, 0}, {250, 0, 0, {}, {}, 0}, {700, 1, 1, {}, {}, 40.24}, {350, 0, 0, {}, {}, 45.12}};

// middle is the picture's centre within the box. A row without frames stands still.
const struct {
  std::string_view picture;
  Size size;
  Point middle;
  std::span<const KeyFrame> frames;
} burst[] = {{"dating_rays", {45, 45}, {50, 50.5}, turn},
             {"heart_white", {30, 30}, {50, 50.5}, {}},
             {"heart", {22, 22}, {50, 50.5}, beat},
             {"dating_spark", {23, 23}, {66, 35.5}, firstSpark},
             {"dating_spark", {20, 20}, {38, 32}, secondSpark},
             {"dating_spark", {17, 17}, {40, 64.5}, thirdSpark}};

// ---- Hearts and lights that rise one after another

constexpr KeyFrame wait(double milliseconds, KeyFrame where) {
  where.milliseconds = milliseconds;
  return where;
}
constexpr KeyFrame H0{0, 0, 0, 102, 119}, H1{400, 0.53, 1, 107.8, 95}, H2{400, 1, 1, 96, 74},
    H3{350, 0.46, 1, 104.62, 64.85}, H4{300, 0, 0, 112, 57};
constexpr KeyFrame L0{0, 0, 0, 131, 104}, L1{500, 0.8, 1, 141, 89}, L2{250, 1, 1, 136, 80}, L3{250, 0.8, 1, 131, 71},
    L4{500, 0, 0, 134, 56};
// wait() repeats a frame with a time of its own, so the picture rests there. Near the start it
// delays: the hearts set out after 0, 350 and 750 ms. At the end it stretches firstHeart from 1450
// to 1800 ms, as long as secondHeart.
constexpr auto firstHeart = fromCorner(Box, std::array{H0, H1, H2, H3, H4, wait(350, H4)}),
               secondHeart = fromCorner(Box, std::array{H0, wait(350, H0), H1, H2, H3, H4}),
               thirdHeart = fromCorner(Box, std::array{H0, wait(750, H0), H1, H2, H3, H4}),
               firstLight = fromCorner(Box, std::array{L0, L1, L2, L3, L4, wait(350, L4)}),
               secondLight = fromCorner(Box, std::array{L0, wait(300, L0), L1, L2, L3, L4}),
               thirdLight = fromCorner(Box, std::array{L0, wait(650, L0), L1, L2, L3, L4});

const struct {
  std::string_view picture;
  double side;
  Point place;
  std::span<const KeyFrame> frames;
} rising[] = {{"love_heart", 21, {51, 59.5}, firstHeart},    {"love_heart", 21, {37, 60}, secondHeart},
              {"love_heart", 21, {51, 59.5}, thirdHeart},    {"dating_spark", 10, {55.5, 57}, firstLight},
              {"dating_spark", 10, {37, 59.5}, secondLight}, {"dating_spark", 10, {22.5, 63.5}, thirdLight}};

}  // namespace

std::unique_ptr<SeatAnimation> burstLight(PageHost& page, HostView& seat, Point middle) {
  auto film = std::make_unique<SeatAnimation>(page, seat, Box, SeatAnimation::WhileShown);
  film->contentView().left(middle.x - Box.width / 2).top(middle.y - Box.height / 2);
  for (const auto& [picture, size, center, frames] : burst) {
    HostImageView& view = film->contentView().add<HostImageView>().image(picture).size(size.width, size.height);
    view.left(center.x - size.width / 2).top(center.y - size.height / 2);
    if (!frames.empty()) film->add(view, frames);
  }
  return film;
}

std::unique_ptr<SeatAnimation> risingHearts(PageHost& page, HostView& board, Point from) {
  constexpr double Above = 30;
  auto film = std::make_unique<SeatAnimation>(page, board, Box, SeatAnimation::WhileShown);
  // The box's centre lies 30 above the given point: from (200, 300) it begins at (150, 220).
  film->contentView().left(from.x - Box.width / 2).top(from.y - Box.height / 2 - Above);
  for (const auto& [picture, side, place, frames] : rising) {
    // place is the top left corner here, not the centre as in burst. The anchor makes a picture
    // grow out of its bottom right corner, and alpha 0 hides it until its frames run.
    HostImageView& view = film->contentView().add<HostImageView>().image(picture).size(side, side).anchor(1, 1);
    film->add(view.left(place.x).top(place.y).alpha(0), frames);
  }
  return film;
}

}  // namespace kx::room
