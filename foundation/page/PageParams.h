#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class PageHost;

// What a page was opened with. A parameter lies in the page's extra map, else in its "urlParams", else in its "params";
// an absent value or false ends the search with the default.
class PageParams {
 public:
  explicit PageParams(const PageHost& page, bool allowsTestPages = true)
      : m_page(page), m_allowsTestPages(allowsTestPages) {}

  Value find(std::string_view key) const;
  std::string text(std::string_view key, std::string_view otherwise = "") const;  // a map or a list as JSON
  double num(std::string_view key, double otherwise = 0) const { return find(key).num(otherwise); }
  bool has(std::string_view key) const { return bool(find(key)); }

  // A page under development: it says more, and shows its debug panel.
  bool isTestEnvironment() const;
  bool showsDebugView() const;  // all of these but pages that only reload their scripts

 private:
  bool hasMark(std::string_view mark) const;
  const PageHost& m_page;
  const bool m_allowsTestPages;
};

}  // namespace kx
