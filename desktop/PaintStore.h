#pragma once
#include <QColor>
#include <QImage>
#include <list>
#include <memory>
#include <vector>

#include "platform/views/HostView.h"

namespace kx {

// What painting would make anew in every frame: soft shadows, and the pictures behind half-transparent layers.
class PaintStore {
 public:
  // The shadow of a box of this size, or of one that may be stretched to it: its outer `edge` pixels on each side
  // keep their size, and one column and one row between them repeat.
  struct SoftBox {
    QImage image;
    int reach;  // how far it goes beyond the box
    int edge;
  };
  const SoftBox& shadow(QSize box, double radius, std::uint8_t corners, double blur, QRgb color);

  // A clear picture. Whoever gives it back has cleared what was painted.
  QImage* takeLayer(QSize size);
  void giveLayer(QImage* layer) { m_free.push_back(layer); }

 private:
  struct ShadowKey {
    QSize box;
    double radius, blur;
    QRgb color;
    std::uint8_t corners;
    friend bool operator==(const ShadowKey&, const ShadowKey&) = default;
  };
  std::list<std::pair<ShadowKey, SoftBox>> m_shadows;  // the latest first
  std::vector<std::unique_ptr<QImage>> m_layers;
  std::vector<QImage*> m_free;
};

}  // namespace kx
