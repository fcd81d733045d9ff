/*
 * Builds the effects of a matchmaking show from tables of key frames and from full-room films. The
 * seat effects add pictures to a small stage of fixed size, pair each with its frames and start
 * them together, so waits written into the frames set the rhythm. The two room effects wrap a
 * StageEffect, lay texts and heads over its film and hand on the callback for its end. The caller
 * holds the returned object for as long as the effect shall be seen.
 */
#include "game_room/modes/matchmaking/marryEffects.h"

#include <array>
#include <string>
#include <string_view>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/matchmaking/guestLines.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

// ---- Films, drawn by tables: time, scale, opacity, place and turn

constexpr Size Hearts{100, 100}, Broken{88, 60};
constexpr Size Heart{44.5, 42};

// Times are milliseconds since the frame before, not since the start: this heart rises for 500 +
// 750 = 1250 ms and is gone at the end.
constexpr auto aixin = fromCorner(
    Hearts, std::array<KeyFrame, 3>{{{0, 0.5, 0.3, -77, 26}, {500, 0.7, 0.7, -45.8, -12.4}, {750, 1, 0, 1, -70}}});
// A pair of frames at opacity 0 is a wait, and a frame with time 0 jumps to where the rise begins.
// The hearts thus set off after 0, 200, 500, 800 and 1000 ms, and each then rises for 1250 ms.
constexpr auto aixin0 = fromCorner(Hearts, std::array<KeyFrame, 5>{{{0, 0, 0, 0, 0},
                                                                    {200, 0, 0, 0, 0},
                                                                    {0, 0.3, 0, -73, 29},
                                                                    {500, 0.5, 0.8, -35, -7.4},
                                                                    {750, 0.8, 0, 22, -62}}});
constexpr auto aixin1 = fromCorner(Hearts, std::array<KeyFrame, 5>{{{0, 0.4, 0, -79, 27, 30},
                                                                    {500, 0.4, 0, -79, 27, 5},
                                                                    {0, 0.4, 0.2, -79, 27, 5},
                                                                    {500, 0.7, 0.52, -53.4, -14.2, 5},
                                                                    {750, 0.9, 0, -15, -76, 5}}});
constexpr auto aixin2 = fromCorner(Hearts, std::array<KeyFrame, 5>{{{0, 0.5, 0, -74, 36},
                                                                    {800, 0.2, 0, -74, 36},
                                                                    {0, 0.2, 0, -74, 36},
                                                                    {500, 0.52, 0.8, -47.2, 2},
                                                                    {750, 1, 0, -7, -49}}});
constexpr auto aixin3 = fromCorner(Hearts, std::array<KeyFrame, 5>{{{0, 0.2, 0, -63, 46, 25},
                                                                    {1000, 0.2, 0, -63, 46, 25},
                                                                    {0, 0.2, 0.4, -63, 46, 25},
                                                                    {500, 0.4, 0.8, -23.8, 7.2, 25},
                                                                    {750, 0.6, 0, 35, -51, 25}}});
constexpr std::span<const KeyFrame> risingHearts[] = {aixin, aixin0, aixin1, aixin2, aixin3};

// Pops up within 200 ms, shrinks, trembles between -24 and -10 degrees and vanishes at 550 ms, the
// sum of all its times. The halves below wait for just that moment, so a change here has to be
// made there too.
constexpr auto xin = fromCorner(Broken, std::array<KeyFrame, 8>{{{0, 0, 1, 69.68, {}, -19},
                                                                 {200, 0.8, 1, 69.68, {}, -19},
                                                                 {100, 0.5, 1, 69.68, {}, -19},
                                                                 {50, 0.5, 1, 67.68, {}, -24},
                                                                 {50, 0.5, 1, 69.68, {}, -19},
                                                                 {50, 0.5, 1, 72.68, {}, -10},
                                                                 {50, 0.5, 1, 69.68, {}, -19},
                                                                 {50, 0.5, 0, 69.68, {}, -19}}});
constexpr KeyFrame sui[] = {{0, 0.5, 0}, {550, 0.5, 1}};
// Unseen for 550 ms, then there at once. The half swings from -9 to 8 degrees and settles at 7;
// its partner mirrors this from 9 over -6 to -5, so that they fall apart.
constexpr KeyFrame xinYou[] = {{0, {}, 0, {}, {}, -9},
                               {550, {}, 0, {}, {}, -9},
                               {0, {}, 1, {}, {}, -9},
                               {100, {}, 1, {}, {}, 8},
                               {100, {}, 1, {}, {}, 7}};
constexpr KeyFrame xinZuo[] = {{0, {}, 0, {}, {}, 9},
                               {550, {}, 0, {}, {}, 9},
                               {0, {}, 1, {}, {}, 9},
                               {100, {}, 1, {}, {}, -6},
                               {100, {}, 1, {}, {}, -5}};

// One beat lasts 250 + 500 + 1500 = 2250 ms, and after 750 ms more the next begins at 3000. With
// heatTwo beating at 1000 and 4000 and heatThree at 2000, there is one beat for each second of the
// countdown.
constexpr KeyFrame heatOne[] = {{0, 0, 0},   {250, 0.3, 1}, {500, 0.65, 0.6}, {1500, 0.9, 0},
                                {750, 0, 0}, {250, 0.3, 1}, {500, 0.65, 0.6}, {1500, 0.9, 0}};
constexpr KeyFrame heatTwo[] = {{0, 0, 0},   {1000, 0, 0},  {250, 0.3, 1},    {500, 0.65, 0.6}, {1500, 0.9, 0},
                                {750, 0, 0}, {250, 0.3, 1}, {500, 0.65, 0.6}, {1500, 0.9, 0}};
constexpr KeyFrame heatThree[] = {{0, 0, 0}, {2000, 0, 0}, {250, 0.3, 1}, {500, 0.65, 0.6}, {1500, 0.9, 0}};
// The number waits `after` ms unseen, drops from four times its size to 0.8 in 150 ms, settles at
// 1, holds, and fades while it grows, 1250 ms in all. The next one comes after 1000 ms, so the two
// overlap for 250 ms. Without a wait the first frames already show it faintly, at opacity 0.3.
constexpr std::array<KeyFrame, 6> digit(double after) {
  return {{{0, after ? 0. : 4, after ? 0 : 0.3},
           {after, 4, after ? 0 : 0.3},
           {150, 0.8, 1},
           {100, 1, 1},
           {500, 1, 1},
           {500, 1.3, 0}}};
}
constexpr std::array digits{digit(0), digit(1000), digit(2000), digit(3000), digit(4000)};

// The anchor comes in points of the picture and is handed on as a share of its size: {1, 38} in
// 27.5 by 38.5 becomes about 0.04 and 0.99, the lower left corner.
HostView& addPicture(HostView& parent, std::string_view picture, Rect place, Point anchor) {
  return parent.add<HostImageView>().image(picture).placeAt(place).anchor(anchor.x / place.width,
                                                                          anchor.y / place.height);
}

}  // namespace

// `at` is the middle of the hearts in the seat's coordinates, hence half of the stage is taken off
// on both axes.
std::unique_ptr<SeatAnimation> showAixin(PageHost& page, HostView& seat, Point at, double scale) {
  auto film = std::make_unique<SeatAnimation>(page, seat, Hearts, SeatAnimation::WhileShown);
  film->contentView().left(at.x - Hearts.width / 2).top(at.y - Hearts.height / 2).scale(scale);
  for (const auto frames : risingHearts) {
    film->add(addPicture(film->contentView(), "heart", {80, 100, Heart.width, Heart.height}, {15, 36.5}), frames);
  }
  film->show(true);
  return film;
}

// Plays the whole heart and its two halves in one film, whose frames alone decide which of them is
// seen. The view takes no touches, so that the seat below can still be tapped. m_film is declared
// after m_view and therefore destroyed before it.
KXWolfRoomModeSSXLAnimationXinsui::KXWolfRoomModeSSXLAnimationXinsui(PageHost& page, HostView& seat, Point at,
                                                                     double scale, std::optional<Rect> mark)
    : m_view(seat.add<HostView>().size(Broken.width, Broken.height).touchable(false)), m_film(page) {
  m_view->left(at.x - Broken.width / 2).top(at.y - Broken.height / 2).scale(scale);
  const auto add = [this](HostView& view, std::span<const KeyFrame> frames) {
    m_film.add(Ref<HostView>(view), frames);
  };
  add(addPicture(*m_view, "heart", {31, 10, Heart.width, Heart.height}, {Heart.width / 2, Heart.height / 2}), xin);
  // A line half a point high on which both halves stand, reaching up out of it by their negative
  // tops. Their anchors fall at {25, 1} and {26, -0.5} of this line, almost the same point, so
  // they open like a hinge.
  HostView& crack = m_view->add<HostView>().placeAt({19.5, 40.5, 51.5, 0.5});
  add(crack, sui);
  add(addPicture(crack, "marry_heart_right", {25, -38.5, 27.5, 38.5}, {1, 38}), xinYou);
  add(addPicture(crack, "marry_heart_left", {0, -35.5, 25, 36.5}, {25, 36.5}), xinZuo);
  // The mark is copied into the callback, as the constructor has long returned when the film ends.
  // Without a mark the halves stay as the last frames left them.
  m_film.play([this, mark] {
    if (!mark) return;
    // The halves have to go first, since the same view now shrinks to the mark and would carry
    // them along. The scale returns to 1 because the mark's size is final.
    m_view->removeAll();
    m_view->placeAt(*mark).scale(1).add<HostImageView>().image("heart_broken").fill();
  });
}

// All numbers lie on one another in the middle, and their frames let them appear in turn.
std::unique_ptr<SeatAnimation> showDaojishi(PageHost& page, HostView& layer) {
  auto film = std::make_unique<SeatAnimation>(page, layer, Size{300, 300}, SeatAnimation::WhileShown);
  HostView& box = film->contentView().center();
  for (const std::span<const KeyFrame> frames : {std::span<const KeyFrame>(heatOne), {heatTwo}, {heatThree}}) {
    film->add(box.add<HostImageView>().image("marry_pulse").size(306.5, 239).center(), frames);
  }
  // The first round writes 5 and starts at once, the last writes 1 and starts after 4000 ms.
  // `digits` needs an entry for each second, so it has to grow with DaojishiSeconds.
  for (int i = 0; i < DaojishiSeconds; ++i) {
    HostLabel& number =
        box.add<HostLabel>().text(std::to_string(DaojishiSeconds - i)).font(50, Weight::Semibold).center();
    film->add(number.gradientText({{255, 255, 255}, {255, 206, 226}}), digits[std::size_t(i)]);
  }
  film->show(true);
  return film;
}

// ---- Over the whole room

std::unique_ptr<StageEffect> showStageTitle(RoomContext& room, HostView& layer, int stage, std::function<void()> over) {
  // Stages count from 1 to 3, and `stage` must be one of them, as it picks the title directly.
  constexpr std::string_view titles[] = {"开始互动", "缘来是你", "真情表白"};
  const double width = room.screen().column;
  // Centred in the column: one of 375 points leaves 7.5 at either side.
  const Rect place{(width - 360) / 2, 70, 360, 240};
  auto effect = std::make_unique<StageEffect>(room, layer, StageEffect::Look{"marry_title", place}, std::move(over));
  effect->view().touchable(true).swallow();  // the seats below may just be changing; cards lie above
  HostLabel& title = effect->view().add<HostLabel>().text(titles[stage - 1]).font(38, Weight::Semibold);
  title.gradientText({{255, 255, 255}, {255, 214, 170}}).centerX().top(place.center().y - 27);
  room.page().animate(title).scale(1.8, 1).alpha(0, 1).seconds(0.3).start();
  return effect;
}

// The film and its title depend on the hearts of `one` alone; `other` adds just a head and a name.
std::unique_ptr<StageEffect> showMerryFinish(RoomContext& room, HostView& layer, const KXWolfRoomModeSSXLGuestMode& one,
                                             const KXWolfRoomModeSSXLGuestMode& other, std::function<void()> over) {
  constexpr struct {
    std::int64_t from;
    std::string_view movie, title;
  } levels[] = {{2'000'000, "couple_finish_3", "龙凤呈祥"},
                {1'000'000, "couple_finish_2", "蝶翼齐飞"},
                {0, "couple_finish_1", "喜结良缘"}};
  // Levels stand from high to low, and the first one reached is taken: 1,500,000 misses 2,000,000
  // and gets the second. The last begins at 0, which ends the loop whatever the value is.
  const auto* level = levels;
  while (level->from > one.like_value && level->from) ++level;

  const Rect place = StageEffect::covering(room);
  auto effect = std::make_unique<StageEffect>(room, layer, StageEffect::Look{level->movie, place}, std::move(over));
  HostView& ground = effect->ground().background(black(0.6));
  constexpr double HeartTop = 0.32;  // of the film, which draws one behind them
  HostLinearLayout& column = effect->view().add<HostLinearLayout>().centerX().top(place.y + place.height * HeartTop);
  HostLinearLayout& pair = column.add<HostLinearLayout>().across().centerX();
  for (const auto* guest : {&one, &other}) {
    HostLinearLayout& user = pair.add<HostLinearLayout>().width(110).gap(7);
    HostView& head = user.add<HostView>().size(63, 63).centerX();
    head.add<HostImageView>().image(room.bridge().pictureUrl(guest->avatar)).size(55, 55).corner(27.5).center();
    head.add<HostImageView>().image("couple_frame").fill();
    // The item is dropped at once, but its views belong to `user` and stay; the names never change
    // while the film runs.
    SexNameItem(user, 13, 76).show(*guest);
  }
  HostLabel& title = column.add<HostLabel>().text(level->title).font(34, Weight::Semibold).centerX().marginTop(26);
  title.gradientText({{255, 246, 220}, {255, 206, 120}});
  // Names and ground leave one after the other, before the film ends.
  constexpr double In = 0.4, NamesLeave = 3.4, GroundLeaves = 3.5;
  // Each view gets two animations that do not touch: the first is over after 0.4 s, the second
  // waits. Names fade from 3.4 to 4.0 s and the ground from 3.5 to 4.0 s, so both are gone at the
  // same moment.
  room.page().animate(column).alpha(0, 1).scale(0.7, 1).seconds(In).start();
  room.page().animate(column).alpha(1, 0).after(NamesLeave).seconds(0.6).start();
  room.page().animate(ground).alpha(0, 1).seconds(In).start();
  room.page().animate(ground).alpha(1, 0).after(GroundLeaves).seconds(0.5).start();
  return effect;
}

}  // namespace kx::room
