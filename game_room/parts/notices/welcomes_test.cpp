// Who comes in is greeted, at his turn and only while he is there.
#include <gmock/gmock.h>

#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/gifts/KXWolfRoomEffectQueuePresenter.h"
#include "game_room/parts/notices/KXWolfComponentFriendWelcomeViewPresenter.h"
#include "game_room/parts/notices/KXWolfComponentWelcomeViewPresenter.h"
#include "game_room/parts/notices/entryBanners.h"
#include "platform/services/HostVideoEffectPlayer.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

// Fixture for the tests below that need a running room. The helpers keep two things apart: enter()
// writes the entry record, while greet() and drive() only post events, so a test can ask for a
// greeting for somebody who has no record.
class Welcomes : public RecordedRoom {
 protected:
  // Runs once the test body's locals, the presenters included, are gone. A test whose own checks
  // all pass still fails here when an error was recorded, even one raised while a presenter was
  // torn down.
  ~Welcomes() override { EXPECT_THAT(phone.errors, testing::ElementsAre()); }

  void enter(const std::string& id) { store.entered.addOneEnterRecord(id); }
  void greet(const std::string& id) { greet({.guest = {guest(id)}}); }
  // Works on its own copy, so the caller's entry stays as it was. The fortune is overwritten for
  // every greeting sent this way.
  void greet(AddNormalUserToWelcomeQueue entry) {
    entry.guest.fortune = 6;
    room.events().post(entry);
  }
  // The name follows from the id: guest "1" is "user1", the text the tests look for on the screen.
  static Person guest(const std::string& id) { return {.kanuid = id, .name = "user" + id}; }
  void drive(const std::string& id, const std::string& car) {
    room.events().post(AddCarSvgaToWelcomeQueue{.kanuid = id, .carSvgaUrl = car});
  }
  // True as soon as a view of that kind exists, whether or not its film is running. Where that
  // matters, a test asks the player's playing() itself.
  template <class Kind>
  bool plays() const {
    return phone.find<Kind>() != nullptr;
  }
};

TEST(EntryBanner, fitsTheGuest) {
  struct Case {
    int nobleLevel;
    AddNormalUserToWelcomeQueue entry;
    EntryBanner banner;
  };
  using enum EntryBanner;
  // The cases mark the borders: level 100 with a newer skin stays Plain while 101 gets
  // NewNobility, and 105 without a skin is Plain. With both a small car and a newer skin the skin
  // decides; a small car alone gives Nobility even at level 0.
  for (Case each : {Case{0, {}, Plain},
                    {105, {}, Plain},
                    {100, {.nobleWelcomeBgNoIcon = "a"}, Plain},
                    {101, {.carSmallSource = "b", .nobleWelcomeBgNoIcon = "a"}, NewNobility},
                    {101, {.nobleWelcomeBgWithIcon = "a"}, NewNobility},
                    {101, {.welcomeBgSkin = "a"}, Nobility},
                    {0, {.carSmallSource = "b"}, Nobility}}) {
    each.entry.guest.nobleLevel = each.nobleLevel;
    EXPECT_EQ(entryBannerOf(each.entry), each.banner) << each.nobleLevel;
  }
}

TEST_F(Welcomes, greetsOneAfterAnotherAndOnceAnEntry) {
  const KXWolfComponentWelcomeViewPresenter banners(room);
  for (const char* id : {"1", "2", "3"}) enter(id);
  // The empty id has no entry record and must take no turn, since user1 is expected on the screen
  // one second later.
  for (const char* id : {"", "1", "1", "2", "3"}) greet(id);
  // Removed only after his greeting was posted, so this checks presence at the guest's turn and
  // not at the time of the event.
  store.entered.removeOneEnterRecord("2");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("user1"));
  EXPECT_FALSE(phone.shows("user3"));
  phone.advance(2.6);
  EXPECT_FALSE(phone.shows("user1"));
  EXPECT_TRUE(phone.shows("user3")) << "the second greeting is dropped, and who has left is not greeted";
  phone.advance(3);
  // Guest 1 was never removed, yet his first greeting has used up his entry. Only the new record
  // from enter() below lets him be greeted again.
  greet("1");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("user1"));
  enter("1");
  greet("1");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("user1")) << "he has come again";
}

TEST_F(Welcomes, nobleBannerTellsTheLevelAndBringsTheCar) {
  const KXWolfComponentWelcomeViewPresenter banners(room);
  enter("1");
  enter("2");
  // The banner is placed by this value: 500 plus half of 62.5 puts the centre of the skin at
  // 531.25 in the check below.
  store.chat.chatViewTop = 500;
  AddNormalUserToWelcomeQueue large{
      .guest = {guest("1")}, .carSmallSource = "http://c/car.mp4", .nobleWelcomeBgNoIcon = "skin"};
  large.guest.nobleLevel = 103;
  large.guest.superKingRank = 2;
  greet(large);
  // Two steps of 0.4 s enclose the start of the car: no video player after the first, one after
  // the second.
  phone.advance(0.4);
  EXPECT_FALSE(plays<HostVideoEffectPlayer>()) << "the car follows";
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("幻皇进入了房间"));
  EXPECT_TRUE(plays<HostVideoEffectPlayer>());
  EXPECT_EQ(phone.findPicture("skin")->frameInWindow().center().y, 500 + 62.5 / 2) << "level with the chat";
  phone.advance(3);

  // Level 103 would bring the nobility picture, but with maskState 1 the guest's avatar is
  // expected instead.
  AddNormalUserToWelcomeQueue masked{.guest = {{.kanuid = "2", .avatar = "face", .maskState = 1}},
                                     .welcomeBgSkin = "other"};
  masked.guest.nobleLevel = 103;
  greet(masked);
  phone.advance(1);
  EXPECT_TRUE(phone.findPicture("other"));
  EXPECT_TRUE(phone.findPicture("face")) << "in place of the nobility";
  EXPECT_FALSE(phone.findPicture("nobility_mini"));
}

TEST_F(Welcomes, bannersComeFromTheEdgeOfAWidePage) {
  phone.unfold({800, 1000});
  // One Plain banner, one Nobility banner because of its skin, and the friend's banner.
  for (const Ref<WelcomeBanner>& banner : {makeEntryBanner(room, {.guest = {guest("1")}}),
                                           makeEntryBanner(room, {.guest = {guest("1")}, .welcomeBgSkin = "a"}),
                                           makeFriendBanner(room, {.guest = {guest("1")}})}) {
    room.layers().getLayerView(LAYER::HIGH_LEVEL).insert(Ref<HostView>(*banner));
    banner->slide([] {});
    phone.turn();
    // The name must still be outside the page on the first turn, though the page is 800 wide.
    EXPECT_FALSE(phone.shows("user1"));
    phone.advance(1);
    EXPECT_TRUE(phone.shows("user1"));
    // All three banners show the same name, so one left behind would make the next first check
    // fail.
    banner->removeFromParent();
  }
}

TEST_F(Welcomes, largeEffectsTakeTurnsAndAlwaysEnd) {
  phone.host.movies.lengths["http://lost.svga"] = 0;
  phone.http.fail("lost.mp4");
  const KXWolfRoomEffectQueuePresenter queue(room);
  const KXWolfComponentFriendWelcomeViewPresenter effects(room);
  const char* cars[] = {"", "http://c/a.png", "http://lost.svga", "http://c/lost.mp4", "http://c/a.mp4"};
  int id = 0;
  // Guests 1 to 4 have cars that cannot play: no address, a picture, a film of length 0 and a
  // failed download. The fifth must start within 0.8 s, so none of them may hold up the queue.
  for (const char* car : cars) {
    enter(std::to_string(++id));
    drive(std::to_string(id), car);
  }
  drive("gone", "http://a.svga");
  room.events().post(AddUserToWelcomeQueue{
      .guest = {guest("5")}, .friendName = "Bo", .animationLevel = 3, .svga = "http://wings.svga"});
  phone.advance(0.8);
  EXPECT_TRUE(plays<HostVideoEffectPlayer>()) << "all before it have ended at once";
  EXPECT_FALSE(plays<HostSvgaPlayer>());
  phone.advance(1);
  EXPECT_TRUE(plays<HostSvgaPlayer>()) << "the friends follow";
  phone.advance(2);
  EXPECT_FALSE(plays<HostSvgaPlayer>());

  // Guest 5 had both his car and the friends' wings from one entry, so the two are counted apart.
  // A second car for that entry is refused.
  drive("5", "http://a.svga");
  phone.advance(0.1);
  EXPECT_FALSE(plays<HostSvgaPlayer>()) << "once an entry";
}

TEST_F(Welcomes, noLargeEffectFollowsOnceTheUserWantsNone) {
  const KXWolfRoomEffectQueuePresenter queue(room);
  const KXWolfComponentFriendWelcomeViewPresenter friends(room);
  for (const char* id : {"1", "2", "3"}) enter(id);
  phone.host.movies.lengths["http://car.svga"] = 1;
  drive("1", "http://car.svga");
  drive("2", "http://car.svga");
  room.events().post(AddUserToWelcomeQueue{.guest = {guest("3")}, .friendName = "Bo", .animationLevel = 3});
  phone.advance(0.5);
  ASSERT_TRUE(plays<HostSvgaPlayer>());
  // Set while the first film runs and two effects still wait. That film lasts one second and is
  // over by the next check, so a player found there would belong to one of those waiting.
  store.switches.setSimpleScreen(0);
  phone.advance(1);
  EXPECT_FALSE(plays<HostSvgaPlayer>());
}

TEST_F(Welcomes, peopleSitInTheCarForTheirTime) {
  // Long enough that the film still runs at 3.6 s, so the avatars leave by their own time and not
  // with the film.
  phone.host.movies.otherLength = 5;
  const KXWolfRoomEffectQueuePresenter queue(room);
  const KXWolfComponentFriendWelcomeViewPresenter effects(room);
  enter("1");
  room.events().post(AddCarSvgaToWelcomeQueue{.kanuid = "1",
                                              .carSvgaUrl = "http://a.svga",
                                              .passengers = {{"me", {72, 128}, "ring"}, {"you", {360, 640}, ""}},
                                              .avatar_into = 1500,
                                              .avatar_duration = 2000});
  // The avatars come at 1500 ms and stay for 2000 ms, so they are looked for at 1.4, 1.6 and 3.6
  // s, just around 1.5 and 3.5.
  phone.advance(1.4);
  EXPECT_FALSE(phone.findPicture("me"));
  phone.advance(0.2);
  const HostView* me = phone.findPicture("me");
  ASSERT_TRUE(me);
  ASSERT_TRUE(phone.findPicture("you"));
  // The film is as wide as the page and 16:9 upright: 375 * 16 / 9 is about 666.7 high, which
  // leaves 72.7 above it. The position 72, 128 must land a tenth across and a tenth down, so
  // positions count on a canvas of 720 by 1280.
  const double canvas = 375 * 16. / 9, top = (812 - canvas) / 2;
  EXPECT_NEAR(me->frameInWindow().x, 37.5, 0.01);
  EXPECT_NEAR(me->frameInWindow().y, top + canvas / 10, 0.01);
  EXPECT_NEAR(phone.findPicture("ring")->frameInWindow().center().x, me->frameInWindow().center().x, 0.01);
  phone.advance(2);
  EXPECT_FALSE(phone.findPicture("me"));
}

TEST_F(Welcomes, closeFriendsHaveABannerOrWings) {
  const KXWolfRoomEffectQueuePresenter queue(room);
  const KXWolfComponentFriendWelcomeViewPresenter effects(room);
  AddUserToWelcomeQueue dear{.guest = {guest("1")}, .friendName = "Bo"};
  dear.guest.charmLevel = 12;
  // Guest 1 has no entry record yet, and the friend's banner is expected all the same.
  room.events().post(dear);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("Bo的亲密好友"));
  EXPECT_TRUE(phone.findPicture("charm/12.png"));

  enter("1");
  AddUserToWelcomeQueue close{.guest = {{.kanuid = "1", .avatar = "me"}},
                              .friendAvatar = "you",
                              .animationLevel = 3,
                              .svga = "http://wings.svga"};
  close.wing = parseJson(R"({"relation": 1, "level": 6})");
  room.events().post(close);
  phone.advance(1.9);
  // The player must exist already at 1.9 s, only not yet playing.
  EXPECT_FALSE(phone.find<HostSvgaPlayer>()->playing()) << "the film has the first two seconds";
  phone.advance(0.2);
  EXPECT_TRUE(phone.find<HostSvgaPlayer>()->playing());
}

TEST_F(Welcomes, theGuestIsInFrontOfHisFriend) {
  phone.host.system.os = Os::iOS;
  phone.host.system.appVersion = 2407;  // its animations take no pictures
  const KXWolfRoomEffectQueuePresenter queue(room);
  const KXWolfComponentFriendWelcomeViewPresenter effects(room);
  enter("1");
  room.events().post(AddUserToWelcomeQueue{.guest = {{.kanuid = "1", .avatar = "me"}},
                                           .friendAvatar = "you",
                                           .animationLevel = 3,
                                           .svga = "http://wings.svga"});
  phone.advance(0.8);
  const std::string painting = phone.painting();
  // Needed before the comparison: npos is the largest value, so a missing "me" would otherwise
  // pass as being painted last.
  ASSERT_NE(painting.find("me"), painting.npos);
  EXPECT_LT(painting.find("you"), painting.find("me"));
}

}  // namespace
}  // namespace kx::room
