/*
 * Shows the room's grade, name, heat and id with a follow button, and fits its own width to them.
 * The updates write their part and then ask for a layout; refreshInfoDockLayout gathers these
 * requests into one run of layOut, which measures what is visible, places it and animates the
 * width. Grades come in through refreshGrades or refreshRoomLevelInfo, and both set m_roomLevel,
 * which also decides what a tap opens.
 */
#include "game_room/parts/top_bar/RoomInfoDock.h"

#include <algorithm>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/parts/top_bar/playOnce.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr double InfoHeight = 45, FirstWidth = 126, Widest = 172.5;
constexpr double BadgeSide = 33, FollowWidth = 52, FollowHeight = 35, TextMargin = 15, TextBesideBadge = 46;

}  // namespace

RoomInfoDock::RoomInfoDock(RoomContext& room, Actions actions) : m_room(room), m_actions(std::move(actions)) {
  size(FirstWidth, InfoHeight).corner(InfoHeight / 2).clip().background(black(0.3)).onTap([this] { tapped(); });
  m_gradeSvga = add<HostSvgaPlayer>(room.page()).size(120, InfoHeight).left(0).top(0).gone();
  // The anchor at the left edge keeps the start of the name in place when layOut scales it down.
  m_name = add<HostLabel>().font(12, Weight::Medium).color(white(0.8)).left(TextMargin).top(5).anchor(0, 0.5);
  m_ticker = add<KXWolfHotNumberVerticalScrollView>(room.page());
  m_ticker->left(TextMargin).bottom(6).hidden();
  m_badge = add<HostImageView>().size(BadgeSide, BadgeSide).corner(BadgeSide / 2).left(8).centerY().gone();
  m_follow = add<HostLabel>()
                 .text("关注")
                 .font(13, Weight::Bold)
                 .color(Magenta)
                 .align(Align::Center)
                 .background(white())
                 .size(FollowWidth, FollowHeight)
                 .corner(FollowHeight / 2)
                 .right(5)
                 .top(5)
                 .hidden()
                 .onTap(m_actions.follow);
}

// A page of the server's comes first; a room without a grade has its card.
void RoomInfoDock::tapped() {
  safeClick(m_room.page(), *this, 0.25);
  if (!m_hierarchyUrl.empty()) return m_room.host().navigator.open(m_hierarchyUrl);
  if (m_roomLevel > 0) return m_actions.openRoomLevel();
  m_actions.openRoomCard();
}

// ---- Texts

void RoomInfoDock::updateName(std::string_view name) {
  // Cut before it is measured; what is still too wide gets scaled in layOut.
  m_name->text(firstCharacters(name, 7));
  m_name->width(m_name->naturalWidth() + 1);  // the room for the former name may be too small
  refreshInfoDockLayout();
}

void RoomInfoDock::updateHotNumber(std::int64_t hot) {
  const ShortNumber heat = hot < 0 ? ShortNumber() : ShortHotNum(hot);  // below 0: the server has not said it
  m_ticker->updateHotNumber(StyledText()
                                .add(heat.number, white(), 14, Weight::Semibold)
                                .add(heat.unit + "火爆值", white(), 12, Weight::Semibold));
  refreshInfoDockLayout();
}

void RoomInfoDock::updateRoomId(std::string_view showId, bool good) {
  m_ticker->updateRoomId(StyledText().add("ID " + std::string(showId), good ? Gold : white(), 12, Weight::Semibold));
  // A ticker that runs already is left alone, so that a repeated id doesn't start it anew.
  if (!showId.empty() && !m_ticker->running()) {  // the room is known: heat and number take turns from now on
    m_ticker->hidden(false);
    m_ticker->start();
  }
  refreshInfoDockLayout();
}

void RoomInfoDock::needShowFocus(bool shown) {
  m_follow->hidden(!shown);
  refreshInfoDockLayout();
}

// ---- The grade

void RoomInfoDock::refreshGrades(const RoomGrades& grades) {
  constexpr int FirstMoving = 4;
  const int level = grades.roomLevel;
  // Stands before the early return below, so that the reward is told whichever way the badge is
  // filled.
  if (!grades.roomReward.empty() && checkRoomGrade(m_room, level)) m_room.toast(grades.roomReward, 3);
  m_hierarchyUrl = grades.hierarchyUrl;
  // Level info brings its own level, picture and movie and goes before the files named by number.
  // False keeps the effect from playing here.
  if (!grades.levelInfo.empty()) return refreshRoomLevelInfo(grades.levelInfo, false);
  m_roomLevel = level;
  const auto file = [this](const std::string& name) { return gradeFile(m_room, name); };
  // Level 3 shows gradesLV3.png alone; level 4 shows gradesLV4.png and plays LV5.svga, whose
  // number is one ahead.
  showBadge(file("gradesLV" + std::to_string(level) + ".png"),
            level >= FirstMoving ? file("LV" + std::to_string(level + 1) + ".svga") : "");
}

void RoomInfoDock::refreshRoomLevelInfo(const Value& levelInfo, bool celebrates) {
  // Empty info leaves the last level and badge as they are.
  if (levelInfo.empty()) return;
  // Set before showBadge, which reads it to take the badge away at level 0.
  m_roomLevel = int(levelInfo["level"].num());
  showBadge(levelInfo["icon"].text(), levelInfo["svga"].text());
  const std::string effect = levelInfo["upLevelEffect"].text();
  if (celebrates && !effect.empty()) playGradeUp(m_room, effect, levelInfo["desc"].text());
}

void RoomInfoDock::showBadge(std::string_view picture, std::string_view movie) {
  m_badge->image(picture).gone(m_roomLevel == 0);
  // The former movie is stopped in either case; with an empty address the player stays stopped and
  // gone.
  m_gradeSvga->stop();
  m_gradeSvga->gone(movie.empty());
  if (!movie.empty()) m_gradeSvga->play(movie);
  refreshInfoDockLayout();
}

// ---- The layout

// Several changes come together as a rule.
void RoomInfoDock::refreshInfoDockLayout() {
  // The first call sets the flag and starts the wait; calls in the next 0.35 seconds find it set
  // and return. Their changes aren't lost, because layOut reads the views only when the wait is
  // over. The flag falls before layOut, so that a later change can ask again.
  if (std::exchange(m_layoutDue, true)) return;
  m_room.page().after(0.35, m_life, [this] {
    m_layoutDue = false;
    layOut();
  });
}

void RoomInfoDock::layOut() {
  const bool graded = !m_badge->isGone(), follows = !m_follow->isHidden();
  const double left = graded ? TextBesideBadge : TextMargin;
  const double right = graded ? 5 : follows ? 0 : TextMargin;
  const double button = follows ? FollowWidth : 0, gap = follows && !graded ? 5 : 0;
  // The 1 added to the name also keeps the divisor below above 0 when the name is empty.
  const double name = m_name->naturalWidth() + 1, text = std::max(m_ticker->textWidth(), name);
  // With grade and follow button, a text of 60 gives 15 + 60 + 0 + 52 + 33 + 5 = 165. A text of
  // 100 would give 205 and is held to 172.5.
  const double width = std::min(Widest, TextMargin + text + gap + button + (graded ? BadgeSide : 0) + right);

  // At the widest, with grade and button, 172.5 - 46 - 52 - 5 - 4 = 65.5 is left, so a name of 100
  // is drawn at 0.655 of its size.
  const double roomForText = width - left - button - right - (follows ? 4 : 0);
  m_name->left(left).width(name).scale(std::min(1., roomForText / name));  // all of it, if need be smaller
  m_ticker->left(left);
  m_ticker->fit(std::min(text, roomForText));
  m_follow->right(right);
  const Gradient fading{{black(0.3), Color(95, 95, 95, 0)}};
  if (follows) {
    background(fading);
  } else {
    background(black(0.3));
  }

  // Taken once, before the animation changes the width, so that each step counts from the same
  // start: from 126 to 165, half the way is 145.5.
  const double before = size().width;
  m_room.page()
      .animate(*this)
      .onProgress([this, before, width](double part) { this->width(before + (width - before) * part); })
      .seconds(0.25)
      .start();
}

Point RoomInfoDock::belowFollowButton() const {
  constexpr double Margin = 5;
  const double below = m_room.host().system.isIos() ? 2 * Margin : Margin;
  // Inside the button the point is (26, 40), or (26, 45) on iOS: the middle of its width, a little
  // below its lower edge.
  return m_follow->toWindow({FollowWidth / 2, FollowHeight + below});
}

}  // namespace kx::room
