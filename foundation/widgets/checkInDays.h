#pragma once
#include "platform/values/Value.h"

namespace kx {

class HostView;

// The week of a check-in: three days in a row, twice, and the seventh below them all.
void addCheckInDays(HostView& card, const Value& days);

// The day to check in now, from 1; 0 when there is none.
int dayOfToday(const Value& days);

}  // namespace kx
