/*
 * Reads JSON files into records; readFolder sends each path through readData, so one bad file ends
 * the whole reading.
 */
#include "local_service/core/readData.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "platform/values/Json.h"

namespace kx::service {

Record readData(const std::string& file) {
  std::stringstream text;
  // A file that doesn't open leaves the text empty, which is no JSON, so it ends in the exception
  // too.
  text << std::ifstream(file).rdbuf();
  Record value = parseJson(text.str());
  if (value.isNone()) throw std::runtime_error("The game service can't read " + file);
  return value;
}

std::vector<Record> readFolder(const std::string& folder) {
  std::vector<std::string> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) files.push_back(entry.path().string());
  // The directory iterator promises no order.
  std::sort(files.begin(), files.end());
  std::vector<Record> values;
  for (const std::string& file : files) values.push_back(readData(file));
  return values;
}

}  // namespace kx::service
