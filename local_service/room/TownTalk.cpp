/*
 * Hands out small talk in two ways: conversations from the given themes through one shared
 * m_phrases, and single lines from the file's lists, each with a SmallTalk of its own.
 */
#include "local_service/room/TownTalk.h"

#include "local_service/core/ServiceSettings.h"

namespace kx::service {

TownTalk::TownTalk(const Value& file, const ServiceSettings& settings)
    : m_themes(file["themes"]), m_settings(settings) {
  for (const auto& [list, words] : file.entries()) {
    if (words.isList()) m_lists.try_emplace(std::string(list), words, unsigned(settings.draw()));
  }
}

Value TownTalk::conversation(const Value& themes, unsigned choice, double now) {
  Record all = Value::list();
  for (const Value& theme : themes.items()) {
    // Checked at each call, so a theme comes and goes with the hour.
    if (theme.text() == "night" && !m_settings.isNight()) continue;
    if (theme.text() == "winter" && !m_settings.isWinter()) continue;
    for (const Value& conversation : m_themes[theme.text()].items()) all.add(conversation);
  }
  return m_phrases.next(all, choice, now);
}

// `list` must name a list of the file, since none is added later.
std::string TownTalk::next(std::string_view list) { return m_lists.find(list)->second.next(); }

}  // namespace kx::service
