#pragma once
#include <functional>
#include <utility>

#include "platform/time/Lifetime.h"
#include "platform/time/Listeners.h"

namespace kx {

// What follows rows that come page by page. It belongs to the rows and not to the list on the screen: one that shows
// now these and now others follows theirs, `list.follow(m_more)`, and asks for the next page when their end comes near.
//
// One page is on its way at a time. Where one brought nothing, or was refused, the next is asked for when a finger
// touches the list anew: never by itself, or a server that always promises more would be asked without end.
class MoreRows {
 public:
  // `ask` sends the request for the next page, which ends with `came`, `failed` or `lost`.
  explicit MoreRows(std::function<void()> ask) : m_ask(std::move(ask)) {}

  // ---- The first page, also when it comes again. `restart` when it is asked for: until it has come there is no next
  // one, and an answer to an earlier question fits nowhere. Let `question` own the requests, and none will come.
  void restart();
  const Lifetime& question() const { return m_question; }
  void begin(bool more);  // it has come, and whether others follow

  // ---- The next one
  void load();  // nothing while a page is on its way, or at the end
  void came(bool more);
  void failed();  // the first one too
  void lost();    // the list says so below its rows, and only a tap there asks again

  bool hasMore() const { return m_hasMore; }
  bool isLoading() const { return m_isLoading; }
  bool isBeginning() const { return m_isBeginning; }
  bool isLost() const { return m_isLost; }

  // ---- For the list that shows them
  void reached(int rows);  // the end of so many has come near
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
  int m_asked = Never;  // with so many rows: while there are no others, only a touch asks again
  Listeners<> m_changed;
  Lifetime m_question, m_life;
};

}  // namespace kx
