/*
 * Does the small follow-up work of a room page: what the join reply and the opening link ask for,
 * the clan's chat and battle guide, and requests from web pages. Much of it is delayed or waits
 * for an answer, so those callbacks are tied to m_life, and several look at the page's state again
 * when they run. Once a receiver is known, gift requests from the link and from web pages meet in
 * showGiftsFor, which posts an event instead of opening a panel itself.
 */
#include "game_room/page/RoomFeatures.h"

#include <vector>

#include "foundation/events/EventBus.h"
#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/widgets/familyBattleGuide.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/entryMarks.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/defs/EffectFiles.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/page/components.h"
#include "game_room/parts/notices/KXWolfComponentBroadcastPresenter.h"
#include "game_room/parts/ranks/KXWolfComponentRoomInfoPresenter.h"
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostDialog.h"

namespace kx::room {
namespace {

constexpr std::string_view GuideShown = "familyBattleGuideKey";

// The answer comes over the event bus; if nobody answers, the panel counts as closed.
bool isGiving(const RoomContext& room) { return room.events().ask(IsGiftPanelShown{}).value_or(false); }

}  // namespace

// Keeps a reference to the page's own pointer, not to the components behind it, so a later null
// test sees whether they exist at that moment. That pointer must outlive this object.
RoomFeatures::RoomFeatures(RoomContext& room, PageState& state, const std::unique_ptr<RoomComponents>& components)
    : m_room(room), m_state(state), m_components(components) {}
// Defined here because the header only declares HostDialog, and the unique_ptr needs the full type
// to delete it.
RoomFeatures::~RoomFeatures() = default;

// ---- After the join

void RoomFeatures::updateShowRoomInfo() {
  if (!m_components) return;  // a page that still lies above the room may ask for it
  const KXWolfRoomMsgDataPool& store = m_room.store();
  m_components->roomInfoPresenter->updateChangeGoodNumber(store.getRoomShowRoomId(), store.getIsGoodNum());
}

void RoomFeatures::setupMaqueeData(const Value& joinReply) {
  // The reply is captured by value, since the callback runs a second later, when the caller's
  // reference may be gone.
  m_room.page().after(1, m_life, [this, joinReply] {
    if (!m_components) return;
    const Value ready = joinReply["horse_light_info"];
    // An entry with a type goes out whole and the texts are not read; without one, the greeting is
    // made from horse_light_texts.
    if (ready["type"]) return m_components->broadcastPresenter->addBroadcast(ready);
    m_components->broadcastPresenter->greet(joinReply["horse_light_texts"]);
  });
}

void RoomFeatures::checkNextPageGoto() {
  if (m_state.hadDestroy) return;
  RoomContext& room = m_room;
  const int page = int(room.params().num("autoOpenPage"));
  if (page == 2) {
    // Whether a panel is open is asked when the half second is over, so one that was opened
    // meanwhile is left alone.
    room.page().after(0.5, m_life, [this] {
      if (!isGiving(m_room)) sendGiftMethod();
    });
  }
  // Capturing the local reference binds to the room itself, so the callback may run after this
  // function has returned.
  if (page == 3) room.page().after(0.5, m_life, [&room] { room.events().post(ShowMoreView{}); });

  // Independent of autoOpenPage, so both can happen: with page 2 and a goto, Android follows the
  // goto after 0.2 seconds and comes to the gift panel at 0.5.
  const std::string next = room.params().text("goto");
  if (next.empty()) return;
  room.page().after(room.host().system.isIos() ? 0.5 : 0.2, m_life, [this, next] {
    if (!m_state.hadDestroy) leadOn(m_room.page(), next);
  });
}

void RoomFeatures::preloadFriendEffectData() {
  for (const EffectFiles& effect : friendEffects()) {
    for (const std::string_view path : {effect.svga_url, effect.mp4_url})
      if (!path.empty()) m_room.files().preload(m_room.resource(path), m_life, [](bool) {});
  }
}

// To the host; without one to somebody who sits, rather of the other sex.
void RoomFeatures::sendGiftMethod() {
  RoomContext& room = m_room;
  const KXWolfRoomMsgDataPool& store = room.store();
  Person target;
  if (store.roles.isHasHost()) {
    // Somebody who hosts himself leaves the target empty and gets the default panel; the seated
    // people are not considered then.
    if (!store.roles.checkSelfIsHost()) target = Person::from(store.roles.getHostInfo());
  } else {
    std::vector<SeatedUser> people = store.seated.getMaiShangDiffSexGuest(true);
    if (people.empty()) people = store.seated.getMaiShangSameSexGuest(true);
    // Both ends of the distribution are included, so three people give an index from 0 to 2. An
    // empty list must not get here, because size() - 1 would wrap around.
    if (!people.empty()) target = people[std::uniform_int_distribution<std::size_t>(0, people.size() - 1)(m_random)];
  }
  if (!target.kanuid.empty()) return showGiftsFor(target, true);
  ShowGiftPanel2Default panel;
  panel.roomId = store.getRoomId();
  panel.whiteBackground = panel.showsMore = true;
  room.events().post(panel);
}

void RoomFeatures::showGiftsFor(const Person& user, bool ignoresOwnGifts) {
  m_room.events().post(ShowGiftAndProfilePanel{
      .user = user,
      .giftListId = m_room.store().switches.getCurrentGameGiftAppid(),
      .source = TYPE_ROOM,
      .ignoresOwnGifts = ignoresOwnGifts,
  });
}

void RoomFeatures::showRoomRelation(const Value& extraInfo) {
  const Value friends = extraInfo["room_friend"];
  if (!friends) return;
  m_room.page().after(0.5, m_life, [this, friends] {
    if (!m_components) return;
    // The link is filled in together with the red dot, half a second after the call, not at once.
    gotoRelationUrl = friends["goto_url"].text();
    m_components->roomRedPointPresenter->updateFriendRedPonit(
        {friends["new_friend"].num(), friends["friend_apply_time"].num(), friends["friend_record_time"].num()});
  });
}

// ---- The clan

void RoomFeatures::createFamilyChatEnter(const Value& userInfo) {
  const KXWolfBridge& app = m_room.bridge();
  if (userInfo["family_im"].num() == 0 || !app.supportFamilyIMBussiness() || userInfo["badge"].empty()) return;
  RedDots& dots = m_room.store().redDots;
  dots.showFamilyIM = true;
  // Subscribes before the present count is read below, so that a change between the two steps is
  // not missed. The callback holds the dots by reference, so the room's store has to outlive
  // m_life.
  if (const auto& onUnread = m_room.host().wolf.clan.onUnread) {
    onUnread(m_life, [&dots](int count) { dots.setFamilyIMChatNumber(count); });
  }
  dots.setFamilyIMChatNumber(app.unreadMessageCount());
}

// Once on each phone, and not over what somebody writes.
void RoomFeatures::familyBattleGuidePage(const Value& extraInfo) {
  const Value family = extraInfo["family"];
  if (!family["family_war"] || family["war_switch"].num() != 1) return;
  if (m_room.host().preferences.get(GuideShown) == "1") return;
  // The target is copied as text because the wait may be long. The mark is not set yet: if the
  // page is left before the guide appears, it can still come another time.
  whenUndisturbed(m_room.page(), m_life, [this, target = family["family_war"].text()] {
    if (!m_state.hadDestroy) showBattleGuide(target);
  });
}

void RoomFeatures::showBattleGuide(const std::string& target) {
  // Marked when it is shown, not when it is answered, so closing the guide without following it
  // also counts as seen.
  m_room.host().preferences.set(GuideShown, "1");
  const auto go = [this, target] { jumptoOtherRoom(m_room, {.gotoText = withEntryMarks(m_room, target)}); };
  // The member keeps the dialog alive after this function returns; the closing callback reaches it
  // through there.
  m_guide = std::make_unique<HostDialog>(m_room.page());
  m_guide->content().insert(makeFamilyBattleGuide(
      m_room.page(), [this] { m_guide->dismiss(); }, m_life.guard(go)));
  m_guide->show();
}

// ---- Asked for by web pages and other components

void RoomFeatures::dealRoomWeb2Vela(int type) {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const std::string host = store.roles.getHostInfoKanuId();
  const std::string receiver = host.empty() ? store.roles.getRoomOwnerId() : host;
  const bool ignores = store.switches.getGameIgnoreSelfGiftState();
  // One cannot give to oneself unless the switch allows it: with no host, owner "7" and current
  // user "7", nothing happens while `ignores` is false.
  if (type != 1 || receiver.empty() || (receiver == m_room.bridge().getCurrentKanuId() && !ignores)) return;
  // The page lies above a panel that was open before; one that he has opened since is meant for somebody else.
  const bool wasGiving = isGiving(m_room);
  m_room.provider().networkUserProfile(receiver, m_life, [this, ignores, wasGiving](const Value& profile) {
    // An empty profile opens nothing. Otherwise the only case that is dropped is a panel that was
    // closed at the request and is open at the answer.
    if (profile && (wasGiving || !isGiving(m_room))) showGiftsFor(Person::from(profile), ignores);
  });
}

void RoomFeatures::openHunterLevelTableView(const UserId& kanuid) {
  // Handed over before the page opens, so that the id is already there when the page starts.
  m_room.bridge().setBusinessDataToNative("click_hunter_id", kanuid);
  const std::string page = m_room.store().gotos.getMyRelationGoto();
  if (!page.empty()) m_room.host().navigator.open(page);
}

void RoomFeatures::showWolfBabyView() {
  const std::string page = m_room.store().gotos.getWolfBabyGoto();
  if (!page.empty()) m_room.host().navigator.open(page);
}

}  // namespace kx::room
