#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::nimbus {

class NimbusContext;

// A private answer to the author of a post that drifted here. The user sees the result; `ended` tells whether it was
// sent.
struct DriftReply {
  Value post;
  std::string content;
  std::string_view source = "";  // the list that the service is told, if any
};
void sendDriftReply(NimbusContext& nimbus, const DriftReply& reply, const LifeSign& owner,
                    std::function<void(bool sent)> ended);

// The signature by which the service knows that the app has sent it.
std::string signDriftReply(std::string_view sender, std::string_view author, const PostId& feedId,
                           std::string_view key);

}  // namespace kx::nimbus
