/*
 * Keeps one number of flag bits for each user id.
 */
#include "game_room/core/state/EnterRecords.h"

namespace kx::room {

// Assigns rather than adds, so 11 falls back to 1.
void EnterRecords::addOneEnterRecord(const std::string& id) {
  if (!id.empty()) m_records[id] = Entered;
}

int EnterRecords::getOneEnterRecord(const std::string& id) const {
  const auto found = m_records.find(id);
  return found == m_records.end() ? 0 : found->second;
}

void EnterRecords::updateEnterRecordStatus(const std::string& id, int flag) {
  if (!id.empty() && flag > 0) m_records[id] |= flag;
}

// With a record of 3, Car gives 2 and Welcome 0; without a record the 1 means shown.
int EnterRecords::checkEnterRecordStatus(const std::string& id, int flag) const {
  const int record = getOneEnterRecord(id);
  return record > 0 && flag > 0 ? record & flag : 1;
}

}  // namespace kx::room
