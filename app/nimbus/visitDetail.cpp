/*
 * Walks through the page of a post and its nearby variant, with posts chosen so that different
 * states come up: comments, folded ones, none at all, an own post, an answer, a voice. Each page
 * is opened above the one before, and a text that it shows once loaded is awaited before the first
 * picture. The order matters where the steps use up the day's tries.
 */
#include "app/nimbus/visitDetail.h"

#include <string>

#include "app/showDark.h"
#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/Host.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// The lambda moves from the parameters by reference, so it has to run before act() returns.
void open(PhoneVisit& visit, std::string script, Value params) {
  visit.phone().clock.act([&] { visit.phone().host.openPage({std::move(script), std::move(params), ""}); });
}

}  // namespace

void visitDetail(PhoneVisit& visit) {
  open(visit, "FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
  visit.waitFor("全部评论").wait(1.5).picture("post");
  visit.tapPicture("nimbus_fold").wait(0.5).picture("assistant");
  visit.tap("今日剩余 9 次").wait(1).picture("others").tapPicture("nimbus_unfold").wait(1);
  // Opened a second time, so that the next steps start from a fresh page and not from the unfolded
  // one.
  open(visit, "FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
  visit.waitFor("全部评论").wait(1.5).tap("原来忙了一天").wait(1).picture("sent");
  visit.drag({187, 560}, {187, 160}, 0.5).wait(0.8).picture("comments");
  visit.drag({187, 560}, {187, 160}, 0.5).wait(0.8).picture("more");
  visit.drag({187, 560}, {187, 160}, 0.5).wait(0.8).tap("以下是折叠评论").wait(1).picture("folded");
  showDark(visit, true);
  visit.picture("dark").drag({187, 200}, {187, 640}, 0.3).wait(0.8).picture("dark_comments");
  visit.tap("说点什么吧").wait(0.5).type("晚霞真好看").wait(0.5).picture("writing").tap("发送").wait(1);
  showDark(visit, false);

  open(visit, "FeedDetailView.vela", Value::map({{"feedid", "1005"}}));
  visit.waitFor("全部评论").wait(1.5).tapPicture("nimbus_fold").wait(0.5);
  // Every tap looks for the label that the tap before must have left: 7, 6 and so on to 0, which
  // makes eight. The first label above was 9, so another use of the assistant in the steps between
  // would shift where this has to begin. The tap on 0 is the one that finds none left.
  for (int left = 7; left >= 0; --left) visit.tap("今日剩余 " + std::to_string(left) + " 次").wait(1);
  visit.picture("none_left");

  open(visit, "FeedDetailView.vela", Value::map({{"feedid", "1201"}}));
  visit.waitFor("暂无评论").wait(1).picture("own").tapPicture("more_gray").wait(0.5).picture("menu").tap({187, 100});
  open(visit, "FeedDetailView.vela", Value::map({{"feedid", "1006"}, {"type", "2"}}));
  visit.waitFor("人浏览").wait(1).picture("answer");
  open(visit, "FeedDetailView.vela", Value::map({{"feedid", "1002"}, {"from", "nearby"}}));
  visit.waitFor("全部评论").wait(1).picture("from_nearby");
}

void visitNearby(PhoneVisit& visit) {
  open(visit, "FeedNearbyDetailView.vela", Value::map({{"feedid", "1001"}, {"showMore", 1}}));
  visit.waitFor("精选评论").wait(1).picture("post").drag({187, 560}, {187, 260}, 0.5).wait(0.8).picture("comments");
  open(visit, "FeedNearbyDetailView.vela", Value::map({{"feedid", "2003"}, {"playAudio", 1}}));
  visit.waitFor("暂无评论").wait(1).picture("voice");
  open(visit, "FeedNearbyDetailView.vela", Value::map({{"feedid", "72"}}));
  visit.waitFor("精选评论").wait(1).picture("own");
  // Dark stays on when this visit ends, whereas the one above turns it off before it opens further
  // posts.
  showDark(visit, true);
  visit.picture("dark");
}

}  // namespace kx
