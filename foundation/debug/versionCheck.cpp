/*
 * Asks the app's service whether a page's package is the newest. checkVelaUpdate turns the package
 * version into the service's number, adds the script's address with its open places filled in from
 * its own query, and hands the two versions of the reply to the caller. A package without a
 * countable version sends no request.
 */
#include "foundation/debug/versionCheck.h"

#include <utility>
#include <vector>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr std::string_view Project = "{aproj}", Version = "{aver}";  // what a script's address leaves open

// Anything but a digit ends a run: "1.456.0" gives "1", "456" and "0".
std::vector<std::string> digitRuns(std::string_view text) {
  std::vector<std::string> runs;
  bool inside = false;
  for (const char c : text) {
    const bool digit = c >= '0' && c <= '9';
    if (digit && !inside) runs.emplace_back();
    if (digit) runs.back() += c;
    inside = digit;
  }
  return runs;
}

void fillIn(std::string& url, std::string_view mark, const Value& value) {
  // Replaces the first occurrence alone, and leaves the mark in place when the query has no such
  // value.
  if (const std::size_t at = url.find(mark); value && at != url.npos) url.replace(at, mark.size(), value.text());
}

}  // namespace

// The second number ends at the fifth digit, the third at the ninth.
std::optional<std::string> longVersion(std::string_view packageVersion) {
  const std::vector<std::string> runs = digitRuns(packageVersion);
  if (packageVersion == "0" || runs.empty() || runs.size() > 4) return {};
  // The length that the text should have after each number; zeros before the number make up the
  // difference. For "1.5.12" it grows from "1" to "10005" and then to "100050012". Numbers are
  // never cut, so a longer one makes the whole longer.
  constexpr std::size_t ends[] = {0, 5, 9, 0};
  std::string version;
  for (std::size_t i = 0; i < runs.size(); ++i) {
    while (version.size() + runs[i].size() < ends[i]) version += '0';
    version += runs[i];
  }
  return version;
}

Value parseUrl(std::string_view url) {
  const std::vector<std::string> parts = split(url, "?");
  Record record = Value::map({{"url", parts.empty() ? "" : parts[0]}});
  for (std::size_t i = 1; i < parts.size(); ++i) {
    for (const std::string& parameter : split(parts[i], "&")) {
      const std::vector<std::string> words = split(parameter, "=");
      if (words.size() > 1 && !words[0].empty() && !words[1].empty()) record.set(words[0], words[1]);
    }
  }
  return record;
}

std::string scriptAddress(const PageHost& page) {
  std::string url = page.window().scriptUrl();
  // Read once from the address as it came, before fillIn changes it.
  const Value query = parseUrl(url);
  fillIn(url, Project, query["_aproj"]);
  fillIn(url, Version, query["_aver"]);
  return url;
}

void checkVelaUpdate(const PageHost& page, const VersionQuestion& question, const LifeSign& owner, VersionAnswer done) {
  const auto version = longVersion(page.window().packageVersion());
  const Host& host = page.host();
  // The caller hears nothing in these cases, so it can't wait for an answer.
  if (!version || !host.makeHttp) return;
  const std::string& user = host.user.id;
  Record params = Value::map({{"version", *version}, {"bid", question.packageId}, {"fr", user}});
  params.set("referer", scriptAddress(page) + (question.namesProcessor ? "" : "&from=g"));
  if (question.namesProcessor) params.set("multi", host.system.isAndroid() ? "android-64" : "");
  const auto http = host.makeHttp();
  http->setBaseUrl(question.service);
  http->post("/v1/qp/version/checkupdate?fr=" + urlEncoded(user), params, owner,
             [done = std::move(done)](const HttpReply& reply) {
               const Value data = reply.data["data"];
               // A reply that is no map is dropped; a map calls done even if its versions are
               // missing, so the caller must check for empty texts.
               if (reply.data.isMap()) done(data["version"].text(), data["newest_version"].text());
             });
}

}  // namespace kx
