#include "desktop/PaintStore.h"

#include <QPainter>
#include <algorithm>
#include <cmath>

#include "desktop/Blur.h"
#include "desktop/RoundBox.h"

namespace kx {
namespace {

PaintStore::SoftBox makeShadow(QSize box, int reach, int edge, double radius, std::uint8_t corners, double softness,
                               QRgb color) {
  QImage image(box.width() + 2 * reach, box.height() + 2 * reach, QImage::Format_ARGB32_Premultiplied);
  image.fill(Qt::transparent);
  QPainter painter(&image);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.fillPath(roundBox(QRectF(QPointF(reach, reach), QSizeF(box)), radius, corners), QColor::fromRgba(color));
  painter.end();
  blur(image, softness);
  return {std::move(image), reach, edge};
}

}  // namespace

const PaintStore::SoftBox& PaintStore::shadow(QSize box, double radius, std::uint8_t corners, double blur, QRgb color) {
  const int reach = int(std::ceil(blur)) + 1;
  const int inside = int(std::ceil(std::max(radius, 0.))) + reach;  // beyond this all columns are alike
  const QSize least = box.boundedTo({2 * inside + 1, 2 * inside + 1});
  const ShadowKey key{least, radius, blur, color, corners};
  auto found = std::find_if(m_shadows.begin(), m_shadows.end(), [&](const auto& kept) { return kept.first == key; });
  if (found != m_shadows.end()) {
    m_shadows.splice(m_shadows.begin(), m_shadows, found);
    return found->second;
  }
  constexpr std::size_t Kept = 64;
  if (m_shadows.size() >= Kept) m_shadows.pop_back();
  m_shadows.emplace_front(key, makeShadow(least, reach, reach + inside, radius, corners, blur, color));
  return m_shadows.front().second;
}

QImage* PaintStore::takeLayer(QSize size) {
  auto found = std::find_if(m_free.begin(), m_free.end(), [&](QImage* layer) { return layer->size() == size; });
  if (found != m_free.end()) {
    QImage* layer = *found;
    m_free.erase(found);
    return layer;
  }
  // The window has changed its size: what is left of the old one is of no use any more.
  std::erase_if(m_layers, [&](const auto& layer) {
    const auto free = std::find(m_free.begin(), m_free.end(), layer.get());
    if (free == m_free.end()) return false;
    m_free.erase(free);
    return true;
  });
  m_layers.push_back(std::make_unique<QImage>(size, QImage::Format_ARGB32_Premultiplied));
  m_layers.back()->fill(Qt::transparent);
  return m_layers.back().get();
}

}  // namespace kx
