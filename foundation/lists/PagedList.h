#pragma once
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Callback.h"
#include "platform/values/Value.h"
#include "platform/views/MoreRows.h"

namespace kx {

class ListCore;

// Rows that a server gives page by page, each somebody or something with an id. Who moves from one page to the next
// meanwhile is listed once, and nobody is left out when others go.
class PagedList {
 public:
  struct Page {
    bool ok = false;
    Value rows;
    std::int64_t next = 0;  // where the one after it begins, as the server counts
    bool more = false;
    Value reply;         // whatever else came with the rows
    bool joins = false;  // a first page that comes again leaves who is listed
  };
  using Done = std::function<void(const Page& page)>;
  // `ask` sends the request for the page at that index, 0 for the first, and calls back once; `changed` hears after
  // each answer, and when somebody was removed. `idKey` is the field that tells one row from another; `idOf` works it
  // out where there is none.
  using IdOf = std::function<std::string(const Value& row)>;
  PagedList(std::string idKey, std::function<void(std::int64_t index, Done done)> ask, std::function<void()> changed);
  PagedList(IdOf idOf, std::function<void(std::int64_t index, Done done)> ask, std::function<void()> changed);

  // The list on the screen shows these rows from now on, with their end, and asks for more of them.
  void showIn(ListCore& table);

  void loadFirst();  // once
  void loadMore();   // the first page too
  // What is listed stays until the first page has come again. One that is on its way is that page: whoever taps again
  // and again would wait for ever.
  void reload();
  void restart();  // the same for another question, or after news that the answer on its way doesn't know

  // They don't come back with a later page.
  void remove(const std::string& id);
  void remove(const Value& row);  // but not another one of the same id
  // Something has changed about somebody. His row is another record from then on.
  void set(const Value& row, std::string_view key, const Value& value);
  void replace(const Value& row, const Value& by);
  void insertFirst(const Value& row);  // one that is on no page of the server

  const std::vector<Value>& rows() const { return m_rows; }
  bool isLoaded() const { return m_isLoaded; }
  bool isLoading() const { return isBeginning() || m_more.isLoading(); }
  bool isBeginning() const { return m_more.isBeginning(); }  // the first page is on its way
  bool hasMore() const { return m_more.hasMore(); }
  bool isEmpty() const { return m_isLoaded && m_rows.empty() && !m_more.isLoading(); }  // and nobody is to come
  // As long as the latest request counts. Who does more with an answer than handing it on lets this own the request.
  LifeSign question() const { return m_more.question(); }

 private:
  void ask(std::int64_t index);
  void answered(std::int64_t index, const Page& page);
  void takeFirst(const Page& page);
  void takeNext(std::int64_t index, const Page& page);
  void add(std::int64_t index, const Page& page, bool takesAll);
  void shrunk();
  void goBack();

  struct Start {
    std::int64_t index;
    std::size_t before;  // so many rows
  };
  const IdOf m_idOf;
  const std::function<void(std::int64_t, Done)> m_ask;
  const std::function<void()> m_changed;
  Callback<bool> m_shown;  // the list on the screen hears of each change, and whether it is an answer
  std::vector<Value> m_rows;
  std::set<std::string> m_ids;
  std::vector<Start> m_pages;            // that have come
  std::int64_t m_next = 0, m_known = 0;  // the end of what was read, and of the furthest page
  bool m_isLoaded = false;
  bool m_hasShrunk = false;  // since the latest question
  MoreRows m_more;
};

}  // namespace kx
