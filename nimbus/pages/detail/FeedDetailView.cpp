/*
 * Runs the page of one post, with its comments, an input bar and an assistant. The post and the
 * comments are asked for separately and may answer in either order: the post comes in through
 * postAnswered and fillData, the comments through commentsChanged, and both then try
 * leadToComment. Written text from the bar or the assistant meets in send. Three lifetimes bound
 * the callbacks: m_life for the page, m_asking for the current post request and m_shown for the
 * record being watched. A page opened from nearby uses the same flow but sends several taps on to
 * other pages.
 */
#include "nimbus/pages/detail/FeedDetailView.h"

#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/authors.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/postMenu.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double AssistantRoom = 140, BarRoom = 60, KeyboardAfter = 0.2;
constexpr std::string_view Source = "nimbus_feed_detail";

}  // namespace

// The key feedid wins over feedId. Without an id the page closes before build, so m_comments,
// m_list, m_input and m_assistant stay unset and no other method may run. m_isNearby is derived
// from m_from, which must stay declared before it.
FeedDetailView::FeedDetailView(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings),
      m_feedId(m_nimbus.params().text("feedid", m_nimbus.params().text("feedId"))),
      m_from(m_nimbus.params().text("from", SourceFrom::feed_detail)),
      m_isNearby(m_from == "nearby"),
      m_isAnswerPage(m_nimbus.params().text("type") == "2"),
      m_refUserId(m_nimbus.params().text("refUserId")),
      m_recType(m_nimbus.params().text("recType")) {
  if (m_feedId.empty()) {
    page.close();
    return;
  }
  m_nimbus.actions().from = m_from;
  build();
  // Has to follow build, as the handlers use m_input and m_comments, and comes before requestData,
  // so that news arriving during the first request is heard.
  listen();
  if (m_nimbus.params().text("pagefrom") == "directly_goto") joinFeed();
  if (isOne(m_nimbus.params().find("isShowKeyboard"))) page.after(KeyboardAfter, m_life, [this] { m_input->open(); });
  requestData();
}

void FeedDetailView::build() {
  PageHost& page = m_nimbus.page();
  PageWindow& window = page.window();
  const HostSystem& system = m_nimbus.host().system;
  window.background(Paper).statusBarByLook();

  // The list takes a reference to the comments, so they are created first and must not be replaced
  // while the list lives.
  m_comments.emplace(m_nimbus, PostComments::Options{m_feedId, m_from, m_nimbus.params().text("firstCommentId")},
                     [this](PostComments::Change change) { commentsChanged(change); });
  m_list.emplace(window, m_nimbus, *m_comments, m_isAnswerPage,
                 DetailList::Actions{[this](std::string_view action, const Value& info) { postTapped(action, info); },
                                     [this](CommentAction action, const Value& comment, const Value& thread) {
                                       commentTapped(action, comment, thread);
                                     },
                                     [this] { requestData(); }});
  // A first guess at the room below. makeRoom corrects it once the post tells whether the
  // assistant is wanted.
  m_list->tableView().left(0).right(0).top(system.statusBarHeight + NavView::Height).bottom(AssistantRoom);
  window.add<NavView>(page).titleText(m_isAnswerPage ? "回复详情" : "").rightImage("more_gray", [this] { openMore(); });
  if (m_isNearby) buildNearbyBottom();

  m_input = window.add<FeedInputBar>(
      m_nimbus,
      FeedInputBar::Actions{[this](const std::string& text, const FeedInputBar::Reply& reply) {
                              send({.text = text, .comment = reply.comment, .thread = reply.thread});
                            },
                            [this](bool isUp) {
                              // m_assistant is added after the bar, so this callback must not run
                              // while the bar is being constructed. m_isWriting is set before
                              // makeRoom, which reads it.
                              m_assistant->makeWay(isUp);
                              m_isWriting = isUp;
                              makeRoom();
                            }},
      m_isNearby ? FeedInputBar::WhileWriting : FeedInputBar::Always);
  m_assistant = window.add<AICommentContainer>(
      m_nimbus, AICommentContainer::Actions{[this](const std::string& text, const Value& logMap) {
                                              // isProposal decides in send who hears the outcome:
                                              // the assistant instead of the input bar.
                                              send({.text = text, .logMap = logMap, .isProposal = true});
                                            },
                                            [this] { m_input->open(); }});
}

// The strip fades from transparent into the page colour, so comments scroll out beneath it. build
// calls this before the input bar exists, which works because the button looks up m_input when it
// is tapped.
void FeedDetailView::buildNearbyBottom() {
  HostView& bottom = m_nimbus.page().window().add<HostView>().left(0).right(0).bottom(0).height(150);
  bottom.background(Gradient{{Color::pair(white(0), black(0)), Paper}, Gradient::TopToBottom});
  addNearbyEntrance(bottom, [this] { openNimbus(); });
  HostLinearLayout& comment = bottom.add<HostLinearLayout>().across().gap(4).size(91, 45).right(15).top(5).corner(22.5);
  comment.background(Brand).contentGravity({Align::Center, Align::Center}).onTap([this] { m_input->open(); });
  comment.add<HostImageView>().image("nimbus_comment_white").size(20, 20);
  addText(comment, "评论", 14, white(), Weight::Medium);
}

void FeedDetailView::listen() {
  PageWindow& window = m_nimbus.page().window();
  if (m_isNearby) {
    window.onAppear(m_life, [this] {
      // The exchange yields false the first time, when the constructor has its own request out
      // already. Later appearances load afresh.
      if (std::exchange(m_hasAppeared, true)) requestData();
    });
    window.onDisappear(m_life, [this] { syncNearby(); });
  }
  // What has happened since the post was asked for once more is newer than the answer.
  m_nimbus.posts().onNews(m_life, [this] {
    // Asking again drops the answer on its way. Before the first post has come, that request is
    // left to finish.
    if (m_isAsking && m_post) requestPost();
  });
  auto& events = m_nimbus.host().events;
  events.on(Noti::VoteSuccess, m_life, [this](const Value& message) {
    const Value voted = payloadOf(message)["feedId"];
    // A message without a feedId counts as meant for this page.
    if (voted && !sameId(voted, m_feedId)) return;  // another page's
    m_input->askForReasons();
    // The reasons are asked for even when something covers the page, but the keyboard comes up
    // just if nothing does.
    if (isUndisturbed(m_nimbus.page())) m_input->open();
  });
  onAuthorNews(m_nimbus, m_life, [this](const Value& userId, std::string_view key, const Value& value) {
    m_comments->updateAuthor(userId, key, value);
  });
}

// Opened from outside, the page stands for the whole feed.
void FeedDetailView::joinFeed() {
  const HostNimbusBridge& app = m_nimbus.host().nimbus;
  if (m_nimbus.host().system.isAndroid() && app.feedCreated) app.feedCreated();
  // The shared player is stopped before the host hears that the feed is gone. The host functions
  // are optional, hence the test before the call.
  m_nimbus.page().window().onDestroy(m_life, [this, &app] {
    m_nimbus.player().quit();
    if (app.feedDestroyed) app.feedDestroyed();
  });
}

// ---- Loading

void FeedDetailView::requestData() {
  // Neither request waits for the other. Besides the start, the list's refresh and a nearby page
  // that appears again come through here.
  requestPost();
  m_comments->load();
}

void FeedDetailView::requestPost() {
  // Ends the lifetime of the previous request, so its answer cannot reach postAnswered and clear
  // m_isAsking for the new one.
  m_asking.restart();
  m_isAsking = true;
  m_nimbus.api().call(URLType::FeedDetail, {{"feedid", m_feedId}, {"source", m_from}, {"refUserId", m_refUserId}},
                      m_asking, [this](const ApiReply& reply) { postAnswered(reply); });
}

// m_isAsking is cleared first, since leadToComment does nothing while it is set. A post that is
// gone or closed ends here, before the content or the menu is touched.
void FeedDetailView::postAnswered(const ApiReply& reply) {
  m_isAsking = false;
  const bool wasLost = std::exchange(m_isLost, reply.isLost());
  if (reply.code == Refusal::PostGone || reply.code == Refusal::PostClosed) return m_comments->leaveLostPost();
  // The assistant may open with the post. Whoever was told that no answer came reads on.
  const bool asksForMore = !m_isLost && m_more.isDue() && !reply.isLate;
  if (reply.ok && reply.reply["data"].isMap()) {
    // Whoever reads on in its comments by now keeps his place.
    if (!m_post) m_hasHighlighted = !m_list->tableView().isAtStart();
    fillData(reply.data);
    // Both requests had failed and the post has now come through, so the comments get another try
    // without the reader asking.
    if (wasLost && m_comments->hasFailed()) m_comments->load();
  } else {
    // Also reached when the answer is ok but holds no map. The post shown so far stays, and the
    // comments are counted against it.
    m_comments->countFor(m_post);
  }
  leadToComment();
  // Comes after fillData, so the menu that was waiting is built from the new post.
  if (asksForMore) openMore();
}

// Takes over a newly loaded post. The fromOut mark goes onto a copy, leaving the reply as it was.
// The steps below read m_post, m_refUserId and m_assists, so these are set before the list and the
// layout are brought up to date.
void FeedDetailView::fillData(const Value& loaded) {
  const Value post = m_post = m_nimbus.posts().takeAlone(loaded.copy().set("fromOut", m_isNearby));
  // Ends the watch on the previous record. Otherwise a second load would leave two watchers, and
  // one piece of news would be handled twice.
  m_shown.restart();
  m_nimbus.posts().watch(post, m_shown, [this](const Value& news) { postChanged(news); });
  // The page parameter has precedence over the post. What is settled here goes along with later
  // post requests and with written comments.
  if (m_refUserId.empty()) m_refUserId = post["refUserId"].text();
  if (!post["voteInfo"]["icon"].text().empty()) m_recType = "vote";
  if (isOne(post["voteInfo"]["voted"])) m_input->askForReasons();
  m_comments->countFor(post);
  m_list->fillData(post);

  m_assists = isOne(post["showAiComment"]) && !m_isNearby;  // there the way into the feature has its place
  makeRoom();
  if (m_assists) return m_assistant->initData(m_feedId);
  m_assistant->gone();
}

// The comments end above what stands below them: the assistant, or the line in which somebody writes.
void FeedDetailView::makeRoom() {
  // With the assistant showing, the list ends 140 + 15 = 155 above the bottom on iOS and 150
  // elsewhere. While somebody writes, or without the assistant, it is 75 and 70.
  const double home = m_nimbus.host().system.isIos() ? 15 : 10;
  m_list->tableView().bottom((m_assists && !m_isWriting ? AssistantRoom : BarRoom) + home);
}

// The checks are independent, so one piece of news may both update the list and reload the
// comments.
void FeedDetailView::postChanged(const Value& news) {
  if (news["types"].text() == "thank" && news["comment"].isMap()) m_comments->show(news["comment"]);
  if (news["types"].text() == "comment" || news["types"].text() == "counts") m_list->update(PostComments::Edited);
  if (news["isLookedUp"].flag()) m_comments->loadAnew();  // one may have been written, or taken away
}

void FeedDetailView::commentsChanged(PostComments::Change change) {
  // Has to be read before the list is updated, as the update may move the rows. The |= can set the
  // flag but never clears it, so a highlight already given is not repeated.
  if (change == PostComments::Late) m_hasHighlighted |= !m_list->tableView().isAtStart();  // he keeps his place
  m_list->update(change);
  const bool isEmpty = m_comments->hasNone(), failed = m_comments->hasFailed();
  if (isEmpty && !failed) m_assistant->expandAtStart();
  // Passes false in a single case: no comments and a failed request. An empty list that loaded
  // properly passes true.
  m_input->dims(!isEmpty || !failed);
  // Edits and other small changes stop here. Going on would search the comments for proposals
  // again after every like or reply.
  if (change != PostComments::Loaded && change != PostComments::Late) return;
  leadToComment();
  // A proposal may stand there although no answer has said so.
  for (const Value& comment : m_comments->comments().items())
    m_assistant->afterCommented(comment["content"].text(), true);
}

// The post may come after its comments, and moves them down.
void FeedDetailView::leadToComment() {
  // Called after the post's answer and after the comments', and acts at whichever comes last. If
  // the comments come first, m_isAsking is still true and nothing happens; the post's answer then
  // clears it and the second call highlights. The exchange stands last in the condition so that
  // the one chance is not used up by a call that fails the other tests.
  const Value first = m_comments->comments()[0];
  const PageParams& params = m_nimbus.params();
  const bool isWanted =
      params.text("showFirstComment") == "1" || sameId(first["commentid"], params.find("firstCommentId"));
  if (!m_isAsking && first && isWanted && !std::exchange(m_hasHighlighted, true)) m_list->highlightFirst(!m_isNearby);
}

// ---- Taps

void FeedDetailView::postTapped(std::string_view action, const Value& info) {
  // The post is already open, so a tap on its body leads nowhere. A comment tap starts a reply to
  // the post, and the rest goes to the shared handler.
  if (action == ActionType::cell) return;
  if (action != ActionType::comment) return void(m_nimbus.actions().handleFeedAction(action, m_post, info));
  m_input->replyPost();
}

void FeedDetailView::commentTapped(CommentAction action, const Value& comment, const Value& thread) {
  // From nearby, liking and replying open this post again as a page of the feature, with the
  // tapped comment's id. Other actions are handled here as usual.
  const bool leads = m_isNearby && (action == CommentAction::Like || action == CommentAction::Comment);
  if (leads) return m_nimbus.open().gotoFeedDetailWithFeedid(m_feedId, "", "", comment["commentid"].text());
  switch (action) {
    case CommentAction::Avatar: return openAuthor(comment["user"]);
    case CommentAction::Comment: return m_input->replyComment(comment, thread);
    case CommentAction::Like: return m_comments->like(comment);
    case CommentAction::ShowAll: return m_comments->loadReplies(comment);
    case CommentAction::Delete: return askToDelete(comment);
    case CommentAction::DeleteDirectly: remove(comment);
  }
}

void FeedDetailView::openAuthor(const Value& author) {
  const NimbusCommonUtil& open = m_nimbus.open();
  if (m_isNearby) {
    leaveNearby(m_nimbus.host());
    m_nimbus.app().openGoto(author["action"].text());
    return recordNearbyClick(m_nimbus.host(), m_post, NearbyArea::Comment, m_nimbus.params().text("source"));
  }
  // The first flag that is set wins: an author with both minicard and showInteract gets the mini
  // profile.
  if (isOne(author["minicard"])) return open.gotoMiniProfile(author["userId"], Source);
  if (isOne(author["showInteract"])) return open.gotoNewProfile(author["userId"], Source, 1);
  open.gotoProfile(author["userId"], Source);
}

void FeedDetailView::askToDelete(const Value& comment) {
  const bool isOwn = isOne(comment["isCommentOwner"]);
  // Replaces the sheet of an earlier tap. The handler copies the comment, because it runs after
  // this call has returned.
  m_sheet.emplace(m_nimbus.page());
  m_sheet->items({isOwn ? "删除评论" : "举报"}).onChoose(m_life, [this, comment, isOwn](int) {
    if (isOwn) return remove(comment);
    m_nimbus.open().gotoReportPage(NimbusCommonUtil::ReportType::comment,
                                   Value::map({{"comment_id", comment["commentid"]}}));
  });
  m_sheet->show();
}

void FeedDetailView::remove(const Value& comment) {
  // The input bar has to hear of the removal too, as it may hold a reply to this comment.
  m_comments->remove(comment, [this, comment] { m_input->lose(comment); });
}

// An impatient second tap would write the same again.
void FeedDetailView::send(PostComments::Draft draft) {
  // The key joins the comment's id and the text: "hi" to comment 12 gives "12 hi", and "hi" to the
  // post itself gives " hi". The same words may thus go to two comments at once, but not twice to
  // one.
  const std::string key = draft.comment["commentid"].text() + ' ' + draft.text;
  if (!m_sending.insert(key).second) return;
  draft.refUserId = m_refUserId;
  draft.recType = m_recType;
  m_comments->add(draft, [this, key, draft](bool ok) {
    // Freed after success and failure alike, so a text that failed can be sent again. The
    // assistant is told either outcome, the input bar just of success.
    m_sending.erase(key);
    if (draft.isProposal) return m_assistant->afterCommented(draft.text, ok);
    if (ok) m_input->sent(draft.text, {draft.comment, draft.thread});
  });
}

// What one may do depends on whose post it is.
void FeedDetailView::openMore() {
  // Asks again only if the last answer was lost and no request is out, so repeated taps do not
  // restart one that is still running.
  const auto askIfLost = [this] {
    if (m_isLost && !m_isAsking) requestPost();
  };
  // While it is too early the tap ends here, and postAnswered opens the menu when the post arrives
  // in time.
  if (m_more.isTooEarly(askIfLost)) return;
  if (m_isNearby) {
    m_nimbus.app().openGoto(m_post["showMoreGoto"].text());
    return recordNearby(NearbyArea::More);
  }
  // If the post never came, the menu still gets a record with the id alone.
  openPostMenu(m_nimbus, m_post ? m_post : Value::map({{"feedid", m_feedId}}),
               {.refUserId = m_isAnswerPage ? m_post["refUserId"].text() : ""});
}

// ---- Among the news from nearby

void FeedDetailView::openNimbus() {
  m_nimbus.app().openGoto(m_post["nimbusGoto"].text());
  leaveNearby(m_nimbus.host());
  m_nimbus.host().events.post("NIMBUS_BACKHOME_NIMBTAB", eventMessage({}, NativeSide));
  recordNearby(NearbyArea::Entrance);
}

void FeedDetailView::recordNearby(NearbyArea area) const {
  recordNearbyClick(m_nimbus.host(), m_post, area, m_post["from_source"].text("1"));
}

void FeedDetailView::syncNearby() const {
  // Goes out whenever a nearby page disappears, to both the native and the script side, with the
  // counts as this page last knew them.
  m_nimbus.host().events.post("KEY_NIM_FEED_SYNC",
                              eventMessage(Value::map({{"feedId", m_feedId},
                                                       {"likeCount", m_post["likeNum"].num()},
                                                       {"isLike", m_post["isLike"].num(1)},
                                                       {"commentCount", m_post["commentNum"].num(20)}}),
                                           NativeSide | ScriptSide));
}

}  // namespace kx::nimbus
