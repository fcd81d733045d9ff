#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "foundation/widgets/BubbleTipView.h"
#include "foundation/widgets/HeadFrame.h"
#include "game_room/parts/card/CardEffects.h"
#include "game_room/parts/card/KXWolfMiniCardManageMenusView.h"
#include "game_room/parts/card/MiniCardPage.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"

namespace kx {
class HostLinearLayout;
class PopoverContainerView;
}  // namespace kx

namespace kx::room {

struct CardSection;

// What one may do with the user of a card, at its foot.
enum CardButton : unsigned { MentionButton = 1, FollowButton = 2, GiftButton = 4, LeaveButton = 8 };
unsigned cardButtons(const MiniCardData& card, bool sendsOwnGifts);
bool showsManage(const MiniCardData& card, bool playsGame);

// The card of a user, in a sheet that closes with it: who he is, what he has, and what one may do with him. Those who
// wear a mask show neither ranks nor place, on a dark card.
class KXWolfComponentMiniCard : public Chained<KXWolfComponentMiniCard, HostView> {
 public:
  static constexpr double HeadSize = 102;  // half of it stands out above the card

  KXWolfComponentMiniCard(const MiniCardPage& in, PopoverContainerView& sheet, MiniCardData data);

 protected:
  void silenced() override;

 private:
  void addGround();
  void addHead(HostLinearLayout& column);
  void addName(HostLinearLayout& column);
  void addFacts(HostLinearLayout& column);
  void addSections(HostLinearLayout& column);
  void addCouple(HostLinearLayout& column);
  void addMaskNotes(HostLinearLayout& column);
  void addButtons(HostLinearLayout& column);
  HostLabel& addButton(HostLinearLayout& row, std::string_view text, Color color, std::function<void()> tapped);
  void addCorner();
  void addNobility();

  void openProfile() const { open("[显示文本|goto_profile|" + m_data.opened.kanuid + ']'); }
  void open(const std::string& gotoText) const;
  void open(const CardSection& section);
  void follow();
  void showFollowed();
  void sendGift();
  void report();
  void showCharm(const HostView& badge);
  void removeCard();

  const MiniCardPage& m_in;
  PopoverContainerView& m_sheet;
  MiniCardData m_data;
  const bool m_masked;
  const double m_scale;
  std::optional<HeadFrame> m_frame;
  Ref<HostLabel> m_follow;
  Owned<HostView> m_charmCover;
  std::optional<BubbleTipView> m_charmTip;  // on the cover
  CardEffects m_effects;
  KXWolfMiniCardManageMenusView m_menu;
  Lifetime m_life;
};

}  // namespace kx::room
