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

// Rows that a server gives page by page, each with an id. A row that moves to the next page meanwhile is listed once,
// and no row is missed when others are removed.
class PagedList {
 public:
  struct Page {
    bool ok = false;
    Value rows;
    std::int64_t next = 0;  // where the next page begins, as the server counts
    bool more = false;
    Value reply;         // whatever else came with the rows
    bool joins = false;  // after a reload the new rows join the old ones
  };
  using Done = std::function<void(const Page& page)>;
  // `ask` sends the request for the page at that index, 0 for the first, and calls back when it ends, and once more if
  // an answer comes later. `changed` is called after each answer and each removal. `idKey` is the field that tells rows
  // apart; `idOf` computes an id where there is no such field.
  using IdOf = std::function<std::string(const Value& row)>;
  PagedList(std::string idKey, std::function<void(std::int64_t index, Done done)> ask, std::function<void()> changed);
  PagedList(IdOf idOf, std::function<void(std::int64_t index, Done done)> ask, std::function<void()> changed);

  // Shows the rows in this list from now on. The list asks for more rows and marks their end.
  void showIn(ListCore& table);

  void loadFirst();  // does not ask again when it has come
  void loadMore();   // the first page if it has not come yet
  // Asks for the first page again; the old rows stay until it has come. Does nothing while a first page is on its way:
  // else a user who pulls again and again would wait for ever.
  void reload();
  void restart();  // like `reload`, but drops the answer on its way, which may be outdated
  // Like `restart`, for a reader who shall keep his place: asks for as many pages as were read, and changes all rows at
  // once when the last one has come.
  void renew();
  void overtake();  // after news that the answer to any of these may lack: asks once more

  // A removed row doesn't come back with a later page.
  void remove(const std::string& id);
  void remove(const Value& row);  // this record only, not others with the same id
  // Changes a field of a row, which is a new record from then on.
  void set(const Value& row, std::string_view key, const Value& value);
  void replace(const Value& row, const Value& by);
  void insertFirst(const Value& row);  // a row that is on no page of the server

  const std::vector<Value>& rows() const { return m_rows; }
  bool isLoaded() const { return m_isLoaded; }
  bool isLoading() const { return m_more.isBeginning() || m_more.isLoading(); }
  bool isBeginning() const { return m_more.isBeginning() && m_fresh.empty(); }  // the first page is on its way
  bool hasMore() const { return m_more.hasMore(); }
  bool isEmpty() const { return m_isLoaded && m_rows.empty() && !m_more.isLoading(); }  // and none is on its way
  // Ends when a newer request begins. It is the owner for a request whose answer does more than fill the list.
  LifeSign question() const { return m_more.question(); }

 private:
  void begin(std::int64_t end);
  void ask(std::int64_t index);
  void answered(std::int64_t index, const Page& page);
  void takeFresh();
  void takeNext(std::int64_t index, const Page& page);
  void add(std::int64_t index, const Page& page, bool takesAll);
  void shrunk();
  void goBack();

  struct Start {
    std::int64_t index;
    std::size_t before;  // the number of rows before this page
  };
  struct Fresh {
    std::int64_t index;
    Page page;
  };
  const IdOf m_idOf;
  const std::function<void(std::int64_t, Done)> m_ask;
  const std::function<void()> m_changed;
  Callback<bool> m_shown;  // the list on the screen hears of each change, and whether it is an answer
  std::vector<Value> m_rows;
  std::set<std::string> m_ids;
  std::vector<Start> m_pages;            // the pages that have come
  std::int64_t m_next = 0, m_known = 0;  // the end of what was read, and of the furthest page
  std::int64_t m_asked = 0;              // the page that is on its way
  std::vector<Fresh> m_fresh;            // wait until all have come that replace the rows
  std::int64_t m_freshEnd = 0;           // as far as those go
  bool m_isLoaded = false;
  bool m_hasShrunk = false;  // since the latest question
  MoreRows m_more;
};

}  // namespace kx
