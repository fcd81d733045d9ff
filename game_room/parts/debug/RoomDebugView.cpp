/*
 * Sets up the debug panel for pages whose parameters ask for it, and resets the game's stored
 * marks. The panel gets its room id, user id and media details through callbacks, so it can read
 * the current state whenever it asks. Its button for clearing marks leads to clearPreferences,
 * which writes starting values key by key from the three tables.
 */
#include "game_room/parts/debug/RoomDebugView.h"

#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

using Keys = KXLocalPreferenceKeys;

// A reset writes a fixed starting value and removes no key. Which table a key stands in decides
// that value: an empty text here, "0" or "1" in the two below. A new mark has to be added to the
// table that matches its state on a first start.
constexpr std::string_view Empty[] = {
    "Wolf_Game",
    "KXWolfActivityMonsterBoxKey",
    "whereIsMyHusband",
    "KXWolfFamilyIgnoreReceiveTimeStamp",
    "kx_wolf_privilege_gift",
    "kx_wolf_privilege_room",
    "kx_sect_chat_recommend_last_date",
    "kx_wolf_room_activity_today_welfare",
    "showInviteeDialog",
    "kx_auth_id",
};
constexpr std::string_view Zero[] = {
    "isLookGuidePage",
    "WolfGameNewPlayerGuidePopup",
    "isFirstEnterFamilyBattlePage",
    "isFirstEnterTribeView",
    "familyBattleGuideKey",
    "KXWolfRoom_RoomTask_Bubble_HasShowed_Key",
    "KX_USER_QuitByStay",
    "kx_wolf_upper_seat_remind",
    "scoreMall_firstComeIn",
    "my_relation_edit_detail",
    "lastDateEnterRoom",
    "firstTimeFriendShipOnline",
    "kx_wolf_monster_2021_box_level1",
    "kx_wolf_monster_2021_box_level2",
    "kx_wolf_monster_2021_box_level3",
    "WolfGameNearbyLoginPopup",
    "WolfGameNearbyGuidePopup",
    "kx_sect_chat_recommend_count",
    "kx_wolf_lrmm_v2_guide_show",
    "kx_wolf_newPlayer_end_time",
    Keys::wolfSaveTimeFirstHostRedDotStateKey,
};
// These start at "1"; listed under Zero, they would come out of a reset in the opposite state.
constexpr std::string_view One[] = {
    Keys::wolfBabyRedDotStateKey,
    "wolf_room_game_music_switch",
    "wolf_room_game_audio_switch",
    "wolf_room_game_switch_mode",
    "wolf_room_game_switch_mode_sudGame",
    "wolf_room_more_welfare_center",
    "wolf_baby_lotteryTickets",
    "wolf_baby_giftTickets",
    "wolf_baby_skinNew",
};

std::string vendorName(int serverType) {
  switch (serverType) {
    case 1: return "声网";
    case 3: return "腾讯云";
    case 5: return "火山";
    default: return "未知";
  }
}

// With type 2, no audio profile, audio scenario 5, profile 1 and scenario 0 this gives
// "未知_2_unknow_5--profile--1--scenario--0".
std::string mediaText(const MediaSettings& media) {
  const int type = media.getMediaServerType();
  const auto profile = media.getAudioProfile();
  return vendorName(type) + '_' + std::to_string(type) + '_' + (profile ? std::to_string(*profile) : "unknow") + '_' +
         std::to_string(media.getAgAudioScenario()) + "--profile--" + std::to_string(media.getProfile()) +
         "--scenario--" + std::to_string(media.getScenario());
}

// The callbacks hold references to the room, its store and the lists, so all three must outlive
// the panel that gets these options.
DebugView::Options optionsFor(RoomContext& room, DebugLogList& lists) {
  const KXWolfRoomMsgDataPool& store = room.store();
  return {.packageId = std::string(room.host().system.isIos() ? PackageIdIos : PackageIdAndroid),
          .version = std::to_string(KXWolfInnerVersion),
          .appService = room.settings().app.address,
          .branch = "master",
          .roomId = [&store] { return store.getRoomId(); },
          .uid = [&store] { return store.media.getMediaUid(); },
          .vendor = [&store] { return mediaText(store.media); },
          .isNewMedia = [&room] { return room.running.sound && room.running.sound->getRTCEngineVersionType() == 1; },
          .clearMarks = [&room] { clearPreferences(room); },
          .more = [&lists](HostView& area) { lists.addButtons(area); }};
}

}  // namespace

RoomDebugView::RoomDebugView(RoomContext& room) : m_room(room) {
  // On other pages no timer starts and both optionals stay empty.
  if (!room.params().showsDebugView()) return;
  room.page().after(2, m_life, [this] {
    // The lists must exist before the panel, whose options refer to them. m_lists is also declared
    // before m_view, so the panel is destroyed first.
    m_lists.emplace(m_room.page(), m_room.debugLog());
    m_view.emplace(m_room.page(), optionsFor(m_room, *m_lists)).showEntrance();
  });
}

void clearPreferences(RoomContext& room) {
  TextStore& preferences = room.host().preferences;
  for (const std::string_view key : Empty) preferences.set(key, "");
  for (const std::string_view key : Zero) preferences.set(key, "0");
  for (const std::string_view key : One) preferences.set(key, "1");
  // This key is made for the current user: id "42" gives "Wolf_Game4210091". Marks of other users
  // on the device stay as they are.
  preferences.set("Wolf_Game" + room.host().user.id + "10091", "0");
  preferences.set("KX_WOLF_AUCTION_LIGHT_CONFIG_KEY", "{}");
}

}  // namespace kx::room
