/*
 * Draws a comment in four forms and builds three kinds of list rows from them: a thread with its
 * replies, a folded comment and a featured one. Taps end in the `act` function of the
 * CommentOwner, together with the comment and the thread it belongs to; the rows keep what they
 * were last filled with and change no comment themselves. The owner is held by reference and
 * shared by the rows. Rows are filled again and again, so fillData() also has to hide what an
 * earlier comment needed.
 */
#include "nimbus/pages/detail/CommentRows.h"

#include "nimbus/cards/CommentViews.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

constexpr double LikesWidth = 64, Beside = 12, RepliesLeft = 63, FeaturedLeft = 53;
constexpr Color Glow = Color::pair(Brand.withAlpha(0.08), white(0.08));

// By kind.
constexpr struct {
  // Indexed by CommentView::Kind, so the entries must stand in its order: Thread, Reply, Folded,
  // Featured. wordsLeft is the photo and a gap: 36 + 12 = 48, 24 + 8 = 32, 30 + 8 = 38.
  double photo, wordsLeft, wordsRight;
  bool likes, marks;
  std::string_view afterTime;
  double nameSize;
  Color nameColor;
} Looks[] = {{36, 48, LikesWidth, true, true, " · 回复", 13, Soft},
             {24, 32, LikesWidth, true, true, " · 回复", 13, Soft},
             {36, 48, LikesWidth, false, false, "", 13, Soft},
             {30, 38, 48, false, false, " · 回复", 12, Quiet}};

HostView& addLine(HostLinearLayout& column, double left) {
  return column.add<HostView>().height(0.5).left(left).right(Side).marginTop(15).background(Line);
}

}  // namespace

// ---- CommentView

CommentView::CommentView(HostView& parent, const CommentOwner& owner, Kind kind)
    : m_owner(owner), m_kind(kind), m_view(parent.add<HostView>().width(Dim::match())) {
  // Half the side as the corner makes the photo a circle: 18 for 36.
  const double side = Looks[kind].photo;
  const bool isFolded = kind == Folded;
  m_photo = m_view->add<HostImageView>().size(side, side).corner(side / 2).background(Line).left(0).top(0);
  m_photo->alpha(isFolded ? 0.5 : 1).onTap(acting(CommentAction::Avatar));

  HostLinearLayout& column = m_view->add<HostLinearLayout>().left(Looks[kind].wordsLeft).right(Looks[kind].wordsRight);
  // A featured comment has no long press, and a folded one has no tap to answer it. The label
  // below asks for DeleteDirectly, a different action from the Delete of the long press.
  if (kind != Featured) column.onLongPress(acting(CommentAction::Delete));
  if (!isFolded) column.onTap(acting(CommentAction::Comment));
  buildTitle(column);
  const bool isAiry = kind == Featured && owner.nimbus.host().system.isAndroid();
  m_text = addText(column, "", 14).lines(0).lineSpacing(isAiry ? 7 : 4).emotes().alpha(isFolded ? 0.3 : 1);
  m_text->width(Dim::match()).marginTop(3);
  HostLinearLayout& below = column.add<HostLinearLayout>().across().gap(kind == Featured ? 5 : 10).marginTop(5);
  m_time = addText(below, "", 12, Quiet);
  m_delete = addText(below, "删除", 12, Soft).onTap(acting(CommentAction::DeleteDirectly));
  // For the other kinds m_likes stays empty, by which fillData() knows that there is nothing to
  // fill.
  if (Looks[kind].likes) buildLikes();
}

void CommentView::buildTitle(HostLinearLayout& column) {
  HostLinearLayout& title = column.add<HostLinearLayout>().across().height(18);
  m_name =
      addText(title, "", Looks[m_kind].nameSize, Looks[m_kind].nameColor).centerY().alpha(m_kind == Folded ? 0.4 : 1);
  m_star = addBadge(title, "星主", Brand);
  m_mark = addBadge(title, "", Brand);
  m_labels = title.add<HostLinearLayout>().across().height(14).centerY().priority(1);
}

void CommentView::buildLikes() {
  HostLinearLayout& likes = m_view->add<HostLinearLayout>().width(LikesWidth).right(0).top(0);
  likes.contentGravity({Align::Center, Align::Start}).onTap(acting(CommentAction::Like));
  m_thumb = likes.add<HostImageView>().size(24, 24);
  m_likes = addText(likes, "", 12, Quiet);
}

// The function reads m_comment and m_thread at the tap, so those made in the constructor serve
// each later comment as well. It captures `this`, so a view must stay where it was built.
std::function<void()> CommentView::acting(CommentAction action) {
  return [this, action] { m_owner.act(action, m_comment, m_thread); };
}

// `thread` is the comment itself for a thread or a featured one, the parent for a reply, and an
// empty value for a folded one.
void CommentView::fillData(const Value& comment, const Value& thread) {
  m_comment = comment;
  m_thread = thread;
  m_owner.nimbus.host().lastTap.guard(*m_view, "comment " + comment["commentid"].text());
  const Value user = comment["user"];
  const std::string mark = Looks[m_kind].marks ? comment["label"].text() : "";
  // A reply may tell the star on each page, a thread or a folded comment only outside the answer
  // page, and a featured one nowhere.
  const bool tellsStar = m_kind != Featured && (m_kind == Reply || !m_owner.isAnswerPage);
  m_photo->image(pictureOf(m_owner.nimbus, user["photo"].text()));
  m_name->text(m_kind == Featured ? user["name"].text() : nameOf(user));
  // The star needs three things: the kind tells it, no mark takes its place, and the writer is the
  // `owner` of the comment. With a mark, the mark stands alone.
  m_star->gone(!tellsStar || !mark.empty() || !sameId(comment["owner"], user["userId"]));
  setLabelStyle(*m_mark, mark);
  m_mark->gone(mark.empty());
  if (Looks[m_kind].marks) showUniformLabels(*m_labels, user);

  m_text->text(comment["content"].text());
  // "now" becomes "now · 回复" where the kind can be answered.
  m_time->text(comment["createTimeFormat"].text().append(Looks[m_kind].afterTime));
  // Goes by the comment's `owner` and not by its writer: the reader who is that owner sees it
  // below the comments of others too.
  m_delete->gone(!sameId(comment["owner"], m_owner.me));
  if (!m_likes) return;
  const double likes = comment["likeCount"].num();
  m_thumb->image(isOne(comment["isLike"]) ? "nimbus_liked" : "nimbus_like");
  // A count of zero leaves the place under the thumb empty.
  m_likes->text(likes > 0 ? countText(likes) : "");
}

// ---- FeedDetailCommentCell

FeedDetailCommentCell::FeedDetailCommentCell(HostView& cell, const CommentOwner& owner)
    : m_owner(owner),
      m_glow(cell.add<HostView>().fill().background(Glow).hidden()),
      m_column(cell.add<HostLinearLayout>().width(Dim::match()).padding({0, Side, 0, 0})) {
  // The glow was added to the cell before the column, so it lies behind the words.
  HostView& place = m_column->add<HostView>().left(Side).right(0);
  m_view = std::make_unique<CommentView>(place, owner, CommentView::Thread);
  m_replies = m_column->add<HostLinearLayout>().left(RepliesLeft).right(0);
  m_more = addText(*m_column, "", 14, Brand, Weight::Medium).left(RepliesLeft).marginTop(Beside);
  // The label goes at once, so it can't be tapped twice while the replies are on their way. The
  // next fillData() decides whether it returns.
  m_more->onTap([this] {
    m_more->gone();
    m_owner.act(CommentAction::ShowAll, m_comment, m_comment);
  });
  addLine(*m_column, RepliesLeft);
}

// A cell may still glow for the comment it held before, so the animation is ended before the new
// one is shown.
void FeedDetailCommentCell::fillData(const Value& comment) {
  m_comment = comment;
  clearAnimations(*m_glow);
  m_glow->hidden();
  m_view->fillData(comment, comment);
  const Value replies = comment["childs"];
  // Views for replies are made when first needed and then kept. After a comment with three
  // replies, one with a single reply fills the first view and hides the other two.
  for (int i = 0; i < replies.size(); ++i) {
    if (i == int(m_children.size())) {
      m_children.push_back(std::make_unique<CommentView>(*m_replies, m_owner, CommentView::Reply));
      m_children.back()->contentView().marginTop(Beside);
    }
    m_children[std::size_t(i)]->fillData(replies[i], comment);
  }
  for (int i = 0; i < int(m_children.size()); ++i) m_children[std::size_t(i)]->contentView().gone(i >= replies.size());
  // Shown only if there is at least one reply here and hasMore is exactly 1. The number is
  // childCount, the service's count, and not that of the replies at hand.
  m_more->gone(replies.empty() || comment["hasMore"].num() != 1).text("显示全部 " + comment["childCount"].text("0"));
}

// Full at once, held for 1.5 seconds, then faded within 0.2. It ends transparent but not hidden,
// which is why alpha is set back to 1 here.
void FeedDetailCommentCell::highlight() {
  m_glow->hidden(false).alpha(1);
  m_owner.nimbus.page().animate(*m_glow).alpha(1, 0).after(1.5).seconds(0.2).start();
}

// ---- FeedDetailRubbishCell

FeedDetailRubbishCell::FeedDetailRubbishCell(HostView& cell, const CommentOwner& owner)
    : m_view(cell.add<HostLinearLayout>().width(Dim::match()).padding({Side, Side, 0, 0}), owner, CommentView::Folded) {
  // The first child is the column that the initializer added, so the cast holds as long as nothing
  // is added to the cell before it. The column is already padded by Side, which is therefore taken
  // off the line's left.
  addLine(static_cast<HostLinearLayout&>(*cell.children()[0]), RepliesLeft - Side);
}

// ---- FeedNearbyDetailCommentCell

FeedNearbyDetailCommentCell::FeedNearbyDetailCommentCell(HostView& cell, const CommentOwner& owner)
    : m_column(cell.add<HostLinearLayout>().width(Dim::match()).padding({0, 6, 0, 6})),
      m_view(m_column->add<HostView>().left(Side).right(0), owner, CommentView::Featured) {
  m_replies = addText(*m_column, "", 13, {64, 124, 255}).left(FeaturedLeft).marginTop(10);
  // `owner` is captured by reference and used at the tap, so it must live as long as the row.
  m_replies->onTap([this, &owner] { owner.act(CommentAction::ShowAll, m_comment, m_comment); });
  m_line = addLine(*m_column, FeaturedLeft);
}

void FeedNearbyDetailCommentCell::fillData(const Value& comment) {
  m_comment = comment;
  m_view.fillData(comment, comment);
  // The link and the line below it go together: without replies neither is shown.
  const std::int64_t replies = comment["childCount"].whole();
  m_replies->gone(replies <= 0).text("全部回复 " + std::to_string(replies));
  m_line->gone(replies <= 0);
}

}  // namespace kx::nimbus
