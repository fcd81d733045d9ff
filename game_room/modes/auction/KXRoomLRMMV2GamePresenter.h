#pragma once
#include <functional>
#include <optional>
#include <string>

#include "game_room/modes/auction/KXWolfRoomModeLRMMV2DataPool.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostView.h"
#include "platform/views/TapCount.h"

namespace kx::room {

struct AuctionQuestion;
struct ModeServices;

// What people do in an auction. Requests go out and nothing changes here: the server's pushes do that.
class KXRoomLRMMV2GamePresenter {
 public:
  KXRoomLRMMV2GamePresenter(const ModeServices& services, KXWolfRoomModeLRMMV2DataPool& pool);

  RoomContext& room() const;
  const ModeServices& services() const { return m_services; }
  const Lifetime& life() const { return m_life; }
  KXWolfRoomModeLRMMV2DataPool& pool() const { return m_pool; }

  // ---- The own user
  bool isSelf(const UserId& kanuid) const;
  bool isHost() const;
  enum Identity : int { RoomOwner = 1, RoomManager, Audience };
  Identity identityOf(const Value& kanuid = {}) const;
  bool isAbove(const KXRoomLRMMV2PlayerInfo& player) const;  // and may manage him

  // ---- The seller's seat
  void tapEmptySeat();
  void setApplied(bool applied) { m_isApplied = applied; }
  bool isApplied() const { return m_isApplied; }
  void endApplying() { m_isApplying = false; }  // the room knows more than the answer will say
  void sellerLeft();

  // ---- Bidding
  void join() const;               // by the button that says so
  void showPopupSendGift() const;  // the gift panel, for the seller; only once the room has been synced
  // One of the auction's gifts for its seller, after the question what it costs. Each tap is meant, and counted on its
  // button. `refused`: as in `PaidGift`.
  void bid(HostView& button, const AuctionData& auction, const std::string& seller, std::string refused);

  void decide();  // what the host's button offers: no deal, a deal, or the second stage
  void stageChanged() { m_question.reset(), m_decision.reset(), m_menu.reset(); }
  void hostChanged();

  void onClickHeadIcon(const KXRoomLRMMV2PlayerInfo& player, std::optional<int> leaveSeatFlag = {}) const;
  void showMenu(const KXRoomLRMMV2PlayerInfo& player, const HostView& arrow);

  // ---- Sheets and pages, one of each. They end with the mode.
  void showV2AuctionRank();
  void showV2AuctionSet();
  void showV2RecordView();
  void showInstruction() const;

 private:
  void applyForSeat();
  bool isSelling() const;  // the own user, who hasn't begun yet
  void openSet(const Value& offers);
  void decide(bool endsWithoutGift, bool endsLocked);
  void ask(const AuctionQuestion& question, std::function<void()> confirm, std::function<void()> cancel = {});
  void next() const;
  void end() const;

  const ModeServices& m_services;
  KXWolfRoomModeLRMMV2DataPool& m_pool;
  bool m_isApplied = false;   // the own user waits for the seat
  bool m_isApplying = false;  // and his request is under way
  bool m_isOpeningSet = false;
  Owned<HostView> m_rank, m_set, m_records;
  TapCount m_bids;
  Owned<HostView> m_question;  // whether to bid in this stage
  Owned<HostView> m_decision;  // the host's: what becomes of it
  Owned<HostView> m_menu;      // what may be done with somebody in it
  Lifetime m_life;
};

}  // namespace kx::room
