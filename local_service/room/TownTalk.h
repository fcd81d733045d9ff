#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "local_service/Phrases.h"
#include "platform/values/Value.h"

namespace kx::service {

// What people say when nothing else happens. Whatever has been heard in one room isn't heard again soon, there or in
// another.
class TownTalk {
 public:
  // Some words fit only when `isNight` where the phone is.
  TownTalk(Value file, std::function<bool()> isNight) : m_file(std::move(file)), m_isNight(std::move(isNight)) {}
  // Some lines that belong together, for two people in turns. Absent when these themes have been used up.
  Value conversation(const Value& themes, unsigned choice, double now);
  // One of "passersby", or of their words when they are "coming" or "going".
  Value oneOf(const std::string& list, unsigned choice, double now);

 private:
  const Value m_file;
  const std::function<bool()> m_isNight;
  Phrases m_phrases;
};

}  // namespace kx::service
