#include "local_service/room/TownTalk.h"

#include "local_service/GameService.h"

namespace kx::service {

Value TownTalk::conversation(const Value& themes, unsigned choice, double now) {
  Record all = Value::list();
  for (const Value& theme : themes.items()) {
    if (theme.text() == "night" && !m_settings.isNight()) continue;
    if (theme.text() == "winter" && !m_settings.isWinter()) continue;
    for (const Value& conversation : m_file["themes"][theme.text()].items()) all.add(conversation);
  }
  return m_phrases.next(all, choice, now);
}

Value TownTalk::oneOf(const std::string& list, unsigned choice, double now) {
  Record all = m_file[list].copy();
  if (m_settings.isNight()) {
    for (const Value& words : m_file[list + "_at_night"].items()) all.add(words);
  }
  return m_phrases.next(all, choice, now);
}

}  // namespace kx::service
