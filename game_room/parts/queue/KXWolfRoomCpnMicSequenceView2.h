#pragma once
#include <string>
#include <vector>

#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/KXWolfFamilyEmptyView.h"
#include "game_room/parts/queue/MicQueue.h"
#include "game_room/parts/queue/queueViews.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostTableView.h"

namespace kx::room {

class KXWolfRoomCpnMicSequencePresenter;
class RoomContext;

// The queue: who waits, what managers do with them, and the viewer's own buttons. All of it shows what the presenter
// knows and calls the presenter.
class KXWolfRoomCpnMicSequenceView2 : private HostListAdapter {
 public:
  KXWolfRoomCpnMicSequenceView2(RoomContext& room, KXWolfRoomCpnMicSequencePresenter& queue);

  void setData();       // everything anew
  void updateGiftUI();  // the gift's name and picture alone
  PopoverContainerView& view() const { return *m_sheet; }

 private:
  struct TitleRow;

  void addTitle(HostView& panel);
  void addFilter(HostView& panel);
  void addList(HostView& panel);
  void addBottom(HostView& panel);

  void updateList();
  void updateFilterAndClearAll();
  void updateBottom();
  void updateCheckLayout();
  bool shouldShowClearAll() const;
  Ref<KXWolfRoomCpnFiltTabView> makeTabs();
  void doFilterUsers(int tab);

  int rows(int) override { return int(m_rows.size()); }
  std::string reuseId(RowAt at) override;
  Dim height(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void fillTitle(TitleRow& title, QueueRow::Kind kind);

  void toggleDelete(const Ref<HostView>& row);
  void hideDelete();

  RoomContext& m_room;
  KXWolfRoomCpnMicSequencePresenter& m_queue;
  std::vector<QueueRow> m_rows;
  Ref<HostView> m_opened;  // the row that shows its delete button

  Owned<PopoverContainerView> m_sheet;
  Ref<HostLabel> m_title, m_giftName, m_modeTitle, m_clearAll, m_main, m_fansText;
  Ref<HostImageView> m_giftIcon, m_giftArrow, m_fansBox;
  Ref<HostView> m_giftEntry, m_filter, m_fansRow;
  Ref<KXWolfRoomCpnFiltTabView> m_tabs;
  Ref<HostTableView> m_table;
  Ref<KXWolfFamilyEmptyView> m_empty;
  Ref<KXWolfRoomCpnGiftApplyView> m_jump;
  Lifetime m_life;
};

}  // namespace kx::room
