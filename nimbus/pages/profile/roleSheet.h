#pragma once
#include <map>
#include <memory>

#include "platform/values/Value.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

class NimbusContext;

// Which identity the user has chosen, for his page. The latest choice counts; when it is refused, the one before it.
class RoleChoices {
 public:
  Value now() const;  // absent while nobody knows, as an answer was lost
  int choose(const Value& role, const Value& before);
  bool end(int choice, const ApiReply& reply);  // true: it was the latest
  void learn(const Value& role);                // that the service names

 private:
  Value m_granted;
  std::map<int, Value> m_asked;  // those without an answer, in their order
  int m_count = 0;
};

// The identities of the user, one of which he acts under. The choice is written into his profile at once.
void showRoleSheet(NimbusContext& nimbus, const Record& profile, const std::shared_ptr<RoleChoices>& choices);

}  // namespace kx::nimbus
