#include "platform/views/Damage.h"

#include <algorithm>

namespace kx {
namespace {

constexpr std::size_t Most = 4;
constexpr double BoxCost = 4000;  // finding what lies in one more box takes as long as painting so many square points

double areaOf(const Rect& box) { return box.width * box.height; }

// What it costs to paint both as one; less than nothing when that is cheaper. Nothing is painted twice.
double costOfJoining(const Rect& a, const Rect& b) {
  return a.intersects(b) ? -BoxCost : areaOf(a.united(b)) - areaOf(a) - areaOf(b) - BoxCost;
}

}  // namespace

void Damage::add(const Rect& box) {
  if (box.empty()) return;
  Rect added = box;
  while (!m_boxes.empty()) {
    const auto nearest =
        std::ranges::min_element(m_boxes, {}, [&added](const Rect& other) { return costOfJoining(added, other); });
    if (m_boxes.size() < Most && costOfJoining(added, *nearest) > 0) break;
    added = added.united(*nearest);
    m_boxes.erase(nearest);
  }
  m_boxes.push_back(added);
}

Rect Damage::around() const {
  Rect all;
  for (const Rect& box : m_boxes) all = all.united(box);
  return all;
}

}  // namespace kx
