/*
 * Plays an SVGA animation once above the room, with its texts and images filled in first, and
 * silences the player when it has finished.
 */
#include "game_room/parts/top_bar/playOnce.h"

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

HostSvgaPlayer& playOnce(RoomContext& room, const OnceEffect& effect) {
  const double width = room.screen().column;
  const auto made = makeRef<HostSvgaPlayer>(room.page());
  HostSvgaPlayer& player = *made;
  room.layers().getLayerView(LAYER::HIGH_LEVEL).insert(made, 0);  // cards of this layer stay in sight
  // The height follows the width: 375 wide with a height of 0.5 gives 187.5.
  player.size(width, width * effect.height).centerX().top(0).loops(1);
  for (const SvgaText& text : effect.texts) player.textKey(text);
  for (const SvgaImage& image : effect.images) player.imageKey(image);
  // Posted, so that silence() runs after the player's own callback has returned.
  player.onFinished(room.life(), [&room, &player](bool) { room.page().post(player, [&player] { silence(player); }); });
  player.play(effect.source);
  return player;
}

void playGradeUp(RoomContext& room, std::string_view source, std::string_view text) {
  // The dot matters: 595 / 750 in whole numbers would be 0.
  playOnce(room, {.source = std::string(source),
                  .height = 595. / 750,
                  .texts = {{.key = "user1_name", .text = std::string(text), .size = 24, .bold = true}}});
}

}  // namespace kx::room
