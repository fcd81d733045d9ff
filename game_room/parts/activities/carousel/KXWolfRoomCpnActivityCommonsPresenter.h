#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "foundation/widgets/KXWolfIndicator.h"
#include "foundation/widgets/SecondTimer.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"
#include "platform/views/HostViewPager.h"

namespace kx::room {

class KXWolfRoomNewPlayerRewardPresenter;
class RoomContext;
struct ClanBattleChanged;

// What goes on in and around the room: small pages at the lower right, each of which opens something. The server names
// them after the join, and pushes add and remove them. Without any there is nothing to see.
class KXWolfRoomCpnActivityCommonsPresenter final : private HostListAdapter {
 public:
  // `container` is asked when the first page is there to be shown.
  KXWolfRoomCpnActivityCommonsPresenter(RoomContext& room, KXWolfRoomNewPlayerRewardPresenter& newPlayer,
                                        std::function<HostView&()> container);

  void initUI();
  void changeBottom();
  void insertActivity(const Value& entry) { insert(entry); }

 private:
  struct Page;
  int rows(int) override { return int(m_entries.size()); }
  std::string reuseId(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  // ---- Entries
  using Entries = std::vector<Record>;
  Entries::iterator find(const Value& id);
  bool isResting(const Value& gift) const;
  void insert(const Value& entry, std::optional<int> position = {});
  void taskCame(const Value& task);
  void openByItself(const Value& entry);
  void deleteActivity(const Value& entry);
  void removeLater(const Value& entry);
  void build();
  void refresh();
  void cleanupAll();
  void tick(int passed);

  // ---- Pushes
  void battleChanged(const ClanBattleChanged& battle);
  void contestChanged(Record info, bool isOver);
  void hostEarned(Record info);
  void showOrHide(const Value& info, std::optional<int> position = {});

  // ---- Taps
  void tapped(const Value& entry);
  void openTask(const Value& task);
  void openGift(const Value& gift);
  void jump(const std::string& gotoText) const;

  RoomContext& m_room;
  KXWolfRoomNewPlayerRewardPresenter& m_newPlayer;
  const std::function<HostView&()> m_container;
  Entries m_entries;
  Owned<HostView> m_box;
  Ref<HostViewPager> m_pager;
  Ref<KXWolfIndicator> m_dots;
  SecondTimer m_timer;
  Point m_touched;        // where the finger landed
  Value m_pressed;        // the entry that it landed on
  bool m_isFirst = true;  // as the page has built it: what opens from there says how its visitor came
  bool m_hasOpened = false, m_listens = false;
  Lifetime m_life;
};

}  // namespace kx::room
