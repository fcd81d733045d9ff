/*
 * Builds and fills the two kinds of flow card cells, one with a button and one for a running card.
 * The shared base holds the cover, the texts and the expiry. Each kind's constructor calls
 * addTexts() and addExpiry() among its own views, in the order in which they stand from top to
 * bottom. Both calls must come before showTexts(), which writes into the views they make. Sizes
 * are mostly multiplied by the room's scale.
 */
#include "game_room/parts/activities/flow_card/flowCardCells.h"

#include <chrono>
#include <cstdio>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr Color PaleBlue{232, 240, 255};

// The user's own time, such as "01月31日 18:05 失效".
std::string expiryText(const RoomContext& room, const Value& milliseconds) {
  using namespace std::chrono;
  // The offset is added to the time itself, so the calendar below yields local values although the
  // type speaks of system time. For example, 1706695500000 with an offset of 28800 gives 01月31日
  // 18:05.
  const sys_seconds at{seconds(milliseconds.whole() / 1000 + room.host().system.secondsEastOfUtc)};
  const sys_days day = floor<days>(at);
  const year_month_day date(day);
  const hh_mm_ss time(at - day);
  // The text takes 23 bytes in UTF-8 with two digits for each number, and snprintf would cut a
  // longer one.
  char text[48];
  std::snprintf(text, sizeof text, "%02u月%02u日 %02d:%02d 失效", unsigned(date.month()), unsigned(date.day()),
                int(time.hours().count()), int(time.minutes().count()));
  return text;
}

}  // namespace

std::string durationText(const Value& minutes) {
  // Whole units, always rounded down: 45 stays 45分钟, 90 becomes 1小时 and 1500, which is 25 hours,
  // becomes 1天. What isn't a number reads as no hours.
  if (!asNumber(minutes)) return "0小时";
  const std::int64_t hours = minutes.whole() / 60;
  if (hours == 0) return std::to_string(minutes.whole()) + "分钟";
  return hours >= 24 ? std::to_string(hours / 24) + "天" : std::to_string(hours) + "小时";
}

// The dialog that confirms a use takes its picture from here too, so both show the same one when
// the card has no icon.
std::string coverOf(const Value& card) { return card["icon"].text().empty() ? "flow_card" : card["icon"].text(); }

// ---- Both

FlowCardCell::FlowCardCell(HostView& cell, RoomContext& room)
    : m_room(room), m_scale(room.screen().scale), m_column(cell.add<HostLinearLayout>()) {
  cell.corner(15).clip();
  m_column.fill().contentGravity({Align::Center, Align::Start});
}

void FlowCardCell::addTexts(double cover) {
  m_cover =
      m_column.add<HostImageView>().fit(PictureFit::Fit).size(cover * m_scale, cover * m_scale).marginTop(10 * m_scale);
  m_name = addCardText(m_column, "", 14 * m_scale, Ink, Weight::Semibold).lines(1).marginTop(6 * m_scale);
  HostLinearLayout& chips = m_column.add<HostLinearLayout>().across().gap(5 * m_scale).marginTop(6 * m_scale);
  // Both chips look alike; they are kept as members because showTexts() fills them for each card.
  for (Ref<HostLabel>* chip : {&m_traffic, &m_duration}) {
    *chip = addCardText(chips, "", 10 * m_scale, Ready).lines(1).background(PaleBlue).corner(8 * m_scale);
    (*chip)->padding({6 * m_scale, 2 * m_scale, 6 * m_scale, 2 * m_scale});
  }
}

void FlowCardCell::addExpiry() {
  m_expiry = addCardText(m_column, "", 10 * m_scale, Muted).lines(1).marginTop(7 * m_scale);
}

void FlowCardCell::showTexts(const Value& card) {
  const bool hasSome = card["num"].num() > 0;
  m_cover->image(coverOf(card));
  m_name->text(card["name"].text());
  m_traffic->text("流量·" + card["pre_text"].text());
  m_duration->text("时长·" + durationText(card["interval"]));
  // Without a card left there is nothing to expire, so the line is taken out of the layout.
  m_expiry->text(hasSome ? expiryText(m_room, card["expire"]) : "").gone(!hasSome);
}

// ---- One that waits

KXWolfRoomFlowCardNormalCell::KXWolfRoomFlowCardNormalCell(HostView& cell, RoomContext& room)
    : FlowCardCell(cell, room) {
  cell.background({246, 246, 249});
  addTexts(90);
  m_use = addCardText(m_column, "", 14 * m_scale, white(), Weight::Semibold).lines(1).background(Ready);
  m_use->size(120 * m_scale, 34 * m_scale).corner(17 * m_scale).marginTop(12 * m_scale);
  addExpiry();
}

void KXWolfRoomFlowCardNormalCell::updateUI(const Value& card, std::function<void()> use) {
  showTexts(card);
  const int count = asInt(card["num"]);
  // Three cards read 使用(3). With none left the button still takes a tap, which the list answers
  // with a toast. The handler is set with every update because a reused cell may show another card
  // than before.
  m_use->text(count > 0 ? "使用(" + std::to_string(count) + ")" : "使用").onTap(std::move(use));
}

// ---- One that works

KXWolfRoomFlowCardUsedCell::KXWolfRoomFlowCardUsedCell(HostView& cell, RoomContext& room) : FlowCardCell(cell, room) {
  cell.background({244, 248, 255}).border(1, Ready);
  // The bar with the time left comes first, so it lies above the cover.
  m_left = addCardText(m_column, "", 13 * m_scale, white(), Weight::Bold).lines(1).background(Ready);
  m_left->width(Dim::match()).height(26 * m_scale);
  // A smaller cover than the 90 of the waiting cell makes room for the box with the numbers, as
  // the list gives both kinds the same height.
  addTexts(50);

  HostLinearLayout& box =
      m_column.add<HostLinearLayout>().marginTop(8 * m_scale).corner(10 * m_scale).background(white());
  box.width(148 * m_scale).padding({4, 6 * m_scale, 4, 6 * m_scale}).contentGravity({Align::Center, Align::Start});
  addCardText(box, "实时流量监控", 10 * m_scale, Ready, Weight::Medium);
  HostLinearLayout& row = box.add<HostLinearLayout>().across().width(Dim::match()).marginTop(4 * m_scale);
  // Adds a column with the number above its caption and returns the number's label, which
  // updateUI() fills. Equal weights give both columns the same share of the row.
  const auto addNumber = [&](std::string_view caption) {
    HostLinearLayout& column = row.add<HostLinearLayout>().weight(1).contentGravity({Align::Center, Align::Start});
    HostLabel& value = column.add<HostLabel>().font(12 * m_scale, Weight::Bold, "Gilroy-Bold").color(Ink);
    addCardText(column, caption, 9 * m_scale, Muted).lines(1);
    return Ref<HostLabel>(value);
  };
  m_visitors = addNumber("本次引流总量");
  m_place = addNumber("生效房间");
  addExpiry();
}

void KXWolfRoomFlowCardUsedCell::updateUI(const Value& card) {
  showTexts(card);
  // The list's timer lowers count_down in the card and reloads the row, so this cell needs no
  // timer of its own.
  m_left->text(clockText(asInt(card["count_down"])));
  m_visitors->text(Value(card["enter_num"].num()).text());
  m_place->text(card["roomid"].text());
}

}  // namespace kx::room
