/*
 * Sends a private reply to the author of a post and reports how it went. sendDriftReply takes the
 * ids from the post, signs them and makes one call with two handlers for the answer. The one on
 * the host's life speaks only when the owner is gone; the one on the owner's life records the
 * result, shows it and calls `ended`.
 */
#include "nimbus/core/driftReply.h"

#include <utility>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostStatistics.h"
#include "platform/values/Text.h"

namespace kx::nimbus {
namespace {

std::string wordsOn(const ApiReply& answer) {
  // The order matters: a lost answer leaves open whether the message arrived, so its words ask the
  // user to look before he sends again. A refusal without a message gets a general text.
  if (answer.ok) return "已成功发送至私信";
  if (answer.isLost()) return "网络异常，重新发送前请先查看私信";
  return answer.message.empty() ? "发送私信失败" : answer.message;
}

}  // namespace

// Sender "7", author "9", post "12" and key "k" give "7-9-12-k", which is then hashed. Another
// order would give another signature.
std::string signDriftReply(std::string_view sender, std::string_view author, const PostId& feedId,
                           std::string_view key) {
  std::string words(sender);
  for (const std::string_view part : {author, std::string_view(feedId), key}) words.append("-").append(part);
  return md5Hex(words);
}

void sendDriftReply(NimbusContext& nimbus, const DriftReply& reply, const LifeSign& owner,
                    std::function<void(bool sent)> ended) {
  const std::string me = nimbus.user().id(), feedId = reply.post["feedid"].text(),
                    receiver = reply.post["userId"].text();
  const std::string author = reply.post["userVo"]["userId"].text();
  Record fields = Value::map({{"feedId", feedId},
                              {"content", reply.content},
                              {"sign", signDriftReply(me, author, feedId, nimbus.settings().driftKey)},
                              {"sender", me},
                              {"receiver", receiver}});
  // Without a source the field is left out, not sent empty.
  if (!reply.source.empty()) fields.set("source", reply.source);
  const Value about = Value::map({{"feedid", feedId}, {"sender", me}, {"receiver", receiver}});
  // Holds the host and not `nimbus`, because it has its say after the owner has gone.
  const auto sayLate = [&host = nimbus.host(), owner](const ApiReply& answer) {
    if (!owner.on()) host.navigator.toast(wordsOn(answer));
  };
  // `isWorry` is worked out now, since `reply` is only a reference and may be gone when the answer
  // comes.
  nimbus.api().call(URLType::DriftReply, fields, nimbus.host().life(), sayLate, owner,
                    [&nimbus, about, isWorry = reply.source.empty(), ended = std::move(ended)](const ApiReply& answer) {
                      if (const auto& task = nimbus.host().statistics.task) {
                        task(Value::map({{"require_id", "13143"},
                                         {"page", "orbelle.drift"},
                                         {"action", "send.msg"},
                                         {"type", "send"},
                                         {"status", answer.ok ? "suc" : "fail"},
                                         {"args", about}}));
                      }
                      // This refusal is tested first so that it opens its alert instead of a
                      // toast; `ended` still gets false.
                      if (answer.code == Refusal::NoMeteorsToDrift)
                        showNoStarAlert(nimbus);
                      else if (answer.ok && isWorry)
                        nimbus.toast(wordsOn(answer), 1);
                      else
                        nimbus.toast(wordsOn(answer));
                      ended(answer.ok);
                    });
}

}  // namespace kx::nimbus
