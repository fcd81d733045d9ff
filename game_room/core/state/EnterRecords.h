#pragma once
#include <map>
#include <string>

namespace kx::room {

// Whose entry effects have been shown. Each kind plays at most once for each entry. For a user who has not entered
// during this stay all count as shown.
class EnterRecords {
 public:
  enum Flag : int { Entered = 1, Car = 2, Welcome = 4, Banner = 8 };

  void addOneEnterRecord(const std::string& id);  // at each entry: all effects may play again
  int getOneEnterRecord(const std::string& id) const;
  void removeOneEnterRecord(const std::string& id) { m_records.erase(id); }
  void updateEnterRecordStatus(const std::string& id, int flag);
  // 0: not shown yet.
  int checkEnterRecordStatus(const std::string& id, int flag) const;

 private:
  std::map<std::string, int> m_records;
};

}  // namespace kx::room
