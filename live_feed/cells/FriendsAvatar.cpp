/*
 * Rotates through a list of pictures with just two image views, which trade roles after each step.
 * A timer drives move(), and it runs only for two or more pictures.
 */
#include "live_feed/cells/FriendsAvatar.h"

#include <utility>

#include "live_feed/cells/StreamerCell.h"
#include "platform/PageHost.h"

namespace kx::live {
namespace {

constexpr double SecondsEach = 3, SecondsToMove = 0.5;

}  // namespace

FriendsAvatar::FriendsAvatar(HostView& parent, PageHost& page)
    : m_page(page), m_shown(addAvatar(parent)), m_next(addAvatar(parent)), m_timer(page.loop(), SecondsEach) {
  m_next->shift({0, StreamerCell::Height});
}

void FriendsAvatar::show(const Value& pictures) {
  // Stores the new list and compares it with the old one; equal content leaves index and timer
  // alone.
  if (Value::sameContent(std::exchange(m_pictures, pictures), pictures)) return;
  m_index = 0;
  if (m_pictures.size() < 2) stopMove();  // a row that changes while it is in sight
  m_shown->image(pictures[0].text());
}

void FriendsAvatar::startMove() {
  if (m_pictures.size() > 1 && !m_timer.running()) m_timer.start([this] { move(); });
}

void FriendsAvatar::move() {
  // Three pictures go 0, 1, 2, 0. An empty list would divide by zero, hence the stop in show().
  m_index = (m_index + 1) % m_pictures.size();
  m_next->image(m_pictures[m_index].text());
  m_page.animate(*m_shown).y(0, -StreamerCell::Height).seconds(SecondsToMove).start();
  m_page.animate(*m_next).y(StreamerCell::Height, 0).seconds(SecondsToMove).start();
  std::swap(m_shown, m_next);
}

}  // namespace kx::live
