/*
 * Scripted visits to the live pages, each of which waits for words that show the page is there,
 * then taps, drags and takes named pictures. The steps depend on their order, since each picture
 * shows what the steps before it have left behind.
 */
#include "app/live/visitLive.h"

#include "app/showDark.h"
#include "desktop/PhoneVisit.h"

namespace kx {

void visitLive(PhoneVisit& visit) {
  visit.waitFor("直播").picture("feed");
  // This feed has other contents, so its visit takes a road of its own and returns before the
  // steps for followed streamers.
  if (visit.shows("为你推荐")) {  // for a user who follows nobody: preSrc=nobody
    visit.wait(5.8).picture("guide");
    visit.tap({187, 400}).drag({187, 600}, {187, 480}).wait(7).picture("playing");
    visit.drag({187, 400}, {187, 700}).wait(0.5).tap("换一批").wait(1.5).picture("others");
    return;
  }
  visit.tap("关注").wait(0.3).picture("followed").wait(1);
  visit.drag({187, 700}, {187, 200}).wait(1).picture("more");
  showDark(visit, true);
  visit.picture("dark");
  showDark(visit, false);
}

void visitFollowed(PhoneVisit& visit) {
  visit.waitFor("直播").picture("all");
  showDark(visit, true);
  visit.picture("dark");
}

void visitLiveRoom(PhoneVisit& visit) {
  visit.waitFor("小鱼").wait(2).picture("room").tap("关注").wait(0.5).picture("followed");
}

void visitLiveTable(PhoneVisit& visit) {
  visit.waitFor("为你推荐").picture("table");
  visit.tap("关注").wait(0.5).picture("followed");
  visit.tap("关注").wait(0.5).picture("refused").wait(1);
  visit.tap("暂无开播主播").wait(0.7).picture("folded");
  // The same row folds and unfolds the list; this second tap opens it again for the pictures that
  // follow.
  visit.tap("暂无开播主播").wait(0.7);
  visit.waitFor("小满开始连麦啦", 40).wait(0.4).picture("tip");
  showDark(visit, true);
  visit.picture("dark");
}

void visitLiveGrid(PhoneVisit& visit) {
  visit.waitFor("好友在看").wait(1.5).picture("groups");
  showDark(visit, true);
  visit.picture("dark");
}

void visitLiveThree(PhoneVisit& visit) {
  visit.waitFor("精选推荐").picture("columns");
  showDark(visit, true);
  visit.picture("dark");
}

}  // namespace kx
