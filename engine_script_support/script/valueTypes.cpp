/*
 * Gives scripts the vector, matrix and quaternion types. `addType` puts a table under the type's
 * name in the globals; it holds the functions, and calling it makes a value. Such a call loses its
 * trailing nils and then goes to `makeVector`, `makeMatrix` or `makeQuaternion`, which choose by
 * number and kind of arguments. Arguments that don't fit either throw a ScriptError or give a
 * value full of NaN, depending on the type and the number of arguments. The quaternion functions
 * share one `Conversions`, held by reference.
 */
#include <algorithm>
#include <limits>

#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/libraries.h"
#include "engine_script_support/script/operate.h"
#include "engine_script_support/values/Conversions.h"

namespace kx::engine {
namespace {

// Stands for a component that could not be read. It spreads through later arithmetic instead of
// passing for a zero.
constexpr double NoNumber = std::numeric_limits<double>::quiet_NaN();

double numberOr(const Any& value, double other) { return numberFrom(value).value_or(other); }

// Components in order; what is no number leaves none.
template <ValueType T>
T fromNumbers(Args numbers) {
  // There must be exactly as many numbers as T has components: `transform` doesn't check the room,
  // and too few would leave components unset. Callers compare the sizes first.
  Components<T> components;
  std::ranges::transform(numbers, components.begin(), [](const Any& value) { return numberOr(value, NoNumber); });
  return fromComponents<T>(components);
}

// Out of arguments that make no sense. It equals nothing, not even itself.
template <ValueType T>
T invalid() {
  return eachOf(T(), [](double) { return NoNumber; });
}

// Taken from the component array itself, so the argument counts checked below follow the type.
template <ValueType T>
constexpr std::size_t Size = Components<T>().size();

// Zero, n for each component, a copy, or one number each. `fail` throws for the rest.
template <ValueType T, class Fail>
T makeVector(Args arguments, Fail fail) {
  if (arguments.empty()) return T();
  // Components are read one by one, so a single bad one becomes NaN and the others stay.
  if (arguments.size() == Size<T>) return fromNumbers<T>(arguments);
  // `fail` must not return here, or the first of several arguments would be taken as the only one.
  if (arguments.size() > 1) fail();
  const Any& only = arguments.front();
  // One number fills the vector: 2 gives 2 in each component.
  if (only.as<double>()) return T(*only.as<double>());
  if (isKind<T>(only)) return read<T>(only);
  // Has to be settled at compile time, since the other vectors need no constructor from an
  // XVECTOR3.
  if constexpr (std::same_as<T, XVECTOR4>)
    if (isKind<XVECTOR3>(only)) return XVECTOR4(read<XVECTOR3>(only));
  fail();
  // Not reached as long as `fail` throws. It is here because the compiler can't tell that from the
  // type `Fail`.
  return T();
}

// Being `[[noreturn]]`, it lets `makeQuaternion` end in its default case without a return. The
// same holds for `throwKind` where it is called as a statement.
[[noreturn]] void throwCount(std::string_view type, Args arguments) {
  throw ScriptError(std::string(type) + "() 错误的参数个数 " + std::to_string(arguments.size()));
}
[[noreturn]] void throwKind(std::string_view type, const std::string& kind) {
  throw ScriptError(std::string(type) + "() 错误的参数类型 " + kind);
}

XVECTOR2 makeVector2(Args arguments) {
  // One message for a wrong number and a wrong kind alike; the two larger vectors tell them apart.
  return makeVector<XVECTOR2>(arguments, [] { throw ScriptError("XVECTOR2 构造参数错误"); });
}
XVECTOR3 makeVector3(Args arguments) {
  // One argument gets here only when its kind is wrong, so the message names the kind; otherwise
  // the number is at fault. `arguments` is a view and is copied into the lambda as such.
  return makeVector<XVECTOR3>(arguments, [=] {
    if (arguments.size() == 1) return throwKind(XVECTOR3::XType, typeName(arguments[0]));
    throwCount(XVECTOR3::XType, arguments);
  });
}
XVECTOR4 makeVector4(Args arguments) {
  return makeVector<XVECTOR4>(arguments, [=] {
    // Uses `plainKind` where XVECTOR3 uses `typeName`, so the two messages may name the same
    // argument differently.
    if (arguments.size() == 1) return throwKind(XVECTOR4::XType, plainKind(arguments[0]));
    throwCount(XVECTOR4::XType, arguments);
  });
}

template <ValueType T>
T makeMatrix(Args arguments) {
  if (arguments.empty()) return T();
  const auto isNumber = [](const Any& value) { return value.as<double>() != nullptr; };
  if (arguments.size() == 1) {
    const Any& only = arguments.front();
    // The script passes the constant as a plain number, so it is compared as one. This has to come
    // before the check of the size, which a lone number fails.
    if (only == Any(int(T::IDENTITY))) return T(T::IDENTITY);
    // Compiled just for matrix types that have CLEARED.
    if constexpr (requires { T::CLEARED; })
      if (only == Any(int(T::CLEARED))) return T(T::CLEARED);
    if (isKind<T>(only)) return read<T>(only);
    // From here on the items of the list count as the arguments. This is a view into the table,
    // which the caller's argument keeps alive.
    if (const Table* list = only.as<Table>()) arguments = list->items();
  }
  // Stricter than `makeVector`: one entry that is no stored number spoils the whole matrix, not
  // just its own component.
  const bool fits = arguments.size() == Size<T> && std::ranges::all_of(arguments, isNumber);
  return fits ? fromNumbers<T>(arguments) : invalid<T>();
}

XQUATERNION makeQuaternion(Args arguments, const Conversions& engine) {
  switch (arguments.size()) {
    case 0: return {};
    case 1:
      // A wrong kind throws here, while two arguments that don't fit give an invalid quaternion
      // below.
      if (!isKind<XQUATERNION>(arguments[0])) throwKind(XQUATERNION::XType, typeName(arguments[0]));
      return read<XQUATERNION>(arguments[0]);
    case 2: {
      // Axis and angle may come in either order. If the first is no vector, it is taken as the
      // angle and the second must be the axis; two vectors or two numbers give an invalid
      // quaternion.
      const bool axisFirst = isKind<XVECTOR3>(arguments[0]);
      const Any &axis = arguments[axisFirst ? 0 : 1], &angle = arguments[axisFirst ? 1 : 0];
      if (!isKind<XVECTOR3>(axis) || !angle.as<double>()) return invalid<XQUATERNION>();
      return engine.fromAxisAngle(read<XVECTOR3>(axis), *angle.as<double>());
    }
    case 3:
      // An angle that can't be read goes on as NaN; nothing is thrown here.
      return engine.fromEulerAngles(numberOr(arguments[0], NoNumber), numberOr(arguments[1], NoNumber),
                                    numberOr(arguments[2], NoNumber));
    case 4: {
      // XVECTOR4 serves just to read four components in order. Scripts give w first, and the
      // result is built in that same order.
      const auto [w, x, y, z] = fromNumbers<XVECTOR4>(arguments).m();
      return {w, x, y, z};
    }
    default: throwCount(XQUATERNION::XType, arguments);
  }
}

// A type object: what makes its values, its tag and its functions.
template <ValueType T, class Make>
void addType(Table& globals, Make make, std::initializer_list<Table::Entry> members) {
  const TableRef type = std::make_shared<Table>(members);
  // Set after the members, so the tag replaces any member of that name.
  type->set("XType", T::XType);
  type->behaviour = std::make_shared<Behaviour>(Behaviour{.call = function([make](Args arguments) -> T {
                                                            // Trailing nils count as left out: a call with a
                                                            // single nil makes the default value, and 1, 2, nil
                                                            // are two arguments. A nil between others stays and
                                                            // keeps its place, so in a vector it becomes a NaN
                                                            // component.
                                                            while (!arguments.empty() && arguments.back().isNil())
                                                              arguments = arguments.first(arguments.size() - 1);
                                                            return make(arguments);
                                                          })});
  // The tag is also the global name, so a script calls the type by what its `XType` says.
  globals.set(T::XType, type);
}

void addVectors(Table& globals) {
  // The member functions take the vector as their first argument from the script. The names are
  // what scripts call, so they must stay as they are, even where they differ between types: here
  // it is `MinMemberValue`, for the larger vectors `MinMember`.
  addType<XVECTOR2>(globals, makeVector2,
                    {{"Set", function(&XVECTOR2::Set)},
                     {"Clear", function(&XVECTOR2::Clear)},
                     {"IsZero", function(&XVECTOR2::IsZero)},
                     {"IsEquals", function(&XVECTOR2::IsEquals)},
                     {"Magnitude", function(&XVECTOR2::Magnitude)},
                     {"SquaredMagnitude", function(&XVECTOR2::SquaredMagnitude)},
                     {"MinMemberValue", function(&XVECTOR2::MinMemberValue)},
                     {"MaxMemberValue", function(&XVECTOR2::MaxMemberValue)},
                     {"Snap", function(&XVECTOR2::Snap)},
                     {"Normalize", function(&XVECTOR2::Normalize)},
                     {"AddVecWith", function(&XVECTOR2::AddVecWith)},
                     {"SubVecWith", function(&XVECTOR2::SubVecWith)},
                     {"MulFloatWith", function(&XVECTOR2::MulFloatWith)},
                     {"DevFloatWith", function(&XVECTOR2::DevFloatWith)}});
  addType<XVECTOR3>(globals, makeVector3,
                    {{"Set", function(&XVECTOR3::Set)},
                     {"Clear", function(&XVECTOR3::Clear)},
                     {"IsZero", function(&XVECTOR3::IsZero)},
                     {"IsEquals", function(&XVECTOR3::IsEquals)},
                     {"Magnitude", function(&XVECTOR3::Magnitude)},
                     {"SquaredMagnitude", function(&XVECTOR3::SquaredMagnitude)},
                     {"MagnitudeH", function(&XVECTOR3::MagnitudeH)},
                     {"SquaredMagnitudeH", function(&XVECTOR3::SquaredMagnitudeH)},
                     {"MinMember", function(&XVECTOR3::MinMember)},
                     {"MaxMember", function(&XVECTOR3::MaxMember)},
                     {"Snap", function(&XVECTOR3::Snap)},
                     {"Normalize", function(&XVECTOR3::Normalize)},
                     {"CrossProduct", function(&XVECTOR3::CrossProduct)},
                     {"AddVecWith", function(&XVECTOR3::AddVecWith)},
                     {"SubVecWith", function(&XVECTOR3::SubVecWith)},
                     {"MulFloatWith", function(&XVECTOR3::MulFloatWith)},
                     {"DevFloatWith", function(&XVECTOR3::DevFloatWith)}});
  addType<XVECTOR4>(globals, makeVector4,
                    {{"Set", function(&XVECTOR4::Set)},
                     {"Clear", function(&XVECTOR4::Clear)},
                     {"IsZero", function(&XVECTOR4::IsZero)},
                     {"IsEquals", function(&XVECTOR4::IsEquals)},
                     {"MinMember", function(&XVECTOR4::MinMember)},
                     {"MaxMember", function(&XVECTOR4::MaxMember)}});
}

// About an axis through the origin, or through a point named first. Other numbers of arguments do nothing.
void rotateAxis(XMATRIX4& m, Args arguments) {
  // Places count without the matrix, which has its own parameter. With two arguments they are axis
  // and angle, with three a point, the axis and the angle.
  const auto vector = [&](std::size_t i) { return binding::argumentAt<XVECTOR3>(arguments, i); };
  const auto angle = [&](std::size_t i) { return binding::argumentAt<double>(arguments, i); };
  if (arguments.size() == 2) m.RotateAxis(vector(0), angle(1));
  if (arguments.size() == 3) m.RotateAxis(vector(0), vector(1), angle(2));
}

// What the operator makes of the matrix and the other side takes the matrix's place.
FunctionRef operating(char sign) {
  // The result is complete before it is assigned, so `other` may be the same matrix. It must be an
  // XMATRIX4 again for `read` to take it, so the other side has to be of a kind that leaves a
  // matrix.
  return function([sign](XMATRIX4& m, const Any& other) { m = read<XMATRIX4>(operate(m, sign, other)); });
}

void addMatrices(Table& globals) {
  // The constants are given as plain numbers because `makeMatrix` compares its single argument
  // with the same `int` values.
  addType<XMATRIX3>(globals, makeMatrix<XMATRIX3>,
                    {{"IDENTITY", int(XMATRIX3::IDENTITY)},
                     {"CLEARED", int(XMATRIX3::CLEARED)},
                     {"GetRow", function(&XMATRIX3::GetRow)},
                     {"GetCol", function(&XMATRIX3::GetCol)},
                     {"Transpose", function(&XMATRIX3::Transpose)},
                     {"Clear", function(&XMATRIX3::Clear)},
                     {"Identity", function(&XMATRIX3::Identity)},
                     {"Translate", function(&XMATRIX3::Translate)},
                     {"Rotate", function(&XMATRIX3::Rotate)},
                     {"InverseTM", function(&XMATRIX3::InverseTM)}});
  // Has no CLEARED, unlike XMATRIX3. `MulMatWith` and `MulFloatWith` are the same function; the
  // kind of the other side decides what '*' does.
  addType<XMATRIX4>(globals, makeMatrix<XMATRIX4>,
                    {{"IDENTITY", int(XMATRIX4::IDENTITY)},
                     {"Set", function(&XMATRIX4::Set)},
                     {"Clear", function(&XMATRIX4::Clear)},
                     {"Identity", function(&XMATRIX4::Identity)},
                     {"Transpose", function(&XMATRIX4::Transpose)},
                     {"GetTranspose", function(&XMATRIX4::GetTranspose)},
                     {"Determinant", function(&XMATRIX4::Determinant)},
                     {"Det3x3", function([](const Any&, double p11, double p12, double p13, double p21, double p22,
                                            double p23, double p31, double p32, double p33) {
                        // `XMATRIX4::Det3x3` needs no matrix. The unnamed first parameter takes
                        // the value the function is called on, so that the nine numbers line up
                        // with theirs.
                        return XMATRIX4::Det3x3(p11, p12, p13, p21, p22, p23, p31, p32, p33);
                      })},
                     {"GetInverse", function(&XMATRIX4::GetInverse)},
                     {"GetInverseTM", function(&XMATRIX4::GetInverseTM)},
                     {"Inverse", function(&XMATRIX4::Inverse)},
                     {"InverseTM", function(&XMATRIX4::InverseTM)},
                     {"Translate", function(&XMATRIX4::Translate)},
                     {"RotateX", function(&XMATRIX4::RotateX)},
                     {"RotateY", function(&XMATRIX4::RotateY)},
                     {"RotateZ", function(&XMATRIX4::RotateZ)},
                     {"RotateAxis", function(rotateAxis)},
                     {"Scale", function(&XMATRIX4::Scale)},
                     {"SetRotatePart", function(&XMATRIX4::SetRotatePart)},
                     {"GetRotatePart", function(&XMATRIX4::GetRotatePart)},
                     {"SetTransPart", function(&XMATRIX4::SetTransPart)},
                     {"GetTransPart", function(&XMATRIX4::GetTransPart)},
                     {"GetRow", function(&XMATRIX4::GetRow)},
                     {"GetCol", function(&XMATRIX4::GetCol)},
                     {"SetRow", function(&XMATRIX4::SetRow)},
                     {"SetCol", function(&XMATRIX4::SetCol)},
                     {"TransformCoord", function(&XMATRIX4::TransformCoord)},
                     {"MulVec", function(&XMATRIX4::MulVec)},
                     {"MulMatWith", operating('*')},
                     {"MulFloatWith", operating('*')},
                     {"DevFloatWith", operating('/')},
                     {"AddMatWith", operating('+')},
                     {"SubMatWith", operating('-')}});
}

// The lambdas keep a reference to `engine`, so it must live as long as a script can reach these
// functions.
void addQuaternion(Table& globals, const Conversions& engine) {
  addType<XQUATERNION>(
      globals, [&engine](Args arguments) { return makeQuaternion(arguments, engine); },
      {{"Set", function(&XQUATERNION::Set)},
       {"SetWithQuaternion", function(&XQUATERNION::SetWithQuaternion)},
       {"Clear", function(&XQUATERNION::Clear)},
       {"Identity", function(&XQUATERNION::Identity)},
       {"Norm", function(&XQUATERNION::Norm)},
       {"Normalize", function(&XQUATERNION::Normalize)},
       {"Conjugate", function(&XQUATERNION::Conjugate)},
       {"Inverse", function(&XQUATERNION::Inverse)},
       {"ConvToMatrix", function([&engine](const XQUATERNION& q) { return q.ConvToMatrix(engine); })},
       {"ConvFromMatrix", function([&engine](XQUATERNION& q, const XMATRIX4& mat) { q.ConvFromMatrix(engine, mat); })},
       {"ConvToEulerAngle", function([&engine](const XQUATERNION& q) {
          const XVECTOR3 angles = q.ConvToEulerAngle(engine);
          // Three separate results, not one vector, so a script receives them as three values.
          return Results{angles.x, angles.y, angles.z};
        })},
       {"ConvFromEulerAngle", function([&engine](XQUATERNION& q, double ax, double ay, double az) -> XQUATERNION& {
          // Without the return type the lambda would give back a copy; the reference passes on
          // what the member function returns. The same goes for `RotationFromTo`.
          return q.ConvFromEulerAngle(engine, ax, ay, az);
        })},
       {"ConvertToAxisAngle", function([&engine](const XQUATERNION& q) { return q.ConvertToAxisAngle(engine); })},
       {"ConvertFromAxisAngle", function([&engine](XQUATERNION& q, const XVECTOR3& axis, double a) {
          // Gives no result, unlike `ConvFromEulerAngle`; the change is in `q` alone.
          q.ConvertFromAxisAngle(engine, axis, a);
        })},
       {"RotationFromTo", function([&engine](XQUATERNION& q, const XVECTOR3& a, const XVECTOR3& b) -> XQUATERNION& {
          return q.RotationFromTo(engine, a, b);
        })}});
}

}  // namespace

// The three calls set different names and don't depend on each other, so their order is free.
// `conversions` must outlive the functions put into `globals`.
void addValueTypes(Table& globals, const Conversions& conversions) {
  addVectors(globals);
  addMatrices(globals);
  addQuaternion(globals, conversions);
}

}  // namespace kx::engine
