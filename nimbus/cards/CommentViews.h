#pragma once
#include <array>
#include <functional>

#include "nimbus/cards/CardOwner.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// The marks that the service gives somebody, in its own colours.
void showUniformLabels(HostLinearLayout& row, const Value& user);

// Who wrote a comment, with all that marks him.
class CommentAuthor {
 public:
  CommentAuthor(HostView& parent, const NimbusContext& nimbus, double picture);
  void fillData(const Value& comment);
  HostLinearLayout& row() const { return *m_row; }

 private:
  const NimbusContext& m_nimbus;
  Ref<HostLinearLayout> m_row, m_badges;
  Ref<HostImageView> m_photo;
  Ref<HostLabel> m_name, m_owner, m_mark;
};

// The comment that the service has picked for a post, and the first answer to it.
class FeedCellHotView {
 public:
  FeedCellHotView(HostView& parent, NimbusContext& nimbus, std::function<void()> tapped);
  void fillData(const Value& post);  // nothing to show without a "commentItem"

 private:
  void show();
  void requestCommentLike();

  NimbusContext& m_nimbus;
  Value m_post;
  Ref<HostLinearLayout> m_view, m_reply;
  CommentAuthor m_author;
  Ref<HostImageView> m_heart;
  Ref<HostLabel> m_text, m_replyText, m_more, m_likes;
  std::unique_ptr<CommentAuthor> m_replier;
  Lifetime m_shown;  // as long as it shows this post
  Lifetime m_life;
};

// The first comments under a post, a line each.
class FeedCellBottomCommentView {
 public:
  FeedCellBottomCommentView(HostView& parent, const CardOwner& owner, std::function<void()> tapped);
  void fillData(const Value& post);  // nothing to show without a "commentList"

 private:
  struct OuterCommentView {
    Ref<HostLinearLayout> line;
    Ref<HostLabel> name, mark, text;
  };
  void showAll(const Value& comments);
  void show(const OuterCommentView& line, const Value& comment);

  const CardOwner& m_owner;
  Ref<HostLinearLayout> m_view;
  std::array<OuterCommentView, 3> m_lines;
  Lifetime m_shown;  // as long as it shows this post
};

}  // namespace kx::nimbus
