#pragma once
#include <cstdint>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

struct Answer;
struct CountedPresent;
struct Request;

// The boards of people. `kept` remembers what everybody has "given" and "got" "today" and "yesterday", in coins, with
// the "guards" of each, who gave him most; and how many of the "week"'s four gifts.
void countPresent(Record kept, const CountedPresent& present);

// A day has ended. On the next one the others begin with what they had the day before it, as no board is empty, and the
// person with nothing.
void beginNextBoards(Record kept, std::string_view person);

// The people who have given or got the most on a day. The person stands there too, unless he hides.
Answer rankPeople(const Request& request);
Answer weekStars(const Request& request);

// The user who has got the most today; "isStar" says that there is one.
Value starOfToday(const Value& kept, std::string_view me, const Value& people);

// The person's levels by all that he has ever given and got, in the words of the pages that tell of them.
Value strengthOf(const Request& request);
Value charmOf(const Request& request);

// What the person gets as a host, for the page that tells of it. `kept` remembers the "income" of each day "before"
// this one, the last one first.
Value incomeOf(const Request& request);

}  // namespace kx::service
