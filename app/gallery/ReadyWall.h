/*
 * Keeps one page of ready-made widgets together with what they need to run: settings and contexts
 * for the hall, the game room and nimbus come first, the widgets after them. C++ builds members in
 * this order and destroys them in reverse, so the order of the fields matters.
 */
#pragma once
#include <memory>
#include <vector>

#include "app/gallery/ReadyTools.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallSettings.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/widgets/KXWolfBubblePopupView.h"
#include "game_room/modes/StageEffect.h"
#include "game_room/modes/hosted_games/billiards/RankScoreListView.h"
#include "game_room/parts/notices/KXWolfRoomCpnGuidePage.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/NimbusSettings.h"
#include "platform/views/HostDialog.h"

namespace kx::gallery {

// Pieces that work and that no page uses yet.
class ReadyWall {
 public:
  ReadyWall(HostView& in, PageHost& page, const std::string& service);

 private:
  void addRelationEntries(HostView& card);
  void addSearch(HostView& card);
  void addTips(HostView& card);
  void addAuthor(HostView& card);
  void addWaiting(HostView& card);
  void addNobility(HostView& card);
  void addGreetings(HostView& card);
  void addMediaButtons(HostView& card);
  void addBilliards(HostView& card);

  PageHost& m_page;

  // Each settings object stands before its context, so it already exists when the context is built
  // and is still there when the context is destroyed.
  const hall::HallSettings m_settings;
  hall::HallContext m_hall;
  const room::RoomSettings m_roomSettings;
  room::RoomContext m_room;
  const nimbus::NimbusSettings m_nimbusSettings;
  nimbus::NimbusContext m_nimbus;
  std::unique_ptr<room::KXWolfBubblePopupView> m_guide;
  std::unique_ptr<room::StageEffect> m_effect;
  std::unique_ptr<nimbus::HotInfoView> m_author;
  std::unique_ptr<ReadyTools> m_tools;
  std::unique_ptr<HostDialog> m_nobility;
  room::KXWolfRoomCpnGuidePage m_pictures;
  std::vector<std::unique_ptr<room::RankScoreListView>> m_billiards;
  // Last member, so it is the first to be destroyed, while the widgets and contexts above still
  // exist.
  Lifetime m_life;
};

}  // namespace kx::gallery
