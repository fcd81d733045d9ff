#include "local_service/Phrases.h"

#include <algorithm>
#include <iterator>

namespace kx::service {
namespace {

bool holds(const std::vector<Value>& lines, const Value& line) {
  return std::ranges::any_of(lines, [&](const Value& other) { return Value::sameContent(line, other); });
}

}  // namespace

Value Phrases::next(const Value& lines, unsigned choice) {
  const auto isSaid = [this](const Value& line) { return holds(m_said, line); };
  if (!lines.isList()) return isSaid(lines) ? Value() : m_said.emplace_back(lines);
  const std::vector<Value> all(lines.items().begin(), lines.items().end());
  if (std::ranges::all_of(all, isSaid)) std::erase_if(m_said, [&](const Value& line) { return holds(all, line); });
  std::vector<Value> left;
  std::ranges::remove_copy_if(all, std::back_inserter(left), isSaid);
  return left.empty() ? Value() : m_said.emplace_back(left[choice % left.size()]);
}

}  // namespace kx::service
