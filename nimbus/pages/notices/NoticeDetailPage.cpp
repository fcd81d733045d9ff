/*
 * Sets up the page for one kind of notices, with title bar, table and input bar, and sends the
 * replies written there. The "type" in the page's params picks the kind, which fixes the title and
 * the rows. A tap on a reply button goes from m_rows to m_input, and the bar calls send with the
 * text and the notice. The first request starts last, when the bar that the buttons need is in
 * place.
 */
#include "nimbus/pages/notices/NoticeDetailPage.h"

#include <algorithm>

#include "foundation/page/PageParams.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

NoticeDetailPage::NoticeDetailPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings),
      m_kind(noticeKind(m_nimbus.params().text("type"))),
      m_rows(m_nimbus, m_kind, [this](const Value& notice) { m_input->replyComment(notice); }),
      m_views(m_nimbus, "15756", " orbelle.msg_interact", {}) {
  const HostSystem& system = m_nimbus.host().system;
  PageWindow& window = page.window();
  window.background(Paper).statusBarByLook();
  window.add<NavView>(page).titleText(m_kind.title);
  HostTableView& table = m_rows.tableView();
  table.margin({0, system.statusBarHeight + NavView::Height, 0, 0});
  // The part of the status bar beyond 20 becomes room at the bottom: 44 gives 24, while 20 or less
  // gives 0.
  table.contentInset({0, system.isAndroid() ? 10. : 4., 0, std::max(system.statusBarHeight - 20, 0.)});
  window.insert(Ref<HostView>(table));
  const auto send = [this](const std::string& text, const FeedInputBar::Reply& reply) {
    // The this-> is needed, as the plain name here means the lambda being defined.
    this->send(text, reply.comment);
  };
  m_input = window.add<FeedInputBar>(m_nimbus, FeedInputBar::Actions{send}, FeedInputBar::WhileWriting);
  m_rows.startRequest();
}

void NoticeDetailPage::send(const std::string& text, const Value& notice) {
  const bool isAnswer = notice["type"].text() == "answer";
  const std::string comment = notice["commentId"].text();
  Record fields = Value::map({{"feedid", notice[isAnswer ? "answerFeedId" : "feedid"].text()},
                              {"content", commentContent(text)},
                              {"commentid", comment},
                              {"source", "nimbus_notice"}});
  if (isAnswer) fields.set("refUserId", notice["feed"]["userId"].text());
  if (!comment.empty()) fields.set("type", 2);
  const Host& host = m_nimbus.host();
  // Bound to the host's life, so it may run after the page is gone: it captures host and feedId,
  // not this. What touches m_input or the page hangs on m_life below.
  const auto tell = [&host, feedId = fields["feedid"]](const ApiReply& reply) {
    if (!reply.ok) return;
    host.navigator.toast("回复成功", 1.5);
    postFeedEvent(host, Value::map({{"count", 1}, {"feedId", feedId}, {"types", "comment"}}));
  };
  m_nimbus.api().call(URLType::CommentAdd, fields, host.life(), tell, m_life,
                      [this, text, notice](const ApiReply& reply) {
                        if (reply.ok) {
                          m_input->sent(text, {notice, {}});
                        } else if (reply.code == Refusal::Silenced) {
                          m_nimbus.open().gotoNoSpeakPage(reply.error["data"].text());
                        }
                      });
}

}  // namespace kx::nimbus
