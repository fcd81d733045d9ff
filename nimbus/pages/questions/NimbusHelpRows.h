#pragma once
#include <functional>
#include <memory>

#include "nimbus/pages/questions/WorryText.h"
#include "platform/time/Lifetime.h"

namespace kx::nimbus {

// The orders in which answers are listed, and what the service calls them.
enum class AnswerSortType : std::uint8_t { Default, New };
std::string_view nameOf(AnswerSortType sort);
std::string_view titleOf(AnswerSortType sort);

// The worry itself, at the head of its page, and below it how many have answered.
class NimbusHelpHeaderCell {
 public:
  // `sorts` is asked for another order than the shown one.
  NimbusHelpHeaderCell(HostView& cell, NimbusContext& nimbus, std::function<void(AnswerSortType)> sorts);
  // `listed` answers stand below it: some may have come since the worry was counted.
  void fillData(const Value& worry, int listed, AnswerSortType sort);

 private:
  void buildAuthor(HostLinearLayout& column);
  void buildCounts(HostLinearLayout& column);
  void buildSection(HostLinearLayout& column);
  void showShares();
  void share();
  void chooseSort();

  NimbusContext& m_nimbus;
  const std::function<void(AnswerSortType)> m_sorts;
  Value m_worry;
  AnswerSortType m_sort = AnswerSortType::Default;
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_name, m_time, m_private, m_counts, m_shares, m_answers, m_sortName;
  std::unique_ptr<WorryText> m_text;
  Ref<HostLinearLayout> m_share, m_sortButton;
  Lifetime m_shown;  // as long as it shows this worry
  Lifetime m_life;
};

// One answer, with what the asker said to it.
class NimbusHelpAnswerCell {
 public:
  NimbusHelpAnswerCell(HostView& cell, NimbusContext& nimbus);
  void fillData(const Value& answer, bool isFirst);

 private:
  NimbusContext& m_nimbus;
  Value m_answer;
  Ref<HostView> m_line;
  Ref<HostImageView> m_avatar, m_emotion, m_asker;
  Ref<HostLabel> m_name, m_text, m_label, m_reply, m_info, m_thanked;
  Ref<HostLinearLayout> m_box;
};

// What can be said to a worry, at the foot of its page: 1 comforts, 2 is angry, 0 only answers.
class NimbusHelpAnswerOperationView : public Chained<NimbusHelpAnswerOperationView, HostView> {
 public:
  static constexpr double Height = 90;
  NimbusHelpAnswerOperationView(NimbusContext& nimbus, std::function<void(int emotion)> answers);

 private:
  Lifetime m_life;
};

}  // namespace kx::nimbus
