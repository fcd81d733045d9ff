#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {
class HostView;
}

namespace kx::room {

class RoomContext;

// The app's faces and the dice, three rows of seven on a page, in a sheet on that layer. Choosing one closes it;
// `chosen` gets its text, "dice" for the dice.
void openEmojiPanel(RoomContext& room, HostView& layer, std::function<void(const std::string& emote)> chosen);

// How the panel of interactions lays out what the server gives it.
struct EmojiPanelXLayoutConfig {
  int rowCount = 2, columnCount = 6;
  double lineSpace = 15, itemSpace = 8;
  bool hasTabView = true;
  double tabViewHeight = 50;
  Color tintColor{50, 50, 50};
  double tintSize = 14;
  double contentWidth = 375;
  double aspect = 0.5;  // of an item: its width by its height
  double leftSpace = 15, bottomSpace = 15, topSpace = 8;
  double itemTop = 2, itemLeft = 2, itemTitleHeight = 16;
  std::string titleKey = "tab_name", listKey = "tab_list";

  Size item() const;  // cut to a thousandth of a point
  double emojiContentHeight() const;
  double panelHeight() const { return emojiContentHeight() + (hasTabView ? tabViewHeight : 0); }
};

// Tabs of items with a picture and a name. Tabs without items are left out; without any nothing opens. A chosen item
// goes back whole.
bool openEmojiPanelX(RoomContext& room, HostView& layer, const Value& tabs,
                     std::function<void(const Value& item)> chosen, const EmojiPanelXLayoutConfig& look,
                     int selectedTab = 0);

}  // namespace kx::room
