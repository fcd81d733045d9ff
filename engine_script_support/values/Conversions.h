#pragma once
#include <functional>
#include <utility>

#include "engine_script_support/values/XMATRIX4.h"
#include "engine_script_support/values/XQUATERNION.h"

namespace kx::engine {

// How an engine turns rotations into one another. Formulas, units and the order of the three angles are its own.
struct Conversions {
  std::function<XQUATERNION(const XVECTOR3& axis, double angle)> fromAxisAngle;
  std::function<XQUATERNION(double ax, double ay, double az)> fromEulerAngles;
  std::function<XQUATERNION(const XMATRIX4& matrix)> fromMatrix;
  std::function<XQUATERNION(const XVECTOR3& from, const XVECTOR3& to)> fromTo;
  std::function<XMATRIX4(const XQUATERNION& q)> toMatrix;
  std::function<XVECTOR3(const XQUATERNION& q)> toEulerAngles;
  std::function<std::pair<XVECTOR3, double>(const XQUATERNION& q)> toAxisAngle;
};

}  // namespace kx::engine
