/*
 * Shows the page where a gift is bought that opens a guest's treasure. The page is built at once
 * with its button off, then asks the server for the gift and the possible awards. fill() puts them
 * in and turns the button on, and send() makes the purchase's terms from the same configuration.
 * The purchase itself runs in the caller's Sale, which is held by reference and so must outlive
 * the page.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSendOpenBoxView.h"

#include <algorithm>
#include <cmath>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/question/Sale.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSendOpenBoxRule.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

constexpr double PageHeight = 650;
constexpr std::string_view Question = "ssxlVideoSendGiftOpenBox";

// Showing the page and sending the gift are recorded alike but for the requireId.
StatisticRecord boxRecord(std::string_view requireId) {
  return {.requireId = requireId, .page = "wolf.room", .action = "window.zerarozed_gift_box"};
}

class OpenBoxPage : public Chained<OpenBoxPage, HostScrollView> {
 public:
  OpenBoxPage(RoomContext& room, PopoverContainerView& sheet, std::string receiver, Sale& treasure)
      : m_room(room), m_sheet(sheet), m_receiver(std::move(receiver)), m_treasure(treasure) {
    const ScreenMetrics& screen = room.screen();
    const double panel = std::floor(PageHeight * screen.scale);
    // The page may be lower than its panel, which keeps its full height and scrolls: on a screen
    // 700 high at scale 1, 560 of the 650 are seen at a time.
    size(Dim::match(), std::min(0.8 * screen.height, panel)).bounce(false).indicator(false);
    m_panel = add<HostView>().size(Dim::match(), panel);
    build(screen.scale);
    load();
    recordExposure(room.host(), boxRecord("19096"));
  }

 private:
  void build(double scale) {
    // Lengths are scaled and rounded down to whole ones: at scale 1.1, 36 becomes 39.
    const auto at = [scale](double points) { return std::floor(points * scale); };
    HostView& help = m_panel->add<HostView>().size(at(36), at(36)).right(at(12)).top(at(12));
    help.add<HostImageView>().image("help").size(22, 22).center();
    help.onTap([this, &help] {
      safeClick(m_room.page(), help);
      // This page's sheet is the parent, so the rules open over it and leave it standing.
      showRuleSheet(m_room, m_sheet, "玩法说明", "p_ssxlVideoOpenBox");
    });
    m_panel->add<HostImageView>().image("love_glow").size(at(210), at(210)).centerX().top(at(37)).touchable(false);
    m_gift = m_panel->add<HostImageView>().fit(PictureFit::Fit).size(at(120), at(120)).centerX().top(at(82.25));
    m_name = m_panel->add<HostLabel>()
                 .font(16, Weight::Bold)
                 .color(white())
                 .align(Align::Center)
                 .size(at(113), at(33))
                 .centerX()
                 .top(at(180.5));
    m_name->corner(at(16)).background({96, 66, 158, 0.92});
    m_send = m_panel->add<HostLabel>().text("立即送出").font(15, Weight::Bold).color({129, 32, 5}).align(Align::Center);
    // Off until fill() has a gift to send.
    m_send->size(at(295), at(58.5)).corner(at(29)).centerX().top(at(236)).enabled(false);
    m_send->background(Gradient{{{255, 225, 120}, {255, 176, 66}}, Gradient::TopToBottom}).onTap([this] { send(); });

    HostLinearLayout& column =
        m_panel->add<HostLinearLayout>().size(at(355), at(296.5)).centerX().top(at(320)).corner(12);
    column.background(black(0.22)).padding({0, 0, 0, at(5)});
    HostLinearLayout& heading = column.add<HostLinearLayout>().size(Dim::match(), at(60)).padding({0, 12, 0, 0}).gap(1);
    heading.add<HostLabel>().text("宝箱可以开出以下奖励").font(15, Weight::Bold).color(white()).centerX();
    heading.add<HostLabel>().text("奖励发放至道具背包 (入口为底部栏) 有效期3天").font(12).color(white(0.7)).centerX();
    // The chain ends in the list inside the scroll view, so that list is what m_awards holds and
    // what fill() adds rows to.
    m_awards = column.add<HostScrollView>()
                   .width(Dim::match())
                   .weight(1)
                   .indicator(false)
                   .add<HostLinearLayout>()
                   .width(Dim::match())
                   .padding({at(10), 0, at(10), at(10)})
                   .gap(at(10));
  }

  void load() {
    m_sheet.wait();
    // The call is tied to the room, which can outlast this sheet. So the callback keeps a Ref to
    // the sheet, and touches the page only after endWait() has agreed.
    m_room.api().call(op::getPropBoxConfig, Value::map(), m_room.life(),
                      [this, sheet = Ref<PopoverContainerView>(m_sheet)](const ApiReply& reply) {
                        // A failed reply closes the sheet, since without the configuration there
                        // is nothing to sell.
                        if (sheet->endWait()) reply.ok ? fill(reply.data) : sheet->dismiss();
                      });
  }

  void fill(const Value& config) {
    const auto at = [scale = m_room.screen().scale](double points) { return std::floor(points * scale); };
    // Kept because send() reads the gift and its price from it later.
    m_config = config["giftConfig"];
    m_gift->image(m_config["icon"].text());
    m_name->text(m_config["name"].text());
    m_send->text(m_config["amount"].text("0") + "缇币 · 立即送出");
    // send() passes on all three, so the button stays off if one is missing. Without an amount the
    // text shows 0 and cannot be tapped.
    m_send->enabled(m_config["giftId"] && m_config["category"] && m_config["amount"]);
    // Rows are added without clearing the list, which holds as long as load() runs once, from the
    // constructor.
    for (const Value& award : config["propsList"].items()) {
      HostLinearLayout& row =
          m_awards->add<HostLinearLayout>().across().size(Dim::match(), at(68)).corner(10).background(white(0.06));
      row.padding({at(9), 0, at(12), 0}).gap(at(14.5));
      row.add<HostImageView>().image(award["icon"].text()).fit(PictureFit::Fit).size(at(55), at(55)).centerY();
      HostLinearLayout& words = row.add<HostLinearLayout>().weight(1).gap(3).centerY();
      words.add<HostLabel>().text(award["name"].text()).font(16, Weight::Bold).color(white());
      words.add<HostLabel>().text(award["description"].text()).font(13).color(white(0.7)).lines(2);
    }
  }

  void send() {
    // A guest may open this page for himself, but the tap then only tells him so and closes the
    // sheet; nothing is bought or recorded.
    if (m_receiver == m_room.store().self.getKanuId()) {
      m_room.page().toast("不能给自己送礼", 1);
      return m_sheet.dismiss();
    }
    // The category from the configuration goes out as the appId.
    const PaidGift gift{.giftId = m_config["giftId"],
                        .appId = m_config["category"],
                        .receiver = m_receiver,
                        .price = m_config["amount"].num()};
    // The callback captures the page host and not this view, so the toast does not depend on a
    // sheet that may be gone by then.
    m_treasure.buy(termsOf(m_room, gift, Question, [&page = m_room.page()] { page.toast("赠送成功", 1.5); }));
    // Recorded once buy() has been called, whatever comes of the purchase.
    recordClick(m_room.host(), boxRecord("19097"));
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  const std::string m_receiver;
  Sale& m_treasure;
  Value m_config;
  Ref<HostView> m_panel;
  Ref<HostImageView> m_gift;
  Ref<HostLabel> m_name, m_send;
  Ref<HostLinearLayout> m_awards;
};

}  // namespace

// Opens the sheet in the room's WINDOW layer and returns it, so the caller can still reach it
// while it is open.
PopoverContainerView& showOpenBoxPage(RoomContext& room, const std::string& receiver, Sale& treasure) {
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::WINDOW));
  sheet.ground(black(0.7))
      .panel()
      .corner(10, Corners::Top)
      .clip()
      .background(Gradient{{{74, 40, 130}, {34, 26, 92}}, Gradient::TopToBottom});
  sheet.panel().add<OpenBoxPage>(room, sheet, receiver, treasure);
  // Gives the sale the sheet to make its offer on, and the means to close it.
  treasure.offerOn(sheet, [&sheet] { sheet.dismiss(); });
  return sheet;
}

}  // namespace kx::room
