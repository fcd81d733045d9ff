#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/widgets/HeadFrame.h"
#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostImageView.h"

namespace kx::room {

class KXDiceView;
class KXWolfCompanyGiftAnimationView;
class KXWolfRoomCpnMicRewardGiftView;
class RoomContext;

// Sizes and places on one kind of seat, from the head's corner.
struct HeadLook {
  double width = 60, height = 60, corner = 0;
  bool films = false;             // the user's camera has a place there
  std::string_view picture = {};  // its size, where the usual one would be too small
  double emojiSize = 30;
  std::optional<Point> emoji;  // in the middle unless told
  Point coin, relation, follow;
  Size coinBox{80, 80};
  std::optional<Point> badge;  // the corner of the gift that went to everybody; none: this seat shows no such gift
  static constexpr double BadgeWidth = 70;
  // Gifts that are pinned to the seat: one above the head, one at its lower right, which gives way to the picture of
  // whoever keeps the user company.
  struct Pinned {
    double side = 30;
    Point top, down;
    bool showsCompany = true;       // no: his place stays empty
    bool laterWins = false;         // a gift that was pinned after he came covers him
    std::optional<Point> left;      // for gifts of a third kind
    bool takesAllKinds = false;     // what has no place of its own lies at the lower one, instead of nowhere
    std::optional<double> topSide;  // where the upper one has a size of its own
  };
  std::optional<Pinned> pinned;
};

// A user's head on any seat of the room: picture, camera and frame, and what comes and goes over them. A mode's own
// seat derives from it and adds what stands beside the head. There is at most one of each effect.
class KXModeCommonBaseHead {
 public:
  KXModeCommonBaseHead(RoomContext& room, HostView& seat, HeadLook look);
  virtual ~KXModeCommonBaseHead();

  // Draws who sits there. When that is somebody else, the effects of the user before go.
  void updateUI(const KXWolfRoomUserModel& user);
  virtual void updateSeatVoiceEffect(bool speaking) {}

  const UserId& kanuid() const { return m_kanuid; }  // as drawn; empty: nobody
  HostView& headView() const { return *m_head; }
  HostView& getEffectPlayView() const { return *m_effects; }
  HostView& getVideoView() const { return *m_video; }  // where his camera's picture lies
  Size size() const { return {m_look.width, m_look.height}; }

  // ---- Effects
  void showEmoji(const Value& content, int type);
  void playItemGoldEffect(int level);
  void playSeatRelationshipTips(const std::string& tip);
  void playFollowRoomAlertTips(const std::string& tips, bool hideArrow);  // without words the arrow comes alone
  void showSeatAllMicGiftView(const MicGift& gift, std::function<void()> gone);
  void updateMicGiftNumber(int number, std::function<void()> gone);
  void clearMicGiftAnimation();
  void showFollowRoomCompanyGiftAnimation(const Value& gift);
  void endCompanyGift();
  void levelRoom(const UserId& kanuid);  // somebody has left, who may have kept this user company

  void clearTips();
  void clearup();  // all effects but the tips

 protected:
  static constexpr double TapPause = 0.5;  // a second tap within it is a hasty finger's
  // Beside the head's own pictures: below them; what covers the head, but neither its frame nor pinned gifts; and
  // between them and the effects.
  HostView& ground() const { return *m_ground; }
  HostView& covers() const { return *m_covers; }
  HostView& marks() const { return *m_marks; }
  RoomContext& room() const { return m_room; }
  HostImageView& headImage() const { return *m_avatar; }
  virtual Value frameOf(const KXWolfRoomUserModel& user) const { return user.headFrame; }
  HeadLook& look() { return m_look; }  // for seats that change their size; it counts for what comes next

 private:
  enum EmojiType : int { None = 0, Dice = 2, Expression = 3 };
  struct Coin;
  struct CompanyGift;

  double showDice(const Value& content, int type);
  void guardFreeSeat();
  void showText(const std::string& text);
  void clearEffectEmoji();
  void showFollowTip(const std::string& tips);
  void showFollowArrow();
  void keepBadge(std::function<void()> gone);
  void showStickGift(const KXWolfRoomUserModel& user);
  void placePinned();
  void startCompanyGift(const Value& gift);
  void sendCompanyGift();
  void turnCompanyGift();

  RoomContext& m_room;
  HeadLook m_look;
  UserId m_kanuid;
  std::string m_companion;
  const Ref<HostView> m_seat, m_head;
  const Ref<HostView> m_ground;  // from here on each lies over the one before
  const Ref<HostImageView> m_avatar;
  const Ref<HostView> m_video, m_covers;
  HeadFrame m_frame;
  Value m_frameShown;
  Ref<HostImageView> m_topGift, m_downGift, m_leftGift, m_companyHead;
  Ref<HostView> m_marks, m_effects;

  Owned<HostView> m_emoji, m_relationTip, m_followTip, m_arrow;
  std::unique_ptr<KXDiceView> m_dice;
  std::unique_ptr<Coin> m_coin;
  Owned<KXWolfRoomCpnMicRewardGiftView> m_badge;
  std::unique_ptr<CompanyGift> m_company;
  Lifetime m_emojiTime, m_relationTime, m_followTime, m_badgeTime, m_life;
};

}  // namespace kx::room
