#pragma once
#include <memory>

#include "engine_script_support/Environment.h"
#include "engine_script_support/asset/FlyController.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {
class HostCanvasView;
class HostLabel;
class PageHost;
class Painter;
}  // namespace kx

namespace kx::gallery {

// A cube of the 3D engine. It flies its rounds, and wherever somebody taps.
class SpaceWall {
 public:
  SpaceWall(HostView& in, PageHost& page);
  ~SpaceWall();

 private:
  void direct();
  void goRound();
  void flyTo(const engine::XVECTOR3& place);
  void tick();
  void draw(Painter& painter, Rect box) const;

  PageHost& m_page;
  engine::Host3DEngine m_engine;
  engine::Environment m_scripts{m_engine};
  std::shared_ptr<engine::FlyController> m_flight;
  engine::XMATRIX4 m_cube{engine::XMATRIX4::IDENTITY};
  Ref<HostCanvasView> m_canvas;
  Ref<HostLabel> m_place;
  Lifetime m_life;
};

}  // namespace kx::gallery
