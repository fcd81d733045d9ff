#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/api/ServiceClient.h"
#include "foundation/widgets/KeyFrames.h"
#include "game_room/modes/SeatModePresenter.h"
#include "game_room/modes/StageEffect.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRDataPool.h"
#include "platform/values/Ids.h"

namespace kx {
class PopoverContainerView;
}

namespace kx::room {

class KXWolfRoomModeFLWRControllerButton;
class KXWolfRoomModeFLWRSeatPresenter;
class KXWolfRoomModeFLWRSelectHeart;
class KXWolfRoomModeFLWRShadow;

// Six guests light their lamps for one target, confess, and may leave with him as a pair.
class KXWolfRoomModeFLWRPresenter : public SeatModePresenter {
 public:
  explicit KXWolfRoomModeFLWRPresenter(const ModeServices& given);
  ~KXWolfRoomModeFLWRPresenter() override;

  void init() override;
  void destroy() override;
  std::string getWillChangeGameAlertData() const override;
  void setChatViewMarginTop(double top) override;
  bool checkSeatIsFull(int role) override;
  bool checkInGameGuest(const UserId& kanuid) override;

  void refreshGuestInfoData(const Value& record) override;
  void setupGameUserData(const RoomSync& sync) override;
  void refreshExtraInfo(const Value& info) override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) override;
  void changeSeatInfo(const UserId& kanuid, int from, int to) override;
  void refreshSeatApplyStatus(int status, int flagRole) override;
  void showLoveRoomList() override;

  // ---- For its seats
  enum class Face : std::uint8_t { Apply, Applied, Change, Invite, Locked };
  Face faceOf(int position) const;  // of an empty seat, for the own user
  KXWolfRoomModeFLWRDataPool& pool() const { return m_seats; }
  bool isHost() const;
  const KXModeFLWRGameGuestMode* ownGuest() const { return m_seats.getItemByKanuId(ownId()); }
  bool isTarget() const { return ownGuest() && ownGuest() == pool().target(); }

  void tapSeat(int position);
  void pair(const KXModeFLWRGameGuestMode& guest);
  void court(const KXModeFLWRGameGuestMode& guest);  // gives him the turn to confess, or ends it
  void openDecidingGifts(const KXModeFLWRGameGuestMode& guest) const;
  void openSupportList(const KXModeFLWRGameGuestMode& guest) const;
  void selectHeart();
  void announceHeart() const;

  // ---- For a guest's buttons
  bool maySwitchLight() const;
  void toggleLight();
  void burstLight();
  void sendGoodCard();

 private:
  struct SpecialGift;
  struct OfferedGift;
  void redraw() override;
  bool namesAllVoices() const override { return false; }
  std::vector<menuItem> menuItems(const KXWolfRoomUserModel& user) const override;
  void confirmHeart(const UserId& kanuid) const;
  void applyFor(KXWolfRoomModeFLWRDataPool::Role role);
  bool mayDecline() const { return ownGuest() && ownGuest()->loved; }
  void offer(const SpecialGift& kind);
  void dropVainQuestions();

  void showHuts(const Value& huts);
  void onPaired(const UserId& guest);
  void showPair(const std::vector<Person>& pair);
  void goToHutIfReady();
  void showAnnouncement();

  KXWolfRoomModeFLWRDataPool& m_seats;
  KXWolfRoomModeFLWRSeatPresenter* m_stage = nullptr;
  std::map<std::string_view, OfferedGift> m_gifts;  // by their key in the room's gifts
  Owned<HostView> m_pairQuestion;                   // goes with the host, with one of the two, or with his lamp
  std::pair<UserId, UserId> m_pair;                 // the target and the guest it names
  std::unique_ptr<KXWolfRoomModeFLWRControllerButton> m_buttons;
  std::unique_ptr<KXWolfRoomModeFLWRShadow> m_shadow;
  std::unique_ptr<KXWolfRoomModeFLWRSelectHeart> m_selectHeart;
  std::unique_ptr<StageEffect> m_announcement;
  std::unique_ptr<KeyFramePlayer> m_announced;  // the head in it
  Owned<HostView> m_card;                       // of a new pair, while its time runs
  Ref<PopoverContainerView> m_huts;             // the last list that was opened
  std::string m_hut;                            // where the new pair goes
  bool m_wasCardShown = false, m_isApplying = false;
};

}  // namespace kx::room
