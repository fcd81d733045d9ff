#pragma once
#include <array>
#include <string>

#include "foundation/ranks/OnlineMark.h"
#include "foundation/ranks/PlaceMark.h"
#include "foundation/widgets/KXWolfRankTagLayout.h"
#include "platform/values/Value.h"

namespace kx {

class AppBridge;

// In what boards of users differ.
struct RankedUserLook {
  enum Order : std::uint8_t {
    Stacked,       // name, tags and value one under another
    Compact,       // the tags beside the name, and a city below
    ValueAtRight,  // the whole name over the tags
  };
  Order order = Stacked;
  double side = 70;     // of the picture
  double guard = 0;     // side of the pictures of the user's first two guards; 0: none
  double tagsLess = 0;  // what the tags leave of the window's width, besides the text that stands in their line
  std::string online = "friend_online";
};

// A user on a board of wealth or charm.
class RankedUserRow {
 public:
  RankedUserRow(HostView& row, PageHost& page, const AppBridge& app, const RankedUserLook& look);
  // `value` is the whole text. Tags are hidden while the user wears a mask.
  void show(const Value& user, int place, const std::string& value);

 private:
  void place(bool masked);
  void showTags(const RankedPerson& user);

  PageHost& m_page;
  const AppBridge& m_app;
  const RankedUserLook m_look;
  PlaceMark m_place;
  Ref<HostImageView> m_avatar;
  Ref<OnlineMark> m_online;
  Ref<HostLabel> m_name, m_value, m_city;
  Ref<KXWolfRankTagLayout> m_tags;
  std::array<Ref<HostImageView>, 2> m_guards;
};

}  // namespace kx
