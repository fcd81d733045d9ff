#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// The service has found somebody who suits the user: while the feed is in sight, a dialog introduces both.
class PairMatching {
 public:
  using WhenAtRest = std::function<void(std::function<void()> then)>;  // the reader of the feed
  PairMatching(NimbusContext& nimbus, WhenAtRest whenAtRest);

 private:
  void checkPair();
  void getPairData();
  void handlePairResult(const Value& pair);
  void refusePair(const UserId& userId);
  void acceptPair(const UserId& userId);
  void end();

  NimbusContext& m_nimbus;
  const WhenAtRest m_whenAtRest;
  bool m_isShown = false, m_hasNews = false, m_isPairing = false;
  std::function<void()> m_dismiss;
  Lifetime m_life, m_accepting;
};

}  // namespace kx::nimbus
