#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "local_service/operations/Operation.h"
#include "platform/values/Value.h"

namespace kx::service {

// The answers that are data. "answers" holds one file of rows for each flow:
//   {"path": "v2/wolf/room/sendDice", "data": {}, "pushes": [{"eventid": 536, "...": "$me"}]}
// A row may ask for fields ("if") and may refuse ("code", "text"); the first that fits counts. What has no row is answered
// with empty data, as long as the path belongs to one of the "services".
class Rows {
 public:
  explicit Rows(const std::string& folder);

  // Refuses what no service has, and requests without the fields that all requests to a service carry.
  Answer check(std::string_view path, const Value& fields) const;
  Answer answer(std::string_view path, const Request& request, const std::function<void(const Value& packet)>& push) const;

 private:
  Value m_rows = Value::map();  // lists, by path
  Value m_services;             // the fields that each needs, by the beginning of its paths
};

}  // namespace kx::service
