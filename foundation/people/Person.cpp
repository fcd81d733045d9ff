/*
 * Builds a person from a record's fields.
 */
#include "foundation/people/Person.h"

#include <utility>

namespace kx {
namespace {

int asInt(const Value& value) {
  const std::int64_t number = value.whole();
  // A number that doesn't fit becomes 0 instead of being cut to some other value.
  return std::in_range<int>(number) ? static_cast<int>(number) : 0;
}

}  // namespace

Person Person::from(const Value& record) {
  // An id of "0" means nobody, as an empty one does.
  const std::string id = record["kanuid"].text();
  return {.kanuid = id == "0" ? UserId() : UserId(id),
          .name = record["name"].text(),
          .avatar = record["avatar"].text(),
          .sex = record["sex"].text(),
          .age = asInt(record["age"]),
          .maskState = asInt(record["maskState"])};
}

}  // namespace kx
