#pragma once
#include <array>
#include <functional>
#include <string>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {
struct ApiReply;
struct Operation;
}  // namespace kx

namespace kx::hall {

class HallContext;

// The dialog in which the user asks a close friend for a relation, or for another one. The friend answers it later.
class KXWolfGameFriendShipRelationView {
 public:
  KXWolfGameFriendShipRelationView(HostView& body, PopoverContainerView& sheet, HallContext& hall, const Value& friend_,
                                   std::function<void()> followed);

 private:
  struct Choice {
    Ref<HostView> cell;
    std::int64_t limit = 0, number = 0;  // of friends whom the user may have so, and has
  };
  void addFriend(HostView& column) const;
  void addFollowing(HostView& column);
  void quotaCame(const ApiReply& reply);
  void addChoice(int relation, const Value& quota);
  void choose(int relation);
  void changeButton() const;
  void apply();
  void send(const Operation& operation, const Value& fields) const;
  bool isNew() const { return m_relation == 0; }
  void sayAlready() const;

  HallContext& m_hall;
  PopoverContainerView& m_sheet;
  const Value m_friend;
  const std::function<void()> m_followed;
  const int m_relation;  // that binds them now
  const bool m_isFollowed;
  bool m_willFollow = true;
  int m_chosen = 0;
  std::array<Choice, 3> m_choices;
  Ref<HostView> m_row;
  Ref<HostLabel> m_button;
  Lifetime m_life;
};

// `followed` hears when the application has made the user follow the friend.
void changeRelation(HallContext& hall, const Value& friend_, std::function<void()> followed);

}  // namespace kx::hall
