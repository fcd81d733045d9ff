/*
 * Lays out the list cells of flow cards: a shared base holds the labels both kinds show, and one
 * subclass each serves idle and running cards. A cell is built with its room first and then filled
 * through updateUI. An idle card also takes a handler for its use button.
 */
#pragma once
#include <functional>
#include <string>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

class RoomContext;

inline bool isRunning(const Value& card) { return !card["roomid"].text().empty(); }
// Rounds down to whole units, so 2879 minutes are still 1天. What isn't a number gives 0小时.
std::string durationText(const Value& minutes);  // 59分钟, 1小时, 2天
std::string coverOf(const Value& card);

// What both kinds of cards show.
class FlowCardCell {
 public:
  FlowCardCell(HostView& cell, RoomContext& room);

 protected:
  void addTexts(double cover);
  void addExpiry();
  void showTexts(const Value& card);

  RoomContext& m_room;
  const double m_scale;
  HostLinearLayout& m_column;

 private:
  Ref<HostImageView> m_cover;
  Ref<HostLabel> m_name, m_traffic, m_duration, m_expiry;
};

// A card that waits.
class KXWolfRoomFlowCardNormalCell : public FlowCardCell {
 public:
  KXWolfRoomFlowCardNormalCell(HostView& cell, RoomContext& room);
  void updateUI(const Value& card, std::function<void()> use);

 private:
  Ref<HostLabel> m_use;
};

// A card that works for a room.
class KXWolfRoomFlowCardUsedCell : public FlowCardCell {
 public:
  KXWolfRoomFlowCardUsedCell(HostView& cell, RoomContext& room);
  void updateUI(const Value& card);

 private:
  Ref<HostLabel> m_left, m_visitors, m_place;
};

}  // namespace kx::room
