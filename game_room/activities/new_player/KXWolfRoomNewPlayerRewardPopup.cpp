/*
 * Fills a card with the gifts of a new player's task and lets the user claim them. The constructor
 * builds the views and either calls open() at once or runs a countdown that ends in it. A
 * successful claim() closes the sheet and hands the server's data to the caller.
 */
#include <utility>

#include "game_room/RoomContext.h"
#include "game_room/activities/new_player/newPlayerPopups.h"
#include "game_room/api/KXWolfRoomApiManager.h"
#include "game_room/api/RoomRows.h"
#include "game_room/state/RoomInfo.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr Color Ink{50, 51, 51}, Quiet{120, 120, 126}, Waiting{190, 190, 196};

}  // namespace

KXWolfRoomNewPlayerRewardPopup::KXWolfRoomNewPlayerRewardPopup(HostView& body, PopoverContainerView& sheet,
                                                               RoomContext& room, const Value& task, int seconds,
                                                               Taken claimed)
    : m_room(room), m_sheet(sheet), m_task(task), m_claimed(std::move(claimed)), m_countdown(room.page().loop()) {
  HostLinearLayout& column = addColumn(body);
  HostLinearLayout& row = column.add<HostLinearLayout>().across().gap(10);
  std::string won = "恭喜获得";
  for (const Value& gift : task["info"]["gift"].items()) {
    HostView& plate = row.add<HostView>().size(72, 72).corner(12).background({246, 240, 255});
    plate.add<HostImageView>().image(gift["image"].text()).fit(PictureFit::Fit).size(50, 50).center();
    won += "【" + gift["name"].text() + "】x" + Value(gift["num"].num()).text();
  }
  addCardText(column, won, 16, Ink, Weight::Semibold).marginTop(18);
  m_line = addCardText(column, "", 13, Quiet).marginTop(8);
  // The button can be tapped from the start. The countdown changes only its text and colour, and
  // an early tap goes to the server too.
  m_button = addCardButton(column, "", [this] { claim(); });
  if (seconds <= 0) {
    open();
    return;
  }
  m_line->text("倒计时结束后可领取");
  // At 0 the button still shows 00:00, and open() follows 1 later, under m_life.
  m_countdown.start(seconds, [this](int left) {
    m_button->text(minutesText(left)).background(Waiting);
    if (left == 0) m_room.page().after(1, m_life, [this] { open(); });
  });
}

void KXWolfRoomNewPlayerRewardPopup::open() {
  const bool isFirst = m_task["task_id"].num() == 1;
  m_line->text(isFirst ? "欢迎来到星沙夜局，送您一份新手礼，在礼物背包中查看" : "在礼物背包中查看");
  m_button->text("领取").background(Ready);
}

// The server knows whether it is time.
void KXWolfRoomNewPlayerRewardPopup::claim() {
  if (!m_task["task_id"]) return;
  m_room.api().call(op::getNewPlayerReward, {{"task_id", m_task["task_id"]}}, m_life, [this](const ApiReply& reply) {
    // After a failure the card stays open, so the user can tap again.
    if (!reply.ok) return;
    for (const Value& gift : m_task["info"]["gift"].items()) {
      if (gift["type"] == Value("points"))
        m_room.host().events.post("wolf_game_room_IntegralMall_show_bubbles", eventMessage());
    }
    // Copied before the sheet is dismissed, because this popup and its m_claimed may go with the
    // sheet.
    const auto tell = m_claimed;
    m_sheet.dismiss();
    if (tell) tell(reply.data);
  });
}

}  // namespace kx::room
