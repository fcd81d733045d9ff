#pragma once
#include <string>
#include <string_view>

#include "local_service/town/Operation.h"
#include "platform/values/Value.h"

namespace kx::service {

// The answers that are plain data: lists of rows in "data/answers", a file for each flow.
//   {"path": "v2/wolf/room/mood", "if": {"type": "2"}, "data": {"name": "$me.name"}}
//   {"path": "v2/wolf/setting/setSwitch", "keep": {"in": "switches", "key": "$fields.type", "value": "$fields.status"}}
// The first row counts whose "if" the fields of the request have. What it keeps is there as "$kept.switches" from the
// next request on, and begins as "kept.json" says. `Names` in Rows.cpp has all words that can follow a "$", and fill.h
// says what else data can hold. A room puts "answers" of its own over those of the rows, by path, in its file's
// "rules".
class Rows {
 public:
  explicit Rows(const std::string& folder);

  // Refuses what no service has, and requests without the fields that all requests to a service carry.
  Answer check(std::string_view path, const Value& fields) const;
  Record answer(std::string_view path, const Request& request) const;  // empty data where no row fits
  Record kept() { return m_kept; }

 private:
  Record m_rows = Value::map();  // lists of rows, by path
  Value m_services;              // the fields that each service needs, by the beginning of its paths
  Record m_kept;
};

}  // namespace kx::service
