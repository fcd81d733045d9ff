#pragma once
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// A file of JSON. Data that can't be read is a fault of the program: it ends with an exception that names the file.
Record readData(const std::string& file);
// All such files of a folder, in the order of their names.
std::vector<Record> readFolder(const std::string& folder);

}  // namespace kx::service
