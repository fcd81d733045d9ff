/*
 * Draws one player's place on the board: the plate, the head with its rings and covers, and the
 * marks around it. planSeats fits the sizes to the board's height and placeOf puts each number in
 * one of two columns; the constructor then builds the views, hidden where they depend on the game.
 * updateUI redraws from a player record and goes on to drawGame for a taken seat, while the look,
 * the choice button and the time of a speech come through methods of their own.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseSeat.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"
#include "game_room/modes/seatTag.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr Size Large{78, 98}, Small{78, 77};
constexpr double BoardEdge = 10, RingRoom = 5;
constexpr Color Free{169, 95, 255}, Yellow{255, 232, 5}, QuarterAmber{255, 190, 5}, Green{22, 174, 128},
    LeaderGold{252, 181, 0};

HeadLook lookOf(const SeatPlan& plan, bool atRight) {
  const double head = plan.head, scale = plan.seat.width / Large.width, pinned = 30 * scale, above = 35 * scale;
  HeadLook look{.width = head, .height = head, .corner = head / 2};
  look.emoji = Point{head / 2, head / 2};
  look.coinBox = {head, head};
  look.relation = {(head - 88) / 2, head / 2};
  look.follow = {(head - 88) / 2, -head / 2 - 20};
  look.badge = Point{(head - HeadLook::BadgeWidth) / 2, head / 2 - 38};
  look.pinned = HeadLook::Pinned{.side = pinned,
                                 .top = {(head - above) / 2, -above / 2},
                                 .down = {atRight ? -10 : head - 8, head - pinned},
                                 .topSide = above};
  return look;
}

constexpr KeyFrame grow(double milliseconds, double part) { return {.milliseconds = milliseconds, .tall = part}; }
// The durations in each row add up to 400, which keeps the three bars in step, and each bar ends
// at the height it began with, so a repeat shows no jump.
constexpr KeyFrame Bars[3][4] = {
    {grow(0, 0.4), grow(200, 1), grow(200, 0.4), grow(0, 0.4)},
    {grow(0, 1), grow(200, 0.4), grow(200, 1), grow(0, 1)},
    {grow(0, 0.7), grow(100, 0.4), grow(200, 1), grow(100, 0.7)},
};

// On the board all but men have the women's colour.
Color seatColor(const KXWolfRoomModeKillPlayer* player) { return sexColor(player && player->sex == "M" ? "M" : "F"); }

}  // namespace

// ---- Sizes

SeatPlan planSeats(const KillVariant& variant, double boardHeight, double scale) {
  const int rows = variant.seats / 2;
  SeatPlan plan;
  if (!variant.isSmall()) {
    plan.seat = {std::floor(Large.width * scale), std::floor(Large.height * scale)};
    // A seat too tall is cut down to leave 15 per row and keeps its proportions. Twelve seats on a
    // height of 600 at scale 1 give 6 rows of at most 85 instead of 98, a width of 67 and a head
    // of 49; the 90 left over make seven equal gaps of about 12.9, above, between and below the
    // rows.
    if (const double most = std::floor(boardHeight / rows - 15); plan.seat.height > most) {
      plan.seat = {std::floor(Large.width * most / Large.height), most};
    }
    plan.head = plan.seat.width - 18;
    plan.gap = (boardHeight - rows * plan.seat.height) / (rows + 1);
    return plan;
  }
  // Small seats ignore scale and start from 78 by 77. With 6 rows, a variant gap of 5 and a height
  // of 600 they fit, and the gap is floor(88 / 6) = 14. At a height of 500 only 73 fit: the seat
  // becomes 73 by 73, and the variant's gap replaces the computed one, which would be -2.
  const double most = std::floor((boardHeight - rows * variant.gap - 30) / rows);
  plan.seat = Small;
  plan.gap = std::floor((boardHeight - rows * Small.height - 50) / rows);
  if (most < Small.height) {
    plan.seat = {std::floor(Small.width * most / Small.height), most};
    plan.gap = variant.gap;
  }
  plan.head = plan.seat.width * 50 / Small.width;
  return plan;
}

Point SeatPlan::placeOf(int number, int seats, double boardWidth) const {
  // Numbers run down the left column, then down the right: of 12 seats, number 7 gets row 6 % 6 +
  // 1 = 1 and, on a board 375 wide with seats of 78, x = 287. seats must be even and at least 2,
  // or rows could be 0 and the remainder undefined.
  const int rows = seats / 2, row = (number - 1) % rows + 1;
  return {number > rows ? boardWidth - BoardEdge - seat.width : BoardEdge, gap * row + seat.height * (row - 1)};
}

// ---- Death

std::string_view coverOf(const KXWolfRoomModeKillPlayer& player, const KXWolfRoomModeKillDataPool& game) {
  const int death = player.game.dieType;
  // A death outranks absence, and an empty name means no cover.
  if (death <= 0) return player.user_status == Away ? "werewolf_left" : "";
  const bool isOpen = game.variant.type == GameType::Kill6;  // beginners learn how everybody died
  switch (death) {
    case KilledByWolves: return isOpen ? "werewolf_torn" : "werewolf_dead";
    case Shot: return isOpen ? "werewolf_shot" : "werewolf_dead";
    case VotedOut: return "werewolf_voted_out";
    // Outside Kill6 the own user learns of a poisoning only as the witch; others see the plain
    // dead picture, as they do for wolves and shots.
    case Poisoned: return isOpen || game.myRole == RoleType::witch ? "werewolf_poisoned" : "werewolf_dead";
    case SelfExploded: return "werewolf_exploded";
    default: return "werewolf_dead";
  }
}

// ---- Building

KXWolfRoomModeKillBaseSeat::KXWolfRoomModeKillBaseSeat(RoomContext& room, HostView& place, const SeatPlan& plan,
                                                       int number, const KXWolfRoomModeKillDataPool& game,
                                                       const Actions& actions)
    : KXModeCommonBaseHead(room, place, lookOf(plan, number > game.variant.seats / 2)),
      m_plan(plan),
      m_number(number),
      m_game(game),
      m_actions(actions),
      m_scale(plan.seat.width / Large.width),
      m_voice(room.page(), covers(), {plan.head, plan.head}, SeatAnimation::WhileShown),
      m_countdown(room.page()) {
  m_plate = makeRef<HostView>();
  m_plate->fill().corner(10).border(0.5, white(0.14));
  place.insert(m_plate, 0);
  headView().centerX().top(game.variant.isSmall() ? 4 * m_scale : 9).onTap([this] { m_actions.headTapped(m_number); });
  buildRing();
  buildMarks();
  buildName(place);
  buildPlateMarks(place);
  drawPlate();
}

KXWolfRoomModeKillBaseSeat::~KXWolfRoomModeKillBaseSeat() = default;

void KXWolfRoomModeKillBaseSeat::buildRing() {
  const double head = m_plan.head, ring = head + 2 * RingRoom;
  m_ring =
      ground().add<HostView>().size(head + 6, head + 6).center().corner(head / 2 + 3).background(white(0.3)).hidden();
  m_time = m_ring->add<KXWolfRoomCircleProgressView>(ring, Yellow).center();
  m_quarter = m_ring->add<KXWolfRoomCircleProgressView>(ring, QuarterAmber, 180.).center();
  // Added after the ring, so it covers the middle and leaves a rim of 2 visible. Both progress
  // circles hang in m_ring and vanish with it.
  HostView& chair = ground().add<HostView>().size(head + 2, head + 2).center().corner(head / 2 + 1);
  chair.background(Color{34, 30, 82}).border(m_game.variant.isSmall() ? 1 : 2, white(0.3));
  chair.add<HostImageView>().image("add").size(16, 16).center().alpha(0.7);
}

HostView& KXWolfRoomModeKillBaseSeat::addCover(std::string_view picture, double part) {
  HostView& cover =
      covers().add<HostView>().fill().corner(m_plan.head / 2).background(black(0.4)).touchable(false).hidden();
  const double side = m_plan.head * part;
  cover.add<HostImageView>().image(picture).size(side, side).center().fit(PictureFit::Fit);
  return cover;
}

// Covers over the head, from the lowest.
void KXWolfRoomModeKillBaseSeat::buildMarks() {
  m_micOff = addCover("mic_muted", 0.4);
  m_cover = addCover("");
  // addCover puts in just the picture, so the first child is that HostImageView; another child
  // placed before it would break this cast.
  m_coverPicture = static_cast<HostImageView&>(*m_cover->children().front());
  m_voted = addCover("werewolf_ballot");

  // m_voice was made before these covers, so its view has to be brought above them.
  HostView& voice = m_voice.contentView();
  voice.corner(m_plan.head / 2).background(black(0.4)).bringToFront();
  for (int i = 0; i < 3; ++i) {
    HostView& bar = voice.add<HostView>().size(3.5, 20 * m_scale).corner(1.75).background(white());
    bar.centerX((i - 1) * 8.).centerY();
    m_voice.add(bar, Bars[i]);
  }

  m_choice = marks().add<HostView>().fill().corner(m_plan.head / 2).background(black(0.25)).border(2, Yellow).hidden();
  const double size = std::min(m_scale, 1.);
  m_choiceText = m_choice->add<HostLabel>().font(12 * size, Weight::Bold).color(white()).align(Align::Center);
  m_choiceText->size(40 * size, 20 * size).center().corner(10 * size).border(1, white(0.6));
  m_choice->onTap([this] {
    safeClick(room().page(), *m_choice);
    m_actions.chosen(m_number);
  });
  m_immune = marks().add<HostImageView>().image("werewolf_immune").size(24 * m_scale, 24 * m_scale);
  m_immune->centerX().top(-8).touchable(false).hidden();
}

void KXWolfRoomModeKillBaseSeat::buildName(HostView& place) {
  const double size = std::min(m_scale, 1.);  // on short phones the words shrink with their seat
  HostLinearLayout& row =
      place.add<HostLinearLayout>().across().centerX().bottom(m_game.variant.isSmall() ? 4 * m_scale : 8);
  row.height(14 * size).touchable(false);
  m_seatNumber = addSeatTag(row, m_number, Free, 14 * size).marginRight(3 * size);
  m_name = row.add<HostLabel>().font(10 * size).color(white()).centerY().maxWidth(m_plan.seat.width - 22 * size);
}

void KXWolfRoomModeKillBaseSeat::buildPlateMarks(HostView& place) {
  headView().bringToFront();  // its tips lie over the name
  const double side = 24 * m_scale;
  m_roleIcon = place.add<HostImageView>().size(side, side).left(-4).top(-4).touchable(false).hidden();
  m_campaign = place.add<HostImageView>().size(side, side).right(-4).bottom(14).touchable(false).hidden();
  const double badge = std::min(m_scale, 1.);
  m_badge = place.add<HostLabel>().font(9 * badge, Weight::Medium).color(white()).align(Align::Center).hidden();
  m_badge->size(40 * badge, 14 * badge)
      .corner(7 * badge)
      .touchable(false)
      .centerX()
      .bottom(m_game.variant.isSmall() ? 18 * m_scale : 25);
  m_menu = place.add<HostView>().size(40 * m_scale, 40 * m_scale).right(-8).top(-8).hidden();
  m_menu->add<HostView>().size(16, 16).center().corner(8).background(black(0.5));
  m_menu->add<HostImageView>().image("arrow_down").size(10, 10).center();
  const bool atRight = m_number > m_game.variant.seats / 2;
  const double beside = KXWolfMenuViewWidth / 2 + 6;
  // A point without size, half a menu's width and 6 away from the seat on the side of the board's
  // middle; it is handed over with the tap as the menu's place.
  HostView& menuPlace = place.add<HostView>().size(0, 0).top(-5).left(atRight ? -beside : m_plan.seat.width + beside);
  m_menu->onTap([this, &menuPlace] {
    // Looked up at the tap, since the seat may have changed hands after it was built.
    if (const auto* player = m_game.player(m_number)) m_actions.menuTapped(*player, menuPlace);
  });
  m_votes = place.add<HostView>().centerY().corner(10).touchable(false).hidden();
  m_votes->background(Color{120, 24, 52, 0.92}).border(1, Color{255, 120, 140, 0.6});
  if (atRight) {
    m_votes->right(m_plan.seat.width - 10);
  } else {
    m_votes->left(m_plan.seat.width - 10);
  }
}

// ---- Drawing

void KXWolfRoomModeKillBaseSeat::updateUI(const KXWolfRoomModeKillPlayer& player) {
  // Compared before the base update, while kanuid() still tells who sat here: a newcomer must not
  // inherit the role icon of the one before.
  const bool seated = player.isHaveSeatUser(), isNew = seated && player.kanuid != kanuid();
  KXModeCommonBaseHead::updateUI(player);
  if (isNew) updateRoleIcon(RoleType::None);
  m_name->text(seated ? cutText(player.name, 4, "..") : "虚位以待").color(white(seated ? 1 : 0.6));
  m_seatNumber->background(seated ? seatColor(&player) : Free);
  m_menu->hidden(!seated || m_game.isRunning() || !m_actions.showsMenu(player));
  // Gives way to the choice button. updateBtnStatus hides the sign at once but does not bring it
  // back; that is left to this line.
  m_immune->hidden(!player.showFirstIcon || !m_choice->isHidden());
  drawBadge(player);
  const std::string_view cover = seated ? coverOf(player, m_game) : "";
  m_coverPicture->image(cover);
  m_cover->hidden(cover.empty());
  // While a game runs, the muted sign is limited to Kill6 and its Speak step.
  const bool showsMics =
      !m_game.isRunning() || (m_game.variant.type == GameType::Kill6 && m_game.step == GameStep::Speak);
  m_micOff->hidden(!player.isAlive() || !showsMics || player.mic_status != MuteSound);
  if (seated) return drawGame(player);
  updateBtnStatus("");
  m_voice.show(false);
}

// At the end everybody's role is told, and stays until the next game.
void KXWolfRoomModeKillBaseSeat::drawGame(const KXWolfRoomModeKillPlayer& player) {
  const bool hasRole = player.game.role != RoleType::None;
  if (m_game.isRunning() && hasRole) updateRoleIcon(player.game.role);
  // Drawn after the role, so the camp wins the icon when a running game tells both, while m_role
  // still tints the plate. Once the game is over a camp is drawn only where the role is unknown,
  // which leaves the roles told at the end in place.
  if (player.game.group && (m_game.isRunning() || !hasRole)) {
    m_roleIcon
        ->image(*player.game.group == Wolves    ? "werewolf_role_1"
                : *player.game.group == GoodMen ? "werewolf_good"
                                                : "")
        .hidden(false);
  }
  updateVoteView();
  drawCampaign(player);
}

void KXWolfRoomModeKillBaseSeat::drawBadge(const KXWolfRoomModeKillPlayer& player) {
  const bool isWaiting = player.isHaveSeatUser() && !m_game.isRunning();
  // Leading outranks being ready, here as in the text and colour below.
  m_badge->hidden(!isWaiting || (!player.leads && player.readyStatus == 0));
  m_badge->text(player.leads ? "房主" : "已准备").background(player.leads ? LeaderGold : Green);
}

void KXWolfRoomModeKillBaseSeat::drawCampaign(const KXWolfRoomModeKillPlayer& player) {
  // A missing state counts as 0. A candidacy, standing or withdrawn, takes the place of the
  // sheriff's sign, which needs a state of 0 or less.
  const int state = player.game.campaignState.value_or(0);
  m_campaign->hidden(state <= 0 && m_game.sheriffSeat != m_number);
  if (state == Stands) m_campaign->image("werewolf_candidate");
  if (state == Withdrawn) m_campaign->image("werewolf_withdrawn");
  if (state <= 0) m_campaign->image("werewolf_sheriff");
}

void KXWolfRoomModeKillBaseSeat::updateVoteView() {
  const auto* player = m_game.player(m_number);
  const std::vector<int> wolves = player ? player->game.skillReleasers : std::vector<int>();
  constexpr double Step = 18, Edge = 6;
  // Two tags to a line, with the lines rounded up: three wolves give 2 across and 2 down, a box of
  // 12 + 36 - 4 = 44 each way, and the third tag stands at 6, 24.
  const std::size_t across = std::min<std::size_t>(wolves.size(), 2), down = (wolves.size() + 1) / 2;
  m_votes->removeAll();
  m_votes->size(2 * Edge + double(across) * Step - 4, 2 * Edge + double(down) * Step - 4).hidden(wolves.empty());
  for (std::size_t i = 0; i < wolves.size(); ++i) {
    const auto* wolf = m_game.player(wolves[i]);
    addSeatTag(*m_votes, wolves[i], seatColor(wolf)).left(Edge + double(i % 2) * Step).top(Edge + double(i / 2) * Step);
  }
}

void KXWolfRoomModeKillBaseSeat::updateRoleIcon(RoleType role) {
  m_role = role;
  // The picture's name holds the enum's number, so renumbering RoleType would change the pictures.
  m_roleIcon->image("werewolf_role_" + std::to_string(int(role))).hidden(role == RoleType::None);
  if (role != RoleType::None) drawPlate();
}

void KXWolfRoomModeKillBaseSeat::updateSeatBG(KillLook look) {
  m_look = look;
  drawPlate();
}

void KXWolfRoomModeKillBaseSeat::drawPlate() {
  constexpr Gradient::Direction Down = Gradient::TopToBottom;
  // A known role colours the top whatever the look; the bottom follows the look alone.
  const Color top = m_role != RoleType::None  ? killRole(m_role).color.withAlpha(0.75)
                    : m_look == KillLook::Day ? Color{104, 128, 214, 0.7}
                                              : Color{62, 54, 134, 0.7};
  const Color bottom = m_look == KillLook::Night ? Color{12, 12, 38, 0.85}
                       : m_look == KillLook::Day ? Color{46, 60, 130, 0.75}
                                                 : Color{26, 24, 70, 0.75};
  m_plate->background(Gradient{{top, bottom}, Down});
}

void KXWolfRoomModeKillBaseSeat::updateBtnStatus(std::string_view choice, Color color) {
  room().host().lastTap.guard(*m_choice, std::string(choice));  // it comes where a tap shows who sits there
  m_choice->hidden(choice.empty());
  m_choiceText->text(choice).background(color);
  if (!choice.empty()) m_immune->hidden();
}

// ---- The time of a speech

void KXWolfRoomModeKillBaseSeat::startProgress(int left, int whole, std::function<void(int)> quarterGone) {
  m_ring->hidden(false);
  // whole is raised to at least 1 because tick divides by it. A report of the starting value
  // itself is passed over, so drawing begins once time has run.
  m_countdown.start(left, [this, left, whole = std::max(whole, 1), quarterGone = std::move(quarterGone)](int now) {
    if (now != left) tick(now, whole, quarterGone);
  });
}

// Reports when the part left falls to three quarters, and hands on that threshold, not the time
// left: 90 of 120 reports 90, and so does a first tick at 39. m_quarter gets what lies above it,
// 0.125 for 105 of 120. The flag is rewritten at each tick, so time that climbs back above three
// quarters makes another report possible.
void KXWolfRoomModeKillBaseSeat::tick(int left, int whole, const std::function<void(int)>& quarterGone) {
  constexpr double Last = 0.75;
  const double part = double(left) / whole;
  m_time->setProgress(part);
  m_quarter->setProgress(part - Last);
  const bool wasGone = std::exchange(m_isQuarterGone, part <= Last);
  if (m_isQuarterGone && !wasGone) quarterGone(int(Last * whole));
}

void KXWolfRoomModeKillBaseSeat::clearProgress() {
  // The countdown stops first so that no tick draws on the cleared circles; the flag falls at the
  // end so that the next speech can report its own quarter.
  m_countdown.stop();
  m_time->clearProgress();
  m_quarter->clearProgress();
  m_ring->hidden();
  m_voice.show(false);
  m_isQuarterGone = false;
}

}  // namespace kx::room
