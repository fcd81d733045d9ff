#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class HostAlert;
}

namespace kx::nimbus {

class NimbusContext;

// Pays with the app's coins, through the gift service.
class PurchaseUtils {
 public:
  explicit PurchaseUtils(NimbusContext& nimbus);
  ~PurchaseUtils();

  // Sets the address for later purchases, and the code of a refusal for too few coins. A whole address needs no base.
  void resetPurchase(std::string_view url, int rechargeCode, std::string_view baseUrl);

  // Asks first, unless the user has silenced the question of this key.
  void showAlertWithBusinessKey(std::string_view key, double price, std::function<void(bool confirmed)> complete);

  // Runs a second after the answer. Too few coins lead to the shop, without a message.
  using Complete = std::function<void(bool success, const std::string& message)>;
  void purchaseWithParam(const Value& param, Complete complete) const;
  void gotoRechargePage(int total = 0) const;

 private:
  NimbusContext& m_nimbus;
  std::string m_address;
  int m_rechargeCode = 0;
  std::unique_ptr<HostAlert> m_alert;
  Lifetime m_life;
};

}  // namespace kx::nimbus
