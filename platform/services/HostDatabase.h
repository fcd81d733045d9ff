#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// Tables in one file, or in memory when the path is empty. Names of tables and columns must be plain identifiers;
// values are bound and never become part of a command. An operation that fails gives false or an empty list.
class HostDatabase {
 public:
  explicit HostDatabase(const std::string& path = "");
  ~HostDatabase();

  bool isOpen() const;
  // Keeps an existing table with its rows. `columns` is the text between the brackets of CREATE TABLE: names, types and
  // sizes. No two rows are alike in all indexed columns: `replace` puts the new row in the place of the old.
  bool createTable(std::string_view table, std::string_view columns, std::string_view indexedColumns = "");
  bool replace(std::string_view table, const Value& row);
  Value find(std::string_view table, std::string_view orderBy = "", bool descending = false, int limit = -1) const;
  bool clear(std::string_view table);

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
