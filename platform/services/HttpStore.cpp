/*
 * Keeps reply texts under keys made from address, user and parameters. Above the limit the reply
 * stored longest ago goes; finding a reply does not make it newer.
 */
#include "platform/services/HttpStore.h"

#include <algorithm>

#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr std::string_view DifferentEachTime[] = {"parentTraceId", "roomTraceId", "enter_room_session_time"};

}  // namespace

std::string HttpStore::keyOf(std::string_view url, std::string_view user, const Value& params) {
  std::vector<std::string> names = params.keys();
  // The order in which the parameters were set must not change the key.
  std::sort(names.begin(), names.end());
  // As a JSON list the parts stay apart, so neighbouring texts can't run together into another
  // request's key.
  Record key = Value::list({url, user});
  for (const std::string& name : names) {
    if (std::ranges::find(DifferentEachTime, name) == std::end(DifferentEachTime)) key.add(name).add(params[name]);
  }
  return toJson(key);
}

Record HttpStore::find(const std::string& key) const {
  const auto found = m_replies.find(key);
  return found == m_replies.end() ? Record() : parseJson(found->second.reply);
}

void HttpStore::keep(const std::string& key, std::string reply) {
  // Storing under a known key replaces the text and renews its place in the order.
  m_replies[key] = {std::move(reply), ++m_order};
  if (m_replies.size() <= MostReplies) return;
  const auto byOrder = [](const auto& a, const auto& b) { return a.second.order < b.second.order; };
  m_replies.erase(std::ranges::min_element(m_replies, byOrder));
}

}  // namespace kx
