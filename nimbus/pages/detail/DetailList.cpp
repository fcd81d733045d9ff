/*
 * Shows a post and its comments as the sections of one table, whose adapter it is. The table asks
 * rows() for the counts, reuseId() for the kind of a cell, create() to build it and fill() to give
 * it data; the answers come from m_post and the PostComments at that moment. fillData() and
 * update() tell the table of changes, and they try to keep the reader's place when he has left the
 * start of the list.
 */
#include "nimbus/pages/detail/DetailList.h"

#include <algorithm>
#include <array>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/cards/PostCells.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "nimbus/pages/detail/DetailRows.h"

namespace kx::nimbus {
namespace {

constexpr double ScrollAfter = 0.3, GlowAfter = 0.2, LoadAhead = 200;
// A post of another kind gets no card, while its comments are listed all the same.
constexpr std::string_view ShownKinds[] = {"PIC", "TEXT", "AUDIO", "VOTE"};

}  // namespace

// The cards' last function reads m_table, which is set after them, so it must not be called before
// the constructor is through.
DetailList::DetailList(HostView& parent, NimbusContext& nimbus, PostComments& comments, bool isAnswerPage,
                       Actions actions)
    : m_nimbus(nimbus),
      m_comments(comments),
      m_actions(std::move(actions)),
      m_cards{nimbus,
              [this](std::string_view action, const Value&, const Value& info) { m_actions.post(action, info); },
              SourceFrom::feed_detail, &parent.add<HostTableView>(), [this] { return m_table->isScrolling(); }},
      m_owner{nimbus, m_actions.comment, isAnswerPage, nimbus.user().id()},
      m_table(*m_cards.table) {
  m_table->indicator(false).contentInset({0, 0, 0, 50}).adapter(m_life, *this);
  m_table->loadMoreAhead(LoadAhead);
}

// The post may come late: whoever reads its comments by then keeps his place.
void DetailList::fillData(const Value& post) {
  const bool isReading = !m_table->isAtStart();
  // rows() reads m_post, so the old counts have to be taken before the post is replaced. A section
  // that had no row and now has one gives a difference of 1, and the table is told of it before it
  // reloads.
  const std::array before{rows(Question), rows(Post), rows(Count)};
  m_post = post;
  for (int section = Question; isReading && section <= Count; ++section)
    m_table->insertRows({section, 0}, rows(section) - before[std::size_t(section)]);
  m_table->reload();
}

// The table learns first whether there is more to load. An edit refills the cells in place and a
// removal reloads a shorter list; other changes may have added rows, so the reader's place is
// kept.
void DetailList::update(PostComments::Change change) {
  m_table->follow(m_comments.more());
  if (change == PostComments::Edited) return refill();
  if (change == PostComments::Removed) return m_table->reloadShorter();
  if (!m_table->isAtStart()) keepPlace();
  m_table->reload();  // it may be a reply in a row
}

// Others may have written since, above the comment that he reads.
void DetailList::keepPlace() {
  // The cells still know their old rows, as the table hasn't reloaded yet. The first visible
  // comment that is found in the new list decides: if it stood in row 4 and is now in row 6, two
  // rows were added above it. If none is found, nothing is shifted.
  for (HostCell* cell : m_table->visibleCells()) {
    const auto* const row = cell->find<FeedDetailCommentCell>();
    const int now = row ? m_comments.placeOf(row->comment()) : -1;
    if (now >= 0) return m_table->insertRows({Comments, 0}, now - cell->at().row);
  }
}

// What is said of comments changes where they stand: they don't come into sight once more. The post's card follows by
// itself.
void DetailList::refill() {
  // Filling in place works only while the number of rows stays the same; otherwise the table
  // reloads. An edit that opens the fold, for instance, adds rows.
  int count = 0;
  for (int section = 0; section < Sections; ++section) count += rows(section);
  if (count != m_table->rowCount()) return m_table->reload();
  for (HostCell* cell : m_table->visibleCells()) {
    if (cell->at().section > Post) fill(*cell, cell->at());
  }
}

// Scrolls after 0.3 seconds, to the heading if there is one and else to the first comment, and
// lets it glow 0.2 seconds later. The cell is looked up only then: it may be out of sight, or show
// that there are no comments, and in both cases nothing glows. Both waits are bound to m_life.
void DetailList::highlightFirst(bool glows) {
  m_nimbus.page().after(ScrollAfter, m_life, [this, glows] {
    m_table->scrollToRow({rows(Count) ? Count : Comments, 0}, true, Align::Start);
    if (!glows) return;
    m_nimbus.page().after(GlowAfter, m_life, [this] {
      HostCell* const cell = m_table->cellAt({Comments, 0});
      if (auto* const row = cell ? cell->find<FeedDetailCommentCell>() : nullptr) row->highlight();
    });
  });
}

// ---- Rows

int DetailList::rows(int section) {
  switch (Section(section)) {
    case Question: return m_post && m_owner.isAnswerPage;
    case Post: return std::ranges::count(ShownKinds, m_post["feedTypeEnum"].text()) > 0;
    case Count: return m_post["commentNum"].num() > 0;
    // Never without a row: when there are no comments, one row holds the view that says so.
    case Comments: return m_comments.hasNone() ? 1 : m_comments.comments().size();
    case Fold: return m_comments.hasFold();
    // The folded comments count only while the fold is open, so toggling it adds or removes their
    // rows.
    case Folded: return m_comments.isOpen() ? m_comments.folded().size() : 0;
    default: return m_comments.hasEnd();
  }
}

std::string DetailList::reuseId(RowAt at) {
  // The id is the number of the section, except for the row without comments, which needs a cell
  // of its own kind within the same section.
  return std::to_string(at.section == Comments && m_comments.hasNone() ? NoResult : at.section);
}

void DetailList::create(HostCell& cell) {
  // Turns the id of reuseId() back into a number, so each id given there needs its case here.
  switch (Section(Value(cell.reuseId()).whole())) {
    case Question: return void(cell.make<FeedDetailQuestionCell>(m_nimbus));
    case Post: return void(cell.make<TextCell>(m_cards));
    case Count: return void(cell.make<FeedDetailCommentNumCell>("全部评论"));
    case Comments: return void(cell.make<FeedDetailCommentCell>(m_owner));
    case Fold: return void(cell.make<FeedDetailFooterCell>([this] { m_comments.toggleFolded(); }));
    case Folded: return void(cell.make<FeedDetailRubbishCell>(m_owner));
    case NoResult: return void(cell.add<NoResultView>().width(Dim::match()));
    default: cell.add<NoMoreDataCell>();
  }
}

// Goes by what the cell holds, which create() has decided. The two kinds left at the end are plain
// views, so the section tells them apart: in Comments it is the NoResultView, else the
// NoMoreDataCell. The casts rest on create() adding just these.
void DetailList::fill(HostCell& cell, RowAt at) {
  if (auto* const row = cell.find<FeedDetailQuestionCell>()) return row->fillData(m_post);
  if (auto* const row = cell.find<TextCell>()) return row->fillData(m_post, 1);
  if (auto* const row = cell.find<FeedDetailCommentNumCell>()) return row->fillData(m_post);
  if (auto* const row = cell.find<FeedDetailCommentCell>()) return row->fillData(m_comments.comments()[at.row]);
  if (auto* const row = cell.find<FeedDetailFooterCell>()) return row->fillData(m_comments.isOpen());
  if (auto* const row = cell.find<FeedDetailRubbishCell>()) return row->fillData(m_comments.folded()[at.row]);
  HostView& view = *cell.children()[0];
  if (at.section == Comments)
    return showNoComments(static_cast<NoResultView&>(view), m_comments.hasFailed(), m_actions.refresh);
  // An empty tip gives way to the usual words.
  const std::string& tip = m_comments.endTip();
  static_cast<NoMoreDataCell&>(view).updateTip(tip.empty() ? "到达了小云穹的尽头" : tip);
}

void DetailList::willAppear(HostCell& cell, RowAt at) {
  // Only comments are recorded. The check also guards the index below, since the row that stands
  // for no comments has none in the list.
  if (!cell.find<FeedDetailCommentCell>()) return;
  const Value comment = m_comments.comments()[at.row];
  recordExposure(m_nimbus.host(), {.requireId = "14699",
                                   .page = "orbelle.content_detail",
                                   .action = "content.comment",
                                   .args = Value::map({{"feedid", comment["feedid"]},
                                                       {"commentid", comment["commentid"]},
                                                       {"owner", comment["owner"]},
                                                       {"num_comment", comment["childCount"]}})});
}

}  // namespace kx::nimbus
