#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// A question to the readers of a post. Once they have voted they see how others did.
class VoteView {
 public:
  VoteView(HostView& parent, NimbusContext& nimbus, std::function<void(int option)> pictureTapped);

  void bindData(const Value& post, std::string_view sourceFrom, int row = 0);
  HostLinearLayout& contentView() const { return *m_view; }

 private:
  void showOptions();
  void addRow(const Value& option);
  void addTile(const Value& option, int position, int options);
  HostView& addBar(HostView& parent, const Value& option);
  void showComment();
  void vote(const Value& option);

  NimbusContext& m_nimbus;
  const std::function<void(int)> m_pictureTapped;
  Value m_post, m_info;
  std::string_view m_source;
  int m_row = 0;
  std::optional<std::string> m_votesFor;  // the post whose vote is on its way

  Ref<HostLinearLayout> m_view, m_options;
  Ref<HostImageView> m_badge, m_avatar;
  Ref<HostLabel> m_tips, m_question, m_hint, m_people;
  Ref<HostView> m_comment;
  Lifetime m_shown;  // as long as it shows this post
  Lifetime m_life;
};

}  // namespace kx::nimbus
