#include "nimbus/cards/CommentViews.h"

#include <algorithm>

#include "foundation/logs/RecordUtils.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::nimbus {
namespace {

constexpr Color Red{255, 97, 97}, PaleRed{255, 234, 234};

}  // namespace

void showUniformLabels(HostLinearLayout& row, const Value& user) {
  row.removeAll();
  for (const Value& label : user["uniformLabels"]["list"].items()) {
    const std::string ink = label["text_color"].text(), ground = label["bg_color"].text(), icon = label["img"].text();
    const bool own = !ink.empty() && !ground.empty();
    HostLinearLayout& pill =
        row.add<HostLinearLayout>().across().height(14).padding({4, 0, 4, 0}).corner(7).marginLeft(5);
    pill.background(own ? StringRGB(ground) : PaleRed);
    if (!icon.empty()) pill.add<HostImageView>().image(icon).size(7, 8).marginRight(2).centerY();
    addText(pill, label["text"].text(), 9, own ? StringRGB(ink) : Red, Weight::Medium).centerY();
  }
}

// ---- Author

CommentAuthor::CommentAuthor(HostView& parent, const NimbusContext& nimbus, double picture)
    : m_nimbus(nimbus), m_row(parent.add<HostLinearLayout>().across().height(picture)) {
  m_photo = m_row->add<HostImageView>().size(picture, picture).corner(picture / 2).background(Line).marginRight(6);
  m_name = addText(*m_row, "", 13, Soft).centerY();
  m_owner = addBadge(*m_row, "星主", {137, 177, 255});
  m_mark = addBadge(*m_row, "", {255, 151, 105});
  m_badges = m_row->add<HostLinearLayout>().across().height(14).centerY().priority(1);
}

void CommentAuthor::fillData(const Value& comment) {
  const Value user = comment["user"];
  m_photo->image(pictureOf(m_nimbus, user["photo"].text()));
  m_name->text(nameOf(user));
  m_owner->gone(!sameId(comment["owner"], user["userId"]));
  const std::string mark = user["label"].text();
  setLabelStyle(*m_mark, mark);
  m_mark->gone(mark.empty());
  showUniformLabels(*m_badges, user);
}

// ---- The picked comment

FeedCellHotView::FeedCellHotView(HostView& parent, NimbusContext& nimbus, std::function<void()> tapped)
    : m_nimbus(nimbus),
      m_view(parent.add<HostLinearLayout>()
                 .left(15)
                 .right(15)
                 .marginTop(10)
                 .padding({12, 10, 12, 10})
                 .corner(8)
                 .background(Panel)
                 .onTap(std::move(tapped))),
      m_author(m_view->add<HostView>().width(Dim::match()).height(22), nimbus, 22) {
  HostView& head = *m_view->children()[0];
  m_author.row().left(0).right(70);
  HostLinearLayout& like = head.add<HostLinearLayout>().across().height(Dim::match()).right(0).centerY().onTap([this] {
    requestCommentLike();
  });
  m_likes = addText(like, "", 12, Quiet).centerY().marginRight(4);
  m_heart = like.add<HostImageView>().size(18, 18).centerY();
  m_text = addText(*m_view, "", 14).lines(2).lineSpacing(2).emotes().width(Dim::match()).marginTop(8);

  m_reply = m_view->add<HostLinearLayout>().width(Dim::match()).marginTop(8).padding({10, 0, 0, 0});
  m_replier = std::make_unique<CommentAuthor>(*m_reply, nimbus, 18);
  m_replyText = addText(*m_reply, "", 13, Soft).lines(2).emotes().width(Dim::match()).marginTop(4);
  m_more = addText(*m_view, "", 12, Brand).marginTop(8);
}

void FeedCellHotView::fillData(const Value& post) {
  m_post = post;
  m_nimbus.host().lastTap.guard(*m_view, "comment " + post["commentItem"]["commentid"].text());
  m_shown.restart();
  m_nimbus.posts().watch(post, m_shown, [this](const Value&) { show(); });
  show();
}

void FeedCellHotView::show() {
  const Value comment = m_post["commentItem"];
  m_view->gone(!comment.isMap());
  if (!comment.isMap()) return;
  m_author.fillData(comment);
  m_text->text(comment["content"].text());
  const Value reply = comment["childs"][0];
  m_reply->gone(!comment.has("childs"));
  m_replier->fillData(reply);
  m_replyText->text(reply["content"].text());
  const std::int64_t replies = comment["childCount"].whole();
  m_more->gone(replies == 0).text("去看回复 " + std::to_string(replies) + "条");
  m_likes->text(formatNumber(std::max(0., comment["likeCount"].num())));
  m_heart->image(isOne(comment["isLike"]) ? "nimbus_liked" : "nimbus_like");
}

void FeedCellHotView::requestCommentLike() {
  const auto done = [&posts = m_nimbus.posts(), comment = m_post["commentItem"]](const ApiReply& reply, bool liked) {
    if (!reply.reply["data"].isMap() || isOne(comment["isLike"]) == liked) return;
    const double before = std::max(0., comment["likeCount"].num());
    const double count = std::max(0., before + (liked ? 1 : -1));
    posts.commentLiked(comment, Value::map({{"status", liked ? 1 : 0}, {"count", count}}));
  };
  m_nimbus.posts().likeComment(m_post["commentItem"], "", m_nimbus.life(), done);
}

// ---- The first comments

FeedCellBottomCommentView::FeedCellBottomCommentView(HostView& parent, const CardOwner& owner,
                                                     std::function<void()> tapped)
    : m_owner(owner),
      m_view(parent.add<HostLinearLayout>().width(Dim::match()).padding({15, 0, 15, 14}).onTap(std::move(tapped))) {
  for (OuterCommentView& each : m_lines) {
    each.line = m_view->add<HostLinearLayout>().across().width(Dim::match()).height(20).marginBottom(4);
    each.name = addText(*each.line, "", 12, Ink, Weight::Semibold).centerY().priority(1);
    each.mark = addBadge(*each.line, "抱抱团", {255, 151, 105}).marginLeft(4).marginRight(4);
    each.text = addText(*each.line, "", 12, Soft, Weight::Medium).emotes().centerY();
  }
  addText(*m_view, "查看全部评论", 12, Quiet);
}

void FeedCellBottomCommentView::fillData(const Value& post) {
  m_shown.restart();
  m_owner.nimbus.posts().watch(post, m_shown, [this, post](const Value& news) {
    if (news["types"].text() == "author") showAll(post["commentList"]);
  });
  showAll(post["commentList"]);
}

void FeedCellBottomCommentView::showAll(const Value& comments) {
  m_view->gone(comments.empty());
  for (int i = 0; i < int(m_lines.size()); ++i) {
    m_lines[i].line->gone(i >= comments.size());
    if (i < comments.size()) show(m_lines[i], comments[i]);
  }
}

void FeedCellBottomCommentView::show(const OuterCommentView& line, const Value& comment) {
  const std::string mark = comment["label"].text();
  line.name->text(nameOf(comment["user"]));
  line.mark->text(mark).gone(mark.empty());
  line.text->text("：" + comment["content"].text());
  line.line->onTap([this, comment] {
    m_owner.act(ActionType::cell, comment, {});
    recordClick(m_owner.nimbus.host(), {.requireId = "15306",
                                        .page = "orbelle.home",
                                        .action = "list.comment",
                                        .args = Value::map({{"feedid", comment["feedid"]},
                                                            {"feedOwnerId", comment["owner"]},
                                                            {"commentid", comment["commentid"]},
                                                            {"commentOwnerId", comment["toUserId"]}})});
  });
}

}  // namespace kx::nimbus
