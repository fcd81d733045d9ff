/*
 * Opens a sheet on the middle layer and fills it with one picture in a scroll view, both as wide
 * as the screen's column.
 */
#include "game_room/modes/KXRoomInstructionView.h"

#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {

void showInstruction(RoomContext& room, std::string_view picture, double heightByWidth) {
  constexpr double AboveSheet = 200;
  const ScreenMetrics& screen = room.screen();
  HostLinearLayout& panel = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL)).panel();
  HostScrollView& scroll = panel.background(clear()).add<HostScrollView>().bounce(false).indicator(false);
  scroll.size(screen.column, screen.height - AboveSheet).centerX();
  HostImageView& rules = scroll.add<HostImageView>().image(picture).fit(PictureFit::Stretch);
  // The picture is stretched to this size, so a wrong ratio distorts it. A column of 400 and a
  // ratio of 3 give 400 by 1200.
  rules.size(screen.column, screen.column * heightByWidth);
}

}  // namespace kx::room
