/*
 * Keeps a box of proposed comments at the foot of a post, folded to a single line or expanded to a
 * panel. Both forms read the same m_proposals and call back through its functions, so a choice in
 * either ends in send and from there in m_actions. A request passes through Loading, and its
 * answer through updateResultData, which sets the state of both forms and reloads them when there
 * are texts. The container stays gone until initData supplies the post, which has to come before
 * any request.
 */
#include "nimbus/pages/detail/AICommentContainer.h"

#include <utility>

#include "foundation/widgets/KXBubbleTipView.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double AnswerAfter = 0.5, TurnTime = 0.3, BetweenSends = 2, TipsAfter = 0.5, TipsTime = 5, TipsAbove = 5;
constexpr std::string_view TipsKey = "show_new_ai_comment_tips", Unseen = "1", Seen = "0";

// Gives 0 both for a match in first place and for no match, so a caller that needs to tell them
// apart must compare the text again.
int placeOfText(const Value& proposals, std::string_view text) {
  for (int i = 0; i < proposals.size(); ++i) {
    if (proposals[i]["content"].text() == text) return i;
  }
  return 0;
}

}  // namespace

AICommentContainer::AICommentContainer(NimbusContext& nimbus, Actions actions)
    : m_nimbus(nimbus), m_actions(std::move(actions)), m_tipsKey(std::string(TipsKey) + nimbus.host().user.id) {
  m_proposals.send = [this](const Value& proposal, std::string_view from) { send(proposal, from); };
  m_proposals.expand = [this] { expand(); };
  m_proposals.fold = [this] { foldPanel(); };
  m_proposals.retry = [this] { requestAIComment("load_more"); };
  // Passes back the log map of the last answer, or an empty one as long as none has come.
  m_proposals.refresh = [this] { requestAIComment("change", m_logMap.isMap() ? m_logMap : Value::map()); };
  fill().gone();
  build();
}

void AICommentContainer::build() {
  m_mask = add<HostView>().fill().hidden().onLeave([this] {
    m_nimbus.page().window().dropFocus();
    foldPanel();
  });
  m_box = add<HostLinearLayout>().left(0).right(0).bottom(0).corner(15, Corners::Top).background(Box).swallow();
  m_box->shadow({.color = black(0.06), .offset = {0, -2}, .blur = 8});
  HostView& handle = m_box->add<HostView>().width(Dim::match()).height(33).onTap([this] {
    hideTips();
    if (m_isFolded) return expand();
    foldPanel();
  });
  m_arrow = handle.add<HostImageView>().size(22, 22).centerX().bottom(5);

  // Both forms share this stage, which clips them. It starts at the height of the line, and turn()
  // changes only the height of the stage.
  m_stage = m_box->add<HostView>().width(Dim::match()).height(AIOneLinePanel::Height).clip();
  m_panel = m_stage->add<AIChatPanel>(m_nimbus, m_proposals);
  // Has to be read before showTips marks the tips as seen.
  const bool isNew = m_nimbus.host().preferences.get(m_tipsKey, Unseen) == Unseen;
  m_line = m_stage->add<AIOneLinePanel>(m_nimbus, m_proposals, isNew);

  const double home = m_nimbus.host().system.isIos() ? 15 : 0;
  HostView& field = m_box->add<HostView>().left(15).right(15).height(45).corner(22.5).background(Panel);
  field.marginBottom(29 + home).onTap([this] { m_actions.write(); });
  addText(field, "说点什么吧…", 15, Quiet).left(20).centerY();
}

void AICommentContainer::initData(const PostId& feedId) {
  m_feedId = feedId;
  m_isShown = true;
  gone(false);
  requestAIComment("init");
  m_nimbus.page().after(TipsAfter, m_life, [this] { showTips(); });
  // Writing may have begun before the post was known, and then the box must not unfold.
  turn(m_isFolded || m_isWriting);
}

// ---- Proposals

void AICommentContainer::setState(AIState state) {
  m_isLoading = state == AIState::Loading;
  // Remembers the day on which the tries ran out. Any other state empties it, and expand()
  // compares it with today.
  m_usedUpOn = state == AIState::NoTimes ? m_nimbus.host().localDate("%x") : "";
  m_panel->setState(state);
  m_line->setState(state);
}

void AICommentContainer::requestAIComment(std::string_view source, const Value& logMap) {
  setState(AIState::Loading);
  const Value fields =
      Value::map({{"feedId", m_feedId}, {"source", source}, {"logMap", logMap ? Value(toJson(logMap)) : Value()}});
  m_nimbus.api().call(URLType::FeedAIRecommend, fields, m_life, [this](const ApiReply& reply) {
    const bool ok = reply.ok && reply.reply["data"].isMap();
    // Good or bad, the answer is held back for half a second, so Loading shows at least that long.
    // The data goes into the lambda because reply is only a reference for the length of the
    // callback.
    m_nimbus.page().after(AnswerAfter, m_life, [this, ok, data = reply.data] {
      if (ok) return updateResultData(data);
      setState(AIState::Error);
    });
  });
}

void AICommentContainer::updateResultData(const Value& data) {
  m_panel->remain(data["remainCount"].whole());
  // This comes before the texts are looked at: with no tries left, the earlier proposals stay in
  // the list.
  if (const Value none = data["countEmpty"]; none.has("title")) {
    const std::string title = none["title"].text();
    m_panel->noTimes(title, none["desc"].text());
    if (!title.empty()) m_line->noTimes(title);
    return setState(AIState::NoTimes);
  }
  if (!data.has("texts")) return setState(AIState::Error);
  // afterCommented removes entries from this list, so it works on a copy of the answer.
  m_proposals.texts = data["texts"].copy();
  m_logMap = data["logMap"];
  if (const std::string reason = data["reason"].text(); !reason.empty()) m_panel->reason(reason);
  setState(AIState::Success);
  syncData();
}

void AICommentContainer::syncData() {
  m_isBlank = m_proposals.texts.empty();
  m_panel->reload();
  m_line->reload();
}

void AICommentContainer::send(const Value& proposal, std::string_view from) {
  if (m_isBusy) return m_nimbus.toast("😰操作过于频繁");
  m_isBusy = true;
  // The lock opens after two seconds, whether or not the comment has been answered by then.
  m_nimbus.page().after(BetweenSends, m_life, [this] { m_isBusy = false; });
  const std::string text = proposal["content"].text();
  const int place = placeOfText(m_proposals.texts, text);
  Record logMap = Value::map();
  // The log map is merged into a fresh one, with the place counted from 1: the third proposal gets
  // comment_id 3. A proposal without a log map is sent with an empty one.
  if (proposal["logMap"].isMap())
    logMap.merge(proposal["logMap"]).set("comment_source", from).set("comment_id", place + 1);
  m_actions.send(text, logMap);
}

// The list may be another one by now.
void AICommentContainer::afterCommented(const std::string& text, bool ok) {
  const int place = placeOfText(m_proposals.texts, text);
  // Place 0 may also mean that nothing matched, so the text is compared again; otherwise a comment
  // in the user's own words would remove the first proposal.
  if (!ok || m_proposals.texts[place]["content"].text() != text) return;
  m_proposals.texts.removeAt(place);
  syncData();
}

// ---- Folding

void AICommentContainer::foldPanel() {
  if (!m_isShown || m_isFolded) return;
  hideTips();  // they stand above the panel
  turn(true);
}

void AICommentContainer::makeWay(bool isWriting) {
  m_isWriting = isWriting;
  if (isWriting) {
    // foldPanel returns early when the box is already folded and then leaves the tips standing, so
    // they are hidden separately. A second hideTips does nothing.
    foldPanel();
    hideTips();
  }
  // When writing ends the box returns folded.
  m_box->gone(isWriting);
}

void AICommentContainer::expand() {
  turn(false);
  const bool isNewDay = !m_usedUpOn.empty() && m_usedUpOn != m_nimbus.host().localDate("%x");
  // Asks again when the list is empty or the tries ran out on an earlier day, but not while a
  // request is still under way.
  if ((m_isBlank || isNewDay) && !m_isLoading) requestAIComment("change");
  syncData();
}

void AICommentContainer::turn(bool fold) {
  m_isFolded = fold;
  m_panel->gone(fold);
  m_line->gone(!fold);
  m_mask->hidden(fold);
  m_arrow->image(fold ? "nimbus_fold" : "nimbus_unfold");
  // Starts from the height of this moment, so a turn in the middle of another goes on from there
  // without a jump.
  const double from = m_stage->size().height, to = fold ? AIOneLinePanel::Height : AIChatPanel::Height;
  // Comes before the early return, so that an earlier animation can't keep moving the stage once
  // its height is already right.
  m_turning.restart();
  if (from == to) return;
  m_nimbus.page()
      .animate(*m_stage)
      .onProgress(m_turning, [this, from, to](double done) { m_stage->height(from + (to - from) * done); })
      .seconds(TurnTime)
      .start();
}

// ---- Tips: once for each user of the phone

void AICommentContainer::showTips() {
  if (m_tips || m_isWriting || m_nimbus.host().preferences.get(m_tipsKey, Unseen) != Unseen) return;
  // Marked as seen when shown, not when dismissed. Tips that were skipped because of writing stay
  // unseen for another visit.
  m_nimbus.host().preferences.set(m_tipsKey, Seen);
  m_tips =
      makeBubbleTip("点击展开，查看更多定制评论", m_nimbus.page().window().size().width / 2, TipPlace::ArrowInMiddle);
  m_tips->bottom(m_box->size().height + TipsAbove).onTap([this] { hideTips(); });
  insert(m_tips);
  m_nimbus.page().animate(*m_tips).alpha(0, 1).curve(Curve::Accel).seconds(TurnTime).start();
  m_nimbus.page().after(TipsTime, m_tipsLife, [this] { hideTips(); });
}

void AICommentContainer::hideTips() {
  if (!m_tips) return;
  // Ends the five-second timer, which would otherwise call back after an early dismissal.
  m_tipsLife.restart();
  // m_tips is emptied as the fade starts, so a second call returns at once, while the lambda keeps
  // the view alive until the fade is over.
  m_nimbus.page()
      .animate(*m_tips)
      .alpha({}, 0)
      .curve(Curve::Accel)
      .seconds(TurnTime)
      .onEnd(m_life, [tips = std::exchange(m_tips, {})](bool) { silence(*tips); })
      .start();
}

}  // namespace kx::nimbus
