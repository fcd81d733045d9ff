/*
 * Keeps the private chats of a phone, fetches what others have written and sends what the user
 * writes. Lines that are fetched, said or answered all pass through add, which makes their chat
 * the latest, counts those of others as unread and tells onNews. Two lifetimes divide the
 * callbacks: m_life carries the host's events, while m_talks carries what belongs to the present
 * user and is restarted when he joins anew.
 */
#include "app/nimbus/PrivateChats.h"

#include <algorithm>
#include <utility>

#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx {
namespace {

constexpr double Thinking = 1.2;
constexpr std::string_view Unheard = "网络请求失败，请稍后重试";

}  // namespace

PrivateChats::PrivateChats(Host& host, std::string service) : m_host(host), m_http(host) {
  m_http.setBaseUrl(std::move(service));
  // ask calls its second argument without looking whether there is one, so it gets a function that
  // does nothing.
  host.events.on("event_notice_came", m_life, [this](const Value&) { ask(m_life, [] {}); });
  host.events.on("event_chats_gone", m_life, [this](const Value&) { forgetAll(); });
}

void PrivateChats::ask(const LifeSign& owner, std::function<void()> answered) {
  m_http.post(
      "v4/nimbus/chat/answers", Value::map({{"from", m_heard}}), owner,
      [this, from = m_heard, talks = LifeSign(m_talks), answered = std::move(answered)](const HttpReply& reply) {
        // Another page may have heard of them meanwhile.
        const bool isNews = reply.ok && talks.on() && from == m_heard;
        // When two pages ask with m_heard at 3 and the first answer brings two lines, m_heard
        // becomes 5. The second answer still holds 3 and is dropped, or its lines would appear
        // twice.
        const Value news = isNews ? reply.data["data"]["list"] : Value();
        for (const Value& line : news.items())
          add(line["userId"].text(), line["text"].text(), !line["theirs"], line["at"]);
        m_heard += news.size();
        answered();
      });
}

void PrivateChats::say(const std::string& userId, const std::string& text) {
  m_unsent[userId].drop({text});
  // The line is shown before the service has heard it, and held on to so that takeBack can find
  // it.
  const Value line = add(userId, text, true);
  m_http.post("v4/nimbus/chat/say", Value::map({{"remoteId", userId}, {"text", text}}), m_talks,
              [this, userId, line](const HttpReply& reply) {
                if (!reply.ok) return takeBack(userId, line, reply.error["errmsg"].text());
                const std::string answer = reply.data["data"]["text"].text();
                if (answer.empty()) return;
                m_host.loop.after(Thinking, m_talks, [this, userId, answer] { add(userId, answer, false); });
              });
}

Value PrivateChats::add(const std::string& userId, std::string_view text, bool isMine, const Value& at) {
  const Value line = Value::map({{"text", text}, {"isMine", isMine}, {"at", at.num(m_host.unixTime())}});
  Record lines = m_chats.part(userId, Value::list());
  lines.add(line);
  // Setting a chat anew puts it at the end of the keys, which people() reads backwards.
  m_chats.remove(userId).set(userId, lines);
  if (!isMine) ++m_unread[userId];
  onNews.tell(userId);
  return line;
}

void PrivateChats::takeBack(const std::string& userId, const Value& line, const std::string& refusal) {
  Record rest = Value::list();
  for (const Value& each : with(userId).items()) {
    if (each != line) rest.add(each);
  }
  // A chat without lines goes altogether, or people() would still name it.
  rest.empty() ? m_chats.remove(userId) : m_chats.set(userId, rest);
  m_unsent[userId].keep({line["text"].text()});
  onNews.tell(userId);
  m_host.navigator.toast(refusal.empty() ? Unheard : refusal);
}

// What is still on its way was said to whom the user was before.
void PrivateChats::forgetAll() {
  m_talks.restart();
  m_heard = 0;
  m_profiles.clear();
  m_unsent.clear();
  for (auto& [userId, line] : m_begun) line.clear();  // open chats write there
  // people() gives a list of its own, so clear may take chats out of m_chats meanwhile.
  for (const std::string& userId : people()) {
    clear(userId);
    onNews.tell(userId);
  }
}

void PrivateChats::clear(const std::string& userId) {
  m_chats.remove(userId);
  read(userId);
}

void PrivateChats::read(const std::string& userId) {
  // Reading a chat in which nothing was unread tells nobody.
  if (m_unread.erase(userId) > 0) onNews.tell(userId);
}

int PrivateChats::unreadOf(const std::string& userId) const {
  const auto unread = m_unread.find(userId);
  return unread == m_unread.end() ? 0 : unread->second;
}

int PrivateChats::unread() const {
  int count = 0;
  for (const auto& [userId, unread] : m_unread) count += unread;
  return count;
}

std::vector<std::string> PrivateChats::people() const {
  std::vector<std::string> all = m_chats.keys();
  std::ranges::reverse(all);
  return all;
}

}  // namespace kx
