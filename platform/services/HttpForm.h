#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// The fields of a request as "application/x-www-form-urlencoded". Absent fields are left out; maps, lists and flags
// travel as JSON text.
struct HttpForm {
  static constexpr std::string_view ContentType = "application/x-www-form-urlencoded";
  static std::string write(const Value& fields);
  static Value read(std::string_view body);  // a map of texts; of a repeated field the last counts
};

// One file as "multipart/form-data".
struct HttpFilePart {
  std::string field;
  std::string name;  // of the file, without its folders
  std::string bytes;

  // The boundary is a text of at most 70 letters and digits that does not occur in the file.
  static std::string contentType(std::string_view boundary);
  std::string write(std::string_view boundary) const;
  // The first file of a body. Without a file, or when the body breaks off, `field` is empty.
  static HttpFilePart read(std::string_view contentType, std::string_view body);
};

}  // namespace kx
