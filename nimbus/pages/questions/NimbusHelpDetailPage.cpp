/*
 * Shows one worry with its answers below it, and lets the reader answer, report, hide or pin it.
 * The page asks for the worry and for the answers separately, and either may come first; the worry
 * goes into the list's head by reloadHeaderView. Worry and answers are registered with the
 * context's posts, so a change made there is seen after a reload of the table. New answers come
 * back as Noti::Answered events, not from the composer directly.
 */
#include "nimbus/pages/questions/NimbusHelpDetailPage.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/authors.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view WorryPageName = "orbelle.seekhelp_detail";

// Takes the answer itself, that is a row's source, not the whole row. Exposure and click share all
// fields but requireId.
StatisticRecord recordOf(std::string_view requireId, const Value& answer) {
  return {.requireId = requireId,
          .page = WorryPageName,
          .action = "content.answer",
          .args = Value::map({{"attitude", answer["emotion"].num()},
                              {"answer_feedid", answer["feedid"].text()},
                              {"answer_id", answer["userId"].text()},
                              {"seek_feedid", answer["ext"]["refFeedId"].text()},
                              {"commentid", answer["commentList"][0]["commentid"].text()}})};
}

}  // namespace

// ---- AnswerRows

AnswerRows::AnswerRows(NimbusContext& nimbus, PostId feedId)
    : PagedRows(nimbus, [](const Value& row) { return row["source"]["feedid"].text(); }), m_feedId(std::move(feedId)) {
  // The key handed to PagedRows above is the answer's feedid; by it an answer that comes again
  // with the next page is listed once. Pulling down is switched off, so a fresh list begins with a
  // chosen order, a tap on the empty place or news of the worry.
  tableView().refreshEnabled(false);
  onAuthorNews(nimbus, m_life, [this](const Value&, std::string_view, const Value&) { tableView().reload(); });
  onPostGone(nimbus.host(), m_life, [this](const Value& post, const Value& /*worry*/) { remove(post.text()); });
  nimbus.host().events.on(Noti::FeedStatus, m_life, [this](const Value& message) { heard(payloadOf(message)); });
}

// Somebody has liked an answer, commented on it or thanked for it, on its own page, say: what the page's posts know of
// it is shown anew.
void AnswerRows::heard(const Value& news) {
  // News carries either a whole post or just an id, so the id is taken from the post where there
  // is one.
  const Value post = news["post"], id = post ? post["feedid"] : postIdIn(news);
  if (news["isLookedUp"].flag() && sameId(id, m_feedId)) return renew();  // his answer may have come
  const auto isIt = [&id](const Value& row) { return sameId(row["source"]["feedid"], id); };
  const auto row = std::ranges::find_if(items(), isIt);
  // News of any post arrives here; one that is not listed costs no reload.
  if (row == items().end()) return;
  if (const Value thanks = news["comment"])
    m_nimbus.posts().set((*row)["source"], "commentList", Value::list({thanks}));
  tableView().reload();
}

Value AnswerRows::taken(const Value& row) { return m_nimbus.posts().takeRow(row, "", this); }

const Operation& AnswerRows::operation() const { return URLType::AnswerList; }

Record AnswerRows::fields(bool isRefresh) const {
  // A refresh asks for the wished order, a further page for the order the list really has, so that
  // two orders never mix. If the newest are wished for and that request fails, missed() puts the
  // wish back to m_listed.
  Record fields = Value::map({{"feedId", m_feedId}, {"sort", nameOf(isRefresh ? m_sort : m_listed)}});
  // The mark of the previous page goes with further pages only: 77 is sent, 0 is left out.
  if (!isRefresh && m_untilTime > 0) fields.set("untilTime", m_untilTime);
  return fields;
}

// The page is read from the reply's data where that is a map, otherwise from the top level of the
// reply.
Value AnswerRows::dataOf(const ApiReply& reply) const { return reply.reply["data"].isMap() ? reply.data : reply.reply; }

PagedRows::Page AnswerRows::pageOf(const Value& data, bool isRefresh) {
  // Only here, when a first page has really come, does the wish become the listed order.
  if (isRefresh) m_listed = m_sort;
  m_untilTime = data["untilTime"].num();
  Record answers = Value::list();
  for (const Value& row : data["feeds"].items()) answers.add(taken(row));
  return {answers, data};
}

void AnswerRows::reloadHeaderView(const Value& worry) {
  m_nimbus.posts().takeAlone(worry);  // other pages hear only what the service has counted
  // The zero lies underneath and the worry is merged over it: without a number answerNum is 0,
  // with 2 it stays 2. Arithmetic on the count can rely on it. Later calls of posts().set on this
  // value show up in m_worry without another assignment.
  m_worry = m_nimbus.posts().take(Value::map({{"answerNum", 0}}).merge(worry));
  tableView().reload();
}

// Wraps the bare answer in the shape of a listed row, since the cells and the key look for it
// under source.
void AnswerRows::answered(const Value& answer) { insertFirst(taken(Value::map({{"theme", 0}, {"source", answer}}))); }

void AnswerRows::createRow(HostCell& cell) {
  if (cell.reuseId() != Head) {
    cell.make<NimbusHelpAnswerCell>(m_nimbus);
    return;
  }
  cell.make<NimbusHelpHeaderCell>(m_nimbus, [this](AnswerSortType sort) {
    // The wish must be set before startRequest, whose fields read it. The reload in between shows
    // the new order at once, before any answer has come.
    m_sort = sort;
    tableView().reload();
    startRequest();
  });
}

void AnswerRows::fillRow(HostCell& cell, int row) {
  // The head gets the number of listed rows beside the worry, because the worry's own count may
  // lag behind: with answerNum 1 and two rows it shows 2.
  if (const auto head = cell.find<NimbusHelpHeaderCell>()) return head->fillData(m_worry, int(items().size()), m_sort);
  cell.as<NimbusHelpAnswerCell>().fillData(answerAt(row), row == 0);
}

void AnswerRows::dressEmpty(NoResultView& view) {
  view.height(260).blockClickRefresh([this] { askAgain(); });
}
void AnswerRows::fillEmpty(NoResultView& view) { view.refreshNetError(hasFailed()); }

void AnswerRows::willAppear(HostCell& cell, RowAt at) {
  // The head is a cell of this table, too, but has no answer to record.
  if (cell.find<NimbusHelpAnswerCell>()) recordExposure(m_nimbus.host(), recordOf("15504", answerAt(at.row)));
}

void AnswerRows::selected(HostCell& cell, RowAt at) {
  if (!cell.find<NimbusHelpAnswerCell>()) return;
  const Value answer = answerAt(at.row);
  m_nimbus.app().openGoto(answer["detailGoto"].text());
  recordClick(m_nimbus.host(), recordOf("15510", answer));
}

// ---- NimbusHelpDetailPage

NimbusHelpDetailPage::NimbusHelpDetailPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_feedId(m_nimbus.params().text("feedid", m_nimbus.params().text("feedId"))) {
  // Without an id under either spelling nothing is built, listened to or asked for. m_answers
  // stays empty then, so no method that uses it may be reached.
  if (m_feedId.empty()) {
    page.close();
    return;
  }
  build();
  if (m_nimbus.params().text("pagefrom") == "directly_goto") joinFeed();
  m_nimbus.host().events.on(Noti::Answered, m_life, [this](const Value& message) {
    // The clone takes the userVo added below, so the event's own payload stays as it was sent.
    Record answer = payloadOf(message).clone();
    const Value worry = worryIdIn(answer), me = m_nimbus.user().info();
    // An answer that names no worry at all is taken for this page's.
    if (!worry.text().empty() && !sameId(worry, m_feedId)) return;  // another page's
    const Value asked = m_answers->worry();
    if (asked.empty()) requestWorry();  // the reply on its way counts without this answer
    // An answer that brings its own answerNum is not counted here; otherwise 4 becomes 5.
    if (!answer.has("answerNum")) m_nimbus.posts().set(asked, "answerNum", asked["answerNum"].whole() + 1);
    answer.set("userVo", Value::map({{"userId", me["userId"]}, {"photo", me["userAvatar"]}, {"name", me["nickName"]}}));
    m_answers->answered(answer);
  });
  load();
}

void NimbusHelpDetailPage::build() {
  PageHost& page = m_nimbus.page();
  PageWindow& window = page.window();
  const HostSystem& system = m_nimbus.host().system;
  window.background(Paper).statusBarByLook();
  window.add<NavView>(page).titleText("求助详情").rightImage("more_gray", [this] { openMore(); });
  // From here on the list exists. load, openMore and the Answered handler use it unchecked, so
  // build must run before them.
  m_answers.emplace(m_nimbus, m_feedId);
  m_answers->tableView().margin(
      {0, system.statusBarHeight + NavView::Height, 0, NimbusHelpAnswerOperationView::Height});
  window.insert(Ref<HostView>(m_answers->tableView()));
  window.add<NimbusHelpAnswerOperationView>(m_nimbus, [this](int emotion) { answer(emotion); })
      .left(0)
      .right(0)
      .bottom(0);
}

// Opened from outside, the page stands for the whole feed.
void NimbusHelpDetailPage::joinFeed() {
  const HostNimbusBridge& app = m_nimbus.host().nimbus;
  // The app may leave each of these functions unset, hence the checks. feedCreated is told on
  // Android alone, the two at the end wherever they are set.
  if (m_nimbus.host().system.isAndroid() && app.feedCreated) app.feedCreated();
  m_nimbus.page().window().onDestroy(m_life, [&app] {
    if (app.quitPlay) app.quitPlay();
    if (app.feedDestroyed) app.feedDestroyed();
  });
}

void NimbusHelpDetailPage::load() {
  // Nobody waits for this reply; a failure changes nothing on the page.
  m_nimbus.api().call(URLType::HelpLook, {{"feedId", m_feedId}});
  requestWorry();
  m_answers->startRequest();
}

void NimbusHelpDetailPage::requestWorry() {
  // Drops the callback of an earlier request, so that two replies under way cannot overwrite each
  // other in the wrong order.
  m_asking.restart();
  m_nimbus.api().call(URLType::FeedDetail, {{"feedid", m_feedId}, {"source", m_nimbus.params().text("from")}}, m_asking,
                      [this](const ApiReply& reply) {
                        if (reply.ok) m_answers->reloadHeaderView(reply.data);
                        // A worry that is gone closes the page half a second later. The timer
                        // hangs on m_life and ends with the page.
                        if (reply.code == Refusal::PostGone || reply.code == Refusal::PostClosed)
                          return m_nimbus.page().after(0.5, m_life, [this] { m_nimbus.page().close(); });
                        // When the worry comes late, the answers are asked for again only if their
                        // own request had failed; a list that stands is left alone.
                        if (reply.isLate) m_answers->askIfMissed();
                      });
}

void NimbusHelpDetailPage::answer(int emotion) {
  recordClick(m_nimbus.host(), {.requireId = "15505",
                                .page = WorryPageName,
                                .action = "nav.attitude",
                                .args = Value::map({{"seek_feedid", m_feedId}, {"type", emotion}})});
  // Copied into the request's callback below, which runs after this method has returned.
  const auto compose = [this, emotion](const std::string& text) {
    const auto& composer = m_nimbus.views().answerComposer;
    if (composer) composer(m_nimbus, {.feedId = m_feedId, .text = text, .emotion = emotion});
  };
  m_words.restart();  // those that are still on their way belong to another answer
  // The restart stands before this return, so that a plain reply, too, drops the words asked for a
  // moment ago.
  if (emotion == 0) return compose("");
  // The service knows a few kind words to begin with. Whoever has turned to something else meanwhile needs none.
  m_nimbus.api().call(URLType::HelpText, {}, m_words, [this, compose, emotion](const ApiReply& reply) {
    if (isUndisturbed(m_nimbus.page())) compose(reply.data[emotion == 1 ? "comfortContent" : "angerContent"].text());
  });
}

// ---- More

// What one may do depends on whose worry it is.
void NimbusHelpDetailPage::openMore() {
  const Value& worry = m_answers->worry();
  const auto is = [&worry](std::string_view key) { return worry[key].num() == 1; };
  // The branches below go from the strongest condition down: an owner's worry with privacy 1 and
  // top 1 offers Public alone. Before the worry has come isOwner is missing, and the menu offers
  // Report.
  std::vector<MoreAction> actions{MoreAction::Privacy, MoreAction::StickTop};
  if (!is("isOwner"))
    actions = {MoreAction::Report};
  else if (is("privacy"))
    actions = {MoreAction::Public};
  else if (is("top"))
    actions = {MoreAction::CancelStickTop};
  openActionsPopWindow(m_nimbus.page(), actions, m_life, [this](MoreAction action) { chosen(action); });
}

void NimbusHelpDetailPage::chosen(MoreAction action) {
  switch (action) {
    case MoreAction::Privacy: return change(URLType::SetPrivacy, "privacy", 1);
    case MoreAction::Public: return change(URLType::SetPrivacy, "privacy", 0);
    case MoreAction::StickTop: return change(URLType::SetTop, "top", 1);
    case MoreAction::CancelStickTop: return change(URLType::SetTop, "top", 0);
    // Report ends here, the one remaining action that openMore offers.
    default:
      m_nimbus.open().gotoReportPage(
          NimbusCommonUtil::ReportType::feed,
          Value::map({{"post_id", m_feedId}, {"feedOwnerId", m_answers->worry()["userId"].text()}}));
  }
}

void NimbusHelpDetailPage::change(const Operation& operation, std::string_view key, int value) {
  m_nimbus.page().showLoading();
  const bool hides = key == "privacy" && value == 1;
  // Captures the host and the worry but not the page: it hangs on the host's life, so toast and
  // events still go out when the page was closed meanwhile. The second callback touches the page
  // and hangs on m_life.
  const auto tell = [&host = m_nimbus.host(), worry = m_answers->worry(), hides](const ApiReply& reply) {
    if (!reply.ok) return;
    host.navigator.toast("设置成功", 1);
    host.events.post("NIMBUS_BUSINESS_REFRESH_PROFILE_HELP", eventMessage(Value::map()));
    if (hides) postHiddenEvent(host, worry);
  };
  m_nimbus.api().call(operation, {{"feedId", m_feedId}, {key, value}}, m_nimbus.host().life(), tell, m_life,
                      [this, key, value](const ApiReply& reply) {
                        // Stands before the check, else a failed request would leave the loading
                        // sign on the page.
                        m_nimbus.page().hideLoading();
                        if (!reply.ok) return;
                        // The new value is kept only after the service has agreed, so a refusal
                        // leaves worry and menu as they were.
                        m_nimbus.posts().set(m_answers->worry(), key, value);
                        m_answers->tableView().reload();
                      });
}

}  // namespace kx::nimbus
