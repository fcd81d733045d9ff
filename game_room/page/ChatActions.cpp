/*
 * Decides what a tap in the chat opens: a user's card, the keyboard, a page, another room or the
 * running game. tapped() chooses by the cell's code and hands links and games to the methods
 * below, where page addresses end in jump(). An invitation to a new game asks the server first,
 * and whoever has no room is offered one of his own.
 */
#include "game_room/page/ChatActions.h"

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/new_room/KXWolfGameCreateRoomView.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/cardParts.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/NewRoomRows.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/page/RoomFeatures.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"

namespace kx::room {
namespace {

// These are values of a cell's action. OwnGoto is 2 and the three Friend values are 5, 6 and 7; 3
// has no name here and does nothing in openLink().
enum LinkType : int { ScoreTask = 1, OwnGoto, FamilyTask = 4, FriendA, FriendB, FriendC, WolfBaby = 10 };

void askForNewRoom(PageHost& page, const std::function<void()>& create) {
  // A tap beside the card doesn't close it and the back handler is empty, so the user answers with
  // one of the two buttons.
  PopoverContainerView& sheet = openCenterCard(page, nullptr, {.dim = 0.5, .closesOutside = false});
  HostLinearLayout& card = sheet.onBack([] {}).panel();
  addCardText(card, "提示", 18, Ink);
  HostLabel& question = addCardText(card, "您暂无房间，是否现在创建？", 14, Ink).width(Dim::match());
  question.padding({12, 18, 12, 18}).corner(8).background(Color{246, 246, 246}).marginTop(16);
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(15).marginTop(20);
  const auto addButton = [&row](std::string_view text, Color color) -> HostLabel& {
    return addCardText(row, text, 15, color).size(120, 50).corner(25);
  };
  addButton("稍后再说", Ink).border(0.5, Color{200, 200, 200}).onTap([&sheet] { sheet.dismiss(); });
  // The creation starts when this card has disappeared, so its sheet doesn't open over the
  // question. It is tied to the page's life and is dropped if the page goes first.
  addButton("创建房间", white()).background(Ready).onTap([&sheet, &page, create] {
    sheet.didDisappear(page.life(), create).dismiss(false);
  });
}

}  // namespace

void ChatActions::tapped(const ChatCell& cell) {
  RoomContext& room = m_room;
  const RoomGotos& gotos = room.store().gotos;
  switch (cell.code) {
    case ChatCell::Sender: return openUserCard(room, cell.kanuid);
    case ChatCell::Mention: return showKeyBoard(room, cell.kanuid, cell.name);
    case ChatCell::Link: return openLink(cell.action, cell.gotoUrl);
    case ChatCell::Nobility: return jump(gotos.getNobilityGotoUrl());
    case ChatCell::Bubble: return jump(gotos.getChatGotoUrl());
    case ChatCell::SystemAction:
      // Other actions, or a line without a user, do nothing.
      if (cell.action == 1 && !cell.kanuid.empty()) openUserCard(room, cell.kanuid);
      return;
    case ChatCell::CustomButton:
      // Only a line whose sub type is 2 and whose status is still 1 passes the tap on, and the
      // whole line goes with the event.
      if (cell.line["msg_sub_type"].num() == 2 && cell.action == 2 &&
          cell.line["msg_action_userInfo"]["action_status"].num() == 1) {
        room.events().post(MarryActivityAgreeBtnClick{cell.line});
      }
      return;
    case ChatCell::Master:
      if (cell.action != 1) return;
      room.api().DDStatistic("master013");
      return jump(gotos.getSectMasterGotoUrl());
    case ChatCell::JoinSubgame: return joinSubgame();
    case ChatCell::NewGame: return playNewGame(cell.action);
    default: return;
  }
}

void ChatActions::jump(const std::string& gotoText) const {
  // Callers may pass an address that the server left empty; the tap then does nothing.
  if (!gotoText.empty()) jumptoOtherRoom(m_room, {.gotoText = gotoText, .kind = JumpKind::Over});
}

void ChatActions::openLink(int action, const std::string& gotoText) const {
  RoomContext& room = m_room;
  const RoomGotos& gotos = room.store().gotos;
  switch (action) {
    case ScoreTask:
      // Counted only if there is a page to go to; the jump checks this again for itself.
      if (!gotos.getScoreTaskGotoUrl().empty()) room.api().DDStatistic("PointsMall_im");
      return jump(gotos.getScoreTaskGotoUrl());
    case OwnGoto:
      // A goto that contains "dragon" is recorded as well, and the jump follows in either case.
      if (gotoText.find("dragon") != gotoText.npos) {
        recordExposure(room.host(),
                       {.requireId = "13899", .page = "wolf.dragon_quest", .action = "reward_notification"});
      }
      return jump(gotoText);
    case FamilyTask: return jump(gotos.getFamilyTaskGotoUrl());
    case FriendA:
    case FriendB:
    case FriendC: return jump(m_features.gotoRelationUrl);
    case WolfBaby: return m_features.showWolfBabyView();
    default: return;
  }
}

void ChatActions::joinSubgame() const {
  // There may be no running mode, so the pointer is checked before the type. What is not a SudGame
  // ends in the toast.
  RunningMode* mode = m_room.running.mode;
  if (mode && m_room.store().getGameMode() == GameType::SudGame) return mode->chatCellClickJoinGame();
  m_room.page().toast("本模式不支持加入游戏！");
}

void ChatActions::playNewGame(int action) const {
  if (action == 1) {
    // The call is bound to m_life, because the answer uses this object.
    m_room.api().call(op::playGame, {{"mode", "106"}}, m_life, [this](const ApiReply& reply) {
      // The answer may come late. If the page has been destroyed or another one lies above it, the
      // user is not pulled away.
      if (m_state.hadDestroy || !isOnTop(m_room.page())) return;
      const std::string room = reply.data["gotoUrl"].text();
      // Success with data but an empty gotoUrl means that the user has no room, so one is offered.
      // A filled one such as "[a|url|b]" is jumped to. A failed answer without an address ends
      // quietly in jump().
      if (reply.ok && reply.reply.has("data") && room.empty()) return offerOwnRoom("106");
      jump(room);
    });
  }
  // Action 2 needs no server: it joins the game that is running in this room, if there is one.
  if (RunningMode* mode = m_room.running.mode; mode && action == 2) mode->chatCellClickJoinGame();
}

void ChatActions::offerOwnRoom(const std::string& mode) const {
  RoomContext& room = m_room;
  // Runs after this method has returned, so it keeps its own copy of the mode. The nickname and
  // the picture are read when the user agrees, not when the question is shown.
  const auto create = [this, &room, mode] {
    const HostUserProfile& user = room.host().user;
    // The sheet gets its calls and addresses from here, and the finished room is entered through
    // jump() like any other.
    openNewRoomSheet({.page = room.page(),
                      .api = room.api(),
                      .before = op::createBefore,
                      .create = op::createRoom,
                      .uploads = room.settings().game,
                      .phonePage = room.settings().phonePage,
                      .open = [this](const std::string& gotoText) { jump(gotoText); }},
                     {.title = user.nickname,
                      .head = room.bridge().pictureUrl(user.avatar),
                      .mode = mode,
                      .source = "click_my_room"});
  };
  askForNewRoom(room.page(), create);
}

}  // namespace kx::room
