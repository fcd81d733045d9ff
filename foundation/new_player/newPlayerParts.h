#pragma once
#include <functional>
#include <optional>
#include <string>

#include "platform/values/Value.h"
#include "platform/views/HostAlert.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// The user's coins on a card that sells something. The balance is read again when he comes back from another page.
class CoinPurse {
 public:
  CoinPurse(PageHost& page, double balance);
  void pay(int cost, std::function<void()> then);  // asks first, or offers to buy coins when there are too few
  void close();                                    // closes the question when the thing has been paid for

 private:
  PageHost& m_page;
  double m_balance;
  std::optional<HostAlert> m_alert;
  Lifetime m_life;
};

// A gift in a row of several: its picture above the caption, and a small badge at the corner if it has one.
void addGiftTile(HostView& row, const Value& gift, const std::string& caption, Size size, std::string_view badge = "");

}  // namespace kx
