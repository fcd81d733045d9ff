#pragma once

namespace kx {
class HostView;
class PageHost;
}  // namespace kx

namespace kx::gallery {

// Cards of different heights in two columns.
class GridWall {
 public:
  GridWall(HostView& in, PageHost& page);
};

}  // namespace kx::gallery
