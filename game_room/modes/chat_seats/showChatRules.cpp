/*
 * Puts a dimmed cover on the room's middle layer, with a card in its centre that lists the rules
 * under a title, and returns the cover. The cross on the card and the cover's onLeave run the same
 * closure, which silences the cover.
 */
#include "game_room/modes/chat_seats/showChatRules.h"

#include <string_view>

#include "foundation/color/palette.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color RuleInk{120, 121, 125};

constexpr std::string_view rules[] = {
    "点击空麦位申请上麦，主持人同意后即可入座聊天",
    "给嘉宾送礼可提升心动值，心动值最高的嘉宾获得皇冠",
    "点击心动值查看嘉宾的心动榜",
};

}  // namespace

Ref<HostView> showChatRules(RoomContext& room) {
  HostView& cover = room.layers().getLayerView(LAYER::MIDDLE_LEVEL).add<HostView>().fill().background(black(0.3));
  // It holds the cover by reference, and its two holders are the cover itself and a child of it.
  const auto close = [&cover] { silence(cover); };
  cover.onLeave(close);
  HostView& card = cover.add<HostView>().size(315, 290).center().corner(15).background(white()).swallow();
  HostImageView& cross = card.add<HostImageView>().image("close_gray").size(24, 24).right(12).top(12);
  cross.onTap(close);

  HostLinearLayout& text = card.add<HostLinearLayout>().size(235, 230).centerX().top(38);
  text.add<HostLabel>().text("闲聊场玩法").font(18, Weight::Semibold).color(Ink).centerX().marginBottom(20);
  int number = 0;
  // The order of the array gives the numbers, counted up before use so that the first is 1.
  for (const std::string_view rule : rules) {
    HostLinearLayout& row = text.add<HostLinearLayout>().across().width(Dim::match()).marginBottom(14);
    HostLabel& mark =
        row.add<HostLabel>().text(std::to_string(++number)).font(11, Weight::Bold).color(white()).align(Align::Center);
    mark.size(18, 18).corner(9).background(Orchid).marginRight(9).marginTop(1);
    // The text takes the width the mark leaves: 235 - 18 - 9 = 208. Zero lines sets no limit.
    row.add<HostLabel>().text(rule).font(14).color(RuleInk).lines(0).lineSpacing(3).weight(1);
  }
  room.page().animate(card).alpha(0, 1).seconds(0.3).start();
  return cover;
}

}  // namespace kx::room
