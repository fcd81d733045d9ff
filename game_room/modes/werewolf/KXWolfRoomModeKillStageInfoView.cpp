/*
 * Shows the banner with the stage's text, its remaining seconds, the roles in play and a picture
 * for the time of day. A new stage comes in through refreshStageInfo(), which hands the time on to
 * refreshStageTime(); that starts or stops the countdown, and the countdown drives tick().
 * m_hasWarned links the two: tick() sets it when the five-second warning is played, and the next
 * refresh uses it to silence that warning.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillStageInfoView.h"

#include <cmath>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/werewolf/VoiceCues.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double RoleText = 9, SmallRoleText = 8, WarningSecond = 5;
constexpr Color BannerAmber{255, 183, 76};

}  // namespace

KXWolfRoomModeKillStageInfoView::KXWolfRoomModeKillStageInfoView(RoomContext& room, HostView& area,
                                                                 const KillVariant& variant)
    : m_room(room), m_countdown(room.page()) {
  const double scale = room.screen().column / 375;
  HostView& banner = area.add<HostView>().size(std::floor(180 * scale), std::floor(44 * scale)).center();
  m_ground = banner.add<HostImageView>().fill().corner(10);
  banner.add<HostView>().height(1).left(0).right(0).top(23).background(Gradient{{black(0), black(0.19), black(0)}});
  m_icon = banner.add<HostImageView>().size(20, 16).left(5).top(3).fit(PictureFit::Fit);
  m_stage = banner.add<HostLabel>().height(22).left(28).right(40).top(0).font(11, Weight::Medium).color(white());
  m_roles = banner.add<HostLabel>().height(13).left(0).right(0).bottom(5).align(Align::Center).color(white());
  // The clock must exist before the first refresh below, which hides or shows it.
  buildClock(banner);
  updateLook(KillLook::Before);
  refreshStageInfo("", 0, GameStep::None);
  refreshRoleInfo(variant.roles, variant.roleCount);
}

void KXWolfRoomModeKillStageInfoView::buildClock(HostView& banner) {
  HostLinearLayout& clock =
      banner.add<HostLinearLayout>().across().height(16).right(5).top(3).corner(8).background(BannerAmber);
  clock.padding({2, 0, 4, 0});
  clock.add<HostImageView>().image("clock").size(16, 16).centerY();
  m_seconds = clock.add<HostLabel>().text("0").font(12, Weight::Semibold).color(white());
  m_seconds->align(Align::Center).minWidth(18).centerY();
  m_clock = clock;
}

void KXWolfRoomModeKillStageInfoView::updateLook(KillLook look) {
  constexpr std::pair<std::string_view, std::string_view> pictures[] = {
      {"werewolf_banner_before", "wolf"}, {"werewolf_banner_day", "sun"}, {"werewolf_banner_night", "moon"}};
  // Looks count from 1 and the table from 0, so a look must lie between 1 and 3.
  const auto& [ground, icon] = pictures[std::size_t(look) - 1];
  m_ground->image(ground);
  m_icon->image(icon);
}

void KXWolfRoomModeKillStageInfoView::refreshStageInfo(std::string_view text, int seconds, GameStep step) {
  m_stage->text(text);
  // This comes after the text is set, because it replaces that text when no game is running.
  refreshStageTime(seconds, step);
}

void KXWolfRoomModeKillStageInfoView::refreshStageTime(int seconds, GameStep step) {
  const bool isRunning = step > GameStep{} && step != GameStep::GameOver;
  m_clock->hidden(!isRunning);
  // The sound is stopped only if this banner has warned since the last refresh, so other cues
  // aren't cut off by a new time. The flag is cleared even when the room has no sound manager.
  if (std::exchange(m_hasWarned, false) && m_room.running.sound) m_room.running.sound->stopSound();
  if (!isRunning) {
    m_stage->text("游戏未开始");
    return m_countdown.stop();
  }
  const bool isSpeech = step == GameStep::Speak || step == GameStep::LastWords;
  // A speech of 60 seconds warns at 5. One that starts at 5 doesn't, since a warning at its very
  // beginning would say nothing new.
  m_countdown.start(seconds, [this, isSpeech, seconds](int left) { tick(left, isSpeech && left != seconds); });
}

void KXWolfRoomModeKillStageInfoView::tick(int left, bool warns) {
  m_seconds->text(std::to_string(left));
  if (!warns || left != WarningSecond) return;
  m_hasWarned = true;
  VoiceCues::playNow(m_room, cue::Speak5s);
}

void KXWolfRoomModeKillStageInfoView::refreshRoleInfo(std::string_view roles, int count) {
  const HostSystem& system = m_room.host().system;
  const bool isBroad = !system.isIos() && system.device == "MI 5";  // draws digits wider than it says
  const double allowance = 5 + (isBroad ? 4.5 * count : 0);
  const double room = std::floor(180 * m_room.screen().column / 375);
  // The huge line width keeps the text on one line, so its full width is measured. On a 375 wide
  // screen the banner has 180: with an allowance of 5, text wider than 175 gets the smaller size.
  const double width = breakLines(m_room.host().fonts, StyledText(roles), {.font = {RoleText}}, 1e9).size.width;
  m_roles->text(roles).font(width + allowance > room ? SmallRoleText : RoleText);
}

}  // namespace kx::room
