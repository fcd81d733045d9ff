#pragma once
#include <cstdint>
#include <span>

#include "platform/values/Value.h"

namespace kx::service {

class Rooms;
struct Operation;

std::span<const Operation> mallOperations();
// The person wears what he has bought, from the first day on.
void wearWhatIsOwned(Record kept, const Record& person, double now);
// The gifts that had run out and can be had again: {"hasCome": 1, "goods": [...]}
Value newStock(const Record& mall, double now);
// The mall gets new stock, as the phone is told in a push.
void restock(Record mall, const Value& news);
// The person has given gifts: he may take some for points now, and gets on with a task.
void countGifts(Record mall, std::int64_t count);
int rewards(Record mall, const Rooms& rooms);  // how many wait for the person, from tasks that are done
inline bool hasReward(const Record& mall, const Rooms& rooms) { return rewards(mall, rooms) > 0; }
// A day begins: all tasks are new but the first, which is to come, and gifts may be taken again.
void renewTasks(Record mall, const Rooms& rooms);

}  // namespace kx::service
