/*
 * Keeps one red packet of the room in a movable bubble, from waiting through open to over. The
 * room's own answer and the pushes both lead to showBubble() when there is no bubble yet, and
 * updateInfo() then sets picture, text and countdown. m_rid tells which packet is shown, and
 * m_over remembers those that have ended, so that a slow answer cannot bring them back. The bubble
 * also slides aside for the cube, unless the user has moved it.
 */
#include "game_room/parts/activities/entrances/KXWolfRoomComponentRedPacketPresenter.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/text/Tables.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr int Waiting = 1, Open = 2, Over = 3;  // what a packet does
constexpr double PacketWidth = 45, PacketHeight = 55;
constexpr double BesideCube = 78, BesideCubeAtFirst = 75;
constexpr std::string_view Font = "PingFangSC-Semibold";

std::string timeText(int seconds) {
  char text[24];
  // Minutes stop at 60 while the seconds run on: 125 gives 2:05, and 3725 gives 60:05.
  std::snprintf(text, sizeof text, "%d:%02d", std::min(seconds / 60, 60), seconds % 60);
  return text;
}

}  // namespace

KXWolfRoomComponentRedPacketPresenter::KXWolfRoomComponentRedPacketPresenter(RoomContext& room)
    : m_room(room), m_countdown(room.page()) {
  room.events().on<UpdateRedPacket>(m_life, [this](const UpdateRedPacket& packet) { updateRedPacket(packet.bag); });
  room.events().on<UpdateRedPackageHierarchy>(m_life, [this](const auto&) { updateViewHierarchy(); });
  // The cube's entrance posts status "1" when it appears and "0" when it goes.
  room.host().events.on(EntranceChanged, m_life,
                        [this](const Value& message) { makeWay(payloadOf(message)["status"].num() != 0); });
  room.page().window().onSizeChanged(m_life, [this](Size) {
    // A new window size moves the bubble only if it still stands where it was put, not where the
    // user dragged it.
    if (m_bubble && !m_bubble->isMoved()) changePosition(m_isRight);
  });
}

// ---- Places

Rect KXWolfRoomComponentRedPacketPresenter::placeOf(bool right, double inwards) const {
  // Measured from the layer's size at the time of the call, so a place has to be computed again
  // after a resize. The inwards distance leads away from the nearer edge on both sides: 78 moves a
  // right bubble left and a left bubble right.
  const Size layer = m_room.layers().getLayerView().size();
  const double below = (right ? 194 : 76) + m_room.bridge().windowBottomMargin();
  return {right ? layer.width - EntranceMargin - PacketWidth - inwards : EntranceMargin + inwards,
          layer.height - PacketHeight - below, PacketWidth, PacketHeight};
}

void KXWolfRoomComponentRedPacketPresenter::changePosition(bool right) {
  m_isRight = right;
  // m_cubeShows stays empty until someone sets it, and calling an empty std::function throws,
  // hence the check before the call.
  if (m_bubble) m_bubble->moveHome(placeOf(right, m_cubeShows && m_cubeShows() ? BesideCube : 0));
}

// Where the user has put it, it stays.
void KXWolfRoomComponentRedPacketPresenter::makeWay(bool cubeShows) {
  if (!m_bubble || m_bubble->isMoved()) return;
  // Only x changes, so the bubble keeps its height while it slides.
  m_bubble->slideTo(placeOf(m_isRight, cubeShows ? BesideCube : 0).x, 0.3, Curve::Linear);
}

void KXWolfRoomComponentRedPacketPresenter::updateViewHierarchy() {
  if (m_bubble) m_room.layers().getLayerView(LAYER::WINDOW).insert(Ref<HostView>(*m_bubble));
}

// ---- The packet

void KXWolfRoomComponentRedPacketPresenter::showRedPacketGravityButton(const Value& bag, bool right) {
  const std::string rid = bag["rid"].text();
  // A push may have ended this packet before the answer about it arrived.
  if (m_over.contains(rid)) return;
  if (!m_bubble) return showBubble(bag, right);
  // The bubble is already there and the pushes that made it are newer, so the answer may only
  // supply an address that is still missing.
  if (rid == m_rid && m_goto.empty()) m_goto = bag["red_bag_goto"].text();
}

void KXWolfRoomComponentRedPacketPresenter::showBubble(const Value& bag, bool right) {
  m_rid = bag["rid"].text();
  m_goto.clear();
  m_countdown.stop();
  m_isRight = right;
  // m_goto is read at the tap, not now, so an address that arrives later still works. The tap is
  // counted even without one.
  const auto tapped = [this] {
    if (!m_goto.empty()) m_room.host().navigator.open(m_goto);
    m_room.api().DDStatistic("redpacket003");
  };
  // At first the bubble stands 75 beside a visible cube; moves after that use 78.
  const Rect place = placeOf(right, m_cubeShows && m_cubeShows() ? BesideCubeAtFirst : 0);
  m_bubble = m_room.layers().getLayerView().add<KXWolfRoomTouchMoveFloatButton>(m_room.page(), place, tapped);
  m_picture = m_bubble->add<HostImageView>().image("red_packet_wait").fit(PictureFit::Fit).center();
  m_text = m_bubble->add<HostLabel>().text("03:00").align(Align::Center).width(50).centerX().top(37);
  // Forgets the status of the packet before, since updateInfo() leaves m_status alone when the
  // data has none.
  m_status = 0;
  updateInfo(bag);
}

void KXWolfRoomComponentRedPacketPresenter::updateInfo(const Value& bag) {
  // A packet without red_type counts as one from a user, which decides its colour, size and
  // pictures.
  const bool isUsers = bag["red_type"].num(1) == 1;
  // An empty address does not erase a known one.
  if (const std::string there = bag["red_bag_goto"].text(); !there.empty()) m_goto = there;
  if (bag["status"]) m_status = asInt(bag["status"]);
  m_text->font(14, Weight::Bold, Font).color(isUsers ? Color{255, 200, 131} : white());
  m_picture->size(isUsers ? 45 : 50, isUsers ? 55 : 61);
  if (m_status == Waiting || m_status == Open) {
    // The name is put together from sender and status, for example red_packet_open or
    // system_packet_wait.
    const std::string picture = isUsers ? "red_packet" : "system_packet";
    m_picture->image(picture + (m_status == Open ? "_open" : "_wait"));
    m_text->top(m_status == Open ? 37 : 32);
  }
  if (m_status == Open && !m_countdown.isRunning()) m_text->text("");  // it said that this one would open soon
  const int seconds = asInt(bag["time"]);
  // News without a time leaves a running countdown as it is.
  if (seconds <= 0) return;
  m_countdown.start(seconds, [this](int left) {
    m_text->text(timeText(left));
    // m_status is read at each tick, so a packet that opened during the countdown does not get
    // this text. The smaller font lasts until the next updateInfo() sets 14 again.
    if (left == 0 && m_status == Waiting) m_text->text("马上开抢").font(10, Weight::Bold, Font);
  });
}

// The end of another packet is news for web pages alone.
void KXWolfRoomComponentRedPacketPresenter::updateRedPacket(const Value& push) {
  const bool isOver = push["status"].num() == Over;
  // Noted for any packet, shown or not, because the room's answer about it may still be on its
  // way.
  if (isOver) m_over.insert(push["rid"].text());
  if (isOver && push["rid"].text() == m_rid) {
    // The countdown writes to the label in the bubble, so it stops before the bubble goes.
    m_countdown.stop();
    return m_bubble.reset();
  }
  Record bag = push.copy();
  // Pushes may give the time as interval. It replaces time, which is the field that updateInfo()
  // and the web pages read.
  if (push["interval"]) bag.set("time", push["interval"]);
  m_room.host().events.post("refresh_red_packet", eventMessage(Value::map({{"info", toMap(bag)}})));
  if (isOver) return;
  if (!m_bubble) {
    const RunningMode* mode = m_room.running.mode;
    // The bubble stands on the right, unless the running mode has position type 2.
    return showBubble(bag, !mode || mode->getPositionType() != 2);
  }
  // Has to come before m_rid is overwritten, or a change of packet could no longer be noticed and
  // a tap would lead to the old address.
  if (bag["rid"].text() != m_rid) m_goto.clear();  // that of the packet before
  m_rid = bag["rid"].text();
  updateInfo(bag);
}

}  // namespace kx::room
