#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx::live {

// The way to the live service. The user sees each failure, and the caller gets it too.
class DynamicRequest final : public ServiceClient {
 public:
  DynamicRequest(PageHost& page, std::string base);

  void fetchData(std::string_view path, const Value& params, const LifeSign& owner, Done done,
                 unsigned rules = 0) const;
  // When the service doesn't allow the user to follow, no toast appears: `refused` gets its reason.
  void requestFollow(const Value& streamer, const LifeSign& owner, std::function<void()> followed,
                     std::function<void(const std::string& why)> refused = {}) const;

  // Newer apps know the live service by themselves and take bare paths.
  std::string getRequestUrl(std::string_view path) const;

 private:
  Record baseParams() const override;
  Value known(std::string_view) const override { return {}; }
  std::string addressOf(const Operation& operation) const override { return getRequestUrl(operation.path); }
  Words wording() const override;
  void say(Toast kind, std::string_view words) const override;
  double toastSeconds() const override { return 1; }

  PageHost& m_page;
  const std::string m_base;
};

}  // namespace kx::live
