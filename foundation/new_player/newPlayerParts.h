#pragma once
#include <functional>
#include <optional>
#include <string>

#include "platform/values/Value.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// The user's coins before one purchase. What he buys meanwhile, on a page above this one, counts.
class Purse {
 public:
  Purse(PageHost& page, double balance);
  void pay(int cost, std::function<void()> then);  // asks first, or offers to buy coins when there are too few
  void close();                                    // what it asks, when it has been paid already

 private:
  PageHost& m_page;
  double m_balance;
  std::optional<HostAlert> m_alert;
  Lifetime m_life;
};

// A gift in a row of several: its picture above the caption, and a small badge at the corner if it has one.
void addGiftTile(HostView& row, const Value& gift, const std::string& caption, Size size, std::string_view badge = "");

}  // namespace kx
