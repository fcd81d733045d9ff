/*
 * Adds two entries about a friend's relation to a menu that the caller owns, and builds the card
 * in which the user types a name of his own for it. Both entries go through one helper, which runs
 * the caller's hook before the entry's action. The card sends the name to the server and dismisses
 * itself once the server accepts it. The handlers hold the hall by reference, so it must outlive
 * the menu and the card.
 */
#include "game_hall/pages/friends/relationEntries.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/cards.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipRelationView.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {
namespace {

// An empty `tapped` is left out, since calling an empty std::function throws; `action` is called
// without such a test and so must not be empty.
void addEntry(HostView& menu, std::string_view title, std::function<void()> tapped, std::function<void()> action) {
  HostLabel& entry = menu.add<HostLabel>().text(title).font(15).color(Ink).align(Align::Center);
  entry.width(Dim::match()).height(50).onTap([tapped = std::move(tapped), action = std::move(action)] {
    if (tapped) tapped();
    action();
  });
}

}  // namespace

void modifyRelationShip(HallContext& hall, HostView& menu, const Value& friend_, std::function<void()> tapped) {
  addEntry(menu, "修改关系", std::move(tapped), [&hall, friend_] { changeRelation(hall, friend_, {}); });
}

void customRelationShip(HallContext& hall, HostView& menu, const UserId& kanuid, std::function<void()> tapped) {
  addEntry(menu, "自定义关系", std::move(tapped), [&hall, kanuid] { showCustomRelationInputDialog(hall, kanuid); });
}

void showCustomRelationInputDialog(HallContext& hall, const UserId& kanuid) {
  PopoverContainerView& sheet = openCard(hall.page(), "自定义关系名称", false).ground(black(0.7));
  sheet.onBack([] {});
  HostEditText& name = sheet.panel().add<HostEditText>().singleLine().align(Align::Center).font(16).color(Ink);
  name.placeholder("最多输入4个字").left(30).right(30).height(44).marginTop(20);
  sheet.panel().add<HostView>().height(0.5).left(30).right(30).background(Hairline);
  HostLabel& sure =
      sheet.panel().add<HostLabel>().text("确定").font(16, Weight::Medium).color(Blue).align(Align::Center);
  sure.width(Dim::match()).height(60).marginTop(10).onTap([&hall, &sheet, &name, kanuid] {
    if (name.text().empty()) return hall.page().toast("输入不能为空!", 2);
    const Ref<PopoverContainerView> kept(sheet);
    hall.api().call(op::applyChangeCustomRelation, {{"remoteKanuid", kanuid}, {"relationName", name.text()}},
                    hall.life(), [&hall, kept](const ApiReply& reply) {
                      // A refusal leaves the card open with the name still in it, so the user can
                      // alter it and send it again. The server's words are shown if there are any.
                      if (reply.ok) return kept->dismiss();
                      if (!reply.message.empty()) hall.toast(reply.message, 2);
                    });
  });
}

}  // namespace kx::hall
