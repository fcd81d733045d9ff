#pragma once
#include <QImage>
#include <QSvgRenderer>
#include <memory>
#include <vector>

#include "platform/views/Painter.h"

class QVideoFrame;

namespace kx {

// A decoded photo, a drawing that stays sharp at any size, or what a film shows now. Keeps the scaled copies that the
// screen shows.
class QtPicture : public Picture {
 public:
  void settle(QImage photo);
  void settle(std::unique_ptr<QSvgRenderer> drawing);
  void showFrame(const QVideoFrame& film, bool isLight);  // in the place of the last one
  void settleMissing();

  // How a view shows it, in pixels.
  struct Shape {
    QSize size;
    PictureFit fit = PictureFit::Fill;
    double radius = 0;
    std::uint8_t corners = Corners::All;
    double blur = 0;
    friend bool operator==(const Shape&, const Shape&) = default;
  };
  // What lies outside the picture or the corners is clear.
  const QImage& copy(const Shape& shape);

  std::shared_ptr<void> share;  // what it takes of the memory for films

 private:
  struct Copy {
    Shape shape;
    QImage image;
    bool isOld = true;
  };
  void draw(Copy& copy) const;
  QSize smallSize() const;

  QImage m_photo;
  std::unique_ptr<QSvgRenderer> m_drawing;
  std::vector<Copy> m_copies;  // the latest last
};

}  // namespace kx
