#pragma once
#include <string_view>

#include "platform/views/Painter.h"

namespace kx {

// Curves become short straight lines here, fine enough for a screen, so that every painter draws them alike and
// dashes can be cut from them.

// The drawing language of SVG paths: M L H V C S Q T Z, large and small. Reading ends at the first unknown command.
Path readSvgPath(std::string_view text);
Path ellipsePath(Point center, double radiusX, double radiusY);
Path roundedPath(const Rect& box, double radius);

// The parts of the lines that a dash pattern leaves.
Path dashed(const Path& path, double dash, double gap, double offset);

}  // namespace kx
