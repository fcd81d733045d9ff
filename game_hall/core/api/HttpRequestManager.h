#pragma once
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx::hall {

class HallContext;

// The hall's one way to the game's servers.
class HttpRequestManager final : public ServiceClient {
 public:
  explicit HttpRequestManager(HallContext& hall);

  Record baseParams() const override;

  // Loads one page of a list whose path its tab names. A first page may be answered twice: from the phone's cache, then
  // by the server.
  void loadList(const Operation& operation, std::string_view path, Fields fields, const LifeSign& owner,
                Done done) const;

 private:
  Value known(std::string_view name) const override;
  ToastLook toastLook() const override { return {.isSmall = true}; }
  std::string addressOf(const Operation& operation) const override;

  HallContext& m_hall;
};

}  // namespace kx::hall
