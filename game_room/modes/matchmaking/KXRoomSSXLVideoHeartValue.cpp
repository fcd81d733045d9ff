/*
 * Draws a guest's hearts as a pill and plays the changes that props make to them. Changes wait in
 * a queue: the first fades the tags and unfolds a strip, a timer rolls them through it one by one,
 * and an empty queue folds it again. The countdown shares the row, so the open strip and the
 * running countdown together decide what stands beside the hearts.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoHeartValue.h"

#include <cstdio>
#include <string>
#include <utility>

#include "foundation/text/ShortNumber.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

// A change takes 0.6 seconds to roll in and the next follows after 1.5, so each stands still for
// about 0.9.
constexpr double StripWidth = 42, PillHeight = 12, EachChange = 1.5, RollSeconds = 0.6;
constexpr Color Yellow{255, 230, 0};
constexpr Color HeartColors[] = {{239, 90, 189}, {255, 24, 133}, {0, 119, 255}};

}  // namespace

KXRoomSSXLVideoHeartValue::KXRoomSSXLVideoHeartValue(PageHost& page, HostView& row, HostView& tags)
    : m_page(page),
      m_tags(tags),
      m_pill(row.add<HostLinearLayout>()
                 .across()
                 .height(PillHeight)
                 .corner(PillHeight / 2)
                 .padding({4, 0, 5, 0})
                 .centerY()),
      m_next(page.loop(), EachChange),
      m_countdown(page) {
  m_pill->add<HostImageView>().image("heart_white").size(9, 9).centerY().marginRight(2);
  m_value = m_pill->add<HostLabel>().text("0").font(11, Weight::Semibold).color(white()).centerY();
  m_strip = m_pill->add<HostView>().size(0, PillHeight).clip();
  m_countdownLabel = m_pill->add<HostLabel>().font(11, Weight::Semibold).color(Yellow).centerY().marginLeft(4).gone();
}

void KXRoomSSXLVideoHeartValue::show(const KXWolfRoomModeSSXLGuestMode& guest, bool counts) {
  m_pill->gone(!counts);
  m_value->text(shortNumber(guest.like_value));
  // The team is used as the index as it stands, so it must be 0, 1 or 2.
  m_pill->background(HeartColors[guest.team]);
}

// The countdown's label gives way while the strip is open; the tags take no room as long as the
// countdown runs, open strip or not.
void KXRoomSSXLVideoHeartValue::placeTags() {
  const bool counts = m_countdown.isRunning();
  m_countdownLabel->gone(!counts || m_isOpen);
  m_tags->gone(counts);
}

void KXRoomSSXLVideoHeartValue::fadeTags(bool in, double seconds) {
  m_page.animate(*m_tags).alpha({}, in ? 1 : 0).seconds(seconds).start();
}

// ---- Changes

void KXRoomSSXLVideoHeartValue::insertPropHeartValue(std::int64_t change) {
  // It is queued even while the strip is open, and showNext() reaches it in turn.
  m_changes.push_back(change);
  if (m_isOpen) return;
  m_isOpen = true;
  placeTags();
  fadeTags(false, 0.2);
  unfold(true, [this] {
    m_next.start([this] { showNext(); });
    showNext();
  });
}

void KXRoomSSXLVideoHeartValue::unfold(bool open, std::function<void()> then) {
  // A fold that turns back midway goes on from the width it had reached: stopped at 20, it opens
  // from 20 to 42. The follow-up of a fold that did not finish is dropped.
  m_folding.stop();
  const double from = m_strip->size().width, to = open ? StripWidth : 0;
  m_folding = m_page.animate(*m_strip)
                  .onProgress(m_life, [this, from, to](double way) { m_strip->width(from + (to - from) * way); })
                  .onEnd(m_life,
                         [then = std::move(then)](bool finished) {
                           if (finished) then();
                         })
                  .start();
}

void KXRoomSSXLVideoHeartValue::showNext() {
  // With 5 and -3 queued, two turns roll them and the third finds nothing and closes the strip.
  if (!m_changes.empty()) {
    roll(m_changes.front());
    return m_changes.pop_front();
  }
  m_next.stop();
  m_strip->removeAll();
  // This falls before the fold ends, so a change that comes meanwhile opens the strip again.
  m_isOpen = false;
  fadeTags(true, 0.25);
  unfold(false, [this] { placeTags(); });
}

// It comes from below, and drives out the one before.
void KXRoomSSXLVideoHeartValue::roll(std::int64_t change) {
  if (m_change) {
    m_page.animate(*m_change)
        .y(0, -PillHeight)
        .alpha(1, 0)
        .seconds(RollSeconds)
        .onEnd(m_life, [old = m_change](bool) { old->removeFromParent(); })
        .start();
  }
  HostLabel& label =
      m_strip->add<HostLabel>().font(11, Weight::Semibold).align(Align::Center).size(StripWidth, PillHeight);
  // Only a gain needs its sign added: 5 becomes "+5", while -3 brings its own.
  label.text((change > 0 ? "+" : "") + std::to_string(change)).color(change > 0 ? Yellow : white());
  m_page.animate(label).y(PillHeight, 0).alpha(0, 1).seconds(RollSeconds).start();
  m_change = label;
}

// ---- More for each heart

void KXRoomSSXLVideoHeartValue::openBloodPropAdditionTimer(int seconds, int addition, std::function<void(int)> left) {
  if (m_countdown.isRunning()) return;
  char factor[16];
  // The addition is in percent: 50 gives "1.5".
  std::snprintf(factor, sizeof factor, "%.1f", 1 + addition / 100.);
  const std::string times = std::string(factor) + "倍加成中·";
  m_countdown.start(seconds, [this, times, left = std::move(left)](int now) {
    m_countdownLabel->text(times + std::to_string(now) + "s");
    left(now);
    placeTags();
  });
}

// The timers and the fold stop first, so that none of them writes to the strip after it is reset.
// placeTags() comes last because it reads both the countdown and m_isOpen.
void KXRoomSSXLVideoHeartValue::clearup() {
  m_countdown.stop();
  m_next.stop();
  m_folding.stop();
  m_changes.clear();
  m_strip->removeAll();
  m_isOpen = false;
  m_strip->width(0);
  fadeTags(true, 0);
  placeTags();
}

}  // namespace kx::room
