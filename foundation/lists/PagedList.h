#pragma once
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx {

class ListCore;

// Rows that a server gives page by page, each somebody or something with an id. One request runs at a time; who moves
// from one page to the next meanwhile is listed once.
class PagedList {
 public:
  struct Page {
    bool ok = false;
    Value rows;
    std::int64_t start = 0, next = 0;  // 0 begins anew
    bool more = false;
    Value reply;  // whatever else came with the rows
  };
  using Done = std::function<void(const Page& page)>;
  // `ask` sends the request for the page at that index and calls back once; `changed` hears after each answer.
  // `idKey` is the field that tells one row from another; `idOf` works it out where there is none.
  using IdOf = std::function<std::string(const Value& row)>;
  PagedList(std::string idKey, std::function<void(std::int64_t index, Done done)> ask, std::function<void()> changed);
  PagedList(IdOf idOf, std::function<void(std::int64_t index, Done done)> ask, std::function<void()> changed);

  void loadFirst() { isLoaded() ? m_changed() : loadMore(); }
  void loadMore();            // nothing while a request runs, or at the end
  void reload() { load(0); }  // what is listed stays until the first page has come again

  // They don't come back with a later page.
  void remove(const std::string& id);
  void remove(const Value& row);  // but not another one of the same id
  // Something has changed about somebody. His row is another record from then on.
  void set(const Value& row, std::string_view key, const Value& value);

  const std::vector<Value>& rows() const { return m_rows; }
  bool isLoaded() const { return m_loaded; }
  bool isLoading() const { return m_loading; }
  bool hasMore() const { return m_more; }
  bool isAnswered() const { return m_answered; }  // the latest request got a good answer
  bool hasGrown() const { return m_grew; }        // which also brought more rows

 private:
  void load(std::int64_t index);
  void take(const Page& page);

  const IdOf m_idOf;
  const std::function<void(std::int64_t, Done)> m_ask;
  const std::function<void()> m_changed;
  std::vector<Value> m_rows;
  std::set<std::string> m_ids;
  std::int64_t m_next = 0;
  bool m_loaded = false, m_loading = false, m_answered = false, m_grew = false, m_more = true;
};

// What a list's footer shows of it.
void showPaging(ListCore& table, const PagedList& list);

}  // namespace kx
