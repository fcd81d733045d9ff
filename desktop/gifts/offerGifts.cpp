/*
 * Sets the host's gift panel and gift player makers, which build a GiftShelf or a GiftStage per
 * call.
 */
#include "desktop/gifts/offerGifts.h"

#include <memory>

#include "desktop/gifts/GiftShelf.h"
#include "desktop/gifts/GiftStage.h"
#include "platform/Host.h"

namespace kx {

void offerGifts(Host& host, const std::string& service) {
  // Both panel makers copy this pointer, so every shelf they make shares one run.
  const auto run = std::make_shared<GiftShelf::Run>(host.loop);
  host.makeWolfGiftPanel = host.makeGiftPanel = [&host, service, run](HostView& in, std::int64_t list, bool white) {
    return std::make_shared<GiftShelf>(host, in, GiftShelf::Made{service, list, white, run});
  };
  host.makeGiftPlayer = [&host](HostView& in, int, double filmLineTop) {
    return std::make_shared<GiftStage>(host, in, filmLineTop);
  };
}

}  // namespace kx
