#pragma once
#include <string>

namespace kx::nimbus {

// What an operator of the feature sets: addresses, and nothing of it is built in elsewhere.
struct NimbusSettings {
  std::string service = "https://app.starnight.example/";
  std::string scripts = "https://scripts.starnight.example/nimbus/";  // where the package's pages lie
  std::string reportPage = "https://m.starnight.example/s/report.html";
};

}  // namespace kx::nimbus
