/*
 * Turns a press on the star into a reward, and keeps star, number and falling meteors in step with
 * it. `m_hold` drives the press: `begun` clears its state, `step` counts one more, and it ends in
 * `released`, which hands the count to `m_act`, or in `cancelled`. Until the service answers,
 * "isReward" in the post and the raised `m_total` show what was meant; `heard` then confirms or
 * corrects them. `m_isOver` silences the rest of a press that was refused or whose card got
 * another post.
 */
#include "nimbus/cards/MeteorButton.h"

#include <algorithm>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {
namespace {

constexpr double Wait = 0.3, Step = 0.3, BetweenGifts = 1, Unlock = 0.2;

}  // namespace

MeteorButton::MeteorButton(HostView& bar, const CardOwner& owner, CardAct act)
    : m_owner(owner),
      m_act(std::move(act)),
      m_bar(bar),
      m_view(bar.add<HostLinearLayout>().across().height(Dim::match()).padding({15, 0, 15, 0}).right(0).centerY()),
      m_star(m_view->add<HostImageView>().size(24, 24).centerY().marginRight(5.5)),
      m_total(owner.nimbus.page(), *m_view, "", 13),
      m_shower(owner.nimbus),
      m_hold(owner.nimbus.page(), *m_view,
             {.begin = [this] { return begun(), true; },
              .again = [this](bool) { return step(), true; },
              .end = [this](bool) { released(); },
              .cancel = [this] { cancelled(); }},
             Wait, Step) {
  m_total.textColor(Quiet, Brand);
  m_total.contentView().height(Dim::match());
}

// The finger may still be down: what it has counted was meant for the author of the post before.
void MeteorButton::setInfo(const Value& post) {
  if (!sameId(m_post["feedid"], post["feedid"])) {
    // A count of 0 means the reward has already been sent, so its light is left for the answer to
    // settle.
    if (m_hasLit && m_count > 0) m_owner.nimbus.posts().set(m_post, "isReward", 0);
    m_count = 0;
    m_isOver = true;
    m_awaitsMany = false;
    m_shower.stop();
  }
  m_post = post;
  m_justSent = false;
  m_view->gone(bool(post["fromOut"]));
  show();
}

void MeteorButton::show() {
  m_isLit = isOne(m_post["isReward"]);
  m_star->image(m_isLit ? "nimbus_meteor_on" : "nimbus_meteor").marginRight(m_post["lightNum"].num() > 0 ? 5.5 : 0);
  m_total.setCount(int(m_post["lightNum"].num()));
  m_total.setSelected(m_isLit);
}

bool MeteorButton::isMember() const { return m_owner.nimbus.user().isRegistered; }

// Where the meteors come down: under the right end of the bar.
Point MeteorButton::landing() const {
  const Rect bar = m_bar->frameInWindow();
  return {bar.right(), bar.y + 55};
}

// ---- A press

void MeteorButton::begun() {
  m_count = 0;
  m_remain.reset();
  m_isOver = m_toldNoMeteors = m_hasLit = false;
}

void MeteorButton::refuse(std::string_view why) {
  m_owner.nimbus.toast(why);
  m_isOver = true;
}

void MeteorButton::tellNoMeteors() {
  if (!std::exchange(m_toldNoMeteors, true)) showNoStarAlert(m_owner.nimbus);
}

bool MeteorButton::mayGive() {
  // Scrolling refuses just this moment: `m_isOver` stays false, so a held press can go on once the
  // list rests.
  if (m_isOver || (m_owner.isScrolling && m_owner.isScrolling())) return false;
  if (!m_remain) m_remain = m_owner.nimbus.app().getRemainStar();
  if (*m_remain == 0) {
    tellNoMeteors();
    m_isOver = true;
  } else if (m_justSent) {
    refuse("操作过于频繁");
  } else if (sameId(m_post["userVo"]["userId"], m_owner.nimbus.user().id())) {
    refuse("不能打赏自己 --");
  }
  return !m_isOver;
}

void MeteorButton::step() {
  if (!isMember() || !mayGive()) return;
  // With 3 meteors left, three steps count to 3 and the fourth tells the user and stops the
  // shower. The press isn't over, so lifting the finger still sends 3. A negative `m_remain` sets
  // no limit.
  if (*m_remain > 0 && m_count >= *m_remain) {
    tellNoMeteors();
    return m_shower.stop();
  }
  if (m_count == 0) startShower();
  if (m_count == MostAtOnce) return;
  m_total.increase();
  m_shower.count(++m_count);
  m_owner.nimbus.app().doShake();
}

void MeteorButton::released() {
  // Someone not registered skips the checks; as `step` counted nothing for them, the press goes
  // out like a tap.
  const bool gives = !m_isOver && (!isMember() || mayGive());
  endShower();
  if (!gives) return;
  const bool isCounted = m_count > 0;
  // No steps means a tap: it sends 1, and further presses are refused for a second. "isCounted"
  // tells whether the number has already risen on the card.
  if (!isCounted) {
    m_count = 1;
    m_justSent = true;
    m_sent.restart();
    m_owner.nimbus.page().after(BetweenGifts, m_sent, [this] { m_justSent = false; });
  }
  m_act(ActionType::star, Value::map({{"count", std::exchange(m_count, 0)}, {"isCounted", isCounted}}));
}

void MeteorButton::cancelled() {
  endShower();
  m_count = 0;
  m_awaitsMany = false;
  // When the press was over already, the light was dealt with elsewhere or never lit. Otherwise
  // `show` brings the number back to what the post has.
  if (m_isOver) return;
  if (m_hasLit) m_owner.nimbus.posts().set(m_post, "isReward", 0);
  show();
}

// ---- What is seen

void MeteorButton::startShower() {
  if (m_owner.table) m_owner.table->scrollEnabled(false);
  m_awaitsMany = true;
  m_shower.start(landing());
  if (m_isLit) return;
  m_hasLit = true;
  m_owner.nimbus.posts().set(m_post, "isReward", 1);
  twinkle();
}

void MeteorButton::endShower() {
  m_shower.stop();
  if (!m_owner.table) return;
  // The list needs it also when this card has gone.
  m_owner.nimbus.page().after(Unlock, *m_owner.table, [table = m_owner.table] { table->scrollEnabled(true); });
}

void MeteorButton::twinkle() {
  m_isLit = true;
  m_star->image("nimbus_meteor_on");
  m_owner.nimbus.page().animate(*m_star).scale(1.6, 1).rotate(-40, 0).seconds(0.4).start();
}

void MeteorButton::heard(const Value& news) {
  const int count = int(news["count"].whole());
  if (count > 0) m_hasLit = false;
  // News without a count, while no press is counting, means that the reward didn't come about: the
  // light goes out.
  if (m_count == 0 && std::exchange(m_hasLit, false)) m_owner.nimbus.posts().set(m_post, "isReward", 0);
  const bool awaited = std::exchange(m_awaitsMany, false);  // any news ends the wait
  // A press held for one step also brings a count of 1, but `step` has raised the number by then;
  // `awaited` keeps it from rising twice.
  const bool one = count == 1 && !awaited;
  if (one || (count > 0 && news["showSingleAnim"].flag())) {
    m_shower.once(landing());
    if (!m_isLit) twinkle();
    m_owner.nimbus.app().doShake();
  }
  if (one) {
    m_star->marginRight(5.5);
    m_total.increase();
  }
  // After a tap the number rises with its movement and is set outright only if it then differs
  // from the post's.
  if (!one || m_total.count() != m_post["lightNum"].whole()) show();
}

}  // namespace kx::nimbus
