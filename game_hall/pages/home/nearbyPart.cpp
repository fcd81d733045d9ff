/*
 * Shows two popups about tasks nearby, told apart by the type within one event: a check-in card
 * once a day, and a reward card on which the user picks one of up to three rooms. The limits are
 * kept in the preferences and so outlast the page. For the reward card addRooms fills m_frames,
 * choose marks one frame and stores its place in m_chosen, and the main button opens the room at
 * that place.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/widgets/checkInDays.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {
namespace {

// The room's own nearby activity goes by these too.
constexpr std::string_view CheckInDay = "WolfGameNearbyLoginPopup", TaskCount = "WolfGameNearbyHallTask",
                           ChecksIn = "WolfGameNearbyLoginRewardHall";
// MostTasks limits how many reward cards are shown in all, since nothing here sets the kept count
// back. NameLength counts characters: 一二三四五六 becomes 一二三四五.. in a cell.
constexpr int MostTasks = 3, MostRooms = 3, NameLength = 5;
constexpr Color Red{255, 115, 115};

class NearbyPart final : public HomePart {
 public:
  NearbyPart(HallContext& hall, const HomeLayers& layers) : m_hall(hall), m_layer(layers.four) {
    hall.events().on<ShowNearbyTaskReward>(m_life, [this](const ShowNearbyTaskReward& news) {
      enum Type : int { Reward = 1, CheckIn = 2 };
      // Read as a number, so that a type sent as the text "2" counts as CheckIn too.
      const int type = int(news.task["type"].num());
      if (type == Reward) showPopupTaskReward(news.task);
      if (type != CheckIn) return;
      showPopupLogin(news.task);
      // The check-in takes the place of a reward card that is still up. This also happens when
      // showPopupLogin has returned early because today's card was shown before.
      if (m_reward) m_reward->dismiss();
    });
  }

 private:
  // ---- Day by day
  void showPopupLogin(const Value& task) {
    TextStore& kept = m_hall.host().preferences;
    const std::string today = m_hall.host().localDate("%Y-%m-%d");
    // Compares the local date as text, so a new card is due from local midnight on and not after
    // 24 hours.
    if (kept.get(CheckInDay, "0") == today) return;
    PopoverContainerView& sheet = openPopup(m_hall, m_layer, {.width = 335, .closesOutside = false});
    HostLinearLayout& card = sheet.panel().minHeight(560);
    addCardText(card, "七日打卡 好礼相送", 20, Magenta, Weight::Bold).marginTop(14).marginBottom(10);
    addCheckInDays(card, task["clockInEntranceTaskItems"]);
    // An empty view that takes the height left over by the days within the minimum of 560, which
    // keeps the button at the bottom.
    card.add<HostView>().weight(1);
    addPopupButton(m_hall, card, "立即打卡领取",
                   [this, &sheet, target = task["list"][0]["goto_url"].text()] {
                     // Written before the room is opened, so that it is in place when the room's
                     // own activity reads it.
                     m_hall.host().preferences.set(ChecksIn, "1");
                     m_hall.open(target);
                     sheet.dismiss();
                   })
        .font(14, Weight::Bold)
        .color(black(0.5))
        .background(Color{255, 216, 0});
    // The day is used up by the showing and not by the press: whoever closes the card without
    // checking in doesn't see it again today.
    kept.set(CheckInDay, today);
    m_hall.appLogClick("7tdkrw001");
  }

  // ---- The reward of a task, to be fetched in a room
  void showPopupTaskReward(const Value& task) {
    TextStore& kept = m_hall.host().preferences;
    const int count = int(Value(kept.get(TaskCount, "0")).num());
    // m_reward is set while a reward card is up, so a second event neither stacks another card nor
    // raises the count.
    if (count >= MostTasks || m_reward) return;
    PopoverContainerView& sheet = openPopup(m_hall, m_layer, {.width = 335});
    m_reward = Ref<PopoverContainerView>(sheet);
    // Runs however the card was closed. It frees the way for the next reward and drops the
    // references to cells that belonged to this sheet.
    sheet.didDisappear(m_life, [this] {
      m_reward = {};
      m_frames.clear();
    });
    HostLinearLayout& card = sheet.panel();
    addCardText(card, "任务完成获得以下礼物", 18, Ink);
    addGift(card, task);
    addHint(card);
    addRooms(card, task["list"]);
    addPopupButton(m_hall, card, "立即进房领取",
                   [this, &sheet, rooms = task["list"]] {
                     // Dismissing clears m_reward and m_frames but leaves m_chosen, so the choice
                     // can still be read for the target below.
                     sheet.dismiss();
                     m_hall.appLogClick("gdrkjf009");
                     m_hall.open(rooms[m_chosen]["goto_url"].text());
                   })
        .font(14, Weight::Bold)
        .background(Azure)
        .marginTop(18);
    // Counts the showing, whether or not the reward is fetched. With "2" kept the card appears
    // once more and "3" is written, which stops the next one at the test above.
    kept.set(TaskCount, std::to_string(count + 1));
    m_hall.appLogClick("gdrkjf008");
  }

  static void addGift(HostView& card, const Value& gift) {
    HostView& plate = card.add<HostView>().size(160, 160).corner(12).background({248, 248, 248}).marginTop(16);
    plate.add<HostImageView>().image(gift["icon"].text()).fit(PictureFit::Fit).size(126, 126).centerX().top(4);
    // Cut to a whole number before the test below: 5 gives 玫瑰·5缇缇币, while 0 or 0.5 leaves the name
    // alone.
    const std::int64_t price = std::int64_t(gift["price"].num());
    const std::string name = gift["name"].text();
    plate.add<HostLabel>()
        .text(price > 0 ? name + "·" + std::to_string(price) + "缇缇币" : name)
        .font(13)
        .color({120, 120, 126})
        .centerX()
        .bottom(8);
  }

  static void addHint(HostView& card) {
    HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(8).marginTop(16);
    const auto addLine = [&row] { row.add<HostView>().size(20, 0.5).centerY().background(PopupQuiet); };
    addLine();
    addCardText(row, "以下房间任选一个 进房即可领取成功", 12, PopupQuiet);
    addLine();
  }

  void addRooms(HostView& card, const Value& rooms) {
    HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(12.5).marginTop(12);
    // The frames must start empty: choose compares a place in m_frames with a place in the list of
    // rooms, and the two agree because addRoom appends one frame per room in order.
    m_frames.clear();
    for (int at = 0; at < std::min(rooms.size(), MostRooms); ++at) addRoom(row, rooms[at], at);
    // The first room is chosen from the start, so the main button has a target without a tap on
    // any cell.
    choose(0);
  }

  void addRoom(HostView& row, const Value& room, int at) {
    HostView& cell = row.add<HostView>().size(90, 150).corner(10);
    m_frames.emplace_back(cell);
    cell.add<HostImageView>().image(room["cover"].text()).size(70, 70).corner(35).centerX().top(12);
    cell.add<HostLabel>().text(cutText(room["name"].text(), NameLength, "..")).font(13).color(Ink).centerX().top(90);
    // The colours depend on the place in the row alone. With two rooms the second one is still the
    // red one.
    const bool isMiddle = at == 1;
    HostLabel& mode = cell.add<HostLabel>().text(room["mode"].text()).font(10).color(isMiddle ? Red : Azure);
    mode.height(16).corner(8).padding({6, 0, 6, 0}).centerX().top(116);
    mode.background(isMiddle ? Color{255, 230, 222} : Color{222, 243, 255});
    cell.onTap([this, at] {
      m_hall.appLogClick("gdrkjf010");
      choose(at);
    });
  }

  // Goes over all the frames, so the one chosen before loses its border in the same pass. The
  // click is logged by the cell's tap and not here, because addRooms calls this too.
  void choose(int at) {
    m_chosen = at;
    for (int i = 0; i < int(m_frames.size()); ++i) m_frames[std::size_t(i)]->border(i == at ? 1.5 : 0, Azure);
  }

  HallContext& m_hall;
  // Only a reference: the layer must outlive this part.
  HostView& m_layer;
  Ref<PopoverContainerView> m_reward;
  std::vector<Ref<HostView>> m_frames;  // around the rooms
  int m_chosen = 0;
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeNearbyPart(HallContext& hall, const HomeLayers& layers) {
  return std::make_unique<NearbyPart>(hall, layers);
}

}  // namespace kx::hall
