#pragma once
#include <vector>

#include "platform/views/Geometry.h"

namespace kx {

// What must be painted again, as a few boxes: two small views at both ends of a page don't need the whole area between
// them.
class Damage {
 public:
  Damage() = default;
  Damage(const Rect& box) { add(box); }

  void add(const Rect& box);
  void add(const Damage& other) {
    for (const Rect& box : other.m_boxes) add(box);
  }
  const std::vector<Rect>& boxes() const { return m_boxes; }
  Rect around() const;  // all of them

 private:
  std::vector<Rect> m_boxes;
};

}  // namespace kx
