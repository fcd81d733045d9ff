/*
 * Shows the open huts as a sheet from below, loaded page by page. showHutList() opens the sheet
 * and puts a HutListView into its panel; that view asks the room's api for pages, hands each reply
 * to its PagedList, and the table draws the list's rows through HutRow. A tap on a row goes back
 * to the caller through EnterHut. The views are built first and the first page is requested last,
 * because the list's callbacks use them.
 */
#include "game_room/modes/dating/HutList.h"

#include <algorithm>
#include <utility>

#include "foundation/lists/PagedList.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"

namespace kx::room {
namespace {

constexpr double AboveSheet = 200, HeadHeight = 50, RowHeight = 151.5;
constexpr Size Card{345, 136.5}, Heart{22, 17};
constexpr Color TitleInk{51, 51, 51};
const Gradient Dusk{{{92, 62, 168}, {196, 72, 150}}, Gradient::TopLeftToBottomRight};

// One hut: the pair, and between them their heart.
class HutRow {
 public:
  // Builds the views without data; show() fills them. The tap reads m_hut when it happens and so
  // leads to the hut shown last.
  HutRow(HostView& cell, RoomContext& room, EnterHut enter) : m_room(room), m_enter(std::move(enter)) {
    cell.size(Dim::match(), RowHeight);
    HostView& card = cell.add<HostView>().size(Card.width, Card.height).centerX().top(15).corner(12).background(Dusk);
    card.onTap([this] {
      m_room.api().DDStatistic("rh002");
      m_enter(m_hut["goto"].text(), m_hut["roomid"].text());
    });
    m_guest = addPerson(card, 34.5, 19.5);
    m_target = addPerson(card, 240.5, Card.width - 19.5 - 100);
    m_place = card.add<HostLabel>().font(12, Weight::Semibold).color(white()).align(Align::Center);
    m_place->minWidth(21)
        .height(18)
        .padding({6, 0, 6, 0})
        .left(0)
        .top(10)
        .background(black(0.25))
        .corner(9, Corners::Right);
    addHeart(card);
  }

  void show(const Value& hut, int place) {
    m_hut = hut;
    fill(m_guest, hut["dating_guest"]);
    fill(m_target, hut["dating_object"]);
    m_place->text(std::to_string(place));
    // Half the threshold opens 8.5 of the 17 points.
    m_fill->height(Heart.height * heartFill(hut["intimate_value"], hut["intimate_threshold"]));
    m_value->text(HBZShortNum(hut["intimate_value"]));
    m_age->text(hutAge(hut["duration_second"]));
  }

 private:
  struct Person {
    Ref<HostImageView> face;
    Ref<HostLabel> name;
  };
  // The ring is 70 wide and the name 100, so nameLeft has to be 15 less than left for both to
  // share a centre: 34.5 and 19.5 here, 240.5 and 225.5 on the other side.
  static Person addPerson(HostView& card, double left, double nameLeft) {
    card.add<HostImageView>().image("dating_ring").size(70, 70).left(left).top(21);
    HostImageView& face = card.add<HostImageView>().size(60, 60).left(left + 5).top(26).corner(30);
    HostLabel& name = card.add<HostLabel>().font(12, Weight::Medium).color(white()).align(Align::Center);
    name.size(100, 16.5).left(nameLeft).top(94);
    return {Ref<HostImageView>(face), Ref<HostLabel>(name)};
  }
  void fill(const Person& person, const Value& user) const {
    person.face->image(user["avatar"].text());
    person.name->text(m_room.bridge().substringToIndex(6, user["name"].text()));
  }

  // The full heart grows from below behind the window that the fill opens.
  void addHeart(HostView& card) {
    card.add<HostImageView>().image("hut_glow").size(76, 76).centerX().top(14);
    HostView& heart = card.add<HostView>().size(Heart.width, Heart.height).centerX().top(45);
    const auto shape = [](HostView& in, std::string_view picture) {
      // The picture is a square of 22 in a window 17 high; 2.5 below the edge centres it. Hanging
      // both hearts from the bottom keeps them congruent at any fill height.
      in.add<HostImageView>().image(picture).size(Heart.width, Heart.width).centerX().bottom(-2.5);
    };
    shape(heart, "heart_white");
    // The white heart is the only child so far; it stays faintly visible where the fill doesn't
    // reach.
    heart.children().front()->alpha(0.35);
    // Without the clip the whole heart would show at any height.
    m_fill = heart.add<HostView>().width(Heart.width).bottom(0).clip();
    shape(*m_fill, "hut_heart");
    m_value = card.add<HostLabel>().font(12, Weight::Semibold).color(white()).centerX().top(82);
    m_age = card.add<HostLabel>().font(10, Weight::Medium).color(white()).centerX().top(121).height(12);
  }

  RoomContext& m_room;
  const EnterHut m_enter;
  Value m_hut;
  Person m_guest, m_target;
  Ref<HostLabel> m_place, m_value, m_age;
  Ref<HostView> m_fill;
};

class HutListView : public Chained<HutListView, HostView> {
 public:
  HutListView(RoomContext& room, EnterHut enter, const std::function<void()>& close)
      : m_room(room),
        m_list(
            "roomid", [this](std::int64_t index, PagedList::Done done) { askFor(index, std::move(done)); },
            [this] { m_nobody->hidden(!m_list.isEmpty()); }) {
    size(Dim::match(), room.screen().height - AboveSheet);
    add<HostLabel>().text("zire").font(15).color(TitleInk).centerX().top(14.5);
    HostView& back = add<HostView>().size(36, 36).left(15).top(7).onTap(close);
    back.add<HostImageView>().image("back_dark").size(24, 24).center();
    add<HostView>().height(0.5).left(15).right(15).top(HeadHeight - 0.5).background(black(0.05));
    m_table = add<HostTableView>().width(Dim::match()).top(HeadHeight).bottom(0);
    // Places count from 1, the rows from 0.
    m_table->rows<HutRow>([this] { return int(m_list.rows().size()); },
                          [this](HutRow& row, int at) { row.show(m_list.rows()[std::size_t(at)], at + 1); },
                          std::ref(room), std::move(enter));
    m_list.showIn(*m_table);
    m_nobody = add<HostView>().size(95, 130).centerX().top(151).hidden();
    m_nobody->add<HostImageView>().image("empty_list").size(95, 95).top(0);
    m_nobody->add<HostLabel>().text("暂无数据").font(16, Weight::Medium).color({50, 51, 51}).centerX().top(96);
    // Comes last, since an answer touches the table and m_nobody.
    m_list.loadFirst();
  }

 private:
  // The reply names the page that it is, not the next one; without a word on what remains there may be more. Rows are
  // taken as they came: a table of them has no "goto".
  void askFor(std::int64_t index, PagedList::Done done) {
    // The handler holds only the index and done, not this view; m_life ties the call to the view.
    m_room.api().call(op::loveRoomList, {{"index", index}}, m_life,
                      [index, done = std::move(done)](const ApiReply& reply) {
                        // After page 3 comes 4. A reply without its index has the same page asked
                        // for again, and one without data counts as failed even if the call went
                        // well.
                        const Value data = reply.reply["data"], page = data["index"], remain = data["remain"];
                        done({.ok = reply.ok && bool(data),
                              .rows = data["lists"],
                              .next = page ? page.whole() + 1 : index,
                              .more = !remain || remain.num() != 0,
                              .joins = true});
                      });
  }

  RoomContext& m_room;
  PagedList m_list;
  Ref<HostTableView> m_table;
  Ref<HostView> m_nobody;
  // Declared last and so destroyed first, before the list and the views.
  Lifetime m_life;
};

}  // namespace

// Minutes are cut, not rounded: 150 seconds give 2, anything under 60 "刚刚". Only above 999 minutes
// does the plus appear. A missing value gets a placeholder text.
std::string hutAge(const Value& seconds) {
  if (!seconds) return "XXX分钟";
  const double minutes = seconds.num() / 60;
  if (minutes > 999) return "999+分钟";
  return minutes < 1 ? "刚刚" : std::to_string(int(minutes)) + "分钟";
}

// A threshold of zero or less gives an empty heart instead of a division by it; 30 of 120 gives
// 0.25, and more than the threshold stays at 1.
double heartFill(const Value& value, const Value& threshold) {
  const double full = threshold.num();
  return full > 0 ? std::clamp(value.num() / full, 0., 1.) : 0;
}

Ref<PopoverContainerView> showHutList(RoomContext& room, EnterHut enter) {
  room.api().DDStatistic("rh001");
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  sheet.panel().corner(10, Corners::Top).clip();
  // The list lives inside the sheet's panel, so the reference that its back button holds is good
  // for as long as the button exists.
  sheet.panel().add<HutListView>(room, std::move(enter), [&sheet] { sheet.dismiss(); });
  return Ref<PopoverContainerView>(sheet);
}

}  // namespace kx::room
