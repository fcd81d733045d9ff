/*
 * Declares the auction board, which owns the seller's head and the ranking and holds references to
 * its other views. After construction updateUI() brings it in line with the game through
 * showSeller(), showGoods() and showButtons(), and can be called again after a change.
 */
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/modes/auction/KXRoomLRMMV2RankView.h"

namespace kx::room {

// The board of an auction: who is sold, as what and for which gift, beside those who bid.
class KXRoomLRMMV2StepOneView {
 public:
  KXRoomLRMMV2StepOneView(KXRoomLRMMV2GamePresenter& game, HostView& board);

  void updateUI();
  std::vector<KXRoomLRMMV2HeadView*> heads();

 private:
  // An icon with a caption below it; show() can be const since it alters the views and not the
  // Refs.
  struct Tile {
    Ref<HostView> view;
    Ref<HostImageView> icon;
    Ref<HostLabel> caption;
    void show(std::string_view picture, Size size, std::string_view text) const;
  };
  void buildSeller(HostView& card);
  Tile addTile(HostView& card, double left) const;
  HostLabel& addButton(HostView& card, double width, std::function<void()> action) const;
  void showSeller();
  void showGoods();
  void showButtons();

  KXRoomLRMMV2GamePresenter& m_game;
  std::unique_ptr<KXRoomLRMMV2HeadView> m_seller;
  std::unique_ptr<KXRoomLRMMV2RankView> m_rank;
  Ref<HostImageView> m_apply;
  Ref<HostLabel> m_invitation, m_name, m_setting;
  Tile m_relation, m_gift;
  Ref<HostLabel> m_first, m_second;  // buttons
};

}  // namespace kx::room
