// Places on phones of other sizes: a short one, and one that folds, also while its user is in a room.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "app/openings.h"
#include "app/room/knownRooms.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Value.h"
#include "platform/views/HostTableView.h"

namespace kx {
namespace {

// Short differs from Usual in height alone, by 145, so what fails only on Short fails for want of
// height.
constexpr Size Usual{375, 812}, Short{375, 667}, Unfolded{800, 1000};

struct Phone {
  const char* name;
  Size atFirst, inside;  // before and after the room has opened
};

class Screens : public testing::TestWithParam<Phone> {
 protected:
  Screens() {
    addAllPages(phone);
    phone.unfold(GetParam().atFirst);
  }
  // The room runs for `seconds` at its first size and only then gets the second one. No time
  // passes after that, so a test that needs the page to settle must advance it further.
  void enter(const std::string& id, double seconds = 5) {
    for (const KnownRoom& room : knownRooms("local_service/data/rooms")) {
      if (room.id == id) phone.open("KXWolfMain.vela", room.params());
    }
    phone.advance(seconds);
    phone.unfold(GetParam().inside);
  }
  Rect placeOf(std::string_view text) const { return phone.find(text)->frameInWindow(); }
  Size page() const { return phone.window().size(); }

  TestHost phone;
  std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = true});
};

TEST_P(Screens, aSeatsMenuOpensBesideIt) {
  constexpr double MenuWidth = 100;
  enter("1111");
  const Rect seat = placeOf("老陈");
  phone.tapPicture("arrow_down");
  phone.advance(1);
  const Rect choice = placeOf("离座");
  // The centres may lie up to 200 apart. The next check keeps the right half of a menu 100 wide on
  // the page: where that is 375 wide, the centre may be at 325 at most.
  EXPECT_LT(std::abs(choice.center().x - seat.center().x), 2 * MenuWidth);
  EXPECT_LE(choice.center().x + MenuWidth / 2, page().width);
  EXPECT_LT(choice.bottom(), page().height);
}

TEST_P(Screens, nobodyIsTakenFromTheQueueByAccident) {
  enter("1002", 50);
  phone.tap("VIP");  // whoever pays to be heard first
  phone.advance(1);
  ASSERT_TRUE(phone.shows("老陈"));
  EXPECT_FALSE(phone.shows("删除")) << "it waits beyond the row's end";
  // This button ends within 40 of the page's right edge, at more than 335 where the page is 375
  // wide, which leaves no room for a next one.
  EXPECT_GT(placeOf("通过").right(), page().width - 40);
}

TEST_P(Screens, theItemsOfAPanelStandSideBySide) {
  enter("1002");
  phone.tapPicture("set");
  phone.advance(1);
  const Rect first = placeOf("福利中心"), second = placeOf("房间背景"), last = placeOf("冬夜灯会");
  EXPECT_LT(second.x - first.right(), 15);
  // The left edge of the first and the right edge of the last must average to the middle: 20 and
  // 355 on a page of 375 give 187.5.
  EXPECT_NEAR((first.x + last.right()) / 2, page().width / 2, 2) << "in the middle";
}

TEST_P(Screens, theKeyboardLeavesThePasswordItsButtons) {
  enter("1003");
  // The keyboard's height belongs to the phone, the button's place to a window that may be zoomed.
  // Dividing brings both to one measure: 300 at a zoom of 1.5 covers 200 of the page.
  EXPECT_LT(placeOf("确定").bottom(), page().height - phone.host.system.keyboardHeight / phone.window().zoom());
}

TEST_P(Screens, theGiftsOfAnAuctionStandInTheMiddle) {
  phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
  enter("1117");
  constexpr int SellersSeat = 17;
  service->room("1117")->stand("3");
  service->room("1117")->sit("10001", {SellersSeat, 1});
  phone.advance(1);
  phone.tap("拍卖设置");
  phone.advance(1);
  const auto areInTheMiddle = [this] {
    EXPECT_NEAR((placeOf("棒棒糖").center().x + placeOf("抱抱熊").center().x) / 2, page().width / 2, 2);
    // The two centres are as far apart as those of the first and last of four equal columns
    // between margins of 15: on 375 that is 345 * 3 / 4 = 258.75, give or take 20.
    EXPECT_NEAR(placeOf("抱抱熊").center().x - placeOf("棒棒糖").center().x, (page().width - 30) * 3 / 4, 20);
  };
  areInTheMiddle();
  // Each case gets a size of another width than it has now, so the second check can't pass on
  // places that were left as they were.
  phone.unfold(GetParam().inside == Unfolded ? Usual : Unfolded);
  phone.advance(0.5);
  areInTheMiddle();
}

TEST_P(Screens, aCardDimsTheWholePage) {
  enter("1016");
  ASSERT_TRUE(phone.shows("领取礼物"));
  const HostView* ground = phone.find("领取礼物");
  while (!dynamic_cast<const PopoverContainerView*>(ground)) ground = ground->parent();
  EXPECT_EQ(ground->frameInWindow(), (Rect{0, 0, page().width, page().height}));
}

TEST_P(Screens, aFreeSeatOfTwelveSaysSo) {
  enter("1104");
  EXPECT_TRUE(phone.shows("虚位以待"));
}

TEST_P(Screens, aGameBeginsBelowItsSeats) {
  if (GetParam().atFirst != GetParam().inside) return;  // its page keeps the room that it was given
  enter("1106");
  const std::string address = phone.lastCall("web.load")["url"].text();
  constexpr std::string_view Name = "&paddingTopRatio=";
  ASSERT_NE(address.find(Name), std::string::npos) << address;
  // The ratio is a share of the page's height: 0.25 of 812 would keep 203 free. `stod` stops at
  // the first character that can't belong to the number, so parameters behind it do no harm.
  const double above = std::stod(address.substr(address.find(Name) + Name.size())) * page().height;
  EXPECT_GE(above, phone.findPicture("seat_empty")->frameInWindow().bottom());
}

TEST_P(Screens, aCardOfTheHallFits) {
  phone.open("DavoRureHall.vela");
  phone.advance(5);
  phone.unfold(GetParam().inside);
  ASSERT_TRUE(phone.shows("她正在房间聊天"));
  const HostView& card = *phone.find<PopoverContainerView>()->children().back();
  EXPECT_GE(card.frameInWindow().x, 15);
  EXPECT_LE(card.frameInWindow().right(), page().width - 15);
}

// The longest list of a room is its chat.
HostTableView* chatIn(const HostView& view) {
  HostTableView* longest = nullptr;
  for (const auto& child : view.children()) {
    HostTableView* list = dynamic_cast<HostTableView*>(child.get());
    // Only views that aren't lists are searched deeper, so lists within rows don't count.
    if (!list) list = chatIn(*child);
    // At equal lengths the one found first stays; without any list the result is null.
    if (list && (!longest || list->rowCount() > longest->rowCount())) longest = list;
  }
  return longest;
}

TEST_P(Screens, theLatestWordsStayInSight) {
  enter("1001", 200);
  // `enter` has left the room at its second size. Going back to the first makes the later change
  // happen under a chat that is already long.
  phone.unfold(GetParam().atFirst);
  phone.advance(1);
  const HostTableView* chat = chatIn(phone.window());
  // A chat that fits its view would stay at its end by itself, so it must be longer for the checks
  // below to mean anything.
  ASSERT_GT(chat->lastOffset(), 0);
  EXPECT_NEAR(chat->offset(), chat->lastOffset(), 1);
  phone.unfold(GetParam().inside);
  phone.advance(0.5);
  EXPECT_NEAR(chat->offset(), chat->lastOffset(), 1);
}

// The first three keep their size, the last two change it inside the room. The names become part
// of the test names, so they must differ and hold only letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(, Screens,
                         testing::Values(Phone{"short", Short, Short}, Phone{"folded", Usual, Usual},
                                         Phone{"unfolded", Unfolded, Unfolded},
                                         Phone{"unfoldedInside", Usual, Unfolded},
                                         Phone{"foldedInside", Unfolded, Usual}),
                         [](const auto& test) { return test.param.name; });

// Their seats fill the height that the room had at first.
TEST(ShorterPhone, leavesAWerewolfAllHisButtons) {
  TestHost phone;
  addAllPages(phone);
  const auto service = service::serve(phone, {.crowd = true});
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1101"}}));
  phone.advance(5);
  ASSERT_TRUE(service->room("1101")->sit("10001", {1001, 3}));
  for (const Size screen : {Usual, Short}) {
    phone.unfold(screen);
    phone.advance(2);
    EXPECT_LT(phone.find("游戏准备")->frameInWindow().bottom(), phone.find("按住说话")->frameInWindow().y);
  }
}

TEST(ShorterPhone, makesNoGameSmallerThatBeginsThere) {
  constexpr int Werewolf = 101;
  TestHost phone;
  addAllPages(phone);
  const auto service = service::serve(phone);
  phone.unfold(Usual);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(5);
  phone.unfold(Short);
  // The room turns into a game while the phone is short, by the service's own record; the page
  // gets 15 seconds to find out.
  service->room("1001")->info().set("model_type", Werewolf);
  phone.advance(15);
  ASSERT_TRUE(phone.shows("游戏未开始"));
  phone.unfold(Usual);
  EXPECT_EQ(phone.window().size(), Usual);
}

TEST(ShorterPhone, makesNoGameSmallForTheSakeOfTheLast) {
  constexpr int Chat = 15;
  std::vector<Size> sizes;
  for (const char* id : {"1001", "1101"}) {
    TestHost phone;
    addAllPages(phone);
    const auto service = service::serve(phone);
    phone.unfold(Usual);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(5);
    // From here on both rooms are of the same type, so their sizes could differ only by what they
    // were before.
    service->room(id)->info().set("model_type", Chat);
    phone.advance(15);
    phone.unfold(Short);
    sizes.push_back(phone.window().size());
  }
  EXPECT_EQ(sizes[0], sizes[1]);
}

// Else it stands beside somebody else.
TEST(UnfoldedPhone, closesTheMenuOfWhatHasMoved) {
  // `by` shifts the tap to the right of the picture's centre: 0 hits the picture itself, 126 hits
  // what stands that far beside it.
  const struct {
    const char* room;
    const char* beside;
    double by;
    const char* choice;
  } menus[] = {{"1111", "arrow_down", 0, "离座"}, {"1118", "help", 126, "抢皇冠"}, {"1106", "more", 0, "设置"}};
  for (const auto& [id, beside, by, choice] : menus) {
    SCOPED_TRACE(id);
    TestHost phone;
    const auto service = service::serve(phone, {.crowd = true});
    addAllPages(phone);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(5);
    if (phone.findPicture("four_host")) phone.tapPicture("four_host"), phone.advance(2);
    phone.tap(phone.findPicture(beside)->frameInWindow().center() + Point{by, 0});
    phone.advance(1);
    // Seen first, since a menu that never opened would pass the last check too.
    ASSERT_TRUE(phone.shows(choice));
    phone.unfold(Unfolded);
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows(choice));
  }
}

// Where the texts of a page stand on a phone that was folded or unfolded while it was open, or before; also those of
// what a tap on a picture, and then on a text, has opened.
std::map<std::string, Rect> placesOn(const Opening& opening, Size before, Size screen, std::string_view picture = "",
                                     std::string_view text = "") {
  TestHost phone;
  addAllPages(phone);
  const auto service = service::serve(phone);
  phone.unfold(before);
  phone.open(opening.script, opening.params.copy());
  phone.advance(3);
  if (!picture.empty()) {
    phone.back();  // closes the news that it begins with
    phone.advance(1);
    phone.tapPicture(picture);
    phone.advance(1);
  }
  if (!text.empty()) phone.tap(text), phone.advance(1);
  // With `before` equal to `screen` the size stays as it is, which gives the places to compare
  // with.
  phone.unfold(screen);
  phone.advance(1);
  std::map<std::string, Rect> places;
  // A text that stands in several places is entered once, with the place that `find` gives.
  for (const std::string& seen : phone.texts()) places.try_emplace(seen, phone.find(seen)->frameInWindow());
  return places;
}

// Rooms are drawn once, and shown larger or smaller; the search says something else about people each time.
TEST(UnfoldedPhone, showsEachPageAsIfItHadBeenOpenedThere) {
  for (const Opening& opening : openings()) {
    if (opening.name.starts_with("room_") || opening.name == "search") continue;
    for (const auto& [before, screen] : {std::pair{Short, Unfolded}, {Unfolded, Short}}) {
      SCOPED_TRACE(opening.name + (screen == Short ? " folded" : " unfolded"));
      const auto opened = placesOn(opening, screen, screen);
      for (const auto& [text, place] : placesOn(opening, before, screen)) {
        if (!opened.contains(text)) continue;  // it comes and goes
        EXPECT_EQ(place, opened.at(text)) << text;
      }
    }
  }
}

// Here whole maps are compared, so a text that is missing on one side fails as well, unlike in the
// test above.
TEST(UnfoldedPhone, showsWhatLiesAboveAPageAsIfItHadBeenOpenedThere) {
  const auto all = openings();
  const Opening& friends = *std::ranges::find(all, "close_friends", &Opening::name);
  for (const auto& [before, screen] : {std::pair{Short, Unfolded}, {Unfolded, Short}}) {
    // An empty text taps nothing more, so the first round checks what the picture has opened, the
    // second what the text there opens.
    for (const char* text : {"", "密友说明"})
      EXPECT_EQ(placesOn(friends, before, screen, "more_dark", text),
                placesOn(friends, screen, screen, "more_dark", text));
  }
}

}  // namespace
}  // namespace kx
