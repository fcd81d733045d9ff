#pragma once
#include <map>
#include <string>
#include <string_view>

#include "local_service/core/Phrases.h"
#include "local_service/core/SmallTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

struct ServiceSettings;

// What people say when nothing else happens, and to the person.
class TownTalk {
 public:
  // Some themes fit only by night or in winter, as the `settings` know.
  TownTalk(const Value& file, const ServiceSettings& settings);
  // Some lines that belong together, for two people in turns. None is heard again soon, there or in another room:
  // absent when these themes have been used up.
  Value conversation(const Value& themes, unsigned choice, double now);
  std::string next(std::string_view list);  // of "nods", "thanks", "coming", "passersby" ...

 private:
  const Value m_themes;
  const ServiceSettings& m_settings;
  std::map<std::string, SmallTalk, std::less<>> m_lists;
  Phrases m_phrases;
};

}  // namespace kx::service
