#include "local_service/room/TownTalk.h"

namespace kx::service {

Value TownTalk::conversation(const Value& themes, unsigned choice, double now) {
  Record all = Value::list();
  for (const Value& theme : themes.items()) {
    for (const Value& conversation : m_file["themes"][theme.text()].items()) all.add(conversation);
  }
  return m_phrases.next(all, choice, now);
}

}  // namespace kx::service
