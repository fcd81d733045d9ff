/*
 * Tests the helpers for coins, sharing and repeated tasks against a simulated phone. Answers of
 * the service are set beforehand, time moves only by `advance`, and the checks read what the phone
 * then shows, has opened or has sent. Tests that loop over cases clear the phone's records first,
 * since all rounds share one phone.
 */
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/PurchaseUtils.h"
#include "nimbus/core/ShareUtils.h"
#include "nimbus/core/TaskOperation.h"
#include "platform/services/Goto.h"

namespace kx::nimbus {
namespace {

// The order of the members counts: `nimbus` is built with `settings`, and `coins` with `nimbus`.
struct UtilitiesTest : NimbusFixture {
  NimbusSettings settings;
  NimbusContext nimbus{phone.openEmpty(), settings};
  PurchaseUtils coins{nimbus};
};

TEST_F(UtilitiesTest, aQuestionAboutCoinsCanBeSilencedForGood) {
  std::vector<bool> answers;
  const auto ask = [&](const char* answer) {
    // An empty answer stands for a question that is not expected to appear, so nothing is tapped.
    coins.showAlertWithBusinessKey("key", 10, [&](bool confirmed) { answers.push_back(confirmed); });
    phone.turn();
    EXPECT_EQ(phone.shows("本次消费你需要支付10缇缇币，确认支付吗？"), *answer != 0);
    if (*answer) phone.tap(answer);
    phone.advance(0.6);
  };
  ask("取消");
  ask("确认，每次消费提醒");
  ask("确认，以后不再提醒");
  ask("");
  // The last true came without a question: once silenced, a purchase counts as confirmed.
  EXPECT_THAT(answers, testing::ElementsAre(false, true, true, true));
}

TEST_F(UtilitiesTest, aPurchaseTellsItsEndASecondAfterTheAnswer) {
  constexpr const char* Path = "v1/vgift/service/sendGift";
  // `shops` is how often the page for buying coins should open. Only code 508 opens it, and then
  // the message is empty, so that the user isn't told twice. Code 7 without words and an empty
  // answer each get a text of their own.
  const struct {
    Value answer;
    bool success;
    std::string message;
    std::size_t shops;
  } cases[] = {{ok({}), true, "", 0},
               {parseJson(R"({"ec":7,"em":"卖完了"})"), false, "卖完了", 0},
               {parseJson(R"({"ec":7})"), false, "购买失败", 0},
               {Value(""), false, "网络异常，重新购买前请先查看余额", 0},
               {parseJson(R"({"ec":416,"em":"礼物已下架"})"), false, "礼物已下架", 0},
               {parseJson(R"({"ec":508,"em":"余额不足"})"), false, "", 1}};
  for (const auto& each : cases) {
    phone.opened.clear();
    phone.http.on(Path, each.answer);
    int ends = 0;
    coins.purchaseWithParam(Value::map({{"gift_id", "3"}}), [&](bool success, const std::string& message) {
      ++ends;
      EXPECT_EQ(success, each.success);
      EXPECT_EQ(message, each.message);
    });
    // Nothing may end at 0.9 seconds, and exactly one end must have come by 1.1.
    phone.advance(0.9);
    EXPECT_EQ(ends, 0);
    phone.advance(0.2);
    EXPECT_EQ(ends, 1);
    // The caller gave only `gift_id`, so the purchase itself has to add this one.
    EXPECT_EQ(phone.http.last(Path).params["remote_id"], "7");
    ASSERT_EQ(phone.opened.size(), each.shops);
    for (const std::string& shop : phone.opened) EXPECT_EQ(readGoto(shop)->action, "goto_buy_kanu_gold_model");
  }
}

TEST_F(UtilitiesTest, purchasesCanGoElsewhere) {
  // A path with a base and a full address with an empty base must both lead to the same request.
  for (const auto& [url, base] : {std::pair{"/v2/pay", "https://pay.example/"}, {"https://pay.example/v2/pay", ""}}) {
    phone.opened.clear();
    phone.http.requests.clear();
    phone.http.on("v2/pay", parseJson(R"({"ec":9,"em":"余额不足"})"));
    // The 9 here is the code that now opens the shop, as the answer above carries it.
    coins.resetPurchase(url, 9, base);
    coins.purchaseWithParam({}, [](bool, const std::string& message) { EXPECT_EQ(message, ""); });
    phone.advance(1.1);
    ASSERT_EQ(phone.http.requests.size(), 1U);
    EXPECT_EQ(phone.http.requests[0].url, "https://pay.example/v2/pay");
    EXPECT_EQ(phone.opened.size(), 1U) << "the shop";
  }
}

TEST_F(UtilitiesTest, postsOfferSharingWhenTheirAuthorMayBeShared) {
  const auto shows = [](const char* post) { return isShowShare(parseJson(post)); };
  EXPECT_TRUE(shows(R"({"feedTypeEnum":"PIC","userVo":{"abMap":{"share":true}}})"));
  EXPECT_FALSE(shows(R"({"feedTypeEnum":"AUDIO","userVo":{"abMap":{"share":true}}})"));
  // The text "true" isn't enough; the permission must be a real boolean.
  EXPECT_FALSE(shows(R"({"feedTypeEnum":"PIC","userVo":{"abMap":{"share":"true"}}})"));
  EXPECT_FALSE(shows(R"({"feedTypeEnum":"PIC"})"));

  share(phone.host, {"feed", "1"}, nimbus.life());
  EXPECT_EQ(toJson(phone.lastCall("share.open")),
            R"({"from_type":"feed","scene_id":"1","apps":["kanu_feed"],"extra":"{}"})");
}

TEST_F(UtilitiesTest, aRepeatedTaskEndsWithALastRun) {
  int runs = 0;
  TaskOperation task(phone.host.loop, 1, [&] { ++runs; });
  phone.advance(3);
  EXPECT_EQ(runs, 3);
  // Three runs came in three seconds. After this call three more seconds bring just one, so it
  // ends the repetition.
  task.startRecently();
  phone.advance(3);
  EXPECT_EQ(runs, 4);
}

}  // namespace
}  // namespace kx::nimbus
