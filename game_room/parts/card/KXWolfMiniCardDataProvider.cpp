/*
 * Sends the card's requests to the game's servers, supplies the parameters that go along with
 * them, and sorts the answers. Invitations and sect requests are unpacked here, so their callers
 * get only words or data. Callers of the other operations get the raw reply: they can judge it
 * with isDone and refusalOf, or leave the talking to sayAnswer.
 */
#include "game_room/parts/card/KXWolfMiniCardDataProvider.h"

#include <utility>

#include "foundation/api/sayLate.h"
#include "foundation/page/PageParams.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::room {
namespace {

// Invite has Toast::None because inviteMicAPI shows the refusal itself. The sect requests have
// Toast::Standard because askSect only hands data on and shows nothing.
constexpr Operation Invite{"/v2/wolf/mic/invite", "roomid flag remoteid inviteFrom", Toast::None, Once},
    ChangeSect{"/v2/wolf/teacher/changeRelation", "", Toast::Standard, AsIs | Once},
    GreetSect{"/v2/wolf/teacher/interaction", "", Toast::Standard, AsIs | Once};

}  // namespace

// Both must hold: a reply that is ok but carries another "ec", or none, does not count as done.
bool isDone(const ApiReply& reply) { return reply.ok && reply.reply["ec"].text() == "0"; }

// "em" goes first and "errmsg" stands in for it; with neither the text is empty.
std::string refusalOf(const ApiReply& reply) { return reply.error["em"].text(reply.error["errmsg"].text()); }

// The page is held by reference and touched only while onPage says that it lives. Afterwards only
// `late` is used, which is made now, while the page can still be asked for its host.
ServiceClient::Done sayAnswer(PageHost& page, std::string_view done) {
  // `done` is a view, so its text is copied: the answer comes long after this call has returned.
  return [&page, onPage = LifeSign(page.life()), done = std::string(done),
          late = sayLate(page.host(), page.life(), done)](const ApiReply& reply) {
    if (onPage.on()) return KZToast(page, isDone(reply) ? done : refusalOf(reply), CardToast);
    late(reply);
  };
}

KXWolfMiniCardDataProvider::KXWolfMiniCardDataProvider(PageHost& page, std::unique_ptr<HostHttpClient> http,
                                                       Build build)
    : ServiceClient(page, std::move(http)), m_page(page), m_build(build) {}

// The bridge's functions may be absent and a trace id unset; either way the key is sent with an
// empty text.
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

void KXWolfMiniCardDataProvider::inviteMicAPI(const Value& roomid, int flag, const Value& remoteid,
                                              const Value& inviteFrom, const LifeSign& owner,
                                              std::function<void(const std::string&)> invited) const {
  call(Invite, {{"roomid", roomid}, {"flag", flag}, {"remoteid", remoteid}, {"inviteFrom", inviteFrom}}, owner,
       [&page = m_page, invited = std::move(invited)](const ApiReply& reply) {
         if (reply.ok) return invited(reply.reply["em"].text());
         KZToast(page, refusalOf(reply), CardToast);
       });
}

void KXWolfMiniCardDataProvider::sectRelationApply(const Value& fields, const LifeSign& owner, Sect done) const {
  askSect(ChangeSect, fields, owner, std::move(done));
}

void KXWolfMiniCardDataProvider::sameSectInteraction(const Value& fields, const LifeSign& owner, Sect done) const {
  askSect(GreetSect, fields, owner, std::move(done));
}

// `done` runs after a refusal too, then with an empty Value, so callers must check what they get.
void KXWolfMiniCardDataProvider::askSect(const Operation& operation, const Value& fields, const LifeSign& owner,
                                         Sect done) const {
  call(operation, fields, owner,
       [done = std::move(done)](const ApiReply& reply) { done(reply.ok ? reply.reply["data"] : Value()); });
}

}  // namespace kx::room
