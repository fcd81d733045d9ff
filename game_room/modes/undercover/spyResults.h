#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/StyledText.h"

namespace kx::room {

class RoomContext;
struct KXWolfRoomModeSpyDataPool;

inline constexpr Color SpyTeal{76, 214, 203}, SpyGrey{130, 131, 135}, SpyPaper{243, 246, 247};
inline constexpr double BesideSpyCard = 30;
HostLabel& addSpyButton(HostView& column, std::string_view text, std::function<void()> tapped);

// What came of a vote: the words, and the players to whom they belong. One is out; two have to speak again.
struct VoteResult {
  StyledText text;
  std::vector<Value> players;
};
VoteResult voteResult(const Value& push);

// On cards of their own, with a button that closes them.
void fillVoteResult(RoomContext& room, HostView& card, const Value& push, const KXWolfRoomModeSpyDataPool& game,
                    std::function<void()> close);
void fillGameResult(RoomContext& room, HostView& card, const Value& push, std::function<void()> close);

}  // namespace kx::room
