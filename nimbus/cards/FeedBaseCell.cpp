#include "nimbus/cards/FeedBaseCell.h"

#include "foundation/logs/RecordUtils.h"
#include "nimbus/cards/starRewardTip.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"

namespace kx::nimbus {
namespace {

constexpr int LeastRecordedComments = 2;

bool hasHotComment(const Value& item) {
  const auto theme = CellType(item["theme"].whole(int(CellType::EmptyCell)));
  return theme == CellType::TextCell || theme == CellType::ImageCell || theme == CellType::VoteCell;
}

}  // namespace

struct FeedBaseCell::Extras {
  FeedCellHotDiscussionView discussion;
  FeedCellHotView hot;
  FeedCellNimbPartyView tail;
};

FeedBaseCell::FeedBaseCell(HostView& cell, const CardOwner& owner, ContentView::Kind kind)
    : m_owner(owner),
      m_column(cell.add<HostLinearLayout>().width(Dim::match()).padding({0, 15, 0, 0}).background(Paper).onTap([this] {
        cardTapped();
      })),
      m_info(*m_column, owner.nimbus, acting()),
      m_content(*m_column, owner.nimbus, acting(), kind) {}

FeedBaseCell::~FeedBaseCell() = default;

void FeedBaseCell::addExtras() {
  m_extras.reset(new Extras{{*m_column, nimbus()},
                            {*m_column, nimbus(),
                             [this] {
                               const Value comment = m_post["commentItem"];
                               recordClick(nimbus().host(),
                                           {.requireId = "16948",
                                            .page = "orbelle.home",
                                            .action = "content.hotreview",
                                            .args = Value::map({{"orvane_id", comment["user"]["userId"].text()},
                                                                {"ele_wave_id", comment["commentid"].text()}})});
                               act(ActionType::cell);
                             }},
                            {*m_column, m_owner}});
}

void FeedBaseCell::addBottom() {
  m_bottom = std::make_unique<FeedCellBottomView>(*m_column, m_owner, acting());
  m_comments = std::make_unique<FeedCellBottomCommentView>(*m_column, m_owner, [this] { act(ActionType::cell); });
  m_column->add<HostView>().width(Dim::match()).height(8).background(Panel);
}

void FeedBaseCell::hideBottom() {
  m_bottom->contentView().gone();
  m_comments->fillData({});
}

// ---- Taps

void FeedBaseCell::recordCard(std::string_view requireId, std::string_view action) const {
  recordClick(nimbus().host(),
              {.requireId = requireId, .page = "orbelle.home", .action = action, .logId = m_logid, .args = m_logmap});
}

void FeedBaseCell::cardTapped() {
  act(ActionType::cell);
  if (m_logmap.empty()) return;
  const bool trends = m_owner.from == SourceFrom::trends;
  recordClick(nimbus().host(), {.requireId = trends ? "17150" : "15508",
                                .page = trends ? "orbelle.hotdyn" : "orbelle.home",
                                .action = trends ? "content.hotdyn" : "list.content",
                                .logId = m_logid,
                                .args = m_logmap});
}

void FeedBaseCell::act(std::string_view action, const Value& info) {
  m_owner.act(action, m_post, info);
  if (action == ActionType::avatar && !m_logmap.empty()) recordCard("16077", "list.avatar");
  if (action == ActionType::star && nimbus().user().isRegistered)
    checkStarRewardTip(nimbus(), m_bottom->contentView(), int(info["count"].num()));
  if (action == ActionType::audio) {
    nimbus().player().uploadPlayAudioFeed(m_post.has("feedid") ? m_post["feedid"].text() : m_post["feedId"].text());
    handleClickAreaAction(nimbus().host(), action, m_logmap);
  }
  if (action == ActionType::answer) handleClickAreaAction(nimbus().host(), action, m_logmap, m_owner.from);
}

// ---- Filling

void FeedBaseCell::fillData(const Value& item, int row) {
  m_post = postOf(item);
  m_logmap = item["logmap"].isMap() ? item["logmap"].copy() : Value::map();
  if (!m_logmap.empty()) m_logmap.set("is_register", nimbus().user().isRegistered ? "1" : "0");
  m_logid = item["logid"].text();
  const bool inFeed = m_owner.from == SourceFrom::feed;
  m_info.setInfo(m_post, subtitle(), {m_owner.from, m_logmap, row});
  m_current.restart();
  nimbus().posts().watch(m_post, m_current, [this](const Value&) { m_info.subtitleLabel->text(subtitle()); });
  m_content.updateDataAndView(m_post, m_owner.from, m_logmap, row);
  if (m_extras) fillExtras(item);
  m_bottom->setInfo(m_post, m_logmap);
  m_comments->fillData(inFeed ? m_post : Value());
  if (inFeed) recordComments();
}

std::string FeedBaseCell::subtitle() const {
  const bool isRecommended = m_owner.from == SourceFrom::feed && m_post.has("recommendTimeFormat");
  return m_post[isRecommended ? "recommendTimeFormat" : "createTimeFormat"].text();
}

void FeedBaseCell::fillExtras(const Value& item) {
  const std::string_view from = m_owner.from;
  const bool inLists = from == SourceFrom::feed || from == SourceFrom::trends;
  m_extras->discussion.fillData(m_post, m_logmap);
  m_extras->hot.fillData(hasHotComment(item) && inLists ? m_post : Value());
  m_extras->tail.fillData(!from.empty() && from != SourceFrom::trends ? m_post["tailVo"] : Value(), m_logmap);
}

void FeedBaseCell::recordComments() const {
  const Value comments = m_post["commentList"];
  if (comments.size() < LeastRecordedComments) return;
  for (const Value& comment : comments.items()) {
    recordExposure(nimbus().host(), {.requireId = "12468",
                                     .page = "orbelle.home",
                                     .action = "list.comment",
                                     .args = Value::map({{"feedid", m_post["feedid"]},
                                                         {"feedOwnerId", m_post["userId"]},
                                                         {"commentid", comment["commentid"]},
                                                         {"commentOwnerId", comment["user"]["userId"]}})});
  }
}

}  // namespace kx::nimbus
