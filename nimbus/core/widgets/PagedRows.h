#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "foundation/api/Operation.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostTableView.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

class NimbusContext;
class NoResultView;

// A list that the service hands out twenty rows at a time. Below its last row it says that it ends; without any rows it
// says so in their place.
class PagedRows : protected HostListAdapter {
 public:
  virtual void startRequest(bool isRefresh);
  HostTableView& tableView() const { return *m_table; }

 protected:
  explicit PagedRows(NimbusContext& nimbus);  // the list waits for its place

  // ---- What a list says of itself
  virtual const Operation& operation() const = 0;
  virtual Record fields(bool isRefresh) const { return Value::map(); }  // besides "index" and "count"
  struct Page {
    Value rows, numbers;  // among these "index", "count" and "remain"
    bool mayGoOn = true;
  };
  virtual Page pageOf(const Value& data, bool isRefresh) = 0;  // takes in whatever else has come

  virtual bool hasHead() const { return false; }
  virtual std::string kindOf(const Value& row) const { return "row"; }
  virtual void createRow(HostCell& cell) = 0;  // the head too, whose kind is `Head`
  virtual void fillRow(HostCell& cell, int row) = 0;
  virtual bool saysNothing() const { return true; }  // when there are no rows
  virtual void dressEmpty(NoResultView& view);       // by itself it fills most of the page, and a tap loads anew
  virtual void fillEmpty(NoResultView& view) = 0;
  virtual std::string_view endTip() const { return "到达了小云穹的尽头"; }
  static constexpr std::string_view Head = "head";

  void showEmpty();                                 // without having asked
  void insertFirst(const Value& row);               // one that the service's pages don't count
  void replace(const Value& row, const Value& by);  // unless the list has forgotten it
  void endRows() { m_table.reset(); }               // before what they refer to ends
  const std::vector<Value>& items() const { return m_items; }
  bool hasFailed() const { return m_hasFailed; }
  bool isEmptyShown() const { return m_end == NoResult; }
  NimbusContext& m_nimbus;

 private:
  enum Section : std::uint8_t { Top, Items, Bottom };
  enum End : std::uint8_t { Open, NoMoreData, NoResult };
  void take(const Page& page, bool isRefresh);

  int sections() override { return 3; }
  int rows(int section) override;
  std::string reuseId(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  std::vector<Value> m_items;
  End m_end = Open;
  double m_next = 0;
  int m_asked = 0;    // refreshes: the answer to an earlier one is late
  int m_listing = 0;  // the one that is shown: a page that belongs to another fits nowhere
  bool m_hasFailed = false;
  Owned<HostTableView> m_table;
  Lifetime m_life;
};

}  // namespace kx::nimbus
