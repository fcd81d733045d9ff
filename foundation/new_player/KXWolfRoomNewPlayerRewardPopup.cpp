/*
 * Shows the gifts of a task with a button to claim them, after a countdown if seconds are left.
 * open() gives the button its final look, at once or one second after the clock reaches zero.
 * claim() asks the server and passes a success to claimed; the owner then writes the task's id to
 * the taken cell, and the watcher here closes the card.
 */
#include <algorithm>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/color/palette.h"
#include "foundation/new_player/newPlayerPopups.h"
#include "foundation/text/clockText.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"

namespace kx {
namespace {

constexpr Color Faded{120, 120, 126}, Waiting{235, 235, 238};

}  // namespace

KXWolfRoomNewPlayerRewardPopup::KXWolfRoomNewPlayerRewardPopup(HostView& body, PopoverContainerView& sheet,
                                                               const NewPlayerShop& shop, const Value& task,
                                                               int seconds, const Cell<Value>& taken, Taken claimed)
    : m_shop(shop), m_sheet(sheet), m_task(task), m_claimed(std::move(claimed)), m_countdown(shop.page) {
  m_binder.watch([&taken] { return taken(); },
                 [this](const Value& id) {
                   // An empty id means that nothing is claimed yet, and another task's id leaves
                   // this card open.
                   if (id && sameId(id, m_task["task_id"])) m_sheet.dismiss();
                 });
  HostLinearLayout& column = addColumn(body).centerY();
  const Value gifts = task["info"]["gift"];
  // Two have room in full size; more of them share it.
  constexpr double Gap = 15, Room = 275;
  // Two gifts would get 290 / 2 - 15 = 130 and are held to 124; three get 290 / 3 - 15, about
  // 81.7. The max() keeps an empty list from dividing by zero.
  const double width = std::min(124., (Room + Gap) / std::max(gifts.size(), 1) - Gap), picture = std::min(110., width);
  HostLinearLayout& row = column.add<HostLinearLayout>().across().gap(Gap);
  std::string won = "恭喜获得";
  for (const Value& gift : gifts.items()) {
    HostView& plate = row.add<HostView>().size(width, width + 8).corner(12).background({246, 240, 255});
    plate.add<HostImageView>().image(gift["image"].text()).fit(PictureFit::Fit).size(picture, picture).center();
    won += "【" + gift["name"].text() + "】x" + Value(gift["num"].num()).text();
  }
  addCardText(column, won, 16, Ink, Weight::Semibold).marginTop(18);
  m_line = addCardText(column, "", 13, Faded).marginTop(8);
  m_button = addCardButton(column, "", [this] { claim(); });
  if (seconds <= 0) {
    open();
    return;
  }
  m_line->text("倒计时结束后可领取");
  m_countdown.start(seconds, [this](int left) {
    m_button->text(minutesText(left)).color(Faded).background(Waiting);
    if (left == 0) m_shop.page.after(1, m_life, [this] { open(); });
  });
}

void KXWolfRoomNewPlayerRewardPopup::open() {
  const bool isFirst = m_task["task_id"].num() == 1;
  m_line->text(isFirst ? "欢迎来到星沙夜局，送您一份新手礼，在礼物背包中查看" : "在礼物背包中查看");
  m_button->text("领取").color(white()).background(Ready);
}

// The server knows whether it is time.
void KXWolfRoomNewPlayerRewardPopup::claim() {
  if (!m_task["task_id"]) return;
  // Bound to the page, so a claim counts even if the card has closed; hence claimed is copied and
  // the card itself isn't used. After a failure the card stays open for another try.
  m_shop.api.call(m_shop.rows.reward, {{"task_id", m_task["task_id"]}}, m_shop.page.life(),
                  [claimed = m_claimed](const ApiReply& reply) {
                    if (reply.ok) claimed(reply.data);
                  });
}

}  // namespace kx
