/*
 * Settles a phone's folder when constructed: the given place, or a new temporary one that the
 * destructor deletes with its contents.
 */
#include "platform/services/PhoneFolder.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <system_error>

namespace kx {
namespace {

std::string madeFolder() {
  std::string path = (std::filesystem::temp_directory_path() / "phone-XXXXXX").string();
  // Replaces the X's in `path` with the name it has made.
  if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
  return path;
}

}  // namespace

PhoneFolder::PhoneFolder(std::string place)
    : m_passing(place.empty()), m_path(m_passing ? madeFolder() : std::move(place)) {}

PhoneFolder::~PhoneFolder() {
  // With an error code a failed deletion doesn't throw out of the destructor.
  std::error_code ignored;
  if (m_passing) std::filesystem::remove_all(m_path, ignored);
}

}  // namespace kx
