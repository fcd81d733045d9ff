#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class TextStore;
}

namespace kx::hall {

// The tabs of the home page: at once those that the phone has kept, else two that are built in; then what the server
// says.
class HomeTabs {
 public:
  static constexpr std::string_view Key = "KX_WOLF_HALL_TAG_KEY";

  explicit HomeTabs(TextStore& preferences);

  // The "data" of the server's answer. True: other tabs are to be shown.
  bool take(const Value& data);
  const Value& list() const { return m_list; }

 private:
  bool hasKept() const { return !m_kept["config"].empty(); }  // an answer without tabs leads nowhere
  static Value withoutHidden(const Value& tabs, const Value& hidden);

  TextStore& m_preferences;
  const Value m_kept;  // as the page began; nothing on the first day
  Value m_list;
};

}  // namespace kx::hall
