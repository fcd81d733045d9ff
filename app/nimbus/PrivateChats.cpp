#include "app/nimbus/PrivateChats.h"

#include <algorithm>
#include <utility>

namespace kx {

PrivateChats::PrivateChats(Host& host, std::string service) : m_http(host) { m_http.setBaseUrl(std::move(service)); }

void PrivateChats::ask(const LifeSign& owner, std::function<void()> answered) {
  m_http.post("v4/nimbus/chat/answers", Value::map({{"from", m_heard}}), owner,
              [this, from = m_heard, answered = std::move(answered)](const HttpReply& reply) {
                const bool isNews = reply.ok && from == m_heard;  // another page may have heard of them meanwhile
                const Value news = isNews ? reply.data["data"]["list"] : Value();
                for (const Value& line : news.items()) add(line["userId"].text(), line["text"].text(), true);
                m_heard += news.size();
                answered();
              });
}

void PrivateChats::add(std::string_view userId, std::string_view text, bool isMine) {
  Record lines = m_chats.part(userId, Value::list());
  lines.add(Value::map({{"text", text}, {"isMine", isMine}}));
  m_chats.remove(userId).set(userId, lines);
}

std::vector<std::string> PrivateChats::people() const {
  std::vector<std::string> all = m_chats.keys();
  std::ranges::reverse(all);
  return all;
}

}  // namespace kx
