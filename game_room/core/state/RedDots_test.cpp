/*
 * Checks the dots against a phone whose stored marks the tests can write and read. The first test
 * opens everything, then lights and puts out one source at a time while a watcher follows the
 * dock's button. The others take single rules: how the baby's counters compare, when an unread
 * count may be shown, when the clan falls back on the room's record, and how flags share one
 * stored map.
 */
#include "game_room/core/state/RedDots.h"

#include "foundation/page/LocalSave.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class Dots : public StoreFixture {
 protected:
  // Everything that a new user would be shown has been opened.
  void openAll() {
    store.redDots.setHunterLevelRedDot();
    store.redDots.setHostUpRedPoint();
    store.redDots.setWolfBabyRedState();
    // RedDots has no method that puts out these four marks, so they are written straight to the
    // phone.
    phone.host.preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "1");
    for (auto key : {"room_aristocraticPrivilege_showRot", "room_admissionEffect_showRot", "KX_WOLF_GIFT_MEDAL"}) {
      setLocalSaveValue(phone.host.preferences, key, false);
    }
  }
};

TEST_F(Dots, lightTheMoreButtonOneByOne) {
  // Nothing is stored yet, and marks such as the hunter level count as lit until they are written.
  EXPECT_TRUE(store.redDots.getBottomSetBtnRedState()) << "a new user";
  openAll();
  EXPECT_FALSE(store.redDots.getBottomSetBtnRedState());

  Binder binder;
  bool shown = false;
  // shown changes only when the watched values do, so each case proves two things: that its dot
  // counts for the button, and that the watcher hears of the change.
  binder.watch([&] { return store.redDots.moreBtnRedDotInfo(); },
               [&] { shown = store.redDots.getBottomSetBtnRedState(); });
  struct Case {
    const char* name;
    std::function<void()> light, put_out;
  };
  RedDots& dots = store.redDots;
  const Case cases[] = {
      {"cars", [&] { dots.carRedDot = true; }, [&] { dots.carRedDot = false; }},
      {"friends", [&] { dots.friendRedPoint = true; }, [&] { dots.friendRedPoint = false; }},
      {"clan tasks", [&] { dots.setFamilyTaskRedDot(1); }, [&] { dots.setFamilyTaskRedDot(0); }},
      {"clan news", [&] { dots.setFamilyRedPointsTime("50"); }, [&] { dots.setFamilyRedPointsTime({}); }},
      {"clan chat", [&] { dots.setFamilyIMChatNumber("2"); }, [&] { dots.setFamilyIMChatNumber("x"); }},
      {"host level", [&] { dots.hostUpLevelTime = 9; }, [&] { dots.hostUpLevelTime = 0; }},
      {"nobility", [&] { dots.setAristocraticPrivilegeRed(); },
       [&] {
         // Storing false tells nobody. The announced key is what makes the watcher ask again.
         setLocalSaveValue(phone.host.preferences, "room_aristocraticPrivilege_showRot", false);
         dots.setBottomRedDotCommonLocalSaveKey("room_aristocraticPrivilege_showRot");
       }},
      {"wolf baby",
       [&] {
         // The button ignores the baby until the room's record turns its switch on. The 3 then
         // differs from the unwritten mark, which reads "0".
         store.setRoomInfo(Value::map({{"wolf_baby_switch", "1"}}));
         dots.setBabyRedInfo(Value::map({{"giftTickets", 3}}));
       },
       [&] { dots.setWolfBabyRedState(); }},
  };
  for (const auto& [name, light, putOut] : cases) {
    // Each case ends with its own dot out, so the next one starts from a dark button; a dot left
    // on would hide a failure in the cases after it.
    light();
    EXPECT_TRUE(shown) << name;
    putOut();
    EXPECT_FALSE(shown) << name;
  }
  // This cell is among the watched values, so the watcher runs, but the button's answer doesn't
  // include it.
  dots.integralMallRedDot = true;
  EXPECT_FALSE(shown) << "the mall has a dot of its own";
}

TEST_F(Dots, ofTheWolfBabyCompareItsCountersAsTexts) {
  struct Case {
    const char* counters;
    bool dot;
  };
  // The third mark stays unwritten and reads "0"; the "-1" below is what a missing counter reads
  // as.
  phone.host.preferences.set("wolf_baby_lotteryTickets", "3");
  phone.host.preferences.set("wolf_baby_giftTickets", "-1");
  // In the first case 3 matches "3", the missing gift tickets match "-1" and the skins match "0",
  // so there is no dot. In the second, "3.0" is another text than "3". In the third, the missing
  // lottery tickets read "-1" against "3".
  for (const auto& [counters, dot] : {Case{R"({"lotteryTickets": 3, "skinNew": "0"})", false},
                                      Case{R"({"lotteryTickets": "3.0", "skinNew": 0})", true}, Case{"{}", true}}) {
    store.redDots.setBabyRedInfo(parseJson(counters));
    EXPECT_EQ(store.redDots.wolfBabyRedDot(), dot) << counters;
    EXPECT_EQ(phone.host.preferences.get("KX_WOLF_WOLFBABY", ""), dot ? "1" : "0") << counters;
  }
  // The last record was empty, so "-1" is stored as seen for its counters, and the same record
  // again would light nothing.
  store.redDots.setWolfBabyRedState();
  EXPECT_EQ(phone.host.preferences.get("wolf_baby_lotteryTickets", ""), "-1");

  EXPECT_FALSE(store.redDots.getWolBabySwitch());
  // The host's user has the id 7, and the list is enough although the room's record has no switch.
  settings.wolfBabyUsers = {"7"};
  EXPECT_TRUE(store.redDots.getWolBabySwitch());
}

TEST_F(Dots, countUnreadLinesWhereTheAppCanShowHowMany) {
  struct Case {
    Os os;
    int version, unread, shown;
  };
  // Each system is tried at its limit and one version above. With nothing unread the old version
  // gives 0, not -1, and a negative count becomes 0.
  for (const auto& [os, version, unread, shown] :
       {Case{Os::iOS, 3188, 5, -1}, Case{Os::iOS, 3189, 5, 5}, Case{Os::Android, 6805, 5, -1},
        Case{Os::Android, 6806, 5, 5}, Case{Os::Android, 6805, 0, 0}, Case{Os::Android, 6806, -2, 0}}) {
    phone.host.system.os = os;
    phone.host.system.appVersion = version;
    store.redDots.setFamilyIMChatNumber(unread);
    EXPECT_EQ(store.redDots.getFamilyIMChatNumber(), shown) << version << " with " << unread;
  }
}

TEST_F(Dots, ofTheClanFallBackOnTheRoomsRecord) {
  phone.host.preferences.set("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "once");  // not a number: it was visited
  store.setRoomInfo(parseJson(R"({"family": {"red_dot": "1"}})"));
  // The record's dot is ignored at first: until an absent value is set, the cell counts as known,
  // and it says false.
  EXPECT_FALSE(store.redDots.getFamilyRedPoint());
  // An absent value hands the decision back to the record, whose "1" lights the dot.
  store.redDots.setFamilyTaskRedDot({});
  EXPECT_TRUE(store.redDots.getFamilyRedPoint());
}

TEST_F(Dots, shareOneMapWithTheHall) {
  TextStore& phones = phone.host.preferences;
  phones.set("Wolf_Game", R"({"room_nobility_hall": 1})");
  // Writing one flag must keep the other keys of the map, here the one stored by the hall.
  setLocalSaveValue(phones, "KX_WOLF_GIFT_MEDAL", false);
  EXPECT_EQ(phones.get("Wolf_Game", ""), R"({"room_nobility_hall":1,"KX_WOLF_GIFT_MEDAL":false})");
  EXPECT_FALSE(store.redDots.getWolfGiftMedalRedState());
  EXPECT_EQ(getLocalSaveValue(phones, "absent", 5).num(), 5);
  // An empty key gives nothing, not even the default passed in.
  EXPECT_TRUE(getLocalSaveValue(phones, "", 5).isNone());
  // A text that isn't a map counts as an empty one: the medal is unseen again, and the next write
  // starts a new map.
  phones.set("Wolf_Game", "nil");
  EXPECT_TRUE(store.redDots.getWolfGiftMedalRedState());
  setLocalSaveValue(phones, "a", 1);
  EXPECT_EQ(phones.get("Wolf_Game", ""), R"({"a":1})");
}

}  // namespace
}  // namespace kx::room
