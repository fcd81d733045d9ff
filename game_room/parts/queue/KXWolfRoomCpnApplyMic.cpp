/*
 * Draws the button for applying for the microphone: colour, picture and texts follow the state and
 * the queues, and when the priority queue holds more than one person their heads take turns on it.
 * setupViewFun takes in each change and starts or stops the turns. Three picture views serve the
 * whole animation: a tick moves each of them on by one place, and the end of the movement rotates
 * m_faces so that the names fit the places again.
 */
#include "game_room/parts/queue/KXWolfRoomCpnApplyMic.h"

#include <algorithm>
#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/parts/queue/queueViews.h"

namespace kx::room {
namespace {

// Heads are centred in the height of 36: one of 30 leaves 3 above it, one of 26 leaves 5, which
// are the y values used below.
constexpr double ButtonWidth = 90, ButtonHeight = 36, Large = 30, Small = 26, Faded = 0.6, WordsLeft = 38;
// A turn has to end before the next begins, since turned() swaps the roles of the views that
// takeTurns moves.
constexpr double TurnEvery = 2, TurnTime = 0.3;
const Gradient FreeGround{{{121, 92, 255}, {78, 127, 255}}};

constexpr std::string_view titleOf(ApplyState state) {
  return state == ApplyState::Others ? "申请上麦" : state == ApplyState::Waiting ? "已上麦" : "";
}

}  // namespace

KXWolfRoomCpnApplyMic::KXWolfRoomCpnApplyMic(RoomContext& room, std::function<void()> pressed)
    : m_room(room), m_view(makeRef<HostView>()), m_turns(room.page().loop(), TurnEvery) {
  m_view->size(ButtonWidth, ButtonHeight).corner(ButtonHeight / 2).background(FreeGround).onTap(std::move(pressed));
  m_mic = m_view->add<HostImageView>().image("mic_on").size(22, 22).left(11).centerY();
  m_face =
      m_view->add<HostImageView>().size(Large, Large).left(3).centerY().corner(Large / 2).border(1, white()).gone();
  m_title = m_view->add<HostLabel>().font(14, Weight::Medium).color(white()).left(WordsLeft).centerY();
  m_line = m_view->add<HostLabel>().font(11, Weight::Medium).color(white()).left(WordsLeft).centerY(-7);
  m_count = m_view->add<HostLabel>().font(10).color(white(0.85)).left(WordsLeft);
  m_vip = m_view->add<HostLabel>().text("VIP").font(11, Weight::Bold).color({122, 78, 8}).align(Align::Center).gone();
  m_vip->size(28, 16).right(7).centerY().corner(8).background(white(0.55));
}

void KXWolfRoomCpnApplyMic::setupViewFun(ApplyState state, const MicQueue& queue) {
  const bool paid = state == ApplyState::Priority,
             free = state == ApplyState::Free || state == ApplyState::FreeForManagers;
  const bool takesTurns = queue.priority.size() > 1;
  const std::string_view line = titleOf(state);
  // Updated even while the turns run: startVipAnimation then returns at once, and the next tick
  // looks for its person in the new queue.
  m_channel = queue.priority;
  m_view->background(paid ? QueueGold : FreeGround);
  m_mic->gone(!free);
  m_title->text(free ? "连麦" : "");
  // A single head stands still here: the first of the priority queue when paid, otherwise the
  // first of the common one.
  m_face->gone(free || takesTurns).image(free ? "" : pictureOf(m_room, (paid ? queue.priority : queue.common)[0]));
  m_line->text(line);
  m_count->text(free || paid ? "" : std::to_string(queue.common.size()) + "人排队").centerY(line.empty() ? 0 : 7);
  m_vip->gone(!paid);
  if (takesTurns) return startVipAnimation();
  stopVipAnimation();
}

// ---- Taking turns

Value KXWolfRoomCpnApplyMic::after(const Value& user) const {
  // The channel must not be empty, which holds while turns run, as fewer than two people stop
  // them. After the last of three, index 2, comes (2 + 1) % 3 = 0; somebody who has left the queue
  // is followed by the first.
  const int count = m_channel.size();
  for (int i = 0; i < count; ++i) {
    if (sameId(m_channel[i]["kanuid"], user["kanuid"])) return m_channel[(i + 1) % count];
  }
  return m_channel[0];
}

void KXWolfRoomCpnApplyMic::startVipAnimation() {
  if (m_turns.running()) return;
  for (Owned<HostImageView>& face : m_faces)
    face = Owned<HostImageView>(m_view->add<HostImageView>().corner(Large / 2).border(1, white()));
  m_current = m_channel[0];
  // Begins as if a turn had just ended: the last person, who precedes the first in the circle,
  // stands small and faded on the left, and Next waits unseen.
  m_faces[Previous]
      ->placeAt({5, 5, Small, Small})
      .alpha(Faded)
      .image(pictureOf(m_room, m_channel[m_channel.size() - 1]));
  m_faces[Current]->placeAt({22, 3, Large, Large}).image(pictureOf(m_room, m_current));
  m_faces[Next]->placeAt({30, 3, Large, Large}).alpha(0);
  m_turns.start([this] { takeTurns(); });
}

void KXWolfRoomCpnApplyMic::stopVipAnimation() {
  m_turns.stop();
  // Calls off a turn that is still moving, whose onEnd would run turned() on the faces given up in
  // the next line.
  m_moves.restart();
  m_faces = {};
}

void KXWolfRoomCpnApplyMic::takeTurns() {
  m_current = after(m_current);
  m_faces[Next]->image(pictureOf(m_room, m_current));
  const auto move = [this](Place place) {
    return m_room.page().animate(*m_faces[place]).seconds(TurnTime).curve(Curve::Decel);
  };
  // Current shrinks into the place of Previous, whose head fades out, while Next slides from 38 to
  // 22, where Current stood. All three take the same time, so the end of the last stands for all.
  move(Previous).alpha({}, 0).start();
  move(Current).frame({.x = 5, .y = 5, .width = Small, .height = Small}).alpha({}, Faded).start();
  move(Next).frame({.x = 38}, {.x = 22}).alpha(0, 1).onEnd(m_moves, [this](bool) { turned(); }).start();
}

void KXWolfRoomCpnApplyMic::turned() {
  // Faces A, B, C become B, C, A: the one that faded out serves again as the unseen Next, and
  // comes to the front so that it slides in over the others.
  std::rotate(m_faces.begin(), m_faces.begin() + 1, m_faces.end());
  m_faces[Next]->placeAt({30, 3, Large, Large}).alpha(0).bringToFront();
}

}  // namespace kx::room
