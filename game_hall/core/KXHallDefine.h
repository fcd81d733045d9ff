#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

// How the hall shows the games, by the ids of the server.
namespace kx::hall {

// What a user in such a room is doing; empty for the newest games.
std::string_view doingIn(std::int64_t mode);

// The picture of a game. Small games have their own by "subMode". Empty: the game is not known.
std::string_view modeIcon(const Value& mode, const Value& subMode = {});

struct ModeColors {
  Color text, ground;
};
std::optional<ModeColors> modeColors(std::int64_t mode);  // nothing: the label keeps its own

// The entries of the personal centre, as the server numbers them.
enum class PersonItemType : std::int64_t {
  MyFriend = 1,
  Nobility,
  CharmLevel,
  GiftIncome,
  Sect,
  Family,
  MyDressUp,
  Car,
  GiftSkin,
  OldIncome,
  Welfare,
};

}  // namespace kx::hall
