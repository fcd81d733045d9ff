#include "desktop/QtPicture.h"

#include <QPainter>
#include <QVideoFrame>
#include <algorithm>
#include <utility>

#include "desktop/Blur.h"
#include "desktop/RoundBox.h"
#include "desktop/drawScaled.h"
#include "desktop/readFilm.h"

namespace kx {
namespace {

// Where the whole picture lies when it is shown in a box.
QRectF placeIn(QSizeF box, QSizeF picture, PictureFit fit) {
  if (fit == PictureFit::Stretch || picture.isEmpty()) return {{}, box};
  picture.scale(box, fit == PictureFit::Fill ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
  return {{(box.width() - picture.width()) / 2, (box.height() - picture.height()) / 2}, picture};
}

QSize pixelsOf(const QRectF& place) { return place.size().toSize(); }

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

// Over the last one, as films can't wait for what is fine enough for photos. One that has its size already is copied:
// to scale pictures the painter wakes a thread for each 64 lines, which costs more than a small film.
void drawFrame(QImage& out, const QRectF& place, const QImage& frame) {
  QPainter painter(&out);
  if (frame.hasAlphaChannel()) painter.setCompositionMode(QPainter::CompositionMode_Source);
  if (frame.size() == pixelsOf(place)) return painter.drawImage(place.topLeft().toPoint(), frame);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  drawScaled(painter, place, frame);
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

void QtPicture::showFrame(const QVideoFrame& film, bool isLight) {
  size = {double(film.width()), double(film.height())};
  readFilm(film, isLight, m_photo, smallSize());
  for (Copy& copy : m_copies) copy.isOld = true;
  state = Ready;
}

// At which it is shown everywhere, unless it is more than half of its own.
QSize QtPicture::smallSize() const {
  QSize shown;
  for (const Copy& copy : m_copies)
    shown = shown.expandedTo(pixelsOf(placeIn(copy.shape.size, {size.width, size.height}, copy.shape.fit)));
  return 2 * shown.width() <= size.width && 2 * shown.height() <= size.height ? shown : QSize();
}

void QtPicture::settleMissing() { state = Missing; }

const QImage& QtPicture::copy(const Shape& shape) {
  const auto found =
      std::find_if(m_copies.begin(), m_copies.end(), [&](const Copy& kept) { return kept.shape == shape; });
  if (found != m_copies.end()) {
    std::rotate(found, found + 1, m_copies.end());
  } else {
    // A picture in many places is seldom seen in more than a few sizes; one that is growing leaves a trail.
    constexpr std::size_t Kept = 6;
    if (m_copies.size() >= Kept) m_copies.erase(m_copies.begin());
    m_copies.push_back({shape});
  }
  if (Copy& latest = m_copies.back(); std::exchange(latest.isOld, false)) draw(latest);
  return m_copies.back().image;
}

void QtPicture::draw(Copy& copy) const {
  const Shape& shape = copy.shape;
  QImage& out = copy.image;
  const QRectF place = placeIn(shape.size, {size.width, size.height}, shape.fit);
  if (!out.isNull() && shape.blur <= 0) {
    drawFrame(out, place, m_photo);
  } else {
    const bool covers = !m_drawing && !m_photo.hasAlphaChannel() && shape.fit != PictureFit::Fit;
    out = QImage(shape.size, covers && shape.radius <= 0 ? QImage::Format_RGB32 : QImage::Format_ARGB32_Premultiplied);
    out.fill(Qt::transparent);
    QPainter painter(&out);
    if (m_drawing)
      m_drawing->render(&painter, place);
    else
      paintPhoto(painter, place, out.rect(), m_photo);
  }
  if (shape.blur > 0) blur(out, shape.blur);
  if (shape.radius > 0 && shape.corners) cutCorners(out, shape.radius, shape.corners);
}

}  // namespace kx
