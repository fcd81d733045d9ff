#pragma once
#include <cstdint>
#include <functional>
#include <memory>

#include "platform/values/Value.h"

namespace kx {

// What the user has left to spend, such as coins. The price is gone with the tap, and comes back when the service
// refuses. Answers tell what is left, but may overtake each other: only the answer to the latest request counts.
//
//   const auto answered = user.balance.spend(price);
//   send(gift, [answered](const ApiReply& reply) { answered(reply.data["balance"], isRefused(reply)); });
//
// An assignment is newer than all requests that are under way, for instance when another user has signed in.
class Balance {
 public:
  Balance(std::int64_t left = 0);
  Balance(const Balance& other) : Balance(other.left()) {}
  Balance& operator=(const Balance& other) {
    m_known = Balance(other).m_known;
    return *this;
  }

  std::int64_t left() const;
  operator std::int64_t() const { return left(); }

  // `left` is absent if the answer doesn't tell it. The price stays gone when no answer came, since the service may
  // have taken it; it comes back when the function is dropped without a call.
  using Answered = std::function<void(const Value& left, bool isRefused)>;
  Answered spend(std::int64_t price);
  Answered ask() { return spend(0); }  // for a request that costs nothing, and whose answer tells the balance

 private:
  struct Known;
  struct Request;
  std::shared_ptr<Known> m_known;
};

}  // namespace kx
