/*
 * Keeps the chat lines in m_lines and shows them in a table for which this class is the adapter.
 * Each change goes to m_lines first and then to the table, whose row count is read from m_lines.
 * New lines are added, checked for mentions of the own user, trimmed, and then followed to the end
 * unless the reader has scrolled away. Two tips lead back: one to the newest line, one to a line
 * that mentions the user.
 */
#include "game_room/parts/chat/KXWolfRoomComponentChatView.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/parts/chat/ChatBoxCell.h"
#include "game_room/parts/chat/ChatUserCell.h"
#include "game_room/parts/chat/ChatVoteCell.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr int MostLines = 200, Trimmed = 100;
constexpr Color TipPink{255, 61, 124}, MentionAmber{255, 181, 7};

bool isUserLine(const ChatLine& line) { return line.kind == NORMAL_MSG || line.kind == SYSTEM_SPECAIL_MSG; }

}  // namespace

// The rows come back in ascending order, which trim() relies on. Nothing goes at exactly 200
// lines.
std::vector<int> linesToTrim(const ChatLines& lines) {
  std::vector<int> rows;
  if (lines.size() <= MostLines) return rows;
  for (int row = 0; row < Trimmed; ++row) {
    if (!lines[std::size_t(row)]->isNotice()) rows.push_back(row);
  }
  // Up to 48 notices among the first hundred are spared: with 48, 52 rows go and 201 lines become
  // 149. From 49 on the whole hundred goes, notices included, or the list would hardly get
  // shorter.
  if (Trimmed - int(rows.size()) < Trimmed / 2 - 1) return rows;
  rows.resize(Trimmed);
  for (int row = 0; row < Trimmed; ++row) rows[std::size_t(row)] = row;
  return rows;
}

KXWolfRoomComponentChatView::KXWolfRoomComponentChatView(ChatFacts facts) : m_facts(std::move(facts)) {
  m_view = *makeRef<HostView>();
  m_view->fill();
  m_table = m_view->add<HostTableView>().fill().indicator(false).keepsEnd().adapter(m_life, *this);
  // Clears the flag alone and leaves the tip hidden; it appears when follow() next runs, as there
  // is nothing new to point at yet.
  m_table->onDragBegin(m_life, [this] { m_following = false; });
  m_table->onScroll(m_life, [this](double) { scrolled(); });
  m_table->onScrollEnd(m_life, [this] { scrolled(); });
  addTips();
  m_facts.room.events().on<WritingRowMoved>(m_life, [this](const WritingRowMoved& row) { endAbove(row.height); });
}

KXWolfRoomComponentChatView::~KXWolfRoomComponentChatView() = default;

void KXWolfRoomComponentChatView::addTips() {
  m_newTip = m_view->add<HostLabel>()
                 .text("下方有新消息，点击查看")
                 .font(12, Weight::Bold)
                 .color(TipPink)
                 .align(Align::Center)
                 .hidden();
  m_newTip->size(151, 25).corner(12.5).background(white()).left(0).bottom(0).onTap([this] {
    setFollowing(true);
    m_table->scrollToEnd(true);
  });
  m_mentionTip = m_view->add<HostLabel>().font(12, Weight::Bold).color(white()).align(Align::Center).hidden();
  m_mentionTip->height(25).padding({10, 0, 10, 0}).corner(12.5).background(MentionAmber).left(0).top(13).onTap([this] {
    showMention();
  });
}

// A keyboard on the screen leaves nothing of the chat in sight, whatever it does.
void KXWolfRoomComponentChatView::endAbove(double row) {
  constexpr double Least = 80;
  const HostView* place = m_view->parent();
  if (!place || !place->window()) return;
  // Measures the parent, not m_view, so the margin set below does not feed into the next
  // measurement. In a window 800 high with a writing row of 100, a parent from 300 to 720 is
  // covered by 20 points.
  const Rect frame = place->frameInWindow();
  const double covered = std::max(frame.bottom() - (place->window()->size().height - row), 0.);
  // With a row of 500 the same parent would keep nothing, less than the 80 points required, so the
  // margin returns to 0.
  m_view->marginBottom(frame.height - covered < Least ? 0 : covered);
}

bool KXWolfRoomComponentChatView::isLaidOut() const { return m_view->window() && m_table->size().width > 0; }

// ---- Rows

std::string KXWolfRoomComponentChatView::reuseId(RowAt at) {
  const ChatLine& line = *m_lines[std::size_t(at.row)];
  return isUserLine(line) ? "user" : line.kind == KILL_VOTE_MSG ? "vote" : "box";
}

void KXWolfRoomComponentChatView::create(HostCell& cell) {
  if (cell.reuseId() == "user") {
    cell.make<ChatUserCell>(m_facts);
  } else if (cell.reuseId() == "vote") {
    cell.make<ChatVoteCell>(m_facts.room);
  } else {
    cell.make<ChatBoxCell>(m_facts.room);
  }
}

void KXWolfRoomComponentChatView::fill(HostCell& cell, RowAt at) {
  const ChatLinePtr& line = m_lines[std::size_t(at.row)];
  if (auto* user = cell.find<ChatUserCell>()) return user->show(line);
  if (auto* vote = cell.find<ChatVoteCell>()) return vote->show(line->data["votes"]);
  cell.as<ChatBoxCell>().show(chatBox(line, m_facts));
}

void KXWolfRoomComponentChatView::willAppear(HostCell& cell, RowAt) {
  if (auto* user = cell.find<ChatUserCell>()) user->updateShowing(true);
}
void KXWolfRoomComponentChatView::didDisappear(HostCell& cell, RowAt) {
  if (auto* user = cell.find<ChatUserCell>()) user->updateShowing(false);
}

// ---- New lines

void KXWolfRoomComponentChatView::insertMuchMessages(const ChatLines& batch) {
  if (!batch.empty()) {
    const int first = int(m_lines.size());
    m_lines.insert(m_lines.end(), batch.begin(), batch.end());
    // When several lines of a batch mention the user, the last one is kept.
    for (const ChatLinePtr& line : batch) mention(line);
    m_table->insertRows(first, int(batch.size()), first > 0);
  }
  trim();
  follow();
}

void KXWolfRoomComponentChatView::trim() {
  const std::vector<int> rows = linesToTrim(m_lines);
  // Goes from the last row to the first, because each deletion shifts the rows behind it: with
  // rows 0, 1 and 3, deleting 0 first would turn 3 into 2.
  for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
    const auto line = m_lines.begin() + *row;
    // Withdraws the tip before its line goes.
    if (m_mention && *line == m_mention) mention({});
    m_lines.erase(line);
    m_table->deleteRows(*row);
  }
}

void KXWolfRoomComponentChatView::follow() {
  // Not a repetition, though the flag is false already: this call brings up the tip about new
  // messages.
  if (!m_following) return setFollowing(false);
  if (m_lines.empty()) return;
  m_table->scrollToEnd(m_facts.room.host().system.isIos());
}

void KXWolfRoomComponentChatView::setFollowing(bool following) {
  m_following = following;
  m_newTip->hidden(following);
}

// The end is reached when the last line but one can be seen, or when there is none. At the beginning of each way from
// the end it still can: only where the list comes to rest counts. A list that follows goes on doing so until its user
// scrolls: a phone that folds may end its way to a new line before the end.
void KXWolfRoomComponentChatView::scrolled() {
  if (m_table->isScrolling()) return;
  const std::vector<HostCell*> cells = m_table->visibleCells();
  // With ten lines, seeing row 8 is enough, and row 7 is not.
  if (cells.empty() || cells.back()->at().row + 2 >= int(m_lines.size())) setFollowing(true);
}

// ---- Lines that go or change

void KXWolfRoomComponentChatView::remove(const std::function<bool(const ChatLine&)>& unwanted) {
  // Runs backwards so that a deletion does not move the rows still to be tested.
  for (int row = int(m_lines.size()) - 1; row >= 0; --row) {
    const auto line = m_lines.begin() + row;
    if (!unwanted(**line)) continue;
    if (m_mention && *line == m_mention) mention({});
    m_lines.erase(line);
    m_table->deleteRows(row);
  }
}

void KXWolfRoomComponentChatView::clear() {
  m_lines.clear();
  m_table->reload();
  setFollowing(true);  // no place is left to keep
}

void KXWolfRoomComponentChatView::syncMessageData(const Value& record) {
  const std::string id = record["message_id"].text();
  // Many lines have no id; an empty one would match them all.
  if (id.empty()) return;
  for (int row = 0; row < int(m_lines.size()); ++row) {
    ChatLine& line = *m_lines[std::size_t(row)];
    if (line.id != id) continue;
    // Replaces the data as a whole, so keys missing from the record are gone afterwards, while the
    // text and the sender stay. The copy keeps later changes to the line's data out of the
    // caller's record.
    line.data = record.copy();
    m_table->reloadRow(row);
  }
}

// The shared pointers are copied before the rows are removed, which keeps the notices alive for
// the chat that receives them.
ChatLines KXWolfRoomComponentChatView::takeNotices() {
  ChatLines notices;
  std::copy_if(m_lines.begin(), m_lines.end(), std::back_inserter(notices),
               [](const ChatLinePtr& line) { return line->isNotice(); });
  remove([](const ChatLine& line) { return line.isNotice(); });
  return notices;
}

// Neither looks for mentions nor trims nor scrolls; the next insertMuchMessages() does the last
// two.
void KXWolfRoomComponentChatView::setupTableViewSources(ChatLines lines) {
  m_lines = std::move(lines);
  m_table->reload();
}

// ---- Mentions of the own user

void KXWolfRoomComponentChatView::mention(const ChatLinePtr& line) {
  // A line that mentions nobody, or somebody else, leaves an earlier mention standing. The test
  // for an empty id prevents a match while the own id is empty too. A null line passes and clears
  // the mention.
  if (line && (line->markKanuid.empty() || line->markKanuid != m_facts.room.store().self.getKanuId())) return;
  m_mention = line;
  m_mentionTip->hidden(!line);
  if (line) m_mentionTip->text(m_facts.room.bridge().substringToIndex(3, line->from.name) + "@了你，点击查看");
}

void KXWolfRoomComponentChatView::showMention() {
  const auto found = std::find(m_lines.begin(), m_lines.end(), m_mention);
  if (found != m_lines.end()) {
    // Otherwise the next new line would pull the reader away from the mention. If the list comes
    // to rest near its end, scrolled() turns following on again.
    m_following = false;
    m_table->scrollToRow(int(found - m_lines.begin()), true);
  } else if (!m_lines.empty()) {
    m_table->scrollToRow(int(m_lines.size()) - 1, true);  // the line itself has gone
  }
  mention({});
}

}  // namespace kx::room
