#pragma once
#include <string>
#include <string_view>

namespace kx::room {

class RoomContext;

// The goto with this page's own "source" and "ext", so that the next page knows how its visitor came.
std::string withEntryMarks(const RoomContext& room, std::string_view gotoText);

// The same for banners, whose own source goes along as the inner one. Empty and "blank" stay as they are.
std::string withBannerMarks(const RoomContext& room, std::string_view gotoText);

}  // namespace kx::room
