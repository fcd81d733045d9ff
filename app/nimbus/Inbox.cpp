#include "app/nimbus/Inbox.h"

#include <utility>

#include "nimbus/core/FeedActionHandler.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx {
namespace {

constexpr double AskAgainAfter = 5;

}  // namespace

Inbox::Inbox(Host& host, std::string service, std::shared_ptr<PrivateChats> chats)
    : m_host(host), m_http(host), m_chats(std::move(chats)) {
  m_http.setBaseUrl(std::move(service));
  host.events.on("event_notice_came", m_life, [this](const Value&) { ask(m_life); });
  m_chats->onNews.add(m_life, [this](const std::string&) { tell(); });
}

void Inbox::ask(const LifeSign& owner, std::function<void()> answered) {
  const int question = ++m_questions;
  m_http.post("v4/nimbus/notify/kinds", {}, m_life,
              [this, question, owner, answered = std::move(answered)](const HttpReply& reply) {
                if (reply.ok && question > m_answered) {
                  m_answered = question;
                  m_kinds = reply.data["data"]["list"];
                  for (const Value& kind : m_kinds.items()) nimbus::postCounts(m_host, kind["feed"]);
                  std::erase_if(m_read, [question](const auto& read) { return read.second < question; });
                  tell();
                } else if (!reply.data && question == m_questions) {  // no answer came
                  m_host.loop.after(AskAgainAfter, m_life, [this, question] {
                    if (question == m_questions) ask(m_life);
                  });
                }
                if (answered && owner.on()) answered();
              });
}

void Inbox::readAll(int kind) {
  m_read[kind] = m_questions;
  tell();
}

int Inbox::unreadOf(const Value& kind) const {
  return m_read.contains(int(kind["kind"].whole())) ? 0 : int(kind["news"]["count"].whole());
}

int Inbox::unread() const {
  int count = m_chats->unread();
  for (const Value& kind : m_kinds.items()) count += unreadOf(kind);
  return count;
}

void Inbox::tell() const {
  m_host.events.post("NIMBUS_UNREAD_COUNT_UPDATE", eventMessage(Value::map({{"count", unread()}})));
}

}  // namespace kx
