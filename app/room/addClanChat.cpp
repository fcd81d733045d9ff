/*
 * Plays the part of a clan chat by keeping the number of lines nobody has read. The functions
 * handed to the host share one ClanChat and keep it alive: rooms read the count and listen to it,
 * a timer raises it, and a link into the chat clears it.
 */
#include "app/room/addClanChat.h"

#include <memory>
#include <string_view>
#include <utility>

#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/Slot.h"

namespace kx {
namespace {

constexpr double NextLine = 60;

struct ClanChat {
  int unread = 2;
  Slot<int> onUnread;

  // The count is stored before the listeners hear of it, so one that asks unread() meanwhile gets
  // the new number.
  void wait(int lines) { onUnread.fire(unread = lines); }
};

}  // namespace

void addClanChat(Host& host) {
  const auto chat = std::make_shared<ClanChat>();
  host.wolf.clan.unread = [chat] { return chat->unread; };
  host.wolf.clan.onUnread = [chat](const LifeSign& owner, std::function<void(int)> changed) {
    chat->onUnread(owner, std::move(changed));
  };
  host.loop.after(NextLine, host.life(), [chat] { chat->wait(chat->unread + 1); });
  // Wraps the handler that was there, so links still lead on; register this after any handler that
  // should be kept.
  host.navigator.onOpen = [chat, before = std::move(host.navigator.onOpen)](std::string_view link,
                                                                            PageAnimation animation, bool replace) {
    if (before) before(link, animation, replace);
    if (link.find("family_chat") != link.npos) chat->wait(0);
  };
}

}  // namespace kx
