#pragma once
#include "engine_script_support/script/EngineObject.h"

namespace kx::engine {

// Something that has a place: an actor, a component, a camera.
class Placed : public EngineObject {
 public:
  using EngineObject::EngineObject;
  XMATRIX4 place{XMATRIX4::IDENTITY};
};

class Actor : public Placed {
 public:
  Actor(TableRef type, std::shared_ptr<Placed> root) : Placed(std::move(type)), root(std::move(root)) {}
  std::string name;
  std::shared_ptr<Placed> root;  // its first component
};

class World : public EngineObject {
 public:
  using EngineObject::EngineObject;
  std::vector<std::shared_ptr<Actor>> actors;
};

// Shows one world at a time.
class Viewport : public EngineObject {
 public:
  using EngineObject::EngineObject;
  // From the near end of what a point of the screen shows to the far one.
  std::pair<XVECTOR3, XVECTOR3> castRay(const XVECTOR3& point) const {
    const XMATRIX4 back = camera.GetInverse();
    return {back.TransformCoord({point.x, point.y, 0}), back.TransformCoord({point.x, point.y, 1})};
  }

  std::shared_ptr<World> world;
  XMATRIX4 camera{XMATRIX4::IDENTITY};  // from the world to the screen, with depths from 0 to 1
  double clearColor = 0;
  bool clears = true;
};

// Bodies that move in a plane; here only their clock.
class PhysicsScene : public EngineObject {
 public:
  explicit PhysicsScene(std::string sceneName) : name(std::move(sceneName)) {}
  const std::string name;
  double time = 0;
};

}  // namespace kx::engine
