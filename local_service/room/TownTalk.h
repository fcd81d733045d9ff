#pragma once
#include <string_view>
#include <utility>

#include "local_service/Phrases.h"
#include "platform/values/Value.h"

namespace kx::service {

// What people say when nothing else happens. Whatever has been heard in one room isn't heard again soon, there or in
// another.
class TownTalk {
 public:
  explicit TownTalk(Value file) : m_file(std::move(file)) {}
  // Some lines that belong together, for two people in turns. Absent when these themes have been used up.
  Value conversation(const Value& themes, unsigned choice, double now);
  // One of "passersby", or of their words when they are "coming" or "going".
  Value oneOf(std::string_view list, unsigned choice, double now) { return m_phrases.next(m_file[list], choice, now); }

 private:
  const Value m_file;
  Phrases m_phrases;
};

}  // namespace kx::service
