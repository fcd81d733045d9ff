#pragma once
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// A row of the settings' lists: a round picture, a name with a line under it, and at the right end a mark to choose by
// or a word to act by.
class SettingsRow {
 public:
  static constexpr double Height = 70;
  explicit SettingsRow(HostView& cell, double height = Height);

  void show(std::string_view picture, std::string_view name, std::string_view line);
  void mark(bool chosen);
  void offer(std::string_view word, bool acts);  // what is done already stands there in grey
  HostLabel& word() const { return *m_word; }

 private:
  Ref<HostImageView> m_picture, m_mark;
  Ref<HostLabel> m_name, m_line, m_word;
};

}  // namespace kx::room
