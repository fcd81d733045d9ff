#include "desktop/QtPicture.h"

#include <QPainter>
#include <algorithm>

#include "desktop/Blur.h"
#include "desktop/RoundBox.h"

namespace kx {
namespace {

// Where the whole picture lies when it is shown in a box.
QRectF placeIn(QSizeF box, QSizeF picture, PictureFit fit) {
  if (fit == PictureFit::Stretch || picture.isEmpty()) return {{}, box};
  picture.scale(box, fit == PictureFit::Fill ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
  return {{(box.width() - picture.width()) / 2, (box.height() - picture.height()) / 2}, picture};
}

// Only the part that shows is scaled, however long the picture is.
void paintPhoto(QPainter& painter, const QRectF& place, const QRectF& box, const QImage& photo) {
  const QRectF shown = place & box;
  const double across = photo.width() / place.width(), down = photo.height() / place.height();
  const QRect part = QRectF((shown.x() - place.x()) * across, (shown.y() - place.y()) * down, shown.width() * across,
                            shown.height() * down)
                         .toAlignedRect() &
                     photo.rect();
  const QRect target = shown.toAlignedRect();
  const QImage source = part == photo.rect() ? photo : photo.copy(part);
  painter.drawImage(target.topLeft(), source.scaled(target.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
}

void cutCorners(QImage& image, double radius, std::uint8_t corners) {
  QPainterPath outside = roundBox(image.rect(), radius, corners);
  outside.addRect(image.rect());  // all but the box, since each point in it now lies in two shapes
  QPainter painter(&image);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setCompositionMode(QPainter::CompositionMode_DestinationOut);
  painter.fillPath(outside, Qt::black);
}

}  // namespace

void QtPicture::settle(QImage photo) {
  m_photo = photo.convertToFormat(photo.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
  m_copies.clear();
  size = {double(photo.width()), double(photo.height())};
  state = photo.isNull() ? Missing : Ready;
}

void QtPicture::settle(std::unique_ptr<QSvgRenderer> drawing) {
  if (!drawing || !drawing->isValid()) return settleMissing();
  m_drawing = std::move(drawing);
  size = {double(m_drawing->defaultSize().width()), double(m_drawing->defaultSize().height())};
  state = Ready;
}

void QtPicture::settleMissing() { state = Missing; }

const QImage& QtPicture::copy(const Shape& shape) {
  auto found = std::find_if(m_copies.begin(), m_copies.end(), [&](const auto& kept) { return kept.first == shape; });
  if (found != m_copies.end()) {
    std::rotate(found, found + 1, m_copies.end());
    return m_copies.back().second;
  }
  // A picture in many places is seldom seen in more than a few sizes; one that is growing leaves a trail.
  constexpr std::size_t Kept = 6;
  if (m_copies.size() >= Kept) m_copies.erase(m_copies.begin());
  QImage made = scaled(shape);
  if (shape.blur > 0) blur(made, shape.blur);
  if (shape.radius > 0 && shape.corners) cutCorners(made, shape.radius, shape.corners);
  return m_copies.emplace_back(shape, std::move(made)).second;
}

QImage QtPicture::scaled(const Shape& shape) const {
  const QRectF place = placeIn(shape.size, {size.width, size.height}, shape.fit);
  const bool covers = !m_drawing && !m_photo.hasAlphaChannel() && shape.fit != PictureFit::Fit;
  QImage out(shape.size, covers && shape.radius <= 0 ? QImage::Format_RGB32 : QImage::Format_ARGB32_Premultiplied);
  out.fill(Qt::transparent);
  QPainter painter(&out);
  if (m_drawing)
    m_drawing->render(&painter, place);
  else
    paintPhoto(painter, place, out.rect(), m_photo);
  return out;
}

}  // namespace kx
