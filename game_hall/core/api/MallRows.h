/*
 * Describes the requests of the points mall; the two that only read carry StaysTrue, those that
 * draw or exchange carry Once.
 */
#pragma once
#include "foundation/api/Operation.h"

// The points mall.
namespace kx::hall::op {

constexpr Operation scoreMallInfo{"/v2/wolf/mall/indexV3", "", Toast::Host, StaysTrue};
constexpr Operation scoreTaskList{"/v2/wolf/mall/taskListV2", "", Toast::Host, StaysTrue};
constexpr Operation getscore{"/v2/wolf/mall/taskDraw", "task_id", Toast::Host, Once};
constexpr Operation scoreMallGiftExchange{"/v2/wolf/mall/giftExchange", "id", Toast::Host, Once};
// The text asks the user to check the points before trying again, since an exchange may have gone
// through although its reply was lost.
constexpr Operation scoreDoExchange{"/v2/wolf/mall/doExchangeV2", "goods_id num type", Toast::Host, Once,
                                    "网络异常，重新兑换前请先查看积分"};

}  // namespace kx::hall::op
