/*
 * Fills its parent with a two-column waterfall of room cards, 600 rows drawn from a table of six
 * samples. The collection view asks the adapter for the count and the heights, has it build a card
 * in a cell, and then has it hand that card its room. The wall keeps no reference to any of this:
 * the adapter is shared and goes straight to the view.
 */
#include "app/gallery/GridWall.h"

#include <string>

#include "app/gallery/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/HostLabel.h"

namespace kx::gallery {
namespace {

struct Room {
  std::string_view title, kind;
  int people;
  Color from, to;
  double height;
};
constexpr Room Rooms[] = {
    {"周五狼人夜", "狼人杀", 128, {86, 60, 200}, {243, 28, 121}, 196},
    {"听歌，不说话", "一起听", 56, {20, 120, 160}, {72, 201, 160}, 148},
    {"星光相亲局", "相亲", 342, {255, 138, 128}, {224, 184, 77}, 172},
    {"谁是卧底·新手房", "卧底", 12, {60, 80, 200}, {128, 222, 234}, 208},
    {"台球大师赛决赛", "台球", 89, {18, 110, 84}, {165, 214, 167}, 148},
    {"深夜电台：给远方的朋友写一封信", "电台", 1024, {110, 50, 130}, {255, 138, 128}, 196},
};

class RoomCard {
 public:
  explicit RoomCard(HostView& cell) {
    m_ground = cell.add<HostView>().fill().corner(14);
    m_kind = m_ground->add<HostLabel>()
                 .font(11, Weight::Medium)
                 .color(white())
                 .background(black(0.25))
                 .corner(9)
                 .padding({8, 3, 8, 3})
                 .left(10)
                 .top(10);
    m_people = m_ground->add<HostLabel>().font(11).color(white(0.85)).left(12).bottom(12);
    // Hangs from the bottom, so a second line grows upwards and the people line below keeps its
    // place.
    m_title = m_ground->add<HostLabel>()
                  .font(16, Weight::Semibold)
                  .color(white())
                  .lines(2)
                  .lineSpacing(3)
                  .left(12)
                  .right(12)
                  .bottom(32);
  }
  // Sets everything that differs between rooms, so a card that held another room before shows
  // nothing of it.
  void show(const Room& room) {
    m_ground->background(Gradient{{room.from, room.to}, Gradient::TopLeftToBottomRight});
    m_kind->text(room.kind);
    m_title->text(room.title);
    m_people->text(std::to_string(room.people) + " 人在玩");
  }

 private:
  Ref<HostView> m_ground;
  Ref<HostLabel> m_kind, m_title, m_people;
};

struct Rows : HostListAdapter {
  static constexpr int Count = 600;
  int rows(int) override { return Count; }
  // The remainder has to match the one in fill, or a card would get the height of another room.
  // Row 8 gives 8 % 6 = 2, the third room, 172 high.
  Dim height(RowAt at) override { return Rooms[at.row % std::size(Rooms)].height; }
  void create(HostCell& cell) override { cell.make<RoomCard>(); }
  void fill(HostCell& cell, RowAt at) override { cell.as<RoomCard>().show(Rooms[at.row % std::size(Rooms)]); }
};

}  // namespace

GridWall::GridWall(HostView& in, PageHost&) {
  in.add<HostCollectionView>()
      .fill()
      .grid({.span = 2, .itemGap = 10, .lineGap = 10, .inset = {Side, 0, Side, 24}, .waterfall = true})
      .adapter(std::make_shared<Rows>());
}

}  // namespace kx::gallery
