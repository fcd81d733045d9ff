#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "game_room/core/defs/AvatarAction.h"
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostView.h"

namespace kx::room {

struct SeatBarActions {
  std::function<void(const AvatarAction&)> avatarClicked;
  std::function<void()> guestApplyClicked;  // opens the online list
};

enum class HostSeatKind : std::uint8_t { Host, Guest, GameHost };  // the last stands alone, inside a game

// A seat beside the game: the host's or his guest's. Owner and managers may sit down as host; others are asked to.
class KXWolfRoomCpnHostSeat : public KXModeCommonBaseHead {
 public:
  KXWolfRoomCpnHostSeat(RoomContext& room, HostView& place, HostSeatKind kind, const SeatBarActions& actions);
  ~KXWolfRoomCpnHostSeat() override;

  void updateUI(const KXWolfRoomUserModel& user);
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }
  void updateSeatEffectViewAppearStatus(bool visible) { m_voice.updateViewAppearStatus(visible); }
  void clearPopup();  // the menu, and what a gift to everybody has left here

  // False: one is playing already, and this one is left out.
  bool showClawEffect(std::function<void()> finish);

  // ---- By the game that shows it
  void updateBGImageView(std::string_view picture) { m_background->image(picture); }
  void setupMenuPerssionCallBack(std::function<bool()> maySwitchAll) { m_maySwitchAll = std::move(maySwitchAll); }

 private:
  // The host of a werewolf game is as plain as its players.
  Value frameOf(const KXWolfRoomUserModel& user) const override {
    return m_kind == HostSeatKind::GameHost ? Value() : user.headFrame;
  }
  void buildEmptySeat();
  void buildPill();
  void buildGameHost(HostView& place);
  bool isSelf() const;
  bool showsMenu() const;
  std::vector<menuItem> generateMenuItem() const;

  void emptySeatTapped();
  void requestToSitOnHost();
  void endApplying();
  void headTapped() const;
  void showMenu();
  void chosen(menuItem item);
  void sitOff();

  const HostSeatKind m_kind;
  const SeatBarActions& m_actions;
  const KXWolfRoomUserModel* m_user = nullptr;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostLabel> m_empty, m_title;
  Ref<HostView> m_micClosed, m_arrow;
  Ref<HostImageView> m_background;
  UserId m_shown;
  Owned<HostView> m_menu, m_question;
  std::unique_ptr<KXWolfRoomCpnSVGAView> m_claw;
  std::function<bool()> m_maySwitchAll;
  bool m_isApplying = false, m_speaks = false;
  Lifetime m_applying;  // until the answer counts no longer
  Lifetime m_life;
};

}  // namespace kx::room
