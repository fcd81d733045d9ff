/*
 * Opens a sheet of sound tiles when a ShowSoundEffectBoard event comes, and sends the number of
 * the tapped tile to the server. The board lives only while it is open: show() builds it anew in
 * m_board, and both a tap on a tile and leaving the board reset it.
 */
#include "game_room/parts/gifts/KXWolfRoomCpnSoundEffect.h"

#include <iterator>
#include <string_view>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/events/SeatEvents.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr std::string_view Sounds[] = {"大笑", "欢呼", "惊讶", "心跳", "嘘声", "掌声"};  // from 1 on
constexpr Size Tile{57, 85};
constexpr double TilesTop = 70, BelowTiles = 49;

}  // namespace

KXWolfRoomCpnSoundEffect::KXWolfRoomCpnSoundEffect(RoomContext& room, HostView& layer) : m_room(room), m_layer(layer) {
  room.events().on<ShowSoundEffectBoard>(m_life, [this](const ShowSoundEffectBoard&) { show(); });
}

void KXWolfRoomCpnSoundEffect::show() {
  // The width that the six tiles leave is shared by seven gaps, one before each tile and one after
  // the last. In a column of 375 that is (375 - 342) / 7, about 4.7.
  const double width = m_room.screen().column, gap = (width - std::size(Sounds) * Tile.width) / (std::size(Sounds) + 1);
  m_board = m_layer->add<HostView>().fill().onLeave([this] { m_board.reset(); });
  HostView& sheet =
      m_board->add<HostView>().width(width).centerX().bottom(0).background(black(0.6)).corner(10, Corners::Top);
  // 70 + 85 + 49 makes 204, and the home bar's height comes on top so that the tiles stay clear of
  // it.
  sheet.height(TilesTop + Tile.height + BelowTiles + m_room.bridge().homeBarHeight());
  sheet.add<HostLabel>().text("气氛音效").font(15, Weight::Semibold).color(white()).centerX().top(20).height(20);
  for (int i = 0; i < int(std::size(Sounds)); ++i) addTile(sheet, i + 1, gap + i * (Tile.width + gap));
}

// `sound` is the server's number and counts from 1, so the label is found at `sound - 1`.
void KXWolfRoomCpnSoundEffect::addTile(HostView& sheet, int sound, double left) {
  HostView& tile = sheet.add<HostView>().size(Tile.width, Tile.height).left(left).top(TilesTop);
  tile.background(black(0.2)).corner(4).clip();
  tile.add<HostImageView>().image("disc").size(30, 33).right(0).bottom(0);
  tile.add<HostImageView>().image("music").size(22, 22).left(10).top(15);
  tile.add<HostLabel>().text(Sounds[sound - 1]).font(13).color(white()).left(10).top(51).height(15);
  // The board closes without waiting for the answer, and nothing here listens for one.
  tile.onTap([this, sound] {
    m_room.api().call(op::playSound, {{"soundid", sound}});
    m_board.reset();
  });
}

}  // namespace kx::room
