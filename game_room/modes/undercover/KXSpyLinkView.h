#pragma once
#include <string_view>

#include "platform/views/HostLabel.h"

namespace kx::room {

// What the middle of the table tells: the stage, how many play on each side, the own word, and the time that is left.
class KXSpyLinkView {
 public:
  explicit KXSpyLinkView(HostView& board);

  void updateLinkPanel(std::string_view title, std::string_view text);
  void updateRolePanel(int civilians, int undercover);
  void updateWord(std::string_view word);  // none: the panel hides
  void showTime(int seconds);
  void hideTime() { m_time->hidden(); }

 private:
  void buildStage(HostView& board);
  void buildRoles(HostView& board);
  void buildWord(HostView& board);

  Ref<HostLabel> m_title, m_text, m_civilians, m_undercover, m_time, m_word;
  Ref<HostView> m_wordPanel;
};

}  // namespace kx::room
