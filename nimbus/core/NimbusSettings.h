#pragma once
#include <string>

#include "nimbus/core/InPageViews.h"

namespace kx::nimbus {

// What an operator of the feature sets: addresses, and nothing of it is built in elsewhere.
struct NimbusSettings {
  std::string service = "https://app.starnight.example/";
  std::string gifts = "https://gift.starnight.example/";              // the app's gift service, which takes its coins
  std::string scripts = "https://scripts.starnight.example/nimbus/";  // where the package's pages lie
  std::string driftKey = "7c1f0e5b9a2d4836b1e7d05f3c8a6e94";          // signs private answers; the service has the same
  std::string reportPage = "https://m.starnight.example/s/report.html";
  std::string radioStatement = "https://m.starnight.example/s/radio.html";  // what holds for shows of the radio

  InPageViews views = {};
};

}  // namespace kx::nimbus
