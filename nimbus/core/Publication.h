#pragma once
#include <memory>
#include <string_view>

#include "foundation/api/ServiceClient.h"

namespace kx::nimbus {

class NimbusContext;

// What somebody has written, from the moment in which it is sent. He may give it up while it is on its way: what comes
// out all the same is deleted at once.
class Publication {
 public:
  void giveUp() const { *m_isGivenUp = true; }
  bool isGivenUp() const { return *m_isGivenUp; }
  // Hears the service's answer before `tell`, which hears of nothing that could be deleted. `post`: the one on which it
  // is a comment.
  ServiceClient::Done unlessGivenUp(const NimbusContext& nimbus, ServiceClient::Done tell,
                                    std::string_view post = "") const;

 private:
  std::shared_ptr<bool> m_isGivenUp = std::make_shared<bool>(false);
};

// A wave whose answer was lost may be out: when the line is back, all lists look for it, as after publishing. But
// whoever reads on in the feed keeps his place.
void lookForWave(const NimbusContext& nimbus);

}  // namespace kx::nimbus
