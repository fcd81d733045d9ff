#pragma once
#include <functional>
#include <limits>
#include <string>

#include "foundation/ranks/OnlineMark.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

class HallContext;

// One close friend: who he is, how warm the friendship has grown, and what can be done about it.
class KXWolfGameFriendShipItemCell {
 public:
  enum Type : std::uint8_t { Friend, Summon };  // the second calls him back to the game
  struct Taps {
    std::function<void(const Value&friend_)> head, button;
    std::function<void(const Value& friend_, Point corner)> menu = {};  // where it shall open
  };
  static constexpr double Never = std::numeric_limits<double>::infinity();
  static double gapOf(Type type) { return type == Friend ? 9 : 15; }  // between two in a line
  static Size sizeOn(const HallContext& hall, Type type);

  KXWolfGameFriendShipItemCell(HostView& cell, const HallContext& hall, Type type, Taps taps);
  void updateCell(const Value& friend_, double lastLook = Never);  // who became a friend later is new

 private:
  struct Bond;
  void addPerson(HostView& cell);
  void addPanel();
  void addButton();
  void buttonTapped() const;
  void showState(bool isOnline) const;
  void showButton(const Bond& bond, bool isMasked) const;

  const HallContext& m_hall;
  const Type m_type;
  const Taps m_taps;
  const double m_scale;
  Value m_friend;
  Ref<HostView> m_body, m_action;
  Ref<HostImageView> m_face;
  Ref<OnlineMark> m_online;
  Ref<KXWolfRankTagLayout> m_tags;
  Ref<HostLabel> m_name, m_state, m_new, m_heat, m_bond, m_button, m_note;
};

// When somebody was here last, so many seconds ago.
std::string getLoginTime(std::int64_t seconds);

}  // namespace kx::hall
