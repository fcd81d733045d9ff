#pragma once
#include <functional>
#include <string_view>

#include "game_hall/rooms/RowCell.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

// What stands where a list has nothing to show: a picture, a title, some words and, in the lists of rooms, a button to
// a room of one's own.
class WolfNoResultView : public Chained<WolfNoResultView, HostView> {
 public:
  WolfNoResultView();
  WolfNoResultView& title(std::string_view text);
  WolfNoResultView& description(std::string_view text);  // an empty one takes no room
  WolfNoResultView& resetImage(std::string_view picture);
  WolfNoResultView& createButton(std::string_view text, std::function<void()> action);
  WolfNoResultView& hideCreateBtn(bool hide = true);

 private:
  Ref<HostImageView> m_image;
  Ref<HostLabel> m_title, m_description, m_create;
};

// The same as a row of a tab's list.
class NoResultCell final : public RowCell {
 public:
  NoResultCell(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  bool ownsRoom() const;
  void openOwnRoom();

  HallContext& m_hall;
  Ref<WolfNoResultView> m_view;
};

}  // namespace kx::hall
