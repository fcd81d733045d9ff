/*
 * Sends the room's requests as table rows describe them and turns the replies into one form.
 * call() builds the parameters with paramsOf() and the address with addressOf(), and post() adds
 * what every ordinary request carries. On the way back read() decides between success and failure,
 * then the caller is told, and a toast and a trace follow if the row wants them. The caller's life
 * governs only his callback, the page's life everything else. Logs and statistics take the same
 * road.
 */
#include "game_room/api/KXWolfRoomApiManager.h"

#include <cassert>

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "game_room/KXWolfBuild.h"
#include "game_room/RoomContext.h"
#include "game_room/api/SettingRows.h"
#include "game_room/bridge/KXWolfBridge.h"
#include "game_room/state/KXWolfRoomMsgDataPool.h"
#include "game_room/state/MediaSettings.h"
#include "game_room/state/OwnUser.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr std::string_view NetworkFailed = "网络请求失败，请稍后重试", GameFailed = "网络异常，请稍后重试";
constexpr double ToastTime = 2;
constexpr std::string_view LogSwitchKey = "app_debug_log_es_switch";

// Returns a reference to one of its arguments. With temporaries, the result must be used or copied
// within the same expression.
const Value& first(const Value& a, const Value& b) { return a ? a : b; }

bool hasCode(const ApiReply& reply) { return bool(first(reply.error["errcode"], reply.error["ec"])); }

// The second name is used only when the preferred one is empty: with just an errmsg, that is the
// text even if em comes first.
std::string messageOf(const ApiReply& reply, bool emFirst) {
  const Value errmsg = reply.error["errmsg"], em = reply.error["em"];
  return (emFirst ? first(em, errmsg) : first(errmsg, em)).text();
}

}  // namespace

KXWolfRoomApiManager::KXWolfRoomApiManager(RoomContext& room)
    : m_room(room), m_http(room.bridge().kxVelaHttp(room.settings().game.address)) {}
KXWolfRoomApiManager::~KXWolfRoomApiManager() = default;

// ---- What is sent

Value KXWolfRoomApiManager::baseParams() const {
  const PageParams& page = m_room.params();
  Value params = Value::map({{"parentTraceId", m_room.bridge().uuid()},
                             {"roomTraceId", m_room.store().getRoomTraceId()},
                             {"source", page.text("source")},
                             {"ext", page.text("ext")},
                             {"osType", m_room.host().system.isIos() ? "iOS" : "android"},
                             {"innerVersion", m_room.host().system.appVersion},
                             {"bv", KXWolfInnerVersion},
                             {"enter_room_session_time", m_room.enterRoomSessionTime},
                             {"bm", KXWolfInnerModel}});
  if (page.isTestEnvironment()) params.set("is_test_env", 1);
  return params;
}

// Resolves the words that follow a $ in a row. Outside a room, room gives an empty text but room0
// gives 0. An unknown word stops a debug build and gives an empty value otherwise.
Value KXWolfRoomApiManager::known(std::string_view name) const {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const std::string roomId = store.getRoomId();
  if (name == "room") return roomId;
  if (name == "room0") return roomId.empty() ? "0" : roomId;
  if (name == "self") return store.self.getKanuId();
  if (name == "mode") return store.getGameMode() == GameType::None ? "" : std::to_string(idOf(store.getGameMode()));
  if (name == "uid") return store.media.getMediaUid();
  if (name == "parent") return store.getParentId();
  if (name == "show") return store.getRoomShowRoomId();
  assert(!"a row names something unknown");
  return {};
}

// The row decides which fields there are, and their order; see Operation.h for its words.
Value KXWolfRoomApiManager::paramsOf(const Operation& operation, const Value& fields) const {
  // For example, the row "id n|0 on?1:0 t=#2" with the fields id 7 and on true gives id 7, n the
  // text 0, on the text 1 and t the number 2. A plain word is set even when nothing was given.
  // After = a given value wins over the row's own.
  Value params = Value::map();
  std::string_view rest = operation.fields;
  int taken = 0;
  while (!rest.empty()) {
    const std::string_view word = rest.substr(0, rest.find(' '));
    // One more than the word, to drop the blank behind it. The last word has none, and removing
    // more than is left would be undefined.
    rest.remove_prefix(std::min(rest.size(), word.size() + 1));
    const std::size_t mark = word.find_first_of("=|?");
    const std::string_view key = word.substr(0, mark), more = mark == word.npos ? "" : word.substr(mark + 1);
    const Value given = fields[key];
    // Counts the given fields that the row knows, for the assertion below. A key must stand only
    // once in a row, or it would be counted twice.
    taken += fields.has(key);
    if (mark == word.npos) {
      params.set(key, given);
    } else if (word[mark] == '|') {
      params.set(key, given ? given : Value(more));
    } else if (word[mark] == '?') {
      const std::size_t colon = more.find(':');
      params.set(key, given.flag() ? more.substr(0, colon) : more.substr(colon + 1));
    } else if (given) {
      params.set(key, given);
    } else if (more.starts_with('$')) {
      params.set(key, known(more.substr(1)));
    } else if (more.starts_with('#')) {
      params.set(key, Value(more.substr(1)).whole());
    } else {
      params.set(key, more);
    }
  }
  assert(((operation.rules & AsIs) || taken == fields.size()) && "a field that the row doesn't know");
  // AsIs rows take whatever fields the caller gives, also those the row doesn't name, which is why
  // the count isn't asserted for them.
  if (operation.rules & AsIs) params.merge(fields);
  return params;
}

std::string KXWolfRoomApiManager::addressOf(const Operation& operation) const {
  const RoomSettings& settings = m_room.settings();
  // The client was made with the game's address, so the path is enough here. The other services
  // need their full address.
  if (operation.service == Service::Game) return std::string(operation.path);
  std::string address = operation.service == Service::Gift ? settings.gift.address : settings.unions.address;
  // Avoids a double slash where both sides bring one. If neither does, none is put in.
  if (address.ends_with('/') && operation.path.starts_with('/')) address.pop_back();
  return address.append(operation.path);
}

// ---- The road of a request

void KXWolfRoomApiManager::post(std::string_view path, const Value& params, const LifeSign& owner,
                                std::function<void(const HttpReply&)> done, unsigned rules) const {
  // Without a client there is still an answer: whoever waits for it must go on.
  if (!m_http) {
    // The empty reply becomes a failure without a code, for which handleServerError() shows the
    // general network text.
    m_room.page().post(owner, [done = std::move(done)] { done({false, {}, {}}); });
    return;
  }
  Value all = rules & Bare ? Value::map() : baseParams();
  // Removed before the caller's parameters are merged, so only the mark from baseParams() goes,
  // not one that the caller sets himself.
  if (rules & Unmarked) all.remove("is_test_env");
  all.merge(params);
  m_http->post(path, all, owner, std::move(done));
}

// There are two ways to fail. A failed request takes its code and message from the error. A
// request that got through counts as refused only if the row has NeedsEc0 and ec isn't 0: ec 5
// with em "x" gives code 5 and message "x". Without that rule the reply stays ok, and the caller
// must look at ec himself.
ApiReply KXWolfRoomApiManager::read(const Operation& operation, const HttpReply& reply) const {
  // Filled by position, so the order must be that of ApiReply's fields.
  ApiReply out{reply.ok, 0, "", toTable(reply.data["data"]), reply.data, reply.error, reply.data["timesec"].num()};
  if (!reply.ok) {
    out.code = int(first(reply.error["errcode"], reply.error["ec"]).whole());
    out.message = messageOf(out, operation.toast == Toast::EmFirst);
  } else if ((operation.rules & NeedsEc0) && reply.data["ec"].num() != 0) {
    out.ok = false;
    out.code = int(reply.data["ec"].whole());
    out.message = reply.data["em"].text();
  }
  return out;
}

void KXWolfRoomApiManager::call(const Operation& operation, const Value& fields, const LifeSign& owner, Done done) const {
  const Value params = paramsOf(operation, fields);
  // The toast and the trace belong to the page: they come also when the caller has gone.
  post(addressOf(operation), params, m_room.life(), [this, operation, params, owner, done = std::move(done)](const HttpReply& http) {
    const ApiReply reply = read(operation, http);
    // Copied before done runs, because the callback may close the page and this manager with it.
    // After that only the copy may be asked, and neither m_room nor a method of this class may be
    // touched unless it is still on.
    const LifeSign room = m_room.life();
    const bool refused = http.ok && !reply.ok;
    // A refusal is shown only if the row asks for it with ToastsRefusal. A failed request always
    // reaches showFailure(), where the row's kind of toast decides.
    const bool shows = refused ? bool(operation.rules & ToastsRefusal) : !reply.ok;
    if (shows && (operation.rules & ToastFirst)) showFailure(operation, reply);
    if (done && owner.on()) done(reply);
    if (!room.on()) return;
    if (shows && !(operation.rules & ToastFirst)) showFailure(operation, reply);
    // Refusals are not traced, only requests that failed.
    if (!http.ok && (operation.rules & (Traced | LampTraced))) trace(operation, params, reply);
  }, operation.rules);
}

void KXWolfRoomApiManager::call(const Operation& operation, Fields fields, const LifeSign& owner, Done done) const {
  call(operation, Value::map(fields), owner, std::move(done));
}

// For requests whose answer nobody waits for. A failure can still bring a toast or a trace, as the
// row says.
void KXWolfRoomApiManager::call(const Operation& operation, Fields fields) const {
  call(operation, Value::map(fields), m_room.life(), nullptr);
}

// ---- Failures

void KXWolfRoomApiManager::handleServerError(const ApiReply& reply) const {
  const std::string message = messageOf(reply, false);
  // The server's text is shown only when a code came with it; otherwise the general text is.
  m_room.toast(hasCode(reply) && !message.empty() ? message : NetworkFailed, ToastTime);
}

void KXWolfRoomApiManager::showFailure(const Operation& operation, const ApiReply& reply) const {
  std::string_view otherwise = operation.otherwise;
  switch (operation.toast) {
    case Toast::None: return;
    case Toast::Standard: return handleServerError(reply);
    case Toast::Except602:
      // Silent for 602, and also for failures without any code, such as a lost connection.
      if (hasCode(reply) && reply.code != 602) handleServerError(reply);
      return;
    case Toast::Only407:
      if (reply.code != 407) return;
      otherwise = GameFailed;
      break;
    case Toast::Shake:
      otherwise = GameFailed;
      // Code 300 also tells the host to close, and the toast below still comes.
      if (reply.code == 300) m_room.host().events.post("NTF_KX_ROOM_YYL_ALL_Close", eventMessage());
      break;
    // These two differ only in read(), which has already picked the message.
    case Toast::Message:
    case Toast::EmFirst: break;
  }
  m_room.toast(reply.message.empty() ? otherwise : reply.message, ToastTime);
}

void KXWolfRoomApiManager::trace(const Operation& operation, const Value& params, const ApiReply& reply) const {
  const Value code = first(reply.error["errcode"], reply.error["ec"]);
  m_room.trace().logTrace({.biz1 = operation.rules & LampTraced ? TRACE::BIZ1::LAMP_API : TRACE::BIZ1::API,
                           .biz2 = TRACE::BIZ2::API_ERROR,
                           .biz3 = code.text("0"),
                           .content = params.copy().remove("password"),
                           .url = operation.path,
                           .errorCode = code.text("0"),
                           .errorMsg = messageOf(reply, false)});
}

// ---- Records

void KXWolfRoomApiManager::log2Kibana(std::string_view url, std::string_view message, std::string_view tag, bool isForceUpload,
                                      const Value& unixTime) {
  if (!isForceUpload) {
    // Read from the preferences while m_logSwitch is empty and kept afterwards, so a later change
    // of the preference goes unnoticed here. Only the text 0 turns logging off; a preference that
    // was never set leaves it on. A forced upload doesn't look at the switch.
    if (!m_logSwitch) m_logSwitch = m_room.host().preferences.get(LogSwitchKey, "");
    if (m_logSwitch.text() == "0") return;
  }
  call(op::clientLog, {{"msg", std::string(tag) + ':' + std::string(message)}, {"url", url}, {"time", unixTime}});
}

// An empty value counts as not given, so paramsOf() can put in the row's default where there is
// one. A table in ext is sent as text.
void KXWolfRoomApiManager::DDStatistic(std::string_view button, const Value& source, const Value& ext, std::string_view extra) const {
  call(op::appLog, {{"buttonid", button},
                    {"source", source ? Value(source.text()) : Value()},
                    {"ext", ext ? Value(tableText(ext)) : Value()},
                    {"extra", extra.empty() ? Value() : Value(extra)}});
}

}  // namespace kx::room
