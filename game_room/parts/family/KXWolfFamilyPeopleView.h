#pragma once
#include <functional>
#include <string>

#include "foundation/lists/PagedList.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"

namespace kx::room {

class RoomContext;

struct FamilyPeople {
  std::string clan;  // its id
  std::function<void(const Value& user)> chosen;
  std::function<void(const Value& user)> called = {};  // without it the list has those who are in the room
};

// The people of a clan: who of them is here, or whom one can call.
class KXWolfFamilyPeopleView {
 public:
  KXWolfFamilyPeopleView(HostView& body, RoomContext& room, const FamilyPeople& people, std::function<void()> back);

 private:
  void ask(std::int64_t index, const PagedList::Done& done);

  RoomContext& m_room;
  const FamilyPeople m_people;
  PagedList m_list;
  Value m_badge;  // of the clan, on every row
  Ref<HostLabel> m_title;
  Ref<HostView> m_empty;
  Ref<HostTableView> m_table;
  Lifetime m_life;
};

}  // namespace kx::room
