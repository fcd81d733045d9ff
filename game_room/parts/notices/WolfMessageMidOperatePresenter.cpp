/*
 * Shows one timed offer card in the chat's column, fed by RoomMessageTopViewMsg events. Each
 * message first takes the old card away, then builds a new one if it brings a countdown of at
 * least a second. The card and the countdown live and end together: the countdown writes into a
 * label of the card, and when it runs out it dismisses the card.
 */
#include "game_room/parts/notices/WolfMessageMidOperatePresenter.h"

#include <algorithm>
#include <cstdio>
#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/notices/linkedPicture.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/text/colorText.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/RoomInfo.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr double Edge = 10;
// Keeps seconds + 1 in addWords within an int and the clock within its 24 characters:
// 1'000'000'000 seconds are 277777 hours, so the longest text, 277777:46:40, has twelve.
constexpr int Longest = 1'000'000'000;

// Leaves the hours out while they are zero: 3725 becomes 01:02:05, and 59 becomes 00:59.
std::string clockText(int seconds) {
  char text[24];
  const int hours = seconds / 3600, minutes = seconds / 60 % 60;
  if (hours > 0) std::snprintf(text, sizeof text, "%02d:%02d:%02d", hours, minutes, seconds % 60);
  if (hours == 0) std::snprintf(text, sizeof text, "%02d:%02d", minutes, seconds % 60);
  return text;
}

}  // namespace

WolfMessageMidOperatePresenter::WolfMessageMidOperatePresenter(RoomContext& room, std::function<HostView&()> column)
    : m_room(room), m_column(std::move(column)), m_countdown(room.page()) {
  room.events().on<RoomMessageTopViewMsg>(m_life, [this](const RoomMessageTopViewMsg& message) { show(message.view); });
}

void WolfMessageMidOperatePresenter::bringToFront() {
  if (m_card) m_card->bringToFront();
}

// The countdown stops first, because its callback holds a reference to the clock label, which goes
// with the card.
void WolfMessageMidOperatePresenter::dismiss() {
  m_countdown.stop();
  m_card.reset();
}

void WolfMessageMidOperatePresenter::show(const Value& message) {
  dismiss();
  const int seconds = std::min(asInt(message["countdown"]), Longest);
  // By now the old card is gone, so a message without a positive countdown serves to take a card
  // away.
  if (seconds < 1) return;
  const double scale = m_room.screen().scale;
  PageHost& page = m_room.page();
  HostView& card = m_column().add<HostView>().size(200 * scale, 40 * scale).left(Edge).top(Edge).corner(Edge).clip();
  m_card = card;
  const std::string ground = message["bgUrl"].text();
  if (ground.empty()) card.background(colorText(message["bgColor"].text(), {255, 0, 0}));
  addLinkedPicture(page, card, ground, PictureFit::Fill).fill();

  HostLinearLayout& row = card.add<HostLinearLayout>()
                              .across()
                              .gap(4)
                              .fill()
                              .padding({4, 0, 6, 0})
                              .contentGravity({Align::Start, Align::Center});
  addLinkedPicture(page, row, message["icon"].text(), PictureFit::Fill).size(32 * scale, 32 * scale);
  addWords(row, message, seconds);
  addLinkedPicture(page, row, message["button"].text(), PictureFit::Fill).size(44 * scale, 25 * scale);
  // Any other status leaves a card that can be read but not tapped, even if it has a gotoStr.
  if (message["status"].num() != 1) return;
  m_room.host().lastTap.guard(card, message["gotoStr"].text());
  card.onTap([this, target = message["gotoStr"].text()] {
    safeClick(m_room.page(), *m_card);
    if (!target.empty()) m_room.host().navigator.open(target);
  });
}

void WolfMessageMidOperatePresenter::addWords(HostView& row, const Value& message, int seconds) {
  HostLinearLayout& column = row.add<HostLinearLayout>().weight(1);
  StyledText title;
  for (const Value& piece : message["title"].items())
    title.add(piece["text"].text(), alphaFirstColor(piece["color"].text()));
  column.add<HostLabel>().text(title).font(13).color(white());
  HostLabel& clock = column.add<HostLabel>().font(13).color(white());
  // Starting one higher gives zero a second of its own: a countdown of 59 begins with 60 left and
  // shows 00:59, 1 left shows 00:00, and 0 left removes the card.
  m_countdown.start(seconds + 1, [this, &clock](int left) {  // the last second shows zeros
    if (left == 0) return dismiss();
    clock.text(clockText(left - 1));
  });
}

}  // namespace kx::room
