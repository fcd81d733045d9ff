#pragma once
#include <QImage>
#include <QPainter>
#include <QPainterPath>
#include <QTransform>
#include <functional>
#include <memory>
#include <vector>

#include "desktop/PaintStore.h"
#include "platform/views/Painter.h"

namespace kx {

class QtFonts;

// Paints views into a picture of `scale` pixels a point. Unturned boxes lie on whole pixels, so that edges are crisp
// and neighbours leave no seam. States are kept here and reach QPainter only when something is painted that needs
// them: most views need neither a clip nor a transform.
class QtPainter : public Painter {
 public:
  // Nothing outside `part`, in pixels, is touched.
  QtPainter(QImage& target, double scale, QRect part, QtFonts& fonts, PaintStore& store, bool dark = false);
  ~QtPainter() override;

  void save() override { m_states.push_back(m_states.back()); }
  void restore() override;
  void shift(Point by) override;
  void turn(const ViewCore::Motion& motion, Size size) override;
  void transform(const Matrix& matrix) override;
  void alpha(double alpha) override;
  void clip(const Rect& box, Corners corners) override;
  void clipTo(const Path& path) override;

  void fill(const Rect& box, Corners corners, Color color) override;
  void fill(const Rect& box, Corners corners, const Gradient& gradient) override;
  void fill(const Path& path, Color color) override;
  void fill(const Path& path, const Gradient& gradient, const Rect& over) override;
  void stroke(const Path& path, double width, Color color) override;
  void border(const Rect& box, Corners corners, double width, Color color) override;
  void shadow(const Rect& box, Corners corners, const Shadow& shadow) override;
  void picture(Picture& picture, const Rect& box, Corners corners, PictureFit fit, double blur) override;
  void text(const TextLines::Piece& piece, Point origin) override;
  void gradientText(const TextLines::Piece& piece, Point origin, const Gradient& gradient, const Rect& over) override;

 private:
  // Clips lie within one another; the innermost is named by the state.
  struct Clip {
    std::shared_ptr<const Clip> outer;
    QPainterPath shape;  // in pixels of the target; empty for a plain box
    QRect box;           // nothing shows outside
    QRect free;          // nothing is cut inside
  };
  struct Layer {
    std::unique_ptr<QPainter> painter;
    QImage* image;
    double alpha = 1;
    QRect touched;
    std::shared_ptr<const Clip> clip;  // as last given to the painter
    bool clipped = false, turned = false, smooth = false;
  };
  struct State {
    QPointF origin;   // of the current view, in pixels before `turn`
    QTransform turn;  // what goes beyond shifts
    bool turned = false;
    std::shared_ptr<const Clip> clip;
    std::size_t layer = 0;
  };

  State& state() { return m_states.back(); }
  void apply(const QTransform& matrix);
  void addClip(QPainterPath shape, QRect free);
  static void setClip(QPainter& painter, const Clip& clip);
  void addLayer(QImage& image, double alpha);
  void endLayersAbove(std::size_t kept);

  QRectF place(const Rect& box) const;
  double radius(Corners corners) const { return corners.radius * m_scale; }
  QPainterPath pathOf(const Path& path) const;
  // A painter ready for something within `box`; none when nothing of it would show.
  QPainter* ready(const QRectF& box, bool smooth);
  static void prepare(Layer& layer, const std::shared_ptr<const Clip>& clip, const QTransform* turn, bool smooth);
  template <class Paint>
  void paintWith(const QColor& ink, const QRectF& shape, Paint paint);
  bool isRound(const QRectF& box, Corners corners) const;  // where it shows
  template <class Ink>
  void fillPlain(QPainter& painter, const QRectF& box, const Ink& ink) const;
  void drawStretched(QPainter& painter, const QRect& target, const PaintStore::Box& box) const;
  void drawBox(const QRectF& box, const PaintStore::BoxLook& look);
  template <class Ink>
  void fillBox(const QRectF& box, Corners corners, const Ink& ink);
  void fillPath(const QPainterPath& path, const QBrush& brush);
  QPointF baselineOf(const TextLines::Piece& piece, Point origin) const;

  const double m_scale;
  QtFonts& m_fonts;
  PaintStore& m_store;
  const bool m_dark;
  std::vector<Layer> m_layers;
  std::vector<State> m_states;
};

}  // namespace kx
