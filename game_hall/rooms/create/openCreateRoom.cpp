#include "game_hall/rooms/create/openCreateRoom.h"

#include <memory>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/AppBridge.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/rooms/create/KXWolfGameCreateRoomView.h"
#include "game_hall/rooms/create/WolfCreateCardPresent.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"

namespace kx::hall {

namespace {

// What fills a sheet lives as long as it.
template <class Content, class... Args>
void openWith(HallContext& hall, double dim, const Args&... args) {
  PopoverContainerView& sheet = openSheet(hall.page()).ground(black(dim));
  const auto content = std::make_shared<Content>(hall, sheet, args...);
  sheet.didDisappear(hall.life(), [content] {});
}

}  // namespace

void openCreateGame(HallContext& hall) {
  if (hall.known.createGameOptions.empty()) return;
  openWith<WolfCreateCardPresent>(hall, 0.5, hall.known.createGameOptions);
  recordClick(hall.host(), {"18369", "wolf.home", "content.open_wolf_game"});
}

void openCreateRoom(HallContext& hall, const NewRoom& room) { openWith<KXWolfGameCreateRoomView>(hall, 0.4, room); }

void openCreateRoom(HallContext& hall) {
  const Value& profile = hall.known.profile;
  if (profile) openCreateRoom(hall, {profile["name"].text(), profile["avatar"].text(), "", "", "click_my_room"});
}

void openCreateRoomFor(HallContext& hall, const Value& mode, const Value& subMode) {
  const HostUserProfile& user = hall.host().user;
  const auto given = [](const Value& number) { return number ? number : Value(0); };
  openCreateRoom(hall, {user.nickname, hall.app().pictureUrl(user.avatar), given(mode), given(subMode)});
}

}  // namespace kx::hall
