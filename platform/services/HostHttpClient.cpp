/*
 * Sends form posts, uploads and downloads through the host's HTTP transport and turns each answer
 * into an `HttpReply`. A request takes a number from the phone's store and leaves through `start`;
 * its answer comes back through `readReply`, or for a download through `keepDownload`. The
 * listeners hold copies of what they need and nothing of the client, so it may go first. The store
 * belongs to the host, which lets clients share kept replies and numbers.
 */
#include "platform/services/HostHttpClient.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/Host.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpCall.h"
#include "platform/services/HttpForm.h"
#include "platform/services/HttpStore.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {
namespace fs = std::filesystem;
namespace {

HttpReply noAnswer() {
  return {false, {}, Value::map({{"errcode", HostHttpClient::NoAnswer}, {"ec", HostHttpClient::NoAnswer}})};
}

bool isGood(const HttpAnswer& answer) { return answer.status / 100 == 2; }

// When both codes are there, "errcode" decides: {"errcode":0,"ec":5} is a success. No code, or an
// empty one, counts as 0, and text that is no number, such as "down", as -1. A refusal is taken
// over whatever the HTTP status, but a success needs a 2xx.
HttpReply readReply(const HttpAnswer& answer) {
  const Value data = parseJson(answer.body);
  const Value written = data.has("errcode") ? data["errcode"] : data["ec"];
  const auto code = written.isNone() || written == "" ? 0 : written.whole(HostHttpClient::NoAnswer);
  const bool done = code == 0 || code == 200;
  // A page that says why a server is out of order may be JSON too.
  if (!data.isMap() || (done && !isGood(answer))) return noAnswer();
  if (done) return {true, data, {}};
  Record error = data.copy();
  error.set("errcode", code).set("ec", code);
  if (!data.has("errmsg")) error.set("errmsg", data["em"]);
  if (!data.has("em")) error.set("em", data["errmsg"]);
  return {false, data, error};
}

bool isWholeAddress(std::string_view path) { return path.starts_with("http://") || path.starts_with("https://"); }

// A "file://" path means the app's folder; anything else is a picture that the user has picked somewhere.
std::optional<HttpFilePart> readFile(const HostFiles& files, const std::string& path, std::string_view field) {
  const std::string place = path.starts_with("file://") ? files.placeOf(path).value_or("") : path;
  std::error_code error;
  std::ifstream in(place, std::ios::binary);
  if (!in || !fs::is_regular_file(place, error)) return std::nullopt;
  return HttpFilePart{std::string(field), fs::path(place).filename(), {std::istreambuf_iterator<char>(in), {}}};
}

// The file appears whole, or not at all.
bool keepDownload(const std::string& part, const std::string& file, bool whole) {
  std::error_code error, ignored;
  if (whole) fs::rename(part, file, error);
  if (whole && !error) return true;
  fs::remove(part, ignored);
  return false;
}

}  // namespace

std::string HostHttpClient::address(std::string_view path) const {
  if (isWholeAddress(path)) return std::string(path);
  std::string base = m_baseUrl;
  while (base.ends_with('/')) base.pop_back();
  while (path.starts_with('/')) path.remove_prefix(1);
  return base.append("/").append(path);
}

// Made on first use and kept in the host, so that replies and numbering outlive a single client.
HttpStore& HostHttpClient::store() const {
  if (!m_host.m_httpStore) m_host.m_httpStore = std::make_shared<HttpStore>();
  return *m_host.m_httpStore;
}

void HostHttpClient::log(const LifeSign& owner, Log log) { m_log = {owner, std::move(log)}; }

void HostHttpClient::post(std::string_view path, const Value& params, const LifeSign& owner, Done done) {
  Record fields = params.isMap() ? params.clone() : Value::map();
  // Without a policy nothing is stored. A number outside the enum, such as 3, acts as `Refresh`:
  // it gets a key, but no kept reply is looked up.
  const auto policy = fields["cachePolicy"].whole(NetworkOnly);
  fields.remove("cachePolicy");
  const Callback<const HttpReply&> tell(owner, std::move(done));
  const std::string url = address(path);
  const std::string key = policy == NetworkOnly ? "" : HttpStore::keyOf(url, m_host.user.id, fields);
  if (Record kept = policy == CacheThenNetwork ? store().find(key) : Record(); kept.isMap()) {
    kept.set("__isCache", true);
    // Posted before the request starts, so the kept reply comes ahead of the service's; and
    // through the loop, so `done` doesn't run within `post`.
    m_host.loop.post(owner, [tell, kept] { tell({true, kept, {}}); });
  }
  const auto answered = [url, fields, key, tell, log = m_log, &store = store()](const HttpAnswer& answer) {
    const HttpReply reply = readReply(answer);
    // Only a success replaces the kept reply, so a refusal or silence leaves the last good one for
    // the next time. This happens even when the owner has gone, for only `tell` is bound to it.
    if (reply.ok && !key.empty()) store.keep(key, answer.body);
    log(url, fields, reply);
    tell(reply);
  };
  start({.id = store().nextId(),
         .url = url,
         .contentType = std::string(HttpForm::ContentType),
         .body = HttpForm::write(fields),
         .params = fields},
        {.done = answered});
}

void HostHttpClient::upload(std::string_view path, const std::string& file, std::string_view field,
                            const LifeSign& owner, Done done) {
  const Callback<const HttpReply&> tell(owner, std::move(done));
  const auto part = readFile(m_host.files, file, field);
  if (!part) return m_host.loop.post(owner, [tell] { tell(noAnswer()); });
  const std::string boundary = md5Hex(part->bytes);  // which a file can't hold but by a miracle
  start({.id = store().nextId(),
         .url = address(path),
         .contentType = HttpFilePart::contentType(boundary),
         .body = part->write(boundary),
         .params = Value::map({{field, part->name}})},
        {.done = [tell](const HttpAnswer& answer) { tell(readReply(answer)); }});
}

void HostHttpClient::download(std::string_view url, const std::string& file, const LifeSign& owner, Progress progress,
                              Done done) {
  const Callback<const HttpReply&> tell(owner, std::move(done));
  const auto place = m_host.files.placeOf(file);
  if (!place) return m_host.loop.post(owner, [tell] { tell(noAnswer()); });
  std::error_code error;
  fs::create_directories(fs::path(*place).parent_path(), error);
  // Two downloads to one place must not write into each other.
  const int id = store().nextId();
  // The part lies beside its target, so the rename stays within one folder; number 7 gives a name
  // that ends in ".part7".
  const std::string part = *place + ".part" + std::to_string(id);
  start(
      {.id = id, .method = "GET", .url = address(url), .saveTo = part},
      {Callback<std::int64_t, std::int64_t>(owner, std::move(progress)), [part, place, tell](const HttpAnswer& answer) {
         // The part is renamed or removed even when the owner has gone; only the progress and the
         // final word are bound to it.
         tell(keepDownload(part, *place, isGood(answer)) ? HttpReply{true, {}, {}} : noAnswer());
       }});
}

void HostHttpClient::start(HttpExchange exchange, HttpTransport::Listener listener) {
  callHttp(m_host.loop, m_host.http, std::move(exchange), Patience, std::move(listener));
}

}  // namespace kx
