#pragma once
#include <optional>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/ActionsPopWindow.h"
#include "nimbus/core/widgets/PagedRows.h"
#include "nimbus/pages/questions/NimbusHelpRows.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Ids.h"

namespace kx::nimbus {

// A worry and its answers, twenty at a time.
class AnswerRows final : public PagedRows {
 public:
  AnswerRows(NimbusContext& nimbus, PostId feedId);
  ~AnswerRows() override { endRows(); }

  void reloadHeaderView(const Value& worry);
  const Value& worry() const { return m_worry; }
  void answered(const Value& answer);
  void askIfMissed() {
    if (hasFailed()) renew();
  }

 private:
  const Operation& operation() const override;
  Record fields(bool isRefresh) const override;
  Value dataOf(const ApiReply& reply) const override;
  Page pageOf(const Value& data, bool isRefresh) override;
  void missed() override { m_sort = m_listed; }
  bool hasHead() const override { return true; }
  void createRow(HostCell& cell) override;
  void fillRow(HostCell& cell, int row) override;
  void dressEmpty(NoResultView& view) override;
  void fillEmpty(NoResultView& view) override;
  void willAppear(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;
  Value answerAt(int row) const { return items()[std::size_t(row)]["source"]; }
  void heard(const Value& news);  // of any post
  Value taken(const Value& row);  // with the answer as the page's posts keep it

  const PostId m_feedId;
  Value m_worry = Value::map();
  AnswerSortType m_sort = AnswerSortType::Default, m_listed = AnswerSortType::Default;  // as wished, and as it came
  double m_untilTime = 0;
  Lifetime m_life;
};

class NimbusHelpDetailPage final : public Page {
 public:
  NimbusHelpDetailPage(PageHost& page, const NimbusSettings& settings);

 private:
  void build();
  void joinFeed();
  void load();
  void requestWorry();  // an earlier answer is older than the news
  void answer(int emotion);
  void openMore();
  void chosen(MoreAction action);
  void change(const Operation& operation, std::string_view key, int value);

  NimbusContext m_nimbus;
  const PostId m_feedId;
  std::optional<AnswerRows> m_answers;
  Lifetime m_asking;  // for the worry
  Lifetime m_words;   // to begin an answer with
  Lifetime m_life;
};

}  // namespace kx::nimbus
