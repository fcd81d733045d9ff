/*
 * Holds two waiting lists of copied user records, both growing at the end, and searches the paid
 * one before the common one.
 */
#include "local_service/room/MicQueue.h"

namespace kx::service {

Value MicQueue::first() const { return m_priority.empty() ? m_common[0] : m_priority[0]; }

Value MicQueue::find(std::string_view user) const {
  for (const Value* list : {&m_priority, &m_common}) {
    for (const Value& entry : list->items()) {
      if (sameId(entry["kanuid"], user)) return entry;
    }
  }
  return {};
}

// The copy keeps flagRole, and looks that change() merges later, out of the caller's record.
// Nothing here stops a second entry; Room::apply() asks find() before.
void MicQueue::add(const Value& user, int role, List list) {
  (list == Priority ? m_priority : m_common).add(user.copy().set("flagRole", role));
}

void MicQueue::change(std::string_view user, const Value& look) {
  for (Record* list : {&m_priority, &m_common}) {
    for (int i = 0; i < list->size(); ++i) {
      if (sameId((*list)[i]["kanuid"], user)) list->part(i).merge(look);
    }
  }
}

// Takes out one entry and stops, since the indexes behind it have moved.
bool MicQueue::remove(std::string_view user) {
  for (Record* list : {&m_priority, &m_common}) {
    for (int i = 0; i < list->size(); ++i) {
      if (!sameId((*list)[i]["kanuid"], user)) continue;
      list->removeAt(i);
      return true;
    }
  }
  return false;
}

void MicQueue::clear(List list) { (list == Priority ? m_priority : m_common).clear(); }

}  // namespace kx::service
