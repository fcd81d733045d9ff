/*
 * Deals with publications whose outcome the page no longer follows. unlessGivenUp() wraps the
 * handler of an answer: if the flag is set when a success arrives, the post or comment is deleted
 * again, and the handler hears of the success only if that fails. lookForWave() asks for the
 * user's profile and, when that succeeds, announces a publication.
 */
#include "nimbus/core/Publication.h"

#include <string>
#include <utility>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::nimbus {

ServiceClient::Done Publication::unlessGivenUp(const NimbusContext& nimbus, ServiceClient::Done tell,
                                               std::string_view post) const {
  const bool isComment = !post.empty();
  // The flag is shared, so its state at the time of the answer counts. `remove` is made now and
  // only the host is kept by reference, so nothing here needs `nimbus` later.
  return [isGivenUp = m_isGivenUp, tell = std::move(tell), isComment, post = std::string(post), &host = nimbus.host(),
          remove = nimbus.api().later(isComment ? URLType::CommentDel : URLType::FeedDel)](const ApiReply& reply) {
    const Value id = isComment ? reply.data["commentid"] : postIdIn(reply.data);
    if (!*isGivenUp || !reply.ok || id.text().empty()) return tell(reply);
    const Value which = isComment ? Value::map({{"feedid", post}, {"commentid", id}}) : Value::map({{"feedid", id}});
    remove(which, [tell, reply, &host, isComment, news = Value::map({{"feedid", id}})](bool isGone) {
      if (!isGone) return tell(reply);
      if (!isComment) postDeleteEvent(host, news);  // a list that was asked for meanwhile may show it
    });
  };
}

void lookForWave(const NimbusContext& nimbus) {
  constexpr Operation Look = URLType::needed(URLType::quiet(URLType::UserProfile));
  const Host& host = nimbus.host();
  // Hangs on the host's life, so the event goes out even when the page has gone.
  nimbus.api().call(Look, {{"userId", nimbus.user().id()}}, host.life(), [&host](const ApiReply& reply) {
    if (reply.ok) host.events.post(Noti::FeedPublished, eventMessage(Value::map({{"isLookedUp", 1}})));
  });
}

}  // namespace kx::nimbus
