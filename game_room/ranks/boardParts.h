#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostListAdapter.h"
#include "platform/views/HostSvgaPlayer.h"

// What the room's boards and cards are made of.
namespace kx::room {

class RoomContext;

inline constexpr Color Ink{50, 51, 51}, Quiet{155, 155, 155}, Rose{255, 61, 124};

// A sheet on the room's middle layer. What it shows is an object of its own, made in the sheet's body as
// `T(body, sheet, room, more...)`, which goes with it.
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

// A picture of the content host. Until it has come, and where it can't be had, a packed one stands there, or nothing.
class HostedPicture : public Chained<HostedPicture, HostView> {
 public:
  HostedPicture();
  HostedPicture& show(std::string_view address, std::string_view otherwise = "");

 private:
  Ref<HostImageView> m_packed, m_hosted;
};

// The place of a row at its left: a medal for the first three, else the number.
class PlaceMark {
 public:
  static constexpr double Width = 48;
  explicit PlaceMark(HostView& row, Color number = Quiet);
  void show(const std::string& place, bool medals = true);

 private:
  Ref<HostImageView> m_medal;
  Ref<HostLabel> m_number;
};

// Says at the lower edge of a picture that somebody is there. It moves only while it can be seen.
class OnlineMark : public Chained<OnlineMark, HostView> {
 public:
  explicit OnlineMark(RoomContext& room);
  void show(bool online);

 protected:
  void attached() override { play(); }
  void detached() override;

 private:
  void play();
  const std::string m_source;
  Ref<HostView> m_dot;
  Ref<HostSvgaPlayer> m_movie;
  Lifetime m_life;
};

// A round picture of somebody.
HostImageView& addFace(HostView& to, double side);
void showFace(const RoomContext& room, HostImageView& face, const Value& user, std::string_view key = "avatar");

// A button of the size of a finger with a small picture in it.
HostView& addIconButton(HostView& to, std::string_view icon, std::function<void()> tapped);

// Leaves this room for the one in which somebody is.
void followInto(const RoomContext& room, const std::string& gotoText, const std::string& roomId = "");
void openCardOf(const RoomContext& room, const std::string& kanuid, int source);

// Rows that have an id, each once, without that of one user.
Value distinctRows(const Value& rows, std::string_view key, const std::string& without = "");

// The rules of a topic, in a sheet of that height above the room.
void gotoRulePage(const RoomContext& room, std::string_view topic, double height);

}  // namespace kx::room
