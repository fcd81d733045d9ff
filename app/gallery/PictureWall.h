#pragma once

namespace kx {
class HostView;
class PageHost;
}  // namespace kx

namespace kx::gallery {

// Drawings, pictures and what a view can wear.
class PictureWall {
 public:
  PictureWall(HostView& in, PageHost& page);
};

}  // namespace kx::gallery
