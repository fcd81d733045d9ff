/*
 * Feeds pushes as JSON into a recorded room and compares the log of events, and at times the
 * store, with what is expected. The first tests cover a user's entry: who is welcomed and how,
 * what the welcome looks like, and when the own user is greeted. The later ones cover masks,
 * frames, medals, privileges and noble levels. Within a test the pushes share one room, so the
 * state left by an earlier push still holds for the next.
 */
#include "foundation/page/LocalSave.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/KXWolfRoomPushes.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/Relations.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {
namespace {

using enum MessageID;

// The room's host is user 1, the own user is 7, and a guest is 5 unless a case says otherwise. The
// handlers registered here set what the log shows after an event's name; two of them also keep the
// last event for closer checks.
class Entry : public RecordedRoom {
 protected:
  Entry() {
    store.setRoomInfo(parseJson(R"({"host_info": {"kanuid": "1"}, "user_info": {"kanuid": "7"}})"));
    // Ten characters, two more than a greeting shows, so that the cut is visible in the expected
    // text.
    phone.host.user.nickname = "一二三四五六七八九十";
    // Empties the log, so that nothing recorded during the setup turns up in the first comparison.
    take();
    hear<ChatSystemMessage>([](const auto& e) { return e.text; });
    // The comma operator stores the event and then yields the word for the log: "plain" without a
    // car picture and noble level, otherwise "noble".
    hear<AddNormalUserToWelcomeQueue>([this](const auto& e) {
      return welcome = e, e.carSmallSource.empty() && !e.guest.nobleLevel ? "plain" : "noble";
    });
    hear<AddCarSvgaToWelcomeQueue>([this](const auto& e) { return car = e, ""; });
    hear<AddUserToWelcomeQueue>([](const auto& e) {
      return e.friendName + " " + std::to_string(e.animationLevel) + " " + std::to_string(e.effectType);
    });
    hear<ChatEnterRoomMessage>([](const auto& e) { return e.guest.name; });
    hear<BarrageFamilyMessage>([](const auto& e) { return e.guest.family["text"].text(); });
    hear<ChatNormalMessage>([](const auto& e) { return e.from.kanuid + " " + e.text + " " + e.color; });
  }
  // What is heard of an entry, without what the mode is told of looks.
  RoomLog enters(const std::string& fields) {
    // The fields are appended behind kanuid 5. A case that brings its own kanuid relies on the
    // later of two equal keys winning.
    constexpr int Entered = int(idOf(KX_WOLF_ROOM_FRIEND_ENTER_ROOM_EVENTID));
    pushes.handle(Entered, parseJson(R"({"kanuid":5,"name":"Lu",)" + fields + "}"));
    // Runs past the 0.1 delay of a greeting; with a shorter advance it would be missing from this
    // log and show up in a later one.
    phone.advance(0.2);
    RoomLog heard = take();
    // Each entry tells the mode about head frame and mask, which would otherwise stand in every
    // expected list.
    std::erase_if(heard, [](const std::string& line) { return line.starts_with("mode "); });
    return heard;
  }
  // For pushes other than entries: it insists that the push is handled, leaves the clock alone and
  // keeps the mode's lines in the log.
  RoomLog push(MessageID id, std::string_view fields) {
    EXPECT_TRUE(pushes.handle(int(idOf(id)), parseJson(fields)));
    return take();
  }

  KXWolfRoomPushes pushes{room};
  // Reads the last car event. An entry that posts none leaves the previous car here, so each entry
  // checked with it needs a big_source and a reason for a noble welcome.
  std::string seats() const {
    std::string all;
    for (const auto& passenger : car.passengers)
      all += passenger.avatar + " " + std::to_string(int(passenger.place.x)) + " ";
    return all;
  }

  AddNormalUserToWelcomeQueue welcome;
  AddCarSvgaToWelcomeQueue car;
};

TEST_F(Entry, welcomesByRankAndCompany) {
  struct Case {
    const char* fields;
    RoomLog heard;
  };
  // The fortune cases stand on both sides of the threshold: 4 is silent, "5" as text is welcomed,
  // and 5 with wealthStatus 0 stays hidden. In the last two, closeReason 2 brings a notice for
  // user 7 but not for user 5; the own car has no big_source and so posts no film.
  const Case cases[] = {
      {R"("fortuneLevel":4)", {"ChatEnterRoomMessage Lu"}},
      {R"("fortuneLevel":"5")", {"AddNormalUserToWelcomeQueue plain", "ChatEnterRoomMessage Lu"}},
      {R"("fortuneLevel":5,"wealthStatus":0)", {"ChatEnterRoomMessage Lu"}},
      {R"("nobleLevelNew":101,"ext":{"text":"hush"})",
       {"ChatSystemMessage hush", "AddNormalUserToWelcomeQueue noble", "ChatEnterRoomMessage Lu"}},
      {R"("friendName":"An","family":{"flag":1,"badgeName":"wolf"})",
       {"AddUserToWelcomeQueue An 1 0", "ChatEnterRoomMessage Lu", "BarrageFamilyMessage wolf"}},
      {R"("friendName":"An","friendWingInfo":{"resourceSvga":"https://resources.starnight.example/w/u/others/custom/svga/fiend_haveheader.svga"})",
       {"AddUserToWelcomeQueue An 3 -1", "ChatEnterRoomMessage Lu"}},
      {R"("privileges":[{"type":4,"small_source":"s","big_source":"b","closeReason":2}])",
       {"AddNormalUserToWelcomeQueue noble", "AddCarSvgaToWelcomeQueue", "ChatEnterRoomMessage Lu"}},
      {R"("kanuid":7,"privileges":[{"type":4,"small_source":"s","closeReason":"2"}])",
       {"AddNormalUserToWelcomeQueue noble",
        "ChatSystemMessage 【系统】该房间设置了不展示座驾动效，故您的座驾动效没有展示", "ChatEnterRoomMessage Lu"}},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(enters(c.fields), c.heard) << c.fields;
  }
  EXPECT_EQ(store.entered.getOneEnterRecord("5"), int(EnterRecords::Entered));
  // Two switches at once: simpleScreen 0 takes away the car film, the shield takes away the entry
  // line, and only the noble welcome remains.
  store.setRoomInfo(parseJson(R"({"simpleScreen":0})"));
  mode.shields = true;
  EXPECT_EQ(enters(R"("privileges":[{"type":4,"small_source":"s","big_source":"b"}])"),
            RoomLog{"AddNormalUserToWelcomeQueue noble"});
}

TEST_F(Entry, describesTheLookOfAnEntry) {
  // Two privileges of type 3 compete, and the label expected below comes from the second. With
  // maskState 1 the mask backgrounds must hide its "back" and "c".
  enters(
      R"("maskState":1,"avatar":"a","privileges":[{"type":3,"car_svga":"old"},{"type":3,"un_car_svga":"back","car_svga":"c","new_car_label":"label"},
             {"type":4,"small_source_pic":"small","big_source":"big","show_avatar":1,"car_type":2,"_partner_avatar_":"p","double_location":"[{\"x\":1},{\"x\":2}]"}])");
  EXPECT_EQ(welcome.carSmallSource, "small");
  EXPECT_EQ(welcome.nobleWelcomeBgWithIcon, "label");
  EXPECT_TRUE(welcome.welcomeBgSkin.ends_with("enterEffectMaskBG1.svga"));
  EXPECT_TRUE(welcome.welcomeBgSkinCar.ends_with("enterEffectMaskBG2.svga"));
  EXPECT_EQ(seats(), "a 1 p 2 ");

  // The null and the bare type 3 entry at the end must not wipe out the entrance given first. No
  // car_type is given, which means one seat, and the missing avatar explains the leading space in
  // the expected seats.
  enters(
      R"("privileges":[{"type":3,"un_car_svga":"back","car_svga":"c"},{"type":4,"big_source":"big","show_avatar":1,"location":"{\"x\":1}"},null,{"type":3}])");
  EXPECT_EQ(welcome.welcomeBgSkin + " " + welcome.welcomeBgSkinCar, "back c");
  EXPECT_EQ(seats(), " 1 ");
  // A location that is no JSON still seats the guest, at x 0. The noble level is there because the
  // car alone has no small picture and would not be shown.
  enters(R"("nobleLevelNew":101,"privileges":[{"type":4,"big_source":"big","show_avatar":1,"location":"nowhere"}])");
  EXPECT_EQ(seats(), " 0 ");
  enters(R"("nobleLevelNew":101,"privileges":[{"type":4,"big_source":"big","show_avatar":1,"car_type":3}])");
  EXPECT_EQ(seats(), "") << "nobody knows where one sits in it";
}

TEST_F(Entry, greetsTheOwnUserForOneReasonOnly) {
  // User 5 is related by type 1 and user 6 by type 2, which doesn't count as known.
  store.relations.setRelationTable(
      parseJson(R"({"marry":[{"remoteid":5,"relation":"wife","type":1},{"remoteid":6,"relation":"boss","type":2}]})"));
  const auto last = [&](const std::string& fields) { return enters(fields).back(); };
  // Both reasons apply here, and the relation wins. User 6 below is left with the second reason,
  // which fails as soon as his fortune drops to 4.
  EXPECT_EQ(last(R"("fortuneLevel":5,"guideKanuid":7)"), "ChatNormalMessage 5 @一二三四五六七八,我来啦~ #9bc8ff");
  EXPECT_EQ(last(R"("kanuid":6,"fortuneLevel":5,"guideKanuid":"7")"),
            "ChatNormalMessage 6 @一二三四五六七八 嗨！我被你吸引来啦~ #ffd437");
  EXPECT_EQ(last(R"("kanuid":6,"fortuneLevel":4,"guideKanuid":7)"), "ChatEnterRoomMessage Lu");
  EXPECT_EQ(last(R"("kanuid":7,"fortuneLevel":5,"guideKanuid":7)"), "ChatEnterRoomMessage Lu")
      << "nobody greets himself";
  // Under a mask the own user must be greeted by the mask's name. This entry has neither fortune
  // nor guide, so the relation alone suffices.
  store.self.set("maskState", 1);
  store.self.set("maskName", "Fox");
  EXPECT_EQ(last(R"("nobleLevelNew":0)"), "ChatNormalMessage 5 @Fox,我来啦~ #9bc8ff");
}

// ---- Decorations

TEST_F(Entry, showsMasksAndFrames) {
  hear<SyncMaskedUserInfo>(
      [](const auto& e) { return e.kanuid + " " + e.nickname + " " + e.smallAvatar + " " + e.bigAvatar; });
  hear<RefreshHeadFrame>([](const auto& e) { return e.kanuid + " " + toJson(e.privilege); });
  const std::string look =
      R"("userName":"Lu","userAvatar":"a","privilege":{"mask_name":"Fox","mask_small_avatar":"s","mask_big_avatar":"b"}})";
  // The id is the own one, so the mask must also reach the own profile; the state comes as text
  // and still counts as 1.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_MASK_USER_INFO_EVENTID, R"({"kanuid":7,"maskState":"1",)" + look),
            (RoomLog{"SyncMaskedUserInfo 7 Fox s b", "mode mask 7 1 Fox s"}));
  EXPECT_TRUE(store.self.masked());
  // Without a maskState the push means unmasked: the plain name and avatar are used and the big
  // avatar is empty, hence the space at the end of the expected line.
  EXPECT_EQ(push(KX_WOLF_ROOM_SYNC_MASK_USER_INFO_EVENTID, R"({"kanuid":7,)" + look),
            (RoomLog{"SyncMaskedUserInfo 7 Lu a ", "mode mask 7 0 Lu a"}));
  EXPECT_FALSE(store.self.masked());

  // User 1 is the host, so the frame has to appear in the host's record as well as in the event
  // and the mode.
  EXPECT_EQ(push(KX_WOLF_ROOM_HEAD_FRAME_EVENTID, R"({"kanuid":1,"privilege":{"a":1}})"),
            (RoomLog{R"(RefreshHeadFrame 1 {"a":1})", R"(mode frame 1 {"a":1})"}));
  EXPECT_EQ(store.roles.getHostInfo()["headFrame"]["a"], 1);
}

TEST_F(Entry, keepsOwnDecorations) {
  const auto own = [&] { return store.self.getUserInfo(); };
  // Another user's medal leaves the own profile without a gift wall.
  push(KX_WOLF_ROOM_SYNC_GIFT_MEDAL_STATUS_EVENTID, R"({"kanuid":8,"type":1,"medalLvl":9})");
  EXPECT_FALSE(own().has("gift_wall"));
  push(KX_WOLF_ROOM_SYNC_GIFT_MEDAL_STATUS_EVENTID, R"({"kanuid":7,"type":1,"medalLvl":"3","medalPublicIcon":"i"})");
  // Carries the level alone: it must rise from 3 to 4 while the icon of the earlier push stays.
  push(KX_WOLF_ROOM_GIFT_MEDAL_LEVEL_EVENTID, R"({"medalLvl":4})");
  EXPECT_EQ(own()["gift_wall"]["medal_level"], 4);
  EXPECT_EQ(own()["gift_wall"]["medal_public_icon"], "i");
  // Without type 1 the medal is taken away.
  push(KX_WOLF_ROOM_SYNC_GIFT_MEDAL_STATUS_EVENTID, R"({"kanuid":"7"})");
  EXPECT_TRUE(own()["gift_wall"].empty());

  push(KX_WOLF_ROOM_SYNC_PRIVILEGE_STATUS_EVENTID, R"({"privilege_type":1,"state":1,"privilege":{"chat_pic":"c"}})");
  // This kind is ignored: the stored privileges still hold the bubble alone, and no mask is put
  // on.
  push(KX_WOLF_ROOM_SYNC_PRIVILEGE_STATUS_EVENTID, R"({"privilege_type":11,"state":1,"privilege":{"a":1}})");
  EXPECT_EQ(toJson(own()["privileges"]), R"({"bubble":{"chat_pic":"c"}})");
  EXPECT_FALSE(store.self.masked());
  // Any state but 1 clears the bubble, even though the push still carries its picture.
  push(KX_WOLF_ROOM_SYNC_PRIVILEGE_STATUS_EVENTID, R"({"privilege_type":1,"state":2,"privilege":{"chat_pic":"c"}})");
  EXPECT_TRUE(own()["privileges"]["bubble"].empty());

  hear<HunterLevelUp>([](const auto& e) { return e.upgrade["level"].text(); });
  // Another hunter's rise is announced, but the own level stays 0.
  EXPECT_EQ(push(KX_WOLF_ROOM_HUNTERLEVEL_UPGRADE_EVENTID, R"({"kanuid":8,"level":5})"), RoomLog{"HunterLevelUp 5"});
  EXPECT_EQ(store.self.getHunterLevel(), 0);
  push(KX_WOLF_ROOM_HUNTERLEVEL_UPGRADE_EVENTID, R"({"kanuid":"7","level":"6"})");
  EXPECT_EQ(store.self.getHunterLevel(), 6);
}

TEST_F(Entry, celebratesNobility) {
  hear<ShowNobleLevelUp>(
      [](const auto& e) { return e.svga.substr(e.svga.rfind('/') + 1) + " " + e.avatar + " " + e.tip1; });
  constexpr MessageID Up = KX_WOLF_ROOM_SYNC_NOBLE_UPDATE_EVENTID, Down = KX_WOLF_ROOM_SYNC_NOBLE_DOWNGRADE_EVENTID;
  EXPECT_EQ(push(Up, R"({"kanuid":8,"nobleLevel":101,"tip1":"one","tip":"risen"})"),
            (RoomLog{"ShowNobleLevelUp noble_level_up avatar_placeholder one", "ChatSystemMessage risen"}));
  // No film belongs to this level and no tip is given, so nothing is posted.
  EXPECT_EQ(push(Up, R"({"kanuid":8,"nobleLevel":107})"), RoomLog());
  // Both pushes so far were about user 8; only the own rise may ask for nobility data.
  EXPECT_EQ(phone.http.count("v2/wolf/nobility/getNobilityInfo"), 0);

  // A failed request must leave the profile untouched; the same push is then repeated with a good
  // reply.
  phone.http.fail("v2/wolf/nobility/getNobilityInfo");
  push(Up, R"({"kanuid":7,"nobleLevel":"102"})");
  phone.turn();
  EXPECT_FALSE(store.self.getUserInfo().has("nobility_level"));
  phone.http.on("v2/wolf/nobility/getNobilityInfo", parseJson(R"({"ec":0,"data":{"a":1}})"));
  push(Up, R"({"kanuid":7,"nobleLevel":"102"})");
  // Lets the reply arrive, since the level is stored only then.
  phone.turn();
  EXPECT_EQ(store.self.getUserInfo()["nobility_level"], 102);
  EXPECT_EQ(getLocalSaveValue(phone.host.preferences, "room_nobility7")["nobility_level"], 102);

  // A downgrade of someone else changes nothing; the own one below sets both the tip and the
  // level, without a request.
  push(Down, R"({"kanuid":8,"nobleLevel":101})");
  EXPECT_FALSE(store.self.showDowngradingTip);
  push(Down, R"({"kanuid":7,"nobleLevel":"101"})");
  EXPECT_TRUE(store.self.showDowngradingTip);
  EXPECT_EQ(store.self.getUserInfo()["nobility_level"], 101);
}

}  // namespace
}  // namespace kx::room
