/*
 * Fills the `math` table and adds vector functions and a wrapper for the ray cast to the globals.
 * The dot and cross products and `Normalize` test the kind of their operands before they read them
 * as plain types, so operands that fit no kind give no results instead of an error. `addCastRay`
 * needs the engine's function to be among the globals already, and its wrapper goes back to the
 * globals to find "Set" when it fills vectors.
 */
#include <cmath>

#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/libraries.h"
#include "engine_script_support/script/operate.h"
#include "engine_script_support/values/vectorMath.h"

namespace kx::engine {
namespace {

template <class T>
FunctionRef kindTest() {
  return function([](const Any& value) { return isKind<T>(value); });
}

// Call it only after `isKind<T>` has said yes: the pointer to a number is read without a test.
template <class T>
T readAs(const Any& value) {
  if constexpr (std::same_as<T, double>)
    return *value.as<double>();
  else
    return read<T>(value);
}

// The first of the kinds that both operands have decides; without one there is no value.
template <class... Kinds, class Compute>
Results forPairs(const Any& a, const Any& b, Compute compute) {
  Results results;
  // Tells whether the kind fitted, so that the || fold stops at the first match and later kinds
  // can't overwrite the results.
  const auto tryKind = [&]<class T>(std::type_identity<T>) {
    if (!isKind<T>(a) || !isKind<T>(b)) return false;
    results = {compute(readAs<T>(a), readAs<T>(b))};
    return true;
  };
  (tryKind(std::type_identity<Kinds>()) || ...);
  return results;
}

// `t` isn't held to 0..1: between 10 and 20, 0.25 gives 7.5 + 5 = 12.5, and 2 gives -10 + 40 = 30.
Any lerp(const Any& a, const Any& b, double t) { return operate(operate(a, '*', 1 - t), '+', operate(b, '*', t)); }

Results cross(const Any& a, const Any& b) {
  return forPairs<XVECTOR2, XVECTOR3>(
      a, b, [](const auto& left, const auto& right) -> Any { return CrossProduct(left, right); });
}

Results dot(const Any& a, const Any& b) {
  return forPairs<XVECTOR3, XVECTOR2, XQUATERNION, double>(
      a, b, [](const auto& left, const auto& right) -> Any { return DotProduct(left, right); });
}

Results normalized(const Any& value) {
  if (isKind<XVECTOR3>(value)) {
    // A vector gives two results, its length first; a quaternion gives just one.
    const auto [length, direction] = Normalize(read<XVECTOR3>(value));
    return {length, direction};
  }
  if (isKind<XQUATERNION>(value)) return {Normalize(read<XQUATERNION>(value))};
  return {};
}

}  // namespace

void addMath(Table& globals) {
  const TableRef math = tableAt(globals, "math");
  for (const auto& [name, value] : {Table::Entry{"isNumber", kindTest<double>()},
                                    {"isVec2", kindTest<XVECTOR2>()},
                                    {"isVec3", kindTest<XVECTOR3>()},
                                    {"isVec4", kindTest<XVECTOR4>()},
                                    {"isM3", kindTest<XMATRIX3>()},
                                    {"isM4", kindTest<XMATRIX4>()},
                                    {"isQuaternion", kindTest<XQUATERNION>()},
                                    {"typeName", function(typeName)},
                                    {"mul_m3_vec2", function(mul_m3_vec2)},
                                    {"mul_m3_vec3", function(mul_m3_vec3)},
                                    {"mul_m3_m3", function(mul_m3_m3)},
                                    {"mul_m4_float", function(mul_m4_float)},
                                    {"mul_m4_vec3", function(mul_m4_vec3)},
                                    {"mul_m4_vec4", function(mul_m4_vec4)},
                                    {"mul_m4_m4", function(mul_m4_m4)},
                                    {"mul_quaternion_vec3", function(mul_quaternion_vec3)}})
    math->set(name, value);
  // Unlike the entries above, an existing `mod` stays. Otherwise the table's `fmod` serves, and
  // last the C++ one, whose result has the sign of the dividend: -7 and 3 give -1.
  if (math->get("mod").isNil()) {
    const Any fmod = math->get("fmod");
    math->set("mod", fmod.isNil() ? Any(function([](double a, double b) { return std::fmod(a, b); })) : fmod);
  }

  globals.set("X_Equals", function(X_Equals));
  globals.set("LERPVec", function(lerp));
  globals.set("CrossProduct", function(cross));
  globals.set("DotProduct", function(dot));
  globals.set("Normalize", function(normalized));
}

void addCastRay(Table& globals, Print print) {
  const Any castRay = globals.get("XG_CastRay");
  // The saved name also marks that the wrapper is in place; wrapping again would store the wrapper
  // as the engine's own function.
  if (castRay.isNil() || !globals.get("__XG_CastRay__").isNil()) return;
  globals.set("__XG_CastRay__", castRay);
  globals.set("XG_CastRay", function([&globals, print = std::move(print), castRay](Args arguments) -> Results {
                if (arguments.size() == 2) return call(castRay, arguments);
                if (arguments.size() != 4) return {};
                print("您应该使用 local start, end_ = XG_CastRay(viewport, vec3) 的方式以提高性能");
                const Results points = call(castRay, arguments.first(2));
                for (std::size_t i = 0; i < 2; ++i) {
                  // A missing point becomes nil, for which `read` throws; the first vector may
                  // have been filled by then.
                  const XVECTOR3 point = read<XVECTOR3>(i < points.size() ? points[i] : Any());
                  callMethod(globals, arguments[2 + i], "Set", std::array<Any, 3>{point.x, point.y, point.z});
                }
                return {};
              }));
}

}  // namespace kx::engine
