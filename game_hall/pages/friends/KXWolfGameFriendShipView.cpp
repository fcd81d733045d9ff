/*
 * Lists the close friends whom no relation binds, in a grid that loads page by page. The grid
 * calls ask for a page; ask requests it, lets listCame take what concerns the whole list, such as
 * the last look, the menu and the guide, and hands the unbound rows back through done. Taps on a
 * card or its menu then change single rows of the grid or fetch the list anew. m_menu is declared
 * before m_grid and so exists before the grid does.
 */
#include "game_hall/pages/friends/KXWolfGameFriendShipView.h"

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/sheet/cardParts.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/pages/friends/friendMenu.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Tells once from which heat on two friends may choose a relation.
void showGuide(const HallContext& hall, const Value& guide) {
  PopoverContainerView& sheet = openCenterCard(hall.page(), nullptr, {.dim = 0.7, .hasCross = false});
  HostLinearLayout& column = sheet.panel();
  column.add<HostImageView>().image(guide["guide_img"].text()).fit(PictureFit::Fit).size(255, 140);
  column.add<HostLabel>().text("建立亲密关系").font(18, Weight::Medium).color(Ink).marginTop(14);
  // A guide that names no heat shows 200000.
  const std::string heat = std::to_string(guide["value"].whole(200000));
  HostLabel& text =
      column.add<HostLabel>().text("当你和你的密友火爆值达到" + heat + "时，即可创建专属于你们的亲密关系哦~");
  text.font(14).color({120, 122, 126}).lines(0).align(Align::Center).width(255).marginTop(10);
  HostLabel& known =
      column.add<HostLabel>().text("我知道了").font(16, Weight::Medium).color(white()).align(Align::Center);
  known.size(240, 46).corner(23).background(Blue).marginTop(20);
  known.onTap([&hall, &sheet] {
    sheet.dismiss();
    hall.appLogClick("closefriend001");
  });
}

}  // namespace

KXWolfGameFriendShipView::KXWolfGameFriendShipView(HostView& area, HallContext& hall, NavigationBar& bar)
    : m_hall(hall),
      m_menu(hall, bar),
      m_grid(area, hall, FriendGrid::Card::Friend, [this](int page, auto done) { ask(page, done); },
             {.head = [&hall](const Value& friend_) { meetFriend(hall, friend_); },
              .button =
                  [this](const Value& friend_) {
                    // The friend is captured by copy, since this runs when the server has
                    // answered, long after the tap's reference has ended.
                    const auto followed = [this, friend_] { m_grid.set(friend_, "follow", 1); };
                    chatOrFollow(m_hall, friend_, m_life, followed, [this] { lookAnew(); });
                  },
              .menu = [this](const Value& friend_, Point corner) { openMenu(friend_, corner); }}) {
  // The grid starts over whenever the window appears, so changes made on another page show on the
  // way back.
  hall.page().window().onAppear(m_life, [this] { m_grid.restart(); });
}

// After a lost answer, of which the user has just been told: he hears no second word if the list fails, too.
void KXWolfGameFriendShipView::lookAnew() {
  // The flag holds just while renew runs. ask copies it into its callback, so the answer still
  // knows it was silent after the member is false again; this needs renew to call ask before it
  // returns.
  m_isSilent = true;
  m_grid.renew();
  m_isSilent = false;
}

void KXWolfGameFriendShipView::ask(int page, const PagedList::Done& done) {
  m_hall.api().call(op::requestFriendshipList, friendListFields(m_hall, page), m_grid.question(),
                    [=, this, isSilent = m_isSilent](const ApiReply& reply) {
                      const bool ok = reply.ok && reply.reply["data"];
                      if (ok) listCame(reply);
                      // A silent question that fails is still reported if the user has pulled the
                      // list, for then he waits for a word.
                      if (!reply.ok && (!isSilent || m_grid.isPulled())) m_hall.toast(faultOf(reply));
                      // The menu is enabled after a failure, too, but not after a good reply
                      // without data.
                      if (ok || !reply.ok) m_menu.enable();
                      const Value rows = reply.data["list"];
                      Record free = Value::list();
                      for (const Value& friend_ : rows.items()) {
                        if (!isBound(friend_)) free.add(friend_);
                      }
                      // Paging goes by all rows received, not by those left after the filter. If a
                      // full page holds bound friends alone, the grid gets no rows, yet more is
                      // true and next moves from 0 to 1. An empty page leaves next where it was.
                      done({.ok = ok, .rows = free, .next = page + !rows.empty(), .more = rows.size() >= FriendPage});
                    });
}

void KXWolfGameFriendShipView::listCame(const ApiReply& reply) {
  const Value& data = reply.data;
  TextStore& marks = m_hall.host().preferences;
  // Without a positive time the grid keeps the look it had, rather than taking 0, before which
  // nothing is old.
  if (const double look = data["last_read_time"].num(); look > 0) m_grid.lastLook(look);
  if (const Value newest = data["red_dot"]) marks.set("KX_WOLF_SAVE_RELATION_KEY", newest.text());
  m_menu.listCame(data);
  // The page lays its call entrance over the foot of this grid, up to 62 above the bottom margin,
  // so the last cards need room to scroll clear of it.
  if (data["call"].num() == 1) m_grid.keepFree(90);
  if (!data["guide"]["guide_img"]) return;
  // The mark is set before the guide is shown, so it stands even if the page closes first.
  marks.set("isLookGuidePage", "1");
  m_hall.showWith(reply, m_life, [this, guide = data["guide"]] { showGuide(m_hall, guide); });
}

void KXWolfGameFriendShipView::openMenu(const Value& friend_, Point corner) {
  // New dress reloads the grid; the other three touch just this friend's row, which keeps the
  // user's place in the list.
  openFriendMenu(m_hall, friend_, corner,
                 {.dressed = [this] { m_grid.restart(); },
                  .unbound = [this, friend_] { m_grid.set(friend_, "relation", 0); },
                  .deleted = [this, id = friend_["kanuid"].text()] { m_grid.remove(id); },
                  .followed = [this, friend_] { m_grid.set(friend_, "follow", 1); }});
}

}  // namespace kx::hall
