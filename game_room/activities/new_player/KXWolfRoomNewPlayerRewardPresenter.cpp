/*
 * Leads new players through their cards and keeps each kind from opening twice. The bag is
 * fetched, shown, and followed by the guide if something was bought. The machine is a loop:
 * twist() fetches a draw and shows the machine, which leads to the card for buying, and from there
 * back to twist() or on to the guide. m_hasBag and m_hasMachine are set before the request and
 * cleared when it fails or the sheet has disappeared, so every new way out must clear them as
 * well.
 */
#include "game_room/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/LocalSave.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/RoomContext.h"
#include "game_room/activities/new_player/newPlayerPopups.h"
#include "game_room/api/KXWolfRoomApiManager.h"
#include "game_room/api/RoomRows.h"
#include "game_room/events/SeatEvents.h"
#include "game_room/layers/LayerManager.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr std::string_view GuideSeen = "WolfGameNewPlayerGuidePopup";
const Gradient NightGift{{{112, 66, 214}, {52, 30, 120}}, Gradient::TopToBottom};

}  // namespace

void KXWolfRoomNewPlayerRewardPresenter::openRewardUI(const Value& task, int seconds, Taken claimed) {
  PopoverContainerView& card = openCard(m_room, {.layer = LAYER::HIGH_LEVEL});
  fillCard<KXWolfRoomNewPlayerRewardPopup>(card, m_room, task, seconds, claimed);
  // Noted as soon as the card is shown, whether or not the reward is claimed.
  setLocalSaveValue(m_room.host().preferences, "WolfGameNewPlayerPopup", 1);
}

// ---- The bag

void KXWolfRoomNewPlayerRewardPresenter::showPopupGiftBag(int seconds, Taken bought) {
  // Tests and sets in one step, before the request leaves. A second call while the reply is on its
  // way returns here, and its callback is dropped.
  if (std::exchange(m_hasBag, true)) return;
  m_room.api().DDStatistic("xinshou5");
  m_room.api().call(op::getNewPlayerGiftInfo, {}, m_life,
                    [this, seconds, bought = std::move(bought)](const ApiReply& reply) {
                      // The remaining seconds travel inside the offer as remain_time. They are set
                      // on a copy, since the reply is const.
                      if (reply.ok) return showBag(reply.data.copy().set("remain_time", seconds), bought);
                      m_hasBag = false;
                      m_room.toast(reply.message, 2);
                    });
}

void KXWolfRoomNewPlayerRewardPresenter::showBag(const Value& offer, const Taken& bought) {
  m_room.api().DDStatistic("xinshou6");
  HostView& layer = m_room.layers().getLayerView(LAYER::HIGH_LEVEL);
  PopoverContainerView& sheet = openSheet(m_room.page(), &layer, AnimationDirection::Center).ground(black(0.7));
  sheet.panel().width(m_room.screen().screenWidth - 30).minHeight(590).corner(24).background(NightGift);
  sheet.panel().padding({20, 28, 20, 24}).contentGravity({Align::Center, Align::Center});
  // Shared by two closures that outlive this call: the purchase fills it and the closing reads it.
  // It stays empty when the bag is closed without a purchase, and then no guide follows.
  const auto shown = std::make_shared<Value>();  // in the guide, when the bag has been closed
  fillCard<KXWolfRoomNewPlayerGiftBagPopup>(sheet, m_room, offer, Taken([shown, offer, bought](const Value& gift) {
                                              *shown = gift;
                                              // The caller hears the whole offer, while the guide
                                              // needs the single gift. bought must be set here,
                                              // because calling an empty std::function throws; the
                                              // machine's m_bought may be empty.
                                              bought(offer);
                                            }));
  sheet.didDisappear(m_life, [this, shown] {
    m_hasBag = false;
    if (*shown) showPopupGiftGuide(*shown);
  });
}

// ---- The machine

void KXWolfRoomNewPlayerRewardPresenter::showPopupGiftBagV2(Taken bought) {
  // Checked before m_bought is replaced, or a second call would take the purchase away from the
  // caller whose machine is open. twist() checks again because the card for buying calls it
  // directly.
  if (m_hasMachine) return;
  m_bought = std::move(bought);
  twist(false);
}

// What comes out is known before anything moves.
void KXWolfRoomNewPlayerRewardPresenter::twist(bool atOnce) {
  if (std::exchange(m_hasMachine, true)) return;
  m_room.api().call(op::getNewPlayerGiftInfoV2, {}, m_life, [this, atOnce](const ApiReply& reply) {
    if (!reply.ok) {
      m_hasMachine = false;
      return m_room.toast(reply.message, 2);
    }
    m_room.api().DDStatistic("niudan_show");
    // The first machine lies in the HIGH_LEVEL layer. One that is turned again from the card for
    // buying is opened without a layer.
    HostView* layer = atOnce ? nullptr : &m_room.layers().getLayerView(LAYER::HIGH_LEVEL);
    PopoverContainerView& sheet = openSheet(m_room.page(), layer, AnimationDirection::Center).ground(black(0.4));
    const ScreenMetrics& screen = m_room.screen();
    sheet.panel().size(screen.screenWidth - 60, screen.screenHeight / 2).background(clear());
    sheet.hookDismissOnTouchOutside([this, &sheet] {
      m_room.api().DDStatistic("niudan_close");
      sheet.dismiss(false);
    });
    // Clearing waits until the sheet has disappeared, not just until it is dismissed. Until then a
    // further twist() does nothing.
    sheet.didDisappear(m_life, [this] { m_hasMachine = false; });
    // The draw is copied because done runs long after the reply has gone. The card for buying is
    // opened before the machine is dismissed, so the closure has used its draw before the sheet
    // goes.
    const auto done = [this, &sheet, drawn = reply.data] {
      showPopupGiftBagBuy(drawn);
      sheet.dismiss(false);
    };
    HostCell& machine = sheet.add<HostCell>("machine");
    machine.fill().make<KXWolfRoomNewPlayerGiftBagV2Popup>(m_room, int(reply.data["package_type"].num()), atOnce, done);
  });
}

// Turning again keeps m_bought, so whichever draw is bought in the end, the first caller hears of
// it. After a purchase the guide shows only the first gift of the list, and nothing if the list is
// empty.
void KXWolfRoomNewPlayerRewardPresenter::showPopupGiftBagBuy(const Value& drawn) {
  PopoverContainerView& card =
      openCard(m_room, {.width = 320, .turnedAway = [this] { m_room.api().DDStatistic("niudan_close"); }});
  card.panel().height(drawn["package_type"].num() == 1 ? 581 : 680).corner(24).background(NightGift);
  fillCard<KXWolfRoomGiftBagBuyV2Popup>(card, m_room, drawn, std::function<void()>([this] { twist(true); }),
                                        Taken([this](const Value& taken) {
                                          if (m_bought) m_bought(taken);
                                          if (const Value gift = taken["gift"][0]) showPopupGiftGuide(gift);
                                        }));
}

// ---- The guide

void KXWolfRoomNewPlayerRewardPresenter::showPopupGiftGuide(const Value& gift) {
  TextStore& kept = m_room.host().preferences;
  if (m_guide || kept.get(GuideSeen, "") == "1") return;
  // Marked before anything is drawn, so the guide counts as seen however it is closed.
  kept.set(GuideSeen, "1");
  const std::string id = gift["id"].text(), icon = gift["icon"].text(gift["image"].text());
  const bool isPurple = id == "2768095" || id == "5186051";
  const Color disc = isPurple ? Color{145, 60, 236} : Color{116, 203, 255},
              badge = isPurple ? Color{163, 76, 255} : Color{83, 194, 244};

  // Both the question and its answer can come back empty. Then a fixed point stands in, and the
  // guide still appears.
  const auto button = m_room.events().ask(GetBottomPoint{GetBottomPoint::Rose});
  const Point rose = button && *button ? **button : Point{202, 730};

  // m_guide owns the whole dark view, so resetting it removes the ring and the bubble too.
  const auto close = [this] { m_guide.reset(); };
  m_guide = m_room.page().window().add<HostView>().fill().background(black(0.6)).onTap(close);
  HostView& ring =
      m_guide->add<HostView>().size(46, 46).corner(23).background(white()).left(rose.x - 5).top(rose.y - 11);
  ring.add<HostView>().size(40, 40).corner(20).background(disc).center();
  ring.add<HostImageView>().image(icon).fit(PictureFit::Fit).size(28, 28).center();
  HostLabel& count =
      ring.add<HostLabel>().text(Value(gift["num"].num()).text()).font(9, Weight::Semibold).color(white());
  count.padding({4, 1, 4, 1}).corner(6).background(badge).right(-2).top(-2);

  HostLinearLayout& bubble = m_guide->add<HostLinearLayout>().across().height(64).left(12).right(12).top(rose.y - 96);
  bubble.corner(14).background(Ready).padding({14, 0, 12, 0}).gap(10).contentGravity({Align::Start, Align::Center});
  bubble.add<HostLabel>()
      .text("亲,你购买的新手礼包" + gift["name"].text() + "在这里哦～\n点它可以送给主持人哟～")
      .font(13)
      .color(white())
      .lines(0)
      .weight(1);
  HostLabel& seen = bubble.add<HostLabel>().text("知道了").font(13, Weight::Semibold).color(Ready).background(white());
  seen.size(62, 30).corner(15).align(Align::Center).onTap(close);
  // The bubble's tail is a turned square whose lower half sticks out. With the rose at y 730 the
  // bubble reaches from 634 to 698, and the square's middle is at 698 as well. Its middle is also
  // that of the ring, x + 18. If a size or offset changes, the others must follow.
  m_guide->add<HostView>().size(14, 14).background(Ready).rotate(45).left(rose.x + 11).top(rose.y - 39);
}

}  // namespace kx::room
