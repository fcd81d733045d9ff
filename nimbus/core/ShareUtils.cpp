/*
 * Hands posts to the app's share panel and answers whether sharing or an experiment applies, using
 * functions that the host may or may not provide.
 */
#include "nimbus/core/ShareUtils.h"

#include <string>

#include "nimbus/core/FeedConfig.h"
#include "platform/Host.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostShare.h"
#include "platform/values/Json.h"

namespace kx::nimbus {

bool canShare(const Host& host) { return bool(host.share.open); }

void share(const Host& host, const Sharing& what, const LifeSign& owner) {
  if (!canShare(host)) return;
  // A list in `apps` is passed on as it is, and anything else becomes the single entry
  // "kanu_feed". `extra` travels as JSON text, with an empty map in place of what isn't a map.
  host.share.open(Value::map({{"from_type", what.from_type},
                              {"scene_id", what.scene_id},
                              {"apps", what.apps.isList() ? what.apps : Value::list({"kanu_feed"})},
                              {"extra", toJson(what.extra.isMap() ? what.extra : Value::map())}}),
                  owner, [](const std::string&) {});
}

bool isShowShare(const Value& post) {
  return post["feedTypeEnum"].text() != FeedCellType::AUDIO && post["userVo"]["abMap"]["share"] == true;
}

bool inABTest(const Host& host, std::string_view experiment, std::string_view group) {
  // The host's function is tested before it is called, so a host without experiments puts the user
  // in no group.
  return host.config.inExperiment && host.config.inExperiment(experiment, group);
}

}  // namespace kx::nimbus
