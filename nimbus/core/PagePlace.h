#pragma once
#include "platform/values/Value.h"

namespace kx::nimbus {

// Where the next page of a list begins, as the service counts. A deleted post moves all later ones up, so the next page
// begins earlier: otherwise it would leave posts out.
class PagePlace {
 public:
  double ask() { return m_deleted = 0, m_next; }
  void came(const Value& page) { m_next = page["index"].num() + page["count"].num() - m_deleted; }
  void deleted() { m_next -= m_next > 0, ++m_deleted; }

 private:
  double m_next = 0;
  int m_deleted = 0;  // since the last request
};

}  // namespace kx::nimbus
