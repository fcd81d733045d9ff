#pragma once
#include <functional>
#include <vector>

#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/new_player/NewPlayerGifts.h"
#include "foundation/widgets/KXWolfIndicator.h"
#include "foundation/widgets/SecondTimer.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostViewPager.h"

namespace kx::hall {

class HallContext;

// What goes on in the game: small pages in the lower right corner of a container, each of which opens something. New
// players find their gifts there.
class KXWolfRoomCpnActivityCommonsPresenter {
 public:
  struct Place {
    HostView& container;
    HostView& popups;                    // the layer of the new players' cards
    std::function<void()> changed = {};  // a bag was bought or a reward claimed: earlier answers don't know it
  };
  KXWolfRoomCpnActivityCommonsPresenter(HallContext& hall, Place place);

  // An entry takes the place of the one with its id. Those of one list are shown together by `updateUI`.
  void insertActivity(const Value& entry);
  void deleteActivity(const Value& entry);
  void updateUI();

 private:
  struct Page;
  std::vector<Record>::iterator find(const Value& id);
  bool isResting(const Value& bag) const;
  void removeLater(const Value& entry);
  void tick(int passed);
  void fill(Page& page, int at);

  void tapped(const Value& entry);
  void openTask(const Value& task);
  void openBag(const Value& bag);

  HallContext& m_hall;
  const Place m_place;
  std::vector<Record> m_entries;
  FilePreLoadUtil m_files;
  NewPlayerGifts m_gifts;
  Owned<HostView> m_box;
  Ref<HostViewPager> m_pager;
  Ref<KXWolfIndicator> m_dots;
  SecondTimer m_timer;
  Lifetime m_life;
};

}  // namespace kx::hall
