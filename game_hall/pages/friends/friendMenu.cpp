/*
 * Builds the popup of a friend's card, with rows picked from the friend's own fields: wings, hot
 * level and relation. A tap on a row silences the ground first and then runs the row's action. The
 * last row asks a question before it sends anything. Whether the friend is bound settles its
 * words, the operation, the click id and the callback taken from FriendChanges, so these have to
 * change together.
 */
#include "game_hall/pages/friends/friendMenu.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/widgets/menuGround.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/pages/friends/KXWolfFriendShipUpdateView.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipRelationView.h"
#include "game_hall/pages/friends/friendships.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

void deleteRelationship(HallContext& hall, const Value& friend_, std::function<void()> ended) {
  const bool bound = isBound(friend_);
  const auto done = [&hall, ended = std::move(ended)](const ApiReply& reply) {
    if (reply.ok) return ended();
    hall.toast(faultOf(reply));
  };
  hall.appLogClick(bound ? "closefriend009" : "closefriend010");
  Record fields = Value::map({{"remoteid", friend_["kanuid"].text()}});
  // A bound friend is named together with the relation that ends, such as remoteid 5 with relation
  // 2. Any other friend goes by remoteid alone.
  if (bound) fields.set("relation", friend_["relation"].whole());
  sendChange(hall, bound ? op::removeFriend : op::deleteFriend, fields, hall.life(), done);
}

void askToEnd(HallContext& hall, const Value& friend_, std::function<void()> ended) {
  const std::string_view question = isBound(friend_) ? "解除关系将减少20%火爆值,且不再有密友动效，确定解除吗？"
                                                     : "删除密友将清空火爆值,且不再有密友动效，确定删除吗？";
  // The answer comes after this call has returned, so the friend is copied into the callback
  // instead of being held by reference.
  askYesOrNo(
      hall.page(), question, hall.life(),
      [&hall, friend_, ended = std::move(ended)] { deleteRelationship(hall, friend_, ended); }, "取消", "确定");
}

}  // namespace

void openFriendMenu(HallContext& hall, const Value& friend_, Point corner, FriendChanges changes) {
  struct Entry {
    std::string_view title;
    std::function<void()> action;
  };
  const bool bound = isBound(friend_);
  std::vector<Entry> entries;
  if (!friend_["wings"].empty())
    entries.push_back({"修改翅膀", [&hall, friend_, changes] { changeWings(hall, friend_, changes.dressed); }});
  if (friend_["hot_level"].whole() >= BindsFrom) {
    entries.push_back({bound ? "修改关系" : "创建关系",
                       [&hall, friend_, changes] { changeRelation(hall, friend_, changes.followed); }});
  }
  entries.push_back({bound ? "解除关系" : "删除密友", [&hall, friend_, changes] {
                       askToEnd(hall, friend_, isBound(friend_) ? changes.unbound : changes.deleted);
                     }});

  constexpr double Width = 105, RowHeight = 50, Edge = 10;
  HostView& ground = addMenuGround(hall.page().window().above(PageWindow::Above::Dialog)).background(black(0.4));
  const Ref<HostView> kept(ground);
  // The panel is moved up if it would run past the lower edge. Three rows need 3 * 50 + 10 = 160,
  // so in a window 640 high a corner at 600 gives a top of 480.
  const double lowest = hall.page().window().size().height - RowHeight * double(entries.size()) - Edge;
  HostLinearLayout& panel = ground.add<HostLinearLayout>().width(Width).left(corner.x - Width / 2);
  panel.top(std::min(corner.y, lowest)).background(white()).corner(12).swallow();
  for (const Entry& entry : entries) {
    HostLabel& row = panel.add<HostLabel>().text(entry.title).font(15).color(Ink).align(Align::Center);
    // The entries end with this function, hence the row's own copy of its action. The ground has
    // to go before the action opens a dialog of its own.
    row.width(Dim::match()).height(RowHeight).onTap([kept, action = entry.action] {
      silence(*kept);
      action();
    });
  }
}

}  // namespace kx::hall
