#pragma once
#include "game_room/parts/top_bar/KXWolfUnlimitedVerticalScrollView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// Under the room's name: how hot it is and its number, in turn.
class KXWolfHotNumberVerticalScrollView final : public KXNoticeBannerView {
 public:
  explicit KXWolfHotNumberVerticalScrollView(PageHost& page);

  void updateHotNumber(const StyledText& text) { show(*m_hot, text); }
  void updateRoomId(const StyledText& text) { show(*m_id, text); }
  double textWidth() const;  // that both need
  void fit(double width);    // texts that need more are drawn smaller

 private:
  void show(HostLabel& label, const StyledText& text) const;
  Ref<HostLabel> m_hot, m_id;
};

}  // namespace kx::room
