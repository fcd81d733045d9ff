/*
 * Checks the client against a simulated phone whose HTTP answers are set by the tests. Most
 * replies are written as words into `log`; the fixture's `post` and `after` move the simulated
 * time on and hand over the words that came since. They are compared as one string, so the order
 * and number of replies count too. Other checks look at the reply's maps, the sent requests or the
 * files on disk.
 */
#include "platform/services/HostHttpClient.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/services/HostFiles.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

using namespace kx;
namespace fs = std::filesystem;

namespace {

struct HostHttpClientTest : testing::Test {
  TestHost phone;
  std::unique_ptr<HostHttpClient> client = phone.host.makeHttp();
  std::string log;
  Lifetime life;

  HostHttpClientTest() { client->setBaseUrl("https://api.example/"); }

  // What came: "ok", "refused" or "no answer", with a text of the reply.
  HostHttpClient::Done say(std::string who = "") {
    return [this, who](const HttpReply& reply) {
      EXPECT_EQ(reply.error["errcode"], reply.error["ec"]);
      // A kept reply with "n" 2 reads "ok-kept2 ", a fresh one without "n" just "ok ".
      const std::string kind = reply.ok ? "ok" : reply.data.isNone() ? "no answer" : "refused";
      log += who + kind + (reply.data["__isCache"] ? "-kept" : "") + reply.data["n"].text() + " ";
    };
  }
  std::string after(double seconds) {
    phone.advance(seconds);
    return std::exchange(log, "");
  }
  std::string post(const Value& params, double seconds = 0) {
    client->post("list", params, life, say());
    return after(seconds);
  }
};

TEST_F(HostHttpClientTest, tellsSuccessFromRefusalAndSilence) {
  // The body goes in, and the two maps come out as JSON text, where "null" stands for an absent
  // map. The rows cover codes given as text, "errcode" going before "ec", a message that is copied
  // to its other name, and bodies that are no JSON map.
  struct Case {
    std::string body;
    bool ok;
    std::string data, error;
  };
  const std::string none = R"({"errcode":-1,"ec":-1})";
  for (const Case& c : {
           Case{R"({"ec":0,"data":{"a":1}})", true, R"({"ec":0,"data":{"a":1}})", "null"},
           {R"({"errcode":"200"})", true, R"({"errcode":"200"})", "null"},
           {R"({"errcode":0,"ec":5})", true, R"({"errcode":0,"ec":5})", "null"},
           {"{}", true, "{}", "null"},
           {R"({"ec":"436","em":"密码错误"})", false, R"({"ec":"436","em":"密码错误"})",
            R"({"ec":436,"em":"密码错误","errcode":436,"errmsg":"密码错误"})"},
           {R"({"errcode":403,"data":{}})", false, R"({"errcode":403,"data":{}})",
            R"({"errcode":403,"data":{},"ec":403})"},
           {R"({"ec":"down"})", false, R"({"ec":"down"})", R"({"ec":-1,"errcode":-1})"},
           {"<html>", false, "null", none},
           {"[]", false, "null", none},
           {"", false, "null", none},
       }) {
    phone.http.on("x", c.body);
    HttpReply got;
    client->post("x", {}, life, [&](const HttpReply& reply) { got = reply; });
    phone.turn();
    EXPECT_EQ(got.ok, c.ok) << c.body;
    EXPECT_EQ(toJson(got.data), c.data) << c.body;
    EXPECT_EQ(toJson(got.error), c.error) << c.body;
  }
  for (const int status : {0, 404, 502}) {
    phone.http.fail("x", status);
    client->post("x", {}, life, say());
    EXPECT_EQ(after(0), "no answer ") << status;
  }
}

TEST_F(HostHttpClientTest, sendsFieldsToTheJoinedAddress) {
  const Value params =
      Value::map({{"roomid", 1001}, {"cachePolicy", HostHttpClient::Refresh}, {"ext", Value::map({{"a", 1}})}});
  struct Case {
    std::string base, path, url;
  };
  for (const Case& c : {Case{"https://a.example", "v2/x", "https://a.example/v2/x"},
                        {"https://a.example/", "/v2/x", "https://a.example/v2/x"},
                        {"https://a.example", "https://b.example/x?y=1", "https://b.example/x?y=1"}}) {
    client->setBaseUrl(c.base);
    client->post(c.path, params, life, {});
    EXPECT_EQ(phone.http.requests.back().url, c.url);
    // `cachePolicy` is not among the fields, and "ext" is the JSON text {"a":1} in percent code:
    // %7B and %7D are the braces, %22 the quote and %3A the colon.
    EXPECT_EQ(phone.http.requests.back().body, "roomid=1001&ext=%7B%22a%22%3A1%7D");
  }
  EXPECT_EQ(params["cachePolicy"].num(), HostHttpClient::Refresh);  // the caller's map is left alone
  phone.turn();
  EXPECT_TRUE(phone.errors.empty());
}

TEST_F(HostHttpClientTest, everyRequestHasOneEnd) {
  phone.http.hold("slow");
  client->post("slow", {}, life, say("1-"));
  client->post("slow", {}, life, say("2-"));
  {
    // Its end silences both replies but takes neither request back.
    const Lifetime page;
    client->post("slow", {}, page, say("page-"));
    client->post("list", {}, page, say("page-"));
  }
  client.reset();
  EXPECT_EQ(after(5), "");
  EXPECT_EQ(phone.http.count("list"), 1);  // what was sent goes out all the same
  phone.http.answer("slow", "{}");
  // This brings the clock to 14.9, so the second request is still waiting; 0.2 later it has passed
  // the 15 seconds of patience.
  EXPECT_EQ(after(9.9), "1-ok ");
  EXPECT_EQ(after(0.2), "2-no answer ");
  // No request waits any more: the page's own ran out too, though unheard.
  EXPECT_FALSE(phone.http.answer("slow", "{}"));
  EXPECT_EQ(after(100), "");
}

TEST_F(HostHttpClientTest, keptRepliesComeFirst) {
  int asked = 0;
  phone.http.on("list", [&](const auto&) { return Value::map({{"n", ++asked}}); });
  // The trace differs in each call and yet kept replies are found, so it has no part in the key;
  // "tab" has, as call "e" shows.
  const auto params = [](int policy, std::string_view trace, int tab = 1) {
    return Value::map({{"tab", tab}, {"roomTraceId", trace}, {"cachePolicy", policy}});
  };
  const int first = HostHttpClient::CacheThenNetwork;
  EXPECT_EQ(post(params(HostHttpClient::NetworkOnly, "a")), "ok1 ");
  EXPECT_EQ(post(params(first, "b")), "ok2 ");  // nothing was kept yet
  EXPECT_EQ(post(params(first, "c")), "ok-kept2 ok3 ");
  EXPECT_EQ(post(params(HostHttpClient::Refresh, "d")), "ok4 ");
  EXPECT_EQ(post(params(first, "e", 2)), "ok5 ");  // another list
  // The sixth answer is stored although its listener writes nothing, which is why 6 is the kept
  // number from here on.
  client->post("list", params(first, "f"), life, [](const HttpReply&) {});
  after(0);
  phone.http.fail("list");
  client = phone.host.makeHttp();  // another page
  // Without the slash at the end this base still gives the same whole address, and so the same key
  // as before.
  client->setBaseUrl("https://api.example");
  EXPECT_EQ(post(params(first, "g")), "ok-kept6 no answer ");
  phone.http.on("list", "{\"ec\":7}");
  EXPECT_EQ(post(params(first, "h")), "ok-kept6 refused ");
  EXPECT_EQ(post(params(first, "i")), "ok-kept6 refused ");
  phone.host.user.id = "20002";
  // The key depends on the user's id, so what was kept for the former user isn't found.
  EXPECT_EQ(post(params(first, "j")), "refused ");
}

TEST_F(HostHttpClientTest, uploadsOneFile) {
  const std::string picked = fs::path(phone.host.files.root()).parent_path() / "picked.png";
  std::ofstream(picked) << "png\r\n";
  client->upload("cover", picked, "cover", life, say());
  EXPECT_EQ(after(0), "ok ");
  const std::string& body = phone.http.last("cover").body;
  // The body begins with two dashes and the boundary, up to the first line end.
  const std::string boundary = body.substr(2, body.find('\r') - 2);
  const HttpFilePart part = HttpFilePart::read(HttpFilePart::contentType(boundary), body);
  EXPECT_EQ(part.field + part.name + part.bytes, "coverpicked.pngpng\r\n");

  for (const std::string missing : {"file://none.png", "file://../picked.png", "/", ""}) {
    client->upload("cover", missing, "cover", life, say());
    EXPECT_EQ(log, "");
    EXPECT_EQ(after(0), "no answer ") << missing;
  }
  EXPECT_EQ(phone.http.count("cover"), 1);
}

TEST_F(HostHttpClientTest, aDownloadedFileIsWholeOrMissing) {
  const auto download = [&](std::string_view file) {
    client->download("https://cdn.example/a.mp4", std::string(file), life, {}, say());
  };
  const fs::path folder = fs::path(phone.host.files.root()) / "offline";
  phone.http.hold("a.mp4");
  download("file://offline/a.tmp");
  download("file://offline/a.tmp");
  EXPECT_EQ(after(1), "");
  EXPECT_FALSE(exists(folder / "a.tmp"));
  phone.http.answer("a.mp4", "movie");
  EXPECT_EQ(after(0), "ok ");
  EXPECT_EQ(fs::file_size(folder / "a.tmp"), 5u);
  // Half a movie is put where the second download would write. When its time runs out, that part
  // must go and the finished file must stay.
  std::ofstream(folder / ("a.tmp.part" + std::to_string(phone.http.last("a.mp4").id))) << "mo";  // the other breaks off
  EXPECT_EQ(after(20), "no answer ");
  EXPECT_EQ(fs::file_size(folder / "a.tmp"), 5u);

  phone.http.fail("a.mp4", 404);
  download("file://offline/b.tmp");
  EXPECT_EQ(after(0), "no answer ");
  download("file://../b.tmp");
  EXPECT_EQ(after(0), "no answer ");
  // Only "a.tmp" is left: no part files, and nothing of the failed downloads.
  EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1);
}

TEST_F(HostHttpClientTest, logsHearOfRequestsAndReplies) {
  client->log(life, [this](const std::string& url, const Value& params, const HttpReply& reply) {
    log += url + toJson(params) + toJson(reply.data) + " ";
  });
  phone.http.on("list", "{\"n\":1}");
  // The log's entry comes before the page's own reply.
  EXPECT_EQ(post(Value::map({{"a", 1}})), "https://api.example/list{\"a\":1}{\"n\":1} ok1 ");
}

}  // namespace
