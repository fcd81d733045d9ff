#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "local_service/Phrases.h"
#include "platform/values/Value.h"

namespace kx::service {

struct ServiceSettings;

// What people say when nothing else happens. Whatever has been heard in one room isn't heard again soon, there or in
// another.
class TownTalk {
 public:
  // Some words fit only by night or in winter, as the `settings` know.
  TownTalk(Value file, const ServiceSettings& settings) : m_file(std::move(file)), m_settings(settings) {}
  // Some lines that belong together, for two people in turns. Absent when these themes have been used up.
  Value conversation(const Value& themes, unsigned choice, double now);
  // One of "passersby", or of their words when they are "coming" or "going".
  Value oneOf(const std::string& list, unsigned choice, double now);

 private:
  const Value m_file;
  const ServiceSettings& m_settings;
  Phrases m_phrases;
};

}  // namespace kx::service
