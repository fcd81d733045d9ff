#pragma once
#include <QColor>
#include <QImage>
#include <list>
#include <memory>
#include <vector>

#include "platform/views/HostView.h"

namespace kx {

// What painting would make anew in every frame: round boxes, their borders and shadows, and the pictures behind
// half-transparent layers.
class PaintStore {
 public:
  struct BoxLook {
    double radius;
    std::uint8_t corners;
    QRgb color = 0;
    double blur = 0;         // of a shadow
    double border = 0;       // its width; the box is full without one
    Gradient gradient = {};  // in place of the colour
    bool dark = false;       // of the gradient's colours
    friend bool operator==(const BoxLook&, const BoxLook&) = default;
  };
  // A box of this size, or one that may be stretched to it: its outer `edge` pixels on each side keep their size, and
  // one column and one row between them repeat.
  struct Box {
    QImage image;
    int reach;  // how far it goes beyond the box
    int edge;
    bool hasPlainEdges;  // what repeats has one colour
  };
  const Box& box(QSize size, const BoxLook& look);

  // A clear picture, at least so large: pages that are painted in turns differ. Whoever gives it back has cleared what
  // was painted.
  QImage* takeLayer(QSize size);
  void giveLayer(QImage* layer) { m_free.push_back(layer); }

 private:
  struct KeptBox {
    QSize size;
    BoxLook look;
    Box box;
  };
  std::list<KeptBox> m_boxes;  // the latest first
  qsizetype m_boxBytes = 0;
  std::vector<std::unique_ptr<QImage>> m_layers;
  std::vector<QImage*> m_free;
};

}  // namespace kx
