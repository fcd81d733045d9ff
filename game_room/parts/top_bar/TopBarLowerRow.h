#pragma once
#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnRankVerticalScrollView.h"
#include "game_room/parts/top_bar/TopBar.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The boards of the best, which are components of their own.
struct TopBarBoards {
  std::function<void(int tab)> lovers, hunters;
};

// Below the room's name: its rank, its notice and how its game goes on the left, the stars of the running mode on the
// right.
class TopBarLowerRow {
 public:
  TopBarLowerRow(RoomContext& room, HostView& row, TopBar::Clicked clicked, TopBarBoards boards);

  void refreshRoomRank(const Value& record) const;
  void refreshHeadlinesEntry(const Value& entrance) const;
  void refreshRomanticTag(const Value& info);
  void updateCharmRank();
  void autoOpenRankListPage(int honeyPage, int hunterPage) const;
  void showGameIntroduceView(bool shown) const { m_howToPlay->gone(!shown); }

 private:
  // Of the boxes at the right. Each shows its tag, and in turn with it the way to the gift wishes when there are any.
  enum CPNTopFlag : std::uint8_t { charmStar, romantic, todayCouple, bestHunter, tagCount };
  struct Tag {
    Ref<KXWolfUnlimitedVerticalScrollView> box;
    Ref<HostView> view;
  };

  void addLeft(HostView& row);
  void addRight(HostView& row);
  Ref<HostLinearLayout> makeChip(std::string_view text, std::function<void()> tapped, double textAlpha = 0.8) const;
  Ref<HostLinearLayout> makeRomanticTag();
  Ref<HostView> makeBoardTag(std::string_view text, Size size, Gradient ground, std::function<void(int)> open) const;
  Ref<HostView> makeWishTag() const;
  void safely(HostView& view, std::function<void()> tapped) const;

  bool shows(CPNTopFlag tag) const { return !m_tags[tag].box->isGone(); }
  void refreshRightScrollStatus();
  void showGiftWishEntrance(bool offered);
  void luckyGift(const Value& entrance) const;

  RoomContext& m_room;
  const TopBar::Clicked m_clicked;
  const TopBarBoards m_boards;
  Ref<KXWolfRoomCpnRankVerticalScrollView> m_rank;
  Ref<KXNoticeBannerView> m_noticeBanner;
  Ref<HostView> m_howToPlay;
  Ref<HostLabel> m_charmText;
  std::array<Ref<HostImageView>, 2> m_romanticAvatars;
  std::array<Tag, tagCount> m_tags;
  Ref<HostImageView> m_luckyGift;
  Lifetime m_wishes, m_life;  // the first: until they are asked for anew
};

}  // namespace kx::room
