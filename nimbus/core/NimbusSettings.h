#pragma once
#include <string>

#include "nimbus/core/InPageViews.h"

namespace kx::nimbus {

// What an operator sets: addresses and a key. None of them is built in elsewhere.
struct NimbusSettings {
  std::string service = "https://app.starnight.example/";
  std::string gifts = "https://gift.starnight.example/";              // the app's gift service, which takes its coins
  std::string scripts = "https://scripts.starnight.example/nimbus/";  // where the package's pages lie
  std::string driftKey = "7c1f0e5b9a2d4836b1e7d05f3c8a6e94";          // signs private answers; the service has the same
  std::string reportPage = "https://m.starnight.example/s/report.html";
  std::string radioStatement = "https://m.starnight.example/s/radio.html";  // the terms for radio shows

  InPageViews views = {};
};

}  // namespace kx::nimbus
