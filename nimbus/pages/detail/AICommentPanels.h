#pragma once
#include <functional>
#include <string>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/HostTableView.h"

// The two faces of the comment assistant.
namespace kx::nimbus {

class NimbusContext;

enum class AIState : std::uint8_t { Loading, Success, Error, NoTimes };

// What both show, and whom they tell. The assistant holds it.
struct AIProposals {
  Record texts = Value::list();
  std::function<void(const Value& proposal, std::string_view from)> send;
  std::function<void()> expand = {}, fold = {}, retry = {}, refresh = {};
};

// All proposals, with what is left of them for today.
class AIChatPanel : public Chained<AIChatPanel, HostView> {
 public:
  static constexpr double Height = 332;
  AIChatPanel(NimbusContext& nimbus, const AIProposals& proposals);

  void setState(AIState state);
  void reload() { m_list->reload(); }
  void remain(std::int64_t count);
  void reason(std::string_view text) { m_reason->text(text); }
  void noTimes(std::string_view title, std::string_view words);  // empty ones leave what stands there

 private:
  const AIProposals& m_proposals;
  Ref<HostView> m_loading, m_error, m_noTimes, m_remain;
  Ref<HostLinearLayout> m_texts;
  Ref<HostLabel> m_reason, m_noTimesTitle, m_noTimesWords, m_count;
  Ref<HostImageView> m_refresh;
  Ref<HostSvgaPlayer> m_waves;
  Ref<HostTableView> m_list;
};

// The same in one line.
class AIOneLinePanel : public Chained<AIOneLinePanel, HostLinearLayout> {
 public:
  static constexpr double Height = 45;
  AIOneLinePanel(NimbusContext& nimbus, const AIProposals& proposals, bool isNew);

  void setState(AIState state);
  void reload() { m_list->reload(); }
  void noTimes(std::string_view title) { m_noTimes = title; }

 private:
  void shrinkTitle(PageHost& page, HostLabel& title);

  std::string m_noTimes = "抱歉，明天再来吧";
  Ref<HostSvgaPlayer> m_face;
  Ref<HostLabel> m_info;
  Ref<HostTableView> m_list;
  Lifetime m_life;
};

}  // namespace kx::nimbus
