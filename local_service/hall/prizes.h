#pragma once
#include <string>

namespace kx::service {

struct Request;

// What boards promise to the best hunter and to the best couple of a day: it is worn for a week. Gives the words for
// it, or "" for whoever was neither.
std::string awardBest(const Request& request, const std::string& day);

}  // namespace kx::service
