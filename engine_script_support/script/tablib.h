#pragma once
#include <optional>

#include "engine_script_support/script/Table.h"

// Operations on tables. "Array" means the items 1, 2, ... alone.
namespace kx::engine::tablib {

using Step = std::function<Any(const Any& value, const Any& key)>;
constexpr double FromStart = 1;

// The same behaviour, and equal values under the same keys, tables among them compared in the same way. A table that
// contains itself must not come here.
bool equal(const Table& a, const Table& b);
int count(const Table& t, const Any& value);  // values equal to it, tables as above
Any keyof(const Table& t, const Any& value);  // the first key; nil when there is none
std::optional<int> indexof(const Table& array, const Any& value, double begin = FromStart);

std::vector<Any> keys(const Table& t);
std::vector<Any> values(const Table& t);
// Each value once, where it came first: as a list, or under its own key.
TableRef unique(const Table& t, bool asArray);

void merge(Table& dest, const Table& src);
void append(Table& a, const Table& b);
void prepose(Table& a, const Table& b);                          // before the items of a
void insertto(Table& dest, const Table& src, double begin = 0);  // over what stands there; behind the end for 0
int removebyvalue(Table& array, const Any& value, bool all);     // gives how many went

void map(Table& t, const Step& step);     // in place
void filter(Table& t, const Step& step);  // keeps those for which it is true
void walk(const Table& t, const Step& step);

// A line for each entry, tables within further in. `printed` holds those that are not unfolded again.
void print(const Table& t, const std::function<void(std::string_view line)>& line, int indent, Table& printed);

}  // namespace kx::engine::tablib
