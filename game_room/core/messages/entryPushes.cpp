/*
 * Plays out a user's entry into the room from a single push. The push is read once into a Guest,
 * which then passes through the steps of userEntered: record the entry, sync head frame and mask,
 * queue the welcomes, write the chat line, and perhaps greet the own user. Each step decides for
 * itself whether it has anything to post, so one entry may yield several events or none. The order
 * of the steps is the order in which the events go out, except for the greeting, which is delayed.
 */
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/addLocalLine.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/messages/senderOf.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/Relations.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr std::string_view MaskedBackground = "2020/02/25/1582613990030-enterEffectMaskBG1.svga";
constexpr std::string_view MaskedCar = "2020/02/25/1582613989944-enterEffectMaskBG2.svga";
constexpr std::string_view FriendWithPicture = "custom/svga/fiend_haveheader.svga";
constexpr int ShownFortune = 5;  // from this level on a fortune is worth a word

// The second key is read only when the first gives no text, so the order of the arguments is the
// order of preference.
std::string firstOf(const Value& record, std::string_view key, std::string_view other) {
  const std::string text = record[key].text();
  return text.empty() ? record[other].text() : text;
}

// Who comes in, as the push tells it.
struct Guest : ChatSender {
  explicit Guest(const Value& given)
      : ChatSender(senderOf(given, packetKeys)),
        push(given),
        entrance(privilegeOf(given, Privilege::Entrance)),
        car(privilegeOf(given, Privilege::Car)) {}
  bool showsFortune() const { return fortune >= ShownFortune; }

  const Value push, entrance, car;
};

// ---- What the room knows of him

void showLooks(PushedRoom& in, const Guest& guest) {
  // The look goes through the same handlers as the separate pushes, in the shape they expect, so
  // that store, event and mode are updated in one way only.
  headFrameChanged(in, Value::map({{"kanuid", guest.kanuid}, {"privilege", guest.headFrame}}));
  // The own microphone may be closed: the room's record, which came with the own entry, knows it.
  const bool isOther = guest.kanuid != in.self();
  if (isOther && in.mode() && in.isSeated(guest.kanuid)) in.mode()->refreshUserMicStatus(guest.kanuid, 1, true);
  // The guest's name and avatar are given both as mask and as plain user. Whichever side
  // maskChanged picks by maskState, it finds the same name and small avatar; only the big avatar
  // is left empty for an unmasked guest.
  const Value mask =
      Value::map({{"mask_name", guest.name}, {"mask_big_avatar", guest.avatar}, {"mask_small_avatar", guest.avatar}});
  maskChanged(in, Value::map({{"kanuid", guest.kanuid},
                              {"maskState", guest.maskState},
                              {"userName", guest.name},
                              {"userAvatar", guest.avatar},
                              {"privilege", mask}}));
}

// ---- The welcome above the game

AddNormalUserToWelcomeQueue nobleWelcome(const PushedRoom& in, const Guest& guest, const std::string& carSource) {
  // In the older keys the picture is preferred to the animation, in the "new_" keys the animation
  // comes first.
  const Value& look = guest.entrance;
  // The mask backgrounds replace those of an entrance privilege. A masked guest without that
  // privilege has nothing to hide and gets none.
  const bool hides = guest.isMasked() && look;
  return {.guest = guest,
          .carSmallSource = carSource,
          .welcomeBgSkin = hides ? in.room.resource(MaskedBackground) : firstOf(look, "un_car_pic", "un_car_svga"),
          .welcomeBgSkinCar = hides ? in.room.resource(MaskedCar) : firstOf(look, "car_pic", "car_svga"),
          .nobleWelcomeBgNoIcon = firstOf(look, "new_car_svga", "new_car_pic"),
          .nobleWelcomeBgWithIcon = firstOf(look, "new_un_car_svga", "new_car_label")};
}

// The guest, and whoever sits beside him in a car for two.
std::vector<AddCarSvgaToWelcomeQueue::Passenger> passengersOf(const Guest& guest) {
  enum CarType : int { ForOne = 1, ForTwo = 2 };
  enum FrameType : int { Picture = 1, Animation = 2 };
  const Value& car = guest.car;
  const int type = asInt(car["car_type"], ForOne);
  // An absent car_type means a car for one. For any other type the places are unknown, so nobody
  // is shown in it.
  if (car["show_avatar"].num() != 1 || (type != ForOne && type != ForTwo)) return {};
  const int frames = car["is_avatar"].num() == 1 ? asInt(car["frame_type"]) : 0;
  // The key doubles as the stem for the partner's frame: with is_avatar 1 and frame_type 2 the
  // guest's frame is read from "frame_svga" and the partner's from "frame_svga_other".
  const std::string key = frames == Picture ? "frame_pic" : frames == Animation ? "frame_svga" : "";
  // The places arrive as JSON inside a string, hence the parsing below. A double_location of
  // [{"x":1},{"x":2}] puts the guest at x 1 and the partner at x 2.
  const auto at = [](const Value& place) { return Point{place["x"].num(), place["y"].num()}; };
  if (type != ForTwo) return {{guest.avatar, at(parseJson(car["location"].text())), car[key].text()}};
  const Value places = parseJson(car["double_location"].text());
  return {{guest.avatar, at(places[0]), car[key].text()},
          {car["_partner_avatar_"].text(), at(places[1]), car[key + "_other"].text()}};
}

void showCar(PushedRoom& in, const Guest& guest) {
  const Value& car = guest.car;
  // The notice is for the car's owner alone; other users' cars with the same closeReason cause no
  // line. It does not end the function: a car that has a big_source still goes on to the checks
  // below.
  if (car["closeReason"].num() == 2 && guest.kanuid == in.self()) {
    in.post(ChatSystemMessage{"【系统】该房间设置了不展示座驾动效，故您的座驾动效没有展示"});
  }
  const std::string source = car["big_source"].text();
  // A simple screen value of 0 stops the car film, but not the noble welcome that was posted
  // before it.
  if (source.empty() || in.store().switches.getSimpleScreen() == 0) return;
  // A time for which asNumber gives nothing is passed on as no value rather than as 0, so the
  // receiver can tell the two apart.
  const auto milliseconds = [&car](std::string_view key) {
    const Value time = asNumber(car[key]);
    return time ? std::optional(time.num()) : std::nullopt;
  };
  in.post(AddCarSvgaToWelcomeQueue{.kanuid = guest.kanuid,
                                   .carSvgaUrl = source,
                                   .sound = car["audio_source"].text(),
                                   .passengers = passengersOf(guest),
                                   .avatar_into = milliseconds("avatar_into"),
                                   .avatar_duration = milliseconds("avatar_duration")});
}

void welcome(PushedRoom& in, const Guest& guest) {
  const std::string carSource = firstOf(guest.car, "small_source_pic", "small_source");
  // One of three things is enough: a small car picture, an entrance picture or animation, or a
  // noble level above level_0. Everyone else is welcomed for his fortune alone, from level 5 on
  // and only if he doesn't hide it.
  const bool isNoble = !carSource.empty() || !firstOf(guest.entrance, "un_car_pic", "car_svga").empty() ||
                       guest.nobleLevel > NobleLevel::level_0;
  if (isNoble) {
    in.post(nobleWelcome(in, guest, carSource));
    // The car film depends on the noble welcome. A car that has only a big_source is not reason
    // enough for one, so it plays only if the entrance or the noble level makes the guest noble.
    if (guest.car) showCar(in, guest);
  } else if (guest.showsFortune() && !guest.hiddenFortune) {
    in.post(AddNormalUserToWelcomeQueue{guest});
  }
}

void welcomeFriend(PushedRoom& in, const Guest& guest) {
  const Value& push = guest.push;
  const std::string friendName = push["friendName"].text();
  // Both names are needed for this welcome; it is posted in addition to the one for rank, not
  // instead of it.
  if (guest.name.empty() || friendName.empty()) return;
  const Value wing = push["friendWingInfo"];
  // The address is compared with the full resource address of the film that has room for a
  // picture: a match gives effectType -1, anything else 0. Wing data of any kind raises
  // animationLevel from 1 to 3.
  const std::string svga = wing["resourceSvga"].text();
  in.post(AddUserToWelcomeQueue{.guest = guest,
                                .friendName = friendName,
                                .friendAvatar = push["friendAvatar"].text(),
                                .animationLevel = wing ? 3 : 1,
                                .effectType = svga == in.room.resource(FriendWithPicture) ? -1 : 0,
                                .svga = svga,
                                .wingVideo = wing["resourceMp4"].text(),
                                .wing = wing});
}

// ---- The chat

void announce(PushedRoom& in, const Guest& guest) {
  const Value& push = guest.push;
  // Shielding the chat holds back the entry line only; the family barrage below is posted all the
  // same.
  if (!guest.name.empty() && !in.chatIsShielded()) {
    in.post(ChatEnterRoomMessage{.textColor = "#FFFFFFFF",
                                 .backgroundColor = "#00000029",
                                 .guest = guest,
                                 .friendName = push["friendName"].text(),
                                 .friendType = asInt(push["friendRelation"])});
  }
  if (push["family"]["flag"].num() == 1) in.post(BarrageFamilyMessage{guest});
}

// A line in the guest's own name, which greets the own user.
ChatNormalMessage greeting(const PushedRoom& in, const Guest& guest, bool isKnown) {
  // The name is cut to eight characters: 一二三四五六七八九十 is greeted as @一二三四五六七八.
  const std::string name = in.room.bridge().substringToIndex(8, in.store().self.getUserName());
  ChatNormalMessage line{.from = guest,
                         .text = isKnown ? "@" + name + ",我来啦~" : "@" + name + " 嗨！我被你吸引来啦~",
                         .color = isKnown ? "#9bc8ff" : "#ffd437"};
  // Only a guest in a known relation shows his medal in the greeting.
  if (!isKnown) line.from.medal = {};
  return line;
}

void greet(PushedRoom& in, const Guest& guest) {
  const Relations::Relation relation = in.store().relations.getRelationTip(guest.kanuid);
  // A relation counts only with type 1 and a name. It takes precedence: a guest who is both known
  // and attracted sends the one greeting for acquaintances.
  const bool isKnown = relation.type == 1 && !relation.name.empty();
  const bool isAttracted = guest.showsFortune() && sameId(guest.push["guideKanuid"], in.self());
  if ((!isKnown && !isAttracted) || in.chatIsShielded()) return;
  // The delay puts the greeting behind the entry line, which is posted at once. The text is
  // composed now and captured by value, so a later change of the own name doesn't alter it; the
  // room is captured by reference and must still exist when the timer fires.
  in.room.page().after(0.1, in.life, [&in, line = greeting(in, guest, isKnown)] { addLocalLine(in.room, line); });
}

}  // namespace

void userEntered(PushedRoom& in, const Value& push) {
  const Guest guest(push);
  // This text is posted even when the push names no user; everything after the next check needs an
  // id.
  if (const std::string text = push["ext"]["text"].text(); !text.empty()) in.post(ChatSystemMessage{text});
  if (guest.kanuid.empty()) return;
  in.store().entered.addOneEnterRecord(guest.kanuid);
  // Looks are synced before the welcomes are posted, so whoever handles those events finds the new
  // head frame and mask in the store.
  showLooks(in, guest);
  welcome(in, guest);
  welcomeFriend(in, guest);
  announce(in, guest);
  if (guest.kanuid != in.self()) greet(in, guest);
}

}  // namespace kx::room
