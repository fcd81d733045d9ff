#include "game_room/parts/card/KXWolfMiniCardDataProvider.h"

#include "foundation/page/PageParams.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::room {
namespace {

constexpr ToastLook TwoSeconds{.seconds = 2};

}  // namespace

bool isDone(const HttpReply& reply) { return reply.ok && reply.data["ec"].text() == "0"; }

std::string refusalOf(const HttpReply& reply) {
  const Value em = reply.error["em"];
  return (em ? em : reply.error["errmsg"]).text();
}

KXWolfMiniCardDataProvider::KXWolfMiniCardDataProvider(PageHost& page, std::unique_ptr<HostHttpClient> http,
                                                       Build build)
    : m_page(page), m_http(std::move(http)), m_build(build) {}

Record KXWolfMiniCardDataProvider::baseParams() const {
  const Host& host = m_page.host();
  const PageParams page(m_page);
  return Value::map({{"parentTraceId", host.wolf.uniqueId ? host.wolf.uniqueId() : ""},
                     {"roomTraceId", host.wolf.get ? host.wolf.get("kx_wolf_room_trace_id").value_or("") : ""},
                     {"source", page.text("source")},
                     {"ext", page.text("ext")},
                     {"osType", host.system.isIos() ? "iOS" : "android"},
                     {"innerVersion", host.system.appVersion},
                     {"bv", m_build.version},
                     {"bm", m_build.model}});
}

void KXWolfMiniCardDataProvider::wolfPost(std::string_view path, const Value& fields, const LifeSign& owner,
                                          Done done) const {
  if (!m_http) return m_page.post(owner, [done = std::move(done)] { done({}); });
  m_http->post(path, baseParams().merge(fields), owner, std::move(done));
}

void KXWolfMiniCardDataProvider::inviteMicAPI(const Value& roomid, int flag, const Value& remoteid,
                                              const Value& inviteFrom, const LifeSign& owner,
                                              std::function<void(const std::string&)> invited) const {
  const Value fields =
      Value::map({{"roomid", roomid}, {"flag", flag}, {"remoteid", remoteid}, {"inviteFrom", inviteFrom}});
  wolfPost("/v2/wolf/mic/invite", fields, owner,
           [&page = m_page, invited = std::move(invited)](const HttpReply& reply) {
             if (reply.ok) return invited(reply.data["em"].text());
             KZToast(page, refusalOf(reply), TwoSeconds);
           });
}

void KXWolfMiniCardDataProvider::sectRelationApply(const Value& fields, const LifeSign& owner, Sect done) const {
  askSect("/v2/wolf/teacher/changeRelation", fields, owner, std::move(done));
}

void KXWolfMiniCardDataProvider::sameSectInteraction(const Value& fields, const LifeSign& owner, Sect done) const {
  askSect("/v2/wolf/teacher/interaction", fields, owner, std::move(done));
}

void KXWolfMiniCardDataProvider::askSect(std::string_view path, const Value& fields, const LifeSign& owner,
                                         Sect done) const {
  wolfPost(path, fields, owner, [&page = m_page, done = std::move(done)](const HttpReply& reply) {
    done(reply.ok ? reply.data["data"] : Value());
    if (reply.ok) return;
    const std::string words = reply.error["errmsg"].text(reply.error["em"].text());
    const bool hasCode = reply.error["errcode"] || reply.error["ec"];
    KZToast(page, hasCode && !words.empty() ? words : "网络请求失败，请稍后重试", TwoSeconds);
  });
}

}  // namespace kx::room
