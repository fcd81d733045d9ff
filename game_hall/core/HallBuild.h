#pragma once
#include <cstdint>
#include <string_view>

namespace kx::hall {

// Which build of the hall's pages this is. Servers get both numbers with every request.
constexpr std::int64_t KXWolfInnerVersion = 10012880;
constexpr int KXWolfInnerModel = 1;

// The package's ids in the app, and the script through which all of its pages open.
constexpr std::string_view PackageIdIos = "1000522", PackageIdAndroid = "1000523";
constexpr std::string_view MainPage = "DavoRureHall", MainScript = "DavoRureHall.vela";
constexpr std::string_view CardScript = "DavoRureUserCard.vela";  // the user card only, which links name

}  // namespace kx::hall
