/*
 * Shows one post from nearby with a few picked comments, as a table of four sections fed by a
 * single request. The answer goes through fillData, which stores the post, fills the author in the
 * bar and hands the comments to m_comments; a change there reloads the table, which then asks
 * rows, create and fill for what to show. These read m_post and m_comments afresh, so both must be
 * up to date before a reload. Taps mostly open an address found in the post, leave the nearby
 * feature and are recorded.
 */
#include "nimbus/pages/detail/FeedNearbyDetailView.h"

#include <utility>

#include "foundation/page/PageParams.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/NoMoreDataCell.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "nimbus/pages/detail/DetailRows.h"
#include "nimbus/pages/detail/NearbyCard.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double PlayAfter = 0.5, BackWidth = 51, AuthorWidth = 200, EntranceTop = 90;
constexpr Color PaleBronze{236, 188, 145};
constexpr std::string_view NearbyKinds[] = {"PIC", "TEXT", "AUDIO"};

}  // namespace

FeedNearbyDetailView::FeedNearbyDetailView(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings),
      m_feedId(m_nimbus.params().text("feedid", m_nimbus.params().text("feedId"))),
      m_source(m_nimbus.params().text("source")) {
  if (m_feedId.empty()) {
    page.close();
    return;
  }
  m_post = Value::map({{"feedid", m_feedId}});  // until more is known
  // The callback uses m_table, which build creates later, so the comments must not change before
  // then.
  m_comments.emplace(m_nimbus, PostComments::Options{.feedId = m_feedId},
                     [this](PostComments::Change) { m_table->reload(); });
  m_owner.emplace(CommentOwner{
      m_nimbus, [this](CommentAction action, const Value& comment, const Value&) { commentTapped(action, comment); },
      false, m_nimbus.user().id()});
  // Follows the comments and the owner, because it makes this object the table's adapter and rows
  // reads m_comments without testing it.
  build();
  request();
}

void FeedNearbyDetailView::build() {
  PageWindow& window = m_nimbus.page().window();
  const HostSystem& system = m_nimbus.host().system;
  window.background(Paper).statusBarByLook();
  m_table = window.add<HostTableView>().indicator(false).contentInset({0, 0, 0, 50}).adapter(m_life, *this);
  m_table->left(0).right(0).top(system.statusBarHeight + NavView::Height).bottom(EntranceTop);
  addNearbyEntrance(window, [this] {
    lead("nimbusGoto");
    record(NearbyArea::Entrance);
  });
  buildBar();
}

void FeedNearbyDetailView::buildBar() {
  PageHost& page = m_nimbus.page();
  NavView& bar = page.window().add<NavView>(page).onBack([this] {
    m_nimbus.page().close();
    leaveNearby(m_nimbus.host());
  });
  // Offered only if the page was opened with showMore=1. The tappable strip starts at 51 + 200 =
  // 251, where the author's area ends, and runs to the right edge, so the two do not overlap.
  if (m_nimbus.params().num("showMore") == 1) {
    HostView& more = bar.add<HostView>().left(BackWidth + AuthorWidth).right(0).height(NavView::Height).bottom(0);
    more.add<HostImageView>().image("more_gray").size(24, 24).right(Side).centerY();
    more.onTap([this] {
      m_nimbus.app().openGoto(m_post["showMoreGoto"].text());
      record(NearbyArea::More);
    });
  }
  // Hidden until fillData finds a userVo, which keeps an empty photo and name off the bar.
  m_author = bar.add<HostView>().size(AuthorWidth, 40).left(BackWidth).bottom(2).gone().onTap([this] {
    lead("userAction");
    record(NearbyArea::Author);
  });
  m_photo = m_author->add<HostImageView>().size(40, 40).corner(20).background(Line).left(0);
  m_name = addText(*m_author, "", 16, Ink, Weight::Medium).left(48).right(0).top(0);
  addText(*m_author, "来自小云穹", 9, white(), Weight::Semibold)
      .align(Align::Center)
      .size(53, 12)
      .corner(6)
      .background(PaleBronze)
      .left(48)
      .bottom(3);
}

// ---- Loading

void FeedNearbyDetailView::request() {
  // A post that is gone ends the page's work; another failure fills the comments as failed, which
  // brings up the row with the refresh that calls this again. An ok answer without a map changes
  // nothing.
  m_nimbus.api().call(URLType::RecommendFeedDetail, {{"feedId", m_feedId}}, m_life, [this](const ApiReply& reply) {
    if (reply.code == Refusal::PostGone) return m_comments->leaveLostPost();
    if (!reply.ok) return m_comments->fill({}, true);
    if (reply.reply["data"].isMap()) fillData(reply.data);
  });
}

void FeedNearbyDetailView::fillData(const Value& loaded) {
  // The audio view reads from_source from the post when it records a tap, so the page's source is
  // written into the copy.
  const Value post = m_post = m_nimbus.posts().takeAlone(loaded.copy().set("from_source", m_source));
  // Set before the comments are filled, since a reload asks rows for it.
  m_hasHeading = post["commentNum"].num() > 0;
  const Value author = post["userVo"];
  m_author->gone(!author);
  m_photo->image(pictureOf(m_nimbus, author["photo"].text()));
  m_name->text(author["name"].text());
  // The voice belongs to a table cell that the page holds no reference to, hence an event. It is
  // posted after a delay, because the audio view listens only from its construction on and an
  // earlier event would find nobody.
  if (!post["audioFeedVo"]["guid"].text().empty() && m_nimbus.params().num("playAudio") == 1) {
    m_nimbus.page().after(PlayAfter, m_life,
                          [this] { m_nimbus.host().events.post("NIMBUS_BUSINESS_AUDIO_AUTO_PLAY", eventMessage()); });
  }
  m_comments->countFor(post);
  m_comments->fill(post["commentList"], false);
  recordView();
}

void FeedNearbyDetailView::recordView() {
  const auto& enter = m_nimbus.host().statistics.pageEnter;
  // The flag is set first, even if the host has no pageEnter. A refresh that fills the page again
  // is therefore not recorded as a second visit.
  if (std::exchange(m_isRecorded, true) || !enter) return;
  // status is 1 just for a loginNimbusUser that equals true; a missing value gives 0.
  enter(Value::map({{"require_id", "13567"},
                    {"page", "nearbyfeed.wave_detail"},
                    {"args", Value::map({{"doc_id", m_post["feedid"].text()},
                                         {"avatar_id", m_post["userId"].text()},
                                         {"source", m_source},
                                         {"status", m_post["loginNimbusUser"] == Value(true) ? 1 : 0}})}}));
}

// ---- Taps

void FeedNearbyDetailView::lead(std::string_view gotoKey) {
  m_nimbus.app().openGoto(m_post[gotoKey].text());
  leaveNearby(m_nimbus.host());
}

void FeedNearbyDetailView::record(NearbyArea area) const { recordNearbyClick(m_nimbus.host(), m_post, area, m_source); }

void FeedNearbyDetailView::commentTapped(CommentAction action, const Value& comment) {
  // Removes the comment on the spot and skips the record below, as nobody is led anywhere.
  if (action == CommentAction::DeleteDirectly) return m_comments->remove(comment);
  if (action == CommentAction::Avatar) {
    leaveNearby(m_nimbus.host());
    m_nimbus.app().openGoto(comment["user"]["action"].text());
  } else {
    lead("commentGoto");
  }
  record(NearbyArea::Comment);
}

// ---- Rows

int FeedNearbyDetailView::rows(int section) {
  switch (Section(section)) {
    // Before the answer m_post holds just the id, so the kind is empty, the count is 0 and there
    // is no row. The same goes for a kind outside the three. The comparison turns a match into
    // exactly one row.
    case Post: return std::ranges::count(NearbyKinds, m_post["feedTypeEnum"].text()) > 0;
    case Heading: return m_hasHeading;
    case Comments: return m_comments->comments().size();
    // The last row is absent only while there are no comments and hasNone does not yet say so.
    default: return m_comments->hasNone() || !m_comments->comments().empty();
  }
}

void FeedNearbyDetailView::create(HostCell& cell) {
  // The id starts with the section's digit: "0PIC" gives '0' - '0' = 0, the post. This holds while
  // section numbers have one digit. The kind behind it keeps cells for pictures, text and voice
  // apart when they are reused.
  switch (Section(cell.reuseId()[0] - '0')) {
    case Post: {
      const std::string text = m_nimbus.params().text("showTime", "刚刚推荐");
      // Reads m_post at the time of the tap, so a card that outlives a refresh acts on the new
      // post.
      return void(cell.make<NearbyCard>(m_nimbus, text, [this](std::string_view action, const Value& info) {
        if (action == ActionType::cell) return lead("interactionGoto");
        m_nimbus.actions().handleFeedAction(action, m_post, info);
      }));
    }
    case Heading: return void(cell.make<FeedDetailCommentNumCell>(PickedComments));
    case Comments: return void(cell.make<FeedNearbyDetailCommentCell>(*m_owner));
    default:
      // fill finds these two by position and casts the first, so their order must not change.
      cell.add<NoResultView>().width(Dim::match());
      cell.add<NoMoreDataCell>().updateTip("查看更多评论").onTap([this] { lead("interactionGoto"); });
  }
}

void FeedNearbyDetailView::fill(HostCell& cell, RowAt at) {
  if (auto* const card = cell.find<NearbyCard>()) return card->fillData(m_post);
  if (auto* const row = cell.find<FeedNearbyDetailCommentCell>()) return row->fillData(m_comments->comments()[at.row]);
  // The heading ends here unfilled and so keeps the title it was created with.
  if (at.section != End) return;
  const bool isEmpty = m_comments->hasNone();
  auto& none = static_cast<NoResultView&>(*cell.children()[0]);
  showNoComments(none, m_comments->hasFailed(), [this] { request(); });
  // Exactly one of the two shows: the empty or failed view, or the link to more comments.
  none.gone(!isEmpty);
  cell.children()[1]->gone(isEmpty);
}

}  // namespace kx::nimbus
