/*
 * Shows one task and turns its state into either a button or a quiet label, which share the right
 * edge of the row. updateInfo keeps the task in m_task and fills the views; press and hint read it
 * again on a tap, so they follow the latest task given to the cell. Claims go to the page through
 * m_actions, while the way to a task is opened here.
 */
#include "game_hall/pages/mall/KXWolfScoreTaskListCell.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/mall/MallActions.h"

namespace kx::hall {
namespace {

constexpr double Bar = 157;

bool isFinished(const Value& task) { return task["finish_status"].num() == 1; }
bool isClaimed(const Value& task) { return task["draw_status"].num() != 0; }

// A finished task fills the bar whatever its count says. Otherwise 2 of 5 gives 0.4 * 157 = 62.8,
// and a count above the limit stops at 157. Without a positive limit there is nothing to divide
// by, so a stub of 10 is shown.
double progressOf(const Value& task) {
  const double limit = task["limit"].num();
  if (isFinished(task)) return Bar;
  return limit > 0 ? std::clamp(task["nums"].num() / limit, 0.0, 1.0) * Bar : 10;
}

}  // namespace

// new_reward wins when it has content; reward is the fallback.
Value rewardOf(const Value& task) { return task[task["new_reward"].empty() ? "reward" : "new_reward"]; }

KXWolfScoreTaskListCell::KXWolfScoreTaskListCell(HostView& cell, HallContext& hall, const MallActions& actions)
    : m_hall(hall), m_actions(actions) {
  HostView& row = cell.add<HostView>().width(Dim::match()).height(Height);
  m_icon = row.add<HostImageView>().size(70, 70).corner(35).background({245, 246, 250}).left(10).centerY();
  // The 182 are 90 on the left, 62 for the button, 15 at its right and 15 between name and button.
  m_name = row.add<HostLabel>().font(16).color(Ink).left(90).top(14).maxWidth(hall.width() - 182);
  HostView& bar = row.add<HostView>().size(Bar, 12).corner(6).clip().background({196, 203, 220}).left(90).top(40);
  m_fill = bar.add<HostView>().height(Dim::match()).corner(6).background(Azure.withAlpha(0.8)).left(0);
  m_progress = bar.add<HostLabel>().font(9).color(white()).center();
  m_rewards = row.add<HostLinearLayout>().across().gap(10).left(90).top(59);
  m_button = row.add<HostLabel>().font(13, Weight::Medium).color(white()).align(Align::Center).background(Azure);
  m_button->size(62, 30).corner(15).right(15).centerY().onTap([this] { press(); });
  m_status = row.add<HostLabel>().font(13).color(Quiet).right(15).centerY().onTap([this] { hint(); });
}

void KXWolfScoreTaskListCell::updateInfo(const Value& task) {
  m_task = task;
  m_icon->image(task["icon"].text());
  m_name->text(task["name"].text());
  m_progress->text(task["nums"].text() + "/" + task["limit"].text());
  m_fill->width(progressOf(task));
  showRewards();
  const bool finished = isFinished(task);
  // A finished task can be pressed until its reward is fetched, an unfinished one only if it has
  // somewhere to lead. The label takes the button's place in the other cases.
  const bool canPress = finished ? !isClaimed(task) : !task["goto_url"].text().empty();
  m_button->text(finished ? "领取" : "去玩").gone(!canPress);
  m_status->text(finished ? "明日再来" : "进行中").gone(canPress);
}

void KXWolfScoreTaskListCell::showRewards() {
  constexpr int Claws = 2;
  // The cell is reused, so the amounts of the previous task must go first.
  m_rewards->removeAll();
  const Value reward = rewardOf(m_task);
  // A single reward is always shown, with "0" if it has no amount, whereas entries of a list with
  // nothing to give are left out below.
  if (!reward.isList()) {
    m_rewards->add<AmountView>("points", 16, 12).show(reward["amount"].text("0"), Quiet);
    return;
  }
  for (const Value& each : reward.items()) {
    if (each["amount"].num() <= 0) continue;
    m_rewards->add<AmountView>(each["type"].num() == Claws ? "claw" : "points", 16, 12)
        .show(each["amount"].text(), Quiet);
  }
}

void KXWolfScoreTaskListCell::press() const {
  safeClick(m_hall.page(), *m_button);
  if (isFinished(m_task)) return m_actions.claim(m_task);
  m_hall.open(m_task["goto_url"].text());
}

// A finished task stays silent, as its label already says to come back tomorrow.
void KXWolfScoreTaskListCell::hint() const {
  if (!isFinished(m_task)) m_hall.toast(m_task["toast"].text(), 2);
}

}  // namespace kx::hall
