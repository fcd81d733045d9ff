#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {

// starnight [PAGE [key=value ...]]
// starnight --pictures DIR [--screen WIDTHxHEIGHT] [--dark] [PAGE [key=value ...] ... | all]
// starnight --help
struct CommandLine {
  struct Page {
    std::string name;
    Record params = Value::map();  // texts
  };
  std::vector<Page> pages;
  std::string pictures;        // the folder for them; empty: a window is asked for
  std::optional<Size> screen;  // of the phone on them
  bool dark = false;           // its look
  std::string fault;           // what could not be understood
  bool help = false;           // how to use it

  static CommandLine read(const std::vector<std::string>& words);
  // What the pictures of one of the `pages` are called: "room", those of the second room "room2".
  std::string nameOf(const Page& page) const;
};

}  // namespace kx
