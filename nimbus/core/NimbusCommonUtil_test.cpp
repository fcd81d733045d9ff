/*
 * Checks which addresses the navigation produces, without showing a page. `follow` builds a page
 * with given parameters, runs one call on its context, and reads back the last address that the
 * fixture's phone recorded. It returns action, target and parameters as one line and leaves the
 * page's own address in `address`, so a test can look at either. Changes to `phone.host` last
 * until the end of a test, which makes the order of steps matter there.
 */
#include "nimbus/core/NimbusCommonUtil.h"

#include "nimbus/core/NimbusFixture.h"
#include "nimbus/core/VelaWidgets.h"
#include "platform/services/Goto.h"
#include "platform/services/HostConfig.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;

class NavigationTest : public NimbusFixture {
 protected:
  // Where this leads from a page with these parameters: "action target {parameters}".
  std::string follow(const Value& params, const std::function<void(NimbusContext&)>& go) {
    // Without this, a call that opens nothing would report the page of the call before.
    phone.opened.clear();
    const NimbusSettings settings;
    PageHost page(phone.host, {"x.vela", params, ""});
    NimbusContext nimbus(page, settings);
    go(nimbus);
    // `address` keeps its old value on this way out.
    if (phone.opened.empty()) return "";
    const auto to = readGoto(phone.opened.back());
    Record prm = to->params.copy();
    // Read before "url" is removed below. The expected lines can then leave out where the scripts
    // lie, which has a test of its own.
    address = prm["url"].text();
    // Screens of the app have no title, hence the two spaces after "goto_nimbus_chat" in the
    // expected text.
    return to->action + ' ' + to->title + ' ' + toJson(prm.remove("url"));
  }
  std::string address;
};

TEST_F(NavigationTest, leadsFromAnEntryPageToItsTarget) {
  // The empty results have different reasons: a profile without a user id is refused by
  // `gotoProfile`, "FeedList" is no known target, and the last case names none.
  const struct {
    std::string_view params, to;
  } cases[] = {
      {R"({"targetPage": "FeedDetail", "feedid": 12})",
       R"(goto_vela_page FeedDetailView.vela {"feedid":"12","action_type":"","showFirstComment":"","firstCommentId":""})"},
      {R"({"targetPage": "HelpDetail", "feedId": "3"})", R"(goto_vela_page NimbusHelpDetailPage.vela {"feedId":"3"})"},
      {R"({"targetPage": "HelpDetail", "feedId": "3", "feedid": "4"})",
       R"(goto_vela_page NimbusHelpDetailPage.vela {"feedId":"4"})"},
      {R"({"targetPage": "Chat", "remoteId": "5"})", R"(goto_nimbus_chat  {"remoteId":"5"})"},
      {R"({"targetPage": "Profile"})", ""},
      {R"({"targetPage": "FeedList"})", ""},
      {R"({"targetPage": "secondPage", "secondPage": "[a|url|b]"})", R"(url a "b")"},
      {"{}", ""},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(follow(parseJson(each.params), [](NimbusContext& nimbus) { nimbus.open().handleTargetPage(); }), each.to)
        << each.params;
  }
}

TEST_F(NavigationTest, findsNeighboursByTheOwnAddress) {
  const auto profile = [](NimbusContext& nimbus) { nimbus.open().gotoProfile("8", "test"); };
  constexpr std::string_view Look = "loadingBgStyle=0&softInputStyle=0&statusBarStyle=0&supportDark=2";
  // The page's own address supplies the folder. In the first case x=1 stays while y and z go, then
  // "_bid", the entries of "urlParams" and the look follow. Without any address the folder comes
  // from the settings.
  const struct {
    const char* name;
    std::string_view params;
    std::string address;
  } cases[] = {
      {"only the first parameter stays",
       R"({"url": "https://a.b/some/folder/Feed.vela?x=1&y=2&z=3", "_bid": "9", "urlParams": {"_iver": "4"}})",
       "https://a.b/some/folder/NimbusProfilePage.vela?x=1&_bid=9&_iver=4&" + std::string(Look)},
      {"without a query", R"({"url": "https://a.b/some/folder/Feed.vela"})",
       "https://a.b/some/folder/NimbusProfilePage.vela&" + std::string(Look)},
      {"unknown", "{}", NimbusSettings().scripts + "NimbusProfilePage.vela?_bid=1001546&" + std::string(Look)},
      {"its source", R"({"VelaSource": "file://kept/scripts/Feed.vela"})",
       "file://kept/scripts/NimbusProfilePage.vela?" + std::string(Look)},
  };
  for (const auto& each : cases) {
    // The returned line is of no use here; the call is made for `address`.
    follow(parseJson(each.params), profile);
    EXPECT_EQ(address, each.address) << each.name;
  }
}

TEST_F(NavigationTest, writesWhereTheAppWantsIt) {
  const auto publish = [](NimbusContext& nimbus) { nimbus.open().gotoPublish("a.png", "Ada"); };
  EXPECT_THAT(follow({}, publish), testing::StartsWith("goto_nimbus_publish "));
  phone.host.config.integer = [](std::string_view key, std::string_view) {
    // Yields a bool, which arrives as 1 for this key and 0 for others. It is the key for systems
    // other than iOS.
    return key == "config_v2_sp_529_key_nimbus_publish_feed_vela";
  };
  EXPECT_THAT(follow({}, publish), testing::StartsWith("goto_vela_page NimbusPublishWave.vela "));
  // The setting from above still says yes, so this shows that the missing picker alone leads back
  // to the app's composer.
  phone.host.nimbus.pickImage = nullptr;
  EXPECT_THAT(follow({}, publish), testing::StartsWith("goto_nimbus_publish "));
}

TEST_F(NavigationTest, reportsWithEscapedWords) {
  phone.opened.clear();
  follow({}, [](NimbusContext& nimbus) {
    nimbus.open().gotoReportPage(NimbusCommonUtil::ReportType::user,
                                 Value::map({{"kanuid", "8"}, {"nickname", "a b_%星"}}));
  });
  // For the action "url" the parameters are the plain address, so it is read from the phone and
  // not from the result of `follow`. The space becomes a plus, and the last letter its three UTF-8
  // bytes.
  EXPECT_EQ(readGoto(phone.opened.back())->params.text(),
            NimbusSettings().reportPage + "?business=nimbus_profile&_bid=1001111&kanuid=8&nickname=a+b%5F%25%E6%98%9F");
  follow({}, [](NimbusContext& nimbus) {
    nimbus.open().gotoReportPage(NimbusCommonUtil::ReportType::feed, Value::map({{"post_id", "a_1"}}));
  });
  // "%25" is the escaped percent sign of the first pass, "5F" the underscore's code.
  EXPECT_THAT(readGoto(phone.opened.back())->params.text(), testing::EndsWith("&post_id=a%255F1"));
}

}  // namespace
}  // namespace kx::nimbus
