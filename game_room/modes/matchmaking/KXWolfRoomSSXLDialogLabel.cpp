/*
 * Opens a centred sheet with nine pills in three rows, on which the user marks at most two tags
 * for a seat. The dialog builds its blank pills first, then asks the server for tags, and the
 * reply deals a random selection of them onto the pills. Tapping a pill changes the choice and
 * repaints; refreshing deals again but passes over chosen pills. So each chosen tag keeps standing
 * on a pill, where it can be tapped off. Confirming sends the choice joined by commas and closes
 * the sheet.
 */
#include "game_room/modes/matchmaking/KXWolfRoomSSXLDialogLabel.h"

#include <algorithm>
#include <random>
#include <string>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr int TagRows = 3, TagColumns = 3;
constexpr std::size_t MostChosen = 2, Shown = TagRows * TagColumns;
constexpr Color Off{153, 153, 153};

class TagDialog : public Chained<TagDialog, HostLinearLayout> {
 public:
  // `save` is kept as a reference and read only at confirmation, so the operation must outlive the
  // sheet. The pills have to exist before the reply is handled, because `refresh` only fills those
  // that `build` has made.
  TagDialog(RoomContext& room, PopoverContainerView& sheet, int seatId, const Operation& list, const Operation& save)
      : m_room(room), m_sheet(sheet), m_seatId(seatId), m_save(save), m_random(unsigned(room.page().now() * 1000)) {
    build();
    room.api().call(list, {{"seatid", seatId}}, m_life, [this](const ApiReply& reply) {
      for (const Value& tag : reply.data.items()) m_all.push_back(tag.text());
      refresh();
    });
  }

 private:
  struct Pill {
    Ref<HostLabel> view;
    std::string tag;
  };

  void build() {
    width(Dim::match()).padding({20, 18, 20, 14});
    HostView& head = add<HostView>().size(Dim::match(), 30).marginBottom(14);
    head.add<HostLabel>().text("个性标签").font(18, Weight::Semibold).color(Ink).center();
    HostView& close = head.add<HostView>().size(30, 30).right(-8).centerY().onTap([this] { m_sheet.dismiss(); });
    close.add<HostImageView>().image("close_gray").size(14, 14).center();
    for (int row = 0; row < TagRows; ++row) {
      HostLinearLayout& line = add<HostLinearLayout>().across().gap(10).width(Dim::match()).marginBottom(12);
      for (int column = 0; column < TagColumns; ++column) addPill(line);
    }
    HostLabel& hint = add<HostLabel>().font(12).color(Quiet).centerX().marginTop(6);
    hint.text(StyledText("请选择").add("1-2", Blue).add("个标签"));
    m_sure = add<HostLabel>().text("确定").font(16, Weight::Medium).color(white()).align(Align::Center);
    m_sure->size(200, 44).corner(22).background(Blue).centerX().marginTop(14).onTap([this] { save(); });
    HostLinearLayout& again = add<HostLinearLayout>().across().height(36).gap(4).centerX().marginTop(6);
    again.add<HostImageView>().image("refresh_gray").size(14, 14).centerY();
    again.add<HostLabel>().text("刷新").font(13).color(Quiet).centerY();
    again.onTap([this] { refresh(); });
  }

  // The tap remembers the pill's number, not the pill: `m_pills` still grows while the rows are
  // built, and growing may move its elements. A pill starts without a tag and stays hidden until
  // `refresh` gives it one.
  void addPill(HostView& line) {
    const std::size_t number = m_pills.size();
    HostLabel& view = line.add<HostLabel>().font(13).align(Align::Center).height(34).corner(17).weight(1).hidden();
    m_pills.push_back({view, ""});
    view.onTap([this, number] { choose(m_pills[number].tag); });
    look(m_pills.back());
  }

  bool isChosen(const std::string& tag) const { return std::ranges::find(m_chosen, tag) != m_chosen.end(); }

  void look(const Pill& pill) const {
    const bool chosen = isChosen(pill.tag);
    pill.view->text(pill.tag).hidden(pill.tag.empty());
    pill.view->color(chosen ? white() : Color{50, 51, 51, 0.4}).background(chosen ? Blue : white());
    pill.view->border(chosen ? 0 : 0.5, {228, 228, 228});
  }

  // Erasing doubles as the test whether the tag was chosen. With A and B chosen, a tap on C erases
  // nothing, meets the limit and only shows the toast; a tap on A leaves B, and then C is accepted
  // behind it.
  void choose(const std::string& tag) {
    if (!std::erase(m_chosen, tag)) {
      if (m_chosen.size() == MostChosen) return m_room.page().toast("你已选择了2个标签，无法选择更多", 1);
      m_chosen.push_back(tag);
    }
    for (const Pill& pill : m_pills) look(pill);
    m_sure->background(m_chosen.empty() ? Off : Blue);
  }

  // Tags that don't stand there now take the places of those that aren't chosen.
  void refresh() {
    std::vector<std::string> others;
    // Tags already on a pill are left out, and so are repetitions in the server's list; otherwise
    // one tag could stand on two pills.
    for (const std::string& tag : m_all) {
      if (std::ranges::find(m_pills, tag, &Pill::tag) == m_pills.end() &&
          std::ranges::find(others, tag) == others.end())
        others.push_back(tag);
    }
    std::ranges::shuffle(others, m_random);
    auto next = others.begin();
    // With 12 different tags, 3 are left over after the first deal, so a refresh changes 3
    // unchosen pills and the rest keep theirs. With 9 or fewer, nothing is left over and nothing
    // changes.
    for (Pill& pill : m_pills) {
      if (next == others.end()) break;
      if (isChosen(pill.tag)) continue;
      pill.tag = *next++;
      look(pill);
    }
  }

  void save() {
    std::string tags;
    for (const std::string& tag : m_chosen) tags += (tags.empty() ? "" : ",") + tag;
    // Without a choice nothing is sent and the sheet just closes. No handler is given, so closing
    // doesn't wait for an answer.
    if (!tags.empty()) m_room.api().call(m_save, {{"tags", tags}, {"seatid", m_seatId}});
    m_sheet.dismiss();
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  const int m_seatId;
  const Operation& m_save;
  std::vector<std::string> m_all, m_chosen;  // chosen ones in their order
  std::vector<Pill> m_pills;
  Ref<HostLabel> m_sure;
  std::minstd_rand m_random;
  Lifetime m_life;
};

}  // namespace

Ref<HostView> showTagDialog(RoomContext& room, int seatId, const Operation& list, const Operation& save) {
  PopoverContainerView& sheet = openSheet(room.page(), nullptr, AnimationDirection::Center);
  sheet.panel().width(room.screen().column - 50).corner(15);
  sheet.panel().add<TagDialog>(room, sheet, seatId, list, save);
  return sheet;
}

}  // namespace kx::room
