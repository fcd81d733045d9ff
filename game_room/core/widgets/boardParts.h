#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "foundation/ranks/OnlineMark.h"
#include "foundation/ranks/PlaceMark.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostListAdapter.h"

// What the room's boards and cards are made of.
namespace kx::room {

class RoomContext;

inline constexpr Color Rose{255, 61, 124};

// A sheet on the room's middle layer. Its content is an object of its own, made in the sheet's body as `T(body, sheet,
// room, more...)`, which ends with it.
PopoverContainerView& openBoardSheet(RoomContext& room, double height,
                                     AnimationDirection from = AnimationDirection::BottomToTop);
inline HostCell& boardBody(const PopoverContainerView& sheet) {
  return static_cast<HostCell&>(*sheet.panel().children().front());
}
template <class T, class... More>
PopoverContainerView& openBoard(RoomContext& room, double height, const More&... more) {
  PopoverContainerView& sheet = openBoardSheet(room, height);
  boardBody(sheet).make<T>(sheet, room, more...);
  return sheet;
}

// A picture of the content host. Until it has come, or when it is missing, a packed picture stands there, or the views
// that were added to `standIn`.
class HostedPicture : public Chained<HostedPicture, HostView> {
 public:
  HostedPicture();
  HostedPicture& show(std::string_view address, std::string_view otherwise = "");
  HostView& standIn() { return *m_packed; }

 private:
  Ref<HostImageView> m_packed, m_hosted;
};

std::string onlineMovie(const RoomContext& room);  // for an `OnlineMark`

// A round picture of a user.
HostImageView& addFace(HostView& to, double side);
void showFace(const RoomContext& room, HostImageView& face, const Value& user, std::string_view key = "avatar");

// A button of the size of a finger with a small picture in it.
HostView& addIconButton(HostView& to, std::string_view icon, std::function<void()> tapped);

// Leaves this room for the one in which a user is.
void followInto(const RoomContext& room, const std::string& gotoText, const RoomId& roomId = "");
void openCardOf(const RoomContext& room, const UserId& kanuid, int source);

// The rows without repeated ids, and without the row of one user.
Value distinctRows(const Value& rows, std::string_view key, const std::string& without = "");

// The rules of a topic, in a sheet of that height above the room.
void gotoRulePage(const RoomContext& room, std::string_view topic, double height);

}  // namespace kx::room
