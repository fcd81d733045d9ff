#pragma once
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace kx {

// The id of one kind of thing. It reads and prints as text, and any text from outside becomes an id; but the id of a
// room can't be used as that of a user, and the two can't be compared.
template <class Kind>
class Id : public std::string {
 public:
  Id() = default;
  Id(std::string text) : std::string(std::move(text)) {}
  Id(std::string_view text) : std::string(text) {}
  Id(const char* text) : std::string(text) {}
  template <class Other>
  Id(const Id<Other>& other) = delete;
};

template <class Kind, class Other>
requires(!std::is_same_v<Kind, Other>) bool operator==(const Id<Kind>& a, const Id<Other>& b) = delete;

using UserId = Id<struct UserKind>;
using RoomId = Id<struct RoomKind>;
using PostId = Id<struct PostKind>;  // of the feed: waves, votes, worries
static_assert(!std::is_convertible_v<RoomId, UserId>);

}  // namespace kx
