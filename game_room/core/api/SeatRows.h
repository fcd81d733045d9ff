#pragma once
#include "foundation/api/Operation.h"

// Seats, microphones and cameras. The seats themselves change when the server's pushes arrive.
namespace kx::room::op {

constexpr Operation micStart{"/v2/wolf/mic/start", "roomid=$room flag seatid", Toast::Message,
                             NeedsEc0 | Traced | Once};
constexpr Operation micStop =
    undoing(micStart, {"/v2/wolf/mic/stop", "roomid=$room flag reason", Toast::EmFirst, NeedsEc0 | Traced | Once});
constexpr Operation micDown{"/v2/wolf/mic/down", "roomid=$room remoteid flag", Toast::Message,
                            NeedsEc0 | Traced | Once};
constexpr Operation changeSeat{"/v2/wolf/mic/change", "roomid=$room flag from to", Toast::Message,
                               NeedsEc0 | ToastsRefusal | Once, "换座失败"};
constexpr Operation seatChange{"/v2/wolf/mic/change", "roomid=$room flag from to", Toast::Message, Traced | Once,
                               "换座失败"};

// ---- The queue
// All that decides whether the own user sits is paired: whoever goes down again, or cancels his application, gives up
// the seat to which the room has called him.
constexpr Operation micApply =
    undoing(micStart, {"/v2/wolf/mic/apply", "roomid=$room flag flag_role", Toast::Message, Traced | Once});
constexpr Operation micCancel =
    undoing(micStart, {"/v2/wolf/mic/cancel", "roomid=$room flag type", Toast::None, NeedsEc0 | Once});
// For whom the room has called up: he hasn't asked, and sits when the server has heard him.
constexpr Operation micStartWhenCalled{"/v2/wolf/mic/start", "roomid=$room flag seatid", Toast::Message,
                                       NeedsEc0 | Traced | Once | Needed};
constexpr Operation micInvite{"/v2/wolf/mic/invite", "roomid=$room flag remoteid inviteFrom", Toast::Message,
                              NeedsEc0 | Once};
constexpr Operation micRejectInvite{"/v2/wolf/mic/rejectInvite", "roomid=$room flag", Toast::None, Once};
constexpr Operation micClear{"/v2/wolf/mic/clear", "roomid=$room flag remoteid type", Toast::Message,
                             Once};  // no user: the whole queue
constexpr Operation micQueryInfo{"/v2/wolf/list/pending", "roomid=$room flag", Toast::Message, StaysTrue};

// ---- Microphones and cameras. "status" 1 switches on; the own user is "" or 0.
constexpr Operation micChangeStatus{"/v2/wolf/mic/switchManage", "roomid=$room remoteid status", Toast::Message, Once};
constexpr Operation videoChangeStatus{"/v2/wolf/video/switch", "roomid=$room remoteid status", Toast::Message, Once,
                                      "网络异常"};
constexpr Operation cabinmicChangeStatus{"/v2/wolf/cabin/voiceSwitch", "roomid=$room remoteid status parent_roomid",
                                         Toast::Message, Once};
constexpr Operation cabinvideoChangeStatus{"/v2/wolf/cabin/videoSwitch", "roomid=$room remoteid parent_roomid status",
                                           Toast::Message, Once, "网络异常"};
constexpr Operation micAllControl{"/v2/wolf/mic/allControl", "roomid=$room status", Toast::None, NeedsEc0 | Once};
constexpr Operation videoAllControl{"/v2/wolf/video/switchAll", "roomid=$room status", Toast::None, NeedsEc0 | Once};

constexpr Operation honorGuestAction{"/v2/wolf/user/vipAction", "roomid=$room seatid id"};
constexpr Operation reportUserCameraStatus{"/v3/wolf/userOption/reportUserCameraStatus",
                                           "roomid=$room mediaStatus?1:0"};

}  // namespace kx::room::op
