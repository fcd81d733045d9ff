#pragma once
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// Records how long a page is looked at, each time that it comes into sight.
class PageViews {
 public:
  PageViews(NimbusContext& nimbus, const Value& requireId, std::string_view page, const Value& args);

 private:
  void appeared();
  void disappeared();

  NimbusContext& m_nimbus;
  Record m_record;
  double m_shownAt = 0;
  Lifetime m_life;
};

std::string createUUID();  // of letters and digits, in the five groups of an id

}  // namespace kx::nimbus
