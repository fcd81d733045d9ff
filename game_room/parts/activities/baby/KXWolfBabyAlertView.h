#pragma once
#include <functional>
#include <string>

#include "foundation/people/Person.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/parts/activities/activityLook.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"

namespace kx::room {

class RoomContext;

// Two people who may become a couple, with the gift that asks for it between them. Below them is room for buttons.
class KXWolfBabyAlertView {
 public:
  KXWolfBabyAlertView(HostView& body, PopoverContainerView& sheet, RoomContext& room,
                      const std::function<void()>& crossed);

  // `gift`: "img", "price", "name".
  enum Form : std::uint8_t { Inviting = 1, Invited = 2 };
  void update(Form form, const Value& gift, const Person& other);
  HostLinearLayout& buttons() const { return *m_buttons; }

 private:
  struct Portrait {
    Ref<HostImageView> avatar, sex;
    Ref<HostLabel> name;
    void show(const std::string& picture, bool isWoman, const std::string& called) const;
  };
  Portrait addPerson(HostView& row);
  void playGift();

  RoomContext& m_room;
  Ref<HostLabel> m_title, m_line;
  Portrait m_left, m_right;
  Ref<HostView> m_badge;
  Ref<HostImageView> m_gift;
  Ref<HostLinearLayout> m_buttons;
  std::unique_ptr<KXWolfRoomCpnSVGAView> m_heart;
  Lifetime m_life;
};

// Asks the own user whether to invite somebody with a gift: "id", "categoryId" and what is shown of it.
void inviteToBeCouple(RoomContext& room, const Value& gift, const Person& user);

}  // namespace kx::room
