/*
 * Keeps pictures that are costly to make, so that painting can use them again. Boxes are found by
 * look and by the least size that can be stretched to the wanted one; the list runs from the
 * latest used to the oldest, which goes first. Layers are lent out: m_layers owns them, and m_free
 * lists those that nobody has at the moment.
 */
#include "desktop/PaintStore.h"

#include <QPainter>
#include <algorithm>
#include <cmath>

#include "desktop/Blur.h"
#include "desktop/QtTypes.h"
#include "desktop/RoundBox.h"

namespace kx {
namespace {

QImage paintBox(QSize size, int reach, const PaintStore::BoxLook& look) {
  QImage image(size.grownBy({reach, reach, reach, reach}), QImage::Format_ARGB32_Premultiplied);
  image.fill(Qt::transparent);
  QPainter painter(&image);
  painter.setRenderHint(QPainter::Antialiasing);
  const QRectF box(QPointF(reach, reach), QSizeF(size));
  const bool isPlain = look.gradient.colors.empty();
  painter.fillPath(look.border > 0 ? roundRing(box, look.radius, look.corners, look.border)
                                   : roundBox(box, look.radius, look.corners),
                   isPlain ? QBrush(QColor::fromRgba(look.color)) : toQt(look.gradient, look.dark, box));
  // The painter has to let go before blur() puts another image in its place.
  painter.end();
  blur(image, look.blur);
  return image;
}

}  // namespace

const PaintStore::Box& PaintStore::box(QSize size, const BoxLook& look) {
  const int reach = look.blur > 0 ? int(std::ceil(look.blur)) + 1 : 0;
  const int inside = int(std::ceil(std::max(look.radius, look.border))) + reach;  // beyond this all columns are alike
  // One middle column and row are enough to stretch. A radius of 12 and a blur of 8 give a reach
  // of 9, 21 inside and at most 43 x 43; with its margins the picture is 61 wide, 30 + 1 + 30. A
  // gradient differs everywhere and keeps its full size.
  const QSize least = look.gradient.colors.empty() ? size.boundedTo({2 * inside + 1, 2 * inside + 1}) : size;
  const auto found = std::find_if(m_boxes.begin(), m_boxes.end(),
                                  [&](const KeptBox& kept) { return kept.size == least && kept.look == look; });
  if (found != m_boxes.end()) {
    m_boxes.splice(m_boxes.begin(), m_boxes, found);
    return found->box;
  }
  const bool isPlain = look.blur <= 0 && look.border <= 0;
  m_boxes.push_front({least, look, {paintBox(least, reach, look), reach, reach + inside, isPlain}});
  m_boxBytes += m_boxes.front().box.image.sizeInBytes();
  constexpr std::size_t Kept = 256;
  constexpr qsizetype KeptBytes = 16 << 20;  // a large circle alone has a few millions
  // The newest box stays even if it alone exceeds the bytes, because the caller gets a reference
  // to it. Later calls may drop it.
  while (m_boxes.size() > Kept || (m_boxBytes > KeptBytes && m_boxes.size() > 1)) {
    m_boxBytes -= m_boxes.back().box.image.sizeInBytes();
    m_boxes.pop_back();
  }
  return m_boxes.front().box;
}

QImage* PaintStore::takeLayer(QSize size) {
  // The first free layer that is large enough in both directions will do. It is not cleared here.
  auto found = std::find_if(m_free.begin(), m_free.end(),
                            [&](QImage* layer) { return layer->size().expandedTo(size) == layer->size(); });
  if (found != m_free.end()) {
    QImage* layer = *found;
    m_free.erase(found);
    return layer;
  }
  // The window has grown: what is left of the old one is of no use any more.
  std::erase_if(m_layers, [&](const auto& layer) {
    const auto free = std::find(m_free.begin(), m_free.end(), layer.get());
    if (free == m_free.end()) return false;
    // Leaves both lists together, or m_free would point to a destroyed image. Layers on loan stay.
    m_free.erase(free);
    return true;
  });
  m_layers.push_back(std::make_unique<QImage>(size, QImage::Format_ARGB32_Premultiplied));
  m_layers.back()->fill(Qt::transparent);
  return m_layers.back().get();
}

}  // namespace kx
