#pragma once
#include <string>
#include <string_view>

#include "game_hall/core/HallContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

struct LevelKind;

// The user's place within a level; the numbers are the server's, whatever it calls them.
struct LevelProgress {
  std::int64_t level = 0;
  bool isFull = false;
  double start = 0, value = 0, next = 0;
  double share() const;  // of the way to the next level, from 0 to 1
};

// Explains one of the user's two levels: charm, which grows by gifts that he gets, or "flush", by gifts that he sends.
// The page's entry says which.
class KXWolfGamePersonLevelView final : public Page {
 public:
  KXWolfGamePersonLevelView(PageHost& page, const HallSettings& settings);

 private:
  void addHeader(HostView& column);
  void ask();
  void configViewWithData(const LevelProgress& now, const Value& levels);
  void showBadge(std::int64_t level);
  void updateBottomTipView(const Value& levels);
  void addEntry(std::size_t at);
  void addLevelRow(HostView& table, const Value& level) const;

  HallContext m_hall;
  const LevelKind& m_kind;
  Ref<HostView> m_badge, m_fill, m_missing;
  Ref<HostLabel> m_title, m_current, m_next;
  Ref<HostLinearLayout> m_tips;
  Lifetime m_question, m_life;
};

}  // namespace kx::hall
