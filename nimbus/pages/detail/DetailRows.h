#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

// The rows around a post and its comments.
namespace kx::nimbus {

class NimbusContext;
class NoResultView;

// The worry that an answer is about.
class FeedDetailQuestionCell {
 public:
  FeedDetailQuestionCell(HostView& cell, const NimbusContext& nimbus);
  void fillData(const Value& post);

 private:
  Value m_post;
  Ref<HostLabel> m_title, m_numbers;
};

inline constexpr std::string_view PickedComments = "精选评论";

// Above the comments. Without a number it stands for those that the service has picked.
class FeedDetailCommentNumCell {
 public:
  FeedDetailCommentNumCell(HostView& cell, std::string_view title);
  void fillData(const Value& post);

 private:
  Ref<HostLabel> m_title;
};

// Below them: opens and closes what the service has folded.
class FeedDetailFooterCell {
 public:
  FeedDetailFooterCell(HostView& cell, std::function<void()> toggle);
  void fillData(bool isOpen);

 private:
  Ref<HostImageView> m_arrow;
  Ref<HostLabel> m_note;
};

// In place of the comments, when there are none or they could not be had.
void showNoComments(NoResultView& view, bool failed, const std::function<void()>& refresh);

}  // namespace kx::nimbus
