#pragma once
#include <QImage>
#include <QRegion>

#include "platform/PageHost.h"
#include "platform/views/Geometry.h"

namespace kx {

class PaintStore;
class QtFonts;

// One page as it was last painted. The picture outlives the page, which may slide away after its end.
class PageLayer {
 public:
  struct Brush {
    QtFonts& fonts;
    PaintStore& store;
    double scale;  // pixels in a point
    bool dark;
  };

  explicit PageLayer(PageHost& page) : m_page(&page), m_lives(page.life()) {}

  PageHost* page() const { return m_lives.on() ? m_page : nullptr; }
  // Paints what has changed since the last time, and says where, in pixels.
  QRegion paint(const Brush& brush);
  const QImage& image() const { return m_image; }
  void forget() { m_image = {}; }           // what can't be seen needs no memory
  bool covers() const { return m_covers; }  // nothing shows through it
  Size size() const { return m_size; }

 private:
  PageHost* m_page;
  LifeSign m_lives;
  QImage m_image;
  Size m_size;
  bool m_covers = false;
};

}  // namespace kx
