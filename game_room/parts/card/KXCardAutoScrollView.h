#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}

namespace kx::room {

// Shows the entries of a list in turn: every five seconds the next one rolls up into the place of the last. A single
// one rests.
class KXCardAutoScrollView : public Chained<KXCardAutoScrollView, HostView> {
 public:
  using Fill = std::function<void(HostView& place, const Value& entry)>;
  KXCardAutoScrollView(PageHost& page, Value entries, Fill fill);

 protected:
  void silenced() override { m_life.restart(); }

 private:
  HostView& addEntry();
  void waitForNext();
  void roll();

  PageHost& m_page;
  const Value m_entries;
  const Fill m_fill;
  int m_entry = 0;
  Lifetime m_life;
};

}  // namespace kx::room
