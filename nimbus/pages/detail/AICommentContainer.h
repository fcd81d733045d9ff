#pragma once
#include "nimbus/pages/detail/AICommentPanels.h"
#include "platform/values/Ids.h"

namespace kx::nimbus {

// The comment assistant, at the lower edge of a post's page: the service proposes comments that a tap sends. It stands
// folded into one line, or expanded over the list.
class AICommentContainer : public Chained<AICommentContainer, HostView> {
 public:
  struct Actions {
    std::function<void(const std::string& text, const Value& logMap)> send;
    std::function<void()> write;  // the reader wants words of his own
  };
  AICommentContainer(NimbusContext& nimbus, Actions actions);  // a child of the window

  void initData(const PostId& feedId);                            // shows it, and asks for proposals
  void expandAtStart() { m_isFolded = m_isShown && m_isFolded; }  // the post has no comments yet
  void foldPanel();
  void makeWay(bool isWriting);                           // the input bar needs the place
  void afterCommented(const std::string& text, bool ok);  // a proposal was sent

 private:
  void build();
  void requestAIComment(std::string_view source, const Value& logMap = {});
  void updateResultData(const Value& data);
  void setState(AIState state);
  void syncData();
  void turn(bool fold);
  void expand();
  void send(const Value& proposal, std::string_view from);
  void showTips();
  void hideTips();

  NimbusContext& m_nimbus;
  const Actions m_actions;
  AIProposals m_proposals;
  PostId m_feedId;
  std::string m_tipsKey;
  Value m_logMap;
  bool m_isShown = false, m_isFolded = true, m_isBusy = false;
  bool m_isLoading = false;  // proposals, of which there are few in a day
  bool m_isWriting = false;  // words of his own
  bool m_isBlank = false;    // all proposals have been used
  std::string m_usedUpOn;    // the day of which there are no more

  Ref<HostView> m_mask, m_stage, m_tips;
  Ref<HostLinearLayout> m_box;
  Ref<HostImageView> m_arrow;
  Ref<AIChatPanel> m_panel;
  Ref<AIOneLinePanel> m_line;
  Lifetime m_tipsLife, m_turning, m_life;
};

}  // namespace kx::nimbus
