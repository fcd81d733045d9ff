/*
 * Shows cards for rises in charm, one at a time. An event passes through charmUpgrade and
 * addUserToQueue into m_waiting, from where playNext takes the front entry to showCard and sets a
 * timer that calls playNext again. m_card is also the sign that a card is being shown: only when
 * it is empty does a new entry start the chain.
 */
#include "game_room/parts/notices/KXWolfRoomCompoentCharmUpgradePresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/EffectFiles.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomInfo.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double ShownFor = 5;
constexpr Color Mint{58, 239, 222}, Sun{255, 240, 38};

}  // namespace

KXWolfRoomCompoentCharmUpgradePresenter::KXWolfRoomCompoentCharmUpgradePresenter(RoomContext& room) : m_room(room) {
  room.events().on<CharmUpgrade>(m_life, [this](const CharmUpgrade& upgrade) { charmUpgrade(upgrade); });
}

void KXWolfRoomCompoentCharmUpgradePresenter::charmUpgrade(const CharmUpgrade& rise) {
  OwnUser& self = m_room.store().self;
  // The user's own level is stored at once, however long his card has to wait.
  if (rise.kanuid == self.getKanuId()) self.set("charm_level", rise.level);
  addUserToQueue(rise);
}

void KXWolfRoomCompoentCharmUpgradePresenter::addUserToQueue(const CharmUpgrade& rise) {
  // Only waiting entries are searched. With A at 3 and B at 5 waiting, A's rise to 4 leaves A at 4
  // still ahead of B. Someone whose card is already up has left the queue and gets a second card.
  const auto earlier = std::ranges::find(m_waiting, rise.kanuid, &CharmUpgrade::kanuid);
  if (earlier != m_waiting.end()) {
    earlier->level = rise.level;
  } else {
    m_waiting.push_back(rise);
  }
  if (!m_card) playNext();
}

void KXWolfRoomCompoentCharmUpgradePresenter::playNext() {
  if (m_waiting.empty()) return;
  // The card is built from a reference to the front entry, so the entry may be removed only
  // afterwards.
  showCard(m_waiting.front());
  m_waiting.pop_front();
  m_room.page().after(ShownFor, m_life, [this] {
    // With nobody waiting, playNext returns at once and the empty m_card lets the next rise start
    // again.
    m_card.reset();
    playNext();
  });
}

void KXWolfRoomCompoentCharmUpgradePresenter::showCard(const CharmUpgrade& rise) {
  HostView& layer = m_room.layers().getLayerView(LAYER::HIGH_LEVEL);
  HostView& card = layer.add<HostView>().size(300, 250).top(40).centerX().touchable(false);
  m_card = card;
  const auto addMovie = [&](std::string_view source) {
    card.add<HostSvgaPlayer>(m_room.page()).loops(1).keepLastFrame().fill().play(source);
  };
  const auto appear = [this](HostView& view, double seconds) {
    m_room.page().animate(view).alpha(0, 1).seconds(seconds).start();
  };

  // One animation is added before the picture and the words and the other after them, which keeps
  // these between the two.
  addMovie(CharmUpgradeSVGA[0]);
  appear(card.add<HostImageView>()
             .image(m_room.bridge().pictureUrl(rise.icon))
             .size(32, 32)
             .corner(16)
             .left(53.5)
             .top(98.5),
         0.6);
  // The name is shortened before the brackets are added, so the closing one can't be cut off.
  const std::string name = m_room.bridge().substringToIndex(6, rise.user);
  HostView& lines = card.add<HostView>().left(94.5).top(96);
  lines.add<HostLabel>().text(StyledText("恭喜").add("[" + name + "]", Mint)).font(14).color(white()).maxWidth(135);
  lines.add<HostLabel>()
      .text(StyledText("魅力等级提升至").add(std::to_string(rise.level), Sun, 15.5, Weight::Bold).add("级"))
      .font(14)
      .color(white())
      .maxWidth(138)
      .top(20);
  // Both fades start together, so the picture is fully seen at 0.6 seconds and the words at 1.
  appear(lines, 1);
  addMovie(CharmUpgradeSVGA[1]);
}

}  // namespace kx::room
