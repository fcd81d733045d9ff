/*
 * Confirms a price with the user, sends the purchase, and leads to the recharge page when coins
 * are lacking. The alert only reports the answer: paying takes a separate call of
 * `purchaseWithParam`. Both the address and the refusal code come from the last `resetPurchase`,
 * which the constructor calls first with the values for gifts. Buttons, timers and the request are
 * tied to `m_life`.
 */
#include "nimbus/core/PurchaseUtils.h"

#include <utility>

#include "foundation/page/leadOn.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostAlert.h"

namespace kx::nimbus {

PurchaseUtils::PurchaseUtils(NimbusContext& nimbus) : m_nimbus(nimbus) {
  constexpr int TooFewCoins = 508;
  resetPurchase("v1/vgift/service/sendGift", TooFewCoins, nimbus.settings().gifts);
}
PurchaseUtils::~PurchaseUtils() = default;

// Slashes are stripped on both sides of the joint, so a base "x//" and a path "/gift" give
// "x/gift".
void PurchaseUtils::resetPurchase(std::string_view url, int rechargeCode, std::string_view baseUrl) {
  while (baseUrl.ends_with('/')) baseUrl.remove_suffix(1);
  while (url.starts_with('/')) url.remove_prefix(1);
  const bool isWhole = url.find("://") != url.npos;
  m_address = isWhole ? std::string(url) : std::string(baseUrl).append("/").append(url);
  m_rechargeCode = rechargeCode;
}

void PurchaseUtils::showAlertWithBusinessKey(std::string_view key, double price, std::function<void(bool)> complete) {
  if (key.empty()) return;
  TextStore& choices = m_nimbus.host().sharedState;
  // A choice kept under this key answers at once, without the half second that the confirming
  // buttons wait.
  if (!choices.get(key, "").empty()) return complete(true);
  const auto pay = [this, complete] { m_nimbus.page().after(0.5, m_life, [complete] { complete(true); }); };
  m_alert = std::make_unique<HostAlert>(m_nimbus.page());
  m_alert->title("本次消费你需要支付" + Value(price).text() + "缇缇币，确认支付吗？")
      .button("确认，以后不再提醒", m_life,
              [pay, &choices, key = std::string(key)] {
                choices.set(key, "1");
                pay();
              })
      .button("确认，每次消费提醒", m_life, pay)
      .button("取消", m_life, [complete] { complete(false); })
      .show();
}

void PurchaseUtils::purchaseWithParam(const Value& param, Complete complete) const {
  // Merging into a fresh map leaves the caller's `param` as it was. "remote_id" is set last, so
  // that the user's own id wins over one in `param`.
  const Value paid = Value::map().merge(param).set("remote_id", m_nimbus.host().user.id);
  const Operation purchase{m_address, "", Toast::None, Bare | AsIs | Once};
  m_nimbus.api().call(purchase, paid, m_life, [this, complete = std::move(complete)](const ApiReply& reply) {
    std::string message;
    // In this branch `message` stays empty: `complete` still hears of the failure, but gets no
    // words to show.
    if (!reply.ok && reply.code == m_rechargeCode) {
      // Whoever has gone on needs no page of coins there, but the news that he has bought nothing.
      if (isOnTop(m_nimbus.page())) {
        gotoRechargePage();
      } else {
        m_nimbus.page().toast(reply.error["em"].text("购买失败"));
      }
    } else if (!reply.ok) {
      message = reply.error["em"].text();
      if (message.empty()) message = reply.isLost() ? "网络异常，重新购买前请先查看余额" : "购买失败";
    }
    m_nimbus.page().after(1, m_life, [complete, ok = reply.ok, message] { complete(ok, message); });
  });
}

void PurchaseUtils::gotoRechargePage(int total) const {
  const Value amount = Value::map({{"product_charge", std::to_string(total)}});
  m_nimbus.app().openGoto(m_nimbus.app().gotoNativeString("goto_buy_kanu_gold_model", amount));
}

}  // namespace kx::nimbus
