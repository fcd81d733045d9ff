#pragma once
#include <functional>
#include <utility>

#include "platform/time/Lifetime.h"
#include "platform/time/Listeners.h"

namespace kx {

// The next rows of a list that comes page by page. This object belongs to the rows, not to the list on the screen: a
// list that shows other rows later then follows theirs, `list.follow(m_more)`. The list asks for the next page when its
// end comes near.
//
// One page is on its way at a time. If a page brought nothing, or was refused, the next request waits until a finger
// touches the list again: otherwise a server that always promises more rows would be asked without end.
class MoreRows {
 public:
  // `ask` sends the request for the next page, which ends with `came`, `failed` or `lost`.
  explicit MoreRows(std::function<void()> ask) : m_ask(std::move(ask)) {}

  // ---- The first page, also after a reload. Call `restart` when you ask for it: until it has come there is no next
  // page, and answers to earlier requests are outdated. If `question` owns the requests, those answers never arrive.
  void restart();
  const Lifetime& question() const { return m_question; }
  void begin(bool more);  // the first page has come; `more`: others follow

  // ---- The next pages
  void load();  // does nothing while a page is on its way, or at the end
  void came(bool more);
  void failed();  // also for the first page
  void lost();    // no answer came: the list says so below its rows, and only a tap there asks again

  bool hasMore() const { return m_hasMore; }
  bool isLoading() const { return m_isLoading; }
  bool isBeginning() const { return m_isBeginning; }
  bool isLost() const { return m_isLost; }

  // ---- For the list that shows the rows
  void reached(int rows);  // the end of so many rows has come near
  void touched();
  bool waitsForTouch() const { return m_hasMore && !isBusy() && m_asked != Never; }
  void onChange(const LifeSign& owner, std::function<void()> handler) { m_changed.add(owner, std::move(handler)); }
  LifeSign life() const { return m_life; }

 private:
  static constexpr int Never = -1;
  bool isBusy() const { return m_isLoading || m_isBeginning; }
  void end();

  const std::function<void()> m_ask;
  bool m_hasMore = false, m_isBeginning = false, m_isLoading = false, m_isLost = false;
  int m_asked = Never;  // how many rows there were at the last request: with no more, only a touch asks
  Listeners<> m_changed;
  Lifetime m_question, m_life;
};

}  // namespace kx
