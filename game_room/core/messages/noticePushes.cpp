/*
 * Turns single pushes about notices, sounds, gift skins, activities, couples and clans into what
 * the room shows. A handler reads the push, leaves early where it has nothing to tell, and posts
 * typed events to the room; some also inform web pages through the host's event channel, or post
 * to Vela. A few read in.packet as well as the push or in its place. What outlives a call is kept
 * in the store (known gift skins, the own family badge) or in PushedRoom (the front effect's
 * player, the last dragon timestamp), and later pushes build on it.
 */
#include <string>
#include <string_view>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/text/Tables.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/defs/EffectFiles.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/core/widgets/looks.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {
namespace {

void showBubble(PushedRoom& in, BubbleShowTextType type, const std::string& text = "") {
  in.post(ShowBubbleTip{int(type), text});
}

// A later effect takes the place of one that still plays.
void playFrontSVGA(PushedRoom& in, std::string_view path) {
  // The place is worked out anew for each effect, while the player is made just once, at the first
  // effect, and kept in `in`. Hence placeAt runs for a player that exists already too.
  Rect place = initAnimationPlayerSize(in.room);
  place.x -= in.room.screen().besideColumn();  // its layer takes only the column
  auto& player = in.frontSvgaPlayer;
  if (!player) {
    HostView& layer = in.room.layers().getLayerView(LAYER::HIGH_LEVEL);
    player = std::make_unique<KXWolfRoomCpnSVGAView>(in.room, layer, place.size(), KXWolfRoomCpnSVGAView::Once);
  }
  player->playView().placeAt(place);
  // Whatever still plays has to go before show starts the next effect on this same player.
  player->dismiss();
  player->show(in.room.resource(path));
}

}  // namespace

// Every broadcast is posted; the effect in front comes on top of it. It needs all three: type 4,
// this room's own id in extra.cid, and rank 1. A push of type 4 with rank 2, or one about another
// room, ends after the post.
void marquee(PushedRoom& in, const Value& push) {
  constexpr int HourRank = 4;
  in.post(ShowBroadCast{push});
  const Value extra = push["extra"];
  if (push["type"].num() != HourRank || !sameId(extra["cid"], in.store().getRoomId()) || extra["rank"].num() != 1) {
    return;
  }
  playFrontSVGA(in, RoomHourRankNo1SvgaUrl);
}

// Who plays a werewolf game hears nothing of the others' faces.
void emojiSound(PushedRoom& in, const Value& push) {
  const std::string_view sound = roomSoundEffect(asInt(push["soundid"]));
  // An id without a sound ends here, and so does a push that comes while the room has no sound
  // running; the pointer is used below without another check.
  if (sound.empty() || !in.room.running.sound) return;
  const bool isWerewolf = gameMode(in.store().getGameMode()).is(GameMode::Werewolf);
  if (isWerewolf && in.chatIsShielded() && in.isSeated(in.self())) return;
  in.room.running.sound->playSound(in.room.resource(sound));
}

// ---- Gift skins

// The gift's own name and picture stay known beside those of its skin, for the time after it.
void giftSkinUsed(PushedRoom& in, const Value& push) {
  // Stays an empty map when the push names no gift, and is posted like that too, so both listeners
  // hear of every push.
  Record skin = Value::map();
  if (const Value gift = push["gift_id"][0]; gift.whole() != 0) {
    const std::string key = Value(gift.whole()).text();
    Record& known = in.store().gifts.skinInfo;
    // Built from two fields only, so the skin fields of an earlier push drop out here. Say gift 12
    // is known as Rose: skin Gold stores Rose with skinName Gold; when the skin is taken off, Rose
    // is posted as the skinName and the entry has only the gift's own fields again.
    Record kept = Value::map({{"giftName", known[key]["giftName"]}, {"giftIcon", known[key]["giftIcon"]}});
    const Value id = push["skin_id"];
    // A skin is taken off by the id -1 or by an empty text. A push without any skin_id is neither
    // of them, and counts as a skin put on.
    const bool takenOff = id.num() == -1 || (id.isText() && id.text().empty());
    skin.set("skinName", takenOff ? kept["giftName"].text() : push["skin_name"].text());
    skin.set("skinIcon", takenOff ? kept["giftIcon"].text() : push["skin_icon"].text());
    // Merged only for a skin that is worn. Otherwise the gift's own name would be stored a second
    // time, as that of a skin.
    if (!takenOff) kept.merge(skin);
    known.set(key, kept);
  }
  in.post(UpdateGiftSkin{skin});
  in.room.host().events.post("wolf_game_skinUpdate", eventMessage(skin));
}

// ---- Lines and toasts

void actionLine(PushedRoom& in, const Value& push) {
  const std::string text = push["text"].text();
  if (text.empty()) return;
  // The line gets an id of its own from the bridge. What a tap on it does travels in the action
  // map, under the msg_action names that activityToast uses as well.
  in.post(ChatSystemCustomizeActionMessage{.id = in.room.bridge().uuid(),
                                           .text = text,
                                           .type = asInt(push["type"]),
                                           .action = Value::map({{"msg_action_text", push["funcText"].text()},
                                                                 {"msg_action_type", asInt(push["funcType"])},
                                                                 {"msg_action_gotourl", push["gotoUrl"].text()}}),
                                           .extra = orMap(push["extraInfo"])});
}

// The type picks the place and funcType an extra effect. Type 1 is a toast, and with funcType 8
// the web page hears of the gift too. Types 2 and 3 are chat lines, and with funcType 6 or 7 a
// bubble follows. So type 2 with funcType 6 gives a line and a bubble, but type 1 with funcType 6
// just the toast.
void activityToast(PushedRoom& in, const Value& push) {
  enum Kind : int { Toast = 1, Line = 2, FriendLine = 3 };
  enum Function : int { NewFriend = 6, ChangedFriend = 7, WebGift = 8 };
  const std::string text = push["text"].text();
  const int kind = asInt(push["type"]), function = asInt(push["funcType"]);
  if (text.empty()) return;
  if (kind == Toast) {
    in.room.page().toast(text, 2);
    if (function == WebGift) sendGiftResultWebGlobal(in.room, GiftResult::Announced, text);
  }
  if (kind != Line && kind != FriendLine) return;
  // Only a line with a label for its action can be tapped; without funcText it becomes a plain
  // system line, and gotoUrl is not used.
  if (const std::string action = push["funcText"].text(); !action.empty()) {
    in.post(ChatSystemActionMessage{.text = text,
                                    .action = Value::map({{"msg_action_text", action},
                                                          {"msg_action_type", function},
                                                          {"msg_action_gotourl", push["gotoUrl"].text()}})});
  } else {
    in.post(ChatSystemMessage{text});
  }
  if (function == NewFriend) showBubble(in, BubbleShowTextType::Type_NewAffinityFriendSucceed);
  if (function == ChangedFriend) showBubble(in, BubbleShowTextType::Type_ChangeAffinityFriendSucceed);
}

// Window 3 shows a bubble and nothing else. Others become a broadcast toast whose target depends
// on the window: 1 leads to the family task page, 2 keeps the gotoUrl of the push, and any other
// number, such as 0 for a missing field, leads to the score task page.
void scoreTask(PushedRoom& in, const Value& push) {
  enum Window : int { FamilyTask = 1, OwnGoto = 2, Bubble = 3 };
  const std::string text = push["text"].text();
  const int window = asInt(push["windowType"]);
  if (text.empty()) return;
  if (window == Bubble) return showBubble(in, BubbleShowTextType::Type_IntegralMall, text);
  // The push is const, so the target is set in a copy.
  Record notice = push.copy();
  const RoomGotos& gotos = in.store().gotos;
  if (window != OwnGoto) {
    notice.set("gotoUrl", window == FamilyTask ? gotos.getFamilyTaskGotoUrl() : gotos.getScoreTaskGotoUrl());
  }
  in.post(ShowBroadCastToast{notice});
}

// ---- Activities

void travellerReward(PushedRoom& in, const Value&) {
  const Value info = in.packet["info"];
  if (!sameId(info["kanuid"], in.self())) return;
  if (info["reward"].isMap() && !info["reward"].empty()) {
    return in.room.host().events.post("bm:davo_rure_rewards", eventMessage(toMap(info), WebSide));
  }
  Record gift = Value::map({{"gift_num", info["gift_num"]}});
  for (const std::string_view key : {"kanuid", "gift_name", "gift_icon", "gift_price", "time"}) {
    gift.set(key, info[key].text());
  }
  in.room.host().events.post("bm:davo_rure_reward", eventMessage(gift, WebSide));
}

// An update that has been overtaken on its way is dropped.
void dragonInfo(PushedRoom& in, const Value& push) {
  const Value time = push["timestamp"];
  // Only a strictly older time is dropped: after 200, a push with 150 is ignored, while another
  // 200 passes. A push without a time passes as well and clears the stored one, so that the next
  // push is accepted whatever its time.
  if (time && in.dragonTimestamp && in.dragonTimestamp.num() > time.num()) return;
  in.dragonTimestamp = time;
  const Value packet = in.packet, info = packet["info"];
  if (!info) return;
  if (isOnTop(in.room.page())) in.room.toast(info["toast"].text());
  in.postToVela(channel::DragonUpdateInfo, info);
  // A missing type reads as -1 and not as 0, which would count as one of the two types that
  // refresh the entrance. Other types go to the web page just as they came.
  const int type = asInt(info["type"], -1);
  if (type != 0 && type != 1) return in.postToWeb(packet);

  // The room id is added to a copy, since the packet itself has gone to Vela unchanged. The
  // entrance gets this copy without its toast, the web page gets it with the toast.
  Record told = info.copy();
  if (info["goto_url"]) told.set("goto_url", info["goto_url"].text() + in.store().getRoomId());
  in.post(RefreshRoomWebViewEntrance{toTable(told).remove("toast")});  // it has been shown
  in.postToWeb(packet.copy().set("info", told));
}

// The room gets the reward info itself; web pages learn only the room id.
void hostReward(PushedRoom& in, const Value& push) {
  if (!push["info"]) return;
  in.post(HostRewardChanged{push["info"]});
  in.room.host().events.post("bm:lrs_web_host_state",
                             eventMessage(Value::map({{"roomid", in.store().getGotoRoomId().text()}}), WebSide));
}

void sweetGifts(PushedRoom& in, const Value& push) {
  in.post(SweetGiftPush{.timestamp = push["timestamp"].num(),
                        .index = asInt(push["index"]),
                        .isShown = push["type"].num() == 1,
                        .gifts = push["gifts"],
                        .receiver = push["remoteid"].text()});
}

// ---- Couples and clans

void coupleInvitation(PushedRoom& in, const Value& push) {
  const Value gift = Value::map({{"img", push["giftIcon"]}, {"price", push["giftValue"]}, {"name", push["giftName"]}});
  const Person user = Person::from(push);
  if (gift.empty() && user.kanuid.empty()) return;  // others would wait for it
  in.post(CoupleInvitation{.gift = gift, .user = user, .seconds = push["countDown"].num()});
}

// Also other pages show how the own invitation was answered.
void coupleAnswer(PushedRoom& in, const Value& push) {
  constexpr int Yes = 1;
  // An empty push posts no answer in the room, yet the packet still goes on to Vela. Any type but
  // 1 counts as a refusal.
  if (!push.empty()) in.post(CoupleAnswer{push["type"].num() == Yes, push["name"].text()});
  in.postToVela(idOf(MessageID::KX_WOLF_ROOM_WOLFBABY_INVITE_RESUE_EVENTID), in.packet);
}

void familyStatus(PushedRoom& in, const Value& push) {
  const Value badge = Value::map({{"name", push["badge"].text()},
                                  {"icon", push["badgeIcon"].text()},
                                  {"back_color", push["badgeBackColor"].text()},
                                  {"font_color", push["badgeFontColor"].text()}});
  // A family id of 0, or none at all, stores an empty map, which takes an earlier badge away.
  in.store().self.setFamilyBadge(push["wolfFamilyId"].num() > 0 ? badge : Value::map());
}

}  // namespace kx::room
