#include "nimbus/core/driftReply.h"

#include <utility>

#include "foundation/api/sayLate.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/widgets/FeedNoStarAlert.h"
#include "platform/Host.h"
#include "platform/services/HostStatistics.h"
#include "platform/values/Text.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Sent = "已成功发送至私信", Failed = "发送私信失败";

}  // namespace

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
  if (!reply.source.empty()) fields.set("source", reply.source);
  const Value about = Value::map({{"feedid", feedId}, {"sender", me}, {"receiver", receiver}});
  nimbus.api().call(URLType::DriftReply, fields, nimbus.host().life(), sayLate(nimbus.host(), owner, Sent, Failed),
                    owner,
                    [&nimbus, about, isWorry = reply.source.empty(), ended = std::move(ended)](const ApiReply& answer) {
                      if (const auto& task = nimbus.host().statistics.task) {
                        task(Value::map({{"require_id", "13143"},
                                         {"page", "orbelle.drift"},
                                         {"action", "send.msg"},
                                         {"type", "send"},
                                         {"status", answer.ok ? "suc" : "fail"},
                                         {"args", about}}));
                      }
                      if (answer.ok)
                        isWorry ? nimbus.toast(Sent, 1) : nimbus.toast(Sent);
                      else if (answer.code == Refusal::NoMeteorsToDrift)
                        showNoStarAlert(nimbus);
                      else
                        nimbus.toast(answer.message.empty() ? std::string(Failed) : answer.message);
                      ended(answer.ok);
                    });
}

}  // namespace kx::nimbus
