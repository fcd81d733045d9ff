/*
 * Stores Values as rows of SQLite tables and reads them back. Names can't be bound in SQL, so they
 * are checked and put in brackets before they join a command, while values go through `bind`. Each
 * command is compiled by State::prepare, which gives an empty statement when the database isn't
 * open or SQLite rejects the text; the callers turn that into false or an empty list.
 */
#include "platform/services/HostDatabase.h"

#include <sqlite3.h>

#include <algorithm>
#include <filesystem>

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

// Only ASCII letters count, whatever the locale, so a name with any other byte is refused.
bool isNameLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }
bool isDigit(char c) { return c >= '0' && c <= '9'; }

// A plain identifier in the form that can't be taken for a keyword or a text; "" for anything else.
std::string bracketedName(std::string_view name) {
  // The test for empty comes first because name[0] is read next. "log" gives "[log]"; "1" and
  // "log]" give "".
  const bool plain = !name.empty() && isNameLetter(name[0]) &&
                     std::ranges::all_of(name, [](char c) { return isNameLetter(c) || isDigit(c); });
  return plain ? "[" + std::string(name) + "]" : "";
}

// Names, types and sizes, such as "id INTEGER PRIMARY KEY, name VARCHAR(50)": nothing that could end the brackets
// round them or begin another command.
bool isColumnList(std::string_view text) {
  // Quotes, semicolons and hyphens are missing here, so a column list can hold neither a quoted
  // text nor a comment.
  constexpr std::string_view Marks = " ,()\n";
  int open = 0;
  for (const char c : text) {
    open += c == '(' ? 1 : c == ')' ? -1 : 0;
    const bool allowed = isNameLetter(c) || isDigit(c) || Marks.find(c) != Marks.npos;
    // The depth is checked at each character, not just at the end: "a TEXT) AS SELECT (1" sums up
    // to 0 too, but falls to -1 at its first bracket.
    if (!allowed || open < 0) return false;
  }
  return open == 0 && !text.empty();
}

// SQLite counts the places from 1. A flag is stored as 0 or 1 and comes back as a whole number.
void bind(sqlite3_stmt* statement, int at, const Value& value) {
  switch (value.kind()) {
    case Value::Kind::None:
    case Value::Kind::Object: sqlite3_bind_null(statement, at); break;
    case Value::Kind::Bool: sqlite3_bind_int(statement, at, value.flag()); break;
    case Value::Kind::Whole: sqlite3_bind_int64(statement, at, value.whole()); break;
    case Value::Kind::Real: sqlite3_bind_double(statement, at, value.num()); break;
    default: {
      // Lists and maps are stored as their JSON, and `find` gives them back as text, not as lists
      // and maps.
      const std::string text = value.isText() ? value.text() : toJson(value);
      // SQLITE_TRANSIENT makes SQLite copy the bytes at once: `text` ends with this block, before
      // the statement is stepped.
      sqlite3_bind_text64(statement, at, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
  }
}

Value columnOf(sqlite3_stmt* statement, int at) {
  switch (sqlite3_column_type(statement, at)) {
    case SQLITE_NULL: return {};
    case SQLITE_INTEGER: return sqlite3_column_int64(statement, at);
    case SQLITE_FLOAT: return sqlite3_column_double(statement, at);
    default: break;
  }
  // The pointer is asked for before the size, and holds only until the statement is stepped again
  // or finalized.
  const auto* text = static_cast<const char*>(sqlite3_column_blob(statement, at));
  return std::string_view(text, static_cast<std::size_t>(sqlite3_column_bytes(statement, at)));
}

}  // namespace

struct HostDatabase::State {
  // sqlite3_close refuses while a statement is unfinished. The methods keep their statements in
  // local variables, so none is left when this goes.
  std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database{nullptr, sqlite3_close};

  Statement prepare(const std::string& command) const {
    sqlite3_stmt* statement = nullptr;
    // SQLite compiles just the first command of the text and leaves `statement` null when that
    // fails.
    if (database) sqlite3_prepare_v2(database.get(), command.c_str(), -1, &statement, nullptr);
    return {statement, sqlite3_finalize};
  }
  bool run(const std::string& command) const {
    const Statement statement = prepare(command);
    // A command that yields a row gives false although it has worked. Setting the journal mode
    // does so, which is why the constructor doesn't look at the result.
    return statement && sqlite3_step(statement.get()) == SQLITE_DONE;
  }
};

HostDatabase::HostDatabase(const std::string& path) : m_state(std::make_unique<State>()) {
  std::error_code error;
  // SQLite makes the file but not its folders. An error here isn't looked at, since opening the
  // file then fails as well.
  if (const auto folder = std::filesystem::path(path).parent_path(); !folder.empty()) create_directories(folder, error);
  sqlite3* database = nullptr;
  const int opened = sqlite3_open_v2(path.empty() ? ":memory:" : path.c_str(), &database,
                                     SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  m_state->database.reset(database);
  // SQLite can hand out a handle even when opening fails. It already has its owner, so this closes
  // it and isOpen() gives false.
  if (opened != SQLITE_OK) m_state->database.reset();
  // Rows come with each packet: none of them waits for the disk.
  m_state->run("PRAGMA journal_mode = WAL");
  m_state->run("PRAGMA synchronous = NORMAL");
}

HostDatabase::~HostDatabase() = default;

bool HostDatabase::isOpen() const { return m_state->database != nullptr; }

bool HostDatabase::createTable(std::string_view table, std::string_view columns, std::string_view indexedColumns) {
  const std::string name = bracketedName(table);
  if (name.empty() || !isColumnList(columns)) return false;
  // A table that exists keeps the columns it has, even when `columns` differs.
  if (!m_state->run("CREATE TABLE IF NOT EXISTS " + name + " (" + std::string(columns) + ")")) return false;
  if (indexedColumns.empty()) return true;
  std::string indexed, indexName = std::string(table);
  // For the table "log", "a, b" makes the index [log_a_b] on ([a],[b]). The table is already there
  // when a name in this list is refused.
  for (const std::string& part : split(indexedColumns, ",")) {
    const std::string column = bracketedName(trimmed(part));
    if (column.empty()) return false;
    indexed += (indexed.empty() ? "" : ",") + column;
    indexName += "_" + trimmed(part);
  }
  // This also gives false when rows already in the table are alike in these columns.
  return m_state->run("CREATE UNIQUE INDEX IF NOT EXISTS " + bracketedName(indexName) + " ON " + name + " (" + indexed +
                      ")");
}

bool HostDatabase::replace(std::string_view table, const Value& row) {
  std::string columns, places;
  // A row with "msgid" and "text" gives "[msgid],[text]" and "?,?". The values are bound further
  // down by a second walk through the same entries, so that places and columns match.
  for (const auto& [key, value] : row.entries()) {
    const std::string column = bracketedName(key);
    if (column.empty()) return false;
    columns += (columns.empty() ? "" : ",") + column;
    places += places.empty() ? "?" : ",?";
  }
  const std::string name = bracketedName(table);
  if (name.empty() || columns.empty()) return false;
  // REPLACE deletes the old row first: a column that this row doesn't name gets its default, not
  // the old value.
  const Statement statement = m_state->prepare("REPLACE INTO " + name + " (" + columns + ") VALUES (" + places + ")");
  if (!statement) return false;
  int at = 0;
  for (const auto& [key, value] : row.entries()) bind(statement.get(), ++at, value);
  return sqlite3_step(statement.get()) == SQLITE_DONE;
}

Value HostDatabase::find(std::string_view table, std::string_view orderBy, bool descending, int limit) const {
  Record rows = Value::list();
  const std::string name = bracketedName(table), order = bracketedName(orderBy);
  // An empty order means unsorted, but a name that isn't plain gives no rows at all.
  if (name.empty() || (order.empty() && !orderBy.empty())) return rows;
  const std::string sorted = order.empty() ? "" : " ORDER BY " + order + (descending ? " DESC" : "");
  // SQLite takes a negative limit, such as the default -1, as none.
  const Statement statement = m_state->prepare("SELECT * FROM " + name + sorted + " LIMIT " + std::to_string(limit));
  while (statement && sqlite3_step(statement.get()) == SQLITE_ROW) {
    Record row = Value::map();
    for (int i = 0; i < sqlite3_column_count(statement.get()); ++i) {
      row.set(sqlite3_column_name(statement.get(), i), columnOf(statement.get(), i));
    }
    rows.add(row);
  }
  return rows;
}

bool HostDatabase::clear(std::string_view table) {
  const std::string name = bracketedName(table);
  return !name.empty() && m_state->run("DELETE FROM " + name);
}

}  // namespace kx
