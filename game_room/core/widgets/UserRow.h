#pragma once
#include <string>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/ranks/PlaceMark.h"
#include "foundation/widgets/HeadFrame.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// How a list shows its users.
struct UserRowLook {
  bool ranked = false;  // with a place before the picture
  bool valued = false;  // with what the user has contributed
  std::string_view valueUnit = "人气贡献";
  bool unitAlone = false;   // also for users who have contributed nothing
  bool valueBelow = false;  // under the tags, where a button stands at the right
  Color valueColor = Quiet;
  std::string button;  // its text; empty: none
  double avatar = 55;
  double nameWidth = 0;  // at most; 0: all the room there is
};

// What a row shows of a user.
struct ListedUser : RankedPerson {
  int flag = 0;  // on his picture: 1 recommended, 2 and 3 marks of the online list
  Value headFrame;
  Value contribute;  // often absent
  static ListedUser from(const Value& record);
};

// A user in a list: place, picture with its frame, name, tags and contribution.
class UserRow {
 public:
  UserRow(HostView& cell, RoomContext& room, UserRowLook look);

  void show(const ListedUser& user, int place);
  // Shows words under the tags, in place of the contribution. Without words the name stands alone.
  void describe(std::string_view words);
  void playFrame() { m_frame.playAgain(); }
  HostLabel& button() const { return *m_button; }
  HostView& avatar() const { return *m_avatar; }

 private:
  double lift() const { return m_look.valueBelow ? -22 : -12; }  // of the name above the middle
  void showBadge(int flag);

  RoomContext& m_room;
  const UserRowLook m_look;
  PlaceMark m_place;
  const Ref<HostView> m_head;
  const Ref<HostImageView> m_avatar;
  HeadFrame m_frame;  // below what is marked on the head
  Ref<HostImageView> m_flag;
  Ref<HostLabel> m_recommended, m_name, m_value, m_valueBelow, m_button;
  Ref<KXWolfRankTagLayout> m_tags;
};

}  // namespace kx::room
