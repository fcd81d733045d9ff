/*
 * Writes numbers, vectors, quaternions and matrices as text. Vectors and quaternions share
 * fieldsText, matrices share rowsText, and both format each number with toText(double), so the
 * digits look the same everywhere.
 */
#include "engine_script_support/values/text.h"

#include <charconv>

namespace kx::engine {
namespace {

template <class T>
std::string fieldsText(const T& value) {
  std::string text(T::XType);
  // One letter is used up per component, so the order must match m(), and four is the most it can
  // name.
  std::string_view names = "xyzw";
  // Opens the list, then becomes a comma: XVECTOR2(x=1, y=2).
  char before = '(';
  for (const double component : value.m()) {
    text.append(1, before)
        .append(before == ',' ? " " : "")
        .append(1, names.front())
        .append("=")
        .append(toText(component));
    names.remove_prefix(1);
    before = ',';
  }
  return text + ")";
}

// Rows below one another, each aligned under the first.
template <class T>
std::string rowsText(const T& matrix, std::string_view afterRow) {
  std::string text = "\n" + std::string(T::XType) + ":[ ";
  // Eleven spaces are the width of "XMATRIX4" and ":[ " together.
  const std::string indent = "\n" + std::string(11, ' ');
  const auto rows = matrix.m();
  for (std::size_t r = 0; r < rows.size(); ++r) {
    if (r > 0) text += indent;
    for (std::size_t c = 0; c < rows.size(); ++c) text.append(c > 0 ? " " : "").append(toText(rows[r][c]));
    text += afterRow;
  }
  return text + " ]";
}

}  // namespace

std::string toText(double number) {
  char text[32];
  // Fourteen digits hide rounding noise: 0.1 + 0.2 shows as 0.3. The longest result fits easily
  // into 32 characters.
  return {text, std::to_chars(text, std::end(text), number, std::chars_format::general, 14).ptr};
}

std::string toText(const XVECTOR2& v) { return fieldsText(v); }
std::string toText(const XVECTOR3& v) { return fieldsText(v); }
std::string toText(const XVECTOR4& v) { return fieldsText(v); }
std::string toText(const XQUATERNION& q) { return fieldsText(q); }
std::string toText(const XMATRIX3& m) { return rowsText(m, " "); }
std::string toText(const XMATRIX4& m) { return rowsText(m, ""); }

}  // namespace kx::engine
