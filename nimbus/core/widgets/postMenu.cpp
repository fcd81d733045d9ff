/*
 * Offers the actions that fit a post's state and carries out the chosen one. Hiding, pinning and
 * deleting go to the service first, and the post, the page and the listeners change only after an
 * ok answer. Each request has two callbacks: one lives as long as the host and spreads the news,
 * the other lives as long as this page and updates it.
 */
#include "nimbus/core/widgets/postMenu.h"

#include <vector>

#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/widgets/ActionsPopWindow.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {
namespace {

// Other people's posts can only be reported, whatever `deletes` says. For the reader's own,
// privacy is tested before the pin: a post that is both hidden and pinned offers Public and not
// CancelStickTop. A pinned, visible one with `deletes` gives CancelStickTop and Del.
std::vector<MoreAction> actionsFor(const Value& post, bool deletes) {
  const auto is = [&post](std::string_view key) { return isOne(post[key]); };
  if (!is("isOwner")) return {MoreAction::Report};
  std::vector<MoreAction> actions{MoreAction::Privacy, MoreAction::StickTop};
  if (is("privacy")) {
    actions = {MoreAction::Public};
  } else if (is("top")) {
    actions = {MoreAction::CancelStickTop};
  }
  if (deletes) actions.push_back(MoreAction::Del);
  return actions;
}

void change(NimbusContext& nimbus, const Value& post, const Operation& operation, std::string_view key, int value) {
  nimbus.page().showLoading();
  // Whoever has gone back meanwhile sees it in the profile there.
  const auto tell = [&host = nimbus.host(), post, hides = key == "privacy" && value == 1](const ApiReply& reply) {
    if (!reply.ok) return;
    host.navigator.toast("设置成功", 1);
    host.events.post(Noti::RefreshProfile, eventMessage(Value::map()));
    // Hiding alone sends this event; making a post public or pinning it doesn't.
    if (hides) postHiddenEvent(host, post);
  };
  // `tell` holds the host and its own copy of the post but not `nimbus`, since it can run after
  // the page has gone. What touches the page stands in the second callback, under the page's life.
  nimbus.api().call(operation, {{"feedId", post["feedid"]}, {key, value}}, nimbus.host().life(), tell, nimbus.life(),
                    [&nimbus, post, key, value](const ApiReply& reply) {
                      // The loading sign goes away after a failure too; the post then keeps its
                      // old value.
                      nimbus.page().hideLoading();
                      if (reply.ok) nimbus.posts().set(post, key, value);
                    });
}

void remove(NimbusContext& nimbus, const Value& post, std::string_view refUserId) {
  // Made before the request, so that the callback under the host's life needs nothing from the
  // page.
  const Value news = Value::map({{"feedid", post["feedid"]}, {"refFeedId", worryIdIn(post)}});
  const auto tell = [&host = nimbus.host(), news](const ApiReply& reply) {
    if (!reply.ok) return;
    host.navigator.toast("删除成功", 1);
    postDeleteEvent(host, news);
  };
  nimbus.api().call(URLType::FeedDel, {{"feedid", post["feedid"]}, {"refUserId", refUserId}}, nimbus.host().life(),
                    tell, nimbus.life(), [&nimbus](const ApiReply& reply) {
                      // A failed deletion leaves the page open with the post.
                      if (reply.ok) nimbus.page().close();
                    });
}

}  // namespace

void openPostMenu(NimbusContext& nimbus, const Value& post, const PostMenu& menu) {
  // Copies the post and the menu, because the choice comes after openPostMenu() has returned.
  // `set` may refer to them, as it is used only within this call.
  const auto chosen = [&nimbus, post, menu](MoreAction action) {
    const auto set = [&](const Operation& operation, std::string_view key, int value) {
      change(nimbus, post, operation, key, value);
    };
    switch (action) {
      case MoreAction::Privacy: return set(URLType::SetPrivacy, "privacy", 1);
      case MoreAction::Public: return set(URLType::SetPrivacy, "privacy", 0);
      case MoreAction::StickTop: return set(URLType::SetTop, "top", 1);
      case MoreAction::CancelStickTop: return set(URLType::SetTop, "top", 0);
      case MoreAction::Del: return remove(nimbus, post, menu.refUserId);
      case MoreAction::Report: break;
    }
    // Report alone gets here; the other actions have returned above.
    nimbus.open().gotoReportPage(NimbusCommonUtil::ReportType::feed,
                                 Value::map({{"post_id", post["feedid"]}, {"feedOwnerId", post["userId"].text()}}));
  };
  openActionsPopWindow(nimbus.page(), actionsFor(post, menu.deletes), nimbus.life(), chosen);
}

}  // namespace kx::nimbus
