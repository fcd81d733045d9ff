#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// What is asked of a comment.
enum class CommentAction : std::uint8_t { Avatar, Comment, Delete, DeleteDirectly, Like, ShowAll };

// What a list is to the comments in it. It outlives them.
struct CommentOwner {
  NimbusContext& nimbus;
  // `thread` is the comment in whose row it happened.
  std::function<void(CommentAction action, const Value& comment, const Value& thread)> act;
  bool isAnswerPage = false;
  std::string me;  // the reader, as the feature knows him
};

// One comment: who wrote it, when and what, and whether it is liked.
class CommentView {
 public:
  enum Kind : std::uint8_t { Thread, Reply, Folded, Featured };
  CommentView(HostView& parent, const CommentOwner& owner, Kind kind);

  void fillData(const Value& comment, const Value& thread);
  HostView& contentView() const { return *m_view; }

 private:
  void buildTitle(HostLinearLayout& column);
  void buildLikes();
  std::function<void()> acting(CommentAction action);

  const CommentOwner& m_owner;
  const Kind m_kind;
  Value m_comment, m_thread;
  Ref<HostView> m_view;
  Ref<HostImageView> m_photo, m_thumb;
  Ref<HostLinearLayout> m_labels;
  Ref<HostLabel> m_name, m_star, m_mark, m_text, m_time, m_delete, m_likes;
};

// A comment with its replies, and the way to more of them.
class FeedDetailCommentCell {
 public:
  FeedDetailCommentCell(HostView& cell, const CommentOwner& owner);
  void fillData(const Value& comment);
  const Value& comment() const { return m_comment; }
  void highlight();  // for a moment

 private:
  const CommentOwner& m_owner;
  Value m_comment;
  Ref<HostView> m_glow;
  Ref<HostLinearLayout> m_column, m_replies;
  Ref<HostLabel> m_more;
  std::unique_ptr<CommentView> m_view;
  std::vector<std::unique_ptr<CommentView>> m_children;
};

// One that the service has picked for readers from outside. All about it happens elsewhere.
class FeedNearbyDetailCommentCell {
 public:
  FeedNearbyDetailCommentCell(HostView& cell, const CommentOwner& owner);
  void fillData(const Value& comment);

 private:
  Value m_comment;
  Ref<HostLinearLayout> m_column;
  Ref<HostLabel> m_replies;
  Ref<HostView> m_line;
  CommentView m_view;
};

// A comment that the service has folded: it can be read, but neither liked nor answered.
class FeedDetailRubbishCell {
 public:
  FeedDetailRubbishCell(HostView& cell, const CommentOwner& owner);
  void fillData(const Value& comment) { m_view.fillData(comment, {}); }

 private:
  CommentView m_view;
};

}  // namespace kx::nimbus
