#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "foundation/api/Operation.h"
#include "foundation/lists/PagedList.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostTableView.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

class NimbusContext;
class NoResultView;

// A list that the service gives in pages of twenty rows. A line below the last row says that it ends; an empty list
// shows a text instead.
class PagedRows : protected HostListAdapter {
 public:
  virtual void startRequest();            // from the first page on
  void renew() { m_list.renew(); }        // as far as it was read; the reader keeps his place
  void overtake() { m_list.overtake(); }  // after news that the answer on its way can't know: asks again
  bool isBeginning() const { return m_list.isBeginning(); }  // the first page is on its way
  bool isLate() const { return m_isLate; }  // the latest answer, after one was lost: the reader has gone on since
  HostTableView& tableView() const { return *m_table; }

 protected:
  // The list must still be placed. `idOf` tells rows apart that may come twice, as users write new ones meanwhile.
  explicit PagedRows(
      NimbusContext& nimbus, PagedList::IdOf idOf = [](const Value&) { return std::string(); });

  // ---- Overridden by each list
  virtual const Operation& operation() const = 0;
  // `isRefresh`: the first page, also after a reload.
  virtual Record fields(bool isRefresh) const { return Value::map(); }  // besides "index" and "count"
  struct Page {
    Value rows, numbers;  // among these "index", "count" and "remain"
    bool mayGoOn = true;
  };
  virtual Value dataOf(const ApiReply& reply) const;           // absent: the reply has no page
  virtual Page pageOf(const Value& data, bool isRefresh) = 0;  // also takes over other data of the answer
  virtual void missed() {}                                     // a page didn't come

  virtual bool hasHead() const { return false; }
  virtual std::string kindOf(const Value& row) const { return "row"; }
  virtual void createRow(HostCell& cell) = 0;  // the head too, whose kind is `Head`
  virtual void fillRow(HostCell& cell, int row) = 0;
  virtual bool saysNothing() const { return true; }  // whether an empty list shows a text
  virtual void dressEmpty(NoResultView& view);       // by default it fills most of the page, and a tap loads again
  virtual void fillEmpty(NoResultView& view) = 0;
  virtual std::string_view endTip() const { return "到达了小云穹的尽头"; }
  static constexpr std::string_view Head = "head";

  void askAgain();                     // for the same rows
  void showEmpty();                    // without a request
  void insertFirst(const Value& row);  // a row that the service's pages don't count
  void replace(const Value& row, const Value& by) { m_list.replace(row, by); }
  void remove(const std::string& id) { m_list.remove(id); }
  void endRows() { m_table.reset(); }  // before what they refer to ends
  const std::vector<Value>& items() const { return m_list.rows(); }
  bool hasFailed() const { return m_hasFailed; }
  bool isEmptyShown() const { return m_end == NoResult; }
  NimbusContext& m_nimbus;

 private:
  enum Section : std::uint8_t { Top, Items, Bottom };
  enum End : std::uint8_t { Open, NoMoreData, NoResult };
  void ask(std::int64_t index, const PagedList::Done& done);

  int sections() override { return 3; }
  int rows(int section) override;
  std::string reuseId(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  PagedList m_list;
  End m_end = Open;
  bool m_hasFailed = false, m_isLate = false;
  Owned<HostTableView> m_table;
  Lifetime m_life;
};

}  // namespace kx::nimbus
