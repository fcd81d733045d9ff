/*
 * Runs a shown number up to its target: aim() sets target and step, then tick() is called until it
 * returns false.
 */
#include "game_room/modes/couple_show/LoveCount.h"

#include <algorithm>
#include <string>

namespace kx::room {
namespace {

constexpr std::int64_t LongWay = 20, StepsOfLongWay = 10;
// Shortened numbers only move with steps of their own size.
constexpr std::int64_t TenThousand = 10'000, Thousand = 1'000, HundredMillion = 100'000'000;

// 100 becomes 112.
std::int64_t withoutZeros(std::int64_t step) {
  std::string digits = std::to_string(step);
  // Each zero takes the next digit, so 1000 becomes 1123.
  char instead = '1';
  for (char& digit : digits) {
    if (digit == '0') digit = instead++;
  }
  return std::stoll(digits);
}

}  // namespace

bool LoveCount::aim(std::int64_t value) {
  if (value == m_target) return false;
  const bool isFirst = m_target < 0;
  m_target = value;
  if (isFirst) {
    m_shown = value;
    return false;
  }
  const std::int64_t way = m_target - m_shown;
  // Rounded up: a way of 95 gives 104 / 10 = 10, then 11 without zeros. A way up to 20 keeps the
  // present step.
  if (way > LongWay) m_step = (way + StepsOfLongWay - 1) / StepsOfLongWay;
  m_step = withoutZeros(m_step);
  return true;
}

bool LoveCount::tick() {
  m_shown += m_step;
  if (m_shown >= HundredMillion) {
    m_step = std::max(m_step, HundredMillion);
  } else if (m_shown >= TenThousand) {
    m_step = std::max(m_step, Thousand);
  }
  if (m_shown < m_target) return true;
  // The last step may overshoot and is cut back here.
  m_shown = m_target;
  return false;
}

}  // namespace kx::room
