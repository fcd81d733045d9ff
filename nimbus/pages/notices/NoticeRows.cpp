/*
 * Loads the notices of one kind page by page, makes and fills their cells, and carries out what
 * their buttons ask. PagedRows calls the overrides; pageOf takes in a loaded page, marks the kind
 * as read and then has a place sought for the thanks tip. Taps come back from the cells through
 * m_actions, which the cells hold by reference, and operate sends them on to thank, m_reply or
 * chat. After thanks the button is swapped in the rows, or the whole list is renewed when the
 * answer got lost.
 */
#include "nimbus/pages/notices/NoticeRows.h"

#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/authors.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view LineId = "line";
// The last entry is also what noticeKind falls back on, so the order matters: "3" finds its own,
// "x" ends at COMMENT_LIKE.
constexpr NoticeKind Kinds[] = {{"2", "REWARD", "流光", 2, "liuguang"},
                                {"3", "VOTE", "投票互动", 4, "liuguang"},
                                {"", "COMMENT_LIKE", "小云穹互动", 3, "notice"}};

StatisticRecord recordOf(std::string_view requireId, const Value& notice) {
  return {
      .requireId = requireId,
      .page = "msg.interactive_notice",
      .action = "list.orbelle_interact",
      .args = Value::map({{"feed_type", notice["feed_type"].text()}, {"to_kanuid", notice["user"]["kanuId"].text()}})
                  .set("interact_type", notice["interact_type"])};
}

bool offers(const Value& notice, std::string_view action) {
  return std::ranges::any_of(notice["buttonList"].items(),
                             [action](const Value& button) { return button["action"].text() == action; });
}

// Works on a copy; the other buttons keep their places, and each thank button gives way to the new
// one.
Value withThanks(const Value& notice, const Value& by) {
  Record buttons = Value::list();
  for (const Value& button : notice["buttonList"].items())
    buttons.add(button["type"].text() == MenuActionType::thank ? by : button);
  return notice.copy().set("buttonList", buttons);
}

}  // namespace

// The reference points into the static table, so callers may keep it.
const NoticeKind& noticeKind(std::string_view type) {
  for (const NoticeKind& kind : Kinds) {
    if (kind.type == type) return kind;
  }
  return *std::prev(std::end(Kinds));
}

NoticeRows::NoticeRows(NimbusContext& nimbus, const NoticeKind& kind, Reply reply)
    : PagedRows(nimbus),
      m_kind(kind),
      m_reply(std::move(reply)),
      m_actions{.operate = [this](const Value& notice, const Value& button) { operate(notice, button); },
                .tapped = [this](const Value& notice, std::string_view part) { recordTap(notice, part); },
                .source = kind.source} {
  onAuthorNews(nimbus, m_life, [this](const Value&, std::string_view, const Value&) { renew(); });
}

// ---- Loading

const Operation& NoticeRows::operation() const { return URLType::NotifyLists; }

Record NoticeRows::fields(bool) const { return Value::map({{"hasLine", 1}, {"notifyListEnum", m_kind.pageType}}); }

// Whoever reads that somebody liked a post finds it counted in the lists that he goes back to.
PagedRows::Page NoticeRows::pageOf(const Value& data, bool isRefresh) {
  if (isRefresh) {
    for (const Value& notice : data["lists"].items()) postCounts(m_nimbus.host(), notice["feed"]);
  }
  // A request that fails does not get here, so it marks nothing as read.
  if (const auto& readAll = m_nimbus.host().nimbus.readAll) readAll(m_kind.unread);
  // The rows can reach the table only after this method has returned them, so the search for a
  // cell is put off.
  m_nimbus.page().after(0, m_life, [this] { showThanksTip(); });  // when the rows stand
  return {data["lists"], data};
}

// The first row on the screen has no room above it.
void NoticeRows::showThanksTip() {
  const std::vector<HostCell*> cells = tableView().visibleCells();
  for (std::size_t i = 1; i < cells.size(); ++i) {
    // Ends at the first notice found, whether or not it shows a tip; a "line" cell has no
    // NoticeDetailCell and is passed over.
    if (const auto notice = cells[i]->find<NoticeDetailCell>()) return notice->showThanksTipIfNeed();
  }
}

// ---- Rows

std::string NoticeRows::kindOf(const Value& row) const {
  return row["type"].text() == LineId ? std::string(LineId) : PagedRows::kindOf(row);
}

void NoticeRows::createRow(HostCell& cell) {
  if (cell.reuseId() == LineId)
    cell.add<NoMoreDataCell>().updateTip("以上为新通知").height(70).padding({0, 10, 0, 0});
  else
    cell.make<NoticeDetailCell>(m_nimbus, m_actions);
}

void NoticeRows::fillRow(HostCell& cell, int row) {
  if (const auto notice = cell.find<NoticeDetailCell>()) notice->fillData(items()[std::size_t(row)]);
}

void NoticeRows::willAppear(HostCell& cell, RowAt at) {
  if (cell.find<NoticeDetailCell>()) recordExposure(m_nimbus.host(), recordOf("15758", items()[std::size_t(at.row)]));
}

void NoticeRows::selected(HostCell& cell, RowAt) {
  if (const auto notice = cell.find<NoticeDetailCell>()) notice->openFeed();
}

void NoticeRows::fillEmpty(NoResultView& view) { view.refreshNetError(hasFailed()).description("快去互动吧"); }

// ---- What can be done about a notice

void NoticeRows::operate(const Value& notice, const Value& button) {
  const std::string type = button["type"].text(), action = button["action"].text();
  if (type == MenuActionType::thank) {
    recordTap(notice, "thank");
    if (!action.empty()) thank(action);
  } else if (type == MenuActionType::reply) {
    recordTap(notice, "reply");
    m_reply(notice);
  } else if (type == MenuActionType::chat) {
    chat(notice, action);
  }
}

void NoticeRows::thank(const std::string& path) {
  Operation thanks = URLType::perhaps(URLType::empty(path), URLType::PerhapsThanked);
  thanks.rules |= Once;  // they cost meteors
  const auto tell = [&host = m_nimbus.host()](const ApiReply& reply) {
    // The words come from data["toast"] on success and from error["data"]["toast"] on a refusal,
    // so the service can explain a no as well.
    const std::string words = (reply.ok ? reply.data : reply.error["data"])["toast"].text();
    if (!words.empty()) host.navigator.toast(words, 1.5);
  };
  // The list may have come anew meanwhile; the path alone says whom the thanks are for.
  m_nimbus.api().call(thanks, Value::map(), m_nimbus.host().life(), tell, m_life, [this, path](const ApiReply& reply) {
    // A lost answer is neither yes nor no: the thanks may have been given, and they cost, so the
    // list is asked instead of thanking again.
    if (reply.isLost()) return lookUp();
    const Value button = reply.ok ? reply.data["button"] : Value();
    // A copy, because replace changes the rows while the loop walks them. Rows are picked by their
    // action and not by the notice tapped, so a list renewed meanwhile is served too.
    for (const Value& notice : std::vector(items())) {
      if (button && offers(notice, path)) replace(notice, withThanks(notice, button));
    }
  });
}

// Whether thanks were given only the list tells.
void NoticeRows::lookUp() {
  // One row is enough: its content is not used, a good answer only shows that the service can be
  // reached, and renew then fetches the rows.
  const Value first = fields(true).set("index", 0).set("count", 1);
  m_nimbus.api().call(URLType::needed(URLType::quiet(operation())), first, m_life, [this](const ApiReply& reply) {
    if (reply.ok) renew();
  });
}

void NoticeRows::chat(const Value& notice, const std::string& place) {
  // Comes before recordTap, so a refused user's tap is not counted as a click.
  if (m_nimbus.user().isRefused()) return;
  recordTap(notice, "chat");
  if (!place.empty()) m_nimbus.app().openGoto(place);
}

void NoticeRows::recordTap(const Value& notice, std::string_view part) const {
  StatisticRecord record = recordOf("15759", notice);
  record.args = record.args.copy().set("click_type", part);
  recordClick(m_nimbus.host(), record);
}

}  // namespace kx::nimbus
