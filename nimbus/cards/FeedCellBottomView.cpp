#include "nimbus/cards/FeedCellBottomView.h"

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/VelaWidgets.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

std::string countOr(double count, std::string_view none) { return count > 0 ? formatNumber(count) : std::string(none); }

HostImageView& iconOf(const HostView& button) { return static_cast<HostImageView&>(*button.children()[0]); }

}  // namespace

FeedCellBottomView::FeedCellBottomView(HostView& parent, const CardOwner& owner, CardAct act)
    : m_owner(owner),
      m_act(std::move(act)),
      m_view(parent.add<HostView>().width(Dim::match()).height(48).swallow()),
      m_buttons(m_view->add<HostLinearLayout>().across().height(Dim::match()).padding({7, 0, 0, 0}).left(0)),
      m_likeButton(addButton("nimbus_like", ActionType::like)),
      m_dislikeButton(addButton("nimbus_dislike", ActionType::disLike)),
      m_commentButton(addButton("nimbus_comment", ActionType::comment)),
      m_shareButton(addButton("nimbus_share", ActionType::share)),
      m_likes(owner.nimbus.page(), *m_likeButton, "点赞", 13),
      m_dislikes(addCount(*m_dislikeButton)),
      m_comments(addCount(*m_commentButton)),
      m_shares(addCount(*m_shareButton)),
      m_meteors(*m_view, owner, m_act) {
  m_likes.textColor(Quiet, Brand);
  m_likes.contentView().height(Dim::match());
}

HostLinearLayout& FeedCellBottomView::addButton(std::string_view icon, std::string_view action) {
  HostLinearLayout& button =
      m_buttons->add<HostLinearLayout>().across().height(Dim::match()).minWidth(64).padding({8, 0, 8, 0});
  button.add<HostImageView>().image(icon).size(22, 22).marginRight(4).centerY();
  return button.onTap([this, action] { tapped(action); });
}

HostLabel& FeedCellBottomView::addCount(HostView& button) { return addText(button, "", 13, Quiet).centerY(); }

void FeedCellBottomView::tapped(std::string_view action) {
  const Host& host = m_owner.nimbus.host();
  if (action == ActionType::like) {
    if (m_likeBusy) return;
    if (m_like) return m_like();
  }
  m_act(action, {});
  const bool inDetail = m_owner.from == SourceFrom::feed_detail;
  const bool inLists = m_owner.from == SourceFrom::feed || m_owner.from == SourceFrom::trends;
  if (action == ActionType::share && inDetail) {
    recordClick(host, {.requireId = "16014", .page = "orbelle.content_detail", .action = "list.repost"});
  } else if (action == ActionType::share || (action == ActionType::comment && inLists)) {
    handleClickAreaAction(host, action, m_logmap, m_owner.from);
  }
}

// ---- A post

void FeedCellBottomView::setInfo(const Value& post, const Value& logmap) {
  m_post = post;
  m_logmap = logmap;
  m_shown.restart();
  m_owner.nimbus.posts().watch(post, m_shown, [this](const Value& news) { heard(news); });
  m_likeBusy = false;
  m_owner.nimbus.host().lastTap.guard(*m_view, "post " + post["feedid"].text() + " " + post["commentid"].text());
  showCounts();
  if (!m_like) m_meteors.setInfo(post);
  showDislike();
  showShares();
}

void FeedCellBottomView::aboutComment(std::function<void()> like) {
  m_like = std::move(like);
  m_meteors.contentView().gone();
}

void FeedCellBottomView::showCounts() {
  showLikes({isOne(m_post["isLike"]), int(m_post["likeNum"].num())});
  showComments(m_post["commentNum"].num());
}

void FeedCellBottomView::showLikes(Likes likes) {
  iconOf(*m_likeButton).image(likes.liked ? "nimbus_liked" : "nimbus_like");
  m_likes.setCount(likes.count);
  m_likes.setSelected(likes.liked);
}

void FeedCellBottomView::showComments(double count) { m_comments->text(countOr(count, "评论")); }

void FeedCellBottomView::showShares() {
  m_shareButton->gone(!m_post["share"]);
  m_shares->text(countOr(m_post["shareNum"].num(), "转发"));
}

void FeedCellBottomView::showDislike() {
  const bool disliked = isOne(m_post["isDislike"]);
  m_dislikeButton->gone(m_post["userRole"].num() != 1);
  iconOf(*m_dislikeButton).image(disliked ? "nimbus_disliked" : "nimbus_dislike");
  m_dislikes->text(disliked ? "1" : "踩");
}

// ---- What the service has agreed to

void FeedCellBottomView::changeLikes(Likes likes) {
  m_owner.nimbus.app().doShake();
  HostImageView& icon = iconOf(*m_likeButton).image(likes.liked ? "nimbus_liked" : "nimbus_like");
  m_likeBusy = true;
  m_owner.nimbus.page()
      .animate(icon)
      .scale(likes.liked ? 1.7 : 0.5, 1)
      .curve(Curve::Overshoot)
      .seconds(0.4)
      .onEnd(m_life, [this](bool) { m_likeBusy = false; })
      .start();
  if (likes.liked) {
    m_likes.increase();
  } else {
    m_likes.decrease();
  }
  if (likes.count != m_likes.count()) showLikes(likes);
}

void FeedCellBottomView::heard(const Value& news) {
  const std::string type = news["types"].text();
  if (type == "star") m_meteors.heard(news);
  if (type == "isReward" && !m_like) m_meteors.show();
  if (type == "like" && !m_like) changeLikes({isOne(m_post["isLike"]), int(m_post["likeNum"].num())});
  if (type == "comment" && !m_like) showComments(m_post["commentNum"].num());
  if (type == "counts" && !m_like) showCounts(), m_meteors.show();
  if (type == "share" || type == "counts") showShares();
  if (type == "dislike") m_owner.nimbus.app().doShake();
  if (type == "dislike" || type == "counts") showDislike();
}

}  // namespace kx::nimbus
