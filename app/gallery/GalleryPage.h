#pragma once
#include <string>

#include "platform/services/HostNavigator.h"

namespace kx::gallery {

// A row of titles and a pager; each of its pages is a wall that shows one family of views.
class GalleryPage : public Page {
 public:
  GalleryPage(PageHost& page, const std::string& service);
};

// A page that the gallery opens, whole or on half of the screen.
class NotePage : public Page {
 public:
  explicit NotePage(PageHost& page);
};

}  // namespace kx::gallery
