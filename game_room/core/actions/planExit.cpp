/*
 * Decides from plain facts how a room is left, without touching the room itself. The quit type
 * picks a row with title, way back and closing step; the leave reason and the window then settle
 * whether the room goes on.
 */
#include "game_room/core/actions/planExit.h"

#include <iterator>

namespace kx::room {
namespace {

using enum ClosingStep;

// The index is the quit type, so the order matters: 3 is the cancelled password, 11 the media
// conflict with RemovePage.
constexpr QuitRow rows[] = {
    {},
    {"房间ID为空", true},
    {"正常弹框退出房间", true},
    {"密码输入框取消退出房间", true},
    {"im_error退出房间"},
    {"im_timeout退出房间"},
    {"po_error退出房间"},
    {"504退出房间"},
    {"509退出房间"},
    {"joinroom接口失败", true},
    {"hadpassword接口失败"},
    {"音视频业务冲突", false, RemovePage},
    {"im初始化异常"},
    {"不合规的游戏模式", true},
    {"音视频资源未加载完成"},
    {"房间人数已达上限", true},
    {"小窗"},
    {"全局事件RemovePage-小窗关闭", false, RemovePage},
    {"全局事件RemovePage-正常关闭", false, RemovePage},
    {"同狼人业务跳房", false, RemoveLater},
    {"同狼人业务且在麦关闭本次房间"},
    {"该房间模式已下线"},
    {"实名认证"},
};
static_assert(std::size(rows) == NotVerified + 1);

}  // namespace

// Zero, negative and too large types get row 0.
const QuitRow& quitRow(int quitType) { return rows[quitType > 0 && quitType <= NotVerified ? quitType : 0]; }

// Only a window that will really show may keep the channel and the socket: without an owner both would go on unseen.
ExitPlan planExit(const ExitFacts& facts) {
  const QuitRow& row = quitRow(facts.quitType);
  ExitPlan plan{.leaveReason = facts.leaveReason, .step = row.step};
  plan.takesBackGoto = row.backGoto && facts.hasBackGoto;
  if (plan.takesBackGoto || facts.leaveReason != KX_WOLF_SMALL_WINDOW_LEAVE_REASON) return plan;
  plan.goesOnIn = facts.window;
  // With no window to go on in, the reason falls back from small window to 0, a full leave.
  if (plan.goesOnIn == SmallWindow::None) plan.leaveReason = 0;
  return plan;
}

}  // namespace kx::room
