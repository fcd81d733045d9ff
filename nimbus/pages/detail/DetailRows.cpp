/*
 * Builds the rows around a post and its comments: the question, the count heading, the footer and
 * the view for an empty list. The constructors lay out the views and wire the taps once, keeping
 * references to what changes later. Filling a row then just writes new values into those views, so
 * the same cell can be filled again for another post.
 */
#include "nimbus/pages/detail/DetailRows.h"

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

constexpr double EmptyHeight = 260, ErrorHeight = 300;

}  // namespace

FeedDetailQuestionCell::FeedDetailQuestionCell(HostView& cell, const NimbusContext& nimbus) {
  HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match()).padding({Side, 12, Side, 12});
  // The handler reads m_post when tapped, so it follows the latest fill. It holds nimbus by
  // reference, which must therefore outlive the row. An empty refGoto ends in a toast and opens
  // nothing.
  column.background(Paper).onTap([this, &nimbus] {
    const std::string worry = m_post["refGoto"].text();
    if (worry.empty()) return nimbus.toast("内容已被设置为仅求助者可见", 1);
    nimbus.host().navigator.open(worry, PageAnimation::None);
  });
  m_title = addText(column, "", 16, Ink, Weight::Bold).lines(0).lineSpacing(3).width(Dim::match());
  m_numbers = addText(column, "", 12, Quiet).marginTop(8);
  cell.add<HostView>().left(Side).right(Side).bottom(0).height(0.5).background(Line);
}

void FeedDetailQuestionCell::fillData(const Value& post) {
  m_post = post;
  m_title->text(post["title"].text());
  // A missing count falls back to "0", so a post without either reads "0人回复 · 0人浏览".
  m_numbers->text(post["answerNum"].text("0") + "人回复 · " + post["viewNum"].text("0") + "人浏览");
}

FeedDetailCommentNumCell::FeedDetailCommentNumCell(HostView& cell, std::string_view title) {
  const bool isPicked = title == PickedComments;
  HostView& row = cell.add<HostView>().width(Dim::match()).height(isPicked ? 52 : 44);
  m_title = addText(row, title, isPicked ? 12 : 14, Ink, Weight::Medium).left(Side).bottom(6);
}

void FeedDetailCommentNumCell::fillData(const Value& post) {
  // Overwrites the title given at construction. A heading made with PickedComments keeps its title
  // just as long as nobody fills it.
  m_title->text("全部评论 (" + countText(post["commentNum"].num()) + ")");
}

FeedDetailFooterCell::FeedDetailFooterCell(HostView& cell, std::function<void()> toggle) {
  HostLinearLayout& column = cell.add<HostLinearLayout>().width(Dim::match()).padding({0, 18, 0, 18});
  column.contentGravity({Align::Center, Align::Start});
  HostLinearLayout& title = column.add<HostLinearLayout>().across().gap(4).onTap(std::move(toggle));
  addText(title, "以下是折叠评论", 13, Quiet).centerY();
  m_arrow = title.add<HostImageView>().size(14, 14).centerY();
  m_note = addText(column, "部分评论可能包含无意义内容，平台折叠展示", 11, Faint).marginTop(6);
}

void FeedDetailFooterCell::fillData(bool isOpen) {
  // The arrow names what a tap will do: an open section shows the fold image, a closed one the
  // unfold image. The note takes up room only while open.
  m_arrow->image(isOpen ? "nimbus_fold" : "nimbus_unfold");
  m_note->gone(!isOpen);
}

void showNoComments(NoResultView& view, bool failed, const std::function<void()>& refresh) {
  // Height, margin and refresh are set for both cases, because one view may show a failure first
  // and an empty list after the next request.
  view.height(failed ? ErrorHeight : EmptyHeight).marginTop(failed ? 30 : 0).refreshNetError(failed);
  view.blockClickRefresh(failed ? refresh : nullptr);
  if (!failed) view.title("暂无评论").description("这条电波还没有收到回音");
}

}  // namespace kx::nimbus
