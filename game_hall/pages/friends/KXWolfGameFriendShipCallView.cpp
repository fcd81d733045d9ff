/*
 * Lists the friends that can be called back and calls them. The grid gets its pages through ask(),
 * and a card's button leads to tapped(), which opens the chat with a friend already called or
 * sends the call. A good reply sets `is_call` on the listed friend, and with it the next tap goes
 * to the chat.
 */
#include "game_hall/pages/friends/KXWolfGameFriendShipCallView.h"

#include "foundation/api/sayLate.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr std::string_view Called = "召唤成功，获得10分钟座驾时长";

}  // namespace

KXWolfGameFriendShipCallView::KXWolfGameFriendShipCallView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings) {
  page.window().add<NavigationBar>(page, "密友召唤");
  HostView& area = page.window().add<HostView>().left(0).right(0).top(NavigationBar::heightOn(page)).bottom(0);
  // No `menu` is set, because Summon cards have no menu button.
  const FriendGrid::Card::Taps taps{
      .head = [this](const Value& friend_) { m_hall.showMinProfile(friend_["kanuid"].text()); },
      .button = [this](const Value& friend_) { tapped(friend_); }};
  m_grid = std::make_unique<FriendGrid>(
      area, m_hall, FriendGrid::Card::Summon, [this](int at, auto done) { ask(at, done); }, taps);
  m_grid->reload();
}

// Who is listed stays, also when the list is pulled down.
void KXWolfGameFriendShipCallView::ask(int page, const PagedList::Done& done) {
  // The index counts friends, not pages: page 2 starts at 2 * FriendPage.
  const Value fields = Value::map({{"index", page * FriendPage}, {"count", FriendPage}});
  m_hall.api().call(op::requestCallFriendList, fields, m_life, [=, this](const ApiReply& reply) {
    if (!reply.ok) m_hall.toast(faultOf(reply));
    const Value rows = reply.data["list"];
    // A page without rows doesn't move `next` on. A full page promises more, so a last page that
    // is exactly full costs one more, empty request.
    done({.ok = reply.ok && reply.reply["data"],
          .rows = rows,
          .next = page + !rows.empty(),
          .more = rows.size() >= FriendPage,
          .joins = true});
  });
}

void KXWolfGameFriendShipCallView::tapped(const Value& friend_) {
  const double isCalled = friend_["is_call"].num();
  if (isCalled == 1) {
    m_hall.appLogClick("closefriend013");
    return chatWith(m_hall, friend_);
  }
  // Any value but 0 and 1 does nothing.
  if (isCalled != 0) return;
  const Host& host = m_hall.host();
  m_hall.api().call(op::callFriend, {{"remoteid", friend_["kanuid"].text()}}, host.life(),
                    sayLate(host, m_life, Called), m_life, [this, friend_](const ApiReply& reply) {
                      if (!reply.message.empty()) m_hall.toast(reply.message, 2);
                      if (!reply.ok) return;
                      m_hall.toast(Called, 2);
                      m_grid->set(friend_, "is_call", 1);
                    });
}

}  // namespace kx::hall
