#pragma once
#include <cstdint>
#include <functional>
#include <memory>

#include "platform/values/Value.h"

namespace kx {

// How much somebody has left to spend. What he spends is gone with the tap, and comes back when it is refused. Answers
// tell what is left, but may overtake each other: one that was asked for earlier than the latest news changes nothing.
//
//   const auto answered = user.balance.spend(price);
//   send(gift, [answered](const ApiReply& reply) { answered(reply.data["balance"], isRefused(reply)); });
//
// Whoever sets it knows it anew, such as when somebody else has signed in: all that is under way belongs to before.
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

  // `left` is absent where the answer doesn't tell it. A request without any answer may have been paid; one that is
  // dropped unanswered was not.
  using Answered = std::function<void(const Value& left, bool isRefused)>;
  Answered spend(std::int64_t price);
  Answered ask() { return spend(0); }  // for a question that tells it too

 private:
  struct Known;
  struct Request;
  std::shared_ptr<Known> m_known;
};

}  // namespace kx
