/*
 * Tells of a host's change of level, and builds the question asked before a recommended host
 * leaves his seat. ShowHostLevel leads to a banner for a rise, and to a card for a fall if it
 * names the own user. A fall may also be reported by a direct call; both ways meet in one check
 * against a kept time, so the same loss is told once.
 */
#include "game_room/parts/seats/hostLevels.h"

#include <string_view>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr std::string_view DownTime = "KX_WOLF_HOST_LEVEL_DOWN_TIME";
constexpr double Fade = 0.3, ShownFor = 3;

// Of the banner, by level: its ground, and its picture is named by the same number.
const Gradient Banners[] = {{{{86, 196, 140}, {38, 140, 120}}},
                            {{{224, 150, 96}, {168, 84, 54}}},
                            {{{140, 160, 206}, {88, 100, 168}}},
                            {{{255, 170, 60}, {243, 28, 121}}}};
// The count of rows in Banners. titleOf has a 4 of its own beside its titles, so a fifth level has
// to be added in all of these places.
constexpr int Highest = 4;

// Level 3 reads titles[2] and gives 银牌主持; a level outside 1 to 4 takes `otherwise`.
std::string titleOf(int level, std::string_view otherwise) {
  constexpr std::string_view titles[] = {"见习", "铜牌", "银牌", "金牌"};
  return std::string(level >= 1 && level <= 4 ? titles[level - 1] : otherwise) + "主持";
}

}  // namespace

KXWolfRoomCpnHostViewPresenter::KXWolfRoomCpnHostViewPresenter(RoomContext& room) : m_room(room) {
  room.events().on<ShowHostLevel>(m_life, [this](const ShowHostLevel& notice) {
    if (notice.stage == ShowHostLevel::Rise) showLevelupTips(notice.user, notice.level);
    if (notice.stage == ShowHostLevel::Fall && notice.kanuid == m_room.store().self.getKanuId())
      showDegradeAlert(notice.level, notice.downTime);
  });
}

void KXWolfRoomCpnHostViewPresenter::showLevelupTips(const std::string& name, int level) {
  // Keeps the index into Banners valid: 0 and 7 both become 4, which agrees with the 金牌 that
  // titleOf falls back on below.
  const int look = level >= 1 && level <= Highest ? level : Highest;
  HostView& layer = m_room.layers().getLayerView(LAYER::WINDOW);
  HostLinearLayout& banner = layer.add<HostLinearLayout>()
                                 .across()
                                 .centerX()
                                 .top(m_room.screen().statusBarHeight + 80)
                                 .padding({16, 10, 20, 10});
  banner.corner(22)
      .background(Banners[look - 1])
      .shadow({.color = black(0.3), .offset = {0, 3}, .blur = 8})
      .touchable(false);
  banner.add<HostImageView>().image("host_level_" + std::to_string(look)).size(28, 28).centerY().marginRight(10);
  const std::string words = "恭喜主持人「" + cutText(name, 4, "..") + "」 晋级为" + titleOf(level, "金牌");
  banner.add<HostLabel>().text(words).font(14, Weight::Medium).color(white()).lines(2).maxWidth(240).centerY();

  PageHost& page = m_room.page();
  page.animate(banner).alpha(0, 1).seconds(Fade).start();
  // The end of the fade is bound to the room's life, not the presenter's, as its closure holds the
  // banner alone.
  const Ref<HostView> shown(banner);
  page.animate(banner)
      .alpha(1, 0)
      .after(ShownFor)
      .seconds(Fade)
      .onEnd(m_room.life(), [shown](bool) { silence(*shown); })
      .start();
}

// The closure copies both values, since it may run after the notice is gone. The kept time is
// compared only then: of two waiting calls with the same time, the second finds it already stored.
void KXWolfRoomCpnHostViewPresenter::showDegradeAlert(const Value& level, const Value& downTime) {
  whenUndisturbed(m_room.page(), m_life, [this, level, downTime] { tellOfFall(level, downTime); });
}

void KXWolfRoomCpnHostViewPresenter::tellOfFall(const Value& level, const Value& downTime) const {
  TextStore& kept = m_room.host().preferences;
  // With 100 kept, 100 and 99 end here and 101 goes on.
  if (downTime.num() <= Value(kept.get(DownTime, "0")).num()) return;
  // Stored before the card opens, so the loss counts as told however the card is closed.
  kept.set(DownTime, downTime.text());
  StyledText message;
  message.add("很遗憾，因为您上月未完成保级任务，本月主持人等级下降为", Quiet)
      .add(titleOf(asInt(level), "见习"), Azure);
  ask(m_room.page(), {.title = "提示", .message = message, .answers = {{"确定", {}, Ink}}});
}

// Whether a recommendation is running is for the caller to find out; this asks in any case.
HostView& showLeaveSeatAlert(RoomContext& room, bool operateOwner, const LifeSign& owner, std::function<void()> leave) {
  const std::string_view text = operateOwner ? "当前主持人正在使用推荐特权，使他/她离座，推荐将失效，确认离座吗？"
                                             : "你当前正在使用推荐特权，离开主持位，推荐将失效，确定离座吗？";
  // `owner` is looked at when the answer comes, for it may have ended while the card was open.
  const auto confirmed = [owner, leave = std::move(leave)] {
    if (owner.on()) leave();
  };
  StyledText message;
  message.add(text, Quiet);
  return ask(
      room.page(),
      {.title = "提示", .message = message, .answers = {{"确认", confirmed}, {"再等等", {}, QuestionCard::Confirm}}});
}

}  // namespace kx::room
