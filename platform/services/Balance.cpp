/*
 * Keeps a balance as the last figure told by the service, less the prices it doesn't cover yet.
 * Requests are numbered as they are made, and each answer function shares the state, so answers
 * can settle in any order.
 */
#include "platform/services/Balance.h"

#include <map>
#include <numeric>

namespace kx {

struct Balance::Known {
  std::int64_t told = 0;
  int toldBy = 0, latest = 0;            // requests, by number
  std::map<int, std::int64_t> underWay;  // prices of those that `told` doesn't know of
};

struct Balance::Request {
  const std::shared_ptr<Known> known;
  const int number;
  bool isAnswered = false;
  ~Request() {
    if (!isAnswered) known->underWay.erase(number);
  }
  void answer(const Value& left, bool isRefused) {
    isAnswered = true;
    if (isRefused) known->underWay.erase(number);
    if (!left || number < known->toldBy) return;
    known->told = left.whole();
    known->toldBy = number;
    // The map is sorted by number, so this drops the answered request and all earlier ones. After
    // an answer to number 3, one to number 2 no longer changes `told`.
    known->underWay.erase(known->underWay.begin(), known->underWay.upper_bound(number));
  }
};

Balance::Balance(std::int64_t left) : m_known(std::make_shared<Known>(left)) {}

// What costs more than is left will be refused.
std::int64_t Balance::left() const {
  // A price that doesn't fit is skipped, not deducted in part, so the result never falls below
  // zero through spending.
  return std::accumulate(
      m_known->underWay.begin(), m_known->underWay.end(), m_known->told,
      [](std::int64_t left, const auto& each) { return each.second > left ? left : left - each.second; });
}

Balance::Answered Balance::spend(std::int64_t price) {
  const auto request = std::make_shared<Request>(m_known, ++m_known->latest);
  if (price) m_known->underWay[request->number] = price;
  return [request](const Value& left, bool isRefused) { request->answer(left, isRefused); };
}

}  // namespace kx
