#pragma once
#include "engine_script_support/engine/Director.h"
#include "engine_script_support/engine/GestureManager.h"

namespace kx::engine {

// Everything that the scripts of one engine find, put there in start-up order. The engine must outlive it.
class Environment {
 public:
  explicit Environment(Host3DEngine& engine);

  // A function by its path: "XVECTOR3", "math.isVec3", "string.split".
  Results call(std::string_view path, const std::vector<Any>& arguments = {});
  // As a script writes object:name(...).
  Results callMethod(const Any& object, std::string_view name, const std::vector<Any>& arguments = {});
  // "Asset.AnimController" or "Asset.hotFix"; made anew when it is not among the loaded modules.
  Any require(const std::string& module);

  Director& director() { return *m_director; }
  GestureManager& gestures() { return m_gestures; }

 private:
  Host3DEngine& m_engine;
  const std::shared_ptr<Director> m_director;
  GestureManager m_gestures;
};

}  // namespace kx::engine
