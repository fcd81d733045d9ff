#pragma once
#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <stdexcept>
#include <string>

// What the six value types share. Each is a plain record of numbers, so it can be read as an array and made from one.
namespace kx::engine {

template <class T>
using Components = std::array<double, sizeof(T) / sizeof(double)>;

template <class T>
constexpr Components<T> componentsOf(const T& value) {
  return std::bit_cast<Components<T>>(value);
}

template <class T>
constexpr T fromComponents(const Components<T>& components) {
  return std::bit_cast<T>(components);
}

// The value that `step` makes of each component, or of each pair of them.
template <class T, class Step>
constexpr T eachOf(const T& a, Step step) {
  Components<T> result = componentsOf(a);
  for (double& component : result) component = step(component);
  return fromComponents<T>(result);
}
template <class T, class Step>
constexpr T eachOf(const T& a, const T& b, Step step) {
  Components<T> result = componentsOf(a);
  const Components<T> other = componentsOf(b);
  for (std::size_t i = 0; i < result.size(); ++i) result[i] = step(result[i], other[i]);
  return fromComponents<T>(result);
}

// Rows and columns of a matrix count from 1.
constexpr std::size_t lineAt(int i, int lines) {
  if (i < 1 || i > lines)
    throw std::out_of_range("no row or column " + std::to_string(i) + " among " + std::to_string(lines));
  return std::size_t(i - 1);
}

constexpr bool X_Equals(double a, double b, double eps) { return (a < b ? b - a : a - b) < eps; }

template <class T>
constexpr bool equalsWithin(const T& a, const T& b, double eps) {
  const Components<T> left = componentsOf(a), right = componentsOf(b);
  for (std::size_t i = 0; i < left.size(); ++i)
    if (!X_Equals(left[i], right[i], eps)) return false;
  return true;
}

// A vector that lies on an axis becomes that axis. The first component near or beyond 1 decides.
template <class T>
constexpr void snapToAxis(T& vector) {
  constexpr double Near = 1 - 1e-5;
  const Components<T> components = componentsOf(vector);
  for (std::size_t i = 0; i < components.size(); ++i) {
    const int side = components[i] > Near ? 1 : components[i] < -Near ? -1 : 0;
    if (!side) continue;
    Components<T> axis{};
    axis[i] = side;
    vector = fromComponents<T>(axis);
    return;
  }
}

// Gives the length before. What is too short to have a direction becomes zero.
template <class T>
double normalize(T& vector) {
  const double length = vector.Magnitude();
  if (length < 1e-6) {
    vector = T();
    return 0;
  }
  vector = vector * (1 / length);
  return length;
}

}  // namespace kx::engine
