#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game_room/parts/queue/MicQueue.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

// Small parts of the queue's sheet.
namespace kx::room {

inline constexpr double QueueMargin = 15;                            // beside its rows
inline const Gradient QueueGold{{{246, 211, 122}, {214, 163, 54}}};  // of those who have paid to jump it

// A pill for each kind of seat. A tap only reports: the strip changes by `updateIndex`.
class KXWolfRoomCpnFiltTabView : public Chained<KXWolfRoomCpnFiltTabView, HostLinearLayout> {
 public:
  KXWolfRoomCpnFiltTabView(const std::vector<std::string>& titles, const std::function<void(int index)>& chosen);
  void updateIndex(int index);  // from 0

 private:
  std::vector<Ref<HostLabel>> m_tabs;
};

// "Jump the queue", with what it costs.
class KXWolfRoomCpnGiftApplyView : public Chained<KXWolfRoomCpnGiftApplyView, HostView> {
 public:
  KXWolfRoomCpnGiftApplyView();
  void setGiftInfo(const QueueGift& gift);

 private:
  Ref<HostLabel> m_name, m_price;
  Ref<HostImageView> m_icon;
};

}  // namespace kx::room
