#pragma once
#include <string_view>

#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/auction/KXRoomLRMMV2Define.h"
#include "game_room/modes/auction/KXRoomLRMMV2PlayerInfo.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXRoomLRMMV2GamePresenter;

// The round head on every seat that the auction draws.
class KXRoomLRMMV2HeadView : public KXModeCommonBaseHead {
 public:
  using Seat = KXWolfRoomLRMMV2UserPosition;
  // `step`: the stage that the seat belongs to.
  KXRoomLRMMV2HeadView(KXRoomLRMMV2GamePresenter& game, HostView& place, double width, Seat seat,
                       KXWolfRoomLRMMV2GameStep step = AuctionStarted);

  void updateInfo(const AuctionPlayer& player, bool withFrame = true);  // nothing: the seat is free
  void updateSeatVoiceEffect(bool speaking) override;
  void setMenu(bool shown) { m_menu->hidden(!shown || !m_info); }
  void moveMenuIn(double way) { m_menu->right(way - 2); }
  void showRankView(int rank);
  void setHeadBgUrl(std::string_view picture);               // behind the head
  void setSeatState(std::string_view picture, double side);  // on the empty seat

  const AuctionPlayer& info() const { return m_info; }
  Seat seat() const { return m_seat; }

 protected:
  virtual void onClickHead();
  virtual void onClickMenu(const HostView& arrow);
  KXRoomLRMMV2GamePresenter& game() const { return m_game; }

 private:
  void buildMarks(double width);

  KXRoomLRMMV2GamePresenter& m_game;
  const Seat m_seat;
  AuctionPlayer m_info;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_absent, m_muted, m_menu;
  Ref<HostImageView> m_micOff;
};

}  // namespace kx::room
