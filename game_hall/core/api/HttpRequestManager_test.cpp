/*
 * Checks what the hall's requests carry and how their failures appear, against a simulated phone.
 * The tests send rows through the hall's own API object, then read the recorded request, the last
 * reply and the toasts. Toasts come in two kinds, those of the host and those drawn on the page,
 * and they are checked apart.
 */
#include "game_hall/core/api/HttpRequestManager.h"

#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"
#include "game_hall/core/HallSettings.h"
#include "game_hall/core/api/FriendRows.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/PersonRows.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::hall {
namespace {

class HallApi : public HallFixture {
 protected:
  // Returns the parameters as they were sent, with the base parameters merged in, and leaves the
  // reply in "last".
  Value send(const Operation& operation, const Value& fields = Value::map()) {
    hall.api().call(operation, fields, hall.life(), [this](const ApiReply& reply) { last = reply; });
    // The request is on record at once; this time is for the reply to arrive.
    phone.advance(0.4);
    return phone.http.requests.back().params;
  }
  // Must stand before "hall", which is built from it: members are initialised in the order of
  // their declaration.
  const HallSettings settings;
  ApiReply last;
  HallContext hall{phone.host.openPage({"hall", Value::map({{"source", "page"}}), ""}), settings};
};

TEST_F(HallApi, saysWhereARequestComesFrom) {
  phone.host.wolf.set("kx_wolf_room_trace_id", "visit");
  const Value sent = send(op::getRecommendInfo);
  // Compares the whole list, so an added or moved base parameter fails here. A page that isn't a
  // test page has no is_test_env.
  EXPECT_EQ(sent.keys(), (std::vector<std::string>{"parentTraceId", "roomTraceId", "source", "inner_source", "ext",
                                                   "osType", "innerVersion", "bv", "bm"}));
  EXPECT_EQ(sent["roomTraceId"].text() + sent["source"].text() + sent["osType"].text(), "visitpageandroid");
  EXPECT_NE(send(op::getRecommendInfo)["parentTraceId"], sent["parentTraceId"]);

  // By default a field of the caller replaces the base parameter of the same name; createRoom
  // below does the opposite.
  EXPECT_EQ(send(op::getNewBroadcastList, Value::map({{"source", "WOLF"}}))["source"], "WOLF");
  EXPECT_EQ(send(op::createRoom, Value::map({{"name", "a"}, {"source", "button"}}))["source"], "page")
      << "here the page knows better";
  EXPECT_EQ(send(op::applyChangeCustomRelation)["kanuid"], phone.host.user.id);
}

// Pages that only reload their scripts belong to the real servers.
TEST_F(HallApi, tellsTestPagesFromOthers) {
  // The mark counts in the name of the script, not in its folder: the second address has it only
  // in the folder.
  for (const auto& [url, isTest] :
       {std::pair{"https://x/a-HotReload.vela", true}, {"https://x/VelaHotReload/a.vela", false}}) {
    const HallContext page(phone.host.openPage({"hall", Value::map({{"url", url}}), ""}), settings);
    page.api().call(op::getRecommendInfo);
    EXPECT_EQ(phone.http.requests.back().params.has("is_test_env"), isTest) << url;
    EXPECT_EQ(page.scriptUrl("rules"), (isTest ? settings.testScripts : settings.scripts) + "rules");
  }
}

TEST_F(HallApi, showsFailuresAsEachOperationWants) {
  constexpr std::string_view Standard = "网络请求失败，请稍后重试";
  struct Case {
    const Operation& operation;
    // "own" is the toast expected on the page, "host" the one expected from the app; empty means
    // that none may appear there.
    std::string_view reply, own, host;
  };
  // A text from the server may come as "errmsg" or as "em". Without one, login stays silent but
  // sectRelationApply falls back to the standard sentence.
  for (const Case& c :
       {Case{op::login, R"({"errcode":5,"errmsg":"no"})", "", "no"}, Case{op::login, R"({"errcode":5})", "", ""},
        Case{op::getBeforeLevelInfo, R"({"errcode":5,"errmsg":"no"})", "", ""},
        Case{op::friendRedDot, R"({"ec":5,"em":"no"})", "no", ""},
        Case{op::sectRelationApply, R"({"errcode":5})", Standard, ""}}) {
    phone.toasts.clear();
    phone.http.otherwise([&c](const SimulatedHttp::Request&) { return parseJson(c.reply); });
    send(c.operation);
    EXPECT_FALSE(last.ok);
    EXPECT_EQ(phone.toasts.empty() ? "" : phone.toasts.back(), c.host) << c.operation.path;
    // When no toast is expected on the page, this looks for the standard sentence and wants it
    // absent.
    EXPECT_EQ(phone.shows(c.own.empty() ? Standard : c.own), !c.own.empty()) << c.operation.path;
    // Lets the page's toast go, so that the next case doesn't find it.
    phone.advance(3);
  }
}

}  // namespace
}  // namespace kx::hall
