#pragma once
#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {
class HostView;
struct ApiReply;
struct Operation;
}  // namespace kx

// What the pages and dialogs of close friends share. A friend is the server's record of him.
namespace kx::hall {

class HallContext;

// By which two friends may be bound, as the server counts them from 1.
struct Relation {
  std::string_view name, icon;
  int limit;  // of how many friends
  Color color;
};
inline constexpr std::array Relations{Relation{"恋人", "friend_lover", 1, {250, 129, 167}},
                                      Relation{"闺蜜", "friend_bestie", 5, {219, 142, 248}},
                                      Relation{"兄弟", "friend_brother", 5, {111, 142, 230}}};
constexpr int FriendNameLength = 6;                    // as much as is shown
constexpr int BindsFrom = 3;                           // the level of their heat
std::string_view relationName(const Value& relation);  // empty: none of these
inline bool isBound(const Value& friend_) { return friend_["relation"].whole() > 0; }

std::string faultOf(const ApiReply& reply);  // the server's words, else that the network is to blame
// Something that the server may refuse. `done` hears the answer while its view is there; later the phone tells of a
// refusal.
void sendChange(const HallContext& hall, const Operation& operation, const Value& fields, const LifeSign& view,
                std::function<void(const ApiReply& reply)> done);

// ---- Lists, by pages of twenty
constexpr int FriendPage = 20;
Value friendListFields(const HallContext& hall, int page);
constexpr std::string_view ApplyReadMark = "friendShipApplyListTime", RecordReadMark = "friendShipMessageListTime";

// ---- What a tap on a friend does
void meetFriend(const HallContext& hall, const Value& friend_);  // where he is, else his card
void chatWith(const HallContext& hall, const Value& friend_);
// `followed` hears when he has been followed, and `perhaps` when nobody knows, as the answer was lost.
void chatOrFollow(const HallContext& hall, const Value& friend_, const LifeSign& owner, std::function<void()> followed,
                  std::function<void()> perhaps);

void addFootFade(HostView& page);  // what scrolls away below grows pale

}  // namespace kx::hall
