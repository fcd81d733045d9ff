/*
 * Holds what the friend pages share: relation names, words for a fault, the fields of a list
 * request, and the ways to visit, chat with or follow somebody. Changes go through sendChange,
 * which ties the callback to a view but lets the request outlive it. chatOrFollow builds on that
 * and treats a lost answer apart from a refusal, as the server may have done the work.
 */
#include "game_hall/pages/friends/friendships.h"

#include <algorithm>
#include <utility>

#include "foundation/api/sayLate.h"
#include "foundation/sheet/cardParts.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

std::string_view relationName(const Value& relation) {
  // Relations count from 1, so 1 reads entry 0, while 0 or a number past the table gives an empty
  // name.
  const std::int64_t number = relation.whole();
  return number >= 1 && number <= int(Relations.size()) ? Relations[std::size_t(number - 1)].name : "";
}

std::string faultOf(const ApiReply& reply) { return reply.message.empty() ? "网络出错" : reply.message; }

void sendChange(const HallContext& hall, const Operation& operation, const Value& fields, const LifeSign& view,
                std::function<void(const ApiReply& reply)> done) {
  const Host& host = hall.host();
  // The request lives as long as the host, so leaving the page doesn't stop it. sayLate then
  // reports a fault in place of done.
  hall.api().call(operation, fields, host.life(), sayLate(host, view, "", faultOf({})), view, std::move(done));
}

Value friendListFields(const HallContext& hall, int page) {
  const TextStore& marks = hall.host().preferences;
  const auto time = [&marks](std::string_view mark) { return Value(marks.get(mark, "0")).whole(); };
  // The index counts rows, so page 2 starts at 2 * FriendPage.
  return Value::map({{"index", page * FriendPage},
                     {"count", FriendPage},
                     {"guide", marks.get("isLookGuidePage", "") == "1" ? 1 : 0},
                     {"read_time", std::max(time(ApplyReadMark), time("friendShipApplyEntrenceCloseTime"))}});
}

void meetFriend(const HallContext& hall, const Value& friend_) {
  // Without the field the default of -1 matches neither case, and nothing opens.
  const double online = friend_["online"].num(-1);
  if (online == 1) hall.leaveFor(friend_["gotoStr"].text());
  if (online == 0) hall.showMinProfile(friend_["kanuid"].text());
}

void chatWith(const HallContext& hall, const Value& friend_) {
  hall.open("[个人聊天|goto_chat|" + friend_["kanuid"].text() + ']');
}

void chatOrFollow(const HallContext& hall, const Value& friend_, const LifeSign& owner, std::function<void()> followed,
                  std::function<void()> perhaps) {
  if (friend_["follow"].num() == 1) {
    hall.appLogClick("haoyou004");
    return chatWith(hall, friend_);
  }
  hall.appLogClick("haoyou003");
  sendChange(hall, op::setFocuseSomeOne, Value::map({{"remoteid", friend_["kanuid"].text()}}), owner,
             [&hall, followed = std::move(followed), perhaps = std::move(perhaps)](const ApiReply& reply) {
               if (reply.ok) return followed();
               hall.toast(faultOf(reply));
               if (reply.isLost()) perhaps();
             });
}

void addFootFade(HostView& page) {
  HostView& fade = page.add<HostView>().left(0).right(0).bottom(0).height(200).touchable(false);
  fade.background(Gradient{{white(0), white()}, Gradient::TopToBottom});
}

}  // namespace kx::hall
