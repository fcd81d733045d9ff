/*
 * Draws one seat of the host or the guest over the common head, and handles taking it, leaving it
 * and its menu. The constructor builds the parts for the kind of seat; updateUI then brings them
 * in line with the user and must have run before a tap is handled, since the handlers read m_user.
 * A tap on the empty host seat sends a request and shows the seat as waiting until a user is drawn
 * there, the call fails or the seats are synced. The arrow's menu ends in chosen, which leaves the
 * seat, switches the own microphone or passes the item to controlRoom.
 */
#include "game_room/parts/seats/KXWolfRoomCpnHostSeat.h"

#include <cmath>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/parts/seats/hostLevels.h"
#include "game_room/parts/seats/roomControl.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double SmallHead = 50, Pinned = 25;
constexpr int NameLength = 2;
constexpr Size Claw{72.5, 67.5};

// Only the game's host grows with the screen: a column of 390 gives 50 * 390 / 375 = 52, while the
// other kinds stay at 50.
double widthOf(const RoomContext& room, HostSeatKind kind) {
  return kind == HostSeatKind::GameHost ? std::floor(SmallHead * room.screen().column / 375) : SmallHead;
}

// All places follow from the width.
HeadLook lookOf(const RoomContext& room, HostSeatKind kind) {
  const double width = widthOf(room, kind);
  HeadLook look;
  look.width = look.height = width;
  look.corner = width / 2;
  look.emoji = Point{width - 25, width - 32};
  look.coinBox = {width, width};
  look.relation = {(width - 88) / 2, width - 5};
  look.follow = {(width - 84) / 2, -35};
  look.badge = Point{-8.5, -10.5};
  // At a width of 50 the upper gift starts at x 12.5, which centres it. The lower one starts at x
  // 30 for a host and at -5 for the guest, so it hangs on the other side there.
  look.pinned = HeadLook::Pinned{
      Pinned, {(width - Pinned) / 2, -15}, {kind == HostSeatKind::Guest ? -5 : width - 20, width - Pinned}};
  return look;
}

// The game's host goes by the same flag as the host of the bar, both in calls and in what
// avatarClicked is told.
int flagOf(HostSeatKind kind) { return kind == HostSeatKind::Guest ? GuestSeat : HostSeat; }

}  // namespace

// The head's look and the voice effect are worked out from the parameter `given` and the kind,
// since the base has to get its sizes before any member of this class exists.
KXWolfRoomCpnHostSeat::KXWolfRoomCpnHostSeat(RoomContext& given, HostView& place, HostSeatKind kind,
                                             const SeatBarActions& actions)
    : KXModeCommonBaseHead(given, place, lookOf(given, kind)),
      m_kind(kind),
      m_actions(actions),
      m_voice(given, ground(), widthOf(given, kind)) {
  buildEmptySeat();
  // Takes no touches, so a tap on the head of a muted user still gets to headImage().
  m_micClosed = covers()
                    .add<HostView>()
                    .fill()
                    .corner(widthOf(given, kind) / 2)
                    .background(black(0.45))
                    .touchable(false)
                    .hidden();
  m_micClosed->add<HostImageView>().image("mic_muted").size(18, 18).center();
  // The box is 35 wide for the finger, while the disc drawn in its middle is only 12 or 17.
  m_arrow = marks().add<HostView>().size(35, 35).top(-10).hidden();
  if (kind == HostSeatKind::Guest) {
    m_arrow->left(-12);
  } else {
    m_arrow->right(-12);
  }
  const double disc = kind == HostSeatKind::GameHost ? 17 : 12;
  m_arrow->add<HostView>().size(disc, disc).center().corner(disc / 2).background(black(0.5));
  m_arrow->add<HostImageView>().image("arrow_down").size(9, 9).center();
  m_arrow->onTap([this] { showMenu(); });
  headImage().onTap([this] { headTapped(); });
  // He may have got the seat and lost it again while this phone was not connected.
  given.events().on<SeatsSynced>(m_life, [this](const SeatsSynced&) { endApplying(); });
  if (kind == HostSeatKind::GameHost) {
    buildGameHost(place);
  } else {
    buildPill();
  }
}

KXWolfRoomCpnHostSeat::~KXWolfRoomCpnHostSeat() = default;

void KXWolfRoomCpnHostSeat::buildEmptySeat() {
  const double width = widthOf(room(), m_kind), ring = width + 2;
  m_empty = ground().add<HostLabel>().text("空").font(12).color(white()).align(Align::Center);
  m_empty->fill().corner(width / 2).background(white(0.12)).onTap([this] { emptySeatTapped(); });
  // The game's host has his border on the label itself. The others get a ring of their own, 52
  // around a head of 50, which takes no touches so that the label beneath can be tapped.
  if (m_kind == HostSeatKind::GameHost) return void(m_empty->border(1, white(0.25)));
  ground().add<HostView>().size(ring, ring).center().corner(ring / 2).border(1, white(0.6)).touchable(false);
}

void KXWolfRoomCpnHostSeat::buildPill() {
  const bool isHost = m_kind == HostSeatKind::Host;
  HostLinearLayout& pill =
      marks().add<HostLinearLayout>().across().height(14).padding({3, 0, 6, 0}).corner(7).background(black(0.7));
  pill.centerX().bottom(-5).touchable(false);
  pill.add<HostView>().size(8, 8).corner(4).centerY().marginRight(3).background(isHost ? Color{255, 176, 46}
                                                                                       : Color{255, 82, 185});
  m_title = pill.add<HostLabel>().font(9, Weight::Bold).color(white()).centerY();
}

// On a picture of its own, with his whole name below.
void KXWolfRoomCpnHostSeat::buildGameHost(HostView& place) {
  const double scale = room().screen().column / 375;
  // Resizes the place it was given: on a column of 390 it becomes 187 by 94, both rounded down.
  place.size(std::floor(180 * scale), std::floor(91 * scale));
  const Ref<HostImageView> background = makeRef<HostImageView>();
  background->fill().background(Gradient{{{44, 38, 104}, {24, 22, 60}}, Gradient::TopToBottom}).corner(10);
  // Goes in at the front of the children, because the head is already in the place and would
  // otherwise be covered.
  place.insert(background, 0);
  m_background = background;
  headView().centerX().top(5);
  m_title = place.add<HostLabel>().font(13).color(white()).align(Align::Center).height(20).left(10).right(10).bottom(9);
  HostLabel& badge = marks().add<HostLabel>().text("主持人").font(9, Weight::Medium).color(Ink).align(Align::Center);
  badge.size(38, 16).corner(8).background(white()).centerX().bottom(0);
}

// Can be called again for the same user at any time. The base goes first, since kanuid() has to
// name the new user before showsMenu and the comparisons with m_shown below use it.
void KXWolfRoomCpnHostSeat::updateUI(const KXWolfRoomUserModel& user) {
  KXModeCommonBaseHead::updateUI(user);
  // Keeps the address, not a copy: the model has to live until the next call, as taps and
  // endApplying read it later.
  m_user = &user;
  const bool seated = user.isHaveSeatUser();
  // This is how a request that succeeded ends; it makes no difference who got the seat.
  if (seated) m_isApplying = false;
  const bool isSmall = m_isApplying || m_kind == HostSeatKind::GameHost;
  m_empty->text(m_isApplying ? "上座中" : "空").font(isSmall ? 9 : 12).hidden(seated);
  m_micClosed->hidden(!seated || user.mic_status == OpenSound);
  m_arrow->hidden(!seated || !showsMenu());
  const std::string_view role = m_kind == HostSeatKind::Host ? "主持" : m_kind == HostSeatKind::Guest ? "嘉宾" : "";
  m_title->text(!seated                            ? std::string(role)
                : m_kind == HostSeatKind::GameHost ? user.name
                                                   : cutText(user.name, NameLength, ".."));
  const bool speaks = seated && user.mic_status == OpenSound;
  // m_shown still names the user before here. The voice is told when speaking changes or somebody
  // else sits down, so a plain redraw does not start it anew.
  if (speaks != m_speaks || m_shown != kanuid()) m_voice.show(m_speaks = speaks);
  // Stores the new user and compares the old one in one go. For the same user, an open menu or
  // question stays.
  if (std::exchange(m_shown, kanuid()) == kanuid()) return;
  m_menu.reset();  // they are about whoever sat here
  m_question.reset();
}

// An offer to keep the user company stays: he sits there still.
void KXWolfRoomCpnHostSeat::clearPopup() {
  m_menu.reset();
  clearMicGiftAnimation();
}

bool KXWolfRoomCpnHostSeat::isSelf() const { return kanuid() == room().store().self.getKanuId(); }

// ---- Sitting down

void KXWolfRoomCpnHostSeat::emptySeatTapped() {
  const bool runsRoom = room().store().roles.runsRoom();
  if (m_kind == HostSeatKind::Guest)
    return runsRoom ? m_actions.guestApplyClicked() : room().toast("获得管理员的邀请才能上座", 2);
  if (!runsRoom) return room().toast("您不是房主或管理员，无法成为主持人\u200B", 2);
  // Keeps a second tap from sending another request while the first is open.
  if (m_isApplying) return room().toast("上座中，请稍后");
  requestToSitOnHost();
}

// The flag and the redraw come before the call, so the seat shows at once that it is waiting. A
// good reply changes nothing by itself; a failed one makes the seat look empty again.
void KXWolfRoomCpnHostSeat::requestToSitOnHost() {
  m_isApplying = true;
  updateUI(*m_user);
  room().api().call(op::micStart, {{"flag", HostSeat}, {"seatid", 1}}, m_applying, [this](const ApiReply& reply) {
    if (!reply.ok) endApplying();  // else the seat is taken when the push says so
  });
}

void KXWolfRoomCpnHostSeat::endApplying() {
  m_applying.restart();
  // Without a request under way nothing is redrawn, so each sync of the seats may call this.
  if (std::exchange(m_isApplying, false)) updateUI(*m_user);
}

void KXWolfRoomCpnHostSeat::headTapped() const {
  m_actions.avatarClicked({.user = *m_user, .showGift = true, .leaveSeatFlag = flagOf(m_kind)});
}

// ---- The menu

bool KXWolfRoomCpnHostSeat::showsMenu() const {
  const RoomRoles& roles = room().store().roles;
  if (m_kind != HostSeatKind::GameHost) return roles.checkIsRoomOwnerById() && !isSelf();
  return roles.checkIsRoomOwnerById() || (roles.checkIsRoomManagerByKanuId() && isSelf());
}

// Whoever opens the menu on somebody else's seat, or on the bar, can only end the sitting. A game
// host on his own seat with his microphone on gets five items: leave, microphone off, all off, all
// on and sound effects.
std::vector<menuItem> KXWolfRoomCpnHostSeat::generateMenuItem() const {
  using enum menuItem;
  std::vector<menuItem> items{Item_SitOff};
  if (m_kind != HostSeatKind::GameHost || !isSelf()) return items;
  // Under MuteSound the own microphone is not offered at all, neither on nor off.
  if (m_user->mic_status != MuteSound) items.push_back(ownMedia(room()).microphone ? Item_MicOff : Item_MicOn);
  // Without a function in m_maySwitchAll, switching everybody is allowed.
  if (!m_maySwitchAll || m_maySwitchAll()) items.insert(items.end(), {Item_MicAllOff, Item_MicAllOn});
  items.push_back(Item_SoundEffect);
  return items;
}

void KXWolfRoomCpnHostSeat::showMenu() {
  const double fromMiddle = m_kind == HostSeatKind::GameHost ? 0.5 : 5.5;  // on the large button, beside the small one
  // The frame is read at the tap, so the menu opens where the arrow stands now, even if the game
  // has moved the seat.
  const Point arrow = m_arrow->frameInWindow().center();
  m_menu = showFunctionMenu(room(), room().layers().getLayerView(LAYER::LOW_LEVEL),
                            Point{arrow.x + fromMiddle, arrow.y + fromMiddle}, generateMenuItem(), m_life,
                            [this](menuItem item) { chosen(item); });
}

void KXWolfRoomCpnHostSeat::chosen(menuItem item) {
  using enum menuItem;
  switch (item) {
    case Item_SitOff: {
      // While the recommended time still lies ahead, a host is asked before he leaves or is sent
      // off; the guest never is. The callback leaves the seat and sets the time to 0, so the
      // question does not come again for it.
      const bool recommended = m_kind != HostSeatKind::Guest &&
                               double(room().store().roles.getHostRecommendTime()) > room().host().unixTime();
      if (!recommended) return sitOff();
      m_question = showLeaveSeatAlert(room(), !isSelf(), m_life, [this] {
        room().api().DDStatistic("host005");
        sitOff();
        room().store().roles.setHostRecommendTime(0);
      });
      return;
    }
    case Item_MicOn:
    case Item_MicOff: return switchOwnMicrophone(room(), item == Item_MicOn);  // only the own one is offered
    default:
      // Asks m_maySwitchAll once more, since the answer may have changed while the menu was open.
      // Sound effects need no such leave.
      if (item == Item_SoundEffect || !m_maySwitchAll || m_maySwitchAll()) controlRoom(room(), item);
  }
}

// Leaving by oneself and sending another off are different calls; the second names him by
// kanuid(). updateUI drops menu and question when the user changes, so this is still the one they
// were about.
void KXWolfRoomCpnHostSeat::sitOff() {
  if (isSelf()) return room().api().call(op::micStop, {{"flag", flagOf(m_kind)}, {"reason", 1}});
  room().api().call(op::micDown, {{"remoteid", kanuid()}, {"flag", flagOf(m_kind)}});
}

// ---- The claw that flies to the host

bool KXWolfRoomCpnHostSeat::showClawEffect(std::function<void()> finish) {
  // False means that a claw is still flying and `finish` was not taken, so it will not be called
  // for this attempt.
  if (m_claw && m_claw->isShowing()) return false;
  m_claw = std::make_unique<KXWolfRoomCpnSVGAView>(room(), getEffectPlayView(), Claw, KXWolfRoomCpnSVGAView::Once);
  m_claw->playView().centerX().top(0);
  // Set before the film starts, so that its end cannot come before there is somebody to hear it.
  m_claw->onEnd(std::move(finish));
  m_claw->show(room().resource("custom/kxclaw/kx_effect_host_claw_plus_v2.svga"));
  return true;
}

}  // namespace kx::room
