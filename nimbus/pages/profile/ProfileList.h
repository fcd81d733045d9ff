#pragma once
#include <functional>
#include <string>

#include "nimbus/cards/CardOwner.h"
#include "nimbus/core/widgets/PagedRows.h"
#include "platform/values/Ids.h"

namespace kx::nimbus {

// What somebody has written: his waves, his worries, his answers, or all in one. One list stands behind each tab of his
// page.
class ProfileList final : public PagedRows {
 public:
  enum Kind : std::uint8_t { Waves, Worries, Answers, Everything, PastShows };
  struct Options {
    Kind kind;
    UserId userId;
    bool isSimple = false;    // the app shows less
    bool playsFirst = false;  // the first voice that comes is heard
    std::function<void(const Value& profile, const Value& loginUser)> loaded = {};  // from the beginning
    std::function<void()> publish = {};
  };
  ProfileList(NimbusContext& nimbus, Options options);
  ~ProfileList() override { endRows(); }

  void startRequest() override;

 private:
  bool isOfAnswers() const { return m_options.kind == Worries || m_options.kind == Answers; }
  const Operation& operation() const override;
  Record fields(bool isRefresh) const override;
  Page pageOf(const Value& data, bool isRefresh) override;
  void playFirst(const Value& items);

  bool hasHead() const override;
  std::string kindOf(const Value& row) const override;
  void createRow(HostCell& cell) override;
  void fillRow(HostCell& cell, int row) override;
  void willAppear(HostCell& cell, RowAt at) override;
  bool saysNothing() const override { return isOfAnswers() || !m_isOwn; }
  void dressEmpty(NoResultView& view) override;
  void fillEmpty(NoResultView& view) override;

  Options m_options;
  CardOwner m_owner;
  double m_untilTime = 0;
  std::int64_t m_total = 0;
  bool m_isOwn = false;        // the page is the reader's
  bool m_isWriter = false;     // and so are the worries
  bool m_hasLostHead = false;  // there was nothing to count
  Lifetime m_life;
};

}  // namespace kx::nimbus
