#pragma once
#include <cstdint>
#include <string_view>

namespace kx::room {

// Which build of the room's pages this is. Servers see both numbers with every request.
constexpr std::int64_t KXWolfInnerVersion = 20250613171349;
constexpr int KXWolfInnerModel = 2;

// The package's ids in the app.
constexpr std::string_view PackageIdIos = "1000537", PackageIdAndroid = "1000538";
constexpr std::string_view MainScript = "KXWolfMain.vela";

}  // namespace kx::room
