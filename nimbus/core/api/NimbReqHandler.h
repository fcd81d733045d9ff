#pragma once
#include <functional>

#include "foundation/api/ServiceClient.h"

namespace kx::nimbus {

class NimbusContext;

// The way to the service of this package: `nimbus.api().call(URLType::FeedLike, {{"feedid", id}}, m_life, ...)`.
class NimbReqHandler final : public ServiceClient {
 public:
  explicit NimbReqHandler(NimbusContext& nimbus);

  Record baseParams() const override;

  // For a request whose fields aren't known yet, and may only be when the page has gone. Nobody is told of its failure
  // but `done`, which the phone keeps.
  using Later = std::function<void(const Value& fields, std::function<void(bool isDone)> done)>;
  Later later(const Operation& operation) const;

 private:
  Value known(std::string_view) const override { return {}; }
  std::string addressOf(const Operation& operation) const override;
  Words wording() const override;
  void say(Toast kind, std::string_view words) const override;
  void wishWasLost(const Value& params) const override;
  NimbusContext& m_nimbus;
};

// A user's text, as requests about comments carry it.
std::string commentContent(std::string_view text);

// The "errcode"s that pages handle.
namespace Refusal {
enum : int {
  TooFewMeteors = 406,
  PostGone = 501,
  PostClosed = 515,
  Silenced = 517,
  NoMeteorsToDrift = 702,
  AlreadyRegistered = 1002,
  NoQuestions = 1009,
  NotRegistered = 1011,
  AlreadyAnswered = 10014
};
}

}  // namespace kx::nimbus
