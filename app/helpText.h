#pragma once
#include <string>

namespace kx {

// How to start the program: its pages, and the rooms that the local service has.
std::string helpText();

}  // namespace kx
