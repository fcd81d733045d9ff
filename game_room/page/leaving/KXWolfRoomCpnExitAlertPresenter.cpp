/*
 * Asks in a dialog whether the user wants to leave the room, with texts that depend on the game
 * and on whether he follows the room. The dialog is built at the first question and used again
 * afterwards: each showing replaces the stored question and the texts. The buttons look up their
 * callbacks in the stored question when tapped, so they need no new binding. They do not close the
 * dialog themselves; that is left to the callbacks or to dismissExitAlert.
 */
#include "game_room/page/leaving/KXWolfRoomCpnExitAlertPresenter.h"

#include <string_view>
#include <utility>

#include "foundation/color/palette.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr double CardWidth = 315, CardHeight = 390, Banner = 187, CoverSize = 135, Corner = 15;
constexpr Color Violet{140, 112, 255};

struct Texts {
  std::string_view hint, left, right;
};

// Following picks the texts first, then a running game overrides them. SudGame replaces all three,
// while other games change the hint alone: in Billiard, a user who does not follow still reads
// "关注并退出" and "直接退出". The callbacks in the question have to match what the buttons say here.
Texts textsFor(const KXWolfRoomCpnExitAlertPresenter::Question& question, GameType game) {
  Texts texts = question.hasFocused ? Texts{"确定退出当前房间?", "取消", "确定"}
                                    : Texts{"关注房间，不再错过精彩游戏", "关注并退出", "直接退出"};
  if (!question.isKilling) return texts;
  if (game == GameType::SudGame) return {"退房后，本局游戏结束前无法再加入", "再想想", "退出"};
  texts.hint =
      game == GameType::Billiard ? "退出房间则默认为逃跑，是否退出房间？" : "逃跑会被判输并记录逃跑次数，确定退出吗?";
  return texts;
}

}  // namespace

KXWolfRoomCpnExitAlertPresenter::KXWolfRoomCpnExitAlertPresenter(RoomContext& room) : m_room(room) {}
// Defined here because the header only declares HostDialog, which unique_ptr must know in full to
// delete.
KXWolfRoomCpnExitAlertPresenter::~KXWolfRoomCpnExitAlertPresenter() = default;

void KXWolfRoomCpnExitAlertPresenter::showExitAlert(Question question) {
  m_question = std::move(question);
  if (!m_dialog) build(m_question.cover);
  const Texts texts = textsFor(m_question, m_room.store().getGameMode());
  m_hint->text(texts.hint);
  m_left->text(texts.left);
  m_right->text(texts.right);
  // A follower has a button for cancelling. Without following, both usual buttons leave, so the
  // cross is the way to stay.
  m_close->hidden(m_question.hasFocused);
  m_dialog->show();
}

void KXWolfRoomCpnExitAlertPresenter::dismissExitAlert() {
  if (m_dialog) m_dialog->dismiss();
}

void KXWolfRoomCpnExitAlertPresenter::build(const std::string& cover) {
  m_dialog = std::make_unique<HostDialog>(m_room.page());
  HostView& card = m_dialog->content().size(CardWidth, CardHeight).background(white()).corner(Corner).clip();
  card.add<HostView>()
      .left(0)
      .right(0)
      .top(0)
      .height(Banner)
      .background(Gradient{{Blue, Violet}, Gradient::TopLeftToBottomRight})
      .corner(Corner, Corners::Top);
  // The cover spans 35 to 170 and so stays within the banner's 187.
  HostView& frame =
      card.add<HostView>().size(CoverSize, CoverSize).top(35).centerX().corner(CoverSize / 2).background(white(0.25));
  if (cover.empty()) {
    frame.add<HostImageView>().image("wolf").size(80, 80).center();
  } else {
    frame.add<HostImageView>().image(m_room.bridge().pictureUrl(cover)).fill().corner(CoverSize / 2);
  }
  card.add<HostLabel>().text("退出房间").font(18).color(black()).top(207).centerX();
  m_hint = card.add<HostLabel>().font(14).color(Muted).top(235).centerX();

  // The callback is copied before the call: if it asks a new question, m_question is overwritten,
  // and the running function would be destroyed with it. Both callbacks must be set, as calling an
  // empty std::function throws.
  m_left = card.add<HostLabel>().color(white()).background(Blue).bottom(72).onTap(
      [this] { std::function(m_question.left)(); });
  m_right = card.add<HostLabel>().color(Muted).bottom(15).onTap([this] { std::function(m_question.right)(); });
  for (const Ref<HostLabel>& button : {m_left, m_right})
    button->size(201, 50).corner(25).centerX().font(16).align(Align::Center);
  m_close =
      card.add<HostImageView>().image("close").size(24, 24).right(12).top(12).onTap([this] { dismissExitAlert(); });
}

}  // namespace kx::room
