#pragma once
#include <cstdint>
#include <span>

#include "platform/values/Value.h"

namespace kx::service {

class Rooms;
struct Operation;

std::span<const Operation> mallOperations();
// What one has bought is worn, from the first day on.
void wearWhatIsOwned(Record kept, const Record& person, double now);
// Gifts that had run out, and whose time has come: {"hasCome": 1, "goods": [...]}
Value newStock(const Record& mall, double now);
// The mall gets new stock, as the phone is told in a push.
void restock(Record mall, const Value& news);
// Who gives may take gifts for points, and gets on with a task.
void countGifts(Record mall, std::int64_t count);
int rewards(Record mall, const Rooms& rooms);  // that wait for tasks which are done
inline bool hasReward(const Record& mall, const Rooms& rooms) { return rewards(mall, rooms) > 0; }
// All tasks are new but the first, to come, and gifts may be taken again.
void renewTasks(Record mall, const Rooms& rooms);

}  // namespace kx::service
