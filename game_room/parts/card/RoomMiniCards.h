/*
 * Ties the mini cards to one room. The class is itself the MiniCardPage, inherited privately, so
 * outside code can neither use it as such a page nor call the answers it gives; building it from a
 * room and a mention callback is its whole public use.
 */
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game_room/parts/card/KXWolfComponentMiniCardPresenter.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
struct ShowProfilePanel;

// User cards in a room, with all that can be done there.
class RoomMiniCards final : private MiniCardPage {
 public:
  // Opens the keyboard with a mention.
  using Mention = std::function<void(const UserId& kanuid, const std::string& name)>;
  RoomMiniCards(RoomContext& room, Mention mention);

 private:
  void showMiniProfile(const ShowProfilePanel& whose);

  std::string pictureUrl(const std::string& idOrAddress) const override;
  bool playsGame() const override;
  bool sendsOwnGifts() const override;
  bool isHost(const UserId& kanuid) const override;
  bool isInRoom() const override;
  std::string guestName() const override;
  void clickLog(std::string_view button) const override;
  void opened(const MiniCardData& card) const override;
  bool mention(const MiniCardData& card) const override;
  bool openGifts(const MiniCardData& card) const override;
  bool leaveSeat(int flag) const override;
  bool showRelations(const UserId& kanuid) const override;
  bool openCard(const UserId& kanuid) const override;
  bool showWolfBaby() const override;

  // Held by reference, so the room has to outlive this object.
  RoomContext& m_room;
  const Mention m_mention;
  KXWolfComponentMiniCardPresenter m_cards;
  // Declared last and so destroyed first: whatever hangs on it ends while the presenter and the
  // mention callback still stand.
  Lifetime m_life;
};

}  // namespace kx::room
