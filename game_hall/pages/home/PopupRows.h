#pragma once
#include "foundation/api/Operation.h"

// What popups and the pages beside them ask, as far as no other page does.
namespace kx::hall::op {

constexpr Operation getBroadcastMessageList{"/v3/wolf/broadcast/getBroadcastMessageList",
                                            "index pageSize=#20 ext_source=vela timestamp cachePolicy", Toast::Host,
                                            Needed, "请检查网络"};
constexpr Operation getNewBroadcastCount{"/v3/wolf/broadcast/getNewBroadcastCount", "timestamp", Toast::None};

constexpr Operation requestRevenue{"union/income/index", "bizEnum=WOLF", Toast::Host, Needed, "", Service::Union};

}  // namespace kx::hall::op
