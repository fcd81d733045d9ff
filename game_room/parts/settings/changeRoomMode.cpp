/*
 * Changes the game of a room, with the questions that may come before it. `confirmGameChange` asks
 * about the running game and calls `change` on a yes; `changeRoomMode` sends the request, and for
 * some games lets `giveUpFlowCard` ask first. The steps are chained by callbacks, and each takes
 * the `owner`'s life sign, since the answers may come late.
 */
#include "game_room/parts/settings/changeRoomMode.h"

#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/question/QuestionCard.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/settings/settingEvents.h"

namespace kx::room {

void changeRoomMode(RoomContext& room, GameType game, const LifeSign& owner, std::function<void()> done) {
  const auto request = [&room, game, owner, done = std::move(done)] {
    // Hangs on the room's life and not on the owner's, so the saved game is announced even when
    // the page that asked has gone. `done` below needs the owner.
    const auto keep = [&room, game](const ApiReply& reply) {
      if (reply.ok) room.events().post(RoomSettingSaved{"type", idOf(game)});
    };
    room.api().call(op::setRoomMode, {{"model", std::to_string(idOf(game))}}, room.life(), keep, owner,
                    [done](const ApiReply& reply) {
                      if (reply.ok) done();
                    });
  };
  // The same request is handed on as `go`: it runs at once when no card is in use, otherwise after
  // the user's yes.
  if (gameMode(game).is(GameMode::AnyGame)) return giveUpFlowCard(room, "切换玩法", owner, request);
  request();
}

void confirmGameChange(RoomContext& room, GameType game, std::string_view usual, const LifeSign& owner,
                       std::function<void()> change) {
  const std::string warning = room.running.page ? room.running.page->willChangeGameAlertData() : "";
  const std::string question = warning.empty() ? std::string(usual) : warning;
  if (question.empty()) return change();
  const GameType asked = room.store().getGameMode();
  // `usual` is copied into a string, because the view it came as may no longer be valid when the
  // user answers.
  const auto confirmed = [&room, game, usual = std::string(usual), owner, change = std::move(change), asked] {
    const GameType now = room.store().getGameMode();
    // Say the question was put during game A, for a change to B. If A still runs, the change goes
    // ahead. If the room has reached B meanwhile, nothing is left to do. If it is now C, the
    // question is put again, and C becomes the game to compare with.
    if (now == asked) return change();
    if (now != game) confirmGameChange(room, game, usual, owner, change);
  };
  askYesOrNo(room.page(), question, owner, confirmed, "取消", "确定");
}

void giveUpFlowCard(RoomContext& room, std::string_view doing, const LifeSign& owner, std::function<void()> go) {
  const RoomSwitches& switches = room.store().switches;
  if (!switches.getFlowCardUsing()) return go();
  const std::string message = "正在使用" + switches.getFlowCardName() + "流量卡为当前房间引流如果" +
                              std::string(doing) + "将放弃此次引流，是否继续？";
  const auto confirmed = [owner, go = std::move(go)] {
    // The card is not given the owner, so whether it still lives is checked at the moment of the
    // answer.
    if (owner.on()) go();
  };
  ask(room.page(), {.title = "警告",
                    .message = StyledText().add(message, SETTING_NODATA_HINT_COLOR),
                    .answers = {{"取消", {}}, {"确定", confirmed, QuestionCard::Confirm}},
                    .titleColor = {255, 75, 129},
                    .messageEdge = 30});
}

}  // namespace kx::room
