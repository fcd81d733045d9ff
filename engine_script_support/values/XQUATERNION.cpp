/*
 * Hands the conversions between a quaternion and matrices, Euler angles, axis and angle, or two
 * directions to the Conversions object that the caller passes in. The quaternion keeps no link to
 * that object, so each call needs it again.
 */
#include "engine_script_support/values/XQUATERNION.h"

#include "engine_script_support/values/Conversions.h"

namespace kx::engine {

XMATRIX4 XQUATERNION::ConvToMatrix(const Conversions& engine) const { return engine.toMatrix(*this); }

// Replaces all four components; nothing of the earlier rotation remains.
void XQUATERNION::ConvFromMatrix(const Conversions& engine, const XMATRIX4& mat) { *this = engine.fromMatrix(mat); }

XVECTOR3 XQUATERNION::ConvToEulerAngle(const Conversions& engine) const { return engine.toEulerAngles(*this); }

XQUATERNION& XQUATERNION::ConvFromEulerAngle(const Conversions& engine, double ax, double ay, double az) {
  return *this = engine.fromEulerAngles(ax, ay, az);
}

std::pair<XVECTOR3, double> XQUATERNION::ConvertToAxisAngle(const Conversions& engine) const {
  return engine.toAxisAngle(*this);
}

void XQUATERNION::ConvertFromAxisAngle(const Conversions& engine, const XVECTOR3& axis, double a) {
  *this = engine.fromAxisAngle(axis, a);
}

XQUATERNION& XQUATERNION::RotationFromTo(const Conversions& engine, const XVECTOR3& a, const XVECTOR3& b) {
  return *this = engine.fromTo(a, b);
}

}  // namespace kx::engine
